export interface GithubAccount {
  login?: string
  name?: string
  email?: string
  avatar_url?: string
  html_url?: string
  public_repos?: number
  private_repos?: number
  total_repos?: number
}

export interface GithubRepo {
  id: string | number
  name: string
  /** The owner's account, a slash and the name. */
  full_name: string
  description?: string
  language?: string
  private?: boolean
  /** The server holds a copy, in which a project works. */
  is_cloned?: boolean
  /** Where the copy lies on the server. */
  target_path?: string
}
