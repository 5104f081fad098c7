/*
 * Lets the user mark the days and hours at which a teacher cannot teach, and saves them together.
 * The grid works on a list of marks, one kind for a whole day and one for a single hour. It shows
 * the stored marks until the first edit and the edited list from then on. Saving turns the marks
 * back into entries, and only a successful save closes the dialog.
 */
import { useQuery } from '@tanstack/react-query'
import { Check, X } from 'lucide-react'
import { useState, type ComponentProps } from 'react'
import toast from 'react-hot-toast'

import { useWrite } from '@/core/cache'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { Spinner } from '@/ui/feedback/Feedback'

import { saveGuruTimeOff } from './api'
import { timeOffQuery } from './queries'
import { markOf, marksOf, TIME_OFF_DAYS, TIME_OFF_HOURS, timeOffEntries, toggleDay, toggleHour } from './rules'

type Props = { onClose: () => void; guruId: string; guruName?: string; onSuccess?: () => void }

export default function GuruTimeOffModal(props: Props) {
  // The key remounts the dialog for another teacher, so marks edited for one can never be saved
  // for the next.
  return <TimeOff key={props.guruId} {...props} />
}

function TimeOff({ onClose, guruId, guruName = 'Guru', onSuccess }: Props) {
  // Without a teacher id the query stays off, and with no data the reset and save buttons remain
  // disabled.
  const query = useQuery({ ...timeOffQuery(guruId), enabled: !!guruId })
  // Undefined means untouched, which differs from an empty list, where the user has cleared every
  // mark.
  const [edited, setMarks] = useState<string[]>()
  // This has to be ?? and not a check on length: after a reset the empty list must win over the
  // stored marks.
  const marks = edited ?? marksOf(query.data ?? [])
  const save = useWrite(saveGuruTimeOff, ['guru-time-off'], {
    done: `Preferensi Time-Off untuk ${guruName} berhasil disimpan!`,
    failed: 'Gagal menyimpan preferensi time-off',
  })
  // Any edit counts as unsaved, even one that leads back to the stored marks.
  const guard = useDiscardGuard(!!edited, save.isPending)
  // Clears the marks on screen only; the stored ones stay until the user saves.
  function reset() {
    setMarks([])
    toast('Semua jadwal dikembalikan ke status BISA', { icon: '🔄' })
  }
  // Passed to mutate as its success handler, so after a failure the dialog stays open with the
  // edited marks.
  function finish() {
    onSuccess?.()
    onClose()
  }
  // Saving waits for query.data, because without it marks would be built from an empty list and
  // could replace entries that were never shown. If a later refetch fails, the alert and the grid
  // appear together, as the earlier data is still there.
  return (
    <Modal
      size="5xl"
      title={`Preferensi Time-Off / Constraints: ${guruName}`}
      disableClose={save.isPending}
      onClose={() => guard(onClose)}
    >
      <AppAlert variant="info">
        <AppAlertTitle>Panduan Pengisian Time-Off / Day Off Guru:</AppAlertTitle>
        Tandai slot jam atau hari di mana <b>{guruName}</b> <b className="text-danger-ink">TIDAK BISA mengajar</b>{' '}
        (Merah). Mesin <b>Auto-Generator</b> tidak akan pernah menempatkan jadwal pada sel bertanda merah.
      </AppAlert>
      <div className="my-3 flex flex-wrap items-center gap-x-4 gap-y-1 text-sm">
        <span>🟢 Bisa Mengajar (Biasa)</span>
        <span className="grow">🔴 TIDAK BISA (Time-Off / Lock)</span>
        <AppButton variant="outline" size="sm" disabled={!query.data} onClick={reset}>
          Reset Bisa Semua
        </AppButton>
      </div>
      {query.isLoading && <Spinner text="Memuat Data Time-Off Guru..." />}
      {query.isError && (
        <AppAlert variant="destructive">
          <p className="mb-2">Gagal memuat data time-off guru</p>
          <AppButton variant="outline" size="sm" isLoading={query.isFetching} onClick={() => void query.refetch()}>
            Coba lagi
          </AppButton>
        </AppAlert>
      )}
      {query.data && (
        <div className="overflow-x-auto">
          <table className="w-full min-w-3xl table-fixed border-separate border-spacing-1 text-sm">
            <thead className="text-xs text-muted">
              <tr>
                <th className="sticky left-0 w-16 bg-raised text-left">Hari</th>
                <th className="w-28">Full Day</th>
                {TIME_OFF_HOURS.map((hour) => (
                  <th key={hour}>Jam {hour}</th>
                ))}
              </tr>
            </thead>
            <tbody>
              {TIME_OFF_DAYS.map(({ id: day, label }) => {
                // A mark made without an hour stands for the whole day.
                const isDayOff = marks.includes(markOf(day))
                return (
                  <tr key={day}>
                    <th scope="row" className="sticky left-0 bg-raised text-left">
                      {label}
                    </th>
                    <Cell isOff={isDayOff} onClick={() => setMarks(toggleDay(marks, day))}>
                      {isDayOff ? <X aria-hidden /> : <Check aria-hidden />} {isDayOff ? 'Libur Full' : 'Full Bisa'}
                    </Cell>
                    {TIME_OFF_HOURS.map((hour) => {
                      // A whole-day mark turns every hour of the row red without needing marks for
                      // the hours. An hour is free only if neither its own mark nor the day's is
                      // in the list.
                      const isOff = isDayOff || marks.includes(markOf(day, hour))
                      const title = `Jam ${hour} ${label}: ${isOff ? 'TIDAK BISA' : 'BISA'}`
                      return (
                        <Cell
                          key={hour}
                          {...{ isOff, title }}
                          aria-label={title}
                          onClick={() => setMarks(toggleHour(marks, day, hour))}
                        >
                          {isOff ? <X aria-hidden /> : hour}
                        </Cell>
                      )
                    })}
                  </tr>
                )
              })}
            </tbody>
          </table>
        </div>
      )}
      <ModalFooter>
        <AppButton variant="outline" disabled={save.isPending} onClick={() => guard(onClose)}>
          Batal
        </AppButton>
        <AppButton
          disabled={!query.data}
          isLoading={save.isPending}
          onClick={() => save.mutate({ guru_id: guruId, time_offs: timeOffEntries(marks) }, { onSuccess: finish })}
        >
          {save.isPending ? 'Menyimpan...' : 'Simpan Preferensi'}
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}

/**
 * The colour follows aria-pressed, so what is seen and what a screen reader announces cannot
 * differ. isOff is taken out of the props because it is no attribute of a button, and the rest is
 * spread last, so a caller's value overrides the defaults.
 */
const Cell = ({ isOff, ...button }: ComponentProps<'button'> & { isOff: boolean }) => (
  <td>
    <button
      type="button"
      aria-pressed={isOff}
      className="flex h-control w-full items-center justify-center gap-1 rounded-md bg-success-soft font-medium text-success-ink aria-pressed:bg-danger aria-pressed:text-on-status [&_svg]:size-4"
      {...button}
    />
  </td>
)
