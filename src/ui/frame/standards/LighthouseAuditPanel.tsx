/*
 * Draws a page audit entirely from its props: a button that starts it, an error if there is one,
 * and either the result or a notice that none exists yet. Error and result do not exclude each
 * other, so a failed run can stand above an older result. Result hands the four scores to
 * ScoreRing, which takes its colour from scoreColour, and the measured times to Metric.
 */
import { Gauge } from 'lucide-react'

import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'

/** Scores from 0 to 100, and the measured times as texts. */
export type LighthouseResult = {
  /**
   * Taken as a percentage: a fraction such as 0.9 would fill less than a hundredth of the ring and
   * turn it red.
   */
  performance: number
  accessibility: number
  bestPractices: number
  seo: number
  /**
   * Shown unchanged, so rounding and units must already be in the texts.
   */
  metrics: { lcp: string; cls: string; tbt: string; speedIndex: string }
  /**
   * Category and title together serve as the key in the list, so no two suggestions should share
   * both.
   */
  suggestions: { category: string; title: string; description: string; displayValue?: string }[]
}

type Props = {
  lhResult?: LighthouseResult
  isLhAuditing: boolean
  /**
   * An empty text counts as no error, since the alert is drawn only for a truthy value.
   */
  lhError?: string
  onRunLighthouse: () => void
}

/** How fast and how usable a browser finds the page. */
export const LighthouseAuditPanel = ({ lhResult, isLhAuditing, lhError, onRunLighthouse }: Props) => (
  <section className="mt-4 grid gap-4">
    <AppButton variant="outline" isLoading={isLhAuditing} onClick={onRunLighthouse}>
      {isLhAuditing ? 'Sedang Menganalisis Lighthouse... (Butuh ~15 detik)' : 'Jalankan Analisis Kinerja Lighthouse'}
    </AppButton>
    {lhError && (
      <p role="alert" className="text-base text-danger-ink">
        ⚠️ {lhError}
      </p>
    )}
    {lhResult ? (
      <Result {...lhResult} />
    ) : (
      <Notice
        icon={Gauge}
        title="Belum Ada Laporan Lighthouse"
        text="Klik tombol di atas untuk menjalankan audit kecepatan, aksesibilitas, dan SEO langsung dari browser Chrome headless."
      />
    )}
  </section>
)

const Result = ({ performance, accessibility, bestPractices, seo, metrics, suggestions }: LighthouseResult) => (
  <>
    <div className="grid grid-cols-4 gap-2">
      <ScoreRing score={performance} label="Performa" />
      <ScoreRing score={accessibility} label="Aksesbilitas" />
      <ScoreRing score={bestPractices} label="Praktik Baik" />
      <ScoreRing score={seo} label="SEO" />
    </div>
    <h3 className="font-semibold">⏱️ Metrik Inti Browser (Core Web Vitals):</h3>
    <dl className="grid grid-cols-2 gap-px overflow-clip rounded-lg border bg-line sm:grid-cols-4">
      <Metric name="LCP (Paint)" value={metrics.lcp} />
      <Metric name="CLS (Shift)" value={metrics.cls} />
      <Metric name="TBT (Blocking)" value={metrics.tbt} />
      <Metric name="Speed Index" value={metrics.speedIndex} />
    </dl>
    <h3 className="font-semibold">📋 Saran Perbaikan Diagnostik ({suggestions.length} Temuan):</h3>
    {!suggestions.length && <p>🎉 Sempurna! Tidak ada masalah penting yang terdeteksi oleh Lighthouse.</p>}
    <ul className="grid gap-3">
      {suggestions.map(({ category, title, description, displayValue }) => (
        <li key={category + title}>
          <p className="flex flex-wrap items-center gap-2">
            <Badge>{category}</Badge>
            <span className="font-medium">{title}</span>
            <span className="text-sm text-muted">{displayValue}</span>
          </p>
          <p className="text-sm text-muted">{description}</p>
        </li>
      ))}
    </ul>
  </>
)

const Metric = ({ name, value }: { name: string; value: string }) => (
  <div className="bg-surface px-3 py-2">
    <dt className="text-sm text-muted">{name}</dt>
    <dd className="text-lg font-semibold">{value}</dd>
  </div>
)

/**
 * In units of the 48 by 48 view box. With a stroke of 3.5 the ring reaches 21.75 from the centre
 * at 24, so a larger radius soon gets cut off at the edge.
 */
const RADIUS = 20
/**
 * The circumference, about 125.66, which is the length of a full score's arc.
 */
const ROUND = 2 * Math.PI * RADIUS

/**
 * Both limits belong to the better colour: 90 is success, 89 and 50 are warning, 49 is danger.
 */
export const scoreColour = (score: number) => {
  if (score >= 90) return 'text-success-ink'
  return score >= 50 ? 'text-warning-ink' : 'text-danger-ink'
}

/**
 * The arc is a single dash: a score of 75 draws 94.25 of the 125.66 units. The gap after it is a
 * whole circumference long, so the dash cannot repeat within the circle. The drawing is hidden
 * from screen readers, which is why the caption says the score again for them.
 */
export const ScoreRing = ({ score, label }: { score: number; label: string }) => (
  <figure className="grid justify-items-center gap-1">
    <svg viewBox="0 0 48 48" className={`size-16 ${scoreColour(score)}`} fill="none" strokeWidth="3.5" aria-hidden>
      <circle cx="24" cy="24" r={RADIUS} className="stroke-line" />
      {/* From the top, clockwise. */}
      <circle
        cx="24"
        cy="24"
        r={RADIUS}
        className="stroke-current"
        strokeLinecap="round"
        strokeDasharray={`${(ROUND * score) / 100} ${ROUND}`}
        transform="rotate(-90 24 24)"
      />
      <text x="24" y="28.5" textAnchor="middle" stroke="none" className="fill-current text-[13px] font-bold">
        {score}
      </text>
    </svg>
    <figcaption className="text-sm text-muted">
      <span className="sr-only">{score}: </span>
      {label}
    </figcaption>
  </figure>
)
