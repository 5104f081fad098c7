/*
 * Lays out one day's briefing: heading, metric tiles, highlights and a block for each section. It
 * fetches nothing and expects `metrics`, `highlights` and `sections` to be arrays, which `read` in
 * the briefing API sees to. The header button copies a text version built by the rules, and each
 * section remembers for itself whether it is opened out.
 */
import { BookOpen, Briefcase, ChartColumn, Check, Clock, Copy, GraduationCap, UserCheck } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { copyText } from '@/core/clipboard'
import { formatJamZona } from '@/core/zoned'
import { HubBentoGrid } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'

import { BriefingChartCard } from './BriefingChartCard'
import { briefingSummaryOf, type BriefingSection, type DailyBriefing } from './rules'

/**
 * The keys are the component names, and a metric's `icon` must match one exactly. A Map finds
 * nothing for a word such as `constructor`, where a plain object would; a name it does not know
 * gets the bar chart icon.
 */
const icons = new Map(Object.entries({ GraduationCap, UserCheck, BookOpen, Clock, Briefcase }))

/**
 * The briefing is used straight from the prop and not copied into state, so a refreshed one shows
 * at once despite the name `initialData`.
 */
export function DailyBriefingView({ initialData: briefing }: { initialData: DailyBriefing }) {
  const { statusBadge: status, aiVerdict: verdict } = briefing
  const [isCopied, setCopied] = useState(false)

  async function copyBriefingSummary() {
    try {
      // The time is taken at the click, so the text tells when it was made and not when the data
      // was read.
      await copyText(briefingSummaryOf(briefing, formatJamZona(new Date())))
    } catch {
      // Returning here keeps a failed copy from going on to the success message and the tick.
      return void toast.error('Gagal menyalin ringkasan ke clipboard')
    }
    toast.success('Ringkasan eksekutif berhasil disalin ke clipboard!')
    setCopied(true)
    // The button shows its tick for two and a half seconds and then offers the copy again.
    setTimeout(() => setCopied(false), 2500)
  }

  // Metric labels, highlight texts and section ids serve as React keys, so each has to be unique
  // within its own list.
  return (
    <article className="grid grid-cols-1 gap-4">
      <header className="flex flex-wrap items-start justify-between gap-2">
        <div>
          <h2 className="text-lg font-semibold">{briefing.sekolahNama}</h2>
          <p className="text-muted">
            {briefing.tanggalStr}{' '}
            {status && <Badge variant="info">{`${status.label} (Indeks: ${status.score}%)`}</Badge>}
          </p>
          {verdict && <p>{`🏆 ${verdict.schoolTitle} (Skor ${verdict.overallScore}/100 • Grade ${verdict.grade})`}</p>}
        </div>
        <AppButton variant="outline" className="print:hidden" onClick={() => void copyBriefingSummary()}>
          {isCopied ? <Check aria-hidden /> : <Copy aria-hidden />}
          {isCopied ? 'Tersalin' : 'Salin Ringkasan'}
        </AppButton>
      </header>
      <HubBentoGrid
        className="rounded-lg border"
        columns={4}
        cells={briefing.metrics.map(({ label, value, sub, icon = '' }) => ({
          id: label,
          title: label,
          value,
          subtext: sub,
          icon: icons.get(icon) ?? ChartColumn,
        }))}
      />
      {briefing.highlights.length > 0 && (
        <ul
          aria-label="Poin kritis hari ini"
          className="list-disc rounded-lg bg-warning-soft py-3 pr-3 pl-8 text-warning-ink"
        >
          {briefing.highlights.map((point) => (
            <li key={point}>{point}</li>
          ))}
        </ul>
      )}
      {briefing.sections.map((section) => (
        <Section key={section.id} {...section} />
      ))}
    </article>
  )
}

/**
 * How many items a section shows before it is opened out.
 */
const FIRST = 6

/**
 * Looks for a colour word anywhere in the text, so both `red` and `bg-rose-100` give `danger`. The
 * tests run in order and the first match wins; a missing or unlisted colour gives `neutral`.
 */
function badgeOf(colour = ''): BadgeVariant {
  if (/rose|red/.test(colour)) return 'danger'
  if (/amber|orange|yellow/.test(colour)) return 'warning'
  return /emerald|green/.test(colour) ? 'success' : /blue|sky|indigo/.test(colour) ? 'info' : 'neutral'
}

function Section({ title, charts, items }: BriefingSection) {
  const [isWhole, setWhole] = useState(false)
  // With 8 items this is 2 and the toggles appear. With 6 or fewer it is zero or negative, and the
  // whole list already shows.
  const more = items.length - FIRST
  // Called for two places with different labels, and both buttons flip the same state. They are
  // left out of print, where the list comes out as far as it was opened on screen.
  const toggle = (label: string) => (
    <AppButton variant="ghost" size="sm" className="print:hidden" onClick={() => setWhole(!isWhole)}>
      {label}
    </AppButton>
  )
  // `empty:hidden` takes away a grid without children, so a section lacking charts or items leaves
  // no gap. Items are keyed by position, as titles may repeat; the short list is the start of the
  // full one, so opening it leaves the first six rows in place.
  return (
    <section className="grid grid-cols-1 gap-3 border-t pt-4">
      <h3 className="text-lg font-semibold">{title}</h3>
      <div className="grid grid-cols-1 gap-6 empty:hidden md:grid-cols-2">
        {charts.map((chart) => (
          <BriefingChartCard key={chart.title} chart={chart} />
        ))}
      </div>
      {items.length > 0 && (
        <div className="flex flex-wrap items-center justify-between text-sm font-medium">
          Rincian Butir & Tindak Lanjut ({items.length} Butir):
          {more > 0 && toggle(isWhole ? 'Ringkas Tampilan' : `Lihat Semua (${items.length} Butir)`)}
        </div>
      )}
      <ul className="grid grid-cols-1 gap-2 empty:hidden md:grid-cols-2">
        {(isWhole ? items : items.slice(0, FIRST)).map((item, n) => (
          <li key={n} className="flex items-start justify-between gap-2 rounded-md bg-sunken px-3 py-2">
            <div className="min-w-0">
              <p className="font-medium">{item.title}</p>
              <p className="text-sm text-muted">{item.subtitle}</p>
              {item.note && <p className="text-sm">💡 {item.note}</p>}
            </div>
            {item.badge && <Badge variant={badgeOf(item.badgeColor)}>{item.badge}</Badge>}
          </li>
        ))}
      </ul>
      {more > 0 && !isWhole && toggle(`+ Tampilkan ${more} Butir Lainnya`)}
    </section>
  )
}
