import { useCallback } from 'react'

import { tahunPelajaranQueries, useTahunPelajaranOptions } from '@/academic/periods/queries'
import { cache } from '@/core/cache'
import { logger } from '@/core/logger'
import { Failure, orNone } from '@/core/request'
import { CetakBerkasTemplate } from '@/documents/embeds'
import { chosenClasses, type DocumentOption, type PdfGenerator } from '@/documents/rules'
import { withClassesThen } from '@/grades/pkl/queries'
import { dueOf } from '@/grades/pkl/rules'
import { hubinApi } from '@/internship/api'
import type { Penempatan } from '@/internship/placements/rules'
import { warnOfRunning } from '@/internship/placements/state'
import type { CetakBerkasRequest, PrintData } from '@/print/pdf/request'
import { signersOfYear } from '@/print/signers/pastYear'
import { siswaQueries } from '@/students/queries'
import { isOffered } from '@/students/rules'

import { introductionsOf, nextPlacements, placementsByClass, withCertificate } from './records'

const documents: DocumentOption[] = [
  { value: 'pkl_intro', label: '1. SURAT PENGANTAR PRAKTIK KERJA LAPANGAN (PKL)', requireClass: true },
  { value: 'pkl_sertifikat', label: '2. SERTIFIKAT & DAFTAR NILAI PKL (DEPAN & BELAKANG)', requireClass: true },
  { value: 'pkl_rapor', label: '3. RAPOR PRAKTIK KERJA LAPANGAN (2 HALAMAN)', requireClass: true },
]

type Props = {
  hideLayout?: boolean
  defaultPrintType?: string
  /** Whose certificates and report cards are printed; without one, those of the active year. */
  yearId?: string
}

/** The industry office's print centre. */
export default function CetakBerkasHubinPage({ hideLayout = false, defaultPrintType = 'pkl_intro', yearId }: Props) {
  const generate = useCallback<PdfGenerator>((...asked) => generateOf(yearId, ...asked), [yearId])
  const { activeYear } = useTahunPelajaranOptions()
  const isPast = !!yearId && !!activeYear && yearId !== activeYear.id
  const offered = documents.map((one) => (isPast && one.value !== 'pkl_intro' ? { ...one, tellsFrom: () => '' } : one))
  return (
    <CetakBerkasTemplate
      module="hubin"
      title="Cetak Berkas Hubin"
      description="Buat dan cetak surat pengantar PKL, daftar siswa penempatan industri, laporan monitoring, dan sertifikat kompetensi."
      breadcrumbs={[{ label: 'Hubin', path: '/hubin/dashboard' }, { label: 'Cetak Berkas' }]}
      instruction={instruction}
      hideHeaderAndBreadcrumbs={hideLayout}
      docOptions={offered}
      defaultPrintType={defaultPrintType}
      pdfGenerator={generate}
    />
  )
}

const instruction = {
  title: 'Panduan Cetak Berkas Hubin',
  description: (
    <>
      <p>Halaman ini mengotomasi pembuatan surat permohonan tempat PKL dan pengantar siswa ke dunia industri.</p>
      <p>
        <b>Fungsi:</b> Mencetak berkas resmi pengantar PKL siswa ke DUDI mitra.
      </p>
      <p>
        <b>Waktu Penggunaan:</b> Periode pra-PKL (persiapan keberangkatan siswa ke industri).
      </p>
    </>
  ),
  items: [
    'Pilih jenis berkas hubungan industri yang ingin dicetak.',
    'Tentukan kelas kelompok siswa pendaftar PKL.',
    'Verifikasi surat secara virtual di pratinjau sebelum dicetak.',
  ].map((text) => ({ text })),
}

/** Who signed the papers of an earlier year, where the placements don't say it themselves. */
const signersThen = async (yearId?: string) => (yearId ? signersOfYear(yearId) : {})

/** Companies are written to before the year of the internship begins. */
async function yearsAfter(id?: string) {
  const years = await cache.fetchQuery(tahunPelajaranQueries.whole())
  const now = years.find((year) => year.id === id)?.tahun
  return years.filter(({ tahun }) => now && tahun > now).map((year) => year.id)
}

/** Many have had their internship a year before they leave, and get its papers then. */
async function yearBefore(id?: string) {
  const years = await cache.fetchQuery(tahunPelajaranQueries.whole())
  const now = years.find((year) => year.id === id)?.tahun
  const earlier = years.filter(({ tahun }) => now && tahun < now)
  return earlier.toSorted((a, b) => b.tahun.localeCompare(a.tahun))[0]?.id
}

type ByClass = ReturnType<typeof placementsByClass>

/**
 * Asked for an earlier year, some servers name the class of then. Who is still here is looked for in the class of today, and
 * who has left in the last one. Nothing is returned where that finds none who is here.
 */
async function inClassesNow(
  placements: Penempatan[],
  inClasses: (listed: Penempatan[]) => ByClass,
  { onMissing }: Parameters<PdfGenerator>[1],
) {
  if (!placements.length) return undefined
  const students = await cache.fetchQuery(siswaQueries.whole({})).catch((error: unknown) => {
    const none = orNone(error)
    onMissing('kelas siswa saat ini')
    return none
  })
  const now = new Map(students.filter(isOffered({ onlyActive: true })).map(({ id, kelas_id }) => [id, kelas_id]))
  const found = inClasses(
    placements.map((one) => {
      const kelas_id = now.get(one.siswa_id)
      return kelas_id ? { ...one, Siswa: { ...one.Siswa, kelas_id } } : one
    }),
  )
  const isHere = Object.values(found).some((own) => own.some(({ siswa_id }) => now.get(siswa_id)))
  return isHere ? found : undefined
}

/** The year's number and scheme stand in the list of some servers, and of others only in each certificate's own data. */
async function withCertificateData(placement: Penempatan, { onMissing }: Parameters<PdfGenerator>[1]) {
  if (placement.referensi_sertifikat && 'assessment_mode' in placement) return placement
  try {
    return withCertificate(placement, await hubinApi.getSertifikatPklData(placement.id))
  } catch (error) {
    logger.error('Failed to load PKL certificate data:', error)
    onMissing(`data sertifikat ${placement.Siswa?.nama_siswa ?? ''}`.trim())
    return placement
  }
}

/** A failed read stops the document, or an empty letter would be entered in the register. */
async function generateOf(
  yearId: string | undefined,
  request: Parameters<PdfGenerator>[0],
  options: Parameters<PdfGenerator>[1],
  isYearBefore = false,
): ReturnType<PdfGenerator> {
  const { selectedPrintType: printType, classes, students: _students, gurus: _gurus, ...rest } = request
  const thisYear = request.checklistData?.current_year?.id
  const isLetter = printType === 'pkl_intro'
  const years = isLetter ? [thisYear, ...(await yearsAfter(thisYear))] : [yearId || thisYear]
  const [{ generateCetakBerkasPdf }, ...ofYears] = await Promise.all([
    import('@/print/pdf/cetakBerkas'),
    ...years.map((tahun_pelajaran_id) =>
      hubinApi.getPenempatan({ tahun_pelajaran_id, limit: 500 }).catch((error: unknown) => {
        logger.error('Failed to load PKL placements:', error)
        throw error
      }),
    ),
  ])
  const placements = ofYears.flat()
  const chosen = chosenClasses(classes, request.selectedClassId)
  const inClasses = (listed: Penempatan[]) =>
    isLetter ? placementsByClass(nextPlacements(listed), chosen) : placementsByClass(listed, chosen, dueOf)
  const penempatanMap = (isYearBefore && (await inClassesNow(placements, inClasses, options))) || inClasses(placements)
  const print = (of: Partial<CetakBerkasRequest>, filterData: PrintData) =>
    generateCetakBerkasPdf({ ...rest, ...of, module: 'hubin', printType, filterData }, options)
  const placed = chosen.flatMap(({ id }) => penempatanMap[id] ?? [])
  // Some of last year's have gone on over the summer, and are listed in this one without the others of their class.
  const isOfThisYear = !thisYear || placed.some((one) => !one.tahun_pelajaran_id || one.tahun_pelajaran_id === thisYear)
  const isSettled = isLetter || isOfThisYear || (!!yearId && yearId !== thisYear)
  const ownYear = placed[0]?.tahun_pelajaran_id
  const before = isSettled ? undefined : yearId ? ownYear : (ownYear ?? (await yearBefore(thisYear)))
  if (before) return generateOf(before, request, options, true)
  if (!isLetter) {
    if (printType === 'pkl_sertifikat') warnOfRunning(placed)
    const signers = await signersThen(yearId).catch(() => options.onMissing('kepala sekolah pada tahun itu'))
    // Of several classes, those without interns get no page. A single one is told so by name.
    const drawn = chosen.length > 1 ? chosen.filter(({ id }) => penempatanMap[id]?.length) : chosen
    for (const [place, { id }] of drawn.entries()) {
      options.signal.throwIfAborted()
      options.onProgress(place, drawn.length)
      const ofClass = (penempatanMap[id] ?? []).map((one) => ({
        ...one,
        tahun_pelajaran_id: one.tahun_pelajaran_id || years[0],
      }))
      penempatanMap[id] = await (printType === 'pkl_sertifikat'
        ? Promise.all(ofClass.map((one) => withCertificateData(one, options)))
        : withClassesThen(ofClass, thisYear))
    }
    return print({ ...signers }, { penempatanMap, classes: drawn })
  }

  // A letter that names nobody is neither sent nor registered.
  const letters = introductionsOf(placed)
  if (!letters.length) throw new Failure('Belum ada siswa yang ditempatkan pada pilihan kelas ini.')
  return print(
    { selectedClassId: 'all' },
    {
      penempatanMap: Object.fromEntries(letters.map(({ id, batch }) => [id, batch])),
      classes: letters.map(({ id, company }) => ({ id, nama_kelas: company })),
    },
  )
}
