/*
 * Shows a Leaflet map under the plan and keeps it in step with the config in both directions. The
 * first effect loads the library and creates the map; later effects apply tiles, view and lock to
 * it. Moves by the user come back through report, while moves made from the config are marked so
 * that they are not reported. Dragging is done here rather than by Leaflet, because the map may be
 * turned and the canvas zoomed.
 */
import clsx from 'clsx'
import type * as Leaflet from 'leaflet'
import { memo, useEffect, useEffectEvent, useRef, useState, type PointerEvent } from 'react'

import { logger } from '@/core/logger'

import { beginsDrag, followDrag } from './dragging'
import { mapEnlargement, tileSourceOf, toSixDecimals, type DenahMapGuideConfig } from './rules'

type View = Pick<DenahMapGuideConfig, 'lat' | 'lng' | 'zoom'>
type Props = {
  config: DenahMapGuideConfig
  width: number
  height: number
  /** Without it the map stays locked. */
  onMapChange?: (view: View) => void
}

/**
 * Waits for the stylesheet as well, so that no map is created before its styles are there, and
 * returns only the library.
 */
const loadLeaflet = async () => (await Promise.all([import('leaflet'), import('leaflet/dist/leaflet.css')]))[0]

/** The campus as the map shows it, behind the boxes. */
export default memo(function DenahMapGuideLayer({ config, width, height, onMapChange }: Props) {
  const { lat, lng, zoom, layer, opacity, rotation } = config
  const isLocked = config.is_locked || !onMapChange
  const enlargement = mapEnlargement(width, height, rotation)
  // A turned map of the plan's own size would leave corners bare, so it is drawn larger and
  // centred behind the clipped frame. With a width of 1000 and a factor of 1.4 it is 1400 wide and
  // starts at -200.
  const size = { width: Math.round(width * enlargement), height: Math.round(height * enlargement) }
  const element = useRef<HTMLDivElement>(null)
  // True only while the view effect moves the map. Leaflet fires moveend for those moves too, and
  // reporting them would send the config's own values back as a change.
  const isOwnMove = useRef(false)
  const [{ map, leaflet }, setLoaded] = useState<{ map?: Leaflet.Map; leaflet?: typeof Leaflet }>({})
  // Effects end and begin again when a desk's section is left and opened: the map that they knew is gone by then.
  const isAlive = useRef<Leaflet.Map>(undefined)

  // An effect event sees the latest lock and handler, although the listener is attached only once.
  const report = useEffectEvent((moved: Leaflet.Map) => {
    const centre = moved.getCenter()
    if (!isOwnMove.current && !isLocked)
      onMapChange({ lat: toSixDecimals(centre.lat), lng: toSixDecimals(centre.lng), zoom: moved.getZoom() })
  })
  // Lets the creating effect read the current place without depending on it; otherwise each move
  // would destroy the map and build a new one.
  const firstView = useEffectEvent(() => ({ center: { lat, lng }, zoom }))

  useEffect(() => {
    // Loading may finish after the effect has ended. The mark then stops a map from being created
    // that no cleanup would remove.
    let hasEnded = false
    const create = (library: typeof Leaflet) => {
      if (hasEnded) return
      const created = library.map(element.current!, { ...options, ...firstView() })
      created.on('moveend zoomend', () => report(created))
      isAlive.current = created
      setLoaded({ map: created, leaflet: library })
    }
    loadLeaflet().then(create, (error: unknown) => logger.error('Gagal memuat peta:', error))
    return () => {
      hasEnded = true
      isAlive.current?.remove()
      isAlive.current = undefined
    }
  }, [])

  useEffect(() => {
    const source = tileSourceOf(layer)
    // The state may still hold a removed map when effects begin again; comparing it with the ref
    // skips that one until the new map is set.
    if (!map || map !== isAlive.current || !source) return
    const { url, maxNativeZoom = 19, subdomains = 'abc' } = source
    // The library is set in the same state update as the map, so it exists whenever the map does.
    // Tile sources that give no native limit use 19.
    const tiles = leaflet!.tileLayer(url, { ...tileOptions, maxNativeZoom, subdomains }).addTo(map)
    return () => void tiles.remove()
  }, [map, leaflet, layer])

  useEffect(() => {
    if (!map || map !== isAlive.current) return
    const centre = map.getCenter()
    // Smaller differences are what the map has just reported itself.
    const isThere =
      Math.abs(centre.lat - lat) <= 0.0001 &&
      Math.abs(centre.lng - lng) <= 0.0001 &&
      Math.abs(map.getZoom() - zoom) <= 0.05
    // Without animation, setView and invalidateSize fire their events before they return, so the
    // mark can be cleared right after them. An animated move would end later and be taken for the
    // user's.
    isOwnMove.current = true
    // A running animation is stopped first, so that it cannot carry the map on from the new place.
    if (!isThere) map.stop().setView({ lat, lng }, zoom, { animate: false })
    map.invalidateSize({ animate: false })
    isOwnMove.current = false
  }, [map, lat, lng, zoom, size.width, size.height])

  // Zooming is switched at run time because the lock can change during the map's life. Leaflet's
  // own dragging stays off either way.
  useEffect(() => {
    if (!map || map !== isAlive.current) return
    for (const input of [map.scrollWheelZoom, map.doubleClickZoom, map.touchZoom])
      input[isLocked ? 'disable' : 'enable']()
  }, [map, isLocked])

  /** The map's own dragging knows neither that it is turned nor how far the plan is zoomed. */
  function press(event: PointerEvent<HTMLElement>) {
    event.stopPropagation()
    if (!map || !beginsDrag(event)) return
    // The frame itself is not turned, so its width on screen over its width in the layout is the
    // zoom of the plan.
    const scale = event.currentTarget.getBoundingClientRect().width / width
    const [cos, sin] = [Math.cos((rotation * Math.PI) / 180), Math.sin((rotation * Math.PI) / 180)]
    let done = { x: 0, y: 0 }
    followDrag(event, (dx, dy) => {
      // Turns the pointer's path back into the map's own axes and undoes the zoom. At 90° and
      // scale 2, dragging 100 to the right gives x 0 and y -50, so the map is panned by 50 along
      // its vertical axis.
      const to = { x: Math.round((dx * cos + dy * sin) / scale), y: Math.round((dy * cos - dx * sin) / scale) }
      // The distances are totals since the press, so only the part not yet done is panned.
      // Rounding the totals rather than the steps keeps small errors from adding up.
      map.panBy([done.x - to.x, done.y - to.y], { animate: false })
      done = to
    })
  }

  return (
    <div
      className={clsx('absolute top-0 left-0 isolate overflow-clip', isLocked ? 'pointer-events-none' : 'cursor-grab')}
      style={{ width, height, opacity }}
      onPointerDown={press}
      onTouchMove={(event) => event.stopPropagation()}
    >
      <div
        className="absolute transition-transform duration-100 ease-out"
        style={{
          ...size,
          left: (width - size.width) / 2,
          top: (height - size.height) / 2,
          transform: `rotate(${rotation}deg)`,
        }}
      >
        <div ref={element} className="size-full" />
      </div>
    </div>
  )
})

/** It zooms about its centre, the one point that turning leaves in place. */
const options: Leaflet.MapOptions = {
  minZoom: 12,
  maxZoom: 24,
  zoomSnap: 0.1,
  zoomDelta: 0.2,
  wheelPxPerZoomLevel: 100,
  zoomControl: false,
  attributionControl: false,
  dragging: false,
  keyboard: false,
  boxZoom: false,
  scrollWheelZoom: 'center',
  doubleClickZoom: 'center',
  touchZoom: 'center',
}

/**
 * Above a source's native limit Leaflet enlarges the tiles of that level, so zoom 24 over a limit
 * of 19 shows them 32 times as large. With crossOrigin the tiles are requested through CORS,
 * without which a canvas they are drawn on could not be read back.
 */
const tileOptions: Leaflet.TileLayerOptions = {
  maxZoom: 24,
  keepBuffer: 8,
  updateWhenZooming: true,
  updateWhenIdle: false,
  crossOrigin: true,
  errorTileUrl: 'data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw==',
}
