/** Where the projects' source code is hosted. */
export const repositories = {
  /** The hosting service; a project's repository may be given as owner/name below it. */
  host: 'https://github.com/',
  /** The account there that belongs to the workspace's owner; empty where it is not known. */
  ownAccount: '',
  /** Addresses of repositories by project id, for projects that do not name their own. */
  byProject: {} as Record<string, string>,
  /** For every other project. */
  fallback: 'https://github.com/',
}
