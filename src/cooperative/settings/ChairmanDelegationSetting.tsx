/*
 * Lets the cooperative's chair choose which offices receive delegated powers, and which powers
 * those are. The server's answer supplies the options, the current choice and whether the user may
 * edit. The first edit starts a local draft that holds both lists, and every control replaces that
 * draft as a whole. Saving sends both lists together, and a successful save drops the draft so
 * that the server's data shows again.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { useState } from 'react'

import { SectionCard } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { Checkbox } from '@/ui/controls/Checkbox'
import { toggled } from '@/ui/controls/Chip'
import { Reading } from '@/ui/feedback/Feedback'

import { delegationQuery } from './queries'
import type { DelegationCapabilityGroup, DelegationChoice, DelegationTargetOption } from './rules'
import { useSaveDelegation } from './writes'

export default function ChairmanDelegationSetting() {
  const read = useQuery(delegationQuery())
  // Undefined means nothing has been edited, which also keeps the save button disabled. After a
  // successful save it is cleared only if it is still the very object that was sent: an edit made
  // while the request ran has put a new object here, and that one stays as unsaved work.
  const [changed, setChanged] = useState<DelegationChoice>()
  const save = useSaveDelegation()
  // Stands in while there is no data, whether the query is still loading or has failed. The hooks
  // must stay above this return, since React needs them called in the same order on each render.
  if (!read.data) return <Reading query={read} name="Delegasi wewenang" />
  const { targetOptions, groups, canEdit } = read.data
  // Once a draft exists it wins over the query, so a refetch in the background does not undo the
  // user's ticks. Each handler copies the list it does not change from here; leaving it out would
  // lose that half of the choice.
  const { targets, capabilities } = changed ?? read.data

  return (
    <SectionCard title="Delegasi Wewenang Ketua" fullWidth>
      <p className="text-sm text-muted">
        Setiap jabatan yang dipilih menerima semua wewenang yang dicentang, di samping wewenangnya sendiri.
        {!canEdit && ' Hanya ketua koperasi yang dapat mengubahnya.'}
      </p>
      <fieldset
        disabled={!canEdit}
        className="grid min-w-0 gap-4 disabled:cursor-not-allowed disabled:opacity-70 disabled:**:cursor-not-allowed"
      >
        <div className="grid gap-2 md:grid-cols-2">
          {targetOptions.map((target) => (
            <Target
              key={target.code}
              target={target}
              isChosen={targets.includes(target.code)}
              onToggle={() => setChanged({ targets: toggled(targets, target.code), capabilities })}
            />
          ))}
        </div>
        {groups.map((group) => (
          <Group
            key={group.id}
            group={group}
            chosen={capabilities}
            onChange={(codes) => setChanged({ targets, capabilities: codes })}
          />
        ))}
      </fieldset>
      {canEdit && (
        <AppButton
          className="justify-self-end"
          disabled={!changed}
          isLoading={save.isPending}
          onClick={() =>
            save.mutate(
              { targets, capabilities },
              { onSuccess: () => setChanged((now) => (now === changed ? undefined : now)) },
            )
          }
        >
          Simpan Delegasi
        </AppButton>
      )}
    </SectionCard>
  )
}

type TargetProps = { target: DelegationTargetOption; isChosen: boolean; onToggle: () => void }

/**
 * The label is tied to the checkbox by id, so a click anywhere on the card toggles it. The
 * `aria-label` keeps the spoken name to the office's name, without its code and holders.
 */
const Target = ({ target: { code, name, holders }, isChosen, onToggle }: TargetProps) => (
  <label
    htmlFor={`delegasi-${code}`}
    className={clsx('flex cursor-pointer gap-3 rounded-lg border p-3', isChosen && 'border-pick bg-pick-soft')}
  >
    <Checkbox id={`delegasi-${code}`} aria-label={name} className="mt-0.5" checked={isChosen} onChange={onToggle} />
    <span className="min-w-0">
      <b className="font-semibold">{name}</b> <span className="font-mono text-xs text-muted">{code}</span>
      <span className="block text-sm text-muted">
        {holders.length ? `Pejabat aktif: ${holders.join(', ')}` : 'Belum ada pejabat aktif ditugaskan'}
      </span>
    </span>
  </label>
)

type GroupProps = { group: DelegationCapabilityGroup; chosen: string[]; onChange: (codes: string[]) => void }

/**
 * `chosen` holds the powers of all groups, not just this one, and `onChange` must hand back the
 * full list. A group that returned only its own codes would wipe the ticks in the others.
 */
function Group({ group: { label, description, capabilities }, chosen, onChange }: GroupProps) {
  const codes = capabilities.map(({ code }) => code)
  // With codes `[a, b]` and `[a, x]` chosen, `others` is `[x]` and the count is 2 - 1 = 1.
  // Selecting all then gives `[x, a, b]`, without a second `a`; clearing a full group gives back
  // `[x]`.
  const others = chosen.filter((code) => !codes.includes(code))
  const count = chosen.length - others.length
  // The check for more than zero keeps a group without any powers from counting as fully chosen.
  const isWhole = count > 0 && count === codes.length
  return (
    <section aria-label={label} className="grid gap-3 border-t pt-3 md:grid-cols-2">
      <div className="col-span-full flex items-center justify-between gap-3">
        <div>
          <h3 className="font-semibold">
            {label} ({count}/{codes.length})
          </h3>
          <p className="text-sm text-muted">{description}</p>
        </div>
        <AppButton variant="toolbarOutline" onClick={() => onChange(isWhole ? others : [...others, ...codes])}>
          {isWhole ? 'Kosongkan' : 'Pilih Semua'}
        </AppButton>
      </div>
      {capabilities.map(({ code, label: name }) => (
        <Checkbox
          key={code}
          label={name}
          checked={chosen.includes(code)}
          onChange={() => onChange(toggled(chosen, code))}
        />
      ))}
    </section>
  )
}
