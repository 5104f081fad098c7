import clsx from 'clsx'
import { useId } from 'react'

import { getDayShortLabel } from '@/core/dates'
import { daysOf, timesOf, timeText } from '@/schedule/activities/rules'
import { useJadwalKegiatan } from '@/schedule/queries'
import type { JadwalKegiatanPolicy } from '@/schedule/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Chip, toggled } from '@/ui/controls/Chip'
import { Switch } from '@/ui/controls/Switch'
import { Badge } from '@/ui/feedback/Badge'

import { positionSets, type PolicyEdit, type Position } from './rules'

type Props = {
  /** With what has been changed. */
  rule: JadwalKegiatanPolicy
  positions: Position[]
  /** Only the selected rule offers all positions: they are some thirty. */
  isSelected: boolean
  isChanged: boolean
  isSaving: boolean
  onSelect: () => void
  onChange: false | ((change: PolicyEdit) => void)
  onDiscard: () => void
  onSave: () => void
}

const switches = [
  ['wajib_tap_terminal_guru', 'Guru wajib tap di terminal kegiatan'],
  ['wajib_guru_beririsan', 'Guru mapel yang jam KBM-nya beririsan wajib hadir'],
] as const

export function PolicyCard({ rule, positions, isSelected, isChanged, isSaving, onChange, ...on }: Props) {
  const id = useId()
  const times = useJadwalKegiatan()
    .pembiasaanList.filter((record) => rule.jadwal_kegiatan_ids.includes(record.id))
    .map(
      (record) =>
        `${daysOf(record)
          .map((day) => getDayShortLabel(day))
          .join(', ')} ${timeText(timesOf(record))}`,
    )
  const chosen = rule.wajib_position_ids
  const names = positions.filter((position) => chosen.includes(position.id)).map(({ name }) => name)
  const choose = (wajib_position_ids: string[]) => onChange && onChange({ wajib_position_ids })
  return (
    <section aria-labelledby={id} className={clsx('card p-4', isSelected && onChange && 'border-work-line')}>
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
              checked={rule[name]}
              disabled={!onChange}
              onCheckedChange={(isOn) => onChange && onChange({ [name]: isOn })}
            />
            <label htmlFor={id + name}>{label}</label>
          </div>
        ))}
        {isSelected && onChange ? (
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
            {onChange && (
              <AppButton variant="outline" size="sm" onClick={on.onSelect}>
                Pilih Jabatan
              </AppButton>
            )}
          </div>
        )}
        {isChanged && (
          <div className="flex justify-end gap-2">
            <AppButton variant="ghost" onClick={on.onDiscard}>
              Buang perubahan
            </AppButton>
            <AppButton isLoading={isSaving} onClick={on.onSave}>
              Simpan Aturan
            </AppButton>
          </div>
        )}
      </fieldset>
    </section>
  )
}
