/*
 * Offers the curriculum's documents for printing and gathers the data they are drawn from. The
 * page gives `CetakBerkasTemplate` the list of documents and a generator bound to the period of
 * the surrounding screen. For the two timetables `generateOf` reads lessons, activities and
 * signers; the other documents go on with empty lists. Failed reads are reported through
 * `onMissing` and leave gaps instead of stopping the document. The recap of sessions above the
 * form works on its own.
 */
import { ClipboardList } from 'lucide-react'
import { useCallback, useState } from 'react'

import { semesterQueries } from '@/academic/periods/queries'
import { isOver } from '@/academic/periods/rules'
import { RekapSesiKbmPrintModal } from '@/attendance/monitoring/embeds'
import { cache } from '@/core/cache'
import { logger } from '@/core/logger'
import { getTenantToday } from '@/core/time'
import type { PrintData } from '@/print/pdf/request'
import { signersOfYear } from '@/print/signers/pastYear'
import { jadwalApi } from '@/schedule/api'
import { byTurn, expandPembiasaanToJadwal, opensDay } from '@/schedule/habituation/rules'
import { jadwalQueries } from '@/schedule/queries'
import { isInWeek, lessonHoursOf } from '@/schedule/rules'
import { jenisKegiatanMasterApi } from '@/student-affairs/activity-types/api'
import { AppCard } from '@/ui/cards/AppCard'
import { AppButton } from '@/ui/controls/AppButton'
import { OnDemand } from '@/ui/form/OnDemand'
import { InfraErrorBoundary } from '@/ui/frame/InfraErrorBoundary'

import { CetakBerkasTemplate } from './CetakBerkasTemplate'
import type { DocumentOption, GenerationOptions, GenerationRequest, PdfGenerator } from './rules'

// A timetable is drawn for one class or for all of them.
const documents: DocumentOption[] = [
  { value: 'roster', label: 'Jadwal Kelas', requireClass: true, noGrades: true },
  { value: 'roster_teacher', label: 'Jadwal Guru' },
  { value: 'calendar', label: 'Kalender Akademik' },
  { value: 'leger', label: 'Leger Nilai', requireClass: true, noGrades: true },
  { value: 'kkm', label: 'KKM / KKTP' },
  { value: 'rpp', label: 'RPP / Modul Ajar' },
]

/**
 * Each id may be missing by itself, and is then replaced by the current one from the request.
 */
type Period = { tahunPelajaranId?: string; semesterId?: string }

type Props = Period & {
  initialPrintType?: string
  initialClassId?: string
  initialGuruId?: string
  hideHeader?: boolean
}

/**
 * The curriculum office's print centre: timetables and the academic calendar. The timetables are those of the semester at
 * work, unless the screen around it stands in another: the next one's are printed before it begins.
 */
export default function CetakBerkasKurikulumPage({
  tahunPelajaranId,
  semesterId,
  initialPrintType = 'roster',
  hideHeader = false,
  ...initial
}: Props) {
  // Stays the same function until one of the two ids changes. Written inline it would be new at
  // each render, and whatever depends on `pdfGenerator` would take that for a change.
  const generate = useCallback<PdfGenerator>(
    (...asked) => generateOf({ tahunPelajaranId, semesterId }, ...asked),
    [tahunPelajaranId, semesterId],
  )
  // `initial` holds just the class and the teacher, the props not taken out above.
  return (
    <InfraErrorBoundary>
      <div className="grid gap-4">
        <SessionRecap />
        <CetakBerkasTemplate
          module="kurikulum"
          title="Cetak Berkas Kurikulum"
          description="Buat dan cetak dokumen administrasi kurikulum secara otomatis — menggantikan proses manual yang sebelumnya dikerjakan menggunakan Excel."
          breadcrumbs={[{ label: 'Kurikulum', path: '/kurikulum/struktur' }, { label: 'Cetak Berkas' }]}
          instruction={instruction}
          hardeningModuleKey="cetak_berkas_kurikulum"
          hideHeaderAndBreadcrumbs={hideHeader}
          showChecklist={false}
          docOptions={documents}
          defaultPrintType={initialPrintType}
          {...initial}
          pdfGenerator={generate}
        />
      </div>
    </InfraErrorBoundary>
  )
}

const instruction = {
  title: 'Panduan Cetak Berkas Kurikulum',
  description: (
    <>
      <p>Halaman ini mengotomasi pembuatan dokumen jadwal KBM mingguan kelas dan kalender akademik sekolah.</p>
      <p>
        <b>Fungsi:</b> Mencetak jadwal KBM mingguan kelas dan kalender akademik.
      </p>
      <p>
        <b>Waktu Penggunaan:</b> Awal tahun ajaran atau pergantian jadwal KBM baru.
      </p>
    </>
  ),
  items: [
    'Pilih Jenis Dokumen Kurikulum yang ingin dicetak.',
    'Pilih kelas sasaran (untuk jadwal mingguan) atau cetak masal.',
    'Pratinjau PDF akan di-render secara otomatis sebelum Anda memilih opsi cetak.',
  ].map((text) => ({ text })),
}

/**
 * The recap is mounted only while it is open, so closing it drops its state and the next opening
 * starts afresh.
 */
function SessionRecap() {
  const [isOpen, open] = useState(false)
  return (
    <AppCard>
      <div className="flex flex-wrap items-center justify-between gap-x-6 gap-y-3">
        <div className="min-w-0 grow basis-80">
          <h2 className="text-lg font-semibold">Berita Acara & Rekapitulasi Sesi Realisasi KBM Harian</h2>
          <p className="text-base text-muted">
            Cetak dokumen resmi keterlaksanaan mengajar harian, guru inval, dan kehadiran siswa berstandar dinas (True
            WYSIWYG).
          </p>
        </div>
        <AppButton variant="outline" onClick={() => open(true)}>
          <ClipboardList aria-hidden /> Buka Rekap Sesi KBM
        </AppButton>
      </div>
      {isOpen && (
        <OnDemand text="Memuat rekap...">
          <RekapSesiKbmPrintModal onClose={() => open(false)} />
        </OnDemand>
      )}
    </AppCard>
  )
}

async function generateOf(period: Period, ...[request, options]: Parameters<PdfGenerator>): ReturnType<PdfGenerator> {
  // Imported here and not at the top, so that showing the page does not have to wait for the code
  // that draws PDFs.
  const { generateCetakBerkasPdf } = await import('@/print/pdf/cetakBerkas')
  const { selectedPrintType: printType, selectedClassId, selectedGuruId, classes, gurus, ...school } = request
  const isTimetable = printType === 'roster' || printType === 'roster_teacher'
  // For the calendar and the other documents the array has one element, so `signers` is
  // `undefined` and spreading it below adds nothing. No lessons are requested for them either.
  const [timetable, signers] = isTimetable
    ? await Promise.all([readTimetable(request, period, options), signersThen(period, options)])
    : [{ jadwalList: [], jenisKegiatanList: [] }]
  // The order of the spreads matters: `signers` comes after `school` and so replaces fields of the
  // same name with those of the chosen year. The fields below them cannot be overridden by either.
  // Teachers are cut down to the three fields named here.
  return generateCetakBerkasPdf(
    {
      ...school,
      ...signers,
      module: 'kurikulum',
      printType,
      selectedClassId,
      selectedGuruId: selectedGuruId || 'all',
      filterData: { ...timetable, classes, gurus: gurus.map(({ id, nama_guru, nip }) => ({ id, nama_guru, nip })) },
    },
    options,
  )
}

/**
 * Looks up signers only if the surrounding screen names a year; otherwise those already in the
 * request stand. A failed lookup is turned into a call of `onMissing`.
 */
const signersThen = async ({ tahunPelajaranId }: Period, { onMissing }: GenerationOptions) =>
  tahunPelajaranId ? signersOfYear(tahunPelajaranId).catch(() => onMissing('kepala sekolah pada tahun itu')) : undefined

type Timetable = Pick<PrintData, 'jadwalList' | 'haveOwnTimes' | 'jenisKegiatanList'>

/**
 * Joins the lessons and the habituation activities into the one list that a timetable is drawn
 * from, both narrowed to the same class, teacher and period.
 */
async function readTimetable(
  request: GenerationRequest,
  period: Period,
  { onMissing }: GenerationOptions,
): Promise<Timetable> {
  const { selectedPrintType, selectedClassId, selectedGuruId, classes, checklistData } = request
  const isByTeacher = selectedPrintType === 'roster_teacher'
  // Only the choice that fits the document narrows the lessons. With class `xi-pplg-1` still
  // selected, `roster_teacher` for `guru-7` asks with `guru_id` alone, and `roster` ignores the
  // teacher in the same way. `all` becomes `undefined`, meaning no filter.
  const kelas_id = isByTeacher || selectedClassId === 'all' ? undefined : selectedClassId
  const guru_id = isByTeacher && selectedGuruId !== 'all' ? selectedGuruId : undefined
  // The screen's period goes before the current one of the request. `||` also passes over an empty
  // id, which `??` would keep.
  const tahun_pelajaran_id = period.tahunPelajaranId || checklistData?.current_year?.id
  const semester_id = period.semesterId || checklistData?.current_semester?.id
  const timetable = jadwalQueries.list({ kelas_id, guru_id, tahun_pelajaran_id, semester_id })
  // Makes a failed read count as an empty list, so that one failure does not reject the
  // `Promise.all` below and lose the other three. The comma in `<Row,>` keeps the type parameter
  // from being read as a JSX tag.
  const read = <Row,>(name: string, rows: Promise<Row[]>) =>
    rows.catch((error: unknown) => {
      // The log keeps the error itself; `onMissing` learns only the name of what could not be
      // read.
      logger.error('Gagal mengambil data untuk PDF:', error)
      onMissing(name)
      return []
    })
  // None of the four needs another's result, so they run side by side. `staleTime: 0` has the
  // lessons fetched anew even when they are cached, since a timetable changed a moment ago must
  // not be printed in its old state. The semesters may come from the cache.
  const [semesters, lessons, activities, jenisKegiatanList] = await Promise.all([
    read('daftar semester', cache.fetchQuery(semesterQueries.whole())),
    read('jadwal KBM', cache.fetchQuery({ ...timetable, staleTime: 0 })),
    read('jadwal kegiatan', jadwalApi.getJadwalKegiatan({ aktif: true })),
    read('jenis kegiatan', jenisKegiatanMasterApi.getAll({ page: 1, limit: 100 })),
  ])
  // Activities outside this week are dropped before the rest are expanded into rows like those of
  // lessons. `opensDay` then chooses among these rows by the school's lesson hours, so it has to
  // come after the expansion.
  const habituation = expandPembiasaanToJadwal(
    activities.filter((one) => isInWeek(one, getTenantToday())),
    classes,
    tahun_pelajaran_id,
    semester_id,
    kelas_id,
    guru_id,
  )
    .filter(opensDay(lessonHoursOf(request.tenantInfo)))
    .sort(byTurn)
  // Lessons keep the order in which they were read and come first; only the habituation rows
  // behind them have been sorted. If the semesters could not be read, `isOver` judges by an empty
  // list.
  return {
    jadwalList: [...lessons, ...habituation],
    haveOwnTimes: isOver(semester_id, semesters),
    jenisKegiatanList,
  }
}
