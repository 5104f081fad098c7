/*
 * Draws the contracts of one class as a table on wide screens and as unfolding cards on phones.
 * Small render functions turn a contract into badges and cells, and some of them are used by both
 * layouts. Deletion is reported upwards by id; nothing is removed here.
 */
import { Trash2 } from 'lucide-react'

import { useIsMobile } from '@/core/breakpoints'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Tabular, type TabularColumn } from '@/ui/data/Tabular'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'

import type { KontrakKbm } from './contracts'

/**
 * Leaving out onDelete removes the delete control from both layouts, which is how a user without
 * that right is served.
 */
type Props = { name: string; items: KontrakKbm[]; onDelete?: (id: string) => void }

/**
 * Pairs a block rule with its label and badge colour. The key must match aturan_blok exactly,
 * including case.
 */
const blockRules: Record<string, [label: string, colour: BadgeVariant]> = {
  TUNGGAL: ['1 JP', 'slate'],
  DOBEL: ['2 JP', 'blue'],
  TIGA: ['3 JP', 'purple'],
  EMPAT: ['4 JP', 'indigo'],
  BLOK_PENUH: ['Blok Penuh', 'orange'],
}

/**
 * A rule that is not in the table is shown by its raw code in a neutral badge, so a new code stays
 * visible instead of breaking the row.
 */
function block({ aturan_blok }: KontrakKbm) {
  const [label, colour] = blockRules[aturan_blok] ?? [aturan_blok, 'neutral']
  return <Badge variant={colour}>{label}</Badge>
}

/**
 * The table shows a badge for either type. The cards call this for is_pembiasaan rows alone,
 * leaving ordinary lessons unmarked to save space.
 */
const type = ({ is_pembiasaan }: KontrakKbm) =>
  is_pembiasaan ? <Badge variant="amber">Pembiasaan</Badge> : <Badge>KBM</Badge>

/**
 * A contract may come without a subject: the name then falls back to a notice and the code line
 * stays empty.
 */
const subject = ({ Mapel }: KontrakKbm) => (
  <div>
    <p className="font-medium">{Mapel?.nama_mapel ?? 'Mapel tidak diset'}</p>
    <p className="text-xs text-muted">{Mapel?.kode_mapel}</p>
  </div>
)

/**
 * The circle with the first letter is decoration and hidden from screen readers, which would
 * otherwise read the letter before the full name.
 */
const teacher = ({ Guru }: KontrakKbm) =>
  Guru ? (
    <span className="inline-flex items-center gap-2">
      <span
        aria-hidden
        className="grid size-6 shrink-0 place-items-center rounded-full bg-neutral-soft text-xs font-semibold"
      >
        {Guru.nama_guru.charAt(0)}
      </span>
      {Guru.nama_guru}
    </span>
  ) : (
    <span className="text-faint">Belum diset</span>
  )

/**
 * These columns depend on nothing but the row, so they are built once for all groups. Total JP is
 * printed as delivered, not computed from duration and number of cards.
 */
const columns: TabularColumn<KontrakKbm>[] = [
  { key: 'mapel', label: 'Mata Pelajaran', headerClassName: 'w-[28%]', render: subject },
  { key: 'guru', label: 'Guru Pengampu', headerClassName: 'w-[28%]', render: teacher },
  { key: 'total', label: 'Total JP', render: (row) => `${row.total_jp} JP` },
  { key: 'durasi', label: 'Durasi / Kartu', render: (row) => `${row.durasi_jp} JP` },
  { key: 'blok', label: 'Blok', render: block },
  { key: 'kartu', label: 'Jml Kartu', render: (row) => `${row.jumlah_kartu}x` },
  { key: 'tipe', label: 'Tipe', render: type },
]

/** One class's contracts. A school has some forty classes: those out of sight are not laid out. */
export function KontrakGroup({ name, items, onDelete }: Props) {
  // Chooses one markup instead of hiding the other with CSS, so the rows are not rendered twice.
  const isMobile = useIsMobile()
  // Built inside the component because its label needs the class name and its click needs
  // onDelete. It is appended to the columns only when onDelete is given.
  const removal: TabularColumn<KontrakKbm> = {
    key: 'aksi',
    label: 'Aksi',
    // The button is transparent until the row is hovered, but it remains in the tab order and
    // appears on keyboard focus; on touch devices, which have no hover, it is shown permanently.
    // The label names subject and class, since an icon repeated down the table would otherwise
    // sound the same in each row.
    render: ({ id, Mapel }) => (
      <IconButton
        small
        icon={Trash2}
        variant="remove"
        label={`Hapus kontrak ${Mapel?.nama_mapel ?? ''} ${name}`}
        title="Hapus Kontrak KBM"
        className="opacity-0 focus-visible:opacity-100 touch:opacity-100 [tr:hover_&]:opacity-100"
        onClick={() => onDelete?.(id)}
      />
    ),
  }
  // content-visibility lets the browser skip layout of groups off screen. The intrinsic height
  // stands in for a group not yet laid out, and "auto" makes the browser use the last measured
  // height afterwards, which keeps the scrollbar from jumping.
  return (
    <section className="card [contain-intrinsic-height:auto_32rem] [content-visibility:auto]">
      <h2 className="flex items-baseline gap-2 border-b px-gutter py-2.5 text-lg font-semibold lg:px-2">
        {name} <span className="text-sm font-normal text-muted">{items.length} kontrak</span>
      </h2>
      {isMobile ? (
        <ul className="divide-y text-sm">
          {items.map((row) => (
            <li key={row.id} className="px-gutter py-1.5">
              <UnfoldingCard
                title={row.Mapel?.nama_mapel ?? 'Mapel tidak diset'}
                badge={row.is_pembiasaan && type(row)}
                line={`${row.total_jp} JP · ${row.Guru?.nama_guru ?? 'Guru belum diset'}`}
              >
                <dl className="flex flex-wrap gap-x-4 gap-y-1 *:flex *:items-center *:gap-1 [&_dt]:text-muted">
                  <div>
                    <dt>Kode</dt>
                    <dd>{row.Mapel?.kode_mapel ?? '-'}</dd>
                  </div>
                  <div>
                    <dt>Durasi / Kartu</dt>
                    <dd>{`${row.durasi_jp} JP (${row.jumlah_kartu}x)`}</dd>
                  </div>
                  <div>
                    <dt>Aturan Blok</dt>
                    <dd>{block(row)}</dd>
                  </div>
                </dl>
                {onDelete && (
                  <AppButton
                    variant="remove"
                    size="sm"
                    className="justify-self-start"
                    aria-label={`Hapus kontrak ${row.Mapel?.nama_mapel ?? ''} ${name}`}
                    onClick={() => onDelete(row.id)}
                  >
                    Hapus
                  </AppButton>
                )}
              </UnfoldingCard>
            </li>
          ))}
        </ul>
      ) : (
        <Tabular compact columns={onDelete ? [...columns, removal] : columns} data={items} />
      )}
    </section>
  )
}
