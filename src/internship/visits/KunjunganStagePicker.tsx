/*
 * Lets the user pick the stage of a visit while holding to the order delivery, monitoring, pickup.
 * The intern's cycle flags give the first unfinished stage, which selects the guidance text and
 * icon, and stageBar decides for each tile whether it is closed. Editing an existing visit lifts
 * these bars and hides the guidance.
 */
import clsx from 'clsx'
import { Check, CircleCheck, Lock } from 'lucide-react'

import { Badge } from '@/ui/feedback/Badge'

import { stageBar, type Cycle, type StageId } from './rules'
import { KUNJUNGAN_STAGES } from './stages'

/**
 * Indexed by the number of the first unfinished stage, with the last entry for a complete cycle,
 * so the order must match the flags in the picker. Each entry holds the headline, the bold lead,
 * the text before the emphasis, the emphasised words and the text after. The spaces inside the
 * strings separate those parts.
 */
const guidance = [
  [
    'Tahap 1: Pengantaran Awal',
    'Proteksi Siklus 1:',
    'Wajib selesaikan tahap ',
    'Pengantaran & Penyerahan',
    ' sebelum monitoring dapat dicatat.',
  ],
  [
    'Tahap 2: Monitoring Berkala',
    'Proteksi Siklus 2:',
    'Siswa sudah diantar. Lakukan ',
    'Monitoring Berkala',
    ' untuk evaluasi jurnal & capaian CP.',
  ],
  [
    'Tahap 3: Penjemputan Siswa',
    'Proteksi Siklus Akhir:',
    'Pengantaran & Monitoring selesai. Saatnya melakukan ',
    'Penjemputan & Penarikan Siswa',
    '.',
  ],
  [
    'Siklus Lengkap',
    'Siklus Lengkap:',
    'Seluruh tahap operasional PKL (Pengantaran, Monitoring, Penjemputan) telah selesai dilaksanakan.',
    '',
    '',
  ],
]

type PickerProps = Cycle & {
  value: StageId
  /**
   * Also passes the stage's default draft, leaving the parent to decide whether it replaces a text
   * already written.
   */
  onChange: (stage: StageId, defaultDraft: string) => void
  compact?: boolean
  isEditing?: boolean
}

export function KunjunganStagePicker({ value, onChange, compact, isEditing, ...cycle }: PickerProps) {
  // The closing false guarantees a hit, so the result runs from 0 to 3. Delivery done alone gives
  // [true, false, false, false] and 1; all three done gives 3. The first gap counts, even if a
  // later stage is done. indexOf compares strictly, so an undefined flag would be passed over as
  // if finished.
  const reached = [cycle.hasPengantaran, cycle.hasMonitoring, cycle.hasPenjemputan, false].indexOf(false)
  const [headline, lead, before, stressed, after] = guidance[reached]!
  // Index 3 has no stage to point at and takes the check icon. The first three stages must stand
  // in the same order as the flags above.
  const { icon: Sign, ink } = reached < 3 ? KUNJUNGAN_STAGES[reached]! : { icon: CircleCheck, ink: 'text-success-ink' }
  return (
    <div className="grid gap-2">
      <p className="flex flex-wrap justify-between gap-x-3 text-sm font-medium">
        Tahap Operasional Kunjungan {!isEditing && <span className="text-muted">{headline}</span>}
      </p>
      <div className={clsx('grid grid-cols-2 gap-2', !compact && 'sm:grid-cols-4')}>
        {KUNJUNGAN_STAGES.map(({ icon: Icon, ...stage }) => {
          // The reason a stage cannot be chosen, or undefined when it can. It disables the tile
          // and replaces its tooltip and description.
          const bar = isEditing ? undefined : stageBar(stage.id, cycle)
          // Tells a finished stage from a locked one by the first word of the reason, so rewording
          // stageBar's text would change the icon, badge and styling here.
          const isDone = bar?.startsWith('Selesai')
          // A barred tile is not marked as chosen even when it equals the current value.
          const isChosen = !bar && stage.id === value
          return (
            <button
              key={stage.id}
              type="button"
              disabled={!!bar}
              aria-pressed={isChosen}
              title={bar ?? stage.label}
              className={clsx(
                'grid grid-cols-1 content-start gap-1 rounded-md border p-2 text-left',
                bar
                  ? isDone
                    ? 'bg-neutral-soft opacity-70'
                    : 'border-dashed opacity-55'
                  : isChosen
                    ? stage.tile
                    : 'hover:bg-hover',
              )}
              onClick={() => onChange(stage.id, stage.defaultDraft)}
            >
              <span className="flex h-5 items-center justify-between">
                <Icon aria-hidden className={clsx('size-4', stage.ink)} />
                {bar && (
                  <Badge>
                    {isDone ? <Check aria-hidden /> : <Lock aria-hidden />} {isDone ? 'Selesai' : 'Terkunci'}
                  </Badge>
                )}
                {isChosen && <span className={clsx('size-2 rounded-full bg-current', stage.ink)} />}
              </span>
              <span className="text-sm font-semibold">{compact ? stage.shortLabel : stage.label}</span>
              <span className="truncate text-xs text-muted">{bar ?? stage.desc}</span>
            </button>
          )
        })}
      </div>
      {!isEditing && (
        <p className="flex gap-2 text-sm">
          <Sign aria-hidden className={clsx('mt-0.5 size-4 shrink-0', ink)} />
          <span>
            <b>{lead}</b> {before}
            <em>{stressed}</em>
            {after}
          </span>
        </p>
      )}
    </div>
  )
}
