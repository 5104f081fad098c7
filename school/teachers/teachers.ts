import { changeAccount, checkPassword, freeEmail } from '../access/account.ts'
import { holderOf, homeroomOf, postsOf, roleId } from '../access/people.ts'
import { forbidden, found, Refusal, text, type Action, type Answer, type Call, type Family } from '../engine/action.ts'
import { fieldsOf, resource, show } from '../engine/resource.ts'
import type { Doc, Records, Row } from '../engine/store.ts'
import { seedStaff } from '../seed/staff.ts'
import { documentsOf, seedDocuments } from './documents.ts'

const path = 'academic/guru'
const right = 'academic.teachers'

const isEducator = ({ jenis_ptk }: Doc) => jenis_ptk !== 'TENAGA_KEPENDIDIKAN'

/** The account and the duties that belong to a person. */
function duties(guru: Doc, records: Records) {
  const user = records.get('user', guru.user_id)
  const posts = postsOf(records, holderOf(guru))
  return {
    User: user && { ...user, is_active: user.status === 'ACTIVE', capabilities: undefined },
    active_positions: posts.map(({ unit }) => unit.nama),
    position_codes: posts.map(({ unit }) => unit.kode),
    wali_kelas_di: homeroomOf(records, holderOf(guru)),
  }
}

/** Pupils know their teachers by name; colleagues see everything but papers, which the office keeps. */
function visible(row: Doc, { user, can }: Call): Doc {
  if (row.user_id === user.id || can(`${right}.view.list`, `${right}.update`)) return row
  if (user.guru_id || user.role.name === 'TENDIK') {
    return { ...row, nik: null, no_kk: null, npwp: null, nama_ibu_kandung: null }
  }
  const { id, nama_guru, nip, jenis_kelamin, jenis_ptk, foto, active_positions } = row
  return { id, nama_guru, nip, jenis_kelamin, jenis_ptk, foto, active_positions }
}

/** Everybody in the register can have an account; the first password is made up until somebody sets one. */
function openAccount(call: Call, guru: Row<typeof path>, email: unknown, password: string = crypto.randomUUID()) {
  const { records, accounts } = call
  const { id } = guru
  const role_id = roleId(isEducator(guru) ? 'GURU' : 'TENDIK')
  records.put('user', { id, email: freeEmail(call, email), full_name: guru.nama_guru, role_id, status: 'ACTIVE' })
  accounts.setPassword(records.school, id, password)
  records.put(path, { ...guru, user_id: id })
  return id
}

const hasOwnNip = (nip: unknown) => !!text(nip).trim() && text(nip) !== '-' && !text(nip).startsWith('999')

/** Sets many passwords at once. A NIP serves as one only where it is the person's own. */
function resetPasswords(call: Call): Answer {
  const { records, body, accounts } = call
  const { mode, customPassword, targetScope, guru_ids = [] } = body
  const wanted = new Set(guru_ids as string[])
  const custom = mode === 'CUSTOM'
  if (custom && text(customPassword).length < 6) throw new Refusal(422, 'Kata sandi kustom minimal 6 karakter.')
  const people = records.find(path).filter(({ id }) => targetScope !== 'SELECTED' || wanted.has(id))
  let [updated, created, failed] = [0, 0, 0]
  for (const guru of people) {
    const isOwn = hasOwnNip(guru.nip) && records.find(path, { nip: guru.nip }).length === 1
    const password = custom ? text(customPassword) : isOwn ? text(guru.nip) : undefined
    const user = records.get('user', guru.user_id)
    if (!password) {
      failed += 1
      continue
    }
    const id =
      user?.id ?? openAccount(call, guru, `${hasOwnNip(guru.nip) ? text(guru.nip) : guru.id}@${records.school}.test`)
    accounts.setPassword(records.school, id, password, call.session) // whoever does it stays signed in
    records.put('user', { ...records.get('user', id)!, must_change_password: true })
    if (user) updated += 1
    else created += 1
  }
  const message = `${updated + created} kata sandi diatur ulang, ${failed} gagal.`
  return { total: people.length, updated, created, failed, message }
}

/** Every number in the form `0812…`. */
function normalizePhones({ records }: Call): Answer {
  const result = { total: 0, updated: 0, unchanged: 0, invalid: 0 }
  for (const guru of records.find(path).filter(({ no_hp }) => no_hp)) {
    const no_hp = text(guru.no_hp)
      .replace(/\D/g, '')
      .replace(/^(62|(?=8))/, '0')
    result.total += 1
    if (!/^08\d{7,12}$/.test(no_hp)) result.invalid += 1
    else if (no_hp === guru.no_hp) result.unchanged += 1
    else {
      records.put(path, { ...guru, no_hp })
      result.updated += 1
    }
  }
  return { data: result, message: `${result.updated} nomor diperbarui.` }
}

const mine = ({ records, user }: Call) => found(records.find(path, { user_id: user.id })[0])

/** What belongs to the post or the office, not to the person. */
const notOwn =
  /^(user_id|jenis_ptk|status_kepegawaian|max_jp|no_rfid|active_|is_|email$|old_password|new_password|password|status$)/

function changeOwn(call: Call): Answer {
  const { records, body, accounts, user, session } = call
  const { email, old_password, new_password } = body
  const isNewEmail = !!email && text(email).trim().toLowerCase() !== user.email
  if (isNewEmail || new_password) {
    if (!old_password) throw new Refusal(422, 'Masukkan password lama untuk mengganti email atau password.')
    if (!accounts.matches(records.school, user.id, text(old_password))) throw new Refusal(422, 'Password lama salah.')
  }
  if (isNewEmail) changeAccount(call, user.id, { email })
  if (new_password) accounts.setPassword(records.school, user.id, checkPassword(new_password), session)
  const fields = Object.entries(fieldsOf(body)).filter(([field]) => !notOwn.test(field))
  const guru = { ...mine(call), ...Object.fromEntries(fields) }
  records.put(path, guru)
  call.announce('guru_update', { id: guru.id })
  return { data: show(records, path, guru), message: 'Profil berhasil diperbarui.' }
}

/** People may change their own record, too, except for what belongs to the office. */
function alsoOwn(action: Action): Action {
  if (action.method !== 'put' || action.path !== `${path}/:id`) return action
  const { needs = [], run, ...rest } = action
  return {
    ...rest,
    run(call) {
      if (call.can(...[needs].flat())) return run(call)
      if (call.records.get(path, call.id)?.user_id !== call.user.id) throw forbidden()
      return changeOwn(call)
    },
  }
}

export const teachers: Family = {
  actions: resource(path, {
    search: ['nama_guru', 'nip', 'nuptk'],
    filters: {
      status_kepegawaian: 'text',
      jenis_kelamin: 'text',
      // Old records call an educator `GURU`.
      jenis_ptk: (guru, wanted) => (wanted === 'PENDIDIK' ? isEducator(guru) : guru.jenis_ptk === wanted),
      position_code: (guru, wanted, records) => {
        const codes = postsOf(records, holderOf(guru)).map(({ unit }) => unit.kode)
        if (wanted === 'HAS_ANY_POSITION') return codes.length > 0
        return wanted === 'NO_POSITION' ? !codes.length : codes.includes(wanted)
      },
      is_app_installed: ({ is_app_installed }, wanted) => (is_app_installed === true) === (wanted === 'true'),
    },
    brief: ['id', 'user_id', 'nama_guru', 'nip', 'no_hp', 'foto', 'jenis_kelamin', 'jenis_ptk', 'max_jp'],
    derive: duties,
    visible,
    defaults: { jenis_ptk: 'PENDIDIK', status_kepegawaian: null },
    required: { nama_guru: 'Nama guru wajib diisi.' },
    unique: { no_rfid: 'Kartu sudah dipakai orang lain.' },
    count: { JadwalKBM: 'kurikulum/jadwal-kbm.guru_id' },
    keepWhile: { JadwalKBM: 'Guru masih memiliki jadwal mengajar.' },
    passing: ['email', 'status'],
    saved: (call, guru) => {
      const { email, status, password } = call.body
      if (guru.user_id) changeAccount(call, guru.user_id, { email, password, ...(status ? { status } : {}) })
      else if (email) openAccount(call, guru, email, password ? checkPassword(password) : undefined)
      else if (password || status === 'INACTIVE') throw new Refusal(409, 'Orang ini belum memiliki akun. Isi emailnya.')
    },
    removed: ({ records, accounts }, guru) => {
      const user = holderOf(guru)
      for (const { member } of postsOf(records, user)) records.remove('academic/struktur-anggota', member.id)
      records.remove('user', user)
      accounts.endSessions(records.school, user)
    },
    sheet: {
      columns: {
        nama_guru: 'Nama Lengkap',
        nip: 'NIP',
        email: 'Email',
        no_hp: 'No. HP',
        jenis_kelamin: 'JK (L/P)',
        status_kepegawaian: 'Status Kepegawaian',
      },
      exported: { JK: 'jenis_kelamin', 'Jenis PTK': 'jenis_ptk', 'Jabatan / Tugas': null },
      key: ['nip', 'nama_guru'],
    },
    actions: [
      { method: 'get', path: `${path}/me`, run: (call) => ({ data: show(call.records, path, mine(call)) }) },
      { method: 'put', path: `${path}/me`, run: changeOwn },
      {
        method: 'get',
        path: `${path}/positions`,
        run: ({ records }) => {
          const names = new Map<string, unknown>()
          for (const { kode, nama, unit_id, kelas_id } of records.find('academic/struktur-organisasi')) {
            if (!names.has(text(kode)))
              names.set(text(kode), unit_id || kelas_id ? text(nama).split(' ').slice(0, 2).join(' ') : nama)
          }
          return { data: [...names].map(([code, name]) => ({ code, name })) }
        },
      },
      {
        method: 'post',
        path: `${path}/telemetry`,
        run: (call) => {
          const { is_installed } = call.body
          const told = ['app_version', 'ota_version', 'device_model', 'device_os']
          const device = Object.fromEntries(told.map((field) => [field, text(call.body[field]) || null]))
          call.records.put(path, { ...mine(call), ...device, is_app_installed: is_installed === true })
          return { data: null }
        },
      },
      {
        method: 'get',
        path: `${path}/telemetry/stats`,
        run: ({ records }) => {
          const all = records.find(path)
          const installed = all.filter(({ is_app_installed }) => is_app_installed === true).length
          return { data: { total: all.length, installed, not_installed: all.length - installed } }
        },
      },
      { method: 'post', path: `${path}/normalize-wa-phones`, needs: `${right}.update`, run: normalizePhones },
      { method: 'post', path: `${path}/bulk-reset-password`, needs: `${right}.update`, run: resetPasswords },
      {
        method: 'patch',
        path: `${path}/:id/max-jp`,
        needs: [`${right}.update`, 'academic.teaching.manage'],
        run: ({ records, id, body, announce }) => {
          const max_jp = Number(body.max_jp)
          if (!Number.isInteger(max_jp) || max_jp < 1 || max_jp > 100) {
            throw new Refusal(422, 'Beban maksimal harus antara 1 dan 100 JP.')
          }
          const guru = { ...found(records.get(path, id)), max_jp }
          records.put(path, guru)
          announce('guru_update', { id })
          return { data: show(records, path, guru), message: 'Kapasitas JP berhasil diperbarui.' }
        },
      },
      ...documentsOf('guru', right),
    ],
    write: right,
  }).map(alsoOwn),
  seeds: { cakrawala: { [path]: seedStaff, 'guru-dokumen': seedDocuments('guru') } },
}
