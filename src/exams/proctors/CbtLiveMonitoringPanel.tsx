/*
 * Shows the exam sessions as a board that can be narrowed by day, slot, grade, status and text,
 * and grouped by time, by question bank or not at all. The filtered rows feed both the display and
 * the bulk actions, so an order reaches exactly the sessions the filter leaves. Picking a session
 * to watch puts the monitoring view in the board's place until the user goes back. In read-only
 * use the actions are withheld, while watching stays possible.
 */
import { CircleCheck, LockOpen, RotateCcw, Trash2 } from 'lucide-react'
import { lazy, useState } from 'react'

import { useIsPhoneFrame } from '@/core/breakpoints'
import { groupsOf } from '@/core/groups'
import { naturalCompare } from '@/core/order'
import { mentions } from '@/core/search'
import { subjectOf, type Desk } from '@/exams/desk/rules'
import { parseSessionRoomInfo } from '@/exams/planning/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Select } from '@/ui/controls/Select'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Filters } from '@/ui/data/Filters'
import { ListTools } from '@/ui/data/ListTools'
import { OnDemand } from '@/ui/form/OnDemand'

import { BankRows, CompactRows, Counts, RoomRows, type BoardRoom } from './BoardRows'
import { parseSessionRoom } from './drafts'
import { GradeSelect } from './GradeSelect'
import { dayShown, daysOf, slotOf } from './slots'
import { useBoardActions } from './useBoardActions'

/**
 * Loaded when a session is first watched, not together with the board.
 */
const CbtProctorMonitoringView = lazy(() => import('@/exams/sessions/CbtProctorMonitoringView'))

/** A phone's rows are short in every view, so it does not offer the last. */
const views = [
  { id: 'slots', label: 'Per Sesi' },
  { id: 'banks', label: 'Per Mapel' },
  { id: 'compact', label: 'Ringkas' },
]
const states = [
  { value: '', label: 'Semua Status' },
  { value: 'DRAFT', label: 'Menunggu' },
  { value: 'ACTIVE', label: 'Live' },
  { value: 'PAUSED', label: 'Dijeda' },
  { value: 'COMPLETED', label: 'Selesai' },
]
/**
 * The first item of each entry is the action passed to orderAll; as const keeps it a literal type
 * instead of a plain string.
 */
const orders = [
  ['UNBLOCK_ALL', 'Buka Blokir Massal', LockOpen],
  ['COMPLETE_ALL', 'Selesaikan Semua', CircleCheck],
  ['RETAKE_ALL', 'Ulang Massal', RotateCcw],
] as const

/** A phone has no room for a watched session below the phases. */
const reveal = (desk: HTMLElement | null) => desk?.scrollIntoView()

/**
 * For day, undefined means that no choice was made and the usual day applies, while '' means all
 * days. Clearing the filters therefore returns to the usual day. In the other fields '' or 0
 * switches the test off.
 */
const blank = { day: undefined as string | undefined, slot: '', grade: 0, status: '', search: '' }

type Props = { desk: Pick<Desk, 'event' | 'sessions' | 'grades' | 'rooms'>; isReadOnly?: boolean }

export default function CbtLiveMonitoringPanel({ desk: { event, sessions, grades, rooms }, isReadOnly }: Props) {
  const actions = useBoardActions(event)
  const [filter, setFilter] = useState(blank)
  const [view, setView] = useState('slots')
  const [watched, watch] = useState<string>()
  const isPhone = useIsPhoneFrame()
  // Every hook stands above this return, since React needs the same hooks in each render. Filter
  // and view are state of this component, so going back finds the board as it was left. reveal is
  // defined outside the component: an inline function would be a new ref on each render and scroll
  // again each time.
  if (watched)
    return (
      <div ref={isPhone ? reveal : undefined} className="card max-lg:min-h-dvh">
        <OnDemand>
          <CbtProctorMonitoringView initialJadwalId={watched} onBack={() => watch(undefined)} />
        </OnDemand>
      </div>
    )

  const days = daysOf(sessions)
  // Kept for the filter badge, which counts the day when it differs from this one. Choosing all
  // days leaves day undefined and so counts as well.
  const usual = dayShown(days)
  const day = filter.day === '' ? undefined : dayShown(days, filter.day)
  // Taken from the chosen day in order of first appearance. With all days shown the set is empty
  // and just "Semua Sesi" is offered. Changing the day also resets the slot, because the new day
  // may not have it.
  const slots = [...new Set(day?.items.map(slotOf))]
  // Turns the sessions of the chosen day, or of all days, into board rows and keeps those that
  // pass every active test. The when text joins day and slot, so equal slots on two days form two
  // groups.
  const rows = (day ? [day] : days)
    .flatMap(({ label, items }) =>
      items.map((jadwal): BoardRoom => {
        const { roomCode, rombel } = parseSessionRoomInfo(jadwal)
        // The fallback for a session whose own class reads '-': the room of its first target
        // class. For targets ['k1', 'k2'] only k1 is looked up, and if no room has it the '-'
        // stays.
        const first = rooms.find(({ kelas_id }) => kelas_id === jadwal.target_kelas_ids[0])
        return {
          id: jadwal.id,
          jadwal,
          roomCode,
          rombel: rombel === '-' ? (first?.nama_kelas ?? '-') : rombel,
          tingkat: parseSessionRoom(jadwal).tingkat,
          when: `${label} • ${slotOf(jadwal)}`,
        }
      }),
    )
    .filter(
      ({ jadwal, tingkat, roomCode, rombel }) =>
        (!filter.slot || slotOf(jadwal) === filter.slot) &&
        (!filter.grade || tingkat === filter.grade) &&
        (!filter.status || jadwal.status === filter.status) &&
        mentions(filter.search, roomCode, rombel, subjectOf(jadwal), jadwal.setting_keamanan.pengawas_1_nama),
    )
  // What every bulk action receives. If the filter leaves 6 of 40 sessions, "Hapus Terfilter" is
  // given those 6, including any inside a group that is folded shut.
  const shown = rows.map(({ jadwal }) => jadwal)
  // Sorts a copy, so the grouped arrays keep their order. The compact view does not use it and
  // shows the rows in day order.
  const byRoom = (items: BoardRoom[]) => items.toSorted((a, b) => naturalCompare(a.roomCode, b.roomCode))
  // Spread into all three row views. Without actions the rows can still be watched through
  // onWatch.
  const board = { actions: isReadOnly ? undefined : actions, onWatch: watch }
  // The disabled fieldset switches off the buttons inside it while an action runs, and the
  // contents class keeps it from adding a box to the layout. It is built once and placed beside
  // the search on a phone, beside the tabs elsewhere.
  const tools = !isReadOnly && (
    <fieldset disabled={actions.isBusy} className="contents">
      <ListTools
        tools={[
          ...orders.map(([action, label, icon]) => ({
            label,
            icon,
            onClick: () => void actions.orderAll(shown, action),
          })),
          { label: 'Hapus Terfilter', icon: Trash2, isDanger: true, onClick: () => void actions.removeAll(shown) },
        ]}
      />
    </fieldset>
  )

  // A time group starts open if one of its sessions is ACTIVE or if it holds all the rows. Two
  // groups of 6 with nothing active are both closed; once the filter leaves one of them, 6 equals
  // 6 and it opens.
  return (
    <section className="grid grid-cols-1 gap-2 lg:gap-3">
      <div className="flex items-center gap-2">
        <AppInput
          className="min-w-0 grow lg:max-w-72"
          aria-label="Cari sesi"
          placeholder="Cari ruang, mapel..."
          value={filter.search}
          onChange={({ target }) => setFilter({ ...filter, search: target.value })}
        />
        <Filters
          count={[day !== usual, filter.slot, filter.grade, filter.status].filter(Boolean).length}
          onClear={() => setFilter({ ...blank, search: filter.search })}
        >
          <Select
            className="w-44"
            aria-label="Hari ujian"
            options={[{ value: '', label: 'Semua Hari' }, ...days.map(({ id, label }) => ({ value: id, label }))]}
            value={day?.id ?? ''}
            onChange={(id) => setFilter({ ...filter, day: id, slot: '' })}
          />
          <Select
            className="w-44"
            aria-label="Sesi"
            options={['', ...slots].map((value) => ({ value, label: value || 'Semua Sesi' }))}
            value={filter.slot}
            onChange={(slot) => setFilter({ ...filter, slot })}
          />
          <GradeSelect grades={grades} value={filter.grade} onChange={(grade) => setFilter({ ...filter, grade })} />
          <Select
            className="w-44"
            aria-label="Status sesi"
            options={states}
            value={filter.status}
            onChange={(status) => setFilter({ ...filter, status })}
          />
        </Filters>
        {isPhone && tools}
      </div>
      <div className="flex flex-wrap items-center gap-2">
        <TabSwitcher
          aria-label="Tampilan"
          className="mr-auto"
          options={views.slice(0, isPhone ? 2 : 3)}
          value={view}
          onChange={setView}
        />
        {!isPhone && tools}
        {!isReadOnly && (
          <AppButton
            aria-label="Aktifkan Serentak"
            disabled={actions.isBusy}
            onClick={() => void actions.activateAll(shown)}
          >
            {isPhone ? 'Aktifkan' : 'Aktifkan Serentak'}
          </AppButton>
        )}
      </div>
      {!rows.length && (
        <p className="py-10 text-center text-muted">Tidak ada sesi ujian yang cocok dengan filter saat ini.</p>
      )}
      {view === 'compact' ? (
        rows.length > 0 && (
          <div className="card">
            <CompactRows {...board} rooms={rows} />
          </div>
        )
      ) : view === 'banks' ? (
        <BankRows
          {...board}
          banks={groupsOf(rows, ({ jadwal }) => jadwal.bank_soal_id).map(([, items]) => byRoom(items))}
        />
      ) : (
        groupsOf(rows, ({ when }) => when).map(([when, items]) => (
          <details
            key={when}
            open={items.some(({ jadwal }) => jadwal.status === 'ACTIVE') || items.length === rows.length}
            className="card"
          >
            <summary className="cursor-pointer border-b px-3 py-2">
              <b>{when}</b> <span className="text-sm text-muted">{items.length} Ruang</span> <Counts rooms={items} />
            </summary>
            <RoomRows {...board} rooms={byRoom(items)} />
          </details>
        ))
      )}
    </section>
  )
}
