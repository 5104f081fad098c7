/*
 * Serves the sidebar's entries and lets the platform edit them. They are stored flat in the shared
 * records and linked by parent_id; the full tree and the one cut down for a user are both built
 * from the top level downwards at each request. The rights of the roles lie on the entry itself
 * and change through an action of their own, while saving an entry leaves them alone. The first
 * entries are parsed from the text table at the end.
 */
import { PLATFORM, Refusal, text, type Call, type Family } from './action.ts'
import { found } from './action.ts'
import { roleId } from './people.ts'
import { fieldsOf } from './resource.ts'
import type { Doc, Records } from './store.ts'

const kind = 'menu'
/**
 * Names just the fields that are read here. The seeded rights hold more, which survive because the
 * objects are passed on whole.
 */
type Right = { role_id: string; can_view: boolean }

/**
 * Number makes an order that is stored as text sort by value, so that 10 comes after 9. A
 * parent_id of null asks for the top level.
 */
const sorted = (shared: Records, parent_id: string | null) =>
  shared.find(kind, { parent_id }).toSorted((a, b) => Number(a.order) - Number(b.order))

/** The whole tree, each entry with the rights of the roles. */
const tree = (shared: Records, parent: string | null = null): object[] =>
  sorted(shared, parent).map((menu) => ({ ...menu, children: tree(shared, menu.id) }))

/** What one user is shown: by his role, or by a right that the entry is mapped to. */
function visible(call: Call, parent: string | null = null): Doc[] {
  const { shared, user, can } = call
  return sorted(shared, parent).flatMap((menu) => {
    const byRole = (menu.menuRoles as Right[]).some(
      (right) => right.can_view && right.role_id === roleId(user.role.name),
    )
    // An entry that is mapped to no right is not put to can at all, so it has to be shown by role
    // or by its children.
    const byPost = !!menu.capability && can(text(menu.capability))
    const children = visible(call, menu.id)
    // A group needs no right of its own: the seeded ones have neither roles nor a right, and
    // appear as soon as one child does. An inactive entry disappears with everything below it,
    // since its children are dropped along with it.
    const isShown = menu.is_active !== false && (byRole || byPost || children.length > 0)
    return isShown ? [{ ...menu, menuRoles: undefined, children }] : []
  })
}

function save({ shared, body }: Call, stored: Doc) {
  // Rights sent along with an entry are left out, so they cannot be changed by saving it.
  const { menuRoles: _, ...fields } = fieldsOf(body)
  const menu: Doc = { ...stored, ...fields, id: stored.id }
  if (!text(menu.name).trim()) throw new Refusal(422, 'Nama menu wajib diisi.')
  if (menu.parent_id && !shared.get(kind, menu.parent_id)) throw new Refusal(422, 'Menu induk tidak ditemukan.')
  // Climbs from the new parent to the top. If B lies under A and A is to be moved under B, the
  // climb meets B and then A itself, and is refused. Otherwise the two would hang from each other,
  // and neither tree nor visible, which start at the top, would reach them again.
  for (let above = menu.parent_id; above; above = shared.get(kind, above)?.parent_id) {
    if (above === menu.id) throw new Refusal(422, 'Menu tidak dapat menjadi bagian dari dirinya sendiri.')
  }
  shared.put(kind, menu)
  return { data: menu, message: 'Menu berhasil disimpan.' }
}

const fresh = { path: '', icon: '', parent_id: null, order: 0, is_active: true, requires_petugas_active: false }

/** The sidebar's entries, which all schools share. */
export const menus: Family = {
  actions: [
    { method: 'get', path: 'menus', needs: PLATFORM, run: ({ shared }) => ({ data: tree(shared) }) },
    { method: 'get', path: 'menus/sidebar', run: (call) => ({ sidebar: visible(call), data: null }) },
    {
      method: 'post',
      path: 'menus',
      needs: PLATFORM,
      // The empty list is needed, as visible searches menuRoles without checking that it is there.
      run: (call) => save(call, { ...fresh, id: crypto.randomUUID(), menuRoles: [] }),
    },
    {
      method: 'put',
      path: 'menus/:id',
      needs: PLATFORM,
      run: (call) => save(call, found(call.shared.get(kind, call.id))),
    },
    {
      // Only the roles that are sent change.
      method: 'put',
      path: 'menus/:id/permissions',
      needs: PLATFORM,
      run: ({ shared, id, body }) => {
        const menu = found(shared.get(kind, id))
        const sent = (body.permissions ?? []) as Right[]
        if (!Array.isArray(sent)) throw new Refusal(422, 'Daftar izin wajib dikirim.')
        // The key is the role, and the later value wins. If ADMIN and GURU are stored and GURU is
        // sent, ADMIN stays as it was and GURU is replaced whole, so a flag that was not sent is
        // lost. Without permissions in the body nothing changes.
        const rights = new Map([...(menu.menuRoles as Right[]), ...sent].map((right) => [right.role_id, right]))
        const changed = { ...menu, menuRoles: [...rights.values()] }
        shared.put(kind, changed)
        return { data: changed, message: 'Hak akses menu disimpan.' }
      },
    },
  ],
  seeds: { system: { [kind]: seedMenus } },
}

/** Groups, and below each `path | name | icon | right | roles that see it`. */
const entries: Record<string, string> = {
  Akademik: `
    /academic/tahun-pelajaran | Tahun Pelajaran | Calendar | academic.years.view.list | ADMIN
    /academic/semester | Semester | CalendarDays | academic.semesters.view.list | ADMIN
    /academic/jurusan | Jurusan | Briefcase | academic.structures.view.list | ADMIN
    /academic/kelas | Kelas | School | academic.structures.view.list | ADMIN
    /academic/mapel | Mata Pelajaran | BookOpen | academic.subjects.view.list | ADMIN
    /academic/guru | Guru & Staf | Users | academic.teachers.view.list | ADMIN
    /academic/siswa | Siswa | GraduationCap | academic.students.view.list | ADMIN GURU
    /academic/struktur-organisasi | Struktur Organisasi | Network | academic.structures.view.tree | ADMIN
  `,
  Kurikulum: `
    /kurikulum/jadwal | Jadwal Pelajaran | Clock | academic.schedules.view.list | ADMIN GURU SISWA
    /kurikulum/guru-mapel | Penugasan Guru | UserCheck | academic.teaching.manage | ADMIN
    /kurikulum/kalender | Kalender Akademik | Calendar | curriculum.view | ADMIN GURU SISWA
    /kurikulum/perangkat | Perangkat Ajar | FileText | curriculum.view | ADMIN GURU
  `,
  Presensi: `
    /attendance/ops | Operasional Presensi | ClipboardCheck | attendance.sessions.view.list | ADMIN GURU
    /attendance/monitoring | Live KBM | Activity | attendance.reports.view | ADMIN
    /attendance/rekap | Rekap Absensi | BarChart3 | attendance.reports.view | ADMIN GURU
  `,
  Kesiswaan: `
    /kesiswaan/pelanggaran | Pelanggaran | ShieldAlert | affairs.violations.view.list | ADMIN
    /bpbk/cases | Konseling | HeartHandshake | bk.cases.view.list | ADMIN
  `,
  Pengaturan: `
    /users | Pengguna | Users | core.users.view.list | ADMIN
    /settings | Pengaturan Sekolah | Settings | core.system.config.view | ADMIN
  `,
}

function seedMenus(): Doc[] {
  // Ids are derived from the table: a group's from its name, an entry's from its path. Renaming
  // either there gives the entry a new id. The place in the text becomes the order.
  return Object.entries(entries).flatMap(([name, lines], place) => {
    const id = `menu-${name.toLowerCase()}`
    const items = lines
      .trim()
      .split('\n')
      .map((line, order) => {
        // The line of /academic/siswa becomes menu-academic-siswa under menu-akademik, with order
        // 6 as the seventh line of its group, and gives rights to ADMIN and GURU.
        const [path = '', label, icon, capability, roles = ''] = line.split('|').map((part) => part.trim())
        // ADMIN may do everything and the other listed roles may only view. A role that is not
        // listed gets no row.
        const menuRoles = roles.split(' ').map((role) => {
          const may = role === 'ADMIN'
          return { role_id: roleId(role), can_view: true, can_create: may, can_update: may, can_delete: may }
        })
        return {
          ...fresh,
          id: `menu${path.replaceAll('/', '-')}`,
          name: label,
          path,
          icon,
          capability,
          order,
          parent_id: id,
          menuRoles,
        }
      })
    return [{ ...fresh, id, name, icon: 'Folder', order: place, capability: null, menuRoles: [] }, ...items]
  })
}
