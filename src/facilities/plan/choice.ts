import { findRoom } from './boxes'
import { CANVAS, type DenahPlan, type Highlight, type PlanType, type RoomRow, type UnassignedRoom } from './records'

const typeFor = ({ highlightRoomCode, eventName }: Highlight): PlanType =>
  highlightRoomCode || eventName ? 'EVENT_UJIAN' : 'MASTER_SARPRAS'

/** The plan that fits a caller best. An exam may be spread over several: then the one with the room asked for. */
export function choosePlan(plans: DenahPlan[], wish: Highlight & { denahId?: string; tipe?: PlanType }) {
  const ofType = [wish.tipe, typeFor(wish), 'EVENT_UJIAN', 'MASTER_SARPRAS'].map((type) => {
    const fitting = plans.filter(({ tipe }) => tipe === type)
    return fitting.find(({ elements }) => findRoom(elements, wish.highlightRoomCode)) ?? fitting[0]
  })
  return plans.find(({ id }) => id === wish.denahId) ?? ofType.find(Boolean) ?? plans[0]
}

/** What a school without any plan is given. */
export const firstPlanFor = (wish: Highlight) => ({
  nama_denah: wish.eventName ? `Denah ${wish.eventName}` : 'Denah Kampus & Ruang Ujian',
  tipe: typeFor(wish),
  lantai: 1,
  canvas_width: CANVAS.canvas_width,
  canvas_height: CANVAS.canvas_height,
  elements: [],
})

/** Kept in memory only, where the server has no plan to give. */
export const standByPlan = (wish: Highlight): DenahPlan => ({
  ...CANVAS,
  ...firstPlanFor(wish),
  id: 'local-denah-fallback',
  is_active: true,
})

export const placeableRooms = (rows: RoomRow[]): UnassignedRoom[] =>
  rows
    .filter(({ slot_ruang }) => slot_ruang?.trim())
    .map(({ slot_ruang, nama_ruang, nama_kelas, kelas_id, tingkat }) => ({
      slot_ruang,
      nama_ruang,
      kelas_nama: nama_kelas,
      kelas_id,
      tingkat,
    }))

/** One plan for each floor, the highest first; of several, the one in this building. */
export function floorsOf(plans: DenahPlan[], gedung?: string | null) {
  const byFloor = new Map<number, DenahPlan>()
  for (const plan of plans) {
    if (!byFloor.has(plan.lantai) || (gedung && plan.gedung === gedung)) byFloor.set(plan.lantai, plan)
  }
  return [...byFloor.values()].sort((a, b) => b.lantai - a.lantai)
}

export const floorName = (lantai: number) => (lantai > 0 ? `${lantai}F` : lantai === 0 ? 'GF' : `B${-lantai}`)
