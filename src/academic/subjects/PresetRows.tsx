/*
 * Draws presets as checkboxes, reading and changing the ticks only through the `choice` it is
 * given. It keeps no state itself, so several lists can share one choice.
 */
import clsx from 'clsx'

import type { MapelPreset } from '@/academic/presets/rules'
import { Checkbox } from '@/ui/controls/Checkbox'
import { Badge } from '@/ui/feedback/Badge'

import type { PresetChoice } from './usePresetChoice'

type Props = {
  presets: MapelPreset[]
  choice: PresetChoice
  /** Stands behind the code. */
  note?: (preset: MapelPreset) => string
  /** Marks a row that the school does not have yet. */
  tag?: (preset: MapelPreset) => string
}

/** Subjects to tick. What the school has already cannot be changed. */
export const PresetRows = ({ presets, choice, note, tag }: Props) => (
  <ul className="grid gap-x-6 sm:grid-cols-2">
    {presets.map((preset) => {
      // Being present outranks the tick: such a row is shown checked and disabled even if `choice`
      // does not hold it as ticked.
      const isPresent = choice.isPresent(preset)
      // A present row shows 'SUDAH ADA' and its `tag` is not asked for; without a `tag` function
      // other rows have no badge.
      const badge = isPresent ? 'SUDAH ADA' : tag?.(preset)
      return (
        <li
          key={preset.id}
          className={clsx('flex items-center justify-between gap-2 py-0.5', isPresent && 'opacity-60')}
        >
          <Checkbox
            checked={isPresent || choice.isTicked(preset)}
            disabled={isPresent}
            onCheckedChange={(isOn) => choice.tick([preset], isOn)}
            label={
              <>
                {preset.nama_mapel}{' '}
                <span className="text-sm text-muted">
                  {preset.kode_mapel} {note?.(preset)}
                </span>
              </>
            }
          />
          {badge && <Badge>{badge}</Badge>}
        </li>
      )
    })}
  </ul>
)
