/*
 * Draws two notices for officers: a strip of requests that wait for a decision, and a banner on
 * the quorum of the annual meeting. Both take their figures as props and lead on through the same
 * link, styled as a button. The strip disappears when nothing waits, whereas the banner stays and
 * shows dashes for a member count it wasn't given.
 */
import type { ReactNode } from 'react'
import { Link } from 'react-router'

import { quorumOf } from '@/cooperative/meeting/rules'
import { Badge } from '@/ui/feedback/Badge'

import type { CoopDashboardStats } from './rules'

export const ButtonLink = ({ to, children }: { to: string; children: ReactNode }) => (
  <Link
    to={to}
    className="inline-flex h-control-sm shrink-0 items-center gap-2 rounded-md border bg-surface px-3 text-sm font-medium whitespace-nowrap text-ink hover:bg-hover"
  >
    {children}
  </Link>
)

type StripProps = Pick<CoopDashboardStats, 'pendingLoans' | 'pendingMembers'> & {
  showLoans?: boolean
  showMembers?: boolean
}

export function CoopPendingApprovalsStrip({
  pendingLoans = [],
  pendingMembers,
  showLoans = true,
  showMembers = true,
}: StripProps) {
  // `count` may be a number, false for a kind that is switched off, or undefined for a figure that
  // is absent; the filter drops all of these along with 0. Two pending loans and a member count of
  // 0 thus leave one box, '2 Pengajuan Pinjaman'.
  const waiting = [
    {
      count: showLoans && pendingLoans.length,
      what: 'Pengajuan Pinjaman',
      why: 'menunggu persetujuan pengurus',
      step: 'Tinjau',
      to: '/cooperative/loans?status=PENDING',
    },
    {
      count: showMembers && pendingMembers?.count,
      what: 'Pendaftar Baru',
      why: 'menunggu verifikasi keanggotaan',
      step: 'Verifikasi',
      to: '/cooperative/members?status=PENDING',
    },
  ].filter(({ count }) => count)
  // Without this an empty box would stay in the page's layout.
  if (!waiting.length) return null
  return (
    <div className="flex flex-wrap gap-2 max-lg:px-gutter">
      {waiting.map(({ count, what, why, step, to }) => (
        <div
          key={to}
          className="flex max-w-full grow basis-72 items-center justify-between gap-2 rounded-md border border-warning-line bg-warning-soft px-3 py-2 text-warning-ink max-sm:flex-wrap"
        >
          <p>
            <b>
              {count} {what}
            </b>{' '}
            {why}
          </p>
          <ButtonLink to={to}>{step}</ButtonLink>
        </div>
      ))}
    </div>
  )
}

export const CoopRatReadinessBanner = ({
  totalActiveMembers: members,
  fiscalYear,
}: {
  /**
   * Undefined means unknown and gives dashes, while 0 is taken as a real count and goes through
   * `quorumOf`.
   */
  totalActiveMembers?: number
  fiscalYear: number
}) => (
  <section className="flex card flex-wrap items-center gap-2 px-3 py-2.5">
    <div className="min-w-0 grow basis-72">
      <h3 className="font-semibold">
        Kesiapan Rapat Anggota Tahunan (RAT) Tahun Buku {fiscalYear} <Badge>Kuorum Terkunci (50% + 1)</Badge>
      </h3>
      <p className="text-sm text-muted">
        <b>{members ?? '-'} Anggota Aktif</b> terdaftar • Ambang Sah: {members === undefined ? '-' : quorumOf(members)}{' '}
        Suara Diperlukan
        <span className="max-sm:hidden"> • Asas One Member One Vote (UU No. 25/1992)</span>
      </p>
    </div>
    <ButtonLink to="/cooperative/rat">Buka Ruang Sidang RAT</ButtonLink>
  </section>
)
