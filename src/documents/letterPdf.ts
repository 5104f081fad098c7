/*
 * Turns a registered letter into a PDF in one of two ways. A letter whose stored document is of
 * another kind than `cetak_berkas` goes to `letterSheetPdf`, which draws its sheet. The others,
 * also those without a stored document, become a request to `generateCetakBerkasPdf`, put together
 * from the register's fields, the stored content, the school and the signer. A given `ofSchool`
 * stands for "no session": the school is then not read, nor are past signers.
 */
import { schoolYearOfMonth } from '@/academic/periods/rules'
import { getServerOrigin } from '@/core/server'
import type { Appointment, LetterSigner, SuratKeluar } from '@/office/rules'
import { principalLines } from '@/print/pdf/principal'
import type { PdfStudent, PrincipalSources } from '@/print/pdf/request'

import { readLetter } from './rules'
import { readSchoolForPrint } from './school'

type PrintedLetter = SuratKeluar & {
  status: string
  pemanggilan?: Appointment | null
  public_token?: string | null
  penandatangan?: LetterSigner | null
  Siswa: (PdfStudent & { Kelas?: { id?: string | null } | null }) | null
}

const DOTS = '.'.repeat(48)

/** Whoever signed the letter. Where nobody is named, last year's is not signed by today's principal. */
async function signerOf({ penandatangan: signer, status, tanggal_surat }: PrintedLetter, hasSession: boolean) {
  if (signer?.nama_kepala_sekolah) {
    const { nama_kepala_sekolah: kepala_sekolah, nip_kepala_sekolah: nip_kepala } = signer
    return { principal: principalLines({ sekolah: { kepala_sekolah, nip_kepala } }) }
  }
  // An empty object adds nothing to the request into which it is spread, so the principal is then
  // left to the other parts.
  if (status !== 'DIKIRIM' || !tanggal_surat || !hasSession) return {}
  const { signersOfYear } = await import('@/print/signers/pastYear')
  const { principal } = await signersOfYear(schoolYearOfMonth(tanggal_surat))
  return principal && { principal }
}

/** A registered letter as it left the school, with the signature once it has one. Without a session, name the school. */
export async function printRegisteredLetter(letter: PrintedLetter, ofSchool?: PrincipalSources): Promise<Blob> {
  const { dokumen, status, public_token } = letter
  const isSigned = status === 'DIKIRIM'
  if (dokumen && dokumen.jenis !== 'cetak_berkas') {
    const { letterSheetPdf } = await import('./letterSheet')
    const { nomor_surat, tanggal_surat } = letter
    return letterSheetPdf(
      dokumen,
      { nomor_surat, tanggal_surat, ...(isSigned && { public_token: public_token ?? '' }) },
      ofSchool,
    )
  }
  const [{ generateCetakBerkasPdf }, school, signer] = await Promise.all([
    import('@/print/pdf/cetakBerkas'),
    ofSchool ?? readSchoolForPrint(),
    signerOf(letter, !ofSchool),
  ])
  // The agenda is taken out of the form because the request carries it under other names:
  // `agendaPertemuan` and the plain letter's `content`.
  const { agenda, ...form } = readLetter(letter)
  const { nomor_surat, tanggal_surat, siswa_id, pemanggilan } = letter
  const Siswa = letter.Siswa && { ...letter.Siswa, id: siswa_id }
  // The student's class steps in only where the stored content has no `kelas`. A stored null stays
  // null, which gives an empty class id and no classes.
  const { kelas = Siswa?.Kelas, eventDetails, filterData, ...printed } = dokumen?.isi ?? {}
  // Later spreads win, so the order matters: a stored `principal` replaces the one from
  // `signerOf`, while number, date and signed state come from the register, whatever was stored.
  return generateCetakBerkasPdf({
    ...school,
    ...form,
    ...signer,
    ...printed,
    ...(isSigned && public_token && { verifiedAt: `${getServerOrigin()}/surat/${public_token}` }),
    selectedClassId: kelas?.id ?? '',
    selectedStudentId: siswa_id,
    includeSchoolLogo: true,
    isSigned,
    letterDate: tanggal_surat,
    eventDetails: {
      // An appointment that the register does not know is written in by hand.
      ...(eventDetails ?? {
        tanggalPertemuan: pemanggilan?.tanggal || DOTS,
        waktuPertemuan: pemanggilan?.waktu || DOTS,
        tempatPertemuan: pemanggilan?.tempat || DOTS,
      }),
      nomorSurat: nomor_surat,
      agendaPertemuan: agenda,
    },
    plainLetter: { subject: letter.judul, addressee: letter.tujuan_surat, content: agenda },
    filterData: {
      selectedStudent: Siswa,
      classes: kelas ? [kelas] : [],
      students: Siswa ? [Siswa] : [],
      ...filterData,
    },
  })
}
