/** A room, under whichever name the school's list gives it. */
export type Ruangan = { id?: string; nama_ruangan?: string; nama_lokasi?: string; nama?: string; kode_ruangan?: string }

export const ruanganLabel = ({ nama_ruangan, nama_lokasi, nama, kode_ruangan }: Ruangan) =>
  `${nama_ruangan || nama_lokasi || nama || 'Ruangan'}${kode_ruangan ? ` (${kode_ruangan})` : ''}`
