/** The company's page, inbox, picture channel and advertising account at the social network. */
export interface InstagramStatus {
  connected?: boolean
  connected_page?: { id?: string; name?: string }
  instagram_account_id?: string
  account_info?: {
    username?: string
    followers_count?: number
    media_count?: number
    profile_picture_url?: string
  }
}

export interface InstagramPost {
  id: string
  caption?: string
  media_url?: string
  thumbnail_url?: string
  permalink?: string
  like_count?: number
  comments_count?: number
}
