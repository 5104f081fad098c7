/*
 * Draws one subject in the bulk plotting dialog, as a selectable card in a group step or as a line
 * in the summary. Neither keeps state: both receive the selection and report a whole new one
 * through `onChange`, where no argument means deselect. They share the `Hours` input, but treat a
 * cleared field differently.
 */
import clsx from 'clsx'
import { X } from 'lucide-react'

import { IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { openOnTap } from '@/ui/data/tap'
import { Badge } from '@/ui/feedback/Badge'

import { codeOf, nameOf } from './keywords'
import { weeksOf, type Plotting, type Selection } from './plotting'
import type { Subject } from './subjects'

type Props = { plotting: Plotting; subject: Subject; onChange: (selection?: Selection) => void }

const notInStandard =
  'Mapel ini tidak diatur dalam standar nasional Kemendikbud untuk kelas ini, sehingga tidak termasuk dalam Auto-Plot. Anda tetap dapat memilihnya secara manual.'

export function SubjectCard({
  plotting,
  subject,
  kelompok,
  selection,
  onChange,
}: Props & { kelompok: string; selection?: Selection }) {
  // Selecting starts from the default hours and the card's group. Deselecting discards typed
  // hours, so choosing the subject again starts from the default.
  const toggle = () => onChange(selection ? undefined : { jp_per_minggu: plotting.defaultJp(subject), kelompok })
  return (
    <li
      {...openOnTap(toggle)}
      className={clsx(
        'flex min-h-16 cursor-pointer items-center gap-2 rounded-md border px-3 py-2',
        selection && 'border-work-line bg-work-soft',
      )}
    >
      <Checkbox aria-label={nameOf(subject)} checked={!!selection} onCheckedChange={toggle} />
      <span className="min-w-0 grow text-base font-medium">{nameOf(subject)}</span>
      {!plotting.isCovered(subject, plotting.groupOf(subject)) && (
        <button type="button" title={notInStandard} aria-label={notInStandard} className="cursor-help">
          ⚠️
        </button>
      )}
      {selection ? (
        <Hours
          subject={subject}
          value={selection.jp_per_minggu}
          onChange={(jp_per_minggu) => onChange({ ...selection, jp_per_minggu })}
        />
      ) : (
        <span className="shrink-0 text-sm text-muted">Belum di-plot</span>
      )}
    </li>
  )
}

/**
 * Hours are raised to at least 1 as they are typed, so clearing the field here gives 1, whereas a
 * card keeps 0 until the submit check refuses it. The upper limit is left to that check. The
 * yearly figure is the weekly hours times the weeks of the grade: 4 JP over 36 weeks would show
 * 144. Only subjects covered by the standard for the selected group are compared with it.
 */
export function SummaryRow({ plotting, subject, selection, onChange }: Props & { selection: Selection }) {
  const { jp_per_minggu: jp, kelompok } = selection
  const weeks = weeksOf(plotting.tingkat)
  return (
    <li className="flex flex-wrap items-center gap-x-3 gap-y-1 py-2">
      <div className="grow basis-60">
        <p className="font-medium">{nameOf(subject)}</p>
        <p className="text-sm text-muted">
          {codeOf(subject)} · {kelompok.replace('MATA PELAJARAN ', '')} · {jp * weeks} JP / Tahun ({weeks} Minggu)
        </p>
      </div>
      {plotting.isCovered(subject, kelompok) ? (
        <AgainstStandard jp={jp} standard={plotting.defaultJp(subject)} />
      ) : (
        <Badge title="Tidak diatur dalam standar nasional kelas ini">Otonomi Sekolah</Badge>
      )}
      <Hours
        subject={subject}
        title="Klik untuk mengubah alokasi JP"
        value={jp}
        onChange={(typed) => onChange({ kelompok, jp_per_minggu: Math.max(1, typed) })}
      />
      <IconButton small label={`Batalkan ${nameOf(subject)}`} icon={X} onClick={() => onChange()} />
    </li>
  )
}

/**
 * With a standard of 4, an entry of 4 is marked as matching, 3 warns "Harusnya 4 JP", and 6 shows
 * "Otonomi +2 JP". A deviation is only pointed out and does not block saving.
 */
function AgainstStandard({ jp, standard }: { jp: number; standard: number }) {
  if (jp === standard) return <Badge variant="success">✓ Sesuai Standar</Badge>
  return (
    <Badge variant={jp < standard ? 'warning' : 'info'} title={`Standar kementerian: ${standard} JP`}>
      {jp < standard ? `⚠ Harusnya ${standard} JP` : `Otonomi +${jp - standard} JP`}
    </Badge>
  )
}

type HoursProps = { subject: Subject; title?: string; value: number; onChange: (jp: number) => void }

/**
 * A value of 0 is shown as an empty field, and an emptied field reports 0, since `Number('')` is
 * 0. This lets the user clear a card's number before typing another. `min` and `max` do not
 * restrict what is reported.
 */
const Hours = ({ subject, title, value, onChange }: HoursProps) => (
  <span className="flex w-24 shrink-0 items-center gap-1.5 text-sm text-muted">
    <AppInput
      type="number"
      min={1}
      max={100}
      title={title}
      aria-label={`JP ${nameOf(subject)}`}
      value={value || ''}
      isReplaced
      onChange={({ target }) => onChange(Number(target.value))}
    />
    JP
  </span>
)
