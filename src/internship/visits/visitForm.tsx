// The steps that a single and a joint visit share.
import { useMutation } from '@tanstack/react-query'
import { LocateFixed } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { errorText } from '@/core/request'
import { getTimezoneLabel } from '@/core/time'
import { findPosition } from '@/internship/attendance/api'
import { HubinGoogleDriveUploader } from '@/internship/HubinGoogleDriveUploader'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { FieldFrame } from '@/ui/controls/FieldFrame'

import { KunjunganStagePicker } from './KunjunganStagePicker'
import { nextStage, stageBar, type Cycle, type StageId, type VisitDraft } from './rules'
import { KUNJUNGAN_STAGES, stageNamed } from './stages'

type VisitForm = ReturnType<typeof useVisitForm>

/**
 * The lowest layer of a draft: a field falls back to these values only where neither the stored
 * visit nor the entries have it. An empty latitude reads as no location yet.
 */
const blank = { tanggal: '', catatan_dudi: '', foto_url: '', latitude: '', longitude: '', jurnal_verified: true }

/** What was entered, over the stored visit or over what the cycle suggests for a new one. */
export function useVisitForm(cycleOn: (day?: string) => Cycle, stored?: VisitDraft) {
  // Holds changed fields alone, so that untouched ones go on following the stored visit or the
  // proposed stage. A field set back to its old value still counts as changed.
  const [entered, enter] = useState<Partial<VisitDraft>>({})
  const [isUploading, setUploading] = useState(false)
  /** Where its answer was lost, the visit may be recorded, and the cycle go on: sent again, it is still the same. */
  const [sent, hold] = useState<StageId>()
  // The cycle is judged for the entered day: '2025-03-14T09:30' is cut to '2025-03-14'. A cleared
  // field gives '', which becomes undefined, as if no day had been entered.
  const cycle = cycleOn(entered.tanggal?.slice(0, 10) || undefined)
  // A stage that was chosen may have closed since: other interns were ticked.
  const isOpen = (stage: StageId) => !!stored || stage === sent || !stageBar(stage, cycle)
  // The chosen stage wins while it is open, then the stored one, then the one already sent, then
  // the cycle's proposal. A choice that has closed stays in the entries, so it returns if the
  // stage opens again.
  const tahap = entered.tahap && isOpen(entered.tahap) ? entered.tahap : (stored?.tahap ?? sent ?? nextStage(cycle))
  // Later spreads win: blanks, the stage's ready note, the stored visit, the entries. The resolved
  // stage comes last, or a closed choice still lying in the entries would override it.
  const draft: VisitDraft = { ...blank, catatan: stageNamed(tahap).defaultDraft, ...stored, ...entered, tahap }
  return {
    draft,
    cycle,
    isEditing: !!stored,
    isChanged: Object.keys(entered).length > 0,
    isUploading,
    setUploading,
    // Merges into the latest state, not the one last rendered, so a position or photo that arrives
    // late does not undo what was typed meanwhile.
    change: (change: Partial<VisitDraft>) => enter((old) => ({ ...old, ...change })),
    /** Before it is sent. Without a stage, the cycle proposes one again. */
    hold,
    // Both go together: a held stage left behind would be proposed for the next visit and count as
    // open there.
    reset: () => {
      enter({})
      hold(undefined)
    },
  }
}

type Props = { form: VisitForm }

export function StageStep({ form: { draft, cycle, isEditing, change }, compact }: Props & { compact?: boolean }) {
  // A note counts as somebody's own when it is not blank and differs from every ready-made text.
  // Picking another stage then leaves it alone; otherwise the new stage's text replaces it. The
  // comparison is exact, so one added word is enough to keep a note.
  const isOwnNote =
    !!draft.catatan.trim() && !KUNJUNGAN_STAGES.some(({ defaultDraft }) => defaultDraft === draft.catatan)
  return (
    <>
      <KunjunganStagePicker
        {...cycle}
        compact={compact}
        isEditing={isEditing}
        value={draft.tahap}
        onChange={(tahap, catatan) => change(isOwnNote ? { tahap } : { tahap, catatan })}
      />
      <FieldFrame
        label={`Tanggal & Waktu Kunjungan (${getTimezoneLabel()})`}
        hint="Kosongkan untuk memakai waktu sekarang."
      >
        <AppInput
          type="datetime-local"
          value={draft.tanggal}
          onChange={({ target }) => change({ tanggal: target.value })}
        />
      </FieldFrame>
    </>
  )
}

export const NotesStep = ({ form: { draft, change } }: Props) => (
  <>
    <Textarea
      label="Catatan Observasi Guru"
      required
      rows={4}
      value={draft.catatan}
      onChange={({ target }) => change({ catatan: target.value })}
    />
    <Textarea
      label="Masukan Mentor DU/DI"
      value={draft.catatan_dudi}
      onChange={({ target }) => change({ catatan_dudi: target.value })}
    />
    <Checkbox
      label="Jurnal PKL siswa telah diperiksa"
      checked={draft.jurnal_verified}
      onChange={(jurnal_verified) => change({ jurnal_verified })}
    />
  </>
)

/**
 * Here requirePhoto changes only the label. The upload reports its busy state into the form
 * through setUploading, where the form's owner can read it.
 */
export function EvidenceStep({
  form: { draft, change, setUploading },
  requirePhoto,
}: Props & { requirePhoto: boolean }) {
  const gps = useMutation({
    mutationFn: findPosition,
    // The draft keeps coordinates as text, so a latitude of 0 becomes '0' and still shows as
    // recorded. Both are set in one change, so they belong to the same reading.
    onSuccess: ({ lat, lng }) => change({ latitude: String(lat), longitude: String(lng) }),
    onError: (error) => toast.error(errorText(error)),
  })
  return (
    <>
      <HubinGoogleDriveUploader
        label={`Foto Dokumentasi${requirePhoto ? ' (Wajib)' : ''}`}
        folderName="Kunjungan_PKL"
        value={draft.foto_url}
        onChange={(foto_url) => change({ foto_url })}
        onBusyChange={setUploading}
      />
      <div className="flex flex-wrap items-center gap-x-3 gap-y-1">
        <AppButton variant="outline" isLoading={gps.isPending} onClick={() => gps.mutate()}>
          {!gps.isPending && <LocateFixed aria-hidden />} Deteksi Lokasi GPS
        </AppButton>
        <p role="status" className="text-sm text-muted">
          {draft.latitude ? `${draft.latitude}, ${draft.longitude}` : 'Lokasi belum dicatat'}
        </p>
      </div>
    </>
  )
}

type ButtonsProps = Record<'step' | 'last', number> & {
  onStep: (step: number) => void
  onCancel: () => void
  onSave: () => void
  isSaving: boolean
  isHeld: boolean
}

/**
 * Steps count from 1. With last at 3, step 1 offers Batal and Lanjut, step 2 Kembali and Lanjut,
 * step 3 Kembali and Simpan Kunjungan. Holding blocks the way forward and back but leaves
 * cancelling possible on the first step; saving blocks that too.
 */
export const StepButtons = ({ step, last, onStep, onCancel, onSave, isSaving, isHeld }: ButtonsProps) => (
  <>
    <AppButton
      variant="outline"
      disabled={isSaving || (isHeld && step > 1)}
      onClick={step > 1 ? () => onStep(step - 1) : onCancel}
    >
      {step > 1 ? 'Kembali' : 'Batal'}
    </AppButton>
    <AppButton isLoading={isSaving} disabled={isHeld} onClick={step < last ? () => onStep(step + 1) : onSave}>
      {step < last ? 'Lanjut' : 'Simpan Kunjungan'}
    </AppButton>
  </>
)
