/*
 * Shows the report form for one placement beside the list of its visits. `editedId` decides what
 * the form does: if it matches a visit, that visit is corrected, otherwise a new one is recorded.
 * Starting, finishing or dropping a correction goes through `begin`, which resets write, step and
 * form together. The guard stands before the steps that would discard changes. After a save the
 * modal stays open with a fresh report.
 */
import { CalendarClock, Camera, NotebookPen } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { formatTenantTime, toTenantDateTimeLocal } from '@/core/time'
import { HubinPklHeaderInfo } from '@/internship/HubinPklHeaderInfo'
import { KunjunganStepIndicator } from '@/internship/KunjunganStepIndicator'
import type { Penempatan, PklVisit } from '@/internship/placements/rules'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'

import { KunjunganHistoryList } from './KunjunganHistoryList'
import { cycleTitle } from './printRows'
import { useVisitPolicy } from './queries'
import { cycleOf, stageOf, toVisitBody, visitKey, visitRefusal, type VisitDraft } from './rules'
import { stageNamed } from './stages'
import { useVisitDeletion } from './useVisitDeletion'
import { EvidenceStep, NotesStep, StageStep, StepButtons, useVisitForm } from './visitForm'
import { useSaveVisit } from './writes'

/**
 * The ids match `step`, and the last one must agree with `last` on the step buttons.
 */
const KUNJUNGAN_EDITOR_STEPS = [
  { id: 1, label: 'Tahap & Waktu', icon: CalendarClock },
  { id: 2, label: 'Catatan', icon: NotebookPen },
  { id: 3, label: 'Dokumentasi', icon: Camera },
]

type Props = {
  selectedPkl: Penempatan
  /** The visit that it opens on, for correction. */
  visitId?: string
  /**
   * Without it the history list shows no print button.
   */
  onPrintMonitoring?: (placement: Penempatan) => void
  onClose: () => void
}

/**
 * Turns a stored visit into form values, where missing texts and coordinates become empty strings.
 * A coordinate of 0 survives as '0', since `??` replaces only null and undefined. A date that
 * can't be formatted becomes '' and has to be entered again. Without `jurnal_verified` the journal
 * counts as checked; only an explicit false unticks it. `place` goes to `stageOf` along with the
 * visit.
 */
const draftOf = (visit: PklVisit, place: number): VisitDraft => ({
  tahap: stageNamed(stageOf(visit, place)).id,
  tanggal: visit.tanggal && formatTenantTime(visit.tanggal) ? toTenantDateTimeLocal(visit.tanggal) : '',
  catatan: visit.catatan ?? '',
  catatan_dudi: visit.catatan_dudi ?? '',
  foto_url: visit.foto_url ?? '',
  latitude: String(visit.latitude ?? ''),
  longitude: String(visit.longitude ?? ''),
  jurnal_verified: visit.jurnal_verified !== false,
})

/** Records, corrects and deletes the visits of one placement. */
export default function HubinPklKunjunganModal({ selectedPkl, visitId, onPrintMonitoring, onClose }: Props) {
  const { id: placementId, kunjungan_json: visits, Siswa, Mitra, Pembimbing } = selectedPkl
  const { policy } = useVisitPolicy(selectedPkl.tahun_pelajaran_id)
  // Undefined stands for a new report. `visitId` sets only the starting value; after that `begin`
  // is in charge.
  const [editedId, setEditedId] = useState(visitId)
  const [step, setStep] = useState(1)
  // Keys are matched with the index because a visit may have no id. No match gives -1, and
  // `visits[-1]` is undefined, so `edited` is then undefined and the form is one for a new visit.
  const place = visits.findIndex((visit, index) => visitKey(visit, index) === editedId)
  const edited = visits[place]
  const form = useVisitForm((day) => cycleOf([selectedPkl], day), edited && draftOf(edited, place))
  const save = useSaveVisit()
  const deletion = useVisitDeletion()
  const guard = useDiscardGuard(form.isChanged, save.isPending)
  // A visit from before the rule can be corrected without a photo.
  const requirePhoto = policy.visitRequirePhoto && (!edited || !!edited.foto_url)

  // Without an id it opens a blank report, with one the correction of that visit. It discards
  // whatever is in the form, so callers with possible changes pass it through `guard`.
  function begin(id?: string) {
    save.reset() // one that ends later leaves this report alone
    setEditedId(id)
    setStep(1)
    form.reset()
  }

  // Checks against `requirePhoto` as relaxed above, not against the bare policy.
  function submit() {
    const refusal = visitRefusal(form.draft, requirePhoto)
    if (refusal) return void toast.error(refusal)
    form.hold(form.draft.tahap)
    // Testing `edited` keeps back an `editedId` that matches no visit any more; the id is then
    // undefined, as for a new report.
    save.mutate({ placementId, id: edited && editedId, visit: toVisitBody(form.draft) }, { onSuccess: () => begin() })
  }

  // Cancelling a correction returns to the blank report, while cancelling a new report closes the
  // modal; both ask the guard first.
  return (
    <Modal size="5xl" title="Kunjungan Supervisi PKL" onClose={() => guard(onClose)}>
      <HubinPklHeaderInfo
        siswaName={Siswa?.nama_siswa}
        mitraName={Mitra?.nama}
        pembimbingName={Pembimbing?.nama_guru}
        totalKunjungan={visits.length}
      />
      <div className="mt-4 grid grid-cols-1 items-start gap-6 md:grid-cols-2">
        <section aria-label="Laporan kunjungan" className="grid grid-cols-1 gap-3">
          <h3 className="font-semibold">{edited ? `Perbaiki Log #${place + 1}` : 'Laporan Kunjungan Baru'}</h3>
          <KunjunganStepIndicator steps={KUNJUNGAN_EDITOR_STEPS} currentStep={step} />
          {step === 1 && <StageStep form={form} compact />}
          {step === 2 && <NotesStep form={form} />}
          {step === 3 && <EvidenceStep form={form} requirePhoto={requirePhoto} />}
          <ModalFooter className="mt-0 mb-0 md:mx-0 md:px-0">
            <StepButtons
              step={step}
              last={3}
              onStep={setStep}
              onCancel={() => guard(edited ? () => begin() : onClose)}
              onSave={submit}
              isSaving={save.isPending}
              isHeld={form.isUploading}
            />
          </ModalFooter>
        </section>
        <KunjunganHistoryList
          kunjunganList={visits}
          editedIndex={place}
          getCycleLabel={(index) => cycleTitle(visits, index, policy.visitCycleMode)}
          requireJournal={policy.visitRequireJournal}
          requirePhoto={policy.visitRequirePhoto}
          onStartEdit={(visit, index) => guard(() => begin(visitKey(visit, index)))}
          onDeleteItem={(visit, index) => {
            const run = () => deletion.run({ placementId, id: visitKey(visit, index) })
            // A new report isn't tied to any visit in the list, so its draft can stay as it is
            // during the deletion.
            if (!edited) return run()
            // Visits without ids move up, and the correction would land on another one.
            guard(() => {
              // For example, while the visit at index 1 of three is corrected, deleting index 0
              // puts the former third one at index 1. The correction therefore ends before the
              // deletion starts.
              begin()
              run()
            })
          }}
          onPrintMonitoring={onPrintMonitoring && (() => onPrintMonitoring(selectedPkl))}
        />
      </div>
    </Modal>
  )
}
