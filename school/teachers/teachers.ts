/*
 * Serves the register of teachers and office staff. `resource` supplies the usual routes and is
 * given the rules for reading, saving, deleting and spreadsheets, with some further actions added.
 * The person's record and the account are stored apart and linked by `user_id`: `duties` brings
 * them together for an answer, and `visible` cuts that down to what the reader may see. On saving,
 * the sign-in fields go to the account, by one way for the office and by another, which asks for
 * the old password, for people themselves. Deletion first looks for what must go on naming the
 * person, then clears what hangs on the record.
 */
import { dropRows, kindsOfPost, refuseWhileNamed, titleOf } from '../academic/posts.ts'
import { lastDayOf } from '../academic/seating.ts'
import {
  changeAccount,
  choosePassword,
  freeEmail,
  givePassword,
  leftToAdministrators,
  mayCloseAccount,
  mayOpenAccount,
} from '../access/account.ts'
import { refuseUsedNumbers } from '../access/numbers.ts'
import { holderOf, homeroomOf, postsIn, postsOf, roleId } from '../access/people.ts'
import { tidyPhone } from '../communication/whatsapp/outbox.ts'
import { followRecord } from '../cooperative/members/access.ts'
import { holdersOf, insiders, may, own, signedIn, staff, type Viewer } from '../engine/access.ts'
import { action, found, Refusal, text, type Answer, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { today } from '../engine/clock.ts'
import { only, resource, show } from '../engine/resource.ts'
import type { Doc, Records, Row } from '../engine/store.ts'
import { checkNothingOut } from '../facilities/stock.ts'
import { lastLoginOf } from '../seed/history.ts'
import { seedStaff } from '../seed/staff.ts'
import { officeHolders } from '../students/keepers.ts'
import { dropAssignments } from './assignments.ts'
import { documentsOf, seedDocuments } from './documents.ts'
import {
  aName,
  aNumber,
  deviceFields,
  genderCode,
  personalFields,
  tidyName,
  tidyNumber,
  wholePhone,
} from './personal.ts'
import { dropUnits } from './units.ts'

const path = 'academic/guru'
const right = 'academic.teachers'

/**
 * Everything but the one value counts as an educator, also a missing kind and the `GURU` of old
 * records.
 */
const isEducator = ({ jenis_ptk }: Doc) => jenis_ptk !== 'TENAGA_KEPENDIDIKAN'

/** The account and the duties that belong to a person, in the school year that is asked about. */
function duties(guru: Doc, { records, query }: Viewer) {
  const user = records.get('user', guru.user_id)
  // Posts are looked up by `holderOf`, not by the account, so they show even for somebody who has
  // none: `openAccount` gives a new account this same id.
  const posts = postsIn(records, holderOf(guru), query?.tahun_pelajaran_id)
  return {
    User: user && {
      ...only(user, ['id', 'email', 'full_name', 'no_hp', 'foto', 'status']),
      is_active: user.status === 'ACTIVE',
      last_login: user.last_login ?? lastLoginOf(guru.id),
    },
    active_positions: posts.map(titleOf),
    position_codes: posts.map(({ unit }) => unit.kode),
    wali_kelas_di: homeroomOf(records, holderOf(guru)),
  }
}

/**
 * Makes an object of nulls, such as `{ rt: null, rw: null }` from 'rt rw'. Spread over a row it
 * blanks the values and keeps the keys.
 */
const hidden = (fields: string) => Object.fromEntries(fields.split(' ').map((field) => [field, null]))
const papers = hidden('nik no_kk npwp nama_ibu_kandung')
const address = hidden('alamat dusun rt rw kelurahan kecamatan kabupaten provinsi kode_pos')
const card = hidden('no_rfid')

/** They find people by their cards. */
const cardReaders = [
  'attendance.gate.scan',
  'attendance.guests.view',
  'sarpras.loans.manage',
  'cooperative.members.view',
  'cooperative.pos.access',
  'coop.pos.access',
]

/** Pupils know their teachers by name, colleagues by what their work needs. The office keeps the rest. */
function visible(row: Doc, viewer: Viewer): Doc {
  // Has to come first: most of these readers are staff as well, and the next branch would blank
  // the papers in their own record.
  if (may([own.user(), `${right}.view.list`, `${right}.update`, ...officeHolders], viewer, row)) return row
  if (may(staff, viewer)) {
    return {
      ...row,
      ...papers,
      // A new member of the cooperative is entered with the address.
      ...(!viewer.can('cooperative.members.create') && address),
      ...(!viewer.can(...cardReaders) && card),
    }
  }
  // Names what may be seen, so a field added to the record stays hidden from pupils until it is
  // listed here. For staff it is the other way round: a new field shows unless it is added to one
  // of the hidden groups.
  return only(row, ['id', 'user_id', 'nama_guru', 'nip', 'jenis_kelamin', 'jenis_ptk', 'foto', 'active_positions'])
}

/** What people may change in their own record. */
const ownFields = {
  ...personalFields,
  nama_guru: required(aName, 'Nama guru wajib diisi.').optional(),
  nip: aNumber.refine((nip) => text(nip).length <= 18, { params: { message: 'NIP maksimal 18 karakter.' } }),
  nuptk: aNumber,
  ...texts('npwp', 'nama_ibu_kandung', 'pendidikan_terakhir', 'pangkat_golongan'),
  tmt_guru: is.date,
}

/** What belongs to the post or the office, not to the person. */
const officeFields = {
  ...texts('jenis_ptk', 'status_kepegawaian', 'no_rfid', 'password'),
  status: is.oneOf('ACTIVE', 'INACTIVE'),
  max_jp: is.number,
}

/**
 * These belong to the account. `changeOwn` takes them out of the body before it stores the rest in
 * the teacher's record.
 */
const signInFields = texts('email', 'old_password', 'new_password')

/**
 * Everybody in the register can have an account; the first password is made up until somebody sets one. Whose account
 * was deleted gets the next one under its id, with the posts.
 */
function openAccount(call: Call, guru: Row<typeof path>, email: unknown, password: unknown = crypto.randomUUID()) {
  const { records } = call
  const id = holderOf(guru)
  const more = { full_name: guru.nama_guru, role_id: usualRole(guru), status: 'ACTIVE' }
  const user = { id, email: freeEmail(call, email), ...more }
  // Asked before anything is written, and with the id under which the posts are found, so an
  // account cannot be opened to get at somebody's duties.
  if (!mayOpenAccount(call, user)) throw leftToAdministrators()
  records.put('user', user)
  givePassword(call, id, password)
  // Puts the whole record that was passed in, so a caller has to hand over its latest state;
  // changes missing from it would be lost.
  records.put(path, { ...guru, user_id: id })
  return id
}

const usualRole = (guru: Doc) => roleId(isEducator(guru) ? 'GURU' : 'TENDIK')

/** The import makes teachers of everybody: whoever is moved to the office works with the office's role from then on. */
function roleAfter(guru: Doc, before: Doc | undefined, account: Doc) {
  // The role follows only if the account still has the usual one of the former kind. A teacher
  // moved to the office goes from the `GURU` role to `TENDIK`, while somebody who was given
  // another role keeps it. False adds nothing where the result is spread.
  const isMoved = !!before && usualRole(before) !== usualRole(guru) && account.role_id === usualRole(before)
  return isMoved && { role_id: usualRole(guru) }
}

/**
 * An empty number, a dash and the temporary ones that start with 999 do not identify anybody.
 */
const hasOwnNip = (nip: unknown) => !!text(nip).trim() && text(nip) !== '-' && !text(nip).startsWith('999')

const resetting = { ...texts('mode', 'customPassword', 'targetScope'), guru_ids: is.list(is.id) }

/** Sets many passwords at once. A NIP serves as one only where it is the person's own. */
function resetPasswords(call: CallWith<typeof resetting>): Answer {
  const { records, body, accounts } = call
  const { mode, customPassword, targetScope, guru_ids = [] } = body
  const wanted = new Set(guru_ids)
  const custom = mode === 'CUSTOM'
  if (custom && text(customPassword).length < 6) throw new Refusal(422, 'Kata sandi kustom minimal 6 karakter.')
  // Any scope other than `SELECTED` means the whole register. `SELECTED` without ids means nobody.
  const people = records.find(path).filter(({ id }) => targetScope !== 'SELECTED' || wanted.has(id))
  let [updated, created, failed, guarded] = [0, 0, 0, 0]
  for (const guru of people) {
    // Counted over the whole register, not the selection: a number shared with somebody who was
    // not chosen is no secret of one person either.
    const isOwn = hasOwnNip(guru.nip) && records.find(path, { nip: guru.nip }).length === 1
    const password = custom ? text(customPassword) : isOwn ? text(guru.nip) : undefined
    const user = records.get('user', guru.user_id)
    // Without an account, the id it would get is judged instead, so that posts guard their holder
    // in both cases.
    const isGuarded = !mayOpenAccount(call, user ?? { id: holderOf(guru) })
    if (!password || isGuarded) {
      failed += 1
      // Guarded people are counted among the failed, too. With 3 failed and 1 guarded, the other 2
      // had no usable NIP.
      guarded += Number(isGuarded)
      continue
    }
    // Whoever has no account gets one under an address made from the NIP, or from the record's id
    // where the NIP is missing or temporary.
    const id =
      user?.id ?? openAccount(call, guru, `${hasOwnNip(guru.nip) ? text(guru.nip) : guru.id}@${records.school}.test`)
    accounts.setPassword(records.school, id, password, call.session) // whoever does it stays signed in
    // Read again rather than taken from `user`, which is undefined for an account that was opened
    // just now.
    records.put('user', { ...records.get('user', id)!, must_change_password: true })
    if (user) updated += 1
    else created += 1
  }
  const why = guarded ? ` Akun ${guarded} pemegang jabatan hanya dapat diatur oleh administrator.` : ''
  const message = `${updated + created} kata sandi diatur ulang, ${failed} gagal.${why}`
  return { total: people.length, updated, created, failed, message }
}

/** Every number in the form `0812…`. */
function normalizePhones({ records }: Call): Answer {
  const result = { total: 0, updated: 0, unchanged: 0, invalid: 0 }
  // People without a number are left out of the total, so updated, unchanged and invalid add up to
  // it.
  for (const guru of records.find(path).filter(({ no_hp }) => no_hp)) {
    const no_hp = tidyPhone(guru.no_hp)
    result.total += 1
    // A number that cannot be brought into the form stays as it was typed.
    if (!no_hp) result.invalid += 1
    else if (no_hp === guru.no_hp) result.unchanged += 1
    else {
      records.put(path, { ...guru, no_hp })
      result.updated += 1
    }
  }
  return { data: result, message: `${result.updated} nomor diperbarui.` }
}

/**
 * Goes by the account that is signed in, so the routes built on it take no id and cannot reach a
 * colleague's record.
 */
const mine = ({ records, user }: Call) => found(records.find(path, { user_id: user.id })[0])

/** Under it, colleagues read somebody's messages and signatures. */
function refuseOwnName(guru: Doc, before: Doc) {
  // Typed names arrive tidied, so the stored one is tidied for the comparison. Otherwise a double
  // blank in an old record would look like a change of name.
  if (guru.nama_guru !== tidyName(text(before.nama_guru)))
    throw new Refusal(422, 'Nama hanya dapat diubah oleh tata usaha.')
}

/** How somebody signs in changes only for whoever knows the password. */
function changeOwnSignIn(call: CallWith<typeof signInFields>) {
  const { records, body, accounts, user } = call
  const { email, old_password, new_password } = body
  // The form may send the address along unchanged. Blanks around it or capitals do not make it a
  // new one, and then no password is asked for.
  const isNewEmail = !!email && text(email).trim().toLowerCase() !== user.email
  if (isNewEmail || new_password) {
    if (!old_password) throw new Refusal(422, 'Masukkan password lama untuk mengganti email atau password.')
    if (!accounts.matches(records.school, user.id, text(old_password))) throw new Refusal(422, 'Password lama salah.')
  }
  changeAccount(call, user.id, isNewEmail ? { email } : {})
  if (new_password) choosePassword(call, new_password)
}

function changeOwn(call: CallWith<typeof ownFields & typeof signInFields>): Answer {
  const { email: _email, old_password: _old, new_password: _new, ...fields } = call.body
  // Nothing has been stored yet, so `mine` still gives the former state to the two checks below.
  const guru = { ...mine(call), ...fields }
  if (!may(office, call)) refuseOwnName(guru, mine(call))
  refuseUsedNumbers(call.records, path, guru, mine(call))
  call.records.put(path, guru)
  changeOwnSignIn(call)
  call.announce('guru_update', { id: guru.id })
  return { data: show(call, path, guru), message: 'Profil berhasil diperbarui.' }
}

const members = 'academic/struktur-anggota'

/** Report cards go on naming who led the class, and the school, at the end of their semester. */
function checkNotNamed(records: Records, { id: guru_id, nama_guru }: Row<typeof path>) {
  const hasLed = records.find(members, { guru_id }).some((post) => {
    const unit = records.get('academic/struktur-organisasi', post.struktur_id)
    // Days are compared as text, year first. A post from 2026-07-13 that ended on 2027-01-11 was
    // held on 2026-12-18; one that ended on 2026-10-01 was not. A post that is still active has no
    // end to look at.
    const isHeldOn = (day: string) =>
      text(post.start_date).slice(0, 10) <= day && (post.is_active !== false || day <= text(post.end_date))
    // Only semesters that are over count, and only these two posts. Whoever has just taken over a
    // class can still be deleted.
    return (
      ['WALIKELAS', 'KEPALA_SEKOLAH'].includes(text(unit?.kode)) &&
      records
        .find('academic/semester', { tahun_pelajaran_id: post.tahun_pelajaran_id })
        .map((semester) => lastDayOf(records, semester))
        .some((day) => day < today() && isHeldOn(day))
    )
  })
  if (hasLed) throw new Refusal(409, `${nama_guru} tercantum di rapor semester sebelumnya. Nonaktifkan saja akunnya.`)
}

const instead = 'Nonaktifkan saja akunnya.'
/** What goes on naming whoever has done it. */
const work = {
  'attendance/sesi-absensi': `Jurnal mengajar menyebut guru ini. ${instead}`,
  'kurikulum/perangkat': `Guru masih memiliki perangkat ajar. ${instead}`,
  'kurikulum/atp': `Guru masih memiliki alur tujuan pembelajaran. ${instead}`,
  'kurikulum/supervisi': `Guru tercantum dalam supervisi. ${instead}`,
  'cbt/bank-soal': `Guru masih memiliki bank soal. ${instead}`,
}

const office = [`${right}.manage`, `${right}.create`, `${right}.update`]

export const teachers: Family = {
  actions: resource(path, {
    search: ['nama_guru', 'nip', 'nuptk'],
    filters: {
      status_kepegawaian: 'text',
      jenis_kelamin: 'text',
      // Old records call an educator `GURU`.
      jenis_ptk: (guru, wanted) => (wanted === 'PENDIDIK' ? isEducator(guru) : guru.jenis_ptk === wanted),
      // Two words ask for anybody with a post and for anybody without; everything else has to be
      // the exact code of a post in the year asked about.
      position_code: (guru, wanted, records, query) => {
        const codes = postsIn(records, holderOf(guru), query.tahun_pelajaran_id).map(({ unit }) => unit.kode)
        if (wanted === 'HAS_ANY_POSITION') return codes.length > 0
        return wanted === 'NO_POSITION' ? !codes.length : codes.includes(wanted)
      },
      // A record whose app never reported counts as not installed, and so does any wanted value
      // but 'true'.
      is_app_installed: ({ is_app_installed }, wanted) => (is_app_installed === true) === (wanted === 'true'),
    },
    brief: ['id', 'user_id', 'nama_guru', 'nip', 'no_hp', 'foto', 'jenis_kelamin', 'jenis_ptk', 'max_jp'],
    derive: duties,
    visible,
    defaults: { jenis_ptk: 'PENDIDIK', status_kepegawaian: null },
    required: { nama_guru: 'Nama guru wajib diisi.' },
    count: { JadwalKBM: 'kurikulum/jadwal-kbm.guru_id' },
    keepWhile: { JadwalKBM: 'Guru masih memiliki jadwal mengajar.' },
    passing: ['email', 'status', 'password', 'old_password', 'new_password'],
    // Runs for the form and for each imported row; `before` is undefined for a new person. The
    // numbers are checked first, so a clash is refused before any account is touched.
    saved: (call, guru, before) => {
      refuseUsedNumbers(call.records, path, guru, before)
      if (before) followRecord(call.records, guru)
      const { email, status, password } = call.body
      const account = call.records.get('user', guru.user_id)
      // A row that does not bring the stored NIP was found by its name: with another address it may be a namesake's.
      const isByName = call.rows && before && (!before.nip || call.body.nip !== before.nip)
      // Stops the row only if it brings an address and the person found has an account with
      // another one. The import would otherwise hand a colleague's account to a newcomer of the
      // same name.
      if (isByName && email && account && email.trim().toLowerCase() !== account.email)
        throw new Refusal(
          409,
          `Nama ini sudah terdaftar dengan email lain. ${call.body.nip ? 'Gunakan' : 'Isi NIP, atau gunakan'} formulir.`,
        )
      // Without a right of the office, people get here through `own.user()` alone, so the account
      // that `changeOwnSignIn` changes, that of the caller, is the one of this record.
      if (!may(office, call)) {
        if (before) refuseOwnName(guru, before)
        changeOwnSignIn(call)
      } else if (account)
        changeAccount(call, account.id, {
          email,
          password,
          ...(status && { status }),
          ...roleAfter(guru, before, account),
        })
      else if (email) openAccount(call, guru, email, password || undefined)
      else if (password || status === 'INACTIVE') throw new Refusal(409, 'Orang ini belum memiliki akun. Isi emailnya.')
    },
    removed: (call, guru) => {
      const { records, accounts } = call
      const user = holderOf(guru)
      const login = records.get('user', user)
      if (user === call.user.id) throw new Refusal(409, 'Anda tidak dapat menghapus data Anda sendiri.')
      if (login && !mayCloseAccount(call, login)) throw leftToAdministrators()
      checkNothingOut(records, user)
      // Has to run before the next line, which removes the posts that it reads.
      checkNotNamed(records, guru)
      for (const { member } of postsOf(records, user)) records.remove(members, member.id)
      refuseWhileNamed(records, work, { guru_id: guru.id })
      // Placements name the teacher under `pembimbing_id`, so they need a search of their own.
      refuseWhileNamed(
        records,
        { 'hubin/penempatan': `Guru tercantum sebagai pembimbing PKL. ${instead}` },
        { pembimbing_id: guru.id },
      )
      dropAssignments(call, { guru_id: guru.id })
      dropUnits(call, guru.id)
      // The files go before their rows: once those are dropped, nothing tells which files were
      // this person's.
      for (const { id } of records.find('guru-dokumen', { guru_id: guru.id })) records.remove('berkas', id)
      dropRows(records, ['guru-dokumen', 'kurikulum/jadwal-piket', 'piket/guru-izin'], { guru_id: guru.id })
      dropRows(records, ['attendance/gerbang'], { orang_id: guru.id })
      // An appointment for a coming year goes, too.
      dropRows(records, [members], { user_id: user })
      records.remove('user', user)
      // Ends what is still signed in, as the account behind it is gone.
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
      temporary: { nip: '999' },
      // Tidied before the record is looked for.
      read: ({ nama_guru = '', nip, no_hp, jenis_kelamin, status_kepegawaian, ...row }) => ({
        ...row,
        nama_guru: tidyName(nama_guru),
        ...(nip && { nip: tidyNumber(nip) }),
        ...(no_hp && { no_hp: wholePhone(no_hp) }),
        ...(jenis_kelamin && { jenis_kelamin: genderCode(jenis_kelamin) }),
        ...(status_kepegawaian && { status_kepegawaian: status_kepegawaian.toUpperCase() }),
      }),
    },
    actions: [
      { method: 'get', path: `${path}/me`, who: signedIn, run: (call) => ({ data: show(call, path, mine(call)) }) },
      action({
        method: 'put',
        path: `${path}/me`,
        who: staff,
        body: { ...ownFields, ...signInFields },
        run: changeOwn,
      }),
      {
        method: 'get',
        path: `${path}/positions`,
        who: insiders,
        run: ({ records }) => ({ data: kindsOfPost(records) }),
      },
      action({
        method: 'post',
        path: `${path}/telemetry`,
        who: staff,
        body: deviceFields,
        run: (call) => {
          const { is_installed, ...device } = call.body
          // Stored under another name than the app sends, and as false when the app leaves it out,
          // so the statistics can count on true.
          call.records.put(path, { ...mine(call), ...device, is_app_installed: is_installed === true })
          return { data: null }
        },
      }),
      {
        method: 'get',
        path: `${path}/telemetry/stats`,
        who: staff,
        run: ({ records }) => {
          const all = records.find(path)
          const installed = all.filter(({ is_app_installed }) => is_app_installed === true).length
          return { data: { total: all.length, installed, not_installed: all.length - installed } }
        },
      },
      { method: 'post', path: `${path}/normalize-wa-phones`, who: `${right}.update`, run: normalizePhones },
      action({
        method: 'post',
        path: `${path}/bulk-reset-password`,
        who: `${right}.update`,
        body: resetting,
        run: resetPasswords,
      }),
      action({
        method: 'patch',
        path: `${path}/:id/max-jp`,
        who: [`${right}.update`, 'academic.teaching.manage'],
        body: { max_jp: is.number },
        run: (call) => {
          const { records, id, body, announce } = call
          const max_jp = Number(body.max_jp)
          // Number turns an empty value into 0 or NaN, and both are refused here, as are 24.5 and
          // 101.
          if (!Number.isInteger(max_jp) || max_jp < 1 || max_jp > 100) {
            throw new Refusal(422, 'Beban maksimal harus antara 1 dan 100 JP.')
          }
          const guru = { ...found(records.get(path, id)), max_jp }
          records.put(path, guru)
          announce('guru_update', { id })
          return { data: show(call, path, guru), message: 'Kapasitas JP berhasil diperbarui.' }
        },
      }),
      ...documentsOf('guru', right, { overseers: [holdersOf('KEPALA_SEKOLAH')] }),
    ],
    fields: { ...ownFields, ...officeFields, ...signInFields },
    reserved: Object.fromEntries(Object.keys(officeFields).map((field) => [field, office])),
    read: insiders,
    update: [`${right}.manage`, `${right}.update`, own.user()],
    write: right,
  }),
  seeds: { cakrawala: { [path]: seedStaff, 'guru-dokumen': seedDocuments('guru') } },
}
