/*
 * Lets a user place classes in exam rooms, name the rooms and save the plan to the event. The rows
 * shown come from the desk, and each edit hands a complete new list to the parent, so the panel
 * keeps no copy of its own. Saving first merges the rows with what others may have stored
 * meanwhile, then tidies them, remembers them on this device and sends them to the server. Only
 * after that are the unsaved rows let go. Door labels and login cards open from here and use the
 * rows as they are shown, saved or not.
 */
import { ArrowDown, ArrowUp } from 'lucide-react'
import { lazy, useState } from 'react'
import toast from 'react-hot-toast'

import { errorText } from '@/core/request'
import { cbtApi } from '@/exams/api'
import { gradeColour, NO_EVENT, settingsOf, type Desk } from '@/exams/desk/rules'
import { toRomanTingkat } from '@/exams/exam-kinds/rules'
import { readEvent } from '@/exams/queries'
import type { CbtEvent, RoomMapping } from '@/exams/rules'
import { saveRoomMappings } from '@/exams/state'
import { useCbtWrite } from '@/exams/writes'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { LabelledSelect } from '@/ui/controls/LabelledSelect'
import { useUnsaved } from '@/ui/dialog/Unsaved'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'
import { useSharedRecord } from '@/ui/form/useSharedRecord'

import { assignClassToRoomSlot, moveRoomMapping, settleTwins, syncRoomMappingsForDesk } from './rules'

/**
 * Both dialogs are loaded when they are first rendered, so the panel itself opens without their
 * code.
 */
const CbtKartuLoginModal = lazy(() => import('@/exams/papers/CbtKartuLoginModal'))
const CbtLabelRuangModal = lazy(() => import('@/exams/papers/CbtLabelRuangModal'))

/**
 * Keys the rows by room, so that a merge can compare them room by room, whatever their order. A
 * row without a slot goes by its class. Of two rows with the same key, the later one stays.
 */
const byRoom = (rows: RoomMapping[]) => Object.fromEntries(rows.map((row) => [row.slot_ruang || row.kelas_id, row]))
/** Rooms that only this device remembers are the user's own: they are saved as they are shown. */
const planOf = ({ classes }: Desk, event: CbtEvent) => ({
  settings: settingsOf(event),
  rooms: byRoom(syncRoomMappingsForDesk(classes, event.room_mappings)),
})

type Props = {
  desk: Desk
  isChanged: boolean
  /** Without rows, the saved ones hold again. */
  onChange: (change: (rows?: RoomMapping[]) => RoomMapping[] | undefined) => void
}

export default function CbtPlotingRuangPanel({ desk, isChanged, onChange }: Props) {
  const { event, scope, rooms, classes } = desk
  const write = useCbtWrite('planning', cbtApi.upsertEvent)
  // The record is shared by several users, and what is compared is the plan, not the raw event:
  // its settings and its rooms, the latter brought in line with the desk's classes first.
  const shared = useSharedRecord(event, (now) => planOf(desk, now), {
    readAgain: () => readEvent(event?.id),
    isUntouched: !isChanged,
    // Puts the place of a change into words for the user. A path of rooms, R.01 and nama_ruang
    // becomes "ruang R.01.nama_ruang"; anything deeper is cut off.
    theirsAt: (_, [part, ...room]) =>
      part === 'settings' ? 'pengaturan event' : `ruang ${room.slice(0, 2).join('.')}`,
  })
  // Covers the check as well as the write. The whole fieldset is disabled meanwhile, because an
  // edit made during a save would be dropped when the unsaved rows are let go.
  const isSaving = shared.isChecking || write.isPending
  useUnsaved(isChanged, isSaving)
  // One state for both papers, so only one can be open. Labels without a kelasId are asked for
  // from the button above the list, those with one from a single row.
  const [paper, show] = useState<{ name: 'labels'; kelasId?: string } | { name: 'cards'; room: RoomMapping }>()
  const onClose = () => show(undefined)
  const set = (rows: RoomMapping[]) => onChange(() => rows)
  // Each class is offered with the room it is in now, so the user can see which room a swap will
  // touch.
  const options = rooms.map((room) => ({
    value: room.kelas_id,
    label: `${room.nama_kelas} (${room.kode_jurusan || '-'}) [di ${room.slot_ruang}]`,
  }))

  async function save() {
    if (!event) return toast.error(NO_EVENT)
    // The settings come from the state last known here, as this panel changes nothing but rooms.
    // The assertion counts on the check for an event just above.
    const plan = await shared.merge({ ...shared.before()!, rooms: byRoom(rooms) })
    // Without a merged plan nothing is written, neither here nor on the server, and the edits stay
    // as they are.
    if (!plan) return undefined
    // A merge by room can leave one class in two rooms, say when it was put in R.01 here and in
    // R.02 elsewhere. This is therefore dealt with before the rows are matched with the desk's
    // classes. The filter drops rooms that the merge left without a row.
    const merged = settleTwins(Object.values(plan.rooms).filter(Boolean), rooms, classes)
    const room_mappings = syncRoomMappingsForDesk(classes, merged)
    // Stored on this device before the request, so the plan is remembered here even if the server
    // fails.
    saveRoomMappings(room_mappings, scope, event.id)
    // The fixed id makes a second attempt reuse the same message instead of stacking another, and
    // the outcome replaces it below.
    const id = toast.loading('Menyimpan ploting ruang ke server...', { id: 'save-room-cloud' })
    try {
      await write.mutateAsync({ ...plan.settings, room_mappings })
      // What was just sent becomes the base for the next comparison. Otherwise the user's own save
      // could look like somebody else's change.
      shared.goOnFrom({ ...plan, rooms: byRoom(room_mappings) })
      // Reached only after a successful write. On an error the rows stay marked as unsaved and can
      // be sent again.
      onChange(() => undefined)
      return toast.success(
        'Konfigurasi ploting ruang berhasil disimpan ke Server! Komputer lain kini dapat melihat ploting yang sama.',
        { id },
      )
    } catch (error) {
      return toast.error(errorText(error, 'Gagal menyimpan ploting ruang ke server'), { id })
    }
  }

  return (
    <fieldset disabled={isSaving} className="grid min-w-0 grid-cols-1 gap-3">
      <div className="flex flex-wrap items-center justify-end gap-2 max-sm:*:[button]:grow max-sm:*:[button]:px-1">
        {isChanged && <span className="text-sm text-warning-ink">Ploting belum disimpan</span>}
        <AppButton variant="outline" disabled={!rooms.length} onClick={() => show({ name: 'labels' })}>
          Cetak Label Pintu
        </AppButton>
        <AppButton disabled={!rooms.length} isLoading={isSaving} onClick={() => void save()}>
          Simpan Ploting Ruang
        </AppButton>
      </div>
      <ol className="divide-y divide-line rounded-lg border border-line bg-surface">
        {!rooms.length && (
          <li className="p-8 text-center text-muted">Tidak ada rombel pada tingkat sasaran event ini.</li>
        )}
        {rooms.map((room, n) => (
          <li
            key={room.slot_ruang || room.kelas_id}
            className="grid grid-cols-1 items-end gap-3 p-3 xl:grid-cols-[9rem_3fr_2fr_auto]"
          >
            <div className="text-sm">
              <p className="mb-1 truncate">
                <span className="text-muted">#{n + 1}</span> <b>{room.slot_ruang}</b> {room.nama_ruang || 'Ruang Ujian'}
              </p>
              <Badge className={gradeColour(room.tingkat)}>Tingkat {toRomanTingkat(room.tingkat)}</Badge>{' '}
              <Badge title={room.nama_jurusan}>{room.kode_jurusan || '-'}</Badge>
            </div>
            <div className="flex items-end">
              <LabelledSelect
                label="Rombel / Kelas yang Menempati (Pilih / Tukar)"
                options={options}
                value={room.kelas_id}
                onChange={(id) => set(assignClassToRoomSlot(rooms, room.slot_ruang, id, classes))}
              />
              <IconButton
                label="Tukar rombel kelas dengan ruang di atasnya"
                icon={ArrowUp}
                disabled={!n}
                onClick={() => set(moveRoomMapping(rooms, n, 'UP'))}
              />
              <IconButton
                label="Tukar rombel kelas dengan ruang di bawahnya"
                icon={ArrowDown}
                disabled={n === rooms.length - 1}
                onClick={() => set(moveRoomMapping(rooms, n, 'DOWN'))}
              />
            </div>
            <AppInput
              label="Nama Ruang Fisik (Ketik Manual)"
              placeholder="Contoh: Lab Komputer 1..."
              value={room.nama_ruang}
              onChange={({ target }) => set(rooms.with(n, { ...room, nama_ruang: target.value }))}
            />
            <div className="flex gap-2">
              <AppButton variant="outline" onClick={() => show({ name: 'labels', kelasId: room.kelas_id })}>
                Label ({room.slot_ruang || 'Slot'})
              </AppButton>
              <AppButton variant="outline" onClick={() => show({ name: 'cards', room })}>
                Kartu ({room.slot_ruang || 'Slot'})
              </AppButton>
            </div>
          </li>
        ))}
      </ol>
      <OnDemand>
        {paper?.name === 'labels' && <CbtLabelRuangModal kelasId={paper.kelasId} {...{ rooms, event, onClose }} />}
        {paper?.name === 'cards' && <CbtKartuLoginModal room={paper.room} {...{ desk, onClose }} />}
      </OnDemand>
    </fieldset>
  )
}
