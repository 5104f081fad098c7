/*
 * Sets up the paper, previews the first sheet and prints the chosen cards. The sheet settings
 * belong to the parent, and computeCardSheetLayout turns them into one job that the preview and
 * the print overlay share. Printing runs in a fixed order: mount the overlay, wait until the cards
 * are drawn, open the print dialog, then take the overlay away.
 */
import { Printer } from 'lucide-react'
import { Suspense, useState } from 'react'
import { flushSync } from 'react-dom'
import toast from 'react-hot-toast'

import type { SchoolProfile } from '@/academic/rules'
import { logger } from '@/core/logger'
import { cardsDrawn } from '@/print/preview/cardsDrawn'
import { PrintOverlay } from '@/print/preview/PrintOverlay'
import { AppButton } from '@/ui/controls/AppButton'
import { Checkbox } from '@/ui/controls/Checkbox'
import { Card } from '@/ui/frame/Page'

import { ChoiceBox, NumberBox } from './controls'
import { PrintableCard } from './embeds'
import { computeCardSheetLayout, type CardConfig, type CardPrintLayout } from './rules'
import type { Person } from './usePeople'

/**
 * Unlike a design's setConfig, setSheet expects the complete sheet, not just the changed field.
 */
type Props = {
  config: CardConfig
  sheet: CardPrintLayout
  setSheet: (sheet: CardPrintLayout) => void
  chosen: Person[]
  sekolah?: SchoolProfile | null
}

/**
 * The keys are the stored paper sizes. RFID hides orientation, margins and gaps below, and Custom
 * adds width and height.
 */
const papers = {
  A4: 'A4 (210 × 297 mm)',
  F4: 'F4 (210 × 330 mm)',
  RFID: 'Kartu RFID (85,6 × 54 mm)',
  Custom: 'Ukuran sendiri',
}
/**
 * The const assertion keeps the names as literals, so that sheet[field] is known to be a number.
 */
const lengths = [
  ['marginTop', 'Margin Atas'],
  ['marginBottom', 'Margin Bawah'],
  ['marginLeft', 'Margin Kiri'],
  ['marginRight', 'Margin Kanan'],
  ['gapX', 'Jarak Mendatar'],
  ['gapY', 'Jarak Tegak'],
] as const

export default function PrintTab({ config, sheet, setSheet, chosen, sekolah }: Props) {
  // Undefined means idle. The button shows its spinner while drawing, and the overlay stays
  // through both stages.
  const [stage, setStage] = useState<'drawing' | 'printing'>()
  const job = computeCardSheetLayout(config.template, sheet)
  const { itemsPerPage } = job.printLayout
  // With 10 places per sheet, 23 people make three pages of 10, 10 and 3. Nobody chosen gives no
  // pages.
  const pages = Array.from({ length: Math.ceil(chosen.length / itemsPerPage) }, (_, page) =>
    chosen.slice(page * itemsPerPage, (page + 1) * itemsPerPage),
  )
  // Copies the sheet as it was at this render, so two calls in one event would lose the first
  // change.
  const set = (field: keyof CardPrintLayout) => (value: unknown) => setSheet({ ...sheet, [field]: value })

  async function print() {
    // A normal state update would be rendered later; flushSync puts the overlay into the page
    // before the wait for its cards begins.
    flushSync(() => setStage('drawing'))
    try {
      // The allowance grows with the number of cards: 50 of them give 20,000.
      await cardsDrawn(10_000 + 200 * chosen.length)
      // Ends the spinner but keeps the overlay, which is what gets printed.
      setStage('printing')
      // Phones print after the call has returned.
      addEventListener('afterprint', () => setStage(undefined), { once: true })
      // The listener has to be in place first, since on browsers where this call blocks,
      // afterprint can fire before it returns.
      window.print()
    } catch (error) {
      logger.error('Cards were not printed:', error)
      // Takes the overlay away and frees the button, so the user can try again.
      setStage(undefined)
      toast.error('Kartu gagal disiapkan. Periksa koneksi, lalu coba lagi.')
    }
  }

  // Margins and gaps are cut off at zero in the handler as well, because min alone does not stop a
  // typed negative number. The overlay gets all the pages, the preview just the first, or an empty
  // list when nobody is chosen.
  return (
    <div className="grid items-start gap-4 lg:grid-cols-[24rem_minmax(0,1fr)]">
      <Card>
        <div className="grid grid-cols-2 gap-3 p-4">
          <div className="col-span-2 grid gap-3">
            <ChoiceBox label="Kertas" names={papers} value={sheet.paperSize} onChange={set('paperSize')} />
            {sheet.paperSize !== 'RFID' && (
              <ChoiceBox
                label="Orientasi Kertas"
                names={{ portrait: 'Tegak', landscape: 'Mendatar' }}
                value={sheet.orientation}
                onChange={set('orientation')}
              />
            )}
          </div>
          {sheet.paperSize === 'Custom' && (
            <>
              <NumberBox label="Lebar (mm)" value={sheet.customWidth ?? 210} onChange={set('customWidth')} />
              <NumberBox label="Tinggi (mm)" value={sheet.customHeight ?? 297} onChange={set('customHeight')} />
            </>
          )}
          {sheet.paperSize !== 'RFID' && (
            <>
              {lengths.map(([field, label]) => (
                <NumberBox
                  key={field}
                  label={`${label} (mm)`}
                  min={0}
                  value={sheet[field]}
                  onChange={(length) => set(field)(Math.max(0, length))}
                />
              ))}
              <Checkbox label="Tengah mendatar" checked={sheet.autoCenterX} onCheckedChange={set('autoCenterX')} />
              <Checkbox label="Tengah tegak" checked={sheet.autoCenterY} onCheckedChange={set('autoCenterY')} />
            </>
          )}
          <p role="status" className="col-span-2 text-sm text-muted">
            {chosen.length
              ? `${chosen.length} kartu pada ${pages.length} lembar${config.show_back_side ? ' bolak-balik' : ''}, ${itemsPerPage} per lembar. Cetak dengan skala 100%.`
              : 'Pilih dahulu nama-nama pada tab Data.'}
          </p>
          <AppButton
            className="col-span-2"
            disabled={!chosen.length}
            isLoading={stage === 'drawing'}
            onClick={() => void print()}
          >
            <Printer aria-hidden /> Cetak Kartu
          </AppButton>
        </div>
      </Card>
      <FirstSheet {...job} config={config} people={pages[0] ?? []} />
      <PrintOverlay isPrinting={!!stage} {...job} pages={pages} config={config} sekolah={sekolah} />
    </div>
  )
}

/**
 * Derived from the function's result, so a change to the layout reaches the preview's types
 * without a second definition. The preview draws at most 60 places, however many fit on the sheet.
 */
type SheetProps = ReturnType<typeof computeCardSheetLayout> & { config: CardConfig; people: Person[] }

/** Places that stay free are outlined. */
const FirstSheet = ({ printLayout: layout, printConfig: { gapX, gapY }, config, people }: SheetProps) => (
  <section aria-label="Pratinjau lembar pertama" className="@container overflow-x-auto rounded-lg bg-desk p-3">
    <div
      className="mx-auto grid [zoom:0.38] content-start overflow-hidden shadow-pop @lg:[zoom:0.55]"
      style={{
        background: '#ffffff',
        width: `${layout.finalW}mm`,
        height: `${layout.finalH}mm`,
        padding: `${layout.effectiveMarginTop}mm 0 0 ${layout.effectiveMarginLeft}mm`,
        gap: `${gapY}mm ${gapX}mm`,
        gridTemplateColumns: `repeat(${layout.cols}, ${layout.cardW}mm)`,
        gridAutoRows: `${layout.cardH}mm`,
      }}
    >
      {Array.from({ length: Math.min(layout.itemsPerPage, 60) }, (_, place) => (
        <Suspense key={place}>
          {people[place] ? (
            <PrintableCard student={people[place]} config={config} />
          ) : (
            <div className="rounded-xl border-2 border-dashed border-line-strong" />
          )}
        </Suspense>
      ))}
    </div>
  </section>
)
