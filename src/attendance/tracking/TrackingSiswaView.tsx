/*
 * Follows one student through a month: a summary per channel, the month as calendar or anomaly
 * feed, and the timeline of a single day. Two reads run side by side, one for student and month
 * and one for student and day, so the timeline doesn't wait for the month. Student, month, day and
 * tab are local state; the calendar and the feed both set the same day, which moves the timeline.
 * Page and dialog use the same component and switch off the parts they draw themselves.
 */
import { useQuery } from '@tanstack/react-query'
import { Printer, UserSearch } from 'lucide-react'
import { lazy, useRef, useState } from 'react'
import { useSearchParams } from 'react-router'

import { useMonthOfDesk } from '@/academic/periods/queries'
import { useJenjang } from '@/academic/state'
import { AttendanceTimeline } from '@/attendance/AttendanceTimeline'
import { isMonth } from '@/attendance/rules'
import { useChosen, useChosenDay } from '@/core/useToday'
import { Percent } from '@/pickers/AttendanceMarks'
import { SmartStudentPicker } from '@/pickers/SmartStudentPicker'
import { useSiswaOptions } from '@/students/queries'
import { nameAmong } from '@/students/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { MonthInput } from '@/ui/controls/MonthInput'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import MapelMultiChannelMatrixTable from './MapelMultiChannelMatrixTable'
import MonthlyAnomalyFeed from './MonthlyAnomalyFeed'
import { trackingDayQuery, trackingMonthQuery } from './queries'
import { channelsAt } from './rules'

/**
 * Loaded only when someone prints, so the print code does not weigh on the view.
 */
const TrackingSiswaPrintModal = lazy(() => import('./TrackingSiswaPrintModal'))

export type TrackingScope = Partial<
  Record<'siswaId' | 'kelasId' | 'kelasNama' | 'jurusanId' | 'jurusanNama' | 'tahunPelajaranId' | 'semesterId', string>
>
export type TrackingProps = TrackingScope &
  Partial<Record<'hideLayout' | 'hideHeader' | 'hideScopeBanner' | 'hideStudentSelector' | 'isModal', boolean>> & {
    initialSiswaNama?: string
    initialSiswaNis?: string
    onClose?: () => void
  }

const instruction = {
  title: 'Panduan Tracking Siswa',
  description: 'Lacak kehadiran multi-channel (Gerbang, Pembiasaan, KBM, PKL) siswa secara kronologis.',
  items: [
    { text: 'Pilih siswa dan bulan untuk menganalisis performa 4 channel kehadiran.' },
    { text: 'Gunakan kalender multi-strip atau tab log anomali untuk mendeteksi siswa yang bolos di tengah jam.' },
    { text: 'Klik tanggal mana pun untuk membedah linimasa menit-ke-menit pada hari tersebut.' },
  ],
}

/** Follows one student through a month, at the gate, in activities and in lessons. */
export default function TrackingSiswaView(props: TrackingProps) {
  const [address] = useSearchParams()
  // The caller's student goes before the one in the address; with neither, the view opens with
  // nobody chosen.
  const siswaId = props.siswaId || address.get('siswa_id') || ''
  // The key remounts everything when the student changes from outside. Without it the inner state
  // would keep the former student, since a prop only sets its first value.
  const view = <Tracking key={siswaId} {...props} siswaId={siswaId} />
  return props.hideLayout ? (
    view
  ) : (
    <AcademicPageLayout title="Tracking Aktivitas Siswa" instruction={instruction}>
      {view}
    </AcademicPageLayout>
  )
}

const views = [
  { id: 'matrix', label: 'Kalender Multi-Strip' },
  { id: 'feed', label: 'Log Anomali' },
] as const

function Tracking(props: TrackingProps) {
  const { isJenjangSmk } = useJenjang()
  const { kelasId, jurusanId, hideStudentSelector } = props
  // A pick made here stays local: neither the props nor the address are changed by it.
  const [siswaId, setSiswaId] = useState(props.siswaId ?? '')
  // The month opens on the one derived from the school year and semester handed in, until another
  // is chosen.
  const [bulan, setBulan] = useChosen(useMonthOfDesk(props.tahunPelajaranId, props.semesterId))
  const [date, setDate] = useChosenDay()
  const [view, setView] = useState<'matrix' | 'feed'>('matrix')
  const [isPrinting, setPrinting] = useState(false)
  const timeline = useRef<HTMLDivElement>(null)
  // A class is a list to choose from; a whole school is searched.
  const students = useSiswaOptions({ enabled: !hideStudentSelector, kelasId })
  // The search keeps no name.
  const isSearched = !hideStudentSelector && !kelasId
  // The month's read needs both a student and a valid month, as the month may be empty or
  // unfinished.
  const isChosen = !!siswaId && isMonth(bulan)
  const month = useQuery({ ...trackingMonthQuery(siswaId, bulan), enabled: isChosen })
  // Depends on the day alone, so another month leaves the timeline where it was.
  const day = useQuery({ ...trackingDayQuery(siswaId, date), enabled: !!siswaId })

  const { data } = month
  // The name and number handed in belong to the student handed in. After another pick they are
  // dropped, or the new student would carry the former one's name until the month is read.
  const given = siswaId === props.siswaId ? props : {}
  // What the server says goes first. The defaults step in only for undefined values, which covers
  // the time before the data arrives.
  const {
    nama = given.initialSiswaNama ?? '',
    nis = given.initialSiswaNis ?? '',
    kelas = props.kelasNama,
    jurusan = props.jurusanNama,
  } = data?.siswa ?? {}
  const labelOf = nameAmong(students.rawList)
  const listed = students.rawList.map((student) => ({ value: student.id, label: labelOf(student) }))
  // The chosen student may be absent from the list, for instance while it loads. He is then put in
  // front under the known name, so the select has an entry for its value; one already listed is
  // not doubled.
  const options =
    !siswaId || listed.some(({ value }) => value === siswaId) ? listed : [{ value: siswaId, label: nama }, ...listed]
  const scope = props.kelasNama || props.jurusanNama
  // Shared by calendar and feed, so both mark the same day and react alike to a click.
  const choice = {
    selectedDate: date,
    onDateSelect: (next: string) => {
      setDate(next)
      // Scrolls no further than needed to bring the timeline into sight, and not at all if it is
      // already visible.
      timeline.current?.scrollIntoView({ block: 'nearest', behavior: 'smooth' })
    },
  }

  // Without a complete choice there is a hint, and with one but no data the state of the read.
  // Printing needs the data too, so its button is disabled until then. The timeline stands outside
  // that part and remains usable when the month can't be shown. The name is repeated in the
  // summary only beside the search field, since the class list shows it already.
  return (
    <section className={props.isModal ? 'min-w-0' : 'card'}>
      {!props.hideHeader && <h2 className="px-gutter pt-3 text-lg font-semibold lg:px-3">Tracking Presensi {nama}</h2>}
      {!props.hideScopeBanner && scope && <p className="px-gutter pt-2 text-sm text-muted lg:px-3">Lingkup: {scope}</p>}
      <div className="flex flex-wrap items-end gap-2 border-b px-gutter py-2.5 lg:px-3">
        {!hideStudentSelector && (
          <FieldFrame label="Siswa" className="w-full lg:w-80">
            {kelasId ? (
              <SearchableSelect
                {...students}
                options={options}
                value={siswaId}
                onValueChange={setSiswaId}
                placeholder="Pilih Siswa..."
                searchPlaceholder="Cari nama siswa..."
                emptyMessage="Siswa tidak ditemukan."
              />
            ) : (
              <SmartStudentPicker jurusan={jurusanId} onSelect={({ id }) => setSiswaId(id)} />
            )}
          </FieldFrame>
        )}
        <MonthInput label="Bulan" value={bulan} onChange={setBulan} />
        <AppButton
          variant="outline"
          className="ml-auto lg:order-last"
          disabled={!data}
          onClick={() => setPrinting(true)}
        >
          <Printer aria-hidden /> Cetak
        </AppButton>
        <TabSwitcher
          aria-label="Tampilan"
          className="max-lg:grow"
          options={views}
          activeTab={view}
          onChange={setView}
        />
      </div>
      {!isChosen && <Notice icon={UserSearch} title="Pilih siswa dan bulan" />}
      {isChosen && !data && <Reading query={month} name="Tracking presensi" />}
      {data && (
        <>
          <p className="flex flex-wrap gap-x-6 gap-y-1 border-b px-gutter py-2.5 lg:px-3">
            <span className="font-medium">
              {[isSearched && nama, nis && `NIS ${nis}`, kelas].filter(Boolean).join(' · ')}
            </span>
            {channelsAt(isJenjangSmk).map(({ id, name, unit }) => {
              // A channel that is missing or has no sessions shows a dash, so it can't be taken
              // for zero percent attendance.
              const share = data.channel_summary[id]
              return (
                <span key={id}>
                  {name}:{' '}
                  {share?.total_sesi ? (
                    <>
                      <Percent value={share.persentase} /> ({share.hadir}/{share.total_sesi} {unit})
                    </>
                  ) : (
                    '-'
                  )}
                </span>
              )
            })}
          </p>
          {view === 'matrix' ? (
            <MapelMultiChannelMatrixTable matrix={data.matrix} {...choice} />
          ) : (
            <MonthlyAnomalyFeed details={data.details} {...choice} />
          )}
        </>
      )}
      {siswaId && (
        <div ref={timeline} className="border-t p-gutter">
          {day.data ? (
            <AttendanceTimeline items={day.data} selectedDate={date} />
          ) : (
            <Reading query={day} name="Timeline" />
          )}
        </div>
      )}
      {isPrinting && data && (
        <OnDemand text="Memuat...">
          <TrackingSiswaPrintModal
            onClose={() => setPrinting(false)}
            siswaId={siswaId}
            siswaNama={nama}
            siswaNis={nis}
            kelasNama={kelas}
            jurusanNama={jurusan}
            bulan={bulan}
            matrixData={data.matrix}
            channelSummary={data.channel_summary}
            waliKelasNama={data.wali_kelas?.nama_guru}
            waliKelasNip={data.wali_kelas?.nip}
          />
        </OnDemand>
      )}
    </section>
  )
}
