/*
 * Gives the generic compliance list its student form: the caller's props pass straight through,
 * and a constant supplies the labels and the row texts.
 */
import { ComplianceList, type ComplianceListProps, type Wording } from './ComplianceList'
import type { StudentComplianceRow } from './scores'

export function StudentComplianceList(props: ComplianceListProps<StudentComplianceRow>) {
  // `words` follows the spread, so no prop can replace it.
  return <ComplianceList {...props} words={words} />
}

const words: Wording = {
  title: 'Kelengkapan Data Siswa',
  empty: 'Tidak ada data siswa yang sesuai filter.',
  nameHead: 'Nama Siswa & Identitas',
  waField: 'noWaOrtu',
  waHead: 'Kontak WhatsApp Ortu',
  waLabel: 'WA Orang Tua',
  rfidHead: 'Kartu RFID Siswa',
  nudge: 'WA Ortu',
  // `||` also turns an empty string into the dash.
  number: ({ nisn }) => `NISN: ${nisn || '-'}`,
  place: ({ kelas }) => `Kelas ${kelas || '-'}`,
  firstFact: ({ kelas }) => ['Kelas', kelas || '-'],
}
