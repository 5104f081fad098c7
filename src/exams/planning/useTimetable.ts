/*
 * Holds the timetable being edited and carries it to the server. What is shown is the edited
 * draft, or else a plan derived anew from the event, its published sessions or default days.
 * Saving merges the local days and cells with the event's present plan and stores the result;
 * publishing does the same first and then generates sessions from what was stored. Removing a slot
 * or day changes the draft locally but deletes its published sessions at once, so it is refused
 * where one of them has begun.
 */
import { useState, type Dispatch, type SetStateAction } from 'react'
import toast from 'react-hot-toast'

import { dataChanged } from '@/core/cache'
import { formatHariTanggal } from '@/core/dates'
import { addDays, weekdayIndex } from '@/core/days'
import { logger } from '@/core/logger'
import { errorText } from '@/core/request'
import { getTenantToday } from '@/core/time'
import { toastWarning } from '@/core/toasts'
import { cbtApi } from '@/exams/api'
import { NO_EVENT, settingsOf, type Desk } from '@/exams/desk/rules'
import { readEvent } from '@/exams/queries'
import { hasBegun, leftAloneText } from '@/exams/rules'
import type { CbtEvent, ExamDay, JadwalBody, JadwalUjian } from '@/exams/rules'
import { loadCbtMatrixState, saveCbtMatrixState } from '@/exams/state'
import { useCbtWrite } from '@/exams/writes'
import { useConfirm } from '@/ui/dialog/Confirm'
import { useUnsaved } from '@/ui/dialog/Unsaved'
import { useSharedRecord } from '@/ui/form/useSharedRecord'

import { isTimetabled, waitingIn } from './eventSessions'
import type { GenerationOptions } from './generation'
import { publishedMode, publishedText } from './publishing'
import { buildDefaultExamDays, classesWithoutPaper, generateJadwalPayloads, rebuildMatrixFromJadwal } from './rules'
import { removeDay, removeSlot, sessionsOfSlot, type Timetable } from './slotEdits'

/**
 * One toast id for the whole course of saving, so that success or failure replaces the loading
 * message instead of standing beside it.
 */
const SAVING = 'exam-plan'

export type Draft = Timetable & { eventPrefix: string; generationMode: string }

/**
 * The sources are tried in order: the days saved with the event, then a timetable rebuilt from
 * published sessions, then default days with an empty matrix. One saved day is enough for the
 * event to win.
 */
function savedDraft({ event, scope, tpId, semesterId, sessions, banks, rooms }: Desk): Draft {
  const published = sessions.filter(isTimetabled)
  const chosenMode = loadCbtMatrixState(scope, tpId, semesterId, event?.id)?.generationMode
  const settings = {
    eventPrefix: event ? `${event.kode_event} ${event.nama_event}` : '',
    // While nothing waits, as when replacing it has failed half-way, it is as was chosen last.
    generationMode: (!waitingIn(published).length && chosenMode) || (publishedMode(published) ?? 'per_rombel_ruang'),
  }
  if (event?.days_config.length) return { ...settings, days: event.days_config, matrix: event.matrix_draft }
  if (published.length) return { ...settings, ...rebuildMatrixFromJadwal(published, [], banks, rooms) }
  // A draft may be saved before its dates are settled, and an event can free its days of lessons: not those of this week.
  const today = getTenantToday()
  // Taking off today's weekday makes the start the same for a whole week: a day later there is one
  // day less to add.
  return { ...settings, days: buildDefaultExamDays(addDays(today, 21 - weekdayIndex(today))), matrix: {} }
}

/**
 * The numbers become keys, and an object lists such integer keys in ascending order, so daysOf
 * gives days and slots back sorted by number. Of two rows with one number the later would remain.
 */
const byIndex = <Row>(rows: Row[], indexOf: (row: Row) => number) =>
  Object.fromEntries(rows.map((row) => [indexOf(row), row]))

/** Days and slots by their numbers, so that two people may each change another one. */
const daysByNumber = (days: ExamDay[]) =>
  byIndex(
    days.map((day) => ({ ...day, sessions: byIndex(day.sessions, (slot) => slot.session_index) })),
    (day) => day.day_index,
  )

/** As the desk shows it: of a first draft, only what was changed is anybody's own. */
function planOf(desk: Desk, event: CbtEvent) {
  // The event is swapped but sessions, banks and rooms are the desk's, so an event without saved
  // days still yields the plan that its sessions or the defaults give.
  const { days, matrix } = savedDraft({ ...desk, event })
  return { settings: settingsOf(event), days: daysByNumber(days), matrix }
}
type Plan = ReturnType<typeof planOf>

/** What both have removed or one has removed is left as a gap. */
const daysOf = ({ days }: Plan): ExamDay[] =>
  Object.values(days)
    .filter(Boolean)
    .map((day) => ({ ...day, sessions: Object.values(day.sessions).filter(Boolean) }))

/**
 * Names the spot of a conflict for the user: matrix with 2_1_10 becomes grade 10 on day 2, slot 1,
 * while days with 2 has only the day.
 */
function placeIn(_: Plan, [part, place = '']: string[]) {
  const [day, slot, grade] = place.split('_')
  if (part === 'settings') return 'pengaturan event'
  return part === 'days' ? `waktu hari ke-${day}` : `mapel kelas ${grade} pada hari ke-${day} sesi ${slot}`
}

/** The timetable on screen, and what takes it to the server. Until it is changed, it follows what is saved. */
export function useTimetable(
  desk: Desk,
  hasUnsavedRooms: boolean,
  [edited, setEdited]: [Draft | undefined, Dispatch<SetStateAction<Draft | undefined>>],
) {
  const { event, scope, tpId, semesterId, grades, sessions } = desk
  const confirm = useConfirm()
  /**
   * No part of the saved plan: a way of publishing that is chosen here holds, whatever has been published before. Else it
   * is that of the sessions that stand by now, also when a colleague has published them while the plan was changed here.
   */
  const [chosen, setChosen] = useState<string>()
  // Worked out anew on each render, which is how an unedited screen follows the server.
  const saved = savedDraft(desk)
  // The mode is set last, since the one inside an edited draft is a copy from the moment of the
  // change and may be outdated.
  const draft = { ...(edited ?? saved), generationMode: chosen ?? saved.generationMode }
  const { days, matrix } = draft
  const shared = useSharedRecord(event, (now) => planOf(desk, now), {
    readAgain: () => readEvent(event?.id),
    isUntouched: !edited,
    theirsAt: placeIn,
  })
  // The first change copies the whole draft, and from then on days and cells no longer follow the
  // saved plan. The copy is taken from this render's draft, so parts that change together belong
  // in one call: a second call in the same render would drop the first.
  function change(part: Partial<Draft>) {
    setEdited({ ...draft, ...part })
    const { generationMode } = part
    if (generationMode) setChosen(generationMode)
  }
  const saving = useCbtWrite('planning', cbtApi.upsertEvent)
  // The frame for the three places that delete sessions; each adds the ids, which limit it to the
  // sessions meant.
  const ofEvent = { event_id: event?.id, tahun_pelajaran_id: tpId, semester_id: semesterId, force: true } as const
  const removing = useCbtWrite('timetable', cbtApi.bulkDeleteJadwal)
  const publishing = useCbtWrite(
    'timetable',
    async ({ items, replaced }: { items: JadwalBody[]; replaced: string[] }) => {
      if (!replaced.length) return cbtApi.bulkCreateJadwal(items)
      try {
        // Beside the new ones, they would call each class a second time.
        await cbtApi.bulkDeleteJadwal({ ...ofEvent, ids: replaced })
        // The await matters: returned bare, a rejected promise would leave the try block and the
        // warning below would not appear.
        return await cbtApi.bulkCreateJadwal(items)
      } catch (error) {
        // Either call may have failed, so the text says only that the old sessions may be gone. In
        // that case publishing again fills the gap.
        toastWarning('Sesi yang diganti mungkin sudah dihapus. Terbitkan jadwal lagi.')
        void dataChanged('jadwal-ujian')
        // Passed on, so that the write counts as failed and the success handler in publish doesn't
        // run.
        throw error
      }
    },
    { done: publishedText, failed: 'Gagal menerbitkan jadwal ujian' },
  )
  const isBusy = shared.isChecking || saving.isPending || publishing.isPending || removing.isPending
  useUnsaved(!!edited, isBusy)

  /** Stores what was changed here over the plan as it is now; nothing where the user goes back, or it fails. */
  async function store(of: CbtEvent) {
    // Only days and cells are taken from the screen; the event's settings come from the state the
    // edit began with and the merge. The assertion rests on the callers, which come here with an
    // event in hand.
    const plan = await shared.merge({ ...shared.before()!, days: daysByNumber(days), matrix })
    if (!plan) return undefined
    const id = toast.loading('Menyimpan format tanggal, jam sesi & rancangan mapel ke server...', { id: SAVING })
    // The merged days and cells, not the draft's own: a colleague's change to another day is then
    // also in what publish generates.
    const stored = { ...draft, days: daysOf(plan), matrix: plan.matrix }
    try {
      await saving.mutateAsync({ ...plan.settings, days_config: stored.days, matrix_draft: stored.matrix })
    } catch (error) {
      toast.error(errorText(error, 'Gagal menyimpan format waktu sesi ke server'), { id })
      return undefined
    }
    shared.goOnFrom(plan)
    // Written only after the server has accepted the plan. It also keeps the mode of publishing,
    // which savedDraft reads back from here.
    saveCbtMatrixState(stored, scope, tpId, semesterId, of.id)
    // Whatever was changed while the request ran is a new object and stays; only the edit that was
    // stored is dropped.
    setEdited((now) => (now === edited ? undefined : now))
    return stored
  }

  async function save() {
    if (!event) return toast.error(NO_EVENT)
    const stored = await store(event)
    if (!stored) return undefined
    return toast.success(
      `Jadwal waktu & rancangan sesi (${stored.days.length} hari) berhasil disimpan ke Server! Komputer lain kini langsung tersinkronkan.`,
      { id: SAVING, duration: 4000 },
    )
  }

  // Takes the plan as an argument, because publish must pass the stored one and not this render's
  // draft.
  const optionsOf = (plan: Draft): GenerationOptions => ({
    ...plan,
    bankList: desk.banks,
    rawGuruMapel: desk.assignments,
    roomMappings: desk.rooms,
    activeTpId: tpId,
    activeSemId: semesterId,
    tokenRefreshInterval: event?.token_refresh_interval,
    strictBrowserGuard: event?.strict_browser_guard,
    eventId: event?.id,
    targetTingkat: grades,
    published: sessions,
  })

  // The plain checks come first, then the question, then storing: whoever declines has saved and
  // published nothing.
  async function publish() {
    if (!tpId || !semesterId) return toast.error('Tahun Pelajaran atau Semester aktif tidak ditemukan')
    if (!Object.values(matrix).some(Boolean))
      return toast.error('Belum ada mata pelajaran/bank soal yang dipilih di dalam matriks hari ujian')
    if (hasUnsavedRooms)
      return toast.error('Ploting ruang telah diubah. Simpan dahulu di fase Ruang sebelum menerbitkan jadwal.')
    // Another way of publishing cuts the sessions differently, so the waiting ones are replaced as
    // a whole. With the same mode nothing is deleted beforehand and the generator is merely told
    // what is published.
    const isRegrouped = draft.generationMode !== saved.generationMode
    const replaced = isRegrouped ? waitingIn(sessions).map(({ id }) => id) : []
    const message = `${replaced.length} sesi yang belum dimulai diganti, karena cara menerbitkannya berubah. Pengawasnya perlu diploting lagi.`
    if (replaced.length && !(await confirm({ title: 'Ganti Sesi Terbit?', message, confirmText: 'Ya, Ganti' })))
      return undefined
    // Else the planner would open without what is published, and the next publishing would undo it.
    const plan = event ? await store(event) : draft
    if (!plan) return undefined
    // Storing leaves its loading toast open for the caller to finish; here publishing brings its
    // own message.
    toast.dismiss(SAVING)
    const options = optionsOf(plan)
    const items = generateJadwalPayloads(options)
    if (!items.length) return toast.error('Tidak ada jadwal ujian yang berhasil dirangkai')
    return publishing.mutate(
      { items, replaced },
      {
        onSuccess: (answer) => {
          for (const notice of answer?.notices ?? []) toastWarning(notice)
          // Asked with the same options as the sessions, so the classes named are those this very
          // plan leaves without a paper.
          const lacking = classesWithoutPaper(options)
          if (lacking.length)
            toastWarning(
              `${lacking.length} kelas belum mendapat semua sesinya karena bank soalnya belum dibuat: ${lacking.join(', ')}`,
            )
        },
      },
    )
  }

  // Deletes only waiting sessions and leaves the draft alone, so the timetable can be published
  // again.
  async function clear() {
    if (!event) return toast.error(NO_EVENT)
    const waiting = waitingIn(sessions)
    // With 12 timetabled sessions of which 9 wait, 3 are reported as left alone.
    const leftAlone = leftAloneText(sessions.filter(isTimetabled).length - waiting.length)
    if (!waiting.length) return toast(`Tidak ada sesi terbit yang dapat dikosongkan. ${leftAlone}`)
    const message = `${waiting.length} sesi terbit pada "${event.nama_event}" dihapus. Rancangan matriks tetap ada. ${leftAlone}`
    if (!(await confirm({ title: 'Kosongkan Jadwal Terbit?', message, confirmText: 'Ya, Kosongkan', style: 'danger' })))
      return undefined
    const id = toast.loading('Mengosongkan seluruh sesi jadwal ujian di database...')
    try {
      const answer = await removing.mutateAsync({ ...ofEvent, ids: waiting.map(({ id }) => id) })
      return toast.success(answer?.message || 'Seluruh sesi jadwal ujian berhasil dikosongkan!', { id, duration: 4000 })
    } catch (error) {
      return toast.error(errorText(error, 'Gagal mengosongkan jadwal ujian'), { id })
    }
  }

  const publishedIn = (n: number, day?: ExamDay) => sessionsOfSlot(sessions.filter(isTimetabled), n, days, day)

  /** From one day, or without one from all. */
  async function dropSlot(n: number, day?: ExamDay) {
    const from = day ? [day] : days
    // Checked over all days concerned before anything is removed: a single day that has only this
    // slot stops the mass removal too. A day whose one slot has another number is no obstacle.
    if (from.some((one) => one.sessions.length === 1 && one.sessions[0]?.session_index === n)) {
      toast.error(
        day
          ? 'Minimal harus ada 1 sesi ujian dalam 1 hari'
          : 'Gagal: Minimal harus ada 1 sesi ujian dalam setiap hari ujian.',
      )
      return
    }
    const published = event ? publishedIn(n, day) : []
    // Asked before the confirmation, so nobody agrees to a removal that is then refused.
    if (isHeld(published, 'slot')) return
    if (
      !day &&
      !(await confirm({
        title: `Hapus Sesi ${n} Massal?`,
        message: `PERINGATAN: Sesi ${n} beserta seluruh mapel yang diplot di dalamnya akan dihapus dari SEMUA hari (${days.length} hari). Lanjutkan?`,
        confirmText: `Ya, Hapus Sesi ${n} dari Semua Hari`,
        cancelText: 'Batal',
        style: 'danger',
      }))
    )
      return
    // The draft loses the slot at once but is stored only with the next save, whereas the
    // published sessions go from the server right after.
    change(removeSlot(draft, from, n))
    toast.success(day ? 'Slot sesi berhasil dihapus' : `Sesi ${n} berhasil dihapus dari seluruh hari ujian!`)
    await withdraw(published, 'slot')
  }

  async function dropDay(day: ExamDay) {
    if (days.length === 1) return void toast.error('Minimal harus ada 1 hari ujian')
    const ofDay = day.sessions.flatMap(({ session_index: n }) => publishedIn(n, day))
    // A session can answer to more than one slot, by its number and by its name; the set keeps it
    // from being counted and deleted twice.
    const published = event ? [...new Set(ofDay)] : []
    if (isHeld(published, 'hari ujian')) return
    const also = published.length ? ` dan ${published.length} sesi yang sudah terbit` : ''
    const isAgreed = await confirm({
      title: `Hapus Hari ${day.day_index}?`,
      message: `${formatHariTanggal(day.tanggal)} beserta seluruh mapel yang diplot di dalamnya${also} dihapus dari jadwal ujian.`,
      confirmText: 'Ya, Hapus Hari',
      style: 'danger',
    })
    if (!isAgreed) return
    change(removeDay(draft, day))
    toast.success('Hari ujian berhasil dihapus')
    await withdraw(published, 'hari ujian')
  }

  function isHeld(published: JadwalUjian[], place: 'slot' | 'hari ujian') {
    // One begun session is enough to hold the whole slot or day.
    const begun = published.filter(hasBegun).length
    if (begun)
      toast.error(
        `${begun} sesi ujian pada ${place} ini sudah dimulai atau ditandatangani, sehingga ${place}nya tetap.`,
      )
    return begun > 0
  }

  async function withdraw(published: JadwalUjian[], place: 'slot' | 'hari ujian') {
    if (!published.length) return
    // The failure is caught here, so the slot or day stays removed from the draft and the user is
    // told where to delete the sessions.
    await removing.mutateAsync({ ...ofEvent, ids: published.map(({ id }) => id) }).catch((error: unknown) => {
      logger.error('Gagal sinkronisasi hapus sesi terbit:', error)
      toast.error(`Sesi yang sudah terbit pada ${place} ini gagal dihapus. Hapus melalui fase Monitoring.`)
    })
  }

  return {
    ...draft,
    change,
    save,
    publish,
    clear,
    dropSlot,
    dropDay,
    isChanged: !!edited,
    isBusy,
  }
}
