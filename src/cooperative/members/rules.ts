import { amountOf, type CoopSavingAccount } from '@/cooperative/savings/rules'

export type CoopMemberType = 'STUDENT' | 'TEACHER' | 'STAFF' | 'GENERAL'

export type CoopMember = {
  id: string
  memberNo: string
  /** A `CoopMemberType`, or one of its older names. */
  type: string
  identityNo: string
  name: string
  email: string
  phone: string
  address: string
  /** `ACTIVE`; a registrant is `PENDING`, and who has left `INACTIVE`. */
  status: string
  createdAt: string
  siswaId?: string | null
  guruId?: string | null
  Siswa?: { nis?: string | null; nama_siswa?: string | null; no_hp?: string | null } | null
  Guru?: { nip?: string | null; nama_guru?: string | null; no_hp?: string | null } | null
  User?: { full_name?: string | null } | null
  displayName?: string
  savings: CoopSavingAccount[]
  /** Sent by the store's member search. */
  sukarelaBalance?: number
}

export type MemberFormData = Record<'memberNo' | 'name' | 'email' | 'phone' | 'address' | 'pin', string>

/** Which of the school's registers an internal member comes from. */
export type PersonType = 'siswa' | 'guru'

export const IMPORT_COLUMNS = ['memberNo', 'type', 'identityNo', 'email', 'phone', 'address'] as const

/** `row` is its number in the file. */
export type MemberImportRow = Record<(typeof IMPORT_COLUMNS)[number], string> & { row: number }

export type MemberImportResult = {
  successCount: number
  failCount: number
  errors: { row: number; memberNo: string; error: string }[]
}

export type NonMemberCandidate = { id: string; name: string; identityNo: string; className?: string | null }

/** What a new member gets unless something else is typed. A cashier is not told the password. */
export type MemberDefaults = { pin: string; password?: string }

type Known = { [Field in keyof CoopMember]?: CoopMember[Field] | null }

export const memberName = (member: Known | null | undefined, fallback = '') =>
  member?.name ||
  member?.displayName ||
  member?.Siswa?.nama_siswa ||
  member?.Guru?.nama_guru ||
  member?.User?.full_name ||
  fallback

/** Registers have a dash for those without a number. */
const isKnown = (number?: string | null) => !!number && number.trim() !== '-'

export const memberIdentityNo = ({ identityNo, Siswa, Guru, memberNo }: Known) =>
  [identityNo, Siswa?.nis, Guru?.nip, memberNo].find(isKnown) ?? ''

export const memberPhone = ({ phone, Siswa, Guru }: Known) => [phone, Siswa?.no_hp, Guru?.no_hp].find(isKnown) ?? ''

export type MemberKind = 'Siswa' | 'Guru' | 'Umum'

/** The link to the school's own records decides before the code does. */
export function memberKind({ siswaId, guruId, type }: Known): MemberKind {
  if (siswaId) return 'Siswa'
  if (guruId) return 'Guru'
  const code = (type ?? '').trim().toUpperCase()
  if (['STUDENT', 'SISWA'].includes(code)) return 'Siswa'
  return ['TEACHER', 'STAFF', 'GURU'].includes(code) ? 'Guru' : 'Umum'
}

/** As reports and cards print the kind. */
export const memberClassification = (member: Known) =>
  ({ Siswa: 'SISWA', Guru: 'GURU/STAF', Umum: 'UMUM' })[memberKind(member)]

export const isActiveMember = ({ status }: Known) => status === 'ACTIVE'

export const isPin = (text: string) => /^\d{6}$/.test(text)

/** What a PIN field holds after a change. More than six digits are not cut: which six were meant is not known. */
export function typedPin(before: string, typed: string) {
  const digits = typed.replace(/\D/g, '')
  return digits.length > 6 ? before : digits
}

const sum = (accounts: CoopSavingAccount[]) => accounts.reduce((total, { amount }) => total + amountOf(amount), 0)

/** The three built-in kinds, by the account's exact type. */
function builtInBalances({ savings }: Known) {
  const of = (kind: string) => amountOf(savings?.find(({ type }) => type === kind)?.amount)
  const [pokok, wajib, sukarela] = [of('POKOK'), of('WAJIB'), of('SUKARELA')]
  return { pokok, wajib, sukarela, total: pokok + wajib + sukarela }
}

/** All that a member has saved, of whatever kind: what reports list, and what is paid out to somebody who leaves. */
export function payoutOf(member: Known) {
  const { total: builtIn, ...kinds } = builtInBalances(member)
  const total = sum(member.savings ?? [])
  return { ...kinds, other: total - builtIn, total }
}

/** The cards of a member's profile. Here an account also counts as the kind that its name mentions. */
export function profileBalances(savings: CoopSavingAccount[]) {
  const cards = { POKOK: 'Simpanan Pokok', WAJIB: 'Simpanan Wajib', SUKARELA: 'Sukarela' }
  const mentions = ({ category, type }: CoopSavingAccount, kind: string) =>
    [category?.code || type, category?.name].some((word) => word?.toUpperCase().includes(kind))
  const builtIn = Object.entries(cards).map(([kind, label]) => {
    return { label, amount: amountOf(savings.find((account) => mentions(account, kind))?.amount) }
  })
  const others = savings.filter((account) => !Object.keys(cards).some((kind) => mentions(account, kind)))
  if (sum(others) <= 0) return builtIn
  const label = others.length > 1 ? 'Simpanan Lainnya' : others[0]!.category?.name || others[0]!.type || 'Lainnya'
  return [...builtIn, { label, amount: sum(others) }]
}

/** A member's or a document's number as part of a file's name. */
export const fileKey = (text: string) => text.replace(/[^A-Za-z0-9_-]/g, '_')

/** Who signs a slip as the one who served. */
export const officerName = (user: { full_name?: string; name?: string } | null | undefined, fallback: string) =>
  user?.full_name || user?.name || fallback
