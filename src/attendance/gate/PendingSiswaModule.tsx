/*
 * Shows who is still awaited at the gate and lets a status be set by hand. The list and counts
 * come from the parent's query; this module filters them, hides a row while its mark is under way,
 * and then either has the row removed or reloads the data. The mark function is the one path for
 * writing, and PendingSiswaList calls it for plain marks as well as for those with a note.
 */
import clsx from 'clsx'
import { Info, LayoutGrid, List, PartyPopper, RefreshCw, Users } from 'lucide-react'
import { useEffect, useState } from 'react'
import toast from 'react-hot-toast'

import { logger } from '@/core/logger'
import { errorText, Failure } from '@/core/request'
import { IconButton } from '@/ui/controls/AppButton'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { LabelledSwitch } from '@/ui/controls/LabelledSwitch'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Notice, Reading, Spinner } from '@/ui/feedback/Feedback'
import { SearchableSelect, type ChoicesRead } from '@/ui/select/SearchableSelect'

import { setGerbangManualStatus } from './api'
import { PendingSiswaList } from './PendingSiswaList'
import type { usePendingSiswaData } from './queries'
import { manualMarkFault, type ManualMark } from './rules'

type Data = ReturnType<typeof usePendingSiswaData>

/** Spread what `usePendingSiswaData` gives into it. */
type Props = Pick<
  Data,
  'list' | 'counts' | 'notPresent' | 'notPresentLoading' | 'miniStats' | 'removePendingStudent'
> & {
  selectedKelasId: string
  setSelectedKelasId: (id: string) => void
  kelasOptions: { value: string; label: string }[]
  classes?: ChoicesRead
  isPetugasSiswa: boolean
  /** Whether statuses may be set. Class officers always may. */
  canMark?: boolean
  /**
   * Goes into the logged metric and decides nothing on the screen.
   */
  userRole?: string
  socketConnected: boolean
  refreshData: () => Promise<unknown>
}

/**
 * The shared id makes a new toast replace the one before it, so quick marking does not pile them
 * up. The icon key is undefined here and filled in for the 409 case.
 */
const markToast = { id: 'presensi-gate-action', icon: undefined }

/** The students whom the gate has not seen today, whose status can be set by hand. */
export default function PendingSiswaModule(props: Props) {
  const { list, counts, selectedKelasId, setSelectedKelasId, kelasOptions, isPetugasSiswa, socketConnected } = props
  const [asksFirst, setAsksFirst] = useState(true)
  const [view, setView] = useState<'list' | 'grid'>('list')
  // Ids of the students whose mark is still on its way. It is a list because several rows can be
  // marked before the first answer is back.
  const [marking, setMarking] = useState<string[]>([])

  // With exactly one class on offer there is nothing to choose, so it counts as chosen. With none
  // or several this is an empty string.
  const onlyClass = kelasOptions.length === 1 ? kelasOptions[0]!.value : ''
  const kelasId = selectedKelasId || onlyClass
  // Tells the parent of that single class, since its query depends on the chosen id. The kelasId
  // above already bridges the render before the parent has taken it over. Clearing the filter with
  // a single class therefore sets it again.
  useEffect(() => {
    if (!selectedKelasId && onlyClass) setSelectedKelasId(onlyClass)
  }, [selectedKelasId, onlyClass, setSelectedKelasId])

  // Rows under way are left out at once, before the server answers. The class is compared here as
  // well, so rows of a class chosen earlier don't show under the new one; an empty kelasId lets
  // every class through.
  const students = props.notPresent.filter((row) => !marking.includes(row.id) && (!kelasId || row.kelas_id === kelasId))
  // What is left of another class's list says nothing about this one.
  const isKnown = !!list.data && !list.isPlaceholderData
  // A student officer without a class sees 0. Otherwise the value is undefined until the counts
  // have been read, which Counter shows as a dash, unlike a real 0.
  const entered = isPetugasSiswa && !selectedKelasId ? 0 : counts.data && props.miniStats.masuk

  // Sets one status, in this order: check, hide the row, send, then remove the row or reload.
  // Failures end in a toast and are not passed on, which PendingSiswaList counts on.
  async function mark(change: ManualMark) {
    const { siswa_id, status } = change
    // Leaves before the row is hidden, so after an invalid mark the student simply stays in the
    // list.
    if (manualMarkFault(change)) return void toast.error('Parameter status absensi tidak valid', markToast)
    setMarking((ids) => [...ids, siswa_id])
    const metric = { role: props.userRole, kelasId: kelasId || null, siswaId: siswa_id, status }
    logger.info('[ATTENDANCE_METRIC] GERBANG_MANUAL_STATUS', metric)
    try {
      await setGerbangManualStatus(change)
      toast.success(`Status ${status} direkam`, { ...markToast, duration: 1500 })
      props.removePendingStudent(siswa_id) // not before: without a network nobody could bring the row back
      // Of the statuses, HADIR alone renews the count of those present. It isn't awaited, so the
      // mark ends without waiting for the new number.
      if (status === 'HADIR') void counts.refetch()
    } catch (error) {
      // Awaited while the id is still in marking, so the row stays hidden until fresh data has
      // come. If somebody else has recorded the student meanwhile, he does not flash up again
      // before vanishing.
      await props.refreshData()
      tellFailure(error)
    } finally {
      // Takes out just this id, as others may still be under way. On success the student has
      // already left the parent's list by now, so showing the row again has no effect.
      setMarking((ids) => ids.filter((id) => id !== siswa_id))
    }
  }

  // An empty list can mean four things, and the end of this markup tells them apart: the read
  // failed, it is not known yet, there are no students to expect, or all have come. The failure is
  // asked first. While rows are on screen a failed read is told above them instead.
  return (
    <section className="card">
      <header className="flex items-center gap-1 border-b px-gutter py-2">
        <div className="min-w-0 grow">
          <h2 className="text-lg font-semibold">Daftar Kehadiran</h2>
          <p className="text-sm text-muted max-md:hidden">Mendukung setiap langkah siswa menuju gerbang sekolah.</p>
        </div>
        <Badge variant={socketConnected ? 'success' : 'danger'}>{socketConnected ? 'Live' : 'Offline'}</Badge>
        {views.map(({ id, ...button }) => (
          <IconButton
            key={id}
            small
            {...button}
            variant={view === id ? 'secondary' : 'ghost'}
            aria-pressed={view === id}
            onClick={() => setView(id)}
          />
        ))}
        <IconButton
          small
          label="Segarkan daftar"
          icon={RefreshCw}
          className={clsx(props.notPresentLoading && '*:animate-spin')}
          onClick={() => void props.refreshData()}
        />
      </header>
      <div className="flex flex-wrap items-end gap-x-6 gap-y-3 border-b px-gutter py-3">
        <dl className="flex grow gap-2">
          <Counter name="Masih Dinanti" value={isKnown || students.length ? students.length : undefined} />
          <Counter name="Siap Belajar" value={entered} />
        </dl>
        {!isPetugasSiswa && (
          <FieldFrame label="Filter Kelas" className="w-40 grow sm:w-56 sm:grow-0">
            <SearchableSelect
              clearable
              placeholder="Pilih Kelas"
              emptyMessage="Tidak ditemukan."
              {...props.classes}
              options={kelasOptions}
              value={selectedKelasId}
              onValueChange={setSelectedKelasId}
            />
          </FieldFrame>
        )}
        <div className="flex h-control">
          <LabelledSwitch label="Konfirmasi" checked={asksFirst} onChange={setAsksFirst} />
        </div>
      </div>
      <div className="grid gap-2 pt-2 empty:hidden lg:px-gutter">
        <FailedRead query={counts} name="Jumlah siswa hadir" />
        {students.length > 0 && <FailedRead query={list} name="Daftar terbaru" />}
      </div>
      <PendingSiswaList
        students={students}
        isPetugas={isPetugasSiswa || !!props.canMark}
        confirmEnabled={asksFirst}
        viewMode={view}
        onMark={mark}
      />
      {students.length === 0 &&
        (list.isError ? (
          <Reading query={list} name="Daftar siswa" />
        ) : isKnown ? (
          counts.data?.total_students_target === 0 ? (
            <NoStudents />
          ) : (
            <AllPresent />
          )
        ) : (
          <Spinner text="Menyinkronkan Daftar..." />
        ))}
    </section>
  )
}

const views = [
  { id: 'grid', label: 'Tampilan kartu', icon: LayoutGrid },
  { id: 'list', label: 'Tampilan tabel', icon: List },
] as const

/**
 * Texts for answers that have a clear meaning here. A status not listed falls through to
 * errorText.
 */
const refusals: Record<number, string> = {
  403: 'Akses ditolak untuk kelas ini',
  404: 'Tidak ada sesi gerbang aktif hari ini',
}

function tellFailure(error: unknown) {
  // An error that is no Failure, or has no status, becomes 0, which matches no refusal and so gets
  // the general text.
  const status = (error instanceof Failure && error.status) || 0
  // A 409 means that the student has been recorded already, so it is told as information and not
  // as an error: the wanted record exists, and the list was reloaded before this.
  if (status !== 409) return toast.error(refusals[status] ?? errorText(error, 'Gagal merekam status'), markToast)
  const icon = <Info className="size-5 shrink-0 text-info-ink" aria-hidden />
  return toast('Siswa ini sudah terekam sebelumnya', { ...markToast, icon, duration: 1800 })
}

/**
 * A missing value gives a dash, while 0 is printed as 0. The Indonesian format groups with a dot:
 * 1234 reads 1.234.
 */
const Counter = ({ name, value }: { name: string; value?: number }) => (
  <div className="min-w-32 rounded-md bg-sunken px-3 py-2 max-sm:grow">
    <dt className="text-sm text-muted">{name}</dt>
    <dd className="text-2xl font-semibold">{value?.toLocaleString('id-ID') ?? '-'}</dd>
  </div>
)

const NoStudents = () => (
  <Notice
    icon={Users}
    title="Belum ada siswa"
    text="Siswa aktif yang sudah ditempatkan di kelas akan tampil di sini."
  />
)

const AllPresent = () => (
  <Notice
    icon={PartyPopper}
    title="Semua Telah Hadir!"
    text="Luar biasa! Seluruh siswa telah menyapa hari ini. Ruang kelas siap untuk petualangan ilmu pengetahuan."
  >
    <Badge variant="success">Harmoni Sekolah Terjaga</Badge>
  </Notice>
)
