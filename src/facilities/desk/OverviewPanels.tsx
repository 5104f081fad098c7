/*
 * Draws the panels of an overview: the loan log, loans still out, repairs, and a card on the unit.
 * The first three take their queries from one `Overview` and turn rows into lines for the shared
 * `Panel`, which gets the query itself along with the text for an empty result. Missing names and
 * dates get a substitute here, before they reach a line.
 */
import type { ReactNode } from 'react'

import { formatTanggal } from '@/core/dates'
import type { AssetLoan } from '@/facilities/rules'
import { HubCard } from '@/ui/cards/Hub'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'

import { noAssets, Panel } from './Panel'
import type { Overview } from './useOverview'

/**
 * An empty date gives a dash and does not reach the formatter.
 */
const day = (moment: string) => (moment ? formatTanggal(moment) : '—')
const itemOf = ({ Asset }: AssetLoan) => Asset?.nama || 'Aset Tidak Dikenal'
const borrowerOf = ({ Peminjam }: AssetLoan) => Peminjam?.full_name || 'Umum'

const logged: Record<string, [string, BadgeVariant]> = {
  RETURNED: ['Kembali', 'green'],
  PENDING: ['Menunggu', 'amber'],
  REJECTED: ['Ditolak', 'slate'],
  APPROVED: ['Disetujui', 'blue'],
}

export const LoanLog = ({ loans }: Overview) => (
  <Panel
    title="Log Transaksi Peminjaman"
    subtitle="Daftar riwayat transaksi peminjaman terbaru"
    query={loans}
    empty={['Belum ada transaksi']}
    lines={(rows) =>
      rows.slice(0, 10).map((loan) => {
        // A status outside the table, such as OVERDUE, is logged as "Dipinjam" in blue.
        const [label, colour] = logged[loan.status] ?? ['Dipinjam', 'blue']
        const details = [`Oleh: ${borrowerOf(loan)}`, `Tanggal: ${day(loan.tanggal_pinjam)}`]
        return { id: loan.id, title: itemOf(loan), details, badge: <Badge variant={colour}>{label}</Badge> }
      })
    }
  />
)

/**
 * The list can be empty for two reasons: with a total of 0 it shows `noAssets`, otherwise it says
 * that all is back. Until the totals arrive the comparison is false and the second text applies.
 */
export const LoansOut = ({ out, stats }: Overview) => (
  <Panel
    title="Peminjam Belum Mengembalikan"
    subtitle="Daftar peminjaman aktif yang melewati batas / belum kembali"
    query={out}
    empty={stats.data?.total === 0 ? noAssets : ['Semua aset telah kembali']}
    lines={(rows) =>
      rows.map((loan) => ({
        id: loan.id,
        title: itemOf(loan),
        details: [`Peminjam: ${borrowerOf(loan)}`, `Kembali: ${day(loan.tanggal_kembali_plan)}`],
        badge: <Badge variant="red">{loan.status === 'OVERDUE' ? 'Terlambat' : 'Dipinjam'}</Badge>,
      }))
    }
  />
)

/**
 * The empty text is chosen as in `LoansOut`. The status is shown as it comes, untranslated.
 */
export const RepairsUnderWay = ({ repairs, stats }: Overview) => (
  <Panel
    title="Kebutuhan Pemeliharaan & Perbaikan"
    subtitle="Daftar aset kondisi rusak dalam perbaikan aktif"
    query={repairs}
    empty={stats.data?.total === 0 ? noAssets : ['Semua aset berfungsi optimal']}
    lines={(rows) =>
      rows.map(({ id, Asset, teknisi, deskripsi, status }) => ({
        id,
        title: Asset?.nama || 'Aset',
        details: [`Teknisi: ${teknisi || 'Belum Ditugaskan'}`, `Kerusakan: ${deskripsi || '—'}`],
        badge: <Badge variant="amber">{status}</Badge>,
      }))
    }
  />
)

/**
 * Needs only the totals; without a jurisdiction name the general unit name stands in.
 */
export const Operations = ({ stats, children }: Pick<Overview, 'stats'> & { children?: ReactNode }) => (
  <HubCard title="Sistem Gudang Online" bodyClassName="grid content-start gap-3 in-data-tv:text-2xl">
    <p className="text-muted">Pencatatan sirkulasi inventaris dan barcode scanner aktif secara real-time.</p>
    <p>
      Yurisdiksi Unit:{' '}
      <b className="font-semibold">{stats.data?.jurisdiction?.name || 'Unit Utama Sarana Prasarana Sekolah'}</b>
    </p>
    {children}
  </HubCard>
)
