import type { Family } from './action.ts'
import { assignments } from './assignments.ts'
import { calendar } from './calendar.ts'
import { classes } from './classes.ts'
import { config } from './config.ts'
import { dashboards } from './dashboards.ts'
import { demo } from './demo.ts'
import { exams } from './exams.ts'
import { gate } from './gate.ts'
import { jobdesk } from './jobdesk.ts'
import { letters } from './letters.ts'
import { log } from './log.ts'
import { majors } from './majors.ts'
import { menus } from './menus.ts'
import { notifications } from './notifications.ts'
import { periods } from './periods.ts'
import { readiness } from './readiness.ts'
import { reference } from './reference.ts'
import { registration } from './registration.ts'
import { risk } from './risk.ts'
import { sessions } from './sessions.ts'
import { signIn } from './signin.ts'
import { teacherStandings } from './standings.ts'
import { structure } from './structure.ts'
import { students } from './students.ts'
import { subjects } from './subjects.ts'
import { support } from './support.ts'
import { teachers } from './teachers.ts'
import { tenants } from './tenants.ts'
import { timetable } from './timetable.ts'
import { uploads } from './uploads.ts'
import { users } from './users.ts'

/** Everything the school answers. Where two addresses fit, the one listed first does. */
export const families: Family[] = [
  signIn,
  registration,
  demo,
  config,
  uploads,
  tenants,
  users,
  log,
  periods,
  majors,
  classes,
  subjects,
  teachers,
  students,
  structure,
  assignments,
  timetable,
  sessions,
  gate,
  teacherStandings,
  exams,
  calendar,
  reference,
  jobdesk,
  notifications,
  support,
  menus,
  dashboards,
  readiness,
  letters,
  risk,
]
