/*
 * Shows the back of a card in each style and prints a sample job through PrintOverlay. The button
 * mounts the overlay, opens the browser's dialog half a second later and then takes the overlay
 * away. The job has two groups of people, seven and two, each with a sheet of fronts and one of
 * backs.
 */
import { useState } from 'react'

import { DEFAULT_STUDENT_CARD_CONFIG, type CardConfig } from '@/attendance/cards/rules'
import { AppButton } from '@/ui/controls/AppButton'

import { CardBack } from './CardBack'
import { PrintOverlay } from './PrintOverlay'

const design: CardConfig = {
  ...DEFAULT_STUDENT_CARD_CONFIG,
  show_back_side: true,
  back_rules: `
    Kartu ini wajib dibawa selama berada di lingkungan sekolah.
    Kehilangan kartu segera dilaporkan kepada petugas tata usaha.

    Kartu tidak boleh dipinjamkan kepada siapa pun.`,
  back_show_signature: true,
  back_principal_name: 'Dr. H. Bambang Sutrisno, M.Pd.',
  back_principal_nip: 'NIP. 196805121994031007',
  school_name: 'SMK Bina Nusa 2 Karangsari',
  school_address: 'Jl. Raya Cibogo No. 118, Karangsari, Kabupaten Subang',
}
const styles = ['default', 'full-header', 'accent-border', 'minimal', 'split-gradient']

/**
 * Across, 20 + 3 × 54 + 2 × 4 = 190 mm leaves 20 mm at the right, so the cards are centred. Down,
 * three rows end at 15 + 3 × 85.6 + 2 × 4 = 279.8 of 297 mm.
 */
const sheet = {
  finalW: 210,
  finalH: 297,
  cols: 3,
  cardW: 54,
  cardH: 85.6,
  effectiveMarginLeft: 20,
  effectiveMarginTop: 15,
}
const people = Array.from({ length: 7 }, (_, i) => ({ id: String(i), nama_siswa: `Siswa ${i + 1}` }))

export default function CardsDemo() {
  const [isPrinting, setPrinting] = useState(false)
  const print = () => {
    setPrinting(true)
    // The overlay must be in the page before the dialog opens, and React draws it after this
    // handler has returned.
    setTimeout(() => {
      window.print()
      setPrinting(false)
    }, 500)
  }
  return (
    <div className="grid justify-items-start gap-4">
      <AppButton onClick={print}>Cetak 7 Kartu</AppButton>
      <div className="flex flex-wrap gap-4">
        {styles.map((back_style) => (
          <CardBack key={back_style} config={{ ...design, back_style }} />
        ))}
        <CardBack config={{ template: 'horizontal', back_show_signature: true, show_border: true }} />
      </div>
      <PrintOverlay
        isPrinting={isPrinting}
        pages={[people, people.slice(0, 2)]}
        printLayout={sheet}
        printConfig={{ paperSize: 'A4', orientation: 'portrait', gapX: 4, gapY: 4 }}
        config={design}
      />
    </div>
  )
}
