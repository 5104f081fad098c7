import type { ReactNode } from 'react'

type Props = { title: string; badge?: ReactNode; children: ReactNode }

/** What a section is, and in a line what it is for. */
export const SectionHead = ({ title, badge, children }: Props) => (
  <header className="max-lg:px-gutter max-lg:pt-3">
    <div className="flex flex-wrap items-center gap-x-2">
      <h2 className="text-lg font-semibold">{title}</h2>
      {badge}
    </div>
    <p className="text-sm text-muted">{children}</p>
  </header>
)
