/*
 * Shows a school's shifts with the bells of one of them, and lets an editor switch the operational
 * mode. Apart from the chosen tab, what is drawn is derived from the tenant on each render, so a
 * new mode shows as active once the tenant passed in carries it.
 */
import { Clock } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'

import { useKelasOptions } from '@/academic/classes/queries'
import type { Tenant } from '@/core/tenant'
import { lessonHoursOf, operationalMode, shiftOfClass } from '@/schedule/rules'
import { SectionCard } from '@/ui/cards/SectionCard'
import { Chip } from '@/ui/controls/Chip'
import { TabSwitcher } from '@/ui/controls/Tabs'

import { DEFAULT_LESSON_HOURS, operationalModeLabels, type OperationalMode } from './rules'
import { useChangeOperationalMode } from './writes'

/** The school's model of shifts, and their bells. Those are changed on the page of the lesson hours. */
export function LessonHoursCard({ tenant, canEdit }: { tenant: Tenant; canEdit: boolean }) {
  const stored = lessonHoursOf(tenant)
  // A school with nothing stored gets the default hours. The stored value stays at hand so that
  // the heading for a single shift can say that these aren't saved yet.
  const config = stored ?? DEFAULT_LESSON_HOURS
  const mode = operationalMode(config)
  // Clicking the mode already in force sends nothing, and the chips are locked while a change is
  // pending, so a second one can't start from this card.
  const change = useChangeOperationalMode(tenant.id)
  // Kept as an id and not as the shift itself, so the choice outlasts a new tenant record.
  const [chosen, choose] = useState<string>()
  // Before any click, or when the chosen shift is gone, the first one is shown. The list must hold
  // at least one shift, since the id and slots are read below without a check.
  const shift = config.shifts.find(({ id }) => id === chosen) ?? config.shifts[0]!
  const hasSeveral = config.shifts.length > 1
  // The classes are needed just to tell shifts apart, so a single shift doesn't enable the query.
  // Shifts are compared by identity: shiftOfClass has to return the very object in config.shifts,
  // as a copy would match no class.
  const classes = useKelasOptions({ enabled: hasSeveral }).options.filter(
    ({ value }) => shiftOfClass(config, value) === shift,
  )
  return (
    <SectionCard title="Jam Pelajaran & Shift" icon={Clock} fullWidth>
      <div role="group" aria-label="Model operasional" className="flex flex-wrap gap-2">
        {(Object.keys(operationalModeLabels) as OperationalMode[]).map((one) => (
          <Chip
            key={one}
            isOn={one === mode}
            disabled={!canEdit || change.isPending}
            onClick={() => one !== mode && change.mutate(one)}
          >
            {operationalModeLabels[one]}
          </Chip>
        ))}
      </div>
      {hasSeveral ? (
        <TabSwitcher
          className="justify-self-start"
          options={config.shifts.map(({ id, name }) => ({ id, label: name }))}
          activeTab={shift.id}
          onChange={choose}
        />
      ) : (
        <h3 className="font-semibold">
          {shift.name} {!stored && <span className="font-normal text-muted">(bawaan, belum disimpan)</span>}
        </h3>
      )}
      <ol className="grid grid-cols-2 gap-1.5 text-sm tabular-nums sm:grid-cols-4 xl:grid-cols-6">
        {shift.slots.map(({ slot, start, end }) => (
          <li key={slot} className="rounded-md bg-sunken px-2.5 py-1.5">
            <b>Jam {slot}</b> {start}–{end}
          </li>
        ))}
      </ol>
      {hasSeveral && classes.length > 0 && (
        <p className="text-sm text-muted">Kelas: {classes.map(({ label }) => label).join(', ')}</p>
      )}
      {canEdit && (
        <Link to="/kurikulum/jam-kbm" className="justify-self-start font-semibold text-work-ink hover:underline">
          Atur shift, jam, dan pembagian kelas
        </Link>
      )}
    </SectionCard>
  )
}
