/*
 * Records one visit for several interns of a partner in four steps: who was met, stage and time,
 * notes, and evidence. The selection and the notes per intern live in the modal, while the shared
 * draft lives in `useVisitForm`, which works out the cycle from the interns selected. Changing the
 * selection therefore also releases the stage held in the form. Saving checks the draft first,
 * then sends it once with all placement ids, and closes the modal on success.
 */
import clsx from 'clsx'
import { CalendarClock, Camera, NotebookPen, Users } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { useWrite } from '@/core/cache'
import { hubinApi } from '@/internship/api'
import { KunjunganStepIndicator } from '@/internship/KunjunganStepIndicator'
import { SettingsGroup } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { toggled } from '@/ui/controls/Chip'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'

import { useVisitPolicy } from './queries'
import {
  atSameStage,
  jointCycleOf,
  toVisitBody,
  visitRefusal,
  type KunjunganTarget,
  type KunjunganTargetGroup,
  type VisitDraft,
} from './rules'
import { EvidenceStep, NotesStep, StageStep, StepButtons, useVisitForm } from './visitForm'

/**
 * The ids count from 1 like `step`, and the last one must agree with `last` on the step buttons
 * and with the `step ===` branches in the modal.
 */
const KUNJUNGAN_KOLEKTIF_STEPS = [
  { id: 1, label: 'Pilih Siswa', icon: Users },
  { id: 2, label: 'Tahap & Waktu', icon: CalendarClock },
  { id: 3, label: 'Catatan', icon: NotebookPen },
  { id: 4, label: 'Dokumentasi', icon: Camera },
]

/**
 * `notes` is keyed by placement id and may hold entries for interns who are no longer in
 * `pkl_ids`.
 */
type Joint = { draft: VisitDraft; pkl_ids: string[]; notes: Record<string, string> }

/**
 * Resolves to the number of interns, which the success message of `useWrite` receives as `count`.
 */
async function saveKunjunganKolektif({ draft, pkl_ids, notes }: Joint) {
  // Keeps only notes with text, of interns in this visit. With ids a and b selected and notes for
  // a ('Rajin'), b (' ') and c ('Sakit'), only the one for a is sent.
  const own = Object.entries(notes).filter(([id, note]) => pkl_ids.includes(id) && note.trim())
  // When no such note is left, `false` is spread, which adds nothing, so the body has no
  // `catatan_khusus` key at all.
  await hubinApi.addBulkKunjungan({
    pkl_ids,
    ...toVisitBody(draft),
    ...(own.length > 0 && { catatan_khusus: Object.fromEntries(own) }),
  })
  return pkl_ids.length
}

const idsOf = (targets: KunjunganTarget[]) => targets.map(({ penempatan_id }) => penempatan_id)

/** One visit for several interns of one partner. */
export default function HubinPklKunjunganKolektifModal({
  group,
  onClose,
}: {
  group: KunjunganTargetGroup
  onClose: () => void
}) {
  const { siswaList } = group
  // One policy serves the whole group, taken from the school year of its first intern; an empty
  // group passes undefined.
  const { policy } = useVisitPolicy(siswaList[0]?.rawPkl.tahun_pelajaran_id)
  const [step, setStep] = useState(1)
  // Computed once, on opening: a later change of the list doesn't alter what the user has ticked.
  const [selectedIds, select] = useState(() => idsOf(atSameStage(siswaList)))
  // Notes stay when an intern is unticked, so they are back if the intern is ticked again;
  // `saveKunjunganKolektif` leaves out those of the unticked.
  const [notes, setNotes] = useState<Record<string, string>>({})
  // The selection as records, in the order of the list rather than of the clicks. An id that is no
  // longer in the list drops out here, and saving uses `met`, not `selectedIds`.
  const met = siswaList.filter(({ penempatan_id }) => selectedIds.includes(penempatan_id))
  const placements = met.map(({ rawPkl }) => rawPkl)
  // Worked out anew on each render, so the warning and the blocked button follow the ticks at
  // once.
  const { isMixed } = jointCycleOf(placements)
  const form = useVisitForm((day) => jointCycleOf(placements, day).cycle)
  const save = useWrite(saveKunjunganKolektif, ['penempatan-pkl'], {
    done: (count) => `Kunjungan kolektif dicatat untuk ${count} siswa!`,
    failed: 'Gagal menyimpan kunjungan kolektif',
  })
  // A note that was typed and then cleared still counts as a change, because its key stays in
  // `notes`.
  const guard = useDiscardGuard(form.isChanged || Object.keys(notes).length > 0, save.isPending)

  // A refusal is shown as a toast and nothing is sent, so the modal stays open with the draft
  // intact. It also stays open when the write fails, as only success calls `onClose`.
  function submit() {
    const refusal = visitRefusal(form.draft, policy.visitRequirePhoto)
    if (refusal) return void toast.error(refusal)
    form.hold(form.draft.tahap)
    save.mutate({ draft: form.draft, pkl_ids: idsOf(met), notes }, { onSuccess: onClose })
  }

  // Every change of the selection must go through here. Calling `select` alone would leave a stage
  // held in the form that was meant for other interns.
  function choose(ids: string[]) {
    select(ids)
    form.hold(undefined)
  }

  // The button is held while nobody is selected, while a photo uploads, and on step 1 for a mixed
  // selection. The mixed check is enough on step 1, as the selection can't change on later steps.
  return (
    <Modal size="3xl" title="Kunjungan Kolektif" description={group.nama_mitra} onClose={() => guard(onClose)}>
      <div className="grid grid-cols-1 gap-4">
        <KunjunganStepIndicator steps={KUNJUNGAN_KOLEKTIF_STEPS} currentStep={step} />
        {step === 1 && (
          <>
            <KolektifStudentPicker
              siswaList={siswaList}
              selectedIds={selectedIds}
              onToggleSelectAll={() => choose(met.length === siswaList.length ? [] : idsOf(siswaList))}
              onToggleStudent={(id) => choose(toggled(selectedIds, id))}
            />
            {isMixed && (
              <AppAlert variant="warning">
                Sebagian siswa ini belum diantar, yang lain sudah. Catat pengantarannya dalam kunjungan tersendiri.
              </AppAlert>
            )}
          </>
        )}
        {step === 2 && <StageStep form={form} />}
        {step === 3 && (
          <>
            <NotesStep form={form} />
            <SettingsGroup title="Catatan khusus per siswa">
              {met.map(({ penempatan_id: id, nama_siswa }) => (
                <AppInput
                  key={id}
                  label={nama_siswa}
                  value={notes[id] ?? ''}
                  onChange={({ target }) => setNotes({ ...notes, [id]: target.value })}
                />
              ))}
            </SettingsGroup>
          </>
        )}
        {step === 4 && <EvidenceStep form={form} requirePhoto={policy.visitRequirePhoto} />}
      </div>
      <ModalFooter>
        <StepButtons
          step={step}
          last={4}
          onStep={setStep}
          onCancel={() => guard(onClose)}
          onSave={submit}
          isSaving={save.isPending}
          isHeld={!met.length || (step === 1 && isMixed) || form.isUploading}
        />
      </ModalFooter>
    </Modal>
  )
}

/**
 * The picker keeps no state: it reports clicks, and the modal decides what they do to the
 * selection.
 */
type PickerProps = {
  siswaList: KunjunganTarget[]
  selectedIds: string[]
  onToggleSelectAll: () => void
  onToggleStudent: (penempatanId: string) => void
}

/**
 * The one button both selects and clears: it clears only when everyone is ticked, so with 3 of 5
 * ticked it selects all 5.
 */
const KolektifStudentPicker = ({ siswaList, selectedIds, onToggleSelectAll, onToggleStudent }: PickerProps) => (
  <div className="grid grid-cols-1 gap-2">
    <div className="flex flex-wrap items-center justify-between">
      <h3 className="text-sm font-medium">
        Pilih Siswa yang Ditemui ({selectedIds.length} dari {siswaList.length} Terpilih)
      </h3>
      <AppButton variant="ghost" size="sm" className="text-work-ink" onClick={onToggleSelectAll}>
        {selectedIds.length === siswaList.length ? 'Batal Pilih Semua' : 'Pilih Semua Siswa'}
      </AppButton>
    </div>
    <div className="grid max-h-48 grid-cols-1 gap-2 overflow-y-auto sm:grid-cols-2 md:grid-cols-3">
      {siswaList.map(({ penempatan_id: id, nama_siswa, kelas, nis, visitsCount }) => (
        <label
          key={id}
          className={clsx(
            'flex cursor-pointer items-center gap-2 rounded-md border p-2 text-sm',
            selectedIds.includes(id) ? 'border-indigo-solid bg-indigo-soft' : 'opacity-70',
          )}
        >
          <input
            type="checkbox"
            className="size-4 accent-indigo-solid"
            checked={selectedIds.includes(id)}
            onChange={() => onToggleStudent(id)}
          />
          <span className="w-0 grow *:block *:truncate">
            <b>{nama_siswa}</b>
            <span className="text-xs text-muted">
              {kelas} • NIS: {nis}
            </span>
          </span>
          <Badge>{visitsCount}x</Badge>
        </label>
      ))}
    </div>
  </div>
)
