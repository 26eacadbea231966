import type { FactoryDepartment } from '@/wire/factory'
import { creative } from './creative'
import { development } from './development'
import { management } from './management'
import { marketing } from './marketing'
import { release } from './release'
import { scope } from './scope'
import { security } from './security'
import { support } from './support'

/** The line on which a product is made, from the first idea to the board. Each call gives a fresh one to work on. */
export const getInitialDepartments = (): FactoryDepartment[] =>
  [scope, creative, development, security, release, marketing, support, management].map((create) => create())
