import { formatTenantDateTime } from '@/core/dates'
import { getTenantToday } from '@/core/time'
import { letterheadDefaults } from '@/print/letterhead/rules'
import { signingCity } from '@/print/pdf/headings'
import { pklMarks, type DrawDocument, type PdfPlacement, type PrintRun } from '@/print/pdf/request'
import { table, text, type PdfDocument } from '@/print/pdf/writer'
import { cleanSignerNip } from '@/print/signers/rules'

export type PklCertificateData = ReturnType<typeof certificateOf>
export type PklRaporData = ReturnType<typeof reportCardOf>

/** What the internship workspace draws; a certificate has two pages, and so has a report card. */
type PklPages = {
  drawPklCertificatePage: (
    doc: PdfDocument,
    data: PklCertificateData,
    options: { logoDaerahBase64?: string | null },
  ) => void
  drawPklCertificateBackPage: (doc: PdfDocument, data: PklCertificateData) => void
  drawRaporPklFirstPage: (doc: PdfDocument, data: PklRaporData, isOnNewPage: boolean) => void
  drawRaporPklSecondPage: (doc: PdfDocument, data: PklRaporData) => void
}

export const renderHubinDocument: DrawDocument = async (doc, run, y, width, height) => {
  const isReport = run.printType === 'pkl_rapor'
  if (!isReport && run.printType !== 'pkl_sertifikat' && run.printType !== 'pkl_certificate')
    return drawIntroduction(doc, run, y, width)

  const placements = run.filterData.penempatanList ?? []
  if (!placements.length) {
    drawEmptyNotice(doc, run, width)
    return height - 20
  }
  const pages: PklPages = await (await import('@/internship/assessment/embeds')).loadPklPages()
  placements.forEach((placement, index) => {
    if (isReport) {
      const data = reportCardOf(placement, run)
      pages.drawRaporPklFirstPage(doc, data, index > 0)
      pages.drawRaporPklSecondPage(doc, data)
    } else {
      const data = certificateOf(placement, index, run)
      if (index > 0) doc.addPage('a4', 'landscape')
      pages.drawPklCertificatePage(doc, data, { logoDaerahBase64: run.logoDaerahBase64 })
      doc.addPage('a4', 'landscape')
      pages.drawPklCertificateBackPage(doc, data)
    }
  })
  return height - 20
}

function drawEmptyNotice(doc: PdfDocument, { filterData, selectedClassId }: PrintRun, width: number) {
  const kelas = filterData.classes?.find(({ id }) => String(id) === selectedClassId)?.nama_kelas
  const centred = { align: 'center' } as const
  text(doc, 'BELUM ADA DATA PENEMPATAN PKL', width / 2, 60, { ...centred, size: 12, bold: true })
  const reason = kelas ? `Siswa kelas ${kelas} belum` : 'Siswa pada pilihan ini belum'
  text(doc, `${reason} memiliki penempatan, sehingga dokumen ini tidak dapat dicetak.`, width / 2, 68, centred)
}

const todayText = () => formatTenantDateTime(new Date())

/** What nobody has marked stays open. */
const marksOf = (placement: PdfPlacement) =>
  Object.fromEntries(pklMarks.map((name) => [name, placement[name] ?? null])) as Record<
    (typeof pklMarks)[number],
    number | null
  >

function schoolOf({ sekolah, tenantInfo, filterData }: PrintRun) {
  return {
    nama: sekolah?.nama || tenantInfo?.name || letterheadDefaults.name,
    kota: signingCity(sekolah),
    kepala_sekolah: filterData._principalName,
    nip_kepala: cleanSignerNip(filterData._principalNip),
  }
}

export function certificateOf(placement: PdfPlacement, index: number, run: PrintRun) {
  const { sekolah, tenantInfo } = run
  const { Siswa, Mitra } = placement
  const marks = marksOf(placement)
  const isMarked = Object.values(marks).some((mark) => mark !== null)
  const school = schoolOf(run)
  return {
    nomor_sertifikat: placement.nomor_sertifikat || `425.1/${String(index + 1).padStart(4, '0')}/SMK-CONTOH`,
    durasi_jp: 792,
    tanggal_terbit: `${school.kota}, ${todayText()}`,
    sekolah: {
      ...school,
      alamat: sekolah?.alamat || tenantInfo?.address || '-',
      kode_pos: sekolah?.kode_pos || '-',
      telepon: sekolah?.telepon || tenantInfo?.phone || '-',
      email: sekolah?.email || tenantInfo?.email || '-',
      website: sekolah?.website || tenantInfo?.website || '-',
    },
    siswa: {
      ...studentOf(placement),
      tempat_lahir: Siswa?.tempat_lahir || '-',
      tanggal_lahir: Siswa?.tanggal_lahir || null,
      foto: Siswa?.foto || null,
    },
    mitra: {
      nama: Mitra?.nama || placement.mitra_nama || '-',
      alamat: placement.alamat_dudi || Mitra?.alamat || '-',
      penanggung_jawab_nama: placement.penanggung_jawab_nama || Mitra?.pic_nama || '',
    },
    // A dash stops the page from working out a word for marks that don't exist.
    penilaian: { ...marks, predikat_pkl: placement.predikat_pkl || (isMarked ? null : '-') },
  }
}

const studentOf = ({ Siswa }: PdfPlacement) => ({
  nama_siswa: Siswa?.nama_siswa || '-',
  nis: String(Siswa?.nis || '-'),
  nisn: String(Siswa?.nisn || '-'),
  nama_kelas: Siswa?.Kelas?.nama_kelas || '-',
  program_keahlian: Siswa?.Jurusan?.ProgramKeahlian?.nama || '-',
  konsentrasi_keahlian: Siswa?.Jurusan?.nama || Siswa?.Kelas?.nama_kelas || '-',
})

export function reportCardOf(placement: PdfPlacement, run: PrintRun) {
  const { Siswa, Mitra, Pembimbing } = placement
  const homeroom = Siswa?.Kelas?.WaliKelas?.Guru
  return {
    siswa: { id: Siswa?.id || placement.siswa_id || '', ...studentOf(placement) },
    pkl: {
      mitra_nama: Mitra?.nama || placement.mitra_nama || '-',
      mitra_alamat: placement.alamat_dudi || Mitra?.alamat || '',
      tanggal_mulai: placement.tanggal_mulai,
      tanggal_selesai: placement.tanggal_selesai,
      instruktur_nama: placement.instruktur_nama || Mitra?.pic_nama || placement.penanggung_jawab_nama || '',
      pembimbing_nama: Pembimbing?.nama || '',
      pembimbing_nip: Pembimbing?.nip || '',
      catatan_pkl: placement.catatan_pkl || '',
      deskripsi_tp: placement.deskripsi_tp || Mitra?.deskripsi_tp || '',
      sakit_pkl: placement.sakit_pkl ?? 0,
      izin_pkl: placement.izin_pkl ?? 0,
      alpa_pkl: placement.alpa_pkl ?? 0,
    },
    penilaian: { ...marksOf(placement), predikat_pkl: placement.predikat_pkl || null },
    sekolah: schoolOf(run),
    ...(homeroom && { wali_kelas: { nama: homeroom.nama || homeroom.nama_guru || '', nip: homeroom.nip || '' } }),
    /** The page puts the town before it. */
    tanggal_terbit: todayText(),
  }
}

const samples: PdfPlacement[] = [1, 2].map((number) => ({
  Siswa: { nis: 'CONTOH', nama_siswa: `CONTOH SISWA ${number}`, Kelas: { nama_kelas: 'CONTOH' } },
}))

function drawIntroduction(doc: PdfDocument, { filterData, eventDetails }: PrintRun, y: number, width: number) {
  const title = 'SURAT PENGANTAR PRAKTEK KERJA LAPANGAN (PKL)'
  text(doc, title, width / 2, y + 6, { size: 11, bold: true, align: 'center' })
  const top = y + 16
  const number = eventDetails?.nomorSurat || `800 / _____ / Hubin / ${getTenantToday().slice(0, 4)}`
  text(doc, `Nomor : ${number}`, 15, top)
  text(doc, 'Hal   : Permohonan Tempat & Pengantar PKL', 15, top + 5)
  text(doc, 'Kepada Yth.', 15, top + 15)
  text(doc, 'Pimpinan / HRD DUDI / Industri Mitra', 15, top + 20, { bold: true })
  text(doc, 'Di tempat', 15, top + 25)
  text(doc, 'Dengan hormat,', 15, top + 34)
  const request = 'Dalam rangka membekali keterampilan siswa, kami mengajukan permohonan agar siswa berikut:'
  text(doc, request, 15, top + 39)

  const placements = filterData.penempatanList?.length ? filterData.penempatanList : samples
  const { endY } = table(doc, {
    startY: top + 44,
    head: [['NIS', 'NAMA SISWA LENGKAP', 'JURUSAN / KONSENTRASI']],
    body: placements.map(({ Siswa }) => [Siswa?.nis || '-', Siswa?.nama_siswa || '-', Siswa?.Kelas?.nama_kelas || '-']),
    styles: { fontSize: 9, cellPadding: 3 },
  })
  const isFull = endY + 20 > doc.internal.pageSize.getHeight()
  if (isFull) doc.addPage()
  const end = isFull ? 12 : endY
  text(doc, 'Diperkenankan melaksanakan PKL di perusahaan Bapak/Ibu mulai bulan Juli s.d Desember.', 15, end + 8)
  return end + 12
}
