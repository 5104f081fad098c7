import { calendar } from '../academic/calendar.ts'
import { classes } from '../academic/classes.ts'
import { majors } from '../academic/majors.ts'
import { periods } from '../academic/periods.ts'
import { readiness } from '../academic/readiness.ts'
import { reference } from '../academic/reference.ts'
import { structure } from '../academic/structure.ts'
import { subjects } from '../academic/subjects.ts'
import { demo } from '../access/demo.ts'
import { jobdesk } from '../access/jobdesk.ts'
import { log } from '../access/log.ts'
import { registration } from '../access/registration.ts'
import { signIn } from '../access/signin.ts'
import { users } from '../access/users.ts'
import { gate } from '../attendance/gate.ts'
import { sessions } from '../attendance/sessions.ts'
import { teacherStandings } from '../attendance/standings.ts'
import { notifications } from '../communication/notifications.ts'
import { dashboards } from '../dashboards/dashboards.ts'
import { exams } from '../exams/exams.ts'
import { menus } from '../navigation/menus.ts'
import { letters } from '../office/letters.ts'
import { config } from '../platform/config.ts'
import { support } from '../platform/support.ts'
import { tenants } from '../platform/tenants.ts'
import { uploads } from '../platform/uploads.ts'
import { timetable } from '../schedule/timetable.ts'
import { risk } from '../student-affairs/risk.ts'
import { students } from '../students/students.ts'
import { assignments } from '../teachers/assignments.ts'
import { teachers } from '../teachers/teachers.ts'
import type { Family } from './action.ts'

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
