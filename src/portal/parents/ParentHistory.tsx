/*
 * Shows a child's attendance records as rows of day, time and status, either on a page with a
 * bottom bar or as a bare list inside another screen. HistoryList does the reading and follows the
 * socket, while Loaded draws the rows again whenever the query brings new ones.
 */
import { History, House } from 'lucide-react'
import { NavLink } from 'react-router'

import { logger } from '@/core/logger'

import { dateAt, timeAt } from './clock'
import { DASHBOARD, Loaded, Nothing, Panel, ParentPage, StatusBadge } from './ParentPage'
import { useParentEvent } from './ParentSocket'
import { useHistory } from './queries'
import type { ParentChild } from './rules'

const places = [
  { to: DASHBOARD, label: 'Beranda', Icon: House },
  { to: '/parent-app/history', label: 'Riwayat', Icon: History },
]

/**
 * No state tells which place is open: NavLink sets aria-current on the link that matches the
 * address, and the class colours it by that.
 */
export const ParentHistory = ({ child }: { child: ParentChild }) => (
  <>
    <ParentPage title="Riwayat Kehadiran">
      <Panel>
        <HistoryList child={child} />
      </Panel>
    </ParentPage>
    <nav className="sticky bottom-0 flex border-t bg-surface">
      {places.map(({ to, label, Icon }) => (
        <NavLink
          key={to}
          to={to}
          className="grid grow justify-items-center py-2 text-xs text-muted aria-[current]:text-work-ink"
        >
          <Icon className="size-5" aria-hidden />
          {label}
        </NavLink>
      ))}
    </nav>
  </>
)

/**
 * `most` caps the rows, taken from the front in the order the query gave them. Left out, slice
 * runs to the end and all are shown.
 */
export function HistoryList({ child, most }: { child: ParentChild; most?: number }) {
  const history = useHistory(child.siswa_id)
  useParentEvent('attendance_update', (event) => {
    // Events for a sibling, or without data, stop here. The event's content is not merged into the
    // list; it only prompts a fresh read.
    if (event?.data?.siswa_id !== child.siswa_id) return
    logger.info('[ParentHistory] Realtime update:', event)
    void history.refetch()
  })
  return (
    <Loaded query={history} loading="Memuat riwayat..." failed="Gagal memuat riwayat kehadiran.">
      {(records) =>
        records.length ? (
          <ul className="-my-2 divide-y">
            {records.slice(0, most).map(({ id, tanggal, status, jenis, waktu_tap }) => (
              <li key={id} className="flex min-h-row items-center justify-between gap-2 py-2">
                <div>
                  <p className="font-medium">{dateAt(child, tanggal, { weekday: 'long' })}</p>
                  <p className="text-sm text-muted">
                    {waktu_tap && timeAt(child, waktu_tap)} {jenis && `(${jenis})`}
                  </p>
                </div>
                <StatusBadge status={status} />
              </li>
            ))}
          </ul>
        ) : (
          <Nothing>Belum ada data kehadiran.</Nothing>
        )
      }
    </Loaded>
  )
}
