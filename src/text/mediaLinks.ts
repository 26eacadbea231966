/** What stands behind the domain of a post or a video; anything may stand before it. */
const places = [
  'instagram\\.com/\\S',
  'instagr\\.am/\\S',
  'ig\\.me/\\S',
  'tiktok\\.com/\\S',
  'threads\\.(?:net|com)/\\S',
  'youtube\\.com/(?:shorts/|watch\\?|live/|@)\\S',
  'youtu\\.be/\\S',
  '(?:x|twitter)\\.com/\\S{1,80}/status/\\d',
  'facebook\\.com/(?:reel|watch|share)/\\S',
  'fb\\.watch/\\S',
  'vimeo\\.com/\\d',
  'pin\\.it/\\S',
  'pinterest\\.(?:com|[a-z]{2})/pin/\\S',
]

/** Links to posts and videos on social media. */
export const MEDIA_URL_REGEX = new RegExp(places.join('|'), 'i')
