export type Orientation = 'portrait' | 'landscape'
export type ZoomMode = 'fit' | 'original' | 'custom'

/** A4 at 96 pixels an inch. */
export const sheetSizes: Record<Orientation, { width: number; height: number }> = {
  portrait: { width: 794, height: 1123 },
  landscape: { width: 1123, height: 794 },
}

export const DOCUMENT_ZOOM_STEPS = [0.25, 0.35, 0.5, 0.65, 0.75, 0.9, 1, 1.15, 1.25, 1.5, 1.75, 2, 2.5]

/** As far as one can zoom, in steps that can be told apart. */
export const zoomTo = (scale: number) => Math.round(Math.min(2.5, Math.max(0.25, scale)) * 100) / 100

// A step that is nearly where one stands would seem to do nothing.
export const zoomIn = (scale: number) => zoomTo(DOCUMENT_ZOOM_STEPS.find((step) => step > scale + 0.04) ?? scale + 0.25)
export const zoomOut = (scale: number) =>
  zoomTo(DOCUMENT_ZOOM_STEPS.findLast((step) => step < scale - 0.04) ?? scale - 0.25)

/** The scale at which a sheet is as wide as the desk. */
export const fitScale = (deskWidth: number, orientation: Orientation) =>
  Math.min(1.2, Math.max(0.25, (deskWidth - 24) / sheetSizes[orientation].width))
