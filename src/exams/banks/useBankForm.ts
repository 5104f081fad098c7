/*
 * Holds the state of the two-step form that creates or edits a question bank: first whom it is
 * for, then its code, title and duration. The chosen target may be completed by a duty that the
 * author still owes, and that combined target feeds the checks, the naming and the saved body.
 * Going on from step one checks the target, proposes a code or title and fixes the target;
 * submitting step two checks everything again and writes it. An edited bank whose target was never
 * touched keeps its stored scope and skips the target checks.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'

import { useSemesterOptions, useTahunPelajaranOptions } from '@/academic/periods/queries'
import { useJenjang } from '@/academic/state'
import { useMapelOptions } from '@/academic/subjects/queries'
import { cbtApi } from '@/exams/api'
import { useTeacherCbtDutyStatus } from '@/exams/bank-duties/queries'
import { parseJurusanTokens } from '@/exams/bank-duties/rules'
import { changesOf } from '@/exams/changes'
import {
  generateBankSoalCode,
  getAllowedTingkatForExamKind,
  getCbtExamKinds,
  parseTingkatNumber,
  recommendExamKind,
  toRomanTingkat,
} from '@/exams/exam-kinds/rules'
import { useCbtOperationMode } from '@/exams/queries'
import type { BankBody, BankSoal } from '@/exams/rules'
import { getMgmpSharedTeacherIds, saveMgmpSharedTeacherIds } from '@/exams/state'
import { useExamViewer } from '@/exams/viewer'
import { useCbtWrite } from '@/exams/writes'

import { freeCode, kindOfBank, kindOfEvent, owedTarget, type BankPreset } from './rules'
import { bankSoalFormSchema, bankSoalTargetSchema } from './schema'
import { drawnCode, useBankIdentity } from './useBankIdentity'
import { useBankTarget, type BankTarget } from './useBankTarget'

/** The two steps of a bank's form, with their checks. */
export function useBankForm(bank: BankSoal | undefined, preset: BankPreset, onSaved: () => void) {
  const viewer = useExamViewer()
  const { activeEvent, targetTingkat } = useCbtOperationMode()
  const { activeYear } = useTahunPelajaranOptions()
  const { activeSemester } = useSemesterOptions()
  const { jenjang, tingkatList } = useJenjang()
  const mapel = useMapelOptions()
  const kinds = getCbtExamKinds(jenjang)
  // First match wins: the kind asked for by the opener, then the one that the active event names,
  // then a recommendation from semester and grade.
  const usualKind =
    preset.kind ??
    kindOfEvent(activeEvent, kinds) ??
    recommendExamKind(activeSemester, preset.tingkat, tingkatList, jenjang).recommendedKey
  // An event decides who sits its exam, and not who has daily tests.
  const gradesFor = ({ mode, kind }: Pick<BankTarget, 'mode' | 'kind'>) =>
    getAllowedTingkatForExamKind(mode, kind, mode === 'TERPUSAT_MASSAL' ? targetTingkat : tingkatList, tingkatList)

  const [step, setStep] = useState<1 | 2>(1)
  // Worked out once, on the first render, and kept as the baseline. `isUntouched` and `isChanged`
  // compare against this very object, so rebuilding it on a later render would make each form look
  // changed.
  const [opened] = useState((): BankTarget => {
    if (bank) {
      // The default fills in a kind only where the stored bank reveals none.
      const { mode, kind = usualKind } = kindOfBank(bank, kinds)
      return { ...targetOf(bank, getMgmpSharedTeacherIds(bank, viewer.tenantId)), mode, kind }
    }
    const exam = { mode: preset.mode ?? 'MANDIRI_GURU', kind: usualKind }
    // A preset grade that this kind of exam does not allow is dropped, and the form opens without
    // a grade.
    const tingkat = gradesFor(exam).find((grade) => grade === preset.tingkat)
    return { ...newTarget({ ...preset, guruId: preset.guruId ?? viewer.guruId, tingkat }), ...exam }
  })
  const [chosen, setTarget] = useState(opened)
  // A new bank is most likely one that its author still owes. The duties may arrive after the subject is chosen.
  const duties = useTeacherCbtDutyStatus(chosen.guru_id)
  // Applies only to a new bank with no grade chosen. It is derived on each render and not stored,
  // so it follows the subject and duties that arrive late, and ends as soon as a grade is set.
  const owed = !bank && !chosen.tingkat && owedTarget(duties.items, chosen.mapel_id, gradesFor(chosen))
  // The later spread wins: majors that the user picked stay, while the grade comes from the duty.
  // With chosen majors ["A"] and owed ["B"], the result has ["A"].
  const target = owed ? { ...chosen, ...owed, ...(chosen.majors.length > 0 && { majors: chosen.majors }) } : chosen
  // Compares by reference. Any call of `retarget` makes a new object, so setting a value back to
  // what it was still counts as touched.
  const isUntouched = !!bank && target === opened
  const isCentral = target.mode === 'TERPUSAT_MASSAL'
  // A stored bank keeps its own period, so that editing it in a later semester does not move it. A
  // field that is null or absent there takes the active one.
  const period = {
    tahun_pelajaran_id: bank?.tahun_pelajaran_id ?? activeYear?.id,
    semester_id: bank?.semester_id ?? activeSemester?.id,
    event_id: bank?.event_id ?? activeEvent?.id,
  }
  const facts = useBankTarget(target, period, bank)
  const naming = useBankIdentity(bank)
  const { identity } = naming
  // Remembers what the current code and title were made from. It starts undefined for a new bank,
  // so the first pass through `next` finds a difference and names an exam paper.
  const [named, setNamed] = useState(bank && namedAfter(target))

  // Applies a change and then resets whatever depended on the old value. The resets come after the
  // merge and depend on their order: mode may set the kind, the kind may clear the grade, and a
  // new grade clears classes, teachers and majors.
  function retarget(changes: Partial<BankTarget>) {
    // With a new subject or author it starts from `chosen`, so that a grade suggested for the old
    // one is not stored as if picked. Other changes start from `target`, which keeps the
    // suggestion that the user sees.
    const next = { ...(changes.mapel_id || changes.guru_id ? chosen : target), ...changes }
    if (changes.mode === 'TERPUSAT_MASSAL')
      Object.assign(next, { isShared: false, unit_pengajaran_id: '', kind: usualKind })
    if (changes.mode === 'MANDIRI_GURU' && /^(SAS|SAT|STS|PSAJ|PAS|PAT)-/.test(identity.kode_bank))
      naming.proposeCode(drawnCode('SLM'))
    // Must precede the comparison of grades below: clearing the grade here is what makes that step
    // drop the classes as well. Switching from a kind that allows XII to one that does not leaves
    // the grade empty.
    if ((changes.mode || changes.kind) && !gradesFor(next).includes(next.tingkat)) next.tingkat = ''
    if (changes.mapel_id || changes.guru_id) next.unit_pengajaran_id = ''
    // Overwrites even classes or majors passed in the same call, so they have to be set in a later
    // one.
    if (changes.mapel_id || next.tingkat !== target.tingkat)
      Object.assign(next, { kelasIds: [], teacherIds: [], majors: [] })
    // Who takes over a colleague's paper takes over its classes and co-authors.
    next.teacherIds = next.teacherIds.filter((id) => id !== next.guru_id)
    setTarget(next)
  }

  const gradeChoice = new Intl.ListFormat('id', { type: 'disjunction' }).format(tingkatList.map(toRomanTingkat))
  // Returns the first reason to stop, or undefined. Both steps use it, which is why some messages
  // depend on the step.
  function targetComplaint() {
    if (isUntouched) return undefined
    // Comes before the lock and the other complaints, since those rest on the data that could not
    // be read.
    if (facts.read.isError) return 'Data kelas dan bank soal gagal dimuat. Coba lagi sebelum melanjutkan.'
    if (facts.lockedBy) {
      return step === 1
        ? `Pembuatan bank soal dikunci karena sasaran ini telah resmi di-cover oleh rekan guru MGMP (${facts.lockedBy}).`
        : 'Pembuatan bank soal dikunci karena sasaran ini telah di-cover oleh rekan guru MGMP.'
    }
    if (facts.complaint) return facts.complaint
    if (!target.tingkat) return `Silakan pilih tingkat kelas sasaran soal (${gradeChoice}) terlebih dahulu!`
    const { error } = bankSoalTargetSchema.safeParse(target)
    // Without a schema error `messagesOf` returns undefined, so this one line covers both
    // "invalid" and "nothing to complain about". Only central exams go on to the check of the
    // grade.
    if (error || !isCentral || gradesFor(target).includes(target.tingkat)) return messagesOf(error)
    return `Tingkat ${target.tingkat} tidak diperkenankan untuk ${step === 1 ? 'jenis kegiatan ' : ''}asesmen ${target.kind}`
  }

  function next() {
    const complaint = targetComplaint()
    if (complaint) return void toast.error(complaint)
    const hasTitle = !!identity.judul.trim()
    // Going back and forth without changing the target keeps the present code and title; a changed
    // target or a blank title gets new ones.
    if (isCentral && (!hasTitle || named !== namedAfter(target))) nameExamPaper()
    // A stored daily test keeps its title unless it is blank, whereas a new one gets a proposal on
    // each pass.
    if (!isCentral && (!hasTitle || !bank)) nameDailyTest()
    // Stores the suggested grade and majors as chosen, so that duties refreshed during step two
    // cannot alter the target.
    setTarget(target)
    setNamed(namedAfter(target))
    setStep(2)
  }

  function nameExamPaper() {
    const { kodeBank, judul } = generateBankSoalCode({
      mapelOptions: mapel.options,
      targetMapelId: target.mapel_id,
      targetTingkat: target.tingkat,
      targetKegiatanKey: target.kind,
      targetJurusan: target.isShared ? '' : facts.scope.jurusan,
      jenjang,
      isShared: target.isShared,
      eventPrefix: activeEvent?.kode_event,
    })
    // Adds a number if another known bank has the code: with "ABC" and "ABC-2" taken it proposes
    // "ABC-3". The bank's own id is left out, or its present code would count as taken.
    naming.proposeCode(freeCode(kodeBank, facts.knownBanks, bank?.id))
    naming.proposeTitle(judul)
  }

  function nameDailyTest() {
    // Cuts the label at its first bracket: "Fisika (F)" in grade X gives "Ulangan Harian - Fisika
    // Tingkat X".
    const subject = mapel.options.find(({ value }) => value === target.mapel_id)?.label.split('(')[0]
    naming.proposeTitle(`Ulangan Harian - ${subject?.trim() || 'Mata Pelajaran'} Tingkat ${target.tingkat}`)
  }

  const made = isCentral
    ? 'Paket bank soal ujian serentak berhasil dibuat & siap dijadwalkan'
    : 'Bank soal mandiri guru berhasil dibuat'
  const write = useCbtWrite(
    'bank',
    async (body: BankBody) => {
      // A bank may come without its contributors: then they go along each time.
      const before = { ...bank, contributor_guru_ids: bank?.Kontributor && opened.teacherIds }
      if (bank) await cbtApi.updateBankSoal(bank.id, changesOf(body, before))
      // Only a new bank is created here; a stored one supplies its own id.
      const { id } = bank ?? (await cbtApi.createBankSoal(body, { kode_bank: naming.proposedCode.toUpperCase() }))
      // Runs after the server has accepted the bank, so a failed write leaves the remembered
      // teachers as they were.
      if (id) saveMgmpSharedTeacherIds(id, body.contributor_guru_ids, viewer.tenantId)
    },
    { done: bank ? 'Bank soal berhasil diperbarui' : made, failed: 'Gagal menyimpan bank soal' },
  )

  function save() {
    const { guru_id, mapel_id, tingkat, isShared } = target
    // An untouched target saves the scope exactly as stored; otherwise it comes from the current
    // facts. The defaults turn undefined into null.
    const {
      jurusan = null,
      jurusan_id = null,
      target_jurusan_ids = null,
      target_kelas_ids = null,
    } = isUntouched ? bank : facts.scope
    // `identity` is spread first so that the cleaned code, title and minutes below replace its raw
    // values. An empty duration becomes 0, which the schema then refuses.
    const body: BankBody = {
      ...identity,
      guru_id,
      mapel_id,
      tingkat,
      jurusan,
      jurusan_id,
      target_jurusan_ids,
      target_kelas_ids,
      kode_bank: identity.kode_bank.trim().toUpperCase(),
      judul: identity.judul.trim(),
      alokasi_menit: Number(identity.alokasi_menit),
      tahun_pelajaran_id: period.tahun_pelajaran_id ?? null,
      semester_id: period.semester_id ?? null,
      event_id: period.event_id ?? null,
      unit_pengajaran_id: target.unit_pengajaran_id || null,
      tingkat_num: parseTingkatNumber(tingkat),
      status: isCentral || isShared ? 'PUBLISHED' : 'DRAFT',
      is_shared: isShared,
      contributor_guru_ids: isUntouched ? target.teacherIds : facts.contributors,
      auto_sync_kolaborasi: isShared && !target.unit_pengajaran_id,
    }
    // The target is checked again, because its facts may have changed since step one. `??` reaches
    // the schema only when the target has no complaint.
    const complaint = targetComplaint() ?? messagesOf(bankSoalFormSchema.safeParse(body).error)
    if (complaint) toast.error(complaint)
    else write.mutate(body, { onSuccess: onSaved })
  }

  return {
    step,
    target,
    identity,
    facts,
    mapel,
    kinds,
    viewer,
    retarget,
    rename: naming.rename,
    grades: gradesFor(target),
    isChanged: chosen !== opened || naming.isChanged,
    isSaving: write.isPending,
    // Changes the step alone; code, title and target survive the way back.
    back: () => setStep(1),
    submit: step === 1 ? next : save,
  }
}

type Recipients = Omit<BankTarget, 'mode' | 'kind'>

/**
 * The author is taken out of the shared teachers first, so a list holding only the author does not
 * make the bank shared. Anybody else in it does, even where the stored flag is off.
 */
const targetOf = (bank: BankSoal, sharedWith: string[]): Recipients => {
  const teacherIds = sharedWith.filter((id) => id !== bank.guru_id)
  return {
    guru_id: bank.guru_id,
    mapel_id: bank.mapel_id,
    unit_pengajaran_id: bank.unit_pengajaran_id ?? '',
    tingkat: toRomanTingkat(bank.tingkat),
    isShared: !!bank.is_shared || teacherIds.length > 0,
    kelasIds: bank.target_kelas_ids ?? [],
    teacherIds,
    majors: parseJurusanTokens(bank.jurusan),
  }
}

/**
 * The defaults apply to undefined only, and an empty string stands for "not chosen yet", which the
 * schema refuses.
 */
const newTarget = ({ guruId = '', mapelId = '', tingkat = '', jurusan }: BankPreset): Recipients => ({
  guru_id: guruId,
  mapel_id: mapelId,
  unit_pengajaran_id: '',
  tingkat,
  isShared: false,
  kelasIds: [],
  teacherIds: [],
  majors: parseJurusanTokens(jurusan),
})

/** What code and title are made of. Neither another author nor a colleague more gives new ones. */
const namedAfter = ({ mode, kind, mapel_id, tingkat, isShared, kelasIds, majors }: BankTarget) =>
  JSON.stringify([mode, kind, mapel_id, tingkat, isShared || [kelasIds, majors]])

/**
 * Gives undefined, not an empty string, when there is no error; the `??` in `save` relies on that.
 */
const messagesOf = (error?: { issues: { message: string }[] }) => error?.issues.map(({ message }) => message).join(', ')
