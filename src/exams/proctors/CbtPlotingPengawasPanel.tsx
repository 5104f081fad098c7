/*
 * Assigns supervisors and proctors to an event's sessions, one day at a time. Edits by hand,
 * copies and automatic plotting all end up in drafts, which the caller holds and which lie over
 * the saved sessions until they are sent. Saving merges the changed drafts with what colleagues
 * have stored and then sends them; clearing asks first and sends empty staffing at once. Both go
 * through send, which removes the drafts it has dealt with. Sessions that have begun are left out
 * of either request.
 */
import { useQuery } from '@tanstack/react-query'
import { Copy, Eraser, Printer, Users, WandSparkles } from 'lucide-react'
import { lazy, useState, type Dispatch, type SetStateAction } from 'react'
import toast from 'react-hot-toast'

import { readAnew } from '@/core/cache'
import { groupsOf } from '@/core/groups'
import { naturalCompare } from '@/core/order'
import { mentions } from '@/core/search'
import { getServerToday } from '@/core/time'
import { cbtApi } from '@/exams/api'
import { subjectOf, type Desk } from '@/exams/desk/rules'
import { filterByIds } from '@/exams/exam-kinds/rules'
import { cbtQueries } from '@/exams/queries'
import { hasBegun, leftAloneText, staffIdsOf, supervisorIdOf, type JadwalUjian } from '@/exams/rules'
import { useCbtWrite } from '@/exams/writes'
import { guruQueries } from '@/teachers/queries'
import { isAtWork } from '@/teachers/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { Select } from '@/ui/controls/Select'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Filters } from '@/ui/data/Filters'
import { ListTools } from '@/ui/data/ListTools'
import { useConfirm } from '@/ui/dialog/Confirm'
import { useUnsaved } from '@/ui/dialog/Unsaved'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { useSharedRecord } from '@/ui/form/useSharedRecord'

import { autoPlotPengawas, poolsOf, type AutoPlotOptions } from './autoPlot'
import { CbtAutoPlotPengawasModal } from './CbtAutoPlotPengawasModal'
import { CbtKandidatPengawasModal } from './CbtKandidatPengawasModal'
import {
  copyStaff,
  draftOf,
  isStaffed,
  NOBODY,
  parseSessionRoom,
  placeOf,
  plottingItemOf,
  staffingOf,
  withDrafts,
  type Drafts,
  type PlottingDraft,
} from './drafts'
import { GradeSelect } from './GradeSelect'
import { RoomView, SessionView } from './PlottingViews'
import { dayShown, daysOf, slotOf } from './slots'
import { staffOptions } from './staffOptions'

/**
 * Loaded when the matrix is first opened for printing.
 */
const CbtMatrixPengawasPrintModal = lazy(() => import('@/exams/papers/CbtMatrixPengawasPrintModal'))

type Props = {
  desk: Desk
  /** With those of other events. */
  allSessions: JadwalUjian[]
  /**
   * Keyed by session id; a session without a key has its saved staffing. The caller owns the map,
   * so unsaved work outlives this panel.
   */
  drafts: Drafts
  setDrafts: Dispatch<SetStateAction<Drafts>>
  /**
   * Ids of sessions, tested by the CONFLICT filter and handed on to the views.
   */
  clashes: Set<string>
}

/**
 * Each value except '' is a key of the lookup in fits, so a new state needs an entry there too.
 */
const states = [
  { value: '', label: 'Semua Status' },
  { value: 'UNPLOTTED', label: 'Belum Terplot' },
  { value: 'PLOTTED', label: 'Sudah Terplot' },
  { value: 'CONFLICT', label: 'Bentrok' },
]
const views = [
  { id: 'rooms', label: 'Per Ruang' },
  { id: 'list', label: 'Daftar Sesi' },
]

export default function CbtPlotingPengawasPanel({
  desk: { event, tpId, semesterId, sessions, grades },
  allSessions,
  drafts,
  setDrafts,
  clashes,
}: Props) {
  // Asks for all kinds of staff, and people no longer at work are needed too: their names still
  // have to be shown on sessions they hold.
  const everybody = useQuery(guruQueries.whole({ jenis_ptk: 'ALL' }))
  const confirm = useConfirm()
  const [filter, setFilter] = useState({ day: undefined as string | undefined, grade: 0, state: '', search: '' })
  const [view, setView] = useState('rooms')
  // Starts from the event's setting and then follows the checkbox. The choice stays in this panel
  // and is not written to the event.
  const [hasProctors, showProctors] = useState(!!event?.enable_proctor)
  // Holds one name, so one dialog shows at a time. Opening the candidates from the plotting dialog
  // unmounts the latter, and when opened again it picks its starting scope from the new pools.
  const [dialog, open] = useState<'auto' | 'candidates' | 'matrix'>()
  /** As they were before somebody was taken off them: who is ill has the fewest duties, and would get the rooms back. */
  const [relieved, setRelieved] = useState<JadwalUjian[]>([])
  // Has no text for success because saving and clearing each pass their own to send.
  const write = useCbtWrite('timetable', cbtApi.bulkUpdatePlotting, { failed: 'Gagal menyimpan ploting pengawas' })
  const waiting = sessions.filter((jadwal) => !hasBegun(jadwal))
  // Drafts on begun sessions do not count. With drafts on 4 sessions of which 1 has begun, the
  // button shows 3 and 3 are sent.
  const changed = waiting.filter(({ id }) => drafts[id])
  // The record is keyed by session id, as staffingOf returns it, so changes to different sessions
  // can be told apart. It covers the other events' sessions too, matching what readAgain fetches
  // for the year and semester.
  const shared = useSharedRecord(allSessions, staffingOf, {
    readAgain: () => readAnew(cbtQueries.sessions({ tahun_pelajaran_id: tpId, semester_id: semesterId })),
    isUntouched: !changed.length,
    // The first part of the path is a session id, which is turned into the place the user knows it
    // by.
    theirsAt: (_, [id]) =>
      `pengawas ${sessions
        .filter((jadwal) => jadwal.id === id)
        .map(placeOf)
        .join('')}`,
  })
  // Spans both phases of a save, the check against the stored record and the write itself.
  const isSaving = shared.isChecking || write.isPending
  useUnsaved(changed.length > 0, isSaving)
  // The hooks stand above this return so that their order is the same before and after the staff
  // data arrives.
  if (!everybody.data) return <Reading query={everybody} name="Data pegawai" />

  // The whole list serves to name people and to build the request; staff, below, is the part that
  // can be given new duties.
  const known = everybody.data
  const staff = known.filter(isAtWork)
  // Picked from staff and not from known, so a candidate who has left work drops out of the pools
  // without an edit to the event.
  const candidates = filterByIds(staff, event?.kandidat_pengawas_ids ?? [])
  const pools = poolsOf(staff, candidates)
  const nameOf = (guruId: string) => known.find(({ id }) => id === guruId)?.nama_guru
  // Counts the sessions that have begun: of 8 sessions with 5 waiting, the text is made for 3.
  const leftAlone = leftAloneText(sessions.length - waiting.length)
  // Adds to the newest drafts rather than to those of this render, so two quick changes do not
  // undo each other.
  const apply = (changes: Drafts) => setDrafts((now) => ({ ...now, ...changes }))

  const days = daysOf(sessions)
  const day = dayShown(days, filter.day)
  // In order of first appearance in the day; copyFirstSlot takes the first entry as Sesi 1.
  const slots = [...new Set(day?.items.map(slotOf))]
  // One array per place, with the day's order kept inside it. The grade filter already applies
  // here, but search and state do not, so copying the first slot also reaches rooms that those two
  // hide.
  const rooms = groupsOf(
    day?.items.filter((jadwal) => !filter.grade || parseSessionRoom(jadwal).tingkat === filter.grade) ?? [],
    placeOf,
  )
    .sort(([a], [b]) => naturalCompare(a, b))
    .map(([, items]) => items)

  // Judges a whole room or, in the list view, a single session passed as an array of one. A room
  // counts as plotted when every session has a first supervisor, and as clashing when at least one
  // session clashes. With 2 of 3 sessions filled it is UNPLOTTED. The empty filter matches no key,
  // so ?? lets everything through.
  function fits(items: JadwalUjian[]) {
    const isPlotted = items.every((jadwal) => draftOf(jadwal, drafts).pengawas_1_id)
    const isInState =
      { UNPLOTTED: !isPlotted, PLOTTED: isPlotted, CONFLICT: items.some(({ id }) => clashes.has(id)) }[filter.state] ??
      true
    return (
      isInState &&
      items.some((jadwal) => {
        // The ids come from the draft and the names from the saved session, so a search finds a
        // session by its new supervisor as well as by the one still stored.
        const { pengawas_1_id, proktor_id } = draftOf(jadwal, drafts)
        const { pengawas_1_nama, proktor_nama } = jadwal.setting_keamanan
        return mentions(
          filter.search,
          parseSessionRoom(jadwal).roomCode,
          jadwal.nama_sesi,
          subjectOf(jadwal, ''),
          pengawas_1_nama,
          proktor_nama,
          nameOf(pengawas_1_id),
          nameOf(proktor_id),
        )
      })
    )
  }

  // Spreads the staffing of the first staffed session in the room, drafts included, over the
  // room's sessions. That source need not be the earliest one. The result is a draft and still has
  // to be saved.
  function copyInRoom(items: JadwalUjian[], roomCode: string) {
    if (slots.length < 2) return toast('Hanya terdapat 1 sesi ujian di hari ini.')
    const source = items.find((jadwal) => isStaffed(draftOf(jadwal, drafts)))
    if (!source) return toast.error(`Pilih Pengawas Ruang pada salah satu sesi di ${roomCode} terlebih dahulu.`)
    // An empty result means that no session would change, so no drafts are made that would count
    // as unsaved work.
    const changes = copyStaff(source, items, drafts)
    if (!Object.keys(changes).length) return toast('Seluruh sesi di ruang ini sudah memiliki pengawas yang sama.')
    apply(changes)
    const name = nameOf(draftOf(source, drafts).pengawas_1_id)
    return toast.success(`⚡ Pengawas ${name ? `${name} ` : ''}berhasil disalin ke seluruh sesi di ${roomCode}!`)
  }

  function copyFirstSlot() {
    if (slots.length < 2) return toast('Hari ini hanya terdapat 1 sesi ujian, tidak perlu disalin ke sesi lain.')
    // Uses rooms whose first session lies in the day's first slot and is staffed; a room that
    // starts later is passed over. Rooms where nothing would change drop out before counting. If A
    // gets 2 changes, B gets 1 and C none, the message speaks of 3 sessions in 2 rooms.
    const byRoom = rooms
      .filter(([first]) => slotOf(first) === slots[0] && isStaffed(draftOf(first, drafts)))
      .map(([first, ...later]) => Object.entries(copyStaff(first, later, drafts)))
      .filter(({ length }) => length)
    if (!byRoom.length) return toast.error('Belum ada ruangan yang memiliki Pengawas di Sesi 1 untuk disalin.')
    apply(Object.fromEntries(byRoom.flat()))
    return toast.success(
      `⚡ Berhasil menyalin Pengawas Sesi 1 ke ${byRoom.flat().length} sesi pada ${byRoom.length} ruangan! Klik "Simpan" untuk menerapkan.`,
      { duration: 5000 },
    )
  }

  function plot(options: AutoPlotOptions) {
    // The first pool with somebody in it wins: the chosen scope, then the candidates, then all
    // teachers. If all three are empty, find gives undefined and nothing is plotted.
    const pool = [pools[options.candidateScope], candidates, pools.ALL_PENDIDIK].find(({ length }) => length)
    if (!pool) return toast.error('Tidak ada data kandidat pengawas yang tersedia untuk diploting')
    // allSessions brings in the duties at other events, and relieved the sessions as they stood
    // before someone was taken off them.
    const result = autoPlotPengawas(sessions, drafts, pool, options, allSessions, relieved)
    if (!result.assigned)
      return toast(
        'Tidak ada sesi yang diploting. Pastikan ada sesi ujian yang belum terplot atau pilih opsi "Kocok Ulang Seluruh Sesi".',
      )
    // Replaces the whole map, unlike apply, so the result has to carry every draft that is to
    // remain.
    setDrafts(result.drafts)
    return toast.success(`Berhasil mendistribusikan ${result.assigned} sesi ke ${pool.length} guru pengawas!`, {
      duration: 4000,
    })
  }

  /** What was changed here, over what colleagues have saved meanwhile. */
  async function save() {
    // Just the changed sessions are laid over the earlier record. If the merge yields nothing, no
    // request is made and the drafts stay.
    const merged = await shared.merge({ ...shared.before()!, ...staffingOf(changed, drafts) })
    if (!merged) return
    // True when the stored supervisor will no longer be there: stored g1 and merged g2 or nobody
    // gives true. A session that had no supervisor gives a falsy value, as nobody was taken off.
    const isTakenOff = (jadwal: JadwalUjian) => {
      const supervisor = supervisorIdOf(jadwal)
      return supervisor && supervisor !== merged[jadwal.id]!.pengawas_1_id
    }
    // Noted before sending, while these session objects still name the former supervisor. The list
    // grows with each save for as long as the panel is mounted.
    setRelieved([...relieved, ...changed.filter(isTakenOff)])
    await send(
      changed,
      ({ id }) => merged[id]!,
      (count) => `Berhasil menyimpan ploting ${count} jadwal ujian!`,
    )
  }

  async function send(
    items: JadwalUjian[],
    staffing: (jadwal: JadwalUjian) => PlottingDraft,
    done: (count: number) => string,
  ) {
    // Built from known, since a session may still be held by somebody who is no longer at work.
    const sent = items.map((jadwal) => plottingItemOf(jadwal.id, staffing(jadwal), known))
    try {
      // mutateAsync rejects when the write fails, which skips both the removal of drafts and the
      // success message. The removal compares object identity with the drafts of the render that
      // started the request: an untouched draft is the same object and goes, one edited meanwhile
      // is a new object and stays.
      const answer = await write.mutateAsync(sent)
      // What was changed while the request was under way is still unsaved.
      setDrafts((now) => Object.fromEntries(Object.entries(now).filter(([id, draft]) => draft !== drafts[id])))
      // Without a count in the answer, the number of sessions sent is reported.
      toast.success(done(answer?.updated_count ?? sent.length))
    } catch {
      // The write has said why, and the drafts stay.
    }
  }

  async function clearAll() {
    // Unsaved changes alone are reason enough to go on: a draft may already have emptied a session
    // that is still staffed in storage.
    if (!changed.length && !waiting.some((jadwal) => isStaffed(draftOf(jadwal, drafts)))) {
      toast('Belum ada hasil ploting yang terisi untuk dikosongkan.')
    } else if (
      await confirm({
        title: 'Kosongkan Hasil Ploting Pengawas?',
        message: `Tindakan ini akan menghapus penugasan Pengawas Ruang dan Proktor pada seluruh ${waiting.length} sesi ujian. Anda dapat melakukan ploting ulang kembali setelahnya. ${leftAlone}`,
        confirmText: 'Ya, Kosongkan Ploting',
        cancelText: 'Batal',
        style: 'danger',
      })
    ) {
      // NOBODY comes last so that it overrides the people in the draft while the other fields keep
      // their values. This goes straight to send without a merge, so staffing that colleagues
      // saved meanwhile on waiting sessions is emptied as well.
      const empty = (jadwal: JadwalUjian) => ({ ...draftOf(jadwal, drafts), ...NOBODY })
      await send(waiting, empty, () => 'Seluruh hasil ploting pengawas & proktor berhasil dikosongkan!')
    }
  }

  const placed = new Set(withDrafts(sessions, drafts).flatMap(staffIdsOf))
  // People no longer at work who are still on some session, begun or not, with drafts taken into
  // account. They also go to staffOptions beside the active staff.
  const former = known.filter((one) => !isAtWork(one) && placed.has(one.id))
  // What was never held needs nobody any more.
  const ahead = days.filter((one) => one.id >= getServerToday())
  // Narrows the former staff to those with a duty still ahead, on today's date or later and in a
  // session not yet begun. Someone with duties on two days becomes "Name (day 1; day 2)"; the
  // empty array lets flatMap drop everyone else. Choosing a replacement in a draft clears the
  // warning before it is saved.
  const left = former.flatMap(({ id, nama_guru }) => {
    const held = ahead.filter(({ items }) =>
      withDrafts(items, drafts).some((jadwal) => !hasBegun(jadwal) && staffIdsOf(jadwal).includes(id)),
    )
    return held.length ? `${nama_guru} (${held.map(({ label }) => label).join('; ')})` : []
  })
  // Shared by both views, so an edit in either goes through apply into the same drafts.
  const plotting = { drafts, apply, clashes, hasProctors, options: staffOptions(staff, candidates, former) }
  // The two views filter at different grain. With one empty session among three in a room, "Belum
  // Terplot" keeps the whole room in the room view and just that one session in the list.
  return (
    <section className="grid grid-cols-1 gap-3">
      <div className="flex flex-wrap gap-2">
        <ListTools
          tools={[
            { label: 'Ploting Otomatis', icon: WandSparkles, onClick: () => open('auto') },
            sessions.length > 0 && { label: 'Cetak Matriks', icon: Printer, onClick: () => open('matrix') },
            event && {
              label: `Kandidat (${candidates.length})`,
              icon: Users,
              onClick: () => open('candidates'),
            },
            { label: 'Salin Sesi 1', icon: Copy, onClick: copyFirstSlot },
            {
              label: 'Kosongkan Semua',
              icon: Eraser,
              isDanger: true,
              isLoading: write.isPending,
              onClick: () => void clearAll(),
            },
          ]}
        />
        <AppButton className="ml-auto" disabled={!changed.length} isLoading={isSaving} onClick={() => void save()}>
          Simpan ({changed.length})
        </AppButton>
      </div>
      {left.length > 0 && (
        <AppAlert variant="warning" size="sm">
          Tidak aktif lagi, tetapi masih bertugas: {left.join(', ')}. Pilih penggantinya.
        </AppAlert>
      )}
      <div className="flex flex-wrap justify-between gap-2">
        <TabSwitcher
          aria-label="Hari ujian"
          options={days}
          value={day?.id}
          onChange={(id) => setFilter({ ...filter, day: id })}
        />
        <TabSwitcher aria-label="Tampilan" options={views} value={view} onChange={setView} />
      </div>
      <div className="flex items-center gap-2">
        <AppInput
          className="min-w-0 grow lg:max-w-72"
          aria-label="Cari ruang"
          placeholder="Cari ruang, mapel, guru..."
          value={filter.search}
          onChange={({ target }) => setFilter({ ...filter, search: target.value })}
        />
        <Filters
          count={[filter.grade, filter.state].filter(Boolean).length}
          onClear={() => setFilter({ ...filter, grade: 0, state: '' })}
        >
          <GradeSelect grades={grades} value={filter.grade} onChange={(grade) => setFilter({ ...filter, grade })} />
          <Select
            className="w-44"
            aria-label="Status ploting"
            options={states}
            value={filter.state}
            onChange={(state) => setFilter({ ...filter, state })}
          />
          <Checkbox label="Kolom Proktor" checked={hasProctors} onChange={showProctors} />
        </Filters>
      </div>
      <div className="card">
        {view === 'rooms' ? (
          <RoomView {...plotting} rooms={rooms.filter(fits)} slots={slots} onCopy={copyInRoom} />
        ) : (
          <SessionView {...plotting} sessions={rooms.flat().filter((jadwal) => fits([jadwal]))} />
        )}
      </div>
      {dialog === 'auto' && (
        <CbtAutoPlotPengawasModal
          pools={pools}
          leftAlone={leftAlone}
          onConfirm={plot}
          onClose={() => open(undefined)}
          onOpenKandidatModal={event && (() => open('candidates'))}
        />
      )}
      {dialog === 'candidates' && event && (
        <CbtKandidatPengawasModal {...{ event, staff }} onClose={() => open(undefined)} />
      )}
      <OnDemand>
        {dialog === 'matrix' && (
          <CbtMatrixPengawasPrintModal
            {...{ event, sessions, grades, drafts }}
            staff={known}
            onClose={() => open(undefined)}
          />
        )}
      </OnDemand>
    </section>
  )
}
