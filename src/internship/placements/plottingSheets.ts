import { readSheet, sheetRecords, withMergedCells } from '@/core/sheets'

export type PlottingWorkbook = Awaited<ReturnType<typeof readPlottingWorkbook>>

export async function readPlottingWorkbook(file: File, asked?: string) {
  const sheet = await readSheet(
    file,
    (names) => names.find((name) => name === asked) ?? names.find((name) => /iduka|pemetaan/i.test(name)),
  )
  // Most offices type a NIP as a number, which loses its last digits: its teacher is then found by name. Their sheets have
  // columns of their own, too, as NIK.
  // A company's cells are often merged beside all of its interns.
  const cells = withMergedCells(sheet, 'NAMA SISWA')
  const { records: rows, refused } = sheetRecords(cells, 'NAMA SISWA', ['NISN', 'NIS', 'NO TELP', 'NO HP'])
  return { file, sheetNames: sheet.names, selectedSheet: sheet.name, rows, refused }
}

const example = {
  NO: '1',
  NISN: '0081234567',
  NIS: '242500001',
  'NAMA SISWA': 'Nama Siswa Contoh',
  KELAS: 'XII TKJ 1',
  STATUS: 'DITERIMA',
  'TEMPAT PKL': 'PT Contoh Sejahtera',
  ALAMAT: 'Jl. Merdeka No. 1',
  'DURASI PKL': '1 Juli - 31 Oktober 2026',
  'PEMBIMBING SEKOLAH': 'Nama Guru, S.Pd.',
  NIP: '198001012005011001',
  'CONTACK PERSON': 'Nama Instruktur',
  JABATAN: 'HRD',
  'NO TELP': '081234567890',
}

export async function savePlottingTemplate() {
  const { downloadImportTemplate } = await import('@/print/xlsx/export.utils')
  const columns = Object.entries(example).map(([header, value]) => ({
    header,
    accessor: () => value,
    required: ['NAMA SISWA', 'TEMPAT PKL'].includes(header),
    isText: true, // typed as numbers, NISN and phones lose their zeros
  }))
  await downloadImportTemplate(columns, [example], 'Template_Plotting_PKL')
}
