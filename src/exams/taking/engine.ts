// The exam room, from the token to the result. It knows no browser: the page draws its state and passes events on.
import { createStore } from 'zustand/vanilla'

import { logger } from '@/core/logger'
import { errorText, Failure } from '@/core/request'
import { TOKENLESS, type DeviceMetadata, type ExamResult, type MyExam, type ViolationRequest } from '@/exams/rules'

import { createAnswerSheet, type AnswerSheet } from './answerSheet'
import { initialState, type RoomState, type World } from './roomState'
import { countAnswers, type Answers } from './rules'

export type ExamRoom = ReturnType<typeof createExamRoom>
type Link = { jadwalId?: string | null; token?: string | null }

const reasons = {
  TAB_SWITCH: 'Terdeteksi berpindah tab atau meminimalkan browser',
  BLUR_WINDOW: 'Kursor keluar dari jendela aplikasi ujian',
  FULLSCREEN_EXIT: 'Siswa keluar dari mode fullscreen',
}

const plain = (token?: string | null) => token?.trim().toUpperCase() ?? ''

/** The server has said no. One that is busy, or wants a new sign-in first, has not. */
const isRefusal = (error: unknown): error is Failure =>
  error instanceof Failure && error.isRefusal && ![401, 408, 429].includes(error.status ?? 0)

export function createExamRoom({ studentKey, api, store, memory, clock, device, tell }: World, link: Link = {}) {
  const ownExam = () => {
    const running = memory.running()
    return running?.studentKey === studentKey ? running : undefined
  }
  const state = createStore<RoomState>(() => ({
    ...initialState,
    isOnline: device.isOnline(),
    restoring: ownExam() && 'asking',
  }))
  const { getState: get, setState: set } = state

  let sheet: AnswerSheet | undefined
  let deadline = 0
  let isWatched = true
  let isClosed = false
  let hasEntered = false
  /** The answers that the server has for certain. */
  let delivered: Answers | undefined
  const timers: Partial<Record<'tick' | 'change' | 'periodic', () => void>> = {}

  function schedule(name: keyof typeof timers, milliseconds: number, work: () => void) {
    timers[name]?.()
    timers[name] = isClosed ? undefined : clock.after(milliseconds, work)
  }
  const stopTimers = () => Object.values(timers).forEach((cancel) => cancel?.())
  const isWorking = () => !isClosed && get().stage === 'EXAM_ROOM' && !get().isSubmitting
  const mayAnswer = () => isWorking() && get().secondsLeft > 0

  // Getting in

  async function enter() {
    const running = ownExam()
    if (running) {
      const { jadwalId, token, signature, lastSavedIdx, session } = running
      set({ restoring: 'asking', token, signature, session: { ...session, jadwal_id: jadwalId } })
      try {
        await load({ reconnected: true, waktu_reconnect: clock.moment() }, lastSavedIdx)
        if (!isClosed) tell('success', 'Sesi ujian Anda berhasil dipulihkan!')
        return
      } catch (error) {
        if (isClosed) return
        logger.warn('[CBT Session Restore Failed]', errorText(error))
        if (!isRefusal(error)) return set({ restoring: 'unreachable' })
        memory.forget()
        set({ restoring: undefined, token: '', signature: null })
        noteRefusal(error, 'RESTORE_FAILED', 'Sesi ujian tidak dapat dipulihkan')
        await handInRest(jadwalId, error)
      }
    }
    if (link.jadwalId) await followLink(link.jadwalId)
    else set({ token: plain(link.token) })
  }

  const followLink = (jadwalId: string) =>
    verify(plain(link.token) || TOKENLESS, jadwalId, (error) => {
      logger.warn('[CBT Auto verify with urlJadwalId failed, fallback to TOKEN_GATE]', errorText(error))
      noteRefusal(error, 'TOKEN_INVALID', 'Token ujian tidak valid atau sesi belum dimulai')
      return handInRest(jadwalId, error)
    })

  /**
   * After an empty battery, or a new sign-in, the school may have finished for the student. What only this device holds
   * counts all the same.
   */
  async function handInRest(jadwalId: string, refusal: unknown) {
    if (!(refusal instanceof Failure) || refusal.code !== 'ALREADY_FINISHED') return
    const held = await store.getAllAnswers(jadwalId, studentKey)
    const attempt_id = held.find(({ is_synced }) => !is_synced)?.attempt_id
    if (!attempt_id || isClosed) return
    const rest = createAnswerSheet({ jadwalId, studentKey, store, now: clock.now })
    await rest.take({ attempt_id })
    try {
      const result = await api.submitFinal(jadwalId, { jawaban_final: rest.items(), attempt_id })
      void rest.clear()
      set({ stage: 'COMPLETED', answers: rest.answers(), result, tokenError: undefined })
      tell('success', 'Ujian berhasil diserahkan!')
    } catch (error) {
      noteRefusal(
        error,
        'SUBMIT_FAILED',
        'Gagal menyerahkan ujian ke server institusi. Periksa koneksi WiFi/Data Anda.',
      )
    }
  }

  function noteRefusal(error: unknown, code: string, fallback: string) {
    const failure = error instanceof Failure ? error : undefined
    const { hint } = (failure?.details ?? {}) as { hint?: string }
    const message = errorText(error, fallback)
    set({ tokenError: { code: failure?.code ?? code, message, hint, details: failure?.details } })
    return message
  }

  async function verify(token: string, jadwalId: string | undefined, failed: (error: unknown) => unknown) {
    if (get().isBusy) return
    set({ isBusy: true, tokenError: undefined })
    try {
      const session = await api.verifyToken(token, jadwalId)
      set({ stage: 'CONFIRMATION', token, session })
    } catch (error) {
      await failed(error)
    } finally {
      set({ isBusy: false })
    }
  }

  const refusing =
    (code: string, fallback: string, jadwalId = get().session?.jadwal_id ?? link.jadwalId) =>
    (error: unknown) => {
      tell('error', noteRefusal(error, code, fallback), 5000)
      return jadwalId && handInRest(jadwalId, error)
    }

  /** Asks for the questions: at the start, after a reload of the page, or because the student wants to. */
  async function load(metadata: DeviceMetadata, index = 0) {
    const jadwalId = get().session!.jadwal_id
    const metadata_perangkat = { userAgent: device.describe().userAgent, ...metadata }
    const started = await api.startExamSession({
      jadwal_ujian_id: jadwalId,
      token_masuk: plain(get().token),
      metadata_perangkat,
    })
    if (isClosed || get().stage === 'COMPLETED') return
    const arrived = clock.now()
    const { durasi_menit, soal: questions, setting_keamanan: settings } = started
    const whole = (durasi_menit ?? get().session?.durasi_menit ?? 0) * 60
    const left = started.sisa_waktu_detik || whole
    if (sheet?.jadwalId !== jadwalId) sheet = createAnswerSheet({ jadwalId, studentKey, store, now: clock.now })
    // The answer may have been on its way for some time.
    const isRetake = await sheet.take(started, arrived - (whole - left + 30) * 1000)
    if (isClosed || get().stage === 'COMPLETED') return

    // A start time that another exam has left in this tab is not this one's.
    if (isRetake || !memory.startTime() || ownExam()?.jadwalId !== jadwalId) memory.keepStartTime(clock.now())
    deadline = arrived + left * 1000
    isWatched = settings.block_tab_switching !== false
    set(({ session, loads, violations, violationLimit }) => ({
      stage: 'EXAM_ROOM',
      restoring: undefined,
      session: { durasi_menit, ...session! },
      questions,
      loads: loads + 1,
      index: !isRetake && questions[index] ? index : 0,
      answers: sheet!.answers(),
      secondsLeft: left,
      // Nobody is let in with too many: the supervisor has cleared them.
      violations: started.jumlah_pelanggaran ?? (isRetake || violations >= violationLimit ? 0 : violations),
      violationLimit: settings.max_tab_switches || 3,
      sync: 'synced',
      syncRefusal: undefined,
      submitError: undefined,
    }))
    sheet.visit(current()?.id)
    remember()
    // Also where the server has them all: an older sync may still be on its way there.
    if (Object.keys(sheet.answers()).length) requestSync()
    runTimers()
  }

  async function loadOnRequest(metadata: DeviceMetadata, done: string, failed: string) {
    if (get().isBusy) return
    set({ isBusy: true })
    try {
      await load(metadata)
      tell('success', done)
    } catch (error) {
      tell('error', errorText(error, failed))
      // Whom the supervisor lets in again needs the token that holds by now. The answers stay, and so does the signature.
      if (get().syncRefusal && error instanceof Failure && error.code === 'TOKEN_INVALID') {
        stopTimers()
        noteRefusal(error, error.code, failed)
        set({ stage: 'TOKEN_GATE', token: '', syncRefusal: undefined })
      }
    } finally {
      set({ isBusy: false })
    }
  }

  // At work

  const current = () => get().questions[get().index]

  function remember() {
    const { session, token, signature, index } = get()
    if (!session || !signature) return
    memory.keep({
      jadwalId: session.jadwal_id,
      token: plain(token),
      signature,
      lastSavedIdx: index,
      savedAt: clock.now(),
      studentKey,
      session,
    })
  }

  function runTimers() {
    const periodic = () => {
      schedule('periodic', 20_000, periodic)
      void send({ isQuiet: true })
    }
    schedule('periodic', 20_000, periodic)
    tick()
  }

  /** Phones suspend timers, so the time left is never counted, but read from the clock. */
  function tick() {
    const left = deadline - clock.now()
    set({ secondsLeft: Math.max(0, Math.ceil(left / 1000)) })
    if (left > 0) schedule('tick', left % 1000 || 1000, tick)
    else void end()
  }

  /** The phone's clock may have been set, or the school have given more time: it is asked first. */
  async function end() {
    await send({ isQuiet: true })
    if (deadline <= clock.now()) void submit()
  }

  /** What the line takes is no change. */
  function follow(left: number | undefined, askedAt: number) {
    if (!left || !isWorking()) return
    const ends = clock.now() + left * 1000
    if (deadline > askedAt + (left - 2) * 1000 && deadline < ends + 2000) return
    deadline = ends
    set({ submitError: undefined })
    tick()
  }

  function changed() {
    set({ answers: sheet!.answers() })
    remember()
    requestSync()
  }

  function requestSync() {
    if (!isWorking()) return
    if (!device.isOnline()) return set({ sync: 'offline' })
    set({ sync: 'syncing' })
    schedule('change', 1200, () => void send())
  }

  /** Sends all answers, so that any one sync that arrives makes up for those that were lost. */
  async function send({ isQuiet = false } = {}) {
    if (!sheet || !isWorking()) return
    if (!device.isOnline()) return set({ sync: 'offline' })
    const [sent, jawaban] = [sheet.answers(), sheet.items()]
    // Once the time is up, the school is asked whether it is.
    if (!jawaban.length && get().secondsLeft) return set({ sync: 'synced' })
    const askedAt = clock.now()
    // The outcome tells nothing of an answer that was given meanwhile.
    const isCurrent = () => get().answers === sent
    try {
      const answer = await api.syncAnswers(sheet.jadwalId, {
        jawaban,
        sisa_waktu_detik: get().secondsLeft,
        attempt_id: sheet.attempt(),
      })
      delivered = sent
      follow(answer?.sisa_waktu_detik, askedAt)
      // Questions that are on their way tell what the server knew before. Without these answers it would seem to have
      // lost them.
      if (jawaban[0] && !get().isBusy) void sheet.markSynced(jawaban[0].timestamp)
      if (isCurrent()) set({ sync: 'synced', syncRefusal: undefined })
    } catch (error) {
      if (!isCurrent()) return
      if (isRefusal(error)) set({ sync: 'error', syncRefusal: error.message })
      else if (!isQuiet) set({ sync: device.isOnline() ? 'error' : 'offline' })
      if (isRefusal(error) && error.code === 'SESSION_CLOSED') void submit()
    }
  }

  /** Each event counts, also where one action of the student raises several. */
  function countViolation(tipe_pelanggaran: ViolationRequest['tipe_pelanggaran']) {
    if (!sheet || !isWatched || !mayAnswer()) return
    const { index, violationLimit: limit } = get()
    const [count, number, reason] = [get().violations + 1, index + 1, reasons[tipe_pelanggaran]]
    set({
      violations: count,
      warning: `PERINGATAN: ${reason}! (Pelanggaran ${count} dari ${limit} - Terjadi pada Soal No. ${number})`,
    })
    const detail = `${reason} (Saat membuka Soal No. ${number})`
    api
      .recordViolation(sheet.jadwalId, { tipe_pelanggaran, detail, soal_nomor: number, soal_id: current()?.id })
      .catch(() => {})
    if (count < limit) return
    tell('error', 'Batas pelanggaran terlampaui. Ujian Anda didiskualifikasi secara otomatis.')
    void submit()
  }

  async function submit() {
    if (!sheet || !isWorking()) return
    timers.change?.()
    set({ isSubmitting: true, submitError: undefined })
    const given = sheet.answers()
    try {
      const jawaban_final = sheet.items(get().questions.map(({ id }) => id))
      complete(await api.submitFinal(sheet.jadwalId, { jawaban_final, attempt_id: sheet.attempt() }))
    } catch (error) {
      // An earlier submission may have arrived although its reply was lost.
      const hasAll = delivered === given || !countAnswers(given).answered
      if (isRefusal(error) && hasAll && (await isFinished(sheet.jadwalId))) return complete({})
      const fallback = 'Gagal menyerahkan ujian ke server institusi. Periksa koneksi WiFi/Data Anda.'
      const message = error instanceof Failure && error.status ? errorText(error, fallback) : fallback
      set({ isSubmitting: false, submitError: message })
      tell('error', message, 6000)
      // One that was refused waits for its turn, or the two would go on asking for each other.
      if (get().sync !== 'synced' && !get().syncRefusal) requestSync()
    }
  }

  async function isFinished(jadwalId: string) {
    const exams = await api.getMyExams().catch(() => [])
    return exams
      .flatMap((one) => [one, ...one.children])
      .some((one) => one.id === jadwalId && one.status_peserta === 'FINISHED')
  }

  function complete(result: ExamResult) {
    const began = memory.startTime()
    stopTimers()
    memory.forget()
    void sheet?.clear()
    const minutesSpent = began && Math.max(1, Math.round((clock.now() - began) / 60_000))
    set({ stage: 'COMPLETED', isSubmitting: false, warning: undefined, result, minutesSpent })
    device.setFullscreen(false)
    tell('success', 'Ujian berhasil diserahkan!')
  }

  return {
    state,
    /** The page shows the room. What it returns ends all work. */
    open() {
      isClosed = false
      if (!hasEntered) void enter()
      else if (get().stage === 'EXAM_ROOM') runTimers()
      hasEntered = true
      return () => {
        isClosed = true
        stopTimers()
      }
    },
    retryRestore: () => void (get().restoring === 'unreachable' && enter()),
    /** Whoever came before the session was opened, or lost the network, may know no token to type: some have none. */
    retryLink: link.jadwalId ? () => void followLink(link.jadwalId!) : undefined,
    typeToken: (token: string) => set({ token }),
    submitToken() {
      const token = plain(get().token)
      if (!token) return tell('error', 'Masukkan token ujian yang diberikan pengawas')
      void verify(token, undefined, refusing('TOKEN_INVALID', 'Token ujian tidak valid atau sesi belum dimulai'))
    },
    enterRemedial: ({ id, token_ujian }: MyExam) =>
      void verify(token_ujian || TOKENLESS, id, refusing('REMEDIAL_ENTRY_FAILED', 'Gagal masuk sesi remedial', id)),
    sign: (signature: string | null) => set({ signature }),
    start: () => {
      const { signature } = get()
      if (!signature) return tell('error', 'Harap bubuhkan tanda tangan kehadiran & pakta integritas terlebih dahulu')
      device.setFullscreen(true)
      const metadata = {
        ...device.describe(),
        tanda_tangan: signature,
        waktu_ttd: clock.moment(),
        pakta_integritas: true,
      }
      void loadOnRequest(metadata, 'Selamat mengerjakan! Layar terkunci ke mode ujian.', 'Gagal memulai sesi ujian')
    },
    reloadQuestions: () => {
      if (!isWorking()) return
      const metadata = { recovery: true, waktu_recovery: clock.moment() }
      void loadOnRequest(metadata, 'Soal berhasil dimuat ulang!', 'Gagal memuat ulang soal. Hubungi pengawas.')
    },
    goTo(index: number) {
      if (index === get().index || !get().questions[index]) return
      set({ index })
      sheet?.visit(current()?.id)
    },
    choose(soalId: string, kode: string) {
      if (!mayAnswer()) return
      sheet!.choose(soalId, kode)
      changed()
    },
    toggleDoubt(soalId: string) {
      if (!mayAnswer()) return
      sheet!.toggleDoubt(soalId)
      changed()
    },
    setOnline(isOnline: boolean) {
      set({ isOnline, ...(!isOnline && { sync: 'offline' }) })
      if (!isOnline) return
      if (get().restoring === 'unreachable') void enter()
      else requestSync()
    },
    closeWarning: () => {
      set({ warning: undefined })
      if (isWorking()) device.setFullscreen(true)
    },
    requestSync,
    countViolation,
    submit: () => void submit(),
  }
}
