/** A project as the screens of the rights list it. */
export interface ProjectCatalogEntry {
  id: string
  name: string
  /** An emoji or the path of an image. */
  icon: string
}

/** Something that can be allowed within a project. */
export interface ProjectFeature {
  id: string
  name: string
  icon: string
  desc: string
}

export interface YorunRights {
  /** Open unless it is false. */
  student_panel?: boolean
  /** Closed unless it is true. */
  parent_panel?: boolean
  allowed_subjects?: string[]
}

/** What somebody may do. In its lists, "*" stands for all there are. */
export interface PermissionTree {
  allowed_projects?: string[]
  /** Modules of the main application. */
  tovin_modules?: string[]
  yorun_permissions?: YorunRights
  /** Features by the id of another project. A project without an entry has all of its features. */
  project_features?: Record<string, string[]>
}

/** A permission set with a name, as the server keeps it. */
export interface ServerRole extends PermissionTree {
  id: string
  name?: string
  icon?: string
  description?: string
  is_system?: boolean
}

export interface Role extends ServerRole {
  /** The master role is "admin_master" to the server and "master" here; all others are called the same. */
  backend_id: string
  name: string
  icon: string
  badge?: string
  description: string
}
