import { signedIn, where, type Viewer } from '../../engine/access.ts'
import { found, Refusal, text, type Call } from '../../engine/action.ts'
import { clockIn } from '../../engine/clock.ts'
import type { Records, Row } from '../../engine/store.ts'

/** Who works the till: it looks for its buyers, and enrols them. */
export const cashiers = ['coop.pos.access', 'cooperative.pos.access', 'cooperative.store.orders.manage']
export const tellers = ['cooperative.savings.deposit', 'cooperative.savings.withdraw', 'cooperative.loans.repay']
export const savingsReaders = ['cooperative.savings.view.list', ...tellers]
export const loanReaders = ['cooperative.loans.view.list', 'cooperative.loans.approve', 'cooperative.loans.repay']
/** Whoever changes something in the register reads it, too. */
export const registerReaders = ['view.list', 'create', 'update', 'activate', 'manage'].map(
  (right) => `cooperative.members.${right}`,
)

/** The membership of whoever asks, also one that has ended or is not yet verified. */
export function ownMember({ records, user }: Pick<Viewer, 'records' | 'user'>) {
  const links = Object.entries({ siswaId: user.siswa_id, guruId: user.guru_id, userId: user.id })
  return links.flatMap(([field, id]) => (id ? records.find('cooperative/members', { [field]: id }) : []))[0]
}

/** Rows whose field names the user's own membership. */
export const ownAsMember = (field = 'memberId') =>
  where(signedIn, (row, viewer) => !!row[field] && row[field] === ownMember(viewer)?.id)

/** Money moves only for current members. */
export function activeMember(records: Records, id: unknown) {
  const member = found(records.get('cooperative/members', id))
  if (member.status !== 'ACTIVE') throw new Refusal(409, `${member.name} bukan anggota aktif.`)
  return member
}

/**
 * A member bears the name and number of the school's own record, also after that has gone. Outsiders have an account only,
 * and its name.
 */
export function followRecord(records: Records, record: Row<'academic/siswa'> | Row<'academic/guru'>) {
  if ('nama_siswa' in record) copyTo(records, { siswaId: record.id }, record.nama_siswa, record.nis)
  else copyTo(records, { guruId: record.id }, record.nama_guru, record.nip)
}

export const followAccount = (records: Records, { id, full_name }: Row<'user'>) =>
  copyTo(records, { userId: text(id) }, text(full_name), null)

type Link = Partial<Record<'siswaId' | 'guruId' | 'userId', string>>

function copyTo(records: Records, link: Link, name: string, identityNo?: string | null) {
  for (const member of records.find('cooperative/members', link))
    if (member.name !== name || (member.identityNo ?? null) !== (identityNo ?? null))
      records.put('cooperative/members', { ...member, name, identityNo })
}

/** The school's date, now or at another moment. */
export const dayAt = ({ shared, records }: Pick<Call, 'shared' | 'records'>, at?: string) =>
  clockIn(shared.get('tenant', records.school)?.timezone, at).slice(0, 10)
