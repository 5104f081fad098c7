/*
 * Shows a meeting's participants with a switch for each, and lets a manager add a teacher, a
 * student or a guest. The modal fetches the meeting and keeps it fresh; the inner component holds
 * the search and the guest's name and sends every change through one attendance mutation. What the
 * switches show comes from the fetched meeting, not from local state.
 */
import { useState } from 'react'

import { useLiveQuery } from '@/core/live'
import { mentions } from '@/core/search'
import { SmartStudentPicker } from '@/pickers/SmartStudentPicker'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Switch } from '@/ui/controls/Switch'
import { Modal } from '@/ui/dialog/Modal'
import { Reading } from '@/ui/feedback/Feedback'

import { rapatQueries } from './queries'
import { presenceText, type Rapat } from './rules'
import { useRecordAttendance } from './writes'

type Props = { id: string; canManage: boolean; onClose: () => void }

/** Who has come. The minute-taker records those who could not scan, and adds whoever was not invited. */
export default function RapatPesertaModal({ id, canManage, onClose }: Props) {
  const meeting = useLiveQuery({
    ...rapatQueries.detail(id),
    // Judged anew from the latest data, so the ten-second polling begins when the status turns to
    // BERLANGSUNG and ends when it leaves it.
    refetchInterval: ({ state }) => state.data?.status === 'BERLANGSUNG' && 10_000,
  })
  const rapat = meeting.data
  // Undefined until the meeting has loaded. A hadirCount of 12 with 30 participants reads "12 dari
  // 30 hadir"; a missing count reads as 0.
  const count = rapat && `${rapat.judul_rapat} • ${rapat.stats.hadirCount ?? 0} dari ${rapat.peserta.length} hadir`
  return (
    <Modal title="Daftar Peserta" description={count} size="2xl" onClose={onClose}>
      {rapat ? (
        <Attendees rapat={rapat} canManage={canManage && rapat.status !== 'DIBATALKAN'} />
      ) : (
        <Reading query={meeting} name="Peserta" />
      )}
    </Modal>
  )
}

/**
 * Mounted only once the meeting is there, so rapat is never undefined here, and what was typed
 * survives each polling. For a cancelled meeting canManage arrives as false, which removes the
 * adding row and disables the switches but leaves the search.
 */
function Attendees({ rapat, canManage }: { rapat: Rapat; canManage: boolean }) {
  // Shared by the picker, the guest form and the switches, so isPending holds back the guest
  // button while any of them is saving.
  const record = useRecordAttendance(rapat.id)
  const [search, setSearch] = useState('')
  const [guest, setGuest] = useState('')
  // Narrows the rows by name only; the count in the modal's header still covers the whole list.
  const found = rapat.peserta.filter(({ nama }) => mentions(search, nama))
  // Before the meeting somebody is invited; from then on, he has come.
  const is_hadir = rapat.status !== 'DIJADWALKAN'
  return (
    <div className="grid grid-cols-1 gap-3">
      {canManage && (
        <div className="grid gap-2 sm:grid-cols-2">
          <SmartStudentPicker
            mode="universal"
            aria-label="Tambah guru atau siswa"
            placeholder="Tambah guru atau siswa..."
            onSelect={({ id, nama_guru }) =>
              record.mutate(nama_guru ? { guru_id: id, is_hadir } : { siswa_id: id, is_hadir })
            }
          />
          <form
            className="flex gap-2"
            onSubmit={(event) => {
              // Keeps the browser from submitting the form itself and reloading the page. Enter in
              // the field comes through here too, but not while the button is disabled, so a blank
              // name is not sent.
              event.preventDefault()
              // The next guest's name may have been begun by then.
              record.mutate(
                { nama: guest.trim(), is_hadir },
                { onSuccess: () => setGuest((now) => (now === guest ? '' : now)) },
              )
            }}
          >
            <AppInput
              aria-label="Nama tamu"
              placeholder="Nama tamu dari luar"
              value={guest}
              onChange={({ target }) => setGuest(target.value)}
            />
            <AppButton type="submit" variant="outline" disabled={!guest.trim() || record.isPending}>
              Tambah
            </AppButton>
          </form>
        </div>
      )}
      <DebouncedSearchInput
        aria-label="Cari peserta"
        placeholder="Cari peserta..."
        className="lg:w-full"
        value={search}
        onImmediateChange={setSearch}
      />
      <ul className="min-h-64 divide-y">
        {found.map((attendee) => {
          // An arrival time is what makes somebody present, so the switch needs no flag of its
          // own. A manual entry made on 27 December for a meeting on the 26th reads "Hadir
          // (Manual)", without a time.
          const { id, nama, jabatan, waktu_hadir } = attendee
          return (
            <li key={id} className="flex min-h-row items-center justify-between gap-3 py-1">
              <div className="min-w-0">
                <p className="font-medium">{nama}</p>
                <p className="text-sm text-muted">
                  {jabatan} · {presenceText(attendee, rapat) ?? 'Belum hadir'}
                </p>
              </div>
              <Switch
                aria-label={`Hadir: ${nama}`}
                checked={!!waktu_hadir}
                disabled={!canManage}
                onCheckedChange={(isOn) => record.mutate({ peserta_id: id, is_hadir: isOn })}
              />
            </li>
          )
        })}
        {!found.length && <li className="p-6 text-center text-muted">Tidak ada peserta.</li>}
      </ul>
    </div>
  )
}
