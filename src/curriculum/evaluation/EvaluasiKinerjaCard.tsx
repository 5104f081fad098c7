/*
 * Shows a teacher's performance evaluation in three forms: a card, a folding line for phones, and
 * the bare scores for use elsewhere. All are put together from the same private pieces, a header
 * with name and grade, a block of pillar scores, and a closing part with the recommendation and a
 * button. Nothing is calculated or stored here: scores and grade arrive in `row`, and the button
 * only calls `onOpen`.
 */
import { AppButton } from '@/ui/controls/AppButton'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'
import { Progress } from '@/ui/feedback/Progress'

import {
  initialsOfName,
  nameAvatarTone,
  PILLARS,
  type EvaluasiKinerjaDetail,
  type EvaluasiKinerjaRow,
  type Pillar,
} from './rules'

/**
 * Looked up by `PredicateBadge`, which uses the tone of B for a missing or unknown grade.
 */
const PREDIKAT_TONES: Record<string, BadgeVariant> = { A: 'emerald', B: 'indigo', C: 'amber', D: 'rose' }

/**
 * `bg-none` removes a background image, which would otherwise cover the plain colour. The record
 * type demands an entry for each pillar, so a new one does not compile without its colour.
 */
const bars: Record<Pillar, string> = {
  presensi: 'bg-none bg-emerald-solid',
  kbmJam: 'bg-none bg-indigo-solid',
  jurnalKbm: 'bg-none bg-blue-solid',
  perangkatAjar: 'bg-none bg-violet-solid',
  supervisi: 'bg-none bg-amber-solid',
}

type Props = { row: EvaluasiKinerjaRow; onOpen: () => void }

export const EvaluasiKinerjaCard = (props: Props) => (
  <article aria-label={props.row.nama} className="flex min-w-0 flex-col gap-3 bg-surface p-4 lg:rounded-lg lg:border">
    <Head row={props.row} />
    <Evaluation {...props} />
  </article>
)

/** On phones a line each, so that teachers can be compared. */
export const EvaluasiKinerjaLine = (props: Props) => {
  // Only grades C and D get a badge, so they stand out in a folded list; the line itself names the
  // grade for everyone.
  const { nama, mapel, predikat, compositeScore } = props.row
  return (
    <UnfoldingCard
      title={nama}
      badge={(predikat === 'C' || predikat === 'D') && <PredicateBadge predikat={predikat} />}
      line={`${compositeScore}/100 • Predikat ${predikat} • ${mapel}`}
    >
      <Evaluation {...props} />
    </UnfoldingCard>
  )
}

/**
 * A fragment, so that its parts become direct children of the card's flex column. There `mt-auto`
 * pushes the button to the bottom, whatever the length of the text above.
 */
const Evaluation = ({ row, onOpen }: Props) => (
  <>
    <Pillars row={row} />
    <p className="line-clamp-2 text-sm text-muted">{row.rekomendasi}</p>
    <AppButton variant="outline" className="mt-auto w-full" onClick={onOpen}>
      Rapor Evaluasi Lengkap
    </AppButton>
  </>
)

const PredicateBadge = ({ predikat }: Pick<EvaluasiKinerjaRow, 'predikat'>) => (
  <Badge variant={PREDIKAT_TONES[predikat ?? ''] ?? PREDIKAT_TONES.B} className="shrink-0 whitespace-nowrap">
    Predikat {predikat}
  </Badge>
)

/**
 * Needs only the detail type and no `onOpen`, so it can be shown where there is no further report
 * to open.
 */
export const Scores = ({ row }: { row: EvaluasiKinerjaDetail }) => (
  <>
    <Head row={row} />
    <Pillars row={row} />
  </>
)

/**
 * The initials are hidden from screen readers because the full name follows as the heading.
 * Without a `nip` the second line shows `jabatan` instead.
 */
const Head = ({ row }: { row: EvaluasiKinerjaDetail }) => (
  <header className="flex items-start gap-3">
    <Badge
      aria-hidden
      variant={nameAvatarTone(row.nama)}
      className="size-10 shrink-0 justify-center rounded-md text-base font-semibold"
    >
      {initialsOfName(row.nama)}
    </Badge>
    <div className="min-w-0 grow text-sm text-muted">
      <h3 className="text-base font-semibold text-ink">{row.nama}</h3>
      <p className="truncate">{row.nip ? `NIP: ${row.nip}` : row.jabatan}</p>
      <p className="truncate">{row.mapel}</p>
    </div>
    <div className="shrink-0 text-right text-sm text-muted">
      <PredicateBadge predikat={row.predikat} />
      <p>
        <b className="text-xl font-semibold text-ink">{row.compositeScore}</b>/100
      </p>
    </div>
  </header>
)

/**
 * `field` ties together a pillar's score, bar colour and optional explanation. The weight is only
 * printed, not applied to the score. The rows follow `PILLARS`, but the "5" and "100%" in the
 * heading are fixed text and have to be kept in step by hand.
 */
const Pillars = ({ row }: { row: EvaluasiKinerjaDetail }) => (
  <div className="grid gap-1.5 rounded-md bg-sunken p-3 text-sm">
    <p className="flex justify-between font-medium">
      Capaian 5 Pilar Kinerja <span className="text-muted">Bobot 100%</span>
    </p>
    {PILLARS.map(({ field, name, weight }) => (
      <div key={field} className="grid grid-cols-[7.5rem_1fr_2rem] items-center gap-x-2">
        {`${name} (${weight}%)`}
        <Progress aria-label={name} value={row.pillarScores[field]} indicatorClassName={bars[field]} />
        <span className="text-right font-medium">{row.pillarScores[field]}</span>
        {row.rincian?.[field] && <p className="col-span-full mb-1 text-muted">{row.rincian[field]}</p>}
      </div>
    ))}
  </div>
)
