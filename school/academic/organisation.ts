import { checkGranted } from '../access/account.ts'
import { ended, hasLapsed, holderOf, postsOf } from '../access/people.ts'
import { holdersOf, insiders, may, signedIn, staff, superAdmin, where, type Viewer } from '../engine/access.ts'
import { action, found, homeOf, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { rightsOfPost } from '../engine/capabilities.ts'
import { firstDaysOf, today } from '../engine/clock.ts'
import { embedded, listOf, resource } from '../engine/resource.ts'
import type { Doc, Records, Seed } from '../engine/store.ts'
import { demoStaff } from '../seed/staff.ts'
import { attended } from './classes.ts'
import { activeYear } from './periods.ts'
import {
  checkGiving,
  checkTaking,
  heads,
  mayGive,
  postsOfActivity,
  postsOfClass,
  postsOfMajor,
  postsOfSchool,
} from './posts.ts'

const units = 'academic/struktur-organisasi'
const members = 'academic/struktur-anggota'

/** A unit's holders in one school year, the one at work unless another is named. */
function activeMembers(records: Records, unit: string, year: unknown = activeYear(records)?.id) {
  const all = records.find(members, { struktur_id: unit }).filter(({ is_active }) => is_active !== false)
  return all.filter(({ tahun_pelajaran_id: ofYear }) => !year || !ofYear || ofYear === year)
}

/** Those whom the chart shows: a student who has left the class or the school since holds the post no more. */
function membersShown(records: Records, unit: Doc, year = activeYear(records)?.id) {
  const isNow = year === activeYear(records)?.id
  return activeMembers(records, unit.id, year).filter((member) => !isNow || !hasLapsed(records, member, unit))
}

/** One of a unit's holders, as the flat list of the structure carries them. */
function assignmentOf(viewer: Viewer, member: Doc) {
  const { records } = viewer
  const guru = embedded(viewer, 'academic/guru', member.guru_id)
  const siswa = embedded(viewer, 'academic/siswa', member.siswa_id)
  const user = records.get('user', member.user_id)
  const kelas = records.get('academic/kelas', member.kelas_id)
  const name = text(guru?.nama_guru ?? siswa?.nama_siswa ?? user?.full_name)
  const number = guru?.nip ? `NIP ${text(guru.nip)}` : siswa?.nis ? `NIS ${text(siswa.nis)}` : ''
  return {
    ...member,
    name,
    details: number,
    kelas_name: kelas?.nama_kelas ?? null,
    Kelas: kelas ?? null,
    Unit: records.get('academic/jurusan', member.unit_id) ?? null,
    User: user && { id: user.id, nama: name, Guru: guru },
    type: siswa ? 'SISWA' : 'GURU',
  }
}

/** What a unit belongs to, in words. */
function boundTo(records: Records, unit: Doc) {
  const kelas = records.get('academic/kelas', unit.kelas_id)
  const jurusan = records.get('academic/jurusan', unit.unit_id)
  return {
    unit_kode: jurusan?.kode ?? null,
    kelas_name: kelas?.nama_kelas ?? null,
    tingkat: kelas?.tingkat ?? null,
    eskul_name: records.get('academic/jenis-kegiatan-master', unit.jenis_kegiatan_id)?.nama ?? null,
  }
}

function tree(call: Call) {
  const { records, query } = call
  const byCode: Record<string, object[]> = {}
  for (const unit of records.find(units).filter(({ is_active }) => is_active !== false)) {
    // A member from outside learns only who signs the cooperative's papers.
    if (!may(insiders, call) && !/_KOPERASI$|^KEPALA_SEKOLAH$/.test(text(unit.kode))) continue
    const holders = membersShown(records, unit, query.tahun_pelajaran_id || undefined).map((member) =>
      assignmentOf(call, member),
    )
    // A class that was closed needs nobody.
    if (!holders.length && records.get('academic/kelas', unit.kelas_id)?.is_active === false) continue
    const may_assign = may(appointers, call, unit) && mayGive(call, unit)
    ;(byCode[text(unit.kode)] ??= []).push({ ...unit, ...boundTo(records, unit), may_assign, members: holders })
  }
  return { data: byCode }
}

/** Besides those with the right to it, the principal appoints everybody, and whoever leads a unit his own people. */
const appointers = [
  'academic.structures.update',
  holdersOf('KEPALA_SEKOLAH'),
  where(staff, (unit, { records, user }) =>
    postsOf(records, user.id).some(({ member }) => member.struktur_id === unit.id && member.is_leader),
  ),
]

const appointment = {
  ...texts('assignment_flag', 'custom_title'),
  is_leader: is.flag,
  unit_id: is.id,
  kelas_id: is.id,
  tahun_pelajaran_id: is.id,
  start_date: is.date,
}

/** Who holds the post already may be given it again. */
function checkOwnAppointment(call: CallWith<typeof appointment>, unit: Doc) {
  const held = postsOf(call.records, call.user.id).find((post) => post.unit.id === unit.id)
  const isNoMore = held && (held.member.is_leader || !call.body.is_leader)
  if (!isNoMore) checkTaking(call, unit)
}

/** A post that opens more than its keeper has is left alone: it is neither renamed, closed nor deleted by him. */
function checkKeeping(call: Call, unit: Doc, before: Doc = unit) {
  const kept = [...reach, 'nama', 'is_active']
  if (before !== unit && kept.every((field) => text(before[field]) === text(unit[field]))) return
  for (const one of [before, unit]) checkGiving(call, one)
}

/** What a post gives, and over whom: its code, and the class, major or club that it belongs to. */
const reach = ['kode', 'kelas_id', 'unit_id', 'jenis_kegiatan_id']

/** With another code it is another post, and gives what that one does: nobody keeps the rights of the former. */
function followReach(call: Call, unit: Doc, before?: Doc) {
  if (!before || reach.every((field) => text(before[field]) === text(unit[field]))) return
  // An appointment for a coming year counts, too.
  const isOwn = call.records
    .find(members, { struktur_id: unit.id, user_id: call.user.id })
    .some(({ is_active }) => is_active !== false)
  if (isOwn && !may(heads, call)) {
    throw new Refusal(403, 'Jabatan Anda sendiri hanya dapat diubah oleh kepala sekolah atau administrator.')
  }
  const [former, now] = [before, unit].map(({ kode }) => rightsOfPost[text(kode)])
  if (before.kode !== unit.kode && (former || now)) call.records.put(units, { ...unit, permissions: now ?? [] })
}

/** Who is named for a year to come begins with it. For one that is over, the chart is corrected: he has held the post then. */
function firstDayOfOther(records: Records, tahun_pelajaran_id?: string | null) {
  const [tahun, now] = [records.get('academic/tahun-pelajaran', tahun_pelajaran_id), activeYear(records)].map((year) =>
    text(year?.tahun),
  )
  return tahun && now && tahun !== now && firstDaysOf(Number(tahun.slice(0, 4))).Ganjil
}

/**
 * A person for a slot or for the lead takes it over from whoever holds it; otherwise he joins. Who was already there
 * gets the new slot.
 */
function assign(call: CallWith<typeof appointment>, person: { guru_id?: string; siswa_id?: string; user_id: unknown }) {
  const { records, body } = call
  const unit = call.allowed(records.get(units, call.id))
  if (person.user_id === call.user.id) checkOwnAppointment(call, unit)
  else checkGiving(call, unit)
  const { is_leader = false, assignment_flag = null, custom_title = null } = body
  const holdsOne = unit.kode === 'WALIKELAS' || unit.kode === 'KEPALA_SEKOLAH'
  const now = activeMembers(records, unit.id, body.tahun_pelajaran_id || undefined)
  const replaced = now.filter(
    (member) =>
      holdsOne || (is_leader && member.is_leader) || (assignment_flag && member.assignment_flag === assignment_flag),
  )
  for (const member of [...replaced, ...now.filter(({ user_id }) => user_id === person.user_id)]) {
    // Papers and meetings of the time before go on naming who held the post then.
    const isRunning = !member.tahun_pelajaran_id || member.tahun_pelajaran_id === activeYear(records)?.id
    const isKept = (isRunning || unit.kode === 'WALIKELAS') && member.user_id !== person.user_id
    if (isKept) records.put(members, ended(records, member))
    else records.remove(members, member.id)
  }
  const doc: Doc = {
    id: crypto.randomUUID(),
    struktur_id: unit.id,
    is_active: true,
    ...person,
    is_leader,
    assignment_flag,
    custom_title,
    unit_id: body.unit_id || unit.unit_id || null,
    kelas_id: body.kelas_id || unit.kelas_id || null,
    tahun_pelajaran_id: body.tahun_pelajaran_id || activeYear(records)?.id || null,
    // Who holds it already, and gets another title, has held it since then.
    start_date:
      text(now.find(({ user_id }) => user_id === person.user_id)?.start_date) ||
      firstDayOfOther(records, body.tahun_pelajaran_id) ||
      body.start_date ||
      today(),
    updated_at: new Date().toISOString(),
  }
  records.put(members, doc)
  call.announce('struktur_organisasi_update', { id: unit.id })
  return { data: assignmentOf(call, doc), message: 'Penugasan berhasil disimpan.' }
}

function release(call: Call) {
  const { records, params } = call
  checkGiving(call, call.allowed(records.get(units, call.id)))
  const everybody = records.find(members, { struktur_id: call.id })
  const member = found(
    everybody.find(({ id }) => id === params.member) ??
      activeMembers(records, call.id).find(({ guru_id, siswa_id }) => [guru_id, siswa_id].includes(params.member)),
  )
  // The next year must not take him for the one who goes on.
  records.put(members, ended(records, member))
  call.announce('struktur_organisasi_update', { id: call.id })
  return { data: null, message: 'Penugasan berhasil dihapus.' }
}

const grants = ({ permissions }: Doc) =>
  ((permissions ?? []) as string[]).map((id) => ({ permission_id: id, permission: { id } }))

export const structure: Family = {
  actions: [
    ...resource(units, {
      search: ['nama', 'kode'],
      all: true,
      filters: { is_active: 'flag', kode: 'text', kelas_id: 'id', unit_id: 'id' },
      derive: (unit, viewer) => ({
        ...boundTo(viewer.records, unit),
        tenant_id: viewer.records.school,
        organizationalAssigns: membersShown(viewer.records, unit, viewer.query?.tahun_pelajaran_id || undefined).map(
          (member) => assignmentOf(viewer, member),
        ),
      }),
      defaults: { is_active: true, permissions: [] },
      required: { nama: 'Nama jabatan wajib diisi.', kode: 'Kode jabatan wajib diisi.' },
      saved: (call, unit, before) => {
        if (before) checkKeeping(call, unit, before)
        followReach(call, unit, before)
      },
      removed: (call, unit) => {
        checkKeeping(call, unit)
        for (const { id } of call.records.find(members, { struktur_id: unit.id })) call.records.remove(members, id)
      },
      actions: [
        {
          // The platform's people see the posts of all schools, unless they name one.
          method: 'get',
          path: units,
          who: insiders,
          run: (call) => {
            const { records, shared, store, isPlatform } = call
            if (!isPlatform || records.school !== 'system') return listOf(call, units, records)
            return { data: shared.find('tenant').flatMap(({ id }) => listOf(call, units, store.of(id)).data) }
          },
        },
        { method: 'get', path: `${units}/tree`, who: signedIn, run: tree },
        action({
          method: 'post',
          path: `${units}/:id/guru`,
          who: appointers,
          body: { ...appointment, guru_id: is.id },
          run: (call) => {
            const guru = found(call.records.get('academic/guru', call.body.guru_id))
            return assign(call, { guru_id: guru.id, user_id: holderOf(guru) })
          },
        }),
        action({
          method: 'post',
          path: `${units}/:id/siswa`,
          who: appointers,
          body: { ...appointment, siswa_id: is.id },
          run: (call) => {
            const siswa = found(call.records.get('academic/siswa', call.body.siswa_id))
            return assign(call, { siswa_id: siswa.id, user_id: holderOf(siswa) })
          },
        }),
        { method: 'delete', path: `${units}/:id/guru/:member`, who: appointers, run: release },
        { method: 'delete', path: `${units}/:id/siswa/:member`, who: appointers, run: release },
        {
          method: 'get',
          path: `${units}/:id/permissions`,
          who: insiders,
          run: (call) => ({ data: grants(found(homeOf(call, units).get(units, call.id))) }),
        },
        action({
          // The whole set is replaced by the one sent.
          method: 'put',
          path: `${units}/:id/permissions`,
          who: 'core.users.roles.update',
          body: { permission_ids: required(is.list(is.text), 'Daftar izin wajib dikirim.') },
          run: (call) => {
            const { permission_ids } = call.body
            const home = homeOf(call, units)
            const before = found(home.get(units, call.id))
            checkGranted(call, permission_ids, before.permissions)
            const unit = { ...before, permissions: [...new Set(permission_ids)] }
            home.put(units, unit)
            return { data: grants(unit), message: 'Izin berhasil disimpan.' }
          },
        }),
        {
          method: 'post',
          path: `${units}/:id/distribute`,
          who: superAdmin,
          run: (call) => {
            const schools = call.shared.find('tenant').map((tenant) => call.store.of(tenant.id))
            const { kode, permissions } = found(homeOf(call, units).get(units, call.id))
            const same = schools.flatMap((school) =>
              school.find(units, { kode }).map((unit) => [school, unit] as const),
            )
            for (const [school, unit] of same) school.put(units, { ...unit, permissions })
            return { data: { updated: same.length }, message: `Izin disalin ke ${same.length} jabatan.` }
          },
        },
      ],
      fields: {
        ...texts('nama', 'kode', 'deskripsi'),
        is_active: is.flag,
        unit_id: is.id,
        kelas_id: is.id,
        jenis_kegiatan_id: is.id,
      },
      read: insiders,
      write: 'academic.structures',
    }),
  ],
  seeds: {
    cakrawala: { [units]: (school) => seedUnits(school), [members]: seedMembers },
    samudra: { [units]: () => postsOfSchool('samudra') },
  },
}

const seedUnits: Seed = (school) => [
  ...postsOfSchool(),
  ...school.find('academic/jurusan').flatMap(postsOfMajor),
  ...school.find('academic/kelas').flatMap(postsOfClass),
  ...school.find('academic/jenis-kegiatan-master', { tipe: 'ESKUL' }).flatMap(postsOfActivity),
]

/** The demo accounts hold the posts they are named after; other teachers fill the classes and majors. */
function seedMembers(school: Parameters<Seed>[0]): Doc[] {
  const unitOf: Record<string, string> = {
    WALIKELAS: 'walikelas-xi-pplg-1',
    KAPROG: 'kaprog-pplg',
    TOOLMAN: 'toolman-tkro',
  }
  const holders: Doc[] = demoStaff
    .filter(({ post }) => post)
    .map(({ login, post, guru }) => {
      const guru_id = guru ? `guru-${login}` : null
      return { id: `tugas-${login}`, struktur_id: unitOf[post!] ?? post!.toLowerCase(), user_id: login, guru_id }
    })
  const teachers = school.find('academic/guru', { jenis_ptk: 'PENDIDIK' }).filter(({ id }) => /\d$/.test(id))
  let next = 0
  const fill = (struktur_id: string) => {
    if (holders.some((holder) => holder.struktur_id === struktur_id)) return
    const { id, user_id } = teachers[next++ % teachers.length]!
    holders.push({ id: `tugas-${struktur_id}`, struktur_id, user_id, guru_id: id })
  }
  for (const { id } of attended(school)) fill(`walikelas-${id}`)
  for (const { id } of school.find('academic/jurusan')) {
    fill(`kaprog-${id.toLowerCase()}`)
    // One workshop still looks for its head.
    if (id !== 'KUL') fill(`kabeng-${id.toLowerCase()}`)
  }
  for (const { id } of school.find(units, { kode: 'PEMBINA_ESKUL' })) fill(id)
  // A teacher works beside the career centre's own account.
  const { id: guru_id, user_id } = teachers[next++ % teachers.length]!
  holders.push({ id: 'tugas-bkk-guru', struktur_id: 'bkk', user_id, guru_id })
  ;['ketua_pembina_taruna', 'ketua_koperasi', 'sekretaris_koperasi', 'pengawas_koperasi'].forEach(fill)
  fill('koordinator_dhuha')

  const officers = attended(school).flatMap(({ id }) => {
    const pupils = school.find('academic/siswa', { kelas_id: id })
    const officer = pupils.find(({ user_id }) => user_id === 'petugas') ?? pupils[3]!
    const struktur_id = `petugas_kelas-${id}`
    return { id: `tugas-${struktur_id}`, struktur_id, user_id: officer.user_id, siswa_id: officer.id }
  })
  const year = activeYear(school)!
  return [...holders, ...officers].map((holder) => {
    const { unit_id = null, kelas_id = null } = school.get(units, holder.struktur_id)!
    const since = firstDaysOf(Number(text(year.tahun).slice(0, 4))).Ganjil
    const more = { unit_id, kelas_id, start_date: since, updated_at: `${since}T08:00:00+07:00` }
    return { ...holder, ...more, is_active: true, is_leader: true, tahun_pelajaran_id: year.id }
  })
}
