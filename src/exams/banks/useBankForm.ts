import { useState } from 'react'
import toast from 'react-hot-toast'

import { useSemesterOptions, useTahunPelajaranOptions } from '@/academic/periods/queries'
import { useJenjang } from '@/academic/state'
import { useMapelOptions } from '@/academic/subjects/queries'
import { getTenantToday } from '@/core/time'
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

import { freeCode, isMadeTitle, kindOfBank, kindOfEvent, owedTarget, type BankPreset } from './rules'
import { bankSoalFormSchema, bankSoalTargetSchema } from './schema'
import { useBankTarget, type BankTarget } from './useBankTarget'

const drawnCode = (prefix: string) =>
  `${prefix}-${getTenantToday().slice(0, 4)}-${1000 + Math.floor(Math.random() * 9000)}`
/** What code and title are made of. Neither another author nor a colleague more gives new ones. */
const namedAfter = ({ mode, kind, mapel_id, tingkat, isShared, kelasIds, majors }: BankTarget) =>
  JSON.stringify([mode, kind, mapel_id, tingkat, isShared || [kelasIds, majors]])
const messagesOf = (error?: { issues: { message: string }[] }) => error?.issues.map(({ message }) => message).join(', ')

/** The two steps of a bank's form, with their checks. */
export function useBankForm(bank: BankSoal | undefined, preset: BankPreset, onSaved: () => void) {
  const viewer = useExamViewer()
  const { activeEvent, targetTingkat } = useCbtOperationMode()
  const { activeYear } = useTahunPelajaranOptions()
  const { activeSemester } = useSemesterOptions()
  const { jenjang, tingkatList } = useJenjang()
  const mapel = useMapelOptions()
  const kinds = getCbtExamKinds(jenjang)
  const recommended =
    preset.kind ??
    kindOfEvent(activeEvent, kinds) ??
    recommendExamKind(activeSemester, preset.tingkat, tingkatList, jenjang).recommendedKey
  // An event decides who sits its exam, and not who has daily tests.
  const gradesFor = ({ mode, kind }: Pick<BankTarget, 'mode' | 'kind'>) =>
    getAllowedTingkatForExamKind(mode, kind, mode === 'TERPUSAT_MASSAL' ? targetTingkat : tingkatList, tingkatList)

  const [step, setStep] = useState<1 | 2>(1)
  const [chosen, setTarget] = useState((): BankTarget => {
    const stored = bank && kindOfBank(bank, kinds)
    const exam = { mode: stored?.mode ?? preset.mode ?? 'MANDIRI_GURU', kind: stored?.kind ?? recommended }
    const teacherIds = bank ? getMgmpSharedTeacherIds(bank, viewer.tenantId).filter((id) => id !== bank.guru_id) : []
    return {
      ...exam,
      guru_id: bank?.guru_id ?? preset.guruId ?? viewer.guruId,
      mapel_id: bank?.mapel_id ?? preset.mapelId ?? '',
      unit_pengajaran_id: bank?.unit_pengajaran_id ?? '',
      tingkat: bank ? toRomanTingkat(bank.tingkat) : (gradesFor(exam).find((grade) => grade === preset.tingkat) ?? ''),
      isShared: !!bank?.is_shared || teacherIds.length > 0,
      kelasIds: bank?.target_kelas_ids ?? [],
      teacherIds,
      majors: parseJurusanTokens(bank ? bank.jurusan : preset.jurusan),
    }
  })
  // A new bank is most likely one that its author still owes. The duties may arrive after the subject is chosen.
  const duties = useTeacherCbtDutyStatus(chosen.guru_id)
  const owed = !bank && !chosen.tingkat && owedTarget(duties.items, chosen.mapel_id, gradesFor(chosen))
  const target = owed ? { ...chosen, ...owed, ...(chosen.majors.length > 0 && { majors: chosen.majors }) } : chosen
  const [proposedCode, proposeCode] = useState(() => drawnCode('CBT'))
  const [identity, setIdentity] = useState(() => ({
    kode_bank: bank?.kode_bank ?? proposedCode,
    judul: bank?.judul ?? '',
    alokasi_menit: String(bank?.alokasi_menit ?? 60),
    acak_soal: bank?.acak_soal ?? true,
    acak_opsi: bank?.acak_opsi ?? true,
  }))
  const [opened] = useState(target)
  const [first] = useState({ chosen, identity })
  const [named, setNamed] = useState(bank && namedAfter(target))
  const [proposedTitle, proposeTitle] = useState(bank && isMadeTitle(bank) ? bank.judul : '')
  const isUntouched = !!bank && target === opened
  const isCentral = target.mode === 'TERPUSAT_MASSAL'
  const period = {
    tahun_pelajaran_id: bank?.tahun_pelajaran_id ?? activeYear?.id,
    semester_id: bank?.semester_id ?? activeSemester?.id,
    event_id: bank?.event_id ?? activeEvent?.id,
  }
  const facts = useBankTarget(target, period, bank)
  const rename = (changes: Partial<typeof identity>) => setIdentity((now) => ({ ...now, ...changes }))
  const propose = (kode_bank: string) => {
    proposeCode(kode_bank)
    rename({ kode_bank })
  }
  /** What somebody has typed stays, also around the title that was proposed before. */
  const entitle = (title: string) => {
    const typed = identity.judul.trim()
    const judul = !typed || !proposedTitle ? typed || title : typed.replace(proposedTitle, () => title)
    proposeTitle(title)
    rename({ judul })
  }

  function retarget(changes: Partial<BankTarget>) {
    const next = { ...(changes.mapel_id || changes.guru_id ? chosen : target), ...changes }
    if (changes.mode === 'TERPUSAT_MASSAL')
      Object.assign(next, { isShared: false, unit_pengajaran_id: '', kind: recommended })
    if (changes.mode === 'MANDIRI_GURU' && /^(SAS|SAT|STS|PSAJ|PAS|PAT)-/.test(identity.kode_bank))
      propose(drawnCode('SLM'))
    if ((changes.mode || changes.kind) && !gradesFor(next).includes(next.tingkat)) next.tingkat = ''
    if (changes.mapel_id || changes.guru_id) next.unit_pengajaran_id = ''
    if (changes.mapel_id || next.tingkat !== target.tingkat)
      Object.assign(next, { kelasIds: [], teacherIds: [], majors: [] })
    // Who takes over a colleague's paper takes over its classes and co-authors.
    next.teacherIds = next.teacherIds.filter((id) => id !== next.guru_id)
    setTarget(next)
  }

  const gradeChoice = new Intl.ListFormat('id', { type: 'disjunction' }).format(tingkatList.map(toRomanTingkat))
  function targetComplaint() {
    if (isUntouched) return undefined
    if (facts.read.isError) return 'Data kelas dan bank soal gagal dimuat. Coba lagi sebelum melanjutkan.'
    if (facts.lockedBy) {
      return step === 1
        ? `Pembuatan bank soal dikunci karena sasaran ini telah resmi di-cover oleh rekan guru MGMP (${facts.lockedBy}).`
        : 'Pembuatan bank soal dikunci karena sasaran ini telah di-cover oleh rekan guru MGMP.'
    }
    if (facts.complaint) return facts.complaint
    if (!target.tingkat) return `Silakan pilih tingkat kelas sasaran soal (${gradeChoice}) terlebih dahulu!`
    const { error } = bankSoalTargetSchema.safeParse(target)
    if (error || !isCentral || gradesFor(target).includes(target.tingkat)) return messagesOf(error)
    return `Tingkat ${target.tingkat} tidak diperkenankan untuk ${step === 1 ? 'jenis kegiatan ' : ''}asesmen ${target.kind}`
  }

  function next() {
    const complaint = targetComplaint()
    if (complaint) return void toast.error(complaint)
    if (isCentral && (named !== namedAfter(target) || !identity.judul.trim())) {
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
      propose(freeCode(kodeBank, facts.knownBanks, bank?.id))
      entitle(judul)
    } else if (!identity.judul.trim() || (!bank && identity.judul === proposedTitle)) {
      const subject = mapel.options
        .find(({ value }) => value === target.mapel_id)
        ?.label.split('(')[0]
        ?.trim()
      entitle(`Ulangan Harian - ${subject || 'Mata Pelajaran'} Tingkat ${target.tingkat}`)
    }
    setTarget(target)
    setNamed(namedAfter(target))
    setStep(2)
  }

  const made = isCentral
    ? 'Paket bank soal ujian serentak berhasil dibuat & siap dijadwalkan'
    : 'Bank soal mandiri guru berhasil dibuat'
  const write = useCbtWrite(
    'bank',
    async (body: BankBody) => {
      const before: BankBody | undefined = bank && { ...bank, contributor_guru_ids: opened.teacherIds }
      // Where only this device knows them, the server is told them each time.
      const authors = !bank?.Kontributor && { contributor_guru_ids: body.contributor_guru_ids }
      if (bank && before) await cbtApi.updateBankSoal(bank.id, { ...authors, ...changesOf(body, before) })
      const { id } = bank ?? (await cbtApi.createBankSoal(body, { kode_bank: proposedCode.toUpperCase() }))
      if (id) saveMgmpSharedTeacherIds(id, body.contributor_guru_ids, viewer.tenantId)
    },
    { done: bank ? 'Bank soal berhasil diperbarui' : made, failed: 'Gagal menyimpan bank soal' },
  )

  function save() {
    const { guru_id, mapel_id, tingkat, isShared } = target
    const {
      jurusan = null,
      jurusan_id = null,
      target_jurusan_ids = null,
      target_kelas_ids = null,
    } = isUntouched ? bank : facts.scope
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
    rename,
    grades: gradesFor(target),
    isChanged: chosen !== first.chosen || identity !== first.identity,
    isSaving: write.isPending,
    back: () => setStep(1),
    submit: step === 1 ? next : save,
  }
}
