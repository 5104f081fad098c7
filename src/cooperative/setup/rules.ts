import { normalSide, type CoopAccount } from '@/cooperative/accounting/rules'
import { addDays, isDay } from '@/core/days'

const serverModes = {
  NEW_COOP: 'NEW',
  MIGRATION_START_YEAR: 'ANNUAL_TRANSITION',
  MIGRATION_MID_YEAR: 'MID_YEAR_CUTOFF',
} as const

export type CoopSetupMode = keyof typeof serverModes

const modes = Object.entries(serverModes) as [CoopSetupMode, string][]

/** Takes the wizard's code or the server's own. */
export const toServerMode = (mode: string) => modes.find((names) => names.includes(mode))?.[1] ?? 'MID_YEAR_CUTOFF'

const toWizardMode = (mode?: string | null) => modes.find(([, name]) => name === mode)?.[0] ?? 'NEW_COOP'

export function proposedCutoff(mode: CoopSetupMode, today: string) {
  if (mode === 'NEW_COOP') return today
  return mode === 'MIGRATION_START_YEAR' ? `${today.slice(0, 4)}-01-01` : addDays(`${today.slice(0, 7)}-01`, -1)
}

export const isMonthEnd = (day: string) => isDay(day) && addDays(day, 1).endsWith('-01')

type SetupFlags = Record<
  'profileConfigured' | 'coaInitialized' | 'openingBalancePosted' | 'membersImported' | 'storeProductsImported',
  boolean
>

export type ServerSetupStatus = {
  status?: string | null
  mode?: string | null
  cutoffDate?: string | null
  completedAt?: string | null
  progressPercentage?: number | null
  /** How much a reset would take away. */
  simulationStats?: Partial<Record<'journals' | 'members' | 'products', number>>
  checklist?: Partial<SetupFlags> | null
}

export type CoopSetupChecklistItem = { key: string; label: string; passed: boolean; required: boolean }

export function setupStatusOf(raw: ServerSetupStatus) {
  const flags = raw.checklist ?? {}
  const item = (key: string, label: string, passed = false, required = true): CoopSetupChecklistItem => ({
    key,
    label,
    passed,
    required,
  })
  const status = raw.status || 'NOT_STARTED'
  const hasMembers = Number(!!flags.membersImported)
  return {
    status,
    setupStatus: status,
    mode: raw.mode ?? null,
    setupMode: toWizardMode(raw.mode),
    cutoffDate: raw.cutoffDate ?? null,
    completedAt: raw.completedAt ?? null,
    coaCount: flags.coaInitialized ? 31 : 0,
    coaInitialized: !!flags.coaInitialized,
    hasOpeningJournal: !!flags.openingBalancePosted,
    /** 1 or 0. */
    memberCount: hasMembers,
    membersWithSavingsCount: hasMembers,
    readinessPercentage: raw.progressPercentage ?? 0,
    checklist: [
      item('profile', 'Profil Koperasi & Pengurus Terdaftar', flags.profileConfigured),
      item('coa', 'Bagan Akun SAK ETAP Diinisialisasi (31 Akun)', flags.coaInitialized),
      item(
        'openingJournal',
        'Jurnal Saldo Awal Neraca Terposting (Seimbang)',
        flags.openingBalancePosted,
        raw.mode !== 'NEW',
      ),
      item('members', 'Anggota Koperasi Terdaftar / Terimpor', flags.membersImported, false),
      item('products', 'Katalog Produk Minimarket (Opsional)', flags.storeProductsImported, false),
    ],
    rawChecklist: flags,
    simulationStats: raw.simulationStats,
  }
}

export type CoopSetupStatus = ReturnType<typeof setupStatusOf>

/** Why a step cannot be opened yet, or nothing. */
export function stepObstacle(step: number, status: CoopSetupStatus, mode: CoopSetupMode, hasAccounts: boolean) {
  const isReachable = {
    3: hasAccounts || status.coaInitialized,
    4: hasAccounts && (status.hasOpeningJournal || mode === 'NEW_COOP'),
    5: status.memberCount > 0,
  }[step]
  if (isReachable ?? true) return undefined
  return hasAccounts
    ? 'Harap selesaikan langkah sebelumnya terlebih dahulu.'
    : 'Bagan Akun (COA) belum diinisialisasi. Silakan inisialisasi pada Langkah 2 terlebih dahulu.'
}

export type Side = 'debit' | 'credit'

/** By account code, which outlives a reset of the chart. */
export type OpeningAmounts = Record<string, Record<Side, number>>

/** One row for each account that can be posted to. */
export const openingRows = (accounts: CoopAccount[], amounts: OpeningAmounts) =>
  accounts
    .filter(({ isHeader }) => !isHeader)
    .map((account) => ({ account, accountCode: account.code, debit: 0, credit: 0, ...amounts[account.code] }))

export type OpeningBalanceRow = ReturnType<typeof openingRows>[number]

/** An amount stands on one side only. */
export function withAmount(amounts: OpeningAmounts, code: string, side: Side, amount: number): OpeningAmounts {
  const kept = amount > 0 ? undefined : amounts[code]
  return { ...amounts, [code]: { debit: 0, credit: 0, ...kept, [side]: Math.max(0, amount) } }
}

export const onNormalSides = (rows: OpeningBalanceRow[]): OpeningAmounts =>
  Object.fromEntries(
    rows.map((row) => {
      const side = normalSide(row.account)
      return [row.accountCode, { debit: 0, credit: 0, [side]: row[side] }]
    }),
  )

export function openingTotals(rows: OpeningBalanceRow[], mode: CoopSetupMode) {
  const total = (side: Side) => rows.reduce((sum, row) => sum + Math.round(row[side] * 100), 0) / 100
  const [debit, credit] = [total('debit'), total('credit')]
  return {
    debit,
    credit,
    difference: Math.abs(debit - credit),
    isBalanced: debit === credit && (debit > 0 || mode === 'NEW_COOP'),
  }
}

export const SUBLEDGER_AMOUNTS = {
  simpanan_pokok: 'Simpanan Pokok',
  simpanan_wajib: 'Simpanan Wajib',
  simpanan_sukarela: 'Simpanan Sukarela',
  pinjaman_pokok_berjalan: 'Sisa Pokok Pinjaman',
  pinjaman_sisa_bunga: 'Sisa Bunga',
  pinjaman_sisa_tenor_bulan: 'Sisa Tenor (Bulan)',
}

export type SubledgerAmount = keyof typeof SUBLEDGER_AMOUNTS

export type CoopSubledgerRow = Record<'nik' | 'nama' | 'phone', string> &
  Record<SubledgerAmount, number | string> & { email?: string; alamat?: string }

export const blankSubledgerRow: CoopSubledgerRow = {
  nik: '',
  nama: '',
  phone: '',
  simpanan_pokok: '',
  simpanan_wajib: '',
  simpanan_sukarela: '',
  pinjaman_pokok_berjalan: '',
  pinjaman_sisa_bunga: '',
  pinjaman_sisa_tenor_bulan: '',
}

const columns = Object.keys(blankSubledgerRow) as (keyof CoopSubledgerRow)[]

const isFilled = (row: CoopSubledgerRow) => columns.some((column) => row[column])

export const SUBLEDGER_TEMPLATE = [
  columns.join(','),
  '19850101,Ahmad Fauzi,081234567890,100000,50000,250000,5000000,250000,10',
  '19850102,Siti Aminah,081234567891,100000,50000,500000,0,0,0',
].join('\n')

/** Who has no number is often written down with a dash. */
const numberIn = (text: string) => (text.trim() === '-' ? '' : text)

/** The rows of a filled template, or what is wrong with it. Spreadsheets set to Indonesian part cells by semicolons. */
export function readSubledgerCsv(text: string): CoopSubledgerRow[] | string {
  const [first = '', ...lines] = text.split(/\r?\n/)
  const between = first.includes(';') ? ';' : ','
  const outsideQuotes = new RegExp(`${between}(?=(?:[^"]*"[^"]*")*[^"]*$)`)
  const cellsOf = (line: string) =>
    line.split(outsideQuotes).map((cell) =>
      cell
        .trim()
        .replace(/^"(.*)"$/, '$1')
        .replaceAll('""', '"'),
    )
  const head = cellsOf(first)
  if (!columns.every((column) => head.includes(column))) return 'Kolom berkas tidak sesuai dengan template.'
  const rows: CoopSubledgerRow[] = []
  for (const [place, line] of lines.entries()) {
    const cells = cellsOf(line)
    if (!cells.some(Boolean)) continue
    const row = Object.fromEntries(head.map((column, at) => [column, cells[at] ?? ''])) as CoopSubledgerRow
    const unread = Object.keys(SUBLEDGER_AMOUNTS).find((column) => /\D/.test(String(row[column as SubledgerAmount])))
    if (cells.length > head.length) return `Baris ${place + 2}: kolomnya terlalu banyak.`
    if (unread) return `Baris ${place + 2}: ${unread} harus berupa angka tanpa titik atau koma.`
    if (/\dE\+\d/i.test(row.nik)) return `Baris ${place + 2}: nik kehilangan angka. Simpan kolom itu sebagai teks.`
    rows.push({ ...row, nik: numberIn(row.nik) })
  }
  return rows.length ? rows : 'Berkas tidak berisi baris anggota.'
}

export type CoopSetupMemberOption = Record<'id' | 'memberNo' | 'identityNo' | 'name' | 'phone' | 'type', string> & {
  /** What the member has now. */
  saved: Pick<Record<SubledgerAmount, number>, 'simpanan_pokok' | 'simpanan_wajib' | 'simpanan_sukarela'>
}

export const rowOfMember = ({ identityNo, name, phone }: CoopSetupMemberOption): CoopSubledgerRow => ({
  ...blankSubledgerRow,
  nik: identityNo,
  nama: name,
  phone,
})

const isSame = (one: string, other: string) => !!one.trim() && one.trim().toLowerCase() === other.trim().toLowerCase()

/** A name or number that is a registered member's fills the row from that member. */
export function withTyped(
  row: CoopSubledgerRow,
  field: 'nik' | 'nama',
  text: string,
  members: CoopSetupMemberOption[],
) {
  const [member, namesake] = members.filter(({ name, identityNo, memberNo }) =>
    field === 'nama' ? isSame(text, name) : isSame(text, identityNo) || isSame(text, memberNo),
  )
  if (!member || (field === 'nama' && namesake)) return { ...row, [field]: field === 'nik' ? numberIn(text) : text }
  // The name stays as typed, or "Budi " could never become "Budi Santoso".
  const nama = field === 'nama' && text !== text.trim() ? text : member.name
  return { ...row, nama, nik: member.identityNo || row.nik, phone: member.phone || row.phone }
}

const amounts = Object.keys(SUBLEDGER_AMOUNTS) as SubledgerAmount[]

export const hasAmounts = (row: CoopSubledgerRow) => amounts.some((field) => row[field] !== '')

const isNumbered = ({ nik }: CoopSubledgerRow, { identityNo, memberNo }: CoopSetupMemberOption) =>
  isSame(nik, identityNo) || isSame(nik, memberNo)

/** Two may have one name: it counts only where a line has no number. */
export const isListed = (rows: CoopSubledgerRow[], member: CoopSetupMemberOption) =>
  rows.some((row) => (row.nik.trim() ? isNumbered(row, member) : isSame(row.nama, member.name)))

/** First by the number: two may have one name. */
const holderOf = (row: CoopSubledgerRow, members: CoopSetupMemberOption[]) =>
  members.find((member) => isNumbered(row, member)) ?? members.find(({ name }) => isSame(row.nama, name))

/** Whom a line without a number is sent as. */
export const numberOfLine = (place: number) => `MBR-${String(place + 1).padStart(4, '0')}`

/**
 * Lines without a number are numbered by their place, so a corrected file would name somebody else: whoever is registered
 * by now keeps his number, and nobody gets that of another.
 */
export function withNumbers(rows: CoopSubledgerRow[], members: CoopSetupMemberOption[]) {
  const taken = new Set([...members.map(({ memberNo }) => memberNo), ...rows.map(({ nik }) => nik)])
  let last = rows.length - 1
  return rows.map((row, place) => {
    if (row.nik.trim() || !isFilled(row)) return row
    const holder = members.find(({ name }) => isSame(row.nama, name))
    if (holder) return { ...row, nik: holder.memberNo }
    if (!taken.has(numberOfLine(place))) return row
    do last++
    while (taken.has(numberOfLine(last)))
    return { ...row, nik: numberOfLine(last) }
  })
}

/** A name that a line without a number has from several members. */
export const unclearName = (rows: CoopSubledgerRow[], members: CoopSetupMemberOption[]) =>
  rows.find(({ nik, nama }) => !nik.trim() && members.filter(({ name }) => isSame(nama, name)).length > 1)?.nama

/** The lines of a file, in place of what the table said of the same people. */
export function withLines(rows: CoopSubledgerRow[], read: CoopSubledgerRow[]) {
  const isRead = (row: CoopSubledgerRow) =>
    read.some((one) => (row.nik && one.nik ? isSame(row.nik, one.nik) : isSame(row.nama, one.nama)))
  return [...rows.filter((row) => isFilled(row) && !isRead(row)), ...read]
}

/** Lines that say something: an amount, of which a typed 0 is one, or somebody who is not registered yet. */
export const linesToImport = (rows: CoopSubledgerRow[], members: CoopSetupMemberOption[]) =>
  rows.filter((row) => isFilled(row) && (hasAmounts(row) || !holderOf(row, members)))

/** What these lines take away: a line is all that its member had at the cut-off, so what it leaves out becomes 0. */
export const emptiedBy = (rows: CoopSubledgerRow[], members: CoopSetupMemberOption[], loans: Running[]) =>
  linesToImport(rows, members).flatMap((row) => {
    const member = holderOf(row, members)
    const isLost = (field: SubledgerAmount, has = 0) => has > 0 && !(Number(row[field]) > 0)
    const loan = loans.find(({ memberId }) => memberId === member?.id)
    const lost = [
      ...Object.entries(member?.saved ?? {}).filter(([field, has]) => isLost(field as SubledgerAmount, has)),
      ...(isLost('pinjaman_pokok_berjalan', loan?.amount) ? [['pinjaman_pokok_berjalan', loan!.amount] as const] : []),
    ] as [SubledgerAmount, number][]
    return lost.length ? { name: row.nama, lost } : []
  })

type Running = { memberId?: string; amount: number }

export const RESET_OPTIONS = {
  purgeTransactions: 'Transaksi: jurnal, simpanan, pinjaman, toko, aset, SHU, sidang RAT, dan aduan',
  purgeOpeningBalances: 'Saldo awal neraca',
  purgeMembers: 'Data anggota',
  purgeProducts: 'Produk toko, kategori, dan pemasok',
  resetSetupStatus: 'Status setup, kembali ke langkah pertama',
}

export type ResetOptions = Record<keyof typeof RESET_OPTIONS, boolean>
