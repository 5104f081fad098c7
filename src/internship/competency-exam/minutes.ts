import { studentsOf, type UkkSession } from './sessions'

export type MinutesPhoto = string | { url: string; caption?: string | null }

export type UkkMinutes = Record<'id' | 'nama_sesi' | 'tanggal' | 'jam_mulai' | 'jam_selesai' | 'ruang', string> &
  Record<'catatan_pelaksanaan' | 'kendala' | 'status', string> &
  Record<'penguji_internal' | 'penguji_eksternal' | 'mitra_nama' | 'panitia', string> &
  Record<'jumlah_peserta' | 'jumlah_hadir' | 'jumlah_tidak_hadir', number> &
  Partial<Record<'jadwal_id' | 'ttd_penguji_internal' | 'ttd_penguji_eksternal' | 'ttd_panitia', string | null>> & {
    foto_dokumentasi: MinutesPhoto[]
  }

export const photoOf = (photo: MinutesPhoto) =>
  typeof photo === 'string' ? { url: photo, caption: '' } : { url: photo.url, caption: photo.caption ?? '' }

/** Sessions may share a name, so the name counts only for minutes that belong to none. */
export const minutesOf = (session: UkkSession, all: UkkMinutes[]) =>
  all.find(({ jadwal_id }) => jadwal_id === session.id) ??
  all.find(({ jadwal_id, nama_sesi }) => !jadwal_id && nama_sesi === session.nama_sesi)

export const blankMinutes: Omit<UkkMinutes, 'id'> = {
  nama_sesi: '',
  tanggal: '',
  jam_mulai: '',
  jam_selesai: '',
  ruang: '',
  jumlah_peserta: 0,
  jumlah_hadir: 0,
  jumlah_tidak_hadir: 0,
  catatan_pelaksanaan: '',
  kendala: '',
  penguji_internal: '',
  penguji_eksternal: '',
  mitra_nama: '',
  panitia: '',
  status: 'SELESAI',
  foto_dokumentasi: [],
}

/** What a session says about its minutes. What it leaves empty is left out, and so stays as it is. */
export function takenFrom(session: UkkSession): Partial<UkkMinutes> {
  const { nama_sesi, tanggal, jam_mulai, jam_selesai, ruang, mitra_nama } = session
  const examiners = { penguji_internal: session.asesor_internal, penguji_eksternal: session.asesor_eksternal }
  const texts = Object.entries({ nama_sesi, tanggal, jam_mulai, jam_selesai, ruang, mitra_nama, ...examiners })
  const count = studentsOf(session).length
  return {
    ...Object.fromEntries(texts.filter(([, value]) => value)),
    jumlah_peserta: count,
    jumlah_hadir: count,
    jumlah_tidak_hadir: 0,
  }
}

type Start = { session?: UkkSession; isLinked: boolean; count: number; today: string; panitia: string }

/** Minutes that are not linked to their session only borrow its data. */
export const newMinutes = ({ session, isLinked, count, today, panitia }: Start): UkkMinutes => ({
  ...blankMinutes,
  id: `ba_${Date.now()}`,
  nama_sesi: `Sesi ${count + 1}`,
  tanggal: today,
  jam_mulai: '07:30',
  jam_selesai: '11:30',
  ruang: isLinked ? 'Lab Kejuruan 1' : 'Lab Komputer 1',
  catatan_pelaksanaan: 'Pelaksanaan Ujian UKK berjalan dengan aman, tertib, dan lancar sesuai dengan SOP teknis.',
  panitia,
  ...(session && takenFrom(session)),
  ...(isLinked && { jadwal_id: session?.id }),
})

/** Lays what somebody changed in their copy over the minutes as they are stored now, which a colleague may have signed. */
export function mergeMinutes(stored: UkkMinutes, copy: UkkMinutes, edited: UkkMinutes): UkkMinutes {
  const isSame = (a: unknown, b: unknown) => JSON.stringify(a ?? '') === JSON.stringify(b ?? '')
  const changes = Object.entries(edited).filter(([name, value]) => !isSame(value, copy[name as keyof UkkMinutes]))
  const known = [...copy.foto_dokumentasi, ...edited.foto_dokumentasi].map((photo) => photoOf(photo).url)
  const theirs = stored.foto_dokumentasi.filter((photo) => !known.includes(photoOf(photo).url))
  const minutes: UkkMinutes = { ...stored, ...Object.fromEntries(changes) }
  return {
    ...minutes,
    jumlah_tidak_hadir: Math.max(0, minutes.jumlah_peserta - minutes.jumlah_hadir),
    ...(!isSame(edited.foto_dokumentasi, copy.foto_dokumentasi) && {
      foto_dokumentasi: [...edited.foto_dokumentasi, ...theirs],
    }),
  }
}
