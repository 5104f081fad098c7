/** How many hours a teacher gives a week. */
export type BebanGuru = {
  /** The teacher's. */
  id: string
  nama_guru: string
  current_jp?: number
  /** What the teacher's positions count for. */
  ekuivalen_position_jp?: number
  total_calculated_jp?: number
  max_jp?: number | null
  positions?: { name: string; ekuivalen_jp: number }[]
}
