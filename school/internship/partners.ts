import { insiders } from '../engine/access.ts'
import type { Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { addDays, today } from '../engine/clock.ts'
import { resource } from '../engine/resource.ts'
import { nameOf, phoneOf } from '../seed/names.ts'

export const partners: Family = {
  actions: resource('hubin/mitra', {
    search: ['nama', 'bidang'],
    count: { SiswaPkl: 'hubin/penempatan.mitra_id' },
    required: { nama: 'Nama mitra wajib diisi.' },
    sheet: { columns: { nama: 'Nama Mitra', bidang: 'Bidang', alamat: 'Alamat' }, key: ['nama'] },
    fields: {
      ...texts('nama', 'bidang', 'alamat', 'kontak', 'logo_url', 'kompetensi_keahlian'),
      ...texts('pic_nama', 'pic_jabatan', 'pic_telepon', 'pic_email', 'mou_nomor', 'mou_status', 'mou_url'),
      mou_tanggal_mulai: is.date,
      mou_tanggal_berakhir: is.date,
      kuota_pkl: is.number,
      latitude: is.number,
      longitude: is.number,
      radius: is.number,
    },
    read: insiders,
    write: 'hubin.partners',
  }),
  seeds: { cakrawala: { 'hubin/mitra': () => companies.map(partner) } },
}

/** Name, field, places, street, and in how many days the agreement ends. */
const companies = [
  ['PT Astra Otoparts Cabang Bandung', 'Otomotif', 30, 'Jl. Soekarno-Hatta No. 438', 400],
  ['PT Telkom Akses Bandung', 'Telekomunikasi', 30, 'Jl. Lembong No. 11', 20],
  ['Bank BJB Cabang Cibiru', 'Keuangan', 24, 'Jl. Raya Cibiru No. 52', 700],
  ['CV Cipta Digital Kreasi Nusantara', 'Perangkat Lunak', 28, 'Jl. Terusan Buah Batu No. 17', 250],
  ['Hotel Savoy Homann', 'Perhotelan dan Kuliner', 16, 'Jl. Asia Afrika No. 112', -40],
  ['Garmen Rajawali Mulia', 'Busana', 0, 'Jl. Rancaekek Km. 21', null],
  ['PT PLN (Persero) UP3 Bandung', 'Ketenagalistrikan', 25, 'Jl. Soekarno-Hatta No. 436', 500],
  ['Percetakan Sinar Jaya Abadi', 'Desain Grafis', 3, 'Jl. Pagarsih No. 90', 120],
] as const

function partner([nama, bidang, kuota_pkl, street, agreed]: (typeof companies)[number], n: number) {
  const inDays = (days: number) => `${addDays(today(), days)}T00:00:00.000Z`
  return {
    id: `mitra-${n + 1}`,
    nama,
    bidang,
    kuota_pkl,
    alamat: `${street}, Bandung`,
    pic_nama: nameOf(n + 40_000),
    pic_jabatan: 'Staf HRD',
    pic_telepon: phoneOf(n + 40_000),
    pimpinan_nama: nameOf(n + 41_000),
    pimpinan_jabatan: 'Kepala Cabang',
    mou_status: 'AKTIF',
    radius: 100,
    // One has given neither its telephone nor its place on the map, and has no agreement.
    ...(agreed !== null && {
      kontak: phoneOf(n + 42_000),
      latitude: Number((-6.92 - n * 0.01).toFixed(2)),
      longitude: Number((107.6 + n * 0.01).toFixed(2)),
      mou_nomor: `${String(n + 1).padStart(3, '0')}/MOU/SMK-CKR`,
      mou_tanggal_mulai: inDays(agreed - 1095),
      mou_tanggal_berakhir: inDays(agreed),
    }),
  }
}
