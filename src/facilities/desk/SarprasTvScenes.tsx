/*
 * Plays the overview on a wall screen as a ring of full-page scenes, all drawn from the overview
 * passed in. The parent owns the scene number: a timer or a numbered button reports the next one
 * through onScene, and the new prop draws it and starts the timer afresh. The header, the failure
 * notice and the exit button stay in place while the scene below them changes.
 */
import { Suspense, useEffect, type ReactNode } from 'react'

import { useNow } from '@/core/useNow'
import { formatJamZona } from '@/core/zoned'
import { TvModeToggle } from '@/navigation/embeds'
import { AppButton } from '@/ui/controls/AppButton'
import { FailedRead } from '@/ui/feedback/FailedRead'

import { LoanLog, LoansOut, Operations, RepairsUnderWay } from './OverviewPanels'
import type { Overview } from './useOverview'

type Props = Overview & { scene: number; onScene: (scene: number) => void }

/**
 * The order here is the order of play and of the numbered buttons. Titles are used as React keys,
 * so they must differ. A scene added here joins the round without further change, as the timer and
 * buttons go by this list.
 */
const scenes: { title: string; description: string; draw: (overview: Overview) => ReactNode }[] = [
  {
    title: 'Statistik & Ketersediaan Aset Gudang',
    description: 'Kondisi keseluruhan inventori sarana prasarana sekolah',
    draw: (overview) => <Figures {...overview} />,
  },
  {
    title: 'Log Transaksi & Penagihan Aset (OUT/IN)',
    description: 'Status peminjaman terbaru dan daftar barang belum kembali',
    draw: (overview) => (
      <div className="grid gap-4 lg:grid-cols-2">
        <LoanLog {...overview} />
        <LoansOut {...overview} />
      </div>
    ),
  },
  {
    title: 'Peringatan Pemeliharaan & Perbaikan Aktif',
    description: 'Daftar aset rusak yang dalam proses maintenance',
    draw: (overview) => <RepairsUnderWay {...overview} />,
  },
  {
    title: 'Status Operasional & Yurisdiksi Gudang',
    description: 'Detail unit akses yurisdiksi sarpras',
    draw: ({ stats }) => <Operations stats={stats} />,
  },
]

/** The overview on a wall screen, one scene after the other. */
export default function SarprasTvScenes({ scene, onScene, ...overview }: Props) {
  // Stands in for the time of the last read, because dataUpdatedAt is 0 until the stats have
  // arrived once.
  const now = useNow(60_000)
  // Goes to the top on mounting, since the page may have been scrolled before; later scene changes
  // leave the scroll alone. The void matters: the assignment yields 0, and an effect may return
  // nothing but a cleanup function.
  useEffect(() => void (document.documentElement.scrollTop = 0), [])
  useEffect(() => {
    // From the last scene, 3, (3 + 1) % 4 leads back to 0. Choosing a scene by button clears the
    // running timer, so the chosen one gets its full 15 seconds. onScene must keep its identity
    // between renders, as a state setter does; a fresh function each time would restart the wait.
    const timer = setTimeout(() => onScene((scene + 1) % scenes.length), 15_000)
    return () => clearTimeout(timer)
  }, [scene, onScene])
  // The assertion holds as long as scene is a valid index, which the modulo and the buttons both
  // ensure. A parent must start within that range too.
  const { title, description, draw } = scenes[scene]!
  return (
    <div data-tv className="grid content-start gap-5 p-4">
      <header className="flex flex-wrap items-start gap-4">
        <div className="grow">
          <h2 className="text-3xl font-semibold">{title}</h2>
          <p className="text-xl text-muted">{description}</p>
        </div>
        <p className="text-lg text-muted">Diperbarui {formatJamZona(overview.stats.dataUpdatedAt || now)}</p>
        <nav className="flex gap-2" aria-label="Tampilan">
          {scenes.map((one, n) => (
            <AppButton
              key={one.title}
              size="icon"
              variant={n === scene ? 'primary' : 'outline'}
              aria-label={one.title}
              aria-pressed={n === scene}
              onClick={() => onScene(n)}
            >
              {n + 1}
            </AppButton>
          ))}
        </nav>
      </header>
      <FailedRead query={overview.stats} name="Jumlah aset" />
      {draw(overview)}
      <Suspense>
        <TvModeToggle variant="floating-exit" />
      </Suspense>
    </div>
  )
}

/**
 * Each second entry is a key of the stats. Without as const it would widen to string and could no
 * longer index them.
 */
const cards = [
  ['Total Barang', 'total', 'bg-blue-soft text-blue-ink', 'Total aset terdaftar'],
  ['Tersedia', 'available', 'bg-green-soft text-green-ink', 'Aset siap dipinjam'],
  ['Sedang Dipinjam', 'borrowed', 'bg-amber-soft text-amber-ink', 'Aset sedang dipinjam'],
  ['Kondisi Rusak', 'repair', 'bg-rose-soft text-rose-ink', 'Perlu perbaikan segera'],
] as const

/**
 * The dash stands for a figure not yet read; ?? lets a real 0 through.
 */
const Figures = ({ stats }: Overview) => (
  <div className="grid gap-4 sm:grid-cols-2">
    {cards.map(([label, figure, colours, description]) => (
      <div key={label} className={`rounded-lg p-8 ${colours}`}>
        <p className="text-2xl font-semibold">{label}</p>
        <p className="py-3 text-display font-bold">{stats.data?.[figure] ?? '-'}</p>
        <p className="text-xl">{description}</p>
      </div>
    ))}
  </div>
)
