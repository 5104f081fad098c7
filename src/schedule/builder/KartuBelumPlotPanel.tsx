/*
 * Shows the cards of one class or teacher that still have hours to place, and passes a clicked
 * card back through `onCardClick`. It holds no state: what it shows follows from the list and the
 * selected ids in its props. Without a class or teacher it renders nothing, with an empty list a
 * line of success, and otherwise a row of buttons that scrolls sideways. Being memoised, it
 * renders again only when a prop changes by reference, so callers gain by keeping the list and the
 * callback stable.
 */
import clsx from 'clsx'
import { memo } from 'react'

import { getMapelColor } from '@/academic/subjects/rules'
import { Badge } from '@/ui/feedback/Badge'

import { HABITUATION_ACCENT } from './colours'

export type UnplottedCard = {
  id: string
  nama_mapel: string
  nama_guru?: string
  nama_kelas?: string
  /** The hours still to place, of the week's total. */
  durasi_jp: number
  total_jp: number
  is_pembiasaan?: boolean
}

/**
 * The two ids only decide whether the panel appears and which fallback name it uses. The list
 * isn't filtered by them here, so it must already belong to the selection.
 */
type Props = {
  selectedKelasId?: string
  selectedGuruId?: string
  targetName?: string
  unallocatedList: UnplottedCard[]
  onCardClick: (card: UnplottedCard) => void
}

const strip = 'flex flex-wrap items-center gap-x-3 gap-y-1'

/** What a class or a teacher still lacks. A card becomes the brush. */
export const KartuBelumPlotPanel = memo(function KartuBelumPlotPanel(props: Props) {
  const { selectedKelasId, selectedGuruId, targetName, unallocatedList: cards, onCardClick } = props
  if (!selectedKelasId && !selectedGuruId) return null
  // An empty list reads as fully placed, so a caller that passes one while still loading would
  // show the success line too early.
  if (!cards.length) {
    const name = targetName || (selectedKelasId ? 'Kelas Ini' : 'Guru Ini')
    return (
      <p className={`${strip} bg-success-soft px-3 py-2 text-sm text-success-ink`}>
        {`Seluruh kartu jadwal untuk ${name} telah 100% Terpasang di grid KBM!`}
        <Badge variant="success">✓ Lengkap (0 Unallocated)</Badge>
      </p>
    )
  }
  // Sums the hours left, not the weekly totals: cards with 2 of 4 and 3 of 3 hours left give 5.
  const hours = cards.reduce((sum, card) => sum + card.durasi_jp, 0)
  return (
    <section className="grid gap-2 p-3">
      <div className={strip}>
        <h3 className="font-semibold">{`Kartu Pelajaran Belum Diplott${targetName ? ` (${targetName})` : ''}:`}</h3>
        <Badge variant="warning">{`${cards.length} Mapel Sisa (${hours} JP Belum Terpasang)`}</Badge>
        <p className="text-sm text-muted">Klik kartu untuk langsung mengaktifkan kuas & plot ke sel jam kosong</p>
      </div>
      <div className="flex gap-2 overflow-x-auto pb-1">
        {cards.map((card) => {
          // Either the flag or the name is enough, in any letter case, so "Upacara Bendera" gets
          // the amber look even without `is_pembiasaan`.
          const isHabituation = card.is_pembiasaan || /PEMBIASAAN|UPACARA/i.test(card.nama_mapel)
          return (
            <button
              key={card.id}
              type="button"
              title={`Klik untuk mengaktifkan kuas ${card.nama_mapel} (${card.durasi_jp} JP tersisa)`}
              className={clsx(
                'grid w-52 shrink-0 rounded-md border-l-4 px-2.5 py-1.5 text-left text-xs -outline-offset-2 *:truncate',
                isHabituation ? 'bg-amber-soft text-amber-ink' : 'bg-neutral text-on-status',
              )}
              style={{ borderLeftColor: isHabituation ? HABITUATION_ACCENT : getMapelColor(card.nama_mapel).dotHex }}
              onClick={() => onCardClick(card)}
            >
              <b className="text-sm font-semibold">{card.nama_mapel}</b>
              {card.nama_guru && <span>{card.nama_guru}</span>}
              {card.nama_kelas && <span>{card.nama_kelas}</span>}
              <span>
                <b>Sisa {card.durasi_jp} JP</b> / {card.total_jp} JP
              </span>
            </button>
          )
        })}
      </div>
    </section>
  )
})
