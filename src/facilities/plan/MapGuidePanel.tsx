/*
 * Draws the controls of a plan's satellite map and passes each setting straight on to the editor.
 * What they show is read from the `map` part of the editor's store, and a change goes back through
 * `changeMap` as a patch of the changed fields. The only state held here is whether the location
 * dialog is open.
 */
import { MapPin } from 'lucide-react'
import { useState } from 'react'
import { useStore } from 'zustand'

import { AppButton } from '@/ui/controls/AppButton'
import { LabelledSelect } from '@/ui/controls/LabelledSelect'
import { LabelledSwitch } from '@/ui/controls/LabelledSwitch'

import { DenahLocationModal } from './DenahLocationModal'
import type { Editor } from './editor'
import { tileSources } from './guides'
import { tileSourceOf, type DenahPlan } from './rules'
import { Slider } from './Slider'

/** The map's controls, where the installation has a map. */
export function MapGuidePanel({ editor, denah }: { editor: Editor; denah: DenahPlan }) {
  const { changeMap: change, camera } = editor
  // Picks out `map` alone, so that moving a box does not render the panel again.
  const map = useStore(editor.store, (state) => state.map)
  const [isLocating, locate] = useState(false)
  // `source` is kept in each option because the select finds the current layer by comparing source
  // objects, not keys. That works only while `tileSourceOf` returns the very objects held in
  // `tileSources`.
  const layers = Object.entries(tileSources).map(([value, source]) => ({ value, label: source.label ?? value, source }))
  // Has to stay below the hooks, which React needs in the same order at each render.
  if (!layers.length) return null
  return (
    <section className="grid gap-2">
      <h3 className="font-semibold">Peta Satelit</h3>
      <LabelledSwitch label="Tampilkan peta" checked={map.enabled} onChange={(enabled) => change({ enabled })} />
      {map.enabled && (
        <>
          <p className="line-clamp-2 text-sm text-muted">{map.location_name}</p>
          <AppButton variant="outline" onClick={() => locate(true)}>
            <MapPin aria-hidden /> Atur Lokasi
          </AppButton>
          <LabelledSwitch label="Kunci peta" checked={map.is_locked} onChange={(is_locked) => change({ is_locked })} />
          {layers.length > 1 && (
            <LabelledSelect
              label="Jenis peta"
              options={layers}
              value={layers.find(({ source }) => source === tileSourceOf(map.layer))?.value}
              onChange={(layer) => change({ layer })}
            />
          )}
          <Slider
            label="Perbesaran peta"
            unit=""
            min={12}
            max={24}
            step={0.1}
            value={map.zoom}
            onChange={(zoom) => change({ zoom })}
          />
          <Slider
            label="Putaran peta"
            unit="°"
            min={-180}
            max={180}
            step={1}
            value={map.rotation}
            onChange={(rotation) => change({ rotation })}
          />
          <Slider
            label="Opasitas peta"
            unit="%"
            min={0.1}
            max={1}
            step={0.05}
            value={map.opacity}
            onChange={(opacity) => change({ opacity })}
          />
        </>
      )}
      {isLocating && (
        <DenahLocationModal
          onChange={(place) => {
            // `place` is merged into the map's settings, so its fields must bear the same names.
            // On a canvas of 2000 by 1200 the camera then goes to (1000, 600).
            change(place)
            // That is where the place now lies.
            camera.centreOn({ x: denah.canvas_width / 2, y: denah.canvas_height / 2 })
          }}
          onClose={() => locate(false)}
        />
      )}
    </section>
  )
}
