/*
 * Lets a school tick preset subjects in one or two steps and applies them in a single request. The
 * ticks live in `usePresetChoice`, held here above both steps, so they survive moving back and
 * forth. Leaving goes through the discard guard, and a successful request closes the dialog
 * directly.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'

import type { MapelPreset } from '@/academic/presets/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { Reading } from '@/ui/feedback/Feedback'

import { MajorPresets } from './MajorPresets'
import { PresetRows } from './PresetRows'
import { isGeneral } from './presetRules'
import { usePresetChoice, type PresetChoice } from './usePresetChoice'
import { useApplyPresets } from './writes'

/** A dialog of its own: takes over many of the platform's subjects at once. */
export default function MapelPresetWizard({ onClose }: { onClose: () => void }) {
  const choice = usePresetChoice()
  const apply = useApplyPresets()
  // Wraps the closing calls: it is told whether ticks have changed and whether a request is
  // running.
  const guard = useDiscardGuard(choice.isChanged, apply.isPending)
  const [step, go] = useState(1)
  const { unread, national, majors, chosen } = choice
  // A school without majors to offer gets one step, and the first screen then already carries the
  // apply button.
  const steps = majors.length ? 2 : 1

  // With nothing ticked no request is sent; the user gets a message and the dialog stays open.
  const save = () =>
    chosen.length
      ? apply.mutate(chosen, { onSuccess: onClose })
      : toast.error('Silakan pilih minimal satu mata pelajaran')
  // The two lists of step 1 split `national` by `isGeneral` and its negation, so each preset
  // stands in exactly one. In the button `chosen.length || ''` leaves the number out instead of
  // showing 0.
  return (
    <Modal
      title="Preset Kurikulum"
      description={
        steps > 1 ? `Langkah ${step} dari ${steps}: ${step === 1 ? 'Mapel Nasional' : 'Mapel Kejuruan'}` : undefined
      }
      size="4xl"
      disableClose={apply.isPending}
      onClose={() => guard(onClose)}
    >
      {unread ? (
        <Reading query={unread} name="Preset mata pelajaran" />
      ) : step === 1 ? (
        <div className="grid gap-5">
          <PresetList title="Mata Pelajaran Umum" presets={national.filter(isGeneral)} choice={choice} />
          <PresetList
            title="Mata Pelajaran Lainnya"
            presets={national.filter((preset) => !isGeneral(preset))}
            choice={choice}
            note={({ category }) => `(${category})`}
          />
        </div>
      ) : (
        <MajorPresets choice={choice} />
      )}
      <ModalFooter>
        <AppButton variant="outline" disabled={apply.isPending} onClick={() => (step === 1 ? guard(onClose) : go(1))}>
          {step === 1 ? 'Batal' : 'Kembali'}
        </AppButton>
        {step < steps ? (
          <AppButton disabled={!!unread} onClick={() => go(2)}>
            Lanjut ke Mapel Kejuruan
          </AppButton>
        ) : (
          <AppButton disabled={!!unread || choice.isGrowing} isLoading={apply.isPending} onClick={save}>
            Terapkan {chosen.length || ''} Mapel
          </AppButton>
        )}
      </ModalFooter>
    </Modal>
  )
}

type ListProps = {
  title: string
  presets: MapelPreset[]
  choice: PresetChoice
  note?: (preset: MapelPreset) => string
}

/**
 * `rows` carries `choice` and `note` on to the rows unchanged. An empty list yields `false`, which
 * React does not draw, so no heading stands alone.
 */
const PresetList = ({ title, presets, ...rows }: ListProps) =>
  presets.length > 0 && (
    <section>
      <h3 className="border-b pb-2 text-xs font-bold tracking-wide text-muted uppercase">{title}</h3>
      <PresetRows presets={presets} {...rows} />
    </section>
  )
