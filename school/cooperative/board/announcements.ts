/*
 * Serves the cooperative's notices through the generic resource actions: signed-in users read
 * them, managers write them, and saving or removing one announces the change. The seeds put a few
 * sample notices in place, dated back from today.
 */
import { signedIn } from '../../engine/access.ts'
import type { Call, Family } from '../../engine/action.ts'
import { is, texts } from '../../engine/body.ts'
import { addDays, momentOf, today } from '../../engine/clock.ts'
import { resource } from '../../engine/resource.ts'

/**
 * Shared by the saved and removed hooks, so that both kinds of change send the same event.
 */
const tell = ({ announce }: Call) => announce('coop_announcement_update')

const notices = [
  [
    'Rapat Anggota Tahunan',
    'Seluruh anggota diundang hadir di Aula Utama mulai pukul 07.00. Bawalah kartu untuk presensi.',
  ],
  ['Batas setoran simpanan wajib', 'Simpanan wajib disetor paling lambat tanggal 20 setiap bulan di loket koperasi.'],
  [
    'Seragam olahraga tersedia kembali',
    'Semua ukuran sudah tersedia di toko dan dapat dibayar dari simpanan sukarela.',
  ],
  ['Jam layanan loket', 'Loket buka Senin sampai Jumat, pukul 07.30 sampai 14.00.'],
] as const

export const announcements: Family = {
  actions: resource('cooperative/announcements', {
    read: signedIn,
    write: ['coop.manage', 'cooperative.settings.manage'],
    search: ['title'],
    latest: 'createdAt',
    all: true,
    fields: { ...texts('title', 'content'), isImportant: is.flag },
    required: { title: 'Judul wajib diisi', content: 'Isi pengumuman wajib diisi' },
    // Time and author come from the server's clock and the user of the call; neither is among the
    // fields a client fills in.
    stamp: ({ user }) => ({ createdAt: new Date().toISOString(), authorName: user.full_name }),
    saved: tell,
    removed: tell,
  }),
  seeds: {
    cakrawala: {
      'cooperative/announcements': () =>
        notices.map(([title, content], n) => {
          // Spaces the samples nine days apart, starting three days ago: n = 0, 1, 2, 3 gives 3,
          // 12, 21 and 30 days back.
          const createdAt = momentOf(addDays(today(), -3 - n * 9), '09:00')
          return {
            id: `pengumuman-${n + 1}`,
            title,
            content,
            isImportant: n === 0,
            createdAt,
            authorName: 'Drs. Wahyu Nugroho',
          }
        }),
    },
  },
}
