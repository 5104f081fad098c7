/*
 * Makes students, staff and outsiders members of the cooperative, singly, in bulk or from imported
 * rows. Students and staff go through enrol, which takes the person from the school's records,
 * refuses a current member and then adds a new one or brings back one who had left. Outsiders go
 * through enrolOutsider, which makes the same choice and creates a login for a newcomer. Both ways
 * pass the number through freeNumber, store the member and open the accounts. A PIN may be set
 * only after that, as rejoin drops the stored one.
 */
import { changeAccount } from '../../access/account.ts'
import { createUser } from '../../access/users.ts'
import { action, found, Refusal, text, type Call, type Family } from '../../engine/action.ts'
import { is, required, texts } from '../../engine/body.ts'
import { isSameName } from '../../engine/resource.ts'
import type { Records } from '../../engine/store.ts'
import { activeStaff } from '../../teachers/active.ts'
import { cashiers } from './access.ts'
import { accountsOf, openAccounts, type Member } from './accounts.ts'
import { memberDefaults, setPin } from './pins.ts'

const path = 'cooperative/members'
const registrars = ['cooperative.members.create', 'cooperative.members.manage']
/** A cashier enrols students and staff at the till, but opens no logins and completes no records. */
const enrollers = [...registrars, ...cashiers]

function nextMemberNumber(records: Records) {
  // Members of any status count, so the number of somebody who left is not proposed again. Numbers
  // in another form count as 0: KOP-0007 and 12 together give KOP-0008. After KOP-9999 the number
  // grows by a digit.
  const last = records
    .find(path)
    .reduce((most, { memberNo }) => Math.max(most, Number(memberNo.match(/^KOP-(\d+)$/)?.[1] ?? 0)), 0)
  return `KOP-${String(last + 1).padStart(4, '0')}`
}

function freeNumber(records: Records, typed: string, ownId?: string) {
  const memberNo = typed.trim()
  if (!memberNo) throw new Refusal(422, 'Nomor anggota wajib diisi.')
  // Those who left are searched as well. With ownId a returning member can keep the number that
  // their own row still holds.
  if (records.find(path, { memberNo }).some(({ id }) => id !== ownId))
    throw new Refusal(409, `Nomor anggota ${memberNo} sudah digunakan.`)
  return memberNo
}

/** Adds an active member, with an account of each active category. */
export function addMember(records: Records, person: Omit<Member, 'id' | 'status' | 'createdAt'>) {
  const member: Member = {
    ...person,
    memberNo: freeNumber(records, person.memberNo),
    id: crypto.randomUUID(),
    status: 'ACTIVE',
    createdAt: new Date().toISOString(),
  }
  records.put(path, member)
  openAccounts(records, member)
  return member
}

type Origin = 'siswa' | 'guru'

/** A student or somebody of the staff, as the school's own records know them. */
function personOf(records: Records, origin: Origin, id: unknown) {
  if (origin === 'siswa') {
    const { nama_siswa, nis, no_hp, alamat, user_id, status } = found(records.get('academic/siswa', id))
    if (status !== 'AKTIF') throw new Refusal(409, `${nama_siswa} bukan siswa aktif.`)
    return { type: 'STUDENT', siswaId: text(id), name: nama_siswa, identityNo: nis, no_hp, alamat, user_id } as const
  }
  const { nama_guru, nip, no_hp, alamat, user_id, jenis_ptk } = found(records.get('academic/guru', id))
  const type = jenis_ptk === 'TENAGA_KEPENDIDIKAN' ? 'STAFF' : 'TEACHER'
  return { type, guruId: text(id), name: nama_guru, identityNo: nip, no_hp, alamat, user_id } as const
}

/**
 * A PENDING membership counts too; only an INACTIVE row leaves the person free to enrol.
 */
const membershipOf = (records: Records, origin: Origin, id: unknown) =>
  records.find(path, { [`${origin}Id`]: id }).find(({ status }) => status !== 'INACTIVE')

type Contact = Partial<Record<'email' | 'phone' | 'address', string | null>>

function enrol(records: Records, origin: Origin, id: unknown, memberNo: string, contact: Contact = {}) {
  const { no_hp, alamat, user_id, ...person } = personOf(records, origin, id)
  const known = membershipOf(records, origin, id)
  if (known) throw new Refusal(409, `${person.name} sudah terdaftar dengan nomor anggota ${known.memberNo}.`)
  // What the school knows wins over what was typed: first the login's email, then the contact's,
  // and likewise for phone and address.
  const email = text(records.get('user', user_id)?.email) || contact.email
  const reached = { email, phone: no_hp || contact.phone, address: alamat || contact.address }
  // Current memberships are refused above, so a row found here belongs to somebody who left, and
  // coming back reuses it.
  const [left] = records.find(path, { [`${origin}Id`]: id })
  return left ? rejoin(records, left, memberNo, reached) : addMember(records, { ...person, memberNo, ...reached })
}

/** Who comes back has the old accounts with what they hold, under the number that was given now, and the first PIN. */
function rejoin(records: Records, left: Member, typed: string, contact: Contact) {
  const memberNo = freeNumber(records, typed, left.id)
  const member: Member = { ...left, ...contact, memberNo, status: 'ACTIVE', createdAt: new Date().toISOString() }
  records.put(path, member)
  // Without a row the default PIN applies again, and the counted misses and any pause go with it.
  records.remove('cooperative/pins', member.id)
  // Account numbers contain the member number: WAJIB-KOP-0003 becomes WAJIB-KOP-0041 if that is
  // the new one. The account's id stays, and with it the link to its movements.
  for (const account of accountsOf(records, member.id))
    records.put('cooperative/savings', { ...account, accountNumber: `${account.type}-${memberNo}` })
  openAccounts(records, member)
  return member
}

/** Fills gaps in the school's own record. What stands there is never replaced from here. */
function completeRecord(records: Records, origin: Origin, id: unknown, { phone, address }: Contact) {
  const gaps = ({ no_hp, alamat }: Partial<Record<'no_hp' | 'alamat', string | null>>) => ({
    ...(!no_hp && phone && { no_hp: phone }),
    ...(!alamat && address && { alamat: address }),
  })
  // Both tables are asked for the same id, so the origin has to decide which row is written.
  const [siswa, guru] = [records.get('academic/siswa', id), records.get('academic/guru', id)]
  if (origin === 'siswa' && siswa) records.put('academic/siswa', { ...siswa, ...gaps(siswa) })
  if (origin === 'guru' && guru) records.put('academic/guru', { ...guru, ...gaps(guru) })
}

function enrolOutsider(
  call: Call,
  memberNo: string,
  { name, email, phone, address }: Contact & { name?: string | null },
) {
  if (!call.can(...registrars)) throw new Refusal(403, 'Anggota umum didaftarkan oleh pengurus koperasi.')
  if (!text(phone).trim()) throw new Refusal(422, 'Nomor telepon wajib diisi.')
  // Outsiders have no school record to be found by, so one who left is recognised by email, and
  // only if the row has a login. That login is kept and no second one is created.
  const left = call.records
    .find(path, { status: 'INACTIVE', type: 'GENERAL' })
    .find((one) => !!one.userId && isSameName(one.email, text(email)))
  if (left) return rejoin(call.records, left, memberNo, { phone, address })
  const { password } = memberDefaults()
  const login = { full_name: text(name).trim(), email, password, role: 'ANGGOTA_KOPERASI_EXTERNAL' }
  // createUser takes the new login from the call's body, so the enrolment's own body is replaced
  // for this one call.
  const user = createUser({ ...call, body: login }).data as { id: string; email: string }
  // The login starts with the common default password, so it is marked for a change.
  changeAccount(call, user.id, { must_change_password: true })
  const person = { name: login.full_name, email: user.email, phone, address, userId: user.id }
  return addMember(call.records, { ...person, type: 'GENERAL', memberNo })
}

const importOrigins: Record<string, Origin> = {
  SISWA: 'siswa',
  STUDENT: 'siswa',
  GURU: 'guru',
  TEACHER: 'guru',
  STAFF: 'guru',
}

function importRow(
  records: Records,
  row: Contact & Partial<Record<'memberNo' | 'type' | 'identityNo', string | null>>,
) {
  // Trimmed and in capitals before the lookup: ' staff ' becomes STAFF and leads to the guru
  // records. An empty or unknown type finds nothing and is refused below.
  const origin = importOrigins[text(row.type).trim().toUpperCase()]
  const number = text(row.identityNo).trim()
  if (!origin) throw new Refusal(422, 'Kolom type harus berisi SISWA atau GURU.')
  if (!number) throw new Refusal(422, 'Nomor identitas wajib diisi.')
  const [label, people] =
    origin === 'siswa'
      ? ['NIS', records.find('academic/siswa', { nis: number })]
      : ['NIP', records.find('academic/guru', { nip: number })]
  if (!people[0]) throw new Refusal(422, `${label} ${number} tidak ditemukan di data induk.`)
  // With two people under one number the row is refused, as taking the first could enrol the wrong
  // person.
  if (people[1]) throw new Refusal(409, `${label} ${number} dipakai lebih dari satu orang.`)
  enrol(records, origin, people[0].id, text(row.memberNo), row)
}

function candidatesOf({ records, query }: Call) {
  const people =
    query.type === 'TEACHER'
      ? activeStaff(records).map(({ id, nama_guru, nip, jenis_ptk }) => {
          const className = jenis_ptk === 'TENAGA_KEPENDIDIKAN' ? 'Tenaga Kependidikan' : 'Guru'
          return { id, name: nama_guru, identityNo: nip || '-', className }
        })
      : records
          .find('academic/siswa', { ...(query.kelasId && { kelas_id: query.kelasId }), status: 'AKTIF' })
          .map(({ id, nama_siswa, nis, kelas_id }) => {
            return {
              id,
              name: nama_siswa,
              identityNo: nis || '-',
              className: records.get('academic/kelas', kelas_id)?.nama_kelas,
            }
          })
  // An empty search is contained in every text and keeps everybody. The limit cuts the list only
  // after members are dropped and names are sorted; if it is missing, zero or not a number, the
  // whole list is returned.
  const wanted = text(query.search).trim().toLowerCase()
  return people
    .filter(({ name, identityNo }) => `${name} ${identityNo}`.toLowerCase().includes(wanted))
    .filter(({ id }) => !membershipOf(records, query.type === 'TEACHER' ? 'guru' : 'siswa', id))
    .sort((a, b) => a.name.localeCompare(b.name))
    .slice(0, Number(query.limit) || undefined)
}

const origin = is.oneOf('siswa', 'guru')

export const enrolment: Family = {
  actions: [
    {
      method: 'get',
      path: `${path}/defaults`,
      who: enrollers,
      // Cashiers get the PIN alone, as the default password matters only to those who may open
      // logins.
      run: ({ can }) => ({ data: can(...registrars) ? memberDefaults() : { pin: memberDefaults().pin } }),
    },
    {
      method: 'get',
      path: `${path}/next-number`,
      who: enrollers,
      // The number is a proposal and is not reserved: freeNumber decides when the member is
      // posted.
      run: ({ records }) => ({ data: { memberNo: nextMemberNumber(records) } }),
    },
    { method: 'get', path: `${path}/candidates`, who: enrollers, run: (call) => ({ data: candidatesOf(call) }) },
    action({
      method: 'post',
      path,
      who: enrollers,
      body: {
        memberNo: required(is.text, 'Nomor anggota wajib diisi.'),
        ...texts('name', 'email', 'phone', 'address', 'pin'),
        isExternal: is.flag,
        personType: origin,
        personId: is.id,
      },
      run: (call) => {
        const { records, body } = call
        const { isExternal, personType, personId, memberNo, pin } = body
        if (!isExternal && !(personType && personId)) throw new Refusal(422, 'Pilih Siswa/Guru terlebih dahulu')
        const member = isExternal
          ? enrolOutsider(call, memberNo, body)
          : enrol(records, personType!, personId, memberNo, body)
        if (!isExternal && call.can(...registrars)) completeRecord(records, personType!, personId, body)
        if (pin) setPin(records, member.id, pin)
        return {
          data: { id: member.id, memberNo: member.memberNo, name: member.name },
          message: 'Anggota berhasil ditambahkan.',
        }
      },
    }),
    action({
      method: 'post',
      path: `${path}/bulk`,
      who: registrars,
      body: { personType: required(origin), personIds: required(is.list(is.id)) },
      run: ({ records, body: { personType, personIds } }) => {
        // Repeated ids and people who are already members are passed over silently, where enrol
        // would refuse and end the whole request.
        const newcomers = [...new Set(personIds)].filter((id) => !membershipOf(records, personType, id))
        // The number is worked out anew after each member has been stored: KOP-0012, then
        // KOP-0013. Taken once before the loop, it would be refused for the second person.
        for (const id of newcomers) enrol(records, personType, id, nextMemberNumber(records))
        return { data: null }
      },
    }),
    action({
      method: 'post',
      path: `${path}/import`,
      who: registrars,
      body: {
        rows: required(
          is.list(
            is.object({ row: is.number, ...texts('memberNo', 'type', 'identityNo', 'email', 'phone', 'address') }),
          ),
        ),
      },
      run: ({ records, store, body: { rows } }) => {
        const errors = rows.flatMap((row, place) => {
          try {
            // Each row has its own transaction, so a refused row leaves nothing behind while the
            // others stand.
            store.transaction(() => importRow(records, row))
            return []
          } catch (error) {
            // Only a Refusal becomes a line of the report; any other error ends the import.
            if (!(error instanceof Refusal)) throw error
            return [{ row: row.row ?? place + 1, memberNo: text(row.memberNo), error: error.message }]
          }
        })
        return { data: { successCount: rows.length - errors.length, failCount: errors.length, errors } }
      },
    }),
  ],
}
