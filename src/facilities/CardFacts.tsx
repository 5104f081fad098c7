import type { ReactNode } from 'react'

/** A phone's card keeps to a few lines: label and value side by side. What is missing is left out. */
export const CardFacts = ({ facts }: { facts: Record<string, ReactNode> }) => (
  <dl className="flex flex-wrap gap-x-4 text-sm">
    {Object.entries(facts).map(
      ([label, value]) =>
        value && (
          <div key={label} className="min-w-0 wrap-break-word">
            <dt className="inline text-muted">{label}</dt> <dd className="inline">{value}</dd>
          </div>
        ),
    )}
  </dl>
)
