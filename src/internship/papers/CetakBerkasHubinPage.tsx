/*
 * Offers three internship papers in the shared print template and builds the PDF when the template
 * asks for it. A request takes one of two paths in `generateOf`. Introduction letters gather the
 * placements of the current and later years and regroup them into letters, whatever `yearId` says.
 * Certificates and report cards take the interns of the chosen classes, complete their data class
 * by class and add the signers of the year. Both paths end in the same inner `print`.
 */
import { useCallback } from 'react'

import { tahunPelajaranQueries, useTahunPelajaranOptions } from '@/academic/periods/queries'
import { cache } from '@/core/cache'
import { logger } from '@/core/logger'
import { Failure, orNone } from '@/core/request'
import { CetakBerkasTemplate } from '@/documents/embeds'
import { chosenClasses, type DocumentOption, type PdfGenerator } from '@/documents/rules'
import type { Penempatan } from '@/internship/placements/rules'
import { warnOfRunning } from '@/internship/placements/state'
import { readCertificate } from '@/internship/queries'
import type { CetakBerkasRequest, PrintData } from '@/print/pdf/request'
import { signersOfYear } from '@/print/signers/pastYear'

import { internsByClass, placementsIn } from './interns'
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
  // The function keeps its identity until `yearId` changes, so a re-render alone does not hand the
  // template a new generator.
  const generate = useCallback<PdfGenerator>((...asked) => generateOf(yearId, ...asked), [yearId])
  const { activeYear } = useTahunPelajaranOptions()
  // Stays false until the active year is known. A later year counts here as well, since the ids
  // are merely compared for being unequal.
  const isPast = !!yearId && !!activeYear && yearId !== activeYear.id
  // The letters keep their option as it is, because their path in `generateOf` does not look at
  // `yearId`.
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

/** Companies are written to before the year of the internship begins. */
async function yearsAfter(id?: string) {
  // Years are compared by `tahun`, so from '2025/2026' the year '2026/2027' is kept and
  // '2025/2026' itself is not. With an unknown id `now` is undefined and the result is empty.
  const years = await cache.fetchQuery(tahunPelajaranQueries.whole())
  const now = years.find((year) => year.id === id)?.tahun
  return years.filter(({ tahun }) => now && tahun > now).map((year) => year.id)
}

/**
 * The year's number and signer, its scheme and where an intern was born may stand in each certificate's own data alone, and
 * of the year its id.
 */
async function withPaperData(
  interns: Penempatan[],
  { selectedPrintType, checklistData }: Parameters<PdfGenerator>[0],
  { onMissing }: Parameters<PdfGenerator>[1],
) {
  const [years, { withClassThen, withObjective }] = await Promise.all([
    cache.fetchQuery(tahunPelajaranQueries.whole()).catch(orNone),
    import('@/grades/pkl/queries'),
  ])
  return Promise.all(
    interns.map(async (listed) => {
      const isReport = selectedPrintType === 'pkl_rapor'
      const placement = isReport
        ? await withObjective(await withClassThen(listed, checklistData?.current_year?.id))
        : listed
      // The placement is spread last, so a `TahunPelajaran` of its own replaces the one looked up
      // here.
      const known = { TahunPelajaran: years.find(({ id }) => id === placement.tahun_pelajaran_id), ...placement }
      const { referensi_sertifikat: reference } = placement
      // A report card is content with any reference, while a certificate needs its number. A
      // reference holding just `penandatangan_nama` spares the first the read, but not the second.
      if (isReport ? reference : reference?.nomor_surat) return known
      try {
        // A failure here costs one intern's extra data, not the class: without the `catch`, the
        // surrounding `Promise.all` would reject for everyone. The intern is reported by name and
        // still returned with what is known.
        return withCertificate(known, await readCertificate(placement))
      } catch (error) {
        logger.error('Failed to load PKL certificate data:', error)
        onMissing(`data sertifikat ${placement.Siswa?.nama_siswa ?? ''}`.trim())
        return known
      }
    }),
  )
}

/** A failed read stops the document, or an empty letter would be entered in the register. */
async function generateOf(
  yearId: string | undefined,
  ...[request, options]: Parameters<PdfGenerator>
): ReturnType<PdfGenerator> {
  const { selectedPrintType: printType, classes, students: _students, gurus: _gurus, ...rest } = request
  const thisYear = request.checklistData?.current_year?.id
  const chosen = chosenClasses(classes, request.selectedClassId)
  const { generateCetakBerkasPdf } = await import('@/print/pdf/cetakBerkas')
  // Later spreads win: `of` may replace fields of the request, but neither the module nor the
  // print type.
  const print = (of: Partial<CetakBerkasRequest>, filterData: PrintData) =>
    generateCetakBerkasPdf({ ...rest, ...of, module: 'hubin', printType, filterData }, options)

  if (printType !== 'pkl_intro') {
    const interns = await internsByClass(chosen, thisYear, yearId, options.onMissing)
    if (printType === 'pkl_sertifikat') warnOfRunning(Object.values(interns).flat())
    // Of several classes, those without interns get no page. A single one is told so by name.
    const drawn = chosen.length > 1 ? chosen.filter(({ id }) => interns[id]?.length) : chosen
    const penempatanMap: PrintData['penempatanMap'] = {}
    // Classes go one after another, so a cancelled run stops before the next class is read.
    // Progress counts finished classes: the first of three is announced as 0 of 3.
    for (const [place, { id }] of drawn.entries()) {
      options.signal.throwIfAborted()
      options.onProgress(place, drawn.length)
      penempatanMap[id] = await withPaperData(interns[id] ?? [], request, options)
    }
    // Certificate data may name no signer.
    const signers = signersOfYear(yearId ?? '').catch(() => options.onMissing('kepala sekolah pada tahun itu'))
    // The `catch` above has already turned a failed read into a notice, so the paper is still
    // printed, without signers added here.
    return print({ ...(await signers) }, { penempatanMap, classes: drawn })
  }

  const years = [thisYear, ...(await yearsAfter(thisYear))]
  const placements = (await Promise.all(years.map(placementsIn))).flat()
  const placed = Object.values(placementsByClass(nextPlacements(placements), chosen)).flat()
  // A letter that names nobody is neither sent nor registered.
  const letters = introductionsOf(placed)
  if (!letters.length) throw new Failure('Belum ada siswa yang ditempatkan pada pilihan kelas ini.')
  // Each letter travels as if it were a class: its id keys the interns, and the company stands as
  // `nama_kelas`. The class id of the request gives way to 'all', since these entries are no
  // longer classes.
  return print(
    { selectedClassId: 'all' },
    {
      penempatanMap: Object.fromEntries(letters.map(({ id, batch }) => [id, batch])),
      classes: letters.map(({ id, company }) => ({ id, nama_kelas: company })),
    },
  )
}
