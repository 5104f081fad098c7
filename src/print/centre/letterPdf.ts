/*
 * Turns a register entry back into the input of the PDF generator, joining the school's data, the
 * letter's form and its student. The generator is imported on demand, while the school's data is
 * being read.
 */
import type { SuratKeluarRecord } from '@/office/rules'

import { readLetter } from './rules'
import { readSchoolForPrint } from './school'

/** Draws a registered letter again, with the school's stamp once it has been sent. */
export async function printRegisteredLetter(letter: SuratKeluarRecord): Promise<Blob> {
  const [{ generateCetakBerkasPdf }, school] = await Promise.all([
    import('@/print/pdf/cetakBerkas'),
    readSchoolForPrint(),
  ])
  // The agenda is taken out because it belongs in `eventDetails`; there a lone dash becomes empty
  // text.
  const { agenda, ...form } = readLetter(letter)
  const { Siswa, nomor_surat, tanggal_surat, siswa_id, status } = letter
  // A letter may have no student or class: the lists are then empty.
  const kelas = Siswa?.Kelas
  return generateCetakBerkasPdf({
    ...school,
    ...form,
    selectedClassId: kelas?.id ?? '',
    selectedStudentId: siswa_id,
    includeSchoolLogo: true,
    isSigned: status === 'DIKIRIM',
    letterDate: tanggal_surat,
    eventDetails: {
      nomorSurat: nomor_surat,
      tanggalPertemuan: tanggal_surat,
      agendaPertemuan: agenda === '-' ? '' : agenda,
    },
    filterData: { selectedStudent: Siswa, classes: kelas ? [kelas] : [], students: Siswa ? [Siswa] : [] },
  })
}
