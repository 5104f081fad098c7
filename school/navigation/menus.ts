import { roleId } from '../access/people.ts'
import { PLATFORM, Refusal, text, type Call, type Family } from '../engine/action.ts'
import { found } from '../engine/action.ts'
import { fieldsOf } from '../engine/resource.ts'
import type { Doc, Records } from '../engine/store.ts'

const kind = 'menu'
type Right = { role_id: string; can_view: boolean }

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
    const byPost = !!menu.capability && can(text(menu.capability))
    const children = visible(call, menu.id)
    const isShown = menu.is_active !== false && (byRole || byPost || children.length > 0)
    return isShown ? [{ ...menu, menuRoles: undefined, children }] : []
  })
}

function save({ shared, body }: Call, stored: Doc) {
  const { menuRoles: _, ...fields } = fieldsOf(body)
  const menu: Doc = { ...stored, ...fields, id: stored.id }
  if (!text(menu.name).trim()) throw new Refusal(422, 'Nama menu wajib diisi.')
  if (menu.parent_id && !shared.get(kind, menu.parent_id)) throw new Refusal(422, 'Menu induk tidak ditemukan.')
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
    /academic/siswa-cards | Kartu Siswa | IdCard | academic.students.update | ADMIN
    /academic/buku-induk | Buku Induk | BookUser | academic.students.view.list | ADMIN
    /academic/transition | Kenaikan & Kelulusan | RefreshCw | academic.transitions.manage | ADMIN
    /academic/struktur-organisasi | Struktur Organisasi | Network | academic.structures.view.tree | ADMIN
    /documents/member-docs | Arsip Dokumen | Archive | academic.teachers.manage | ADMIN
  `,
  Kurikulum: `
    /kurikulum/jadwal | Jadwal Pelajaran | Clock | academic.schedules.view.list | ADMIN GURU SISWA
    /kurikulum/guru-mapel | Penugasan Guru | UserCheck | academic.teaching.manage | ADMIN
    /kurikulum/wali-kelas | Wali Kelas | School | academic.teaching.manage | ADMIN
    /kurikulum/kalender | Kalender Akademik | Calendar | curriculum.view | ADMIN GURU SISWA
    /kurikulum/jam-kbm | Pengaturan Jam KBM | Clock | curriculum.manage | ADMIN
    /kurikulum/jadwal-piket | Jadwal Piket Guru | ShieldCheck | curriculum.manage | ADMIN
    /kurikulum/perangkat | Perangkat Ajar (RPP) | FileText | curriculum.view | ADMIN GURU
    /kurikulum/supervisi | Supervisi Akademik | Eye | curriculum.view | ADMIN
    /kurikulum/rekap-kbm | Rekap KBM | ChartColumn | curriculum.view | ADMIN
  `,
  Presensi: `
    /attendance/ops | Operasional Presensi | ClipboardCheck | attendance.sessions.view.list | ADMIN GURU
    /attendance/monitoring | Live Monitoring KBM | Activity | attendance.reports.view | ADMIN
    /attendance/rekap | Laporan & Rekap Presensi | ChartColumn | attendance.reports.view | ADMIN GURU
    /attendance/my-attendance | Presensi Saya | Fingerprint | | GURU SISWA
    /attendance/riwayat-ajar | Riwayat Mengajar | Notebook | academic.teaching.view | GURU
    /attendance/gate-scanner | Scan Gerbang | ScanLine | attendance.gate.scan | ADMIN
    /attendance/terlambat | Siswa Terlambat | Clock | kesiswaan.view | ADMIN
    /attendance/dispensasi | Izin & Dispensasi | Ticket | kesiswaan.view | ADMIN
    /attendance/anggota-eskul | Anggota Ekstrakurikuler | Users | kesiswaan.manage | ADMIN
  `,
  Rapor: `
    /rapor/input-nilai | Input Nilai Rapor | Star | academic.activities.grades.update | ADMIN GURU
    /rapor/nilai | Nilai Siswa | ClipboardList | academic.activities.grades.view | ADMIN SISWA
    /rapor/eskul | Nilai Ekstrakurikuler | Trophy | rapor.settings.view | ADMIN
    /rapor/cetak | Cetak Rapor & Catatan Wali | Printer | academic.homeroom.manage | ADMIN
  `,
  'Ujian CBT': `
    /cbt/bank-soal | Bank Soal | BookOpen | academic.activities.grades.update | ADMIN GURU
    /cbt/jadwal | Jadwal Ujian | CalendarDays | cbt.exam.manage | ADMIN
    /cbt/sesi | Sesi Ujian | MonitorCheck | cbt.exam.manage | ADMIN
  `,
  Kesiswaan: `
    /kesiswaan/monitoring | Monitoring Kesiswaan | Activity | kesiswaan.view | ADMIN
    /kesiswaan/pelanggaran | Pelanggaran | ShieldAlert | affairs.violations.view.list | ADMIN
    /kesiswaan/jenis-pelanggaran | Jenis Pelanggaran | Scale | kesiswaan.manage | ADMIN
    /kesiswaan/prestasi | Prestasi | Trophy | kesiswaan.view | ADMIN
    /kesiswaan/jadwal-kegiatan | Jadwal Kegiatan Kesiswaan | CalendarDays | kesiswaan.view | ADMIN
  `,
  'BP/BK': `
    /bpbk/cases | Kasus Siswa | ClipboardList | bk.cases.view.list | ADMIN
    /bpbk/konseling | Layanan Konseling | HeartHandshake | bpbk.view | ADMIN SISWA
    /bpbk/asesmen | Asesmen & Pemetaan BK | ListChecks | view_bpbk | ADMIN
    /bpbk/rujukan | Rujukan Kasus (BP/BK) | LifeBuoy | view_bpbk | ADMIN
  `,
  Hubin: `
    /hubin/mitra | Mitra Industri | Handshake | hubin.mou.view.list | ADMIN
    /hubin/penempatan | Penempatan PKL | Briefcase | hubin.pkl.view.list | ADMIN
    /hubin/absensi | Presensi PKL | ClipboardCheck | hubin.absensi.view.history | ADMIN
    /hubin/bkk | Bursa Kerja | UserCheck | bkk.view | ADMIN
    /hubin/tracer | Tracer Study | ChartColumn | hubin.tracer.view | ADMIN
  `,
  Sarpras: `
    /sarpras/inventory | Inventaris | Package | sarpras.inventory.view.list | ADMIN
    /sarpras/loans | Peminjaman Alat & Ruang | Boxes | sarpras.loans.view.list | ADMIN GURU
    /sarpras/maintenance | Perbaikan | Wrench | sarpras.repairs.manage | ADMIN
  `,
  Koperasi: `
    /cooperative/pos | Kasir POS | ShoppingCart | coop.pos.access
    /cooperative/members | Anggota Koperasi | Users | cooperative.members.view.list
    /cooperative/savings | Simpanan | PiggyBank | cooperative.savings.view.list
    /cooperative/loans | Pinjaman | Banknote | cooperative.loans.view.list
    /cooperative/products | Produk Toko | Package | cooperative.store.products.view.list
    /cooperative/cash-bank | Kas & Bank | Wallet | cooperative.reports.view.financial
    /cooperative/shu | Sisa Hasil Usaha | Coins | cooperative.shu.view.report
    /cooperative/rat | Sidang RAT | Vote | cooperative.rat.view
  `,
  Persuratan: `
    /correspondence/surat-masuk | Surat Masuk | Mail | correspondence.inbox.view | ADMIN
    /correspondence/surat-keluar | Surat Keluar | FileText | correspondence.outbox.view | ADMIN
    /correspondence/surat-keterangan | Surat Keterangan | Stamp | correspondence.outbox.manage | ADMIN
    /correspondence/mutasi | Mutasi Siswa | RefreshCw | correspondence.outbox.manage | ADMIN
    /correspondence/bast-ijazah | Serah Terima Ijazah | FileBadge | correspondence.outbox.manage | ADMIN
  `,
  Pengaturan: `
    /users | Pengguna | Users | core.users.view.list | ADMIN
    /management/roles | Hak Akses & Role | Key | core.users.roles.update | ADMIN
    /settings | Pengaturan Sekolah | Settings | core.system.config.view | ADMIN
    /settings/whatsapp | Pengaturan WhatsApp | MessageSquare | whatsapp.manage.config | ADMIN
  `,
}

function seedMenus(): Doc[] {
  return Object.entries(entries).flatMap(([name, lines], place) => {
    const id = `menu-${name.toLowerCase().replace(/\W+/g, '-')}`
    const items = lines
      .trim()
      .split('\n')
      .map((line, order) => {
        const [path = '', label, icon, capability, roles = ''] = line.split('|').map((part) => part.trim())
        const menuRoles = roles
          .split(' ')
          .filter(Boolean)
          .map((role) => {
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
