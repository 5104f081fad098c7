import { hasHistory, sentUnit, type UnitPengajaran } from './rules'

export const SUMATIF_SLOT_OPTIONS = [
  { value: '', label: 'Fleksibel (Auto)' },
  { value: 'sumatif_1', label: 'SUM 1 (Sumatif 1)' },
  { value: 'sumatif_2', label: 'SUM 2 (Sumatif 2)' },
  { value: 'sumatif_3', label: 'SUM 3 (Sumatif 3)' },
  { value: 'sumatif_4', label: 'SUM 4 (Sumatif 4)' },
]

/** A unit while it is edited. */
export type UnitEntry = {
  /** Absent until it is saved. */
  id?: string
  nama_unit: string
  guru_id: string
  jp_alokasi: number
  /** An empty text is any slot that is free. */
  target_sumatif_slot: string
  is_active: boolean
  _hasHistory?: boolean
}

/** The unit that follows so many others. */
export const newUnit = (position: number, guru_id = '', nama_unit = `Sub-Materi ${position}`): UnitEntry => ({
  nama_unit,
  guru_id,
  jp_alokasi: 2,
  target_sumatif_slot: position <= 4 ? `sumatif_${position}` : '',
  is_active: true,
})

/** An assignment's units as they are stored; one that has none is taught in a single unit. */
export const entriesOf = (units: UnitPengajaran[], guru_id: string): UnitEntry[] =>
  units.length
    ? units.map((unit) => ({
        id: unit.id,
        nama_unit: unit.nama_unit,
        guru_id: unit.guru_id,
        jp_alokasi: unit.jp_alokasi || 2,
        target_sumatif_slot: unit.target_sumatif_slot ?? '',
        is_active: unit.is_active,
        _hasHistory: hasHistory(unit),
      }))
    : [newUnit(1, guru_id, 'Unit 1')]

/** A subject is shared from two units on. */
export function splitUnits([first = newUnit(1), ...others]: UnitEntry[], guru_id: string): UnitEntry[] {
  if (others.length) return [first, ...others]
  const one = {
    ...first,
    nama_unit: first.nama_unit || 'Sub-Materi 1',
    guru_id: first.guru_id || guru_id,
    target_sumatif_slot: first.target_sumatif_slot || 'sumatif_1',
  }
  return [one, newUnit(2, guru_id)]
}

/** Units that are switched off need both as well: they are stored with the others. */
export const areComplete = (units: UnitEntry[]) => units.every((unit) => unit.guru_id && unit.nama_unit.trim())

export const totalJp = (units: UnitEntry[]) =>
  units.reduce((sum, { is_active, jp_alokasi }) => sum + (is_active ? jp_alokasi || 0 : 0), 0)

/** The units of a stored assignment: those with an id are changed, the others added. */
export const changedUnits = (units: UnitEntry[]) =>
  units.map((unit, i) => ({ ...(unit.id && { id: unit.id }), ...sentUnit(unit, i), is_active: unit.is_active }))
