/*
 * Lets the operator choose what a comparison looks at, by preset or by single flags. The dialog
 * keeps no state of its own: every choice goes straight to the caller, who must pass the new value
 * back for it to show.
 */
import { useJenjang } from '@/academic/state'
import { Checkbox } from '@/ui/controls/Checkbox'
import { Select } from '@/ui/controls/Select'
import { Modal } from '@/ui/dialog/Modal'

import { COMPARE_FLAGS, compareFlags, presetsFor, type ComparePreset } from './rules'

type Props = { compared: ComparePreset; onChange: (compared: ComparePreset) => void; onClose: () => void }

/** What is compared: a preset, or the operator's own flags. */
export default function CompareDialog({ compared, onChange, onClose }: Props) {
  // A changed flag sends on a value without id, description or scenario, so the select falls back
  // to its placeholder and the explanation disappears.
  const { id, description, scenario, options } = compared
  // The presets depend on the school's grades, so a chosen id is looked up in this list and not in
  // a fixed one.
  const presets = presetsFor(useJenjang().tingkatList)
  return (
    <Modal size="lg" title="Yang Dibandingkan" onClose={onClose}>
      <div className="grid gap-3">
        <Select
          aria-label="Preset perbandingan"
          placeholder="Pilihan sendiri"
          options={presets.map(({ id: value, name, badge }) => ({ value, label: `${badge}: ${name}` }))}
          value={id}
          onChange={(chosen) => onChange(presets.find((preset) => preset.id === chosen) ?? compared)}
        />
        {description && (
          <p className="text-sm text-muted">
            {description} {scenario}
          </p>
        )}
        <div className="grid gap-2 sm:grid-cols-2">
          {COMPARE_FLAGS.map((flag) => (
            <Checkbox
              key={flag}
              label={compareFlags[flag][1]}
              checked={options[flag]}
              onCheckedChange={(isOn) => onChange({ name: 'Pilihan sendiri', options: { ...options, [flag]: isOn } })}
            />
          ))}
        </div>
      </div>
    </Modal>
  )
}
