import type { Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { addDays, today } from '../engine/clock.ts'
import { resource } from '../engine/resource.ts'
import type { Doc, Seed } from '../engine/store.ts'

const path = 'correspondence/surat-keluar'

/** Each of these offices prints letters of its own, which enter themselves here. */
const offices = [
  'correspondence.outbox.manage',
  'kesiswaan.manage',
  'bpbk.manage',
  'hubin.manage',
  'attendance.reports.view',
]

/** The register of outgoing letters. */
export const letters: Family = {
  actions: resource(path, {
    search: ['judul', 'nomor_surat', 'tujuan_surat'],
    filters: { kategori_surat: 'text', siswa_id: 'id' },
    one: { Siswa: 'academic/siswa' },
    latest: 'tanggal_surat',
    fields: {
      ...texts('nomor_surat', 'judul', 'tujuan_surat', 'isi_ringkas', 'kategori_surat', 'status'),
      tanggal_surat: is.date,
      siswa_id: is.id,
    },
    stamp: ({ user, body }) => ({ tanggal_surat: body.tanggal_surat ?? today(), created_by: user.id }),
    // Letters speak of single pupils: nobody else reads them.
    read: ['correspondence.outbox.view', ...offices],
    create: offices,
    write: 'correspondence.outbox',
  }),
  seeds: { cakrawala: { [path]: seedLetters } },
}

const origin = (module: string, agenda: string) =>
  `Digenerasikan dari modul Cetak Berkas (${module}). Agenda: ${agenda}`

function seedLetters(school: Parameters<Seed>[0]): Doc[] {
  const pupils = school.find('academic/siswa').filter(({ kelas_id }) => kelas_id)
  const year = today().slice(0, 4)
  const parents = 'Orang Tua / Wali Siswa'
  return Array.from({ length: 26 }, (_, place) => {
    const about = { siswa_id: pupils[(place * 31) % pupils.length]?.id, tujuan_surat: parents }
    const kinds = [
      {
        ...about,
        kategori_surat: 'Panggilan',
        judul: 'Surat Panggilan Orang Tua: Keterlambatan berulang',
        isi_ringkas: origin('kesiswaan', 'Keterlambatan berulang'),
      },
      {
        ...about,
        kategori_surat: 'Peringatan',
        judul: 'Surat Peringatan Ketidakhadiran Siswa (SP)',
        isi_ringkas: origin('attendance', '-'),
      },
      {
        kategori_surat: 'Dinas',
        judul: 'Permohonan Narasumber Pekan Literasi',
        tujuan_surat: 'Dinas Perpustakaan dan Arsip Kota Bandung',
        isi_ringkas: 'Permohonan narasumber untuk Pekan Literasi',
      },
    ]
    return {
      id: `surat-${place + 1}`,
      nomor_surat: `800 / ${String(126 - place).padStart(3, '0')} / TU / ${year}`,
      tanggal_surat: addDays(today(), -3 * place),
      status: ['MENUNGGU_TTD', 'DIKIRIM', 'DIKIRIM', 'DRAFT'][place % 4],
      ...kinds[place % 3],
    }
  })
}
