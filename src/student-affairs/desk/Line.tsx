/*
 * Small layout pieces shared by the desk's cards: a list row, a centred message for an empty list,
 * a footer strip and a two-line heading. They hold no state and only arrange what the caller
 * passes in.
 */
import type { ReactNode } from 'react'

type Props = { lead?: ReactNode; title: string; text?: ReactNode; children?: ReactNode }

/** One entry of a card's short list. */
export const Line = ({ lead, title, text, children }: Props) => (
  <li className="flex items-center gap-2 px-3 py-1.5">
    {lead}
    <div className="min-w-0 grow">
      <p className="truncate text-base font-semibold" title={title}>
        {title}
      </p>
      <p className="line-clamp-2 text-sm text-muted">{text}</p>
    </div>
    {children}
  </li>
)

export const Quiet = ({ children }: { children: ReactNode }) => (
  <p className="px-3 py-6 text-center text-sm text-muted">{children}</p>
)

/**
 * The automatic top margin pushes the strip to the bottom only inside a flex column, so its parent
 * has to be one.
 */
export const Foot = ({ children }: { children: ReactNode }) => (
  <p className="mt-auto flex items-center justify-between gap-2 border-t px-3 py-2 text-sm text-muted">{children}</p>
)

/** Cards that stand side by side have no room for both in one line. */
export const Heading = ({ title, subtitle }: { title: string; subtitle: string }) => (
  <div className="min-w-0 py-1">
    <h3 className="font-semibold">{title}</h3>
    <p className="truncate text-sm text-muted">{subtitle}</p>
  </div>
)
