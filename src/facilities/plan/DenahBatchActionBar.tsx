/*
 * Offers the actions for the boxes selected in the editor's store: labels, colours, turning,
 * mirroring, upright text and removal. The bar subscribes to the selection and sends its edits
 * back through changeSelected, which takes a function from a box to the fields to change; deletion
 * has its own editor method. Colours and labels open a second part, and one local state decides
 * which of them is shown. With nothing selected, a hint takes the place of the buttons.
 */
import { CaseUpper, FlipHorizontal2, FlipVertical2, Palette, Pencil, RotateCw, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useStore } from 'zustand'

import { AppButton, IconButton } from '@/ui/controls/AppButton'

import { BoxForm } from './BoxForm'
import type { Editor } from './editor'
import { DENAH_BORDER_PALETTE, DENAH_FILL_PALETTE, DENAH_TEXT_PALETTE } from './rules'

/**
 * Each row holds the caption, the field of the box that a swatch writes, and the colours on offer.
 * The const assertion keeps the field names as literals instead of plain strings.
 */
const palettes = [
  ['Isi', 'warna_bg', DENAH_FILL_PALETTE],
  ['Garis', 'warna_border', DENAH_BORDER_PALETTE],
  ['Teks', 'warna_teks', DENAH_TEXT_PALETTE],
] as const

/**
 * The three keys are present with undefined as their value, so the patch names each colour field
 * instead of leaving it out.
 */
const noColours = { warna_bg: undefined, warna_border: undefined, warna_teks: undefined }

/** What can be done with the selected boxes. It keeps its place, so that the canvas does not jump under a drag. */
export function DenahBatchActionBar({ editor }: { editor: Editor }) {
  // Turning and mirroring are worked out from each box's own values, so a mixed selection keeps
  // its differences. The remainder keeps the angle below 360: a box at 350 goes to 365 and ends at
  // 5, within the range that BoxForm accepts.
  const { store, changeSelected: change } = editor
  const selection = useStore(store, (state) => state.selection)
  // The first selected box speaks for the whole selection, and a box without the field counts as
  // upright. Pressing the button gives all selected boxes the opposite of this one value, so a
  // mixed selection becomes uniform.
  const isUpright = useStore(
    store,
    ({ nodes }) => nodes.find(({ id }) => id === selection[0])?.kunci_teks_tegak !== false,
  )
  // One value for both parts means that the colour row and the label form cannot be open together.
  // The colour button closes whichever is open.
  const [opened, open] = useState<'colours' | 'labels'>()
  // Gives the node itself when exactly one box is selected, and a falsy value otherwise. It both
  // enables the label button and supplies the form with its record.
  const single = selection.length === 1 && store.getState().nodes.find(({ id }) => id === selection[0])
  return (
    <div className="shrink-0 border-t bg-raised px-2">
      <div className="flex min-h-12 items-center gap-0.5 overflow-x-auto pr-14 sm:gap-2">
        {selection.length === 0 ? (
          <p className="px-1 text-sm text-muted">
            Pilih kotak untuk mengubahnya.
            <span className="max-lg:hidden"> Shift + klik atau Shift + seret memilih beberapa.</span>
          </p>
        ) : (
          <>
            <p className="px-1 text-sm font-semibold whitespace-nowrap">
              {selection.length} <span className="max-sm:sr-only">kotak dipilih</span>
            </p>
            <IconButton small label="Ubah label" icon={Pencil} disabled={!single} onClick={() => open('labels')} />
            <IconButton
              small
              label="Warna"
              icon={Palette}
              aria-expanded={opened === 'colours'}
              onClick={() => open(opened ? undefined : 'colours')}
            />
            <IconButton
              small
              label="Putar 15°"
              icon={RotateCw}
              onClick={() => change(({ rotation }) => ({ rotation: (rotation + 15) % 360 }))}
            />
            <IconButton
              small
              label="Cerminkan mendatar"
              icon={FlipHorizontal2}
              onClick={() => change(({ flip_h }) => ({ flip_h: !flip_h }))}
            />
            <IconButton
              small
              label="Cerminkan tegak"
              icon={FlipVertical2}
              onClick={() => change(({ flip_v }) => ({ flip_v: !flip_v }))}
            />
            <IconButton
              small
              label="Teks tetap tegak"
              icon={CaseUpper}
              variant={isUpright ? 'ecosystemSubtle' : 'ghost'}
              aria-pressed={isUpright}
              onClick={() => change(() => ({ kunci_teks_tegak: !isUpright }))}
            />
            <IconButton small label="Hapus kotak" icon={Trash2} variant="remove" onClick={editor.deleteSelected} />
          </>
        )}
      </div>
      {opened === 'colours' && selection.length > 0 && (
        <div className="flex flex-wrap items-center gap-x-5 gap-y-2 pr-14 pb-2 pl-1">
          {palettes.map(([name, field, colours]) => (
            <div key={field} className="flex items-center gap-1.5 text-sm">
              {name}
              {colours.map(({ label, value }) => (
                <button
                  key={value}
                  type="button"
                  aria-label={`${name} ${label}`}
                  title={label}
                  className="size-cell rounded-full border border-line-strong"
                  style={{ backgroundColor: value }}
                  onClick={() => change(() => ({ [field]: value }))}
                />
              ))}
            </div>
          ))}
          <AppButton size="sm" variant="outline" onClick={() => change(() => noColours)}>
            Warna bawaan
          </AppButton>
        </div>
      )}
      {opened === 'labels' && single && (
        <BoxForm node={single} onSave={(fields) => change(() => fields)} onClose={() => open(undefined)} />
      )}
    </div>
  )
}
