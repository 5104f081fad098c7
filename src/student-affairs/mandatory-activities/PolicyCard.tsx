/*
 * Shows one attendance rule and lets it be edited in place: two switches and, on the selected
 * card, the positions that must attend. Controls change only the draft that `useSharedEdits` keeps
 * beside the stored rule. On saving, the rule is read again, so that the edits go on top of what
 * others have stored meanwhile. The buttons to save and discard appear once something has changed.
 */
import clsx from 'clsx'
import { useId } from 'react'

import { readAnew } from '@/core/cache'
import { getDayShortLabel } from '@/core/dates'
import { daysOf, timesOf, timeText } from '@/schedule/activities/rules'
import { jadwalQueries, useJadwalKegiatan } from '@/schedule/queries'
import type { JadwalKegiatanPolicy } from '@/schedule/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Chip, toggled } from '@/ui/controls/Chip'
import { Switch } from '@/ui/controls/Switch'
import { Badge } from '@/ui/feedback/Badge'
import { useSharedEdits } from '@/ui/form/useSharedEdits'

import { openRule, positionSets, tickedIn, ticksOf, type Position } from './rules'
import { useSavePolicy } from './writes'

type Props = {
  rule: JadwalKegiatanPolicy
  /**
   * Also needed on cards that are not selected, to turn the ticked ids into names.
   */
  positions: Position[]
  /** Only the selected rule offers all positions: they are some thirty. */
  isSelected: boolean
  /**
   * Disables the switches and hides both the position chips and the button that selects the card.
   */
  readOnly: boolean
  onSelect: () => void
}

/**
 * The first entry of each pair is a field of the edited rule, used to read its value, to change it
 * and to build the switch's id.
 */
const switches = [
  ['wajib_tap_terminal_guru', 'Guru wajib tap di terminal kegiatan'],
  ['wajib_guru_beririsan', 'Guru mapel yang jam KBM-nya beririsan wajib hadir'],
] as const

/**
 * Reads the summary anew instead of taking the cached one, which may lack a colleague's latest
 * change. Gives undefined when the rule is no longer in it.
 */
const readRule = async (id: string) =>
  (await readAnew(jadwalQueries.policySummary()))?.policies.find((rule) => rule.id === id)

export function PolicyCard({ rule, positions, isSelected, readOnly, onSelect }: Props) {
  // Prefixes the ids in the markup, so that the labels of several cards on one page do not point
  // at each other's switches.
  const id = useId()
  // The draft is reported as stored only in this write's `onSuccess`, so a failed save leaves the
  // edits on the card.
  const write = useSavePolicy()
  // When the rule cannot be found again, the one this card was given stands in for it.
  const { value, isChanged, isSaving, change, discard, save } = useSharedEdits(rule, (now) => openRule(now ?? rule), {
    readAgain: () => readRule(rule.id),
    isPending: write.isPending,
  })
  // One text for each scheduled activity of the rule, its days before its times, as in `Rab 10.00
  // – 10.15`. An activity missing from the schedule's list is left out, so the line is empty until
  // that list has loaded.
  const times = useJadwalKegiatan()
    .pembiasaanList.filter((record) => rule.jadwal_kegiatan_ids.includes(record.id))
    .map(
      (record) =>
        `${daysOf(record)
          .map((day) => getDayShortLabel(day))
          .join(', ')} ${timeText(timesOf(record))}`,
    )
  const chosen = tickedIn(value.positions)
  // Filtering `positions` keeps their sorted order, whatever the order of ticking. A ticked id
  // without a known position is missing from this text, but it stays ticked.
  const names = positions.filter((position) => chosen.includes(position.id)).map(({ name }) => name)
  // Takes the complete selection, not just the difference. A chip passes the current ids with its
  // own toggled. A preset passes only the positions whose upper-cased code is in its set, so it
  // replaces earlier ticks, and Kosongkan, with no codes, clears them.
  const choose = (ids: string[]) => change({ positions: ticksOf(ids) })
  return (
    <section aria-labelledby={id} className={clsx('card p-4', isSelected && !readOnly && 'border-work-line')}>
      <h3 className="flex flex-wrap items-center gap-2 font-semibold">
        <span id={id}>{rule.nama}</span>
        {isChanged && <Badge variant="warning">Belum disimpan</Badge>}
      </h3>
      <p className="text-sm text-muted">{times.join(' • ')}</p>
      <fieldset disabled={isSaving} className="mt-3 grid min-w-0 gap-3">
        {switches.map(([name, label]) => (
          <div key={name} className="flex items-center gap-3">
            <Switch
              id={id + name}
              checked={value[name]}
              disabled={readOnly}
              onCheckedChange={(isOn) => change({ [name]: isOn })}
            />
            <label htmlFor={id + name}>{label}</label>
          </div>
        ))}
        {isSelected && !readOnly ? (
          <>
            <div className="flex flex-wrap items-center gap-x-1">
              <span className="grow text-sm font-medium">Jabatan yang wajib hadir</span>
              {Object.entries({ ...positionSets, Kosongkan: [] as string[] }).map(([name, codes]) => (
                <AppButton
                  key={name}
                  variant="ghost"
                  size="xs"
                  onClick={() =>
                    choose(positions.filter(({ code }) => codes.includes(code.toUpperCase())).map((one) => one.id))
                  }
                >
                  {name}
                </AppButton>
              ))}
            </div>
            <div className="flex flex-wrap gap-1.5">
              {positions.map((position) => (
                <Chip
                  key={position.id}
                  isOn={chosen.includes(position.id)}
                  onClick={() => choose(toggled(chosen, position.id))}
                >
                  {position.name}
                </Chip>
              ))}
            </div>
          </>
        ) : (
          <div className="flex items-center gap-2 text-sm">
            <p className="grow">Jabatan yang wajib hadir: {names.join(', ') || '-'}</p>
            {!readOnly && (
              <AppButton variant="outline" size="sm" onClick={onSelect}>
                Pilih Jabatan
              </AppButton>
            )}
          </div>
        )}
        {isChanged && (
          <div className="flex justify-end gap-2">
            <AppButton variant="ghost" onClick={discard}>
              Buang perubahan
            </AppButton>
            <AppButton
              isLoading={isSaving}
              onClick={() =>
                void save((edited, stored) => write.mutate({ rule, edited }, { onSuccess: () => stored() }))
              }
            >
              Simpan Aturan
            </AppButton>
          </div>
        )}
      </fieldset>
    </section>
  )
}
