import { getServerOrigin } from '@/core/server'
import type { SuratKeteranganPreviewData } from '@/office/certificates/rules'
import type { Appointment, SuratKeluar } from '@/office/rules'
import type { PdfStudent, PrincipalSources } from '@/print/pdf/request'

import { readLetter } from './rules'
import { readSchoolForPrint } from './school'

export type PrintedLetter = SuratKeluar & {
  status: string
  pemanggilan?: Appointment | null
  /** What the school certified, if the letter is a certificate. */
  surat_keterangan?: SuratKeteranganPreviewData | null
  public_token?: string | null
  Siswa: (PdfStudent & { Kelas?: { id?: string | null } | null }) | null
}

const DOTS = '.'.repeat(48)

/** Draws a registered letter again, with the school's stamp once it has been sent. Without a session, name the school. */
export async function printRegisteredLetter(letter: PrintedLetter, ofSchool?: PrincipalSources): Promise<Blob> {
  const [{ generateCetakBerkasPdf }, school] = await Promise.all([
    import('@/print/pdf/cetakBerkas'),
    ofSchool ?? readSchoolForPrint(),
  ])
  const { agenda, ...form } = readLetter(letter)
  const { Siswa, nomor_surat, tanggal_surat, siswa_id, status, pemanggilan, public_token } = letter
  const certificate = letter.surat_keterangan
  const isSigned = status === 'DIKIRIM'
  const kelas = Siswa?.Kelas
  // A warning speaks of the letter's own month. An appointment that the register does not know is written in by hand.
  const when = form.printType === 'attendance_warning' ? tanggal_surat : pemanggilan?.tanggal || DOTS
  return generateCetakBerkasPdf({
    ...school,
    ...form,
    ...(certificate && { certificate, printType: 'certificate' }),
    ...(isSigned && public_token && { verifiedAt: `${getServerOrigin()}/surat/${public_token}` }),
    selectedClassId: kelas?.id ?? '',
    selectedStudentId: siswa_id,
    includeSchoolLogo: true,
    isSigned,
    letterDate: tanggal_surat,
    eventDetails: {
      nomorSurat: nomor_surat,
      tanggalPertemuan: when,
      waktuPertemuan: pemanggilan?.waktu || DOTS,
      tempatPertemuan: pemanggilan?.tempat || DOTS,
      agendaPertemuan: agenda,
    },
    plainLetter: { subject: letter.judul, addressee: letter.tujuan_surat, content: agenda },
    filterData: { selectedStudent: Siswa, classes: kelas ? [kelas] : [], students: Siswa ? [Siswa] : [] },
  })
}
