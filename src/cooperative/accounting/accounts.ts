/**
 * Describes the chart of accounts and answers questions about it: on which side a balance stands,
 * which accounts can be posted to, which hold cash and which may be paid out to. Accounts arrive
 * as a tree; flattenAccounts makes a list of it, and postingOptions turns a list into choices for
 * a select field. The fixed option lists are built by the same optionsOf, so they have the same
 * label form, which accountNameOf relies on to get the name back.
 */
export type AccountType = 'ASSET' | 'LIABILITY' | 'EQUITY' | 'REVENUE' | 'EXPENSE'

export type CoopAccount = {
  id: string
  code: string
  name: string
  type: AccountType
  /** Only groups others, and carries the sum of their balances. */
  isHeader: boolean
  /** The school posts to it by itself: its code is locked, and it stays. */
  isSystem: boolean
  isActive: boolean
  parentId: string | null
  level: number
  balance: number
  journalCount: number
  children: CoopAccount[]
}

/**
 * Code and type may be left out: an edit of a system account sends neither, since its code is
 * locked.
 */
export type AccountPayload = Pick<CoopAccount, 'name' | 'isHeader' | 'parentId'> &
  Partial<Pick<CoopAccount, 'code' | 'type'>>

export const ACCOUNT_TYPE_OPTIONS: { value: AccountType; label: string; description: string }[] = [
  {
    value: 'ASSET',
    label: '1 - AKTIVA (Aset / Kas / Piutang)',
    description: 'Kas, bank, piutang anggota, persediaan toko, aktiva tetap',
  },
  {
    value: 'LIABILITY',
    label: '2 - KEWAJIBAN (Hutang / Simpanan)',
    description: 'Simpanan pokok/wajib/sukarela anggota, hutang operasional',
  },
  {
    value: 'EQUITY',
    label: '3 - EKUITAS (Modal / Dana Cadangan)',
    description: 'Modal koperasi, dana cadangan, donasi/hibah',
  },
  {
    value: 'REVENUE',
    label: '4 - PENDAPATAN (Penjualan / Jasa)',
    description: 'Penjualan toko, jasa pinjaman/bunga, pendapatan sewa',
  },
  {
    value: 'EXPENSE',
    label: '5 - BEBAN & BIAYA (Operasional)',
    description: 'Beban administrasi, listrik, ATK, pemeliharaan sarana',
  },
]

export const ACCOUNT_TYPE_META = {
  ASSET: { label: 'Aktiva', colour: 'blue', prefix: '1' },
  LIABILITY: { label: 'Kewajiban', colour: 'amber', prefix: '2' },
  EQUITY: { label: 'Ekuitas', colour: 'purple', prefix: '3' },
  REVENUE: { label: 'Pendapatan', colour: 'emerald', prefix: '4' },
  EXPENSE: { label: 'Beban', colour: 'rose', prefix: '5' },
} as const satisfies Record<AccountType, object>

/** The side on which an account's balance stands. Accumulated depreciation is an asset that counts against the others. */
export function normalSide({ code, name, type }: Pick<CoopAccount, 'code' | 'name' | 'type'>) {
  // Tested before the type, because accumulated depreciation is filed under ASSET and would
  // otherwise come out as debit. The name is matched too, for charts that give it another code.
  if (code === '1520' || /akumulasi penyusutan/i.test(name)) return 'credit'
  return type === 'ASSET' || type === 'EXPENSE' ? 'debit' : 'credit'
}

/**
 * Parents come before their children, so 1000 with 1010 and 1011 below it gives 1000, 1010, 1011.
 * Headers carry the sum of their children, so adding up the balances of this list would count
 * money twice.
 */
export const flattenAccounts = (tree: CoopAccount[]): CoopAccount[] =>
  tree.flatMap((account) => [account, ...flattenAccounts(account.children)])

export type AccountOption = { value: string; label: string }

const optionsOf = (names: [code: string, name: string][]): AccountOption[] =>
  names.map(([code, name]) => ({ value: code, label: `${code} - ${name}` }))

/** The accounts that can be posted to, or the standard ones while the chart has none. */
export function postingOptions(accounts: CoopAccount[], fallback: AccountOption[] = []) {
  // An empty chart and one of headers alone both lead to the fallback, which is itself empty
  // unless the caller gives one.
  const posting = accounts.filter(({ isHeader }) => !isHeader)
  return posting.length ? optionsOf(posting.map(({ code, name }) => [code, name])) : fallback
}

/**
 * Cuts the label at its first separator: 1011 - Kas Bank Koperasi gives Kas Bank Koperasi, and a
 * later dash in the name survives. An unknown code gives an empty name.
 */
export const accountNameOf = (options: AccountOption[], code: string) =>
  options.find(({ value }) => value === code)?.label.replace(/^.*? - /, '') ?? ''

/**
 * The name test is broad: the revenue account 4040 has Bank in its name and matches. The type
 * ASSET has to be asked for as well, as the transfer form does.
 */
export const isCashOrBank = ({ code, name }: Pick<CoopAccount, 'code' | 'name'>) =>
  code.startsWith('101') || /kas|bank/i.test(name)

/** Costs, what is owed to suppliers, and what a distributed profit owes to the board and the two funds. */
export const isPaidOut = ({ code, type }: Pick<CoopAccount, 'code' | 'type'>) =>
  type === 'EXPENSE' || ['2090', '2910', '2920', '2930'].includes(code)

export const STANDARD_ACCOUNT_OPTIONS = optionsOf([
  ['1010', 'Kas Koperasi (Kas Tunai)'],
  ['1011', 'Kas Bank Koperasi'],
  ['1020', 'Piutang Anggota'],
  ['1030', 'Persediaan Barang Toko'],
  ['1510', 'Aktiva Tetap & Peralatan Koperasi'],
  ['1520', 'Akumulasi Penyusutan Aktiva Tetap'],
  ['2010', 'Tabungan Sukarela Anggota'],
  ['3010', 'Ekuitas Koperasi'],
  ['3020', 'Dana Cadangan Koperasi'],
  ['4010', 'Pendapatan Toko Koperasi'],
  ['4020', 'Pendapatan Bunga Pinjaman'],
  ['4030', 'Pendapatan Sewa & Kerjasama'],
  ['4040', 'Pendapatan Jasa Giro & Bank'],
  ['5010', 'Beban Pokok Penjualan (HPP)'],
  ['5020', 'Beban Administrasi Koperasi'],
  ['5021', 'Beban Listrik, Air & Utilitas'],
  ['5022', 'Beban Komunikasi & Internet'],
  ['5023', 'Beban Aplikasi & TI'],
  ['5024', 'Beban ATK & Perlengkapan'],
  ['5025', 'Beban Pemeliharaan Sarana'],
  ['5026', 'Beban Operasional Pengurus'],
  ['5030', 'Beban Penyusutan Aktiva Tetap'],
])

export const EXPENSE_CATEGORY_FALLBACK = optionsOf([
  ['5021', 'Beban Listrik, Air & Utilitas'],
  ['5022', 'Beban Komunikasi & Internet'],
  ['5023', 'Beban Aplikasi, Perangkat Lunak & TI'],
  ['5024', 'Beban ATK & Perlengkapan Kantor'],
  ['5025', 'Beban Pemeliharaan & Servis Sarana'],
  ['5026', 'Beban Rapat & Operasional Pengurus'],
  ['5090', 'Beban Operasional Lain-lain'],
])

export const DEPOSIT_SOURCE_FALLBACK = optionsOf([
  ['4030', 'Pendapatan Sewa & Kerjasama'],
  ['4040', 'Pendapatan Jasa Giro & Bunga Bank'],
  ['4090', 'Pendapatan Operasional Lain-lain'],
  ['3020', 'Dana Hibah & Sumbangan Modal'],
])

export const CASH_BANK_ACCOUNT_FALLBACK = optionsOf([
  ['1010', 'Kas Koperasi (Tunai)'],
  ['1011', 'Kas Bank Koperasi'],
])
