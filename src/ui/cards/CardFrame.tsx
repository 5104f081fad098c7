import type { ComponentProps, ReactNode } from 'react'

import { mergeClassNames } from '@/ui/theme/classNames'

type CardFrameProps = Omit<ComponentProps<'section'>, 'title'> & {
  /** The row above the line. */
  head?: ReactNode
  headerClassName?: string
  bodyClassName?: string
}

/** What all cards are made of: one surface, a row that names it, and a body. */
export const CardFrame = (props: CardFrameProps) => {
  const { head, headerClassName, bodyClassName, className, children, ...card } = props
  return (
    <section {...card} className={mergeClassNames('card', className)}>
      {head && (
        <header className={mergeClassNames('flex min-h-11 items-center gap-2.5 border-b px-4 py-2', headerClassName)}>
          {head}
        </header>
      )}
      <div className={mergeClassNames('p-4', bodyClassName)}>{children}</div>
    </section>
  )
}

/** In capitals, as form and detail cards are headed. */
export const CardCapitals = ({ className, children }: { className?: string; children: ReactNode }) => (
  <h3 className={mergeClassNames('min-w-0 grow text-xs font-bold tracking-wide uppercase', className)}>{children}</h3>
)
