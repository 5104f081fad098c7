/*
 * Edits the lines of a letterhead and previews the result at paper width. The line editor holds no
 * copy of its own: typing, a toggle, a move, a deletion or an addition hands the caller a whole
 * new array. Each handler builds on the array of the current render, so the caller has to pass the
 * new one back for the next edit to include it. The preview takes a letterhead that is already
 * resolved.
 */
import { ArrowUp, Bold, Italic, Plus, Trash2, Underline } from 'lucide-react'
import { useState } from 'react'

import { newId } from '@/core/ids'
import { PrintHeaderPure } from '@/print/letterhead/PrintHeaderPure'
import type { LetterheadLine, LetterheadRecord } from '@/print/letterhead/rules'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { scrollable } from '@/ui/controls/scrollable'
import { Select } from '@/ui/controls/Select'
import { TabSwitcher } from '@/ui/controls/Tabs'

import { blankLine, type DraftLine } from './letterheadDraft'

const fonts = ['Arial', 'Times New Roman', 'Book Antiqua', 'Bookman Old Style', 'Calibri']
/**
 * A stored size outside this list is put at its end by offered: 15 gives 8 to 24 and then 15 pt.
 * With none stored the first entry is added a second time, and the Set drops it.
 */
const sizes = [8, 9, 10, 11, 12, 13, 14, 16, 18, 20, 24]
/**
 * Each entry holds the line's property, the label and the icon. The const assertion keeps the
 * property names literal, so that line[style] passes the type check.
 */
const styles = [
  ['bold', 'Tebal', Bold],
  ['italic', 'Miring', Italic],
  ['underline', 'Garis bawah', Underline],
] as const

/** The usual choices, and the stored one where it is another. */
const offered = <Value extends string | number>(usual: Value[], now: Value | undefined, unit = '') =>
  [...new Set([...usual, now ?? usual[0]!])].map((value) => ({ value, label: `${value}${unit}` }))

/**
 * Rows are keyed by the draft's key and not by place, so the inputs stay with their line when
 * another is moved or removed.
 */
export function LetterheadLines({ lines, onChange }: { lines: DraftLine[]; onChange: (lines: DraftLine[]) => void }) {
  return (
    <div className="grid grid-cols-1 gap-3 lg:gap-2">
      {lines.map(({ key, line }, place) => {
        // Counts from one for the labels; place itself stays the index from zero that the array
        // calls use.
        const name = `baris ${place + 1}`
        // Puts a changed copy of this line into a new array and leaves the other entries as they
        // are. The key is carried over, or the row would be mounted anew at each keystroke and
        // lose the focus.
        const change = (changes: Partial<LetterheadLine>) =>
          onChange(lines.with(place, { key, line: { ...line, ...changes } }))
        // Moving up swaps two neighbours: for place 2 in a, b, c, toSpliced(1, 2, c, b) gives a,
        // c, b. The first row has no neighbour above, so its button is off, and the last remaining
        // line can't be deleted.
        return (
          <div key={key} className="flex flex-wrap items-center gap-1.5">
            <div className="min-w-0 flex-[1_1_20rem]">
              <AppInput
                aria-label={`Teks ${name}`}
                value={line.text}
                onChange={({ target }) => change({ text: target.value })}
              />
            </div>
            <div className="w-44">
              <Select
                aria-label={`Huruf ${name}`}
                placeholder="Huruf bawaan"
                options={offered(fonts, line.fontFamily)}
                value={line.fontFamily}
                onChange={(fontFamily) => change({ fontFamily })}
              />
            </div>
            <div className="w-24">
              <Select
                aria-label={`Ukuran ${name}`}
                placeholder="Ukuran"
                options={offered(sizes, line.fontSize, ' pt')}
                value={line.fontSize}
                onChange={(fontSize) => change({ fontSize })}
              />
            </div>
            <div className="flex">
              {styles.map(([style, label, icon]) => {
                // A style that isn't set counts as off, except bold, which counts as on. The first
                // press of bold on such a line therefore stores false.
                const isOn = line[style] ?? style === 'bold'
                return (
                  <IconButton
                    key={style}
                    label={`${label} ${name}`}
                    icon={icon}
                    aria-pressed={isOn}
                    className={isOn ? 'bg-pick-soft text-pick-ink' : ''}
                    onClick={() => change({ [style]: !isOn })}
                  />
                )
              })}
              <IconButton
                label={`Naikkan ${name}`}
                icon={ArrowUp}
                disabled={!place}
                onClick={() => onChange(lines.toSpliced(place - 1, 2, lines[place]!, lines[place - 1]!))}
              />
              <IconButton
                label={`Hapus ${name}`}
                icon={Trash2}
                disabled={lines.length < 2}
                isOnce
                onClick={() => onChange(lines.toSpliced(place, 1))}
              />
            </div>
          </div>
        )
      })}
      <AppButton
        variant="outline"
        className="justify-self-start"
        onClick={() => onChange([...lines, { key: newId(), line: blankLine }])}
      >
        <Plus aria-hidden /> Tambah Baris
      </AppButton>
    </div>
  )
}

/**
 * The ids are also the variants that PrintHeaderPure takes, so they must keep to these two words.
 */
const orientations = [
  { id: 'portrait', label: 'Portrait' },
  { id: 'landscape', label: 'Landscape' },
] as const

/** As wide as on A4 paper, so that lines break where they will in print. */
export function LetterheadPreview({ info }: { info: LetterheadRecord }) {
  // The orientation is for looking only: the caller doesn't hear of it, and it starts as portrait
  // at each mount.
  const [variant, turn] = useState<'portrait' | 'landscape'>('portrait')
  return (
    <div className="grid grid-cols-1 justify-items-start gap-2">
      <TabSwitcher aria-label="Orientasi pratinjau" options={orientations} activeTab={variant} onChange={turn} />
      <div {...scrollable('Pratinjau kop surat')} className="w-full overflow-x-auto rounded-md bg-sunken p-2">
        <div className="mx-auto bg-white p-[10mm]" style={{ width: variant === 'portrait' ? '210mm' : '297mm' }}>
          <PrintHeaderPure variant={variant} tenantInfo={info} showLogoDaerah showLogoSekolah />
        </div>
      </div>
    </div>
  )
}
