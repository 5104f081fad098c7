/*
 * Draws a help panel from data that the caller passes in: a heading, numbered steps and a box of
 * tips. The panel keeps no state; whether a step is done comes in with its item. Each item is
 * handed to `Step`, which builds its content once and wraps it in a link or a plain box. Sections
 * without entries are left out, heading included.
 */
import { Check, Lightbulb } from 'lucide-react'
import type { ReactNode } from 'react'
import { Link } from 'react-router'

import type { InstructionData } from '@/ui/frame/pageState'

/**
 * All parts are optional, and the lists default to empty ones. The texts of the steps and the tips
 * serve as React keys, so each must be unique within its list.
 */
type Props = Partial<InstructionData>

/** A module's main steps and tips, beside the work. */
export default function InstructionPanel({ title = 'Pusat Petunjuk', description, items = [], tips = [] }: Props) {
  return (
    <div className="grid gap-4 rounded-lg border bg-surface p-4 text-base">
      <header>
        <h2 className="text-lg font-semibold">{title}</h2>
        <p className="text-sm text-muted">Reference Guide</p>
        {description && <div className="mt-2">{description}</div>}
      </header>
      {items.length > 0 && (
        <section>
          <h3 className="mb-1 text-xs font-bold text-muted uppercase">Langkah Utama</h3>
          <ol className="-mx-4 border-y">
            {items.map((item, i) => (
              <Step key={item.text} number={i + 1} {...item} />
            ))}
          </ol>
        </section>
      )}
      {tips.length > 0 && (
        <section className="rounded-md bg-info-soft p-3 text-info-ink">
          <h3 className="mb-1 flex items-center gap-1.5 font-semibold">
            <Lightbulb className="size-4" aria-hidden /> Tahukah Anda?
          </h3>
          <ul className="grid gap-1">
            {tips.map((tip) => (
              <li key={tip}>{tip}</li>
            ))}
          </ul>
        </section>
      )}
      <p className="text-sm text-muted">Gunakan panduan ini untuk memaksimalkan efisiensi kerja Anda di modul ini.</p>
    </div>
  )
}

/**
 * One element of the optional `items` list, with its place added. Deriving it keeps the props in
 * step with `InstructionData`.
 */
type StepProps = NonNullable<InstructionData['items']>[number] & { number: number }

/**
 * The number counts from 1 and gives way to a tick once the step is completed. A completed step
 * with a path is still a link and only loses its hint, which otherwise appears on hover or
 * keyboard focus.
 */
function Step({ number, text, path, completed }: StepProps) {
  // Shared by the link and the plain box, so that steps with and without a path line up; only the
  // link adds a hover colour.
  const look = 'group flex min-h-control items-center gap-3 px-4 py-2.5'
  const content: ReactNode = (
    <>
      <span
        className={`grid size-6 shrink-0 place-items-center rounded-full text-sm font-semibold ${completed ? 'bg-success-soft text-success-ink' : 'bg-work-soft text-work-ink'}`}
      >
        {completed ? <Check className="size-4" aria-label="Selesai" /> : number}
      </span>
      <span className="min-w-0 grow">
        <span className={completed ? 'text-muted line-through' : ''}>{text}</span>
        {path && !completed && (
          <span className="hidden text-sm text-work-ink group-hover:block group-focus-visible:block">
            Klik untuk Setup
          </span>
        )}
      </span>
    </>
  )
  return (
    <li className="not-last:border-b">
      {path ? (
        <Link to={path} className={`${look} hover:bg-hover`}>
          {content}
        </Link>
      ) : (
        <div className={look}>{content}</div>
      )}
    </li>
  )
}
