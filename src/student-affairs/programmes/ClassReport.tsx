/*
 * Reports the attendance of each class on one day, for the Dhuha and the cadet programme. Both
 * tabs wrap `ClassReport`, which holds the chosen day, lets `useAgenda` settle the meeting for it
 * and then queries the report with the resulting ids. Every class folds out into its teachers, its
 * students and its totals. The cadet tab can add a tool that fills in attendance afterwards; it
 * receives the schedule found by the agenda, and a successful import announces changed 'kegiatan'
 * data.
 */
import { useQuery } from '@tanstack/react-query'
import { useState, type ReactNode } from 'react'

import { useKelasOptions } from '@/academic/classes/queries'
import { useIsRunning } from '@/academic/periods/queries'
import { HistoricalBackfillModal } from '@/attendance/sheet-import/embeds'
import { dataChanged } from '@/core/cache'
import { percentText } from '@/core/percent'
import { useChosenDay } from '@/core/useToday'
import { KelasSelect } from '@/pickers/selects'
import { daysOf, isCadetCore } from '@/schedule/activities/rules'
import type { JadwalKegiatan } from '@/schedule/rules'
import { Table, type TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'

import { KegiatanStatusBadge } from './Badges'
import { DayReport } from './DayReport'
import { Fold } from './Fold'
import { paramsOf, programmeQueries } from './queries'
import type { KegiatanLaporanKelas, MeetingIds, PeriodIds, Programme } from './rules'
import { classRate, clockOf, lookOfRate } from './rules'
import { useAgenda } from './useAgenda'

export const DhuhaLaporanKelasTab = (ids: MeetingIds) => <ClassReport programme="dhuha" {...ids} />

/**
 * `mayBackfill` is decided by the caller; it is taken out before the ids are passed on.
 */
type CadetProps = MeetingIds & PeriodIds & { mayBackfill: boolean }

/**
 * The tool is a function and not an element, because the schedule is known only inside
 * `ClassReport`, after the agenda has been settled.
 */
export const KetarunaanLaporanKelasTab = ({ mayBackfill, ...ids }: CadetProps) => (
  <ClassReport
    programme="cadet"
    {...ids}
    tools={(schedule) => mayBackfill && <Backfill schedule={schedule} {...ids} />}
  />
)

/** Fills in a class's attendance at the activity that the report is about. */
function Backfill({ schedule, ...ids }: MeetingIds & PeriodIds & { schedule?: JadwalKegiatan }) {
  // Doubles as the dialog's open state: an id opens it, the empty string closes it. The select
  // itself keeps the value "", so it works like a menu and the same class can be picked again
  // after closing.
  const [kelasId, open] = useState('')
  // The same flag goes to the select and to the lookup below. If they differed, a class could be
  // picked that the lookup does not find, and the dialog would stay shut.
  const onlyActive = useIsRunning(ids.semesterId)
  // Looks up the whole class because the dialog needs its name as well as its id. Without a
  // schedule, the dialog gets no activity name or days, and the id of the activity falls back to
  // the one in `ids`.
  const kelas = useKelasOptions({ onlyActive }).rawList.find(({ id }) => id === kelasId)
  return (
    <>
      <KelasSelect
        aria-label="Backfill presensi"
        placeholder="Backfill presensi rombel..."
        onlyActive={onlyActive}
        className="w-60"
        value=""
        onValueChange={open}
      />
      <OnDemand>
        {kelas && (
          <HistoricalBackfillModal
            isKetarunaan
            // Ceremonies and roll calls are known by their names.
            jenisKegiatan={schedule && !isCadetCore(schedule) ? schedule.nama : undefined}
            kelasId={kelas.id}
            kelasNama={kelas.nama_kelas}
            hariOptions={schedule && daysOf(schedule)}
            jadwalKegiatanId={schedule?.id ?? ids.jadwalKegiatanId ?? undefined}
            tahunPelajaranId={ids.tahunPelajaranId}
            semesterId={ids.semesterId}
            onSuccess={() => void dataChanged('kegiatan')}
            onClose={() => open('')}
          />
        )}
      </OnDemand>
    </>
  )
}

const subtitles = {
  dhuha: 'Kehadiran jamaah siswa per rombel pada sesi Pembiasaan Dhuha',
  cadet: 'Kehadiran taruna per rombel pada sesi Ketarunaan',
}

/**
 * `tools` may be left out, as the Dhuha tab does, and must bear an undefined schedule.
 */
type Props = MeetingIds & PeriodIds & { programme: Programme; tools?: (schedule?: JadwalKegiatan) => ReactNode }

/**
 * The steps depend on each other: the day selects the agenda, and the agenda's ids, not the ones
 * from the props, go into the query. Querying with the props would ignore the activity that the
 * user picked for that day.
 */
function ClassReport({ programme, tools, ...ids }: Props) {
  const [day, setDay] = useChosenDay()
  const chosen = useAgenda(programme, day, ids)
  // The day and the ids are both parameters of the query, so changing either asks for another
  // report. `isEmpty` below is also true before any data has arrived, and `DayReport` gets the
  // query itself to tell the cases apart.
  const report = useQuery(programmeQueries.classReport(programme, { tanggal: day, ...paramsOf(chosen.ids) }))
  return (
    <DayReport
      title="Laporan Per Rombongan Belajar (Kelas)"
      subtitle={subtitles[programme]}
      day={day}
      onDay={setDay}
      query={report}
      isEmpty={!report.data?.length}
      placeholders={5}
      agenda={chosen.agenda}
      tools={tools?.(chosen.schedule)}
    >
      {report.data?.map((kelas) => (
        <Fold key={kelas.kelas_id} head={<ClassHead kelas={kelas} />}>
          <Teachers kelas={kelas} />
          <Table
            compact
            className="[&_:is(td,th)]:px-4"
            columns={columns}
            card={StudentCard}
            data={kelas.siswa}
            rowKey={({ no }) => String(no)}
          />
          <div className="flex flex-wrap items-center gap-x-4 gap-y-1 border-t px-4 py-2 text-sm">
            <Totals rekap={kelas.rekap} />
          </div>
        </Fold>
      ))}
    </DayReport>
  )
}

/**
 * The colour and the percentage come from the same `classRate`, with 80 and 60 as the limits for
 * the colour. The counts behind it are given as present of total, such as "(27/30)".
 */
const ClassHead = ({ kelas: { kelas_nama, rekap } }: { kelas: KegiatanLaporanKelas }) => (
  <>
    <span className="grow font-medium">{kelas_nama}</span>
    <Badge variant={lookOfRate(classRate(rekap), 80, 60)}>
      {percentText(classRate(rekap))} ({rekap.hadir}/{rekap.total})
    </Badge>
  </>
)

/**
 * The class teacher is put first and gets 'Wali Kelas' in place of a subject, so that he fits the
 * list of subject teachers whose lessons overlap.
 */
function Teachers({ kelas: { wali_kelas, guru_mapel_beririsan } }: { kelas: KegiatanLaporanKelas }) {
  // Either side may be missing; with neither, the list is left out altogether. Subject and name
  // together form the key, so one teacher with two subjects keeps two entries.
  const teachers = [...(wali_kelas ? [{ ...wali_kelas, mapel: 'Wali Kelas' }] : []), ...(guru_mapel_beririsan ?? [])]
  if (!teachers.length) return null
  return (
    <ul className="flex flex-wrap gap-x-6 gap-y-1 px-4 pb-2 text-sm">
      {teachers.map(({ mapel, nama_guru, status }) => (
        <li key={mapel + nama_guru}>
          <span className="text-muted">{mapel}:</span> {nama_guru} <KegiatanStatusBadge status={status} />
        </li>
      ))}
    </ul>
  )
}

/**
 * Present, sick and excused are told even at 0, whereas absent without leave and not yet recorded
 * appear from 1 upwards.
 */
const Totals = ({ rekap }: Pick<KegiatanLaporanKelas, 'rekap'>) => (
  <>
    <span>Hadir: {rekap.hadir}</span>
    <span>Sakit: {rekap.sakit}</span>
    <span>Izin: {rekap.izin}</span>
    {rekap.alpa > 0 && <span className="text-danger-ink">Alpa: {rekap.alpa}</span>}
    {rekap.belum > 0 && <span>Belum Presensi: {rekap.belum}</span>}
    <span className="ml-auto font-semibold">Total: {rekap.total}</span>
  </>
)

type Student = KegiatanLaporanKelas['siswa'][number]

/**
 * The note follows the name in brackets, both in the table and on the card; an empty note adds
 * nothing.
 */
const nameOf = ({ nama_siswa, catatan }: Student) => (catatan ? `${nama_siswa} (${catatan})` : nama_siswa)

const columns: TableColumn<Student>[] = [
  { key: 'no', label: 'No', align: 'right', className: 'w-12' },
  // With the reason why a student is away, it would push his status off the paper.
  { key: 'nama_siswa', label: 'Nama Siswa', className: 'whitespace-normal', render: (_, student) => nameOf(student) },
  { key: 'nis', label: 'NIS' },
  { key: 'status', label: 'Status', render: (status) => <KegiatanStatusBadge status={status} /> },
  { key: 'waktu_tap', label: 'Waktu', render: (time) => clockOf(time) },
]

/**
 * The table's counterpart as a card. It takes the student itself and not a props object, because
 * it is passed as the `card` function. Without a tap the dot and the time are both left out.
 */
const StudentCard = (student: Student) => (
  <div className="flex items-center gap-2">
    <div className="min-w-0 grow">
      <p className="font-medium">{nameOf(student)}</p>
      <p className="text-sm text-muted">
        {student.nis} {student.waktu_tap && `• ${clockOf(student.waktu_tap)}`}
      </p>
    </div>
    <KegiatanStatusBadge status={student.status} />
  </div>
)
