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

/** The list in an answer, wherever the server has put it. */
export function extractListFromResponse<Row>(answer: unknown): Row[] {
  const within = (value: unknown, key: string) =>
    typeof value === 'object' && value !== null ? (value as Record<string, unknown>)[key] : undefined
  const data = within(answer, 'data')
  const found = [answer, data, within(data, 'data'), within(data, 'list')].find(Array.isArray)
  return (found as Row[] | undefined) ?? []
}
