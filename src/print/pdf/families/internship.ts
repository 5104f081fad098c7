import { MONTH_NAMES } from '@/core/dates'
import { getTenantToday } from '@/core/time'
import { buildRaporPklData, buildSertifikatPklData, endedInFirstHalf } from '@/grades/pkl/rules'
import { letterheadDefaults } from '@/print/letterhead/rules'
import { signingCity } from '@/print/pdf/headings'
import type { DrawDocument, PdfPlacement, PrintRun } from '@/print/pdf/request'
import { table, text, type PdfDocument } from '@/print/pdf/writer'
import { cleanSignerNip } from '@/print/signers/rules'

export const renderHubinDocument: DrawDocument = async (doc, run, y, width, height) => {
  const isReport = run.printType === 'pkl_rapor'
  if (!isReport && run.printType !== 'pkl_sertifikat' && run.printType !== 'pkl_certificate')
    return drawIntroduction(doc, run, y, width)

  const placements = run.filterData.penempatanList ?? []
  if (!placements.length) {
    drawEmptyNotice(doc, run, width)
    return height - 20
  }
  const pages = await (await import('@/internship/papers/embeds')).loadPklPages()
  for (const [index, placement] of placements.entries()) {
    if (isReport) {
      const data = reportCardOf(placement, run)
      pages.drawRaporPklFirstPage(doc, data, index > 0)
      pages.drawRaporPklSecondPage(doc, data)
    } else {
      const data = certificateOf(placement, run)
      const { logoDaerahBase64, logoSekolahBase64 } = run
      const fotoSiswaBase64 = await pages.certificatePhoto(data)
      if (index > 0) doc.addPage('a4', 'landscape')
      pages.drawPklCertificatePage(doc, data, {
        logoDaerahBase64,
        logoSekolahBase64: run.includeSchoolLogo ? logoSekolahBase64 : null,
        fotoSiswaBase64,
      })
      doc.addPage('a4', 'landscape')
      pages.drawPklCertificateBackPage(doc, data)
    }
  }
  return height - 20
}

function drawEmptyNotice(doc: PdfDocument, { filterData, selectedClassId }: PrintRun, width: number) {
  const kelas = filterData.classes?.find(({ id }) => String(id) === selectedClassId)?.nama_kelas
  const centred = { align: 'center' } as const
  text(doc, 'BELUM ADA DATA PENEMPATAN PKL', width / 2, 60, { ...centred, size: 12, bold: true })
  const reason = kelas ? `Siswa kelas ${kelas} belum` : 'Siswa pada pilihan ini belum'
  text(doc, `${reason} memiliki penempatan, sehingga dokumen ini tidak dapat dicetak.`, width / 2, 68, centred)
}

function schoolOf({ sekolah, tenantInfo, filterData }: PrintRun) {
  return {
    profile: { ...sekolah },
    tenant: { ...tenantInfo },
    nama: sekolah?.nama || tenantInfo?.name || letterheadDefaults.name,
    alamat: sekolah?.alamat || tenantInfo?.address || '',
    kota: signingCity(sekolah, tenantInfo),
    jenjang: '',
    settings: null,
    principal: { nama: filterData._principalName, nip: cleanSignerNip(filterData._principalNip) },
  }
}

/** The report desk's certificate, from what the list of placements says. */
export function certificateOf(placement: PdfPlacement, run: PrintRun) {
  const { nilai_laporan, nilai_sidang } = placement.nilai_json ?? {}
  return buildSertifikatPklData(placement, { nilai_laporan, nilai_sidang, ...placement }, schoolOf(run), '', {})
}

export function reportCardOf(placement: PdfPlacement, run: PrintRun) {
  const { Siswa, SiswaAkademik } = placement
  const { current_year, current_semester } = run.checklistData ?? {}
  const year = placement.tahun_pelajaran_id
  const isOtherYear = !!year && !!current_year?.id && year !== current_year.id
  // An internship that went on over the summer is listed with the new class, and reported with that of its year.
  const then = SiswaAkademik?.kelas
  const isSameClass = !then || then.nama_kelas === Siswa?.Kelas?.nama_kelas
  const named = then?.WaliKelas?.Guru ?? (isSameClass ? Siswa?.Kelas?.WaliKelas?.Guru : undefined)
  // The list of classes names who leads them today.
  const kelas = run.filterData.classes?.find(({ id }) => String(id) === run.selectedClassId)
  const homeroom = named ?? (isOtherYear ? undefined : kelas?.WaliKelas?.[0]?.Guru)
  const school = schoolOf(run)
  const { penandatangan_nama: nama, penandatangan_nip: nip } = placement.referensi_sertifikat ?? {}
  const principal = nama ? { nama, nip: cleanSignerNip(nip) } : school.principal
  const now = current_semester?.nama_semester ?? ''
  const tahun = (placement.TahunPelajaran ?? SiswaAkademik?.tahunPelajaran ?? current_year)?.tahun ?? ''
  const of = {
    kelasId: run.selectedClassId,
    kelasNama: then?.nama_kelas ?? '',
    tahunPelajaranId: placement.tahun_pelajaran_id ?? '',
    tahunPelajaranNama: tahun,
    semesterId: placement.semester_id ?? '',
    semesterNama: endedInFirstHalf(placement, tahun) ? 'Ganjil' : isOtherYear ? 'Genap' : now,
    waliKelas: { nama: homeroom?.nama_guru ?? named?.nama ?? '', nip: homeroom?.nip ?? '' },
  }
  return buildRaporPklData(placement, undefined, of, { ...school, principal })
}

const OPEN_MONTH = '...............'

/** From the first month in which one of them is away to the last: `November 2026 s.d Februari 2027`. */
function monthsOf(placements: PdfPlacement[]) {
  const days = (field: 'tanggal_mulai' | 'tanggal_selesai') => placements.flatMap((row) => row[field] || []).sort()
  const [first, last] = [days('tanggal_mulai')[0], days('tanggal_selesai').at(-1)]
  const month = (date: string) => MONTH_NAMES[Number(date.slice(5, 7)) - 1]
  const year = (date = '') => date.slice(0, 4)
  const start = first && (year(first) === year(last) ? month(first) : `${month(first)} ${year(first)}`)
  return `${start || OPEN_MONTH} s.d ${last ? `${month(last)} ${year(last)}` : OPEN_MONTH}`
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
  const company = filterData.penempatanList?.[0]?.Mitra?.nama
  text(doc, `Pimpinan / HRD ${company || 'DUDI / Industri Mitra'}`, 15, top + 20, { bold: true })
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
  const months = monthsOf(filterData.penempatanList ?? [])
  text(doc, `Diperkenankan melaksanakan PKL di perusahaan Bapak/Ibu mulai bulan ${months}.`, 15, end + 8)
  return end + 12
}
