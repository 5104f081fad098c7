/*
 * Shows how far one teacher has come with the planned lesson hours, as a folding row on phones and
 * as a full card elsewhere. Both forms take their colours from the same percentage bands and list
 * the classes through `ClassGroups`. The audit button only calls `onAudit`; the parent decides
 * what opens.
 */
import { useIsPhoneFrame } from '@/core/breakpoints'
import { formatInitials } from '@/core/format'
import type { RekapKbm } from '@/curriculum/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Badge } from '@/ui/feedback/Badge'
import { Progress } from '@/ui/feedback/Progress'

/**
 * Ordered from the highest threshold down, because `bandOf` takes the first match: 90 is
 * "Tercapai", 89 is "Berjalan" and 59 is "Rendah". Putting a lower threshold first would hide
 * those after it. `-Infinity` lets the last band take every remaining number, negative ones
 * included.
 */
const bands = [
  { from: 90, label: 'Tercapai', variant: 'success', bar: 'bg-none! bg-emerald-solid!', ink: 'text-emerald-ink' },
  { from: 60, label: 'Berjalan', variant: 'warning', bar: 'bg-none! bg-amber-solid!', ink: 'text-amber-ink' },
  { from: -Infinity, label: 'Rendah', variant: 'danger', bar: 'bg-none! bg-red-solid!', ink: 'text-red-ink' },
] as const

const avatars = [
  'bg-blue-soft text-blue-ink',
  'bg-violet-soft text-violet-ink',
  'bg-teal-soft text-teal-ink',
  'bg-orange-soft text-orange-ink',
  'bg-rose-soft text-rose-ink',
  'bg-indigo-soft text-indigo-ink',
]

/**
 * Adds up the character codes and takes the remainder, so a name keeps its colour between renders
 * with nothing stored. "Adi" gives 65 + 100 + 105 = 270, and 270 % 6 = 0 picks the first pair.
 * Adding or removing a colour changes the divisor and so reassigns most names.
 */
const avatarOf = (name: string) =>
  avatars[name.split('').reduce((sum, letter) => sum + letter.charCodeAt(0), 0) % avatars.length]

type Props = { row: RekapKbm; onAudit: () => void }

/**
 * The fallback matters when the percentage is not a number: every comparison with NaN is false,
 * even against `-Infinity`, and the card then shows the lowest band.
 */
const bandOf = ({ persentase }: RekapKbm) => bands.find(({ from }) => persentase >= from) ?? bands[2]

/**
 * The two layouts are different components, so crossing the breakpoint remounts the card and an
 * unfolded class list closes.
 */
export const RealisationCard = (props: Props) =>
  useIsPhoneFrame() ? <PhoneCard {...props} /> : <WholeCard {...props} />

/**
 * Uses only the ink of the band; the percentage in the summary line carries the colour that the
 * full card also gives to its badge and bar.
 */
function PhoneCard({ row, onAudit }: Props) {
  const { ink } = bandOf(row)
  return (
    <article className="border-b px-gutter py-2">
      <UnfoldingCard
        title={row.nama_guru}
        line={
          <>
            <b className={ink}>{row.persentase}%</b> · {row.jp_terlaksana} dari {row.total_jp_rencana} JP · sisa{' '}
            {row.jp_sisa} JP
          </>
        }
      >
        <p className="text-muted">{row.nip ? `NIP: ${row.nip}` : 'Tenaga Pendidik'}</p>
        <ClassGroups groups={row.detail_kelas ?? []} />
        <AppButton variant="outline" size="sm" onClick={onAudit}>
          Lihat Rincian Audit
        </AppButton>
      </UnfoldingCard>
    </article>
  )
}

/**
 * The bar is capped at 100 while the text beside it is not, so a teacher at 120% sees a full bar
 * and the true figure.
 */
function WholeCard({ row, onAudit }: Props) {
  const { nama_guru, nip, persentase, jp_sisa } = row
  const band = bandOf(row)
  // No class details leaves an empty list, which drops the whole fold-out. The weekly total
  // converts each value with `Number`, so hours arriving as text are added up: "4" and "2" make 6
  // rather than a joined string.
  const groups = row.detail_kelas ?? []
  // The third entry is an optional colour. Only the remaining hours have one: red while any are
  // left, green at zero or below.
  const figures = [
    ['Rencana', row.total_jp_rencana],
    ['Jadwal', row.jp_dijadwalkan ?? 0],
    ['Terlaksana', row.jp_terlaksana],
    ['Sisa', jp_sisa, jp_sisa > 0 ? 'text-danger-ink' : 'text-success-ink'],
  ] as const
  return (
    <article className="flex flex-col gap-3 border-r border-b p-4">
      <header className="flex items-center gap-3">
        <span
          className={`grid size-9 shrink-0 place-items-center rounded-full text-sm font-semibold ${avatarOf(nama_guru)}`}
          aria-hidden
        >
          {formatInitials(nama_guru)}
        </span>
        <div className="min-w-0 grow">
          <h3 className="font-semibold">{nama_guru}</h3>
          <p className="truncate text-xs text-muted">{nip ? `NIP: ${nip}` : 'Tenaga Pendidik'}</p>
        </div>
        <Badge variant={band.variant}>{band.label}</Badge>
      </header>
      <div className="grid gap-1">
        <p className="flex justify-between text-sm">
          Realisasi Mengajar <b className={band.ink}>{persentase}%</b>
        </p>
        <Progress aria-label="Realisasi Mengajar" value={Math.min(100, persentase)} indicatorClassName={band.bar} />
      </div>
      <dl className="grid grid-cols-4 gap-2 text-sm">
        {figures.map(([label, hours, ink]) => (
          <div key={label}>
            <dt className="text-xs text-muted">{label}</dt>
            <dd className={`font-semibold ${ink ?? ''}`}>{hours} JP</dd>
          </div>
        ))}
      </dl>
      {groups.length > 0 && (
        <details className="text-sm">
          <summary className="cursor-pointer py-1 font-medium">
            {groups.length} Rombel Ajar (
            {groups.reduce((sum, { jp_per_minggu }) => sum + Number(jp_per_minggu ?? 0), 0)} JP/mg)
          </summary>
          <ClassGroups groups={groups} />
        </details>
      )}
      <AppButton variant="outline" size="sm" className="mt-auto" onClick={onAudit}>
        Lihat Rincian Audit
      </AppButton>
    </article>
  )
}

/**
 * The key joins class and subject, so each such pair should occur once in a teacher's list. The
 * audit dialog of the recap page draws the same list.
 */
export const ClassGroups = ({ groups }: { groups: NonNullable<RekapKbm['detail_kelas']> }) => (
  <ul className="divide-y text-sm">
    {groups.map(({ kelas, mapel, jp_per_minggu }) => (
      <li key={kelas + mapel} className="flex gap-3 py-1.5">
        <span className="shrink-0 font-medium">{kelas}</span>
        <span className="min-w-0 grow text-muted">{mapel}</span>
        <span className="shrink-0">{jp_per_minggu ?? 0} JP</span>
      </li>
    ))}
  </ul>
)
