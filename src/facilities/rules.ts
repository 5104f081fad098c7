/** A room, under whichever name the school's list gives it. */
export type Ruangan = { id?: string; nama_ruangan?: string; nama_lokasi?: string; nama?: string; kode_ruangan?: string }

export const ruanganLabel = ({ nama_ruangan, nama_lokasi, nama, kode_ruangan }: Ruangan) =>
  `${nama_ruangan || nama_lokasi || nama || 'Ruangan'}${kode_ruangan ? ` (${kode_ruangan})` : ''}`

type Labelled = { tingkat?: number | null } & Partial<Record<'label_sub' | 'catatan' | 'label_utama', string | null>>

/** The grade that a room serves, as it is set or as its labels name it. Of several, the highest counts. */
export function detectDenahNodeTingkat({ tingkat, label_sub, catatan, label_utama }: Labelled) {
  if (tingkat && tingkat >= 10 && tingkat <= 13) return tingkat
  const labels = [label_sub, catatan, label_utama].join(' ')
  const place = [/\b(XIII|13)\b/i, /\b(XII|12)\b/i, /\b(XI|11)\b/i, /\b(X|10)\b/i].findIndex((grade) =>
    grade.test(labels),
  )
  return place < 0 ? null : 13 - place
}
