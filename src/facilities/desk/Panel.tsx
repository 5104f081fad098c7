import type { UseQueryResult } from '@tanstack/react-query'
import type { ComponentProps, ReactNode } from 'react'

import type { List } from '@/core/request'
import { HubCard } from '@/ui/cards/Hub'
import { Reading } from '@/ui/feedback/Feedback'

export type Line = { id: string; title: string; details: string[]; badge: ReactNode }

type Props<Row> = Pick<ComponentProps<typeof HubCard>, 'subtitle' | 'actionLabel' | 'onAction'> & {
  title: string
  query: UseQueryResult<List<Row>>
  lines: (rows: Row[]) => Line[]
  /** A heading, and perhaps a sentence below it. */
  empty: [string, string?]
}

/** A short list on a desk's home, which scrolls by itself. On a wall screen it grows instead. */
export function Panel<Row>({ title, subtitle, query, lines, empty, ...card }: Props<Row>) {
  const shown = query.data && lines(query.data.rows)
  return (
    <HubCard
      {...card}
      noPadding
      title={
        <div className="py-1.5">
          <h3 className="text-lg font-semibold">{title}</h3>
          {subtitle && <p className="text-xs text-muted">{subtitle}</p>}
        </div>
      }
    >
      {!shown && <Reading query={query} />}
      {shown?.length === 0 && (
        <div className="px-4 py-10 text-center">
          <p className="font-medium">{empty[0]}</p>
          <p className="text-sm text-muted">{empty[1]}</p>
        </div>
      )}
      <ul className="max-h-80 divide-y overflow-y-auto in-data-tv:max-h-[65dvh]">
        {shown?.map(({ id, title: name, details, badge }) => (
          <li key={id} className="flex items-start gap-3 px-3 py-2">
            <div className="min-w-0 grow">
              <p className="font-medium in-data-tv:text-2xl">{name}</p>
              {details.map((detail) => (
                <p key={detail} className="text-sm text-muted in-data-tv:text-xl">
                  {detail}
                </p>
              ))}
            </div>
            {badge}
          </li>
        ))}
      </ul>
    </HubCard>
  )
}

/** A figure that has not been read is no zero. */
export const amount = (count: number | undefined, unit: string) =>
  count === undefined ? '-' : `${count.toLocaleString('id-ID')} ${unit}`

/** Of an empty inventory one cannot say that all is well. */
export const noAssets: [string, string] = ['Belum ada aset', 'Catat aset di inventaris terlebih dahulu.']
