const icons: Record<string, string> = {
  '🖼️': 'png jpg jpeg gif webp bmp svg heic heif',
  '🎬': 'mp4 mov webm mkv avi m4v 3gp',
  '🎵': 'mp3 wav ogg m4a flac aac opus',
  '📕': 'pdf',
  '📝': 'txt md log csv json xml yml yaml',
  '💻': 'py js ts html css java kt sh sql',
  '👤': 'vcf',
  '📦': 'zip tar gz rar 7z',
}

const iconOfEnding = new Map(
  Object.entries(icons).flatMap(([icon, endings]) => endings.split(' ').map((ending) => [ending, icon])),
)

/** What stands before the name of a file inside an archive. */
export function getZipEntryIcon(name: string | null | undefined): string {
  const [, ending = ''] = /\.([^.]*)$/.exec(name ?? '') ?? []
  return iconOfEnding.get(ending.toLowerCase()) ?? '📄'
}
