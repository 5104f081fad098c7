/*
 * Lists the exam events by school year and lets the user add, edit, remove or activate them.
 * Activation from the list and a save of an active event both end in `follow`, which updates the
 * shared active event and informs the parent. If another event was active until then, its
 * unfinished sessions are looked up and reported in the background. Removal is refused for the
 * active event and confirmed for others.
 */
import { Pencil, Trash2 } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { useKelasOptions } from '@/academic/classes/queries'
import { useSemesterOptions, useTahunPelajaranOptions } from '@/academic/periods/queries'
import { getServerNow } from '@/core/time'
import { toastWarning } from '@/core/toasts'
import { cbtApi } from '@/exams/api'
import { filterActiveKelas } from '@/exams/exam-kinds/rules'
import { useCbtOperationMode } from '@/exams/queries'
import { isFollowUp, type CbtEvent, type JadwalUjian } from '@/exams/rules'
import { useCbtWrite } from '@/exams/writes'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Badge } from '@/ui/feedback/Badge'
import { Reading, Spinner } from '@/ui/feedback/Feedback'

import { CbtEventFormModal } from './CbtEventFormModal'

/** Supervisors and the board follow the active event alone. Whoever prepares the next one may not think of that. */
async function warnOfUnfinished({ id, nama_event }: CbtEvent) {
  // A failed read counts as no sessions, so the warning is simply left out. It never holds up the
  // change of event.
  const sessions = await cbtApi.getJadwalList({ event_id: id }).catch(() => [])
  // Only sessions whose end is still ahead by the server's clock count, so a wrong clock on the
  // device does not matter. One that ended without being marked COMPLETED is not reported, nor is
  // one with an unreadable end date, as comparing with NaN is false.
  const isLeft = (jadwal: JadwalUjian) =>
    !isFollowUp(jadwal) && jadwal.status !== 'COMPLETED' && Date.parse(jadwal.tanggal_selesai) > Number(getServerNow())
  const left = sessions.filter(isLeft).length
  if (left)
    toastWarning(
      `${left} sesi ${nama_event} belum selesai. Pengawasnya tidak melihat jadwalnya sampai event itu diaktifkan lagi.`,
    )
}

type Props = { onSelectEventForOrchestrator?: (event: CbtEvent) => void; isInsideModal?: boolean }

export default function CbtEventSettingsTable({ onSelectEventForOrchestrator, isInsideModal = false }: Props) {
  const { events, activeEvent, updateActiveEvent } = useCbtOperationMode()
  // Used only to count how many active classes an event's grades cover.
  const classes = filterActiveKelas(useKelasOptions().rawList)
  const years = useTahunPelajaranOptions()
  const { activeSemester: semester } = useSemesterOptions()
  const confirm = useConfirm()
  // Undefined means closed. An empty object opens the form for a new event without a year,
  // `defaultTpId` alone presets the year, and `event` opens it for editing.
  const [form, openForm] = useState<{ event?: CbtEvent; defaultTpId?: string }>()
  const activate = useCbtWrite('event', cbtApi.setActiveEvent, {
    done: (event) => `Event aktif berhasil diubah ke: ${event?.nama_event ?? ''}`,
    failed: 'Gagal mengubah event aktif',
  })
  const remove = useCbtWrite('event', cbtApi.deleteEvent, {
    done: 'Event CBT berhasil dihapus',
    failed: 'Gagal menghapus event CBT',
  })

  // Another year's events begin with its first semester.
  const isRunning = (yearId?: string) => !yearId || yearId === semester?.tahun_pelajaran_id

  // An empty answer changes nothing. `activeEvent` is still the one from this render, that is, the
  // event being left. Saving the event that is already active gives no warning but still passes on
  // its new details.
  function follow(event?: CbtEvent) {
    if (!event) return
    if (activeEvent && activeEvent.id !== event.id) void warnOfUnfinished(activeEvent)
    updateActiveEvent(event)
    onSelectEventForOrchestrator?.(event)
  }

  // The active event is turned away before the question is asked, so nobody confirms a removal
  // that cannot go ahead.
  async function askToRemove({ id, nama_event }: CbtEvent) {
    if (id === activeEvent?.id)
      toast.error('Event ini sedang aktif di Meja Kerja Panitia! Ganti event aktif terlebih dahulu.')
    else if (await confirm({ message: `Apakah Anda yakin ingin menghapus event "${nama_event}"?`, style: 'danger' }))
      remove.mutate(id)
  }

  // Only a first load without data replaces the list. If a later read fails, the events already
  // loaded stay on screen.
  if (!events.data)
    return events.isError ? (
      <Reading query={events} name="Event ujian" />
    ) : (
      <Spinner text="Memuat hierarki konfigurasi event CBT..." />
    )
  // The active year starts unfolded. In the form, the running semester is offered only when no
  // year is preset or the preset year is the running one; otherwise it is left undefined, which
  // the form turns into GANJIL. After a save, `follow` runs only if the saved event is active, so
  // editing an inactive event does not switch the desk to it.
  return (
    <div className={`grid gap-3 ${isInsideModal ? '' : 'rounded-lg border border-line bg-surface p-4'}`}>
      <div className="flex flex-wrap items-center justify-between gap-2">
        <p>
          {activeEvent ? (
            <>
              Aktif: <b>{activeEvent.nama_event}</b> ({activeEvent.kode_event})
            </>
          ) : (
            'Daftar Event Ujian CBT'
          )}
        </p>
        <AppButton onClick={() => openForm({})}>Tambah Event</AppButton>
      </div>
      {!events.data.summary.length && (
        <p className="py-8 text-center text-muted">Belum ada data Tahun Pelajaran di sistem.</p>
      )}
      {events.data.summary.map((year) => (
        <details key={year.tahun_pelajaran_id} open={year.is_active_tp} className="border-t border-line pt-3">
          <summary className="cursor-pointer font-semibold">
            {year.tahun_ajaran} <span className="font-normal text-muted">({year.events.length} event)</span>
          </summary>
          <ul className="divide-y divide-line">
            {year.events.map((event) => (
              <li key={event.id} className="flex flex-wrap items-center gap-2 py-2">
                <div className="w-full sm:w-auto sm:flex-1">
                  <p className="font-medium">{event.nama_event}</p>
                  <p className="text-xs text-muted">
                    {event.kode_event} • {event.semester} • Kelas {event.target_tingkat.join(', ')} •{' '}
                    {classes.filter(({ tingkat }) => event.target_tingkat.includes(tingkat)).length} Rombel
                  </p>
                </div>
                {event.id === activeEvent?.id ? (
                  <Badge variant="success">Aktif</Badge>
                ) : (
                  <AppButton
                    variant="outline"
                    size="sm"
                    aria-label={`Jadikan aktif ${event.nama_event}`}
                    disabled={activate.isPending}
                    onClick={() => activate.mutate(event.id, { onSuccess: follow })}
                  >
                    Jadikan Aktif
                  </AppButton>
                )}
                <IconButton
                  label={`Ubah ${event.nama_event}`}
                  icon={Pencil}
                  onClick={() => openForm({ event, defaultTpId: event.tahun_pelajaran_id })}
                />
                <IconButton label={`Hapus ${event.nama_event}`} icon={Trash2} onClick={() => void askToRemove(event)} />
              </li>
            ))}
          </ul>
          <AppButton variant="ghost" size="sm" onClick={() => openForm({ defaultTpId: year.tahun_pelajaran_id })}>
            + Event di {year.tahun_ajaran}
          </AppButton>
        </details>
      ))}
      {form && (
        <CbtEventFormModal
          {...form}
          defaultSemester={isRunning(form.defaultTpId) ? semester?.nama_semester : undefined}
          tpOptions={years.options}
          onClose={() => openForm(undefined)}
          onSuccess={(event) => event.is_active && follow(event)}
        />
      )}
    </div>
  )
}
