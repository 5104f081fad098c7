/*
 * A folding card for choosing what is compared, with the current preset named in its summary. The
 * flags belong to the caller, while the id of the chosen preset is kept here, and a preset shows
 * as active only when both agree.
 */
import { useState } from 'react'

import { Checkbox } from '@/ui/controls/Checkbox'
import { Select } from '@/ui/controls/Select'
import { Badge } from '@/ui/feedback/Badge'

import { COMPARE_FLAGS, COMPARE_PRESETS, compareFlags, type DapodikCompareOptions } from './rules'

type Props = { options: DapodikCompareOptions; onChange: (options: DapodikCompareOptions) => void }

/** What is compared: a preset, or the operator's own flags. */
export function ComparePresets({ options, onChange }: Props) {
  // Two presets compare the same, so the options alone do not tell which was chosen.
  const [chosen, choose] = useState('full_audit')
  // Compared by identity, so the caller must hand back the very object it was given. Changing a
  // flag makes a new object, and changing it back does not restore the preset's name, though the
  // flags are equal again.
  const preset = COMPARE_PRESETS.find((one) => one.id === chosen && one.options === options)
  return (
    <details className="card px-gutter py-2.5">
      <summary className="cursor-pointer font-medium">
        Yang dibandingkan: {preset?.name ?? 'Pilihan sendiri'} {preset && <Badge>{preset.badge}</Badge>}
      </summary>
      <div className="mt-3 grid gap-3">
        <Select
          aria-label="Preset perbandingan"
          placeholder="Pilihan sendiri"
          className="max-w-md"
          options={COMPARE_PRESETS.map(({ id, name }) => ({ value: id, label: name }))}
          value={preset?.id}
          onChange={(id) => {
            // Both steps are needed: the id alone or the options alone would leave no preset that
            // fits both.
            choose(id)
            onChange(COMPARE_PRESETS.find((one) => one.id === id)?.options ?? options)
          }}
        />
        {preset && (
          <p className="text-sm text-muted">
            {preset.description} {preset.scenario}
          </p>
        )}
        <div className="flex flex-wrap gap-x-5 gap-y-2">
          {COMPARE_FLAGS.map((flag) => (
            <Checkbox
              key={flag}
              label={compareFlags[flag][1]}
              checked={options[flag]}
              onCheckedChange={(isOn) => onChange({ ...options, [flag]: isOn })}
            />
          ))}
        </div>
      </div>
    </details>
  )
}
