import clsx from 'clsx'

import { CodeWord } from './CodeWord'

type Props = {
  name: string
  /** Left out on phones, where names need the room. */
  note?: string | null
  /** Set while rows of several schools stand side by side. */
  school?: string
  isPlain?: boolean
}

/** Whom or what a grid's row is about. */
export const RowName = ({ name, note, school, isPlain }: Props) => (
  <div className="min-w-0 grow wrap-break-word">
    <div className={clsx(!isPlain && 'font-medium')}>
      <CodeWord>{name}</CodeWord>
    </div>
    <div className="text-xs text-muted">
      <span className="max-lg:hidden">
        {note}
        {school && ' · '}
      </span>
      {school}
    </div>
  </div>
)
