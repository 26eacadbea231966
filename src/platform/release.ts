/** The facts that the build wrote into this page's head. */
export interface PageRelease {
  /** Epoch seconds. */
  builtAt: number
  versionCode: number
  versionName: string
}

const metaContent = (name: string) => document.querySelector<HTMLMetaElement>(`meta[name="${name}"]`)?.content ?? ''

export const pageRelease = (): PageRelease => ({
  builtAt: Number(metaContent('tovin-build-time')) || 0,
  versionCode: parseInt(metaContent('tovin-version-code'), 10) || 0,
  versionName: metaContent('tovin-version-name'),
})
