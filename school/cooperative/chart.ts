/**
 * Describes an account of the ledger and builds the chart that a cooperative begins with.
 * `defaultChart` hands each code and name to `systemAccount`, which derives type, parent and id
 * from the code's digits, so a code cannot be chosen freely. The codes in `ACCOUNTS` must stay in
 * the chart, because `post` refuses a line whose account is missing.
 */
export type AccountType = 'ASSET' | 'LIABILITY' | 'EQUITY' | 'REVENUE' | 'EXPENSE'

/**
 * A header only groups others: `post` refuses to book on it.
 */
export type Account = {
  id: string
  code: string
  name: string
  type: AccountType
  isHeader: boolean
  isSystem: boolean
  isActive: boolean
  parentId: string | null
}

/** The accounts to which the school posts by itself. */
export const ACCOUNTS = {
  cash: '1010',
  bank: '1011',
  loans: '1020',
  stock: '1030',
  fixedAssets: '1510',
  depreciated: '1520',
  voluntarySavings: '2010',
  principalSavings: '2020',
  compulsorySavings: '2030',
  equity: '3010',
  reserve: '3020',
  sales: '4010',
  interest: '4020',
  /** Also the fees of loans and bill payments. */
  otherIncome: '4090',
  costOfSales: '5010',
  depreciation: '5030',
  /** Also what a count finds missing. */
  otherExpense: '5090',
} as const

/**
 * Keys that are whole numbers are listed in ascending order, so the chart comes out sorted by code
 * wherever a line is added.
 */
const names = {
  1000: 'Aktiva',
  1010: 'Kas Koperasi (Kas Tunai)',
  1011: 'Kas Bank Koperasi',
  1020: 'Piutang Anggota',
  1030: 'Persediaan Barang Toko',
  1510: 'Aktiva Tetap & Peralatan Koperasi',
  1520: 'Akumulasi Penyusutan Aktiva Tetap',
  2000: 'Kewajiban',
  2010: 'Tabungan Sukarela Anggota',
  2020: 'Simpanan Pokok Anggota',
  2030: 'Simpanan Wajib Anggota',
  3000: 'Ekuitas',
  3010: 'Ekuitas Koperasi',
  3020: 'Dana Cadangan Koperasi',
  4000: 'Pendapatan',
  4010: 'Pendapatan Toko Koperasi',
  4020: 'Pendapatan Bunga Pinjaman',
  4030: 'Pendapatan Sewa & Kerjasama',
  4040: 'Pendapatan Jasa Giro & Bank',
  4090: 'Pendapatan Operasional Lain-lain',
  5000: 'Beban & Biaya',
  5010: 'Beban Pokok Penjualan (HPP)',
  5020: 'Beban Administrasi Koperasi',
  5021: 'Beban Listrik, Air & Utilitas',
  5022: 'Beban Komunikasi & Internet',
  5023: 'Beban Aplikasi & TI',
  5024: 'Beban ATK & Perlengkapan',
  5025: 'Beban Pemeliharaan Sarana',
  5026: 'Beban Operasional Pengurus',
  5030: 'Beban Penyusutan Aktiva Tetap',
  5090: 'Beban Operasional Lain-lain',
}

/** In the order of their codes' first digits. */
export const accountTypes: AccountType[] = ['ASSET', 'LIABILITY', 'EQUITY', 'REVENUE', 'EXPENSE']

/**
 * `1520` becomes an `ASSET` under `akun-1000`; `5000` becomes a header of type `EXPENSE` without a
 * parent.
 */
export function systemAccount(code: string, name: string): Account {
  const isHeader = code.endsWith('000')
  // The first digit must be 1 to 5, as it is the place in `accountTypes`.
  const type = accountTypes[Number(code[0]) - 1]!
  const parentId = isHeader ? null : `akun-${code[0]}000`
  return { id: `akun-${code}`, code, name, type, isHeader, isSystem: true, isActive: true, parentId }
}

/** The 31 accounts that a cooperative begins with. */
export const defaultChart = () => Object.entries(names).map(([code, name]) => systemAccount(code, name))
