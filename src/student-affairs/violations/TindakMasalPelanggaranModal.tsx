/*
 * Lists late students whose records still wait for coaching, lets the user tick them by picker or
 * in the table, and closes the ticked ones with one shared action text. Ticks are stored as ids,
 * but what counts is derived on each render: only records that are both ticked and shown are
 * saved. After a save, the failed records stay ticked for another try. The dialog closes itself
 * only when nothing failed and at least one record was done.
 */
import { useState, type SyntheticEvent } from 'react'
import toast from 'react-hot-toast'

import { formatTanggal } from '@/core/dates'
import { useLiveQuery } from '@/core/live'
import { errorText } from '@/core/request'
import { getTenantToday } from '@/core/time'
import { toastWarning } from '@/core/toasts'
import { SmartStudentPicker } from '@/pickers/SmartStudentPicker'
import { kesiswaanQueries } from '@/student-affairs/queries'
import type { ViolationRecord } from '@/student-affairs/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Textarea } from '@/ui/controls/AppInput'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useIsOpen } from '@/ui/dialog/closing'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { useAudioFeedback } from '@/ui/feedback/useAudioFeedback'

import { awaitsCoaching } from './rules'
import { useMassFollowUp } from './writes'

type Props = { onClose: () => void; onSuccess?: () => void }

const TONE_MS = 150

const periods = [
  { id: 'today', label: 'Hari Ini' },
  { id: 'all', label: 'Semua' },
] as const

/** Confirms the coaching of many late students at once. */
export default function TindakMasalPelanggaranModal({ onClose, onSuccess }: Props) {
  const late = useLiveQuery(
    {
      ...kesiswaanQueries.pelanggaran.whole({ status: 'PERLU_PEMBINAAN' }),
      // The query narrows by status, and `awaitsCoaching` then decides which of those records
      // belong in this list.
      select: (records) => records.filter(awaitsCoaching),
      staleTime: 0,
    },
    { shortestPause: 2000 },
  )
  const [days, setDays] = useState<(typeof periods)[number]['id']>('today')
  const [ticked, tick] = useState<string[]>([])
  const [action, setAction] = useState('Pembinaan kedisiplinan di lapangan')
  const [problem, setProblem] = useState('')
  const followUp = useMassFollowUp()
  const { playBeep } = useAudioFeedback()
  const isOpen = useIsOpen()
  // Undefined until the records have been read, which keeps the period tabs away while loading.
  const todays = late.data?.filter(({ tanggal }) => tanggal === getTenantToday())
  // True only if some but not all records are from today. With 3 of 5 from today the tabs appear;
  // with 0 or 5 of 5 they would make no difference, and the full list is shown. `todays` exists
  // only when `late.data` does, which is why the assertion holds.
  const hasBoth = !!todays?.length && todays.length < late.data!.length
  // Whoever selects all of this morning's has not coached those who are still open since last month.
  const shown = hasBoth && days === 'today' ? todays : late.data
  // What a colleague has closed meanwhile is no longer selected.
  const records = (shown ?? []).filter(({ id }) => ticked.includes(id))
  // Given the derived records and not the raw ticks, so ids that have left the list do not count
  // as unsaved work.
  const guard = useDiscardGuard(records.length > 0, followUp.isPending)

  // Ticks all of a student's records in the shown list. If there are none, it looks through the
  // whole list, so a student late only last month is still found while today's tab is open.
  function tickStudent({ id, nama_siswa }: { id: string; nama_siswa: string }) {
    const ofStudent = (some: ViolationRecord[] = []) => some.filter(({ siswa_id }) => siswa_id === id)
    const isShown = ofStudent(shown).length > 0
    const own = ofStudent(isShown ? shown : late.data).map((record) => record.id)
    if (!own.length) return void toast.error(`${nama_siswa} tidak ada dalam daftar terlambat.`)
    // The tab must switch too, because ticks outside the shown list are left out of `records` and
    // would neither appear nor be saved.
    if (!isShown) setDays('all')
    // The set keeps an id from being listed twice when the same card is read again.
    tick([...new Set([...ticked, ...own])])
  }

  async function confirm(event: SyntheticEvent) {
    // Otherwise the browser would submit the form itself and reload the page.
    event.preventDefault()
    if (!records.length) return setProblem('Pilih minimal 1 siswa terlambat')
    if (!action.trim()) return setProblem('Tindakan pembinaan wajib diisi')
    setProblem('')
    // The catch handler returns nothing, so a request that fails as a whole leaves `outcome`
    // undefined and stops below with the ticks untouched.
    const outcome = await followUp.mutateAsync({ records, action: action.trim() }).catch((error: unknown) => {
      setProblem(errorText(error, 'Gagal memproses penindakan masal'))
    })
    if (!outcome) return
    const { done, failed } = outcome
    // Only failures stay ticked, so the next confirmation does not send finished records again.
    tick(failed.map(({ item }) => item.id))
    // `records` is still the list as it was on submit. Of 10 sent, with 7 done and 2 failed, 1 is
    // in neither list and is reported as handled by someone else.
    const closed = records.length - done.length - failed.length
    if (closed) toastWarning(`${closed} catatan sudah ditindak petugas lain.`)
    if (failed[0])
      return setProblem(`${failed.length} dari ${records.length} catatan belum tersimpan. ${failed[0].reason}`)
    // Here every record had already been handled by others. The warning has said so, and a success
    // message for 0 students would be wrong.
    if (!done.length) return
    toast.success(`⚡ Berhasil mengonfirmasi pembinaan masal untuk ${done.length} siswa terlambat!`)
    await playBeep('scan')
    await new Promise((resolve) => setTimeout(resolve, TONE_MS)) // closing would cut the tone off
    onSuccess?.()
    // The user may have closed the dialog during the tone, so `onClose` must not run a second
    // time. `onSuccess` runs either way, because the records are saved.
    if (isOpen()) onClose()
  }

  return (
    <Modal title="Tindak Masal Siswa Terlambat" size="2xl" onClose={() => guard(onClose)}>
      {hasBoth && (
        <TabSwitcher
          aria-label="Periode keterlambatan"
          className="mb-3"
          options={periods}
          value={days}
          onChange={setDays}
        />
      )}
      <SmartStudentPicker
        aria-label="Tandai siswa"
        placeholder="Tandai dengan kartu, nama atau NIS..."
        onSelect={tickStudent}
      />
      <div className="my-3 max-h-[40dvh] overflow-y-auto rounded-md border [&_thead]:top-0!">
        <Table
          compact
          data={{ ...late, data: shown }}
          name="Siswa terlambat"
          columns={columns}
          card={({ Siswa, tanggal }) => (
            <>
              <p className="font-semibold">{Siswa?.nama_siswa ?? 'Siswa'}</p>
              <p className="text-sm text-muted">
                {Siswa?.Kelas?.nama_kelas ?? '-'} • {formatTanggal(tanggal)}
              </p>
            </>
          )}
          selectedRowKeys={records.map(({ id }) => id)}
          onSelectedRowKeysChange={tick}
          emptyMessage="Tidak ada siswa terlambat yang menunggu pembinaan"
        />
      </div>
      <form onSubmit={(event) => void confirm(event)}>
        <Textarea
          label="Tindakan Pembinaan"
          rows={2}
          value={action}
          onChange={({ target }) => setAction(target.value)}
        />
        {problem && (
          <AppAlert variant="destructive" className="mt-3">
            {problem}
          </AppAlert>
        )}
        <ModalFooter>
          <AppButton variant="outline" onClick={() => guard(onClose)}>
            Batal
          </AppButton>
          <AppButton type="submit" isLoading={followUp.isPending}>
            Konfirmasi Pembinaan
          </AppButton>
        </ModalFooter>
      </form>
    </Modal>
  )
}

/**
 * Keys with a leading underscore name no field of the record; those cells read the student from
 * the second argument of `render`. The component can use this constant from above because it is
 * read only when rendering.
 */
const columns: TableColumn<ViolationRecord>[] = [
  {
    key: '_siswa',
    label: 'Siswa',
    className: 'whitespace-normal',
    render: (_, { Siswa }) => Siswa?.nama_siswa ?? 'Siswa',
  },
  { key: '_kelas', label: 'Kelas', render: (_, { Siswa }) => Siswa?.Kelas?.nama_kelas ?? '-' },
  { key: 'tanggal', label: 'Tanggal', render: (day) => formatTanggal(day) },
]
