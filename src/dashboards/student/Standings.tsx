import clsx from 'clsx'

import { Badge } from '@/ui/feedback/Badge'

import { signed, type StandingsEntry } from './standing'

export type StandingsProps = { students?: StandingsEntry[]; currentUserId?: string; studentName: string }

const medals = ['bg-yellow-soft text-yellow-ink', 'bg-slate-soft text-slate-ink', 'bg-orange-soft text-orange-ink']

export function Standings({ students, currentUserId, studentName }: StandingsProps) {
  if (!students?.length) return <Empty>Belum ada data klasemen untuk bulan ini.</Empty>
  return (
    <ol className="divide-y">
      {students.map(({ id, nama, hadir, persentase, total_poin }, n) => {
        const isOwn = (!!id && id === currentUserId) || nama === studentName
        return (
          <li key={id ?? nama} className={clsx('flex items-center gap-3 px-3 py-2', isOwn && 'bg-pick-soft')}>
            <span
              className={clsx('grid size-8 shrink-0 place-items-center rounded-full text-sm font-semibold', medals[n])}
            >
              #{n + 1}
            </span>
            <div className="min-w-0 grow">
              <p className="text-base font-medium">
                {nama} {isOwn && <Badge variant="primary">Anda</Badge>}
              </p>
              <p className="text-xs text-muted">{`Hadir: ${hadir ?? 0}x • Persentase: ${persentase ?? 0}%`}</p>
            </div>
            <Points note="Total Skor">{signed(total_poin)}</Points>
          </li>
        )
      })}
    </ol>
  )
}

export const Points = ({ note, children }: { note: string; children: string }) => (
  <div className="shrink-0 text-right">
    <p className={clsx('text-base font-semibold', children.startsWith('-') && 'text-danger-ink')}>{children} Poin</p>
    <p className="text-xs text-muted">{note}</p>
  </div>
)

export const Empty = ({ children }: { children: string }) => (
  <p className="px-3 py-8 text-center text-base text-muted">{children}</p>
)
