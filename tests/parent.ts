import type { openSchool } from '../school/engine/school.ts'
import { admitDemoParent } from '../school/portal/demoParent.ts'

/** The token of a parent with two children. */
export const admitParent = ({ store }: ReturnType<typeof openSchool>) => admitDemoParent(store)
