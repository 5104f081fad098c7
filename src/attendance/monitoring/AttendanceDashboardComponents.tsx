/*
 * Supplies the panels of the attendance dashboard: a ranked list of sector rates, the lesson feed,
 * the terminal list and a heading with a rule on both sides. The three panels share one frame and
 * only display what they are handed. The feed and the terminals receive whole queries, so they can
 * show the state of a query that has no data yet; the sector list receives finished rows.
 */
import clsx from 'clsx'
import { Cpu } from 'lucide-react'
import type { ReactNode } from 'react'

import { formatTanggalJam } from '@/core/dates'
import { SectionCard } from '@/ui/cards/SectionCard'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'

import type { SectorRate } from './rules'
import type { SchoolAttendance } from './useSchoolAttendance'

const Panel = ({ title, line, children }: { title: string; line: string; children: ReactNode }) => (
  <SectionCard title={title} fullWidth>
    <div className="min-w-0">
      <p className="mb-2 text-sm text-muted">{line}</p>
      {children}
    </div>
  </SectionCard>
)

const Nothing = ({ children }: { children: string }) => <p className="py-8 text-center text-muted">{children}</p>

/**
 * The rank is simply the position in the array and nothing is sorted here, so the caller decides
 * the order. Names serve as React keys and must therefore differ from each other.
 */
export const SektorKehadiranList = ({
  statsBySector,
  sectorName,
}: {
  /**
   * Percentages are compared on a scale to 100 and the lower bounds are inclusive: 90 is shown as
   * success, 89 and 75 as warning, 74 as danger.
   */
  statsBySector: SectorRate[]
  sectorName: string
}) => (
  <Panel title={`Tingkat Kehadiran per ${sectorName}`} line="Agregasi persentase partisipasi sekolah">
    {!statsBySector.length && <Nothing>Belum ada statistik sektoral</Nothing>}
    <ol className="divide-y">
      {statsBySector.map(({ name, percentage }, i) => (
        <li key={name} className="flex items-center gap-3 py-1.5 text-sm">
          <span className="w-4 shrink-0 text-muted">{i + 1}</span>
          <span className="min-w-0 grow font-medium">{name}</span>
          <span className="text-xs text-muted">Rate:</span>
          <b
            className={
              percentage >= 90 ? 'text-success-ink' : percentage >= 75 ? 'text-warning-ink' : 'text-danger-ink'
            }
          >
            {percentage}%
          </b>
        </li>
      ))}
    </ol>
  </Panel>
)

/**
 * A status without an entry here gets the info badge.
 */
const feedLooks: Record<string, BadgeVariant> = { BERLANGSUNG: 'warning', SELESAI: 'success' }

/**
 * Tests for data rather than for an error, so a list once loaded stays up when a later fetch
 * fails. Only the first 12 entries are drawn. Of a message split by bars just the second part is
 * shown: "A | B | C" gives "B", and a message without a bar gives nothing. A counts object that
 * lacks a status shows 0 for it, while an entry without counts has no such line.
 */
export const KbmFeedPanel = ({ feed }: { feed: SchoolAttendance['feed'] }) => (
  <Panel title="Feed Aktivitas Kelas KBM" line="Status sesi absensi kelas hari ini">
    {!feed.data && <Reading query={feed} name="Aktivitas kelas" />}
    {feed.data?.length === 0 && <Nothing>Tidak ada sesi KBM berlangsung hari ini</Nothing>}
    <ul className="grid grid-cols-1 gap-x-6 md:grid-cols-2 xl:grid-cols-3">
      {feed.data?.slice(0, 12).map(({ title, status, guru, message, counts }, i) => (
        <li key={i} className="border-t py-2 text-sm">
          <p className="flex items-start justify-between gap-2 font-medium">
            <span className="min-w-0 truncate" title={title}>
              {title}
            </span>
            <Badge variant={feedLooks[status] ?? 'info'} className="shrink-0">
              {status}
            </Badge>
          </p>
          <p className="truncate text-muted">Guru: {guru || 'Umum'}</p>
          <p className="flex flex-wrap justify-between gap-x-3 text-muted">
            <span>{message?.split('|')[1]?.trim()}</span>
            {counts && (
              <span>
                H: {counts.HADIR ?? 0} · T: {counts.TERLAMBAT ?? 0} · I: {counts.IZIN ?? 0} · A: {counts.ALPA ?? 0}
              </span>
            )}
          </p>
        </li>
      ))}
    </ul>
  </Panel>
)

/**
 * Only the exact status ONLINE counts as connected. Any other value turns the icon and badge red,
 * and an empty one is labelled OFFLINE. The place falls back from location to class name to
 * "Gerbang", with empty strings skipped as well as null.
 */
export const TerminalDevicesPanel = ({ terminalDevices }: { terminalDevices: SchoolAttendance['devices'] }) => (
  <Panel title="Status Koneksi Terminal Perangkat" line="Konektivitas hardware RFID & camera biometrik">
    {!terminalDevices.data && <Reading query={terminalDevices} name="Terminal" />}
    <ul className="grid grid-cols-1 gap-x-6 md:grid-cols-2">
      {terminalDevices.data?.rows.map(({ id, name, location, Kelas, lastPing, status }) => (
        <li key={id} className="flex items-center gap-3 border-t py-2 text-sm">
          <Cpu
            className={clsx('size-5 shrink-0', status === 'ONLINE' ? 'text-success-ink' : 'text-danger-ink')}
            aria-hidden
          />
          <div className="min-w-0 grow">
            <p className="font-medium">{name}</p>
            <p className="text-muted">
              {location || Kelas?.nama_kelas || 'Gerbang'} • Ping: {formatTanggalJam(lastPing)}
            </p>
          </div>
          <Badge variant={status === 'ONLINE' ? 'success' : 'destructive'}>{status || 'OFFLINE'}</Badge>
        </li>
      ))}
    </ul>
  </Panel>
)

/**
 * The two lines are pseudo-elements that grow equally, which keeps the title in the middle.
 */
export const Divider = ({ title }: { title: string }) => (
  <h2 className="flex items-center gap-3 text-xs font-medium text-muted uppercase before:grow before:border-t after:grow after:border-t">
    {title}
  </h2>
)
