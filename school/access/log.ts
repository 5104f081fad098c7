import { admits, staff } from '../engine/access.ts'
import { text, type Action, type Call, type Family, type User } from '../engine/action.ts'
import { addDays, clockIn, today } from '../engine/clock.ts'
import { paged } from '../engine/resource.ts'
import { pick, scatter } from '../seed/names.ts'

const kind = 'log'

/** Keeps what somebody did for the school's administrators. An entry of the same id gives way to the new one. */
export function record(
  { store }: Pick<Call, 'store'>,
  user: User,
  action: string,
  description: string,
  entryId: string = crypto.randomUUID(),
) {
  const { id, full_name, email, tenant_id } = user
  const created_at = new Date().toISOString()
  const entry = { id: entryId, action, description, created_at, user_id: id }
  store.of(tenant_id).put(kind, { ...entry, user: { name: full_name, email } })
}

/** The changes that the log is often searched for, by their address. */
const codes: [address: RegExp, action: string][] = [
  [/^academic\/transition/, 'ACADEMIC_TRANSITION_EXECUTE'],
  [/^(academic\/siswa-akademik|dapodik)\/(sync|sync-students)$/, 'ACADEMIC_STUDENT_SYNC'],
  [/^academic\/ppdb\/(un)?map$/, 'ACADEMIC_STUDENT_CLASS_CHANGED'],
  [/^attendance\/.*(tap-siswa|status-manual|bypass|manual-backfill)$/, 'ATTENDANCE_MANUAL_INPUT'],
  [/^(auth\/change-password|users\/me)/, 'USER_UPDATED'],
]
/** What people tell each other, what their devices report by themselves, and each card of 1,300 at a reader. */
const isUnlogged = (address: string) => /^(communication|notifications)\/|(telemetry|\/tap|\/tap-rfid)$/.test(address)
const done = { post: 'CREATED', put: 'UPDATED', patch: 'UPDATED', delete: 'DELETED' }

/** Every change that staff have made, unless it has said more of itself. To be called in its transaction. */
export function recordChange(call: Call, { method, path }: Action, message = 'Perubahan disimpan.') {
  const changed = call.store.changedKinds()
  if (method === 'get' || !changed.size || changed.has(kind) || isUnlogged(path) || !admits(staff, call)) return
  const subject = path.split('/').filter((word) => !word.startsWith(':'))
  const known = codes.find(([address]) => address.test(path))?.[1]
  const code = known ?? `${subject.slice(0, 2).join('_').replaceAll('-', '_').toUpperCase()}_${done[method]}`
  const where = path.replace(/:(\w+)/g, (_, name: string) => call.params[name] ?? '')
  // A teacher marks a class student by student: that is one piece of work.
  const entryId = path.endsWith('/tap-siswa') ? `${call.user.id} ${where}` : undefined
  // What the platform's people change at a school stands in that school's log.
  record(call, { ...call.user, tenant_id: call.records.school }, code, `${message} (${where})`, entryId)
}

export const log: Family = {
  actions: [
    {
      method: 'get',
      path: 'activity-logs',
      who: ['core.users.view.list', 'core.system.config.view'],
      run: ({ records, query }) => {
        const { user_id, action, date_from = '', date_to = '9999' } = query
        const wanted = (query.search ?? '').toLowerCase()
        const zone = records.get('tenant', records.school)?.timezone
        const rows = records
          .find(kind, { ...(user_id && { user_id }), ...(action && { action }) })
          .filter(({ description, user }) =>
            `${text(description)} ${JSON.stringify(user)}`.toLowerCase().includes(wanted),
          )
          .filter(({ created_at }) => {
            const date = clockIn(zone, text(created_at)).slice(0, 10)
            return date >= date_from && date <= date_to
          })
          .sort((a, b) => (text(a.created_at) < text(b.created_at) ? 1 : -1))
        const { data, pagination } = paged(query, rows)
        const { page, limit, total, totalPages } = pagination as Record<string, number>
        return { data: { logs: data, pagination: { page, limit, total, total_pages: totalPages } } }
      },
    },
  ],
  seeds: {
    cakrawala: {
      [kind]: (school) => {
        const people = school.find('user')
        return Array.from({ length: 240 }, (_, n) => {
          const [action, words] = pick(history, scatter(n))
          const { id, full_name, email } = pick(people, scatter(n * 3))
          const user = action === 'ACADEMIC_STUDENT_SYNC' ? {} : { user_id: id, user: { name: full_name, email } }
          const at = `${addDays(today(), -Math.floor(n / 9) - 1)}T${pick(['00', '01', '03', '06', '08'], n)}:${10 + (n % 50)}:00Z`
          return { id: `log-${n}`, action, description: words, created_at: at, ...user }
        })
      },
    },
  },
}

const history = [
  ['USER_LOGIN', 'Masuk ke aplikasi'],
  ['USER_LOGIN', 'Masuk ke aplikasi'],
  ['USER_LOGOUT', 'Keluar dari aplikasi'],
  ['VIEW_REKAP_HARIAN_SISWA', 'Melihat rekap harian'],
  ['ACADEMIC_STUDENT_CLASS_CHANGED', 'Memindahkan siswa dari X AKL 1 ke X AKL 2'],
  ['ACADEMIC_STUDENT_SYNC', 'Sinkronisasi 1.276 data siswa selesai'],
  ['ATTENDANCE_MANUAL_INPUT', 'Mencatat presensi manual untuk kelas XI PPLG 1'],
  ['USER_UPDATED', 'Memperbarui data pengguna'],
  ['USER_CREATED', 'Membuat akun pengguna baru'],
] as const
