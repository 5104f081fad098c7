import { insiders, own, staff } from '../engine/access.ts'
import type { Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { resource } from '../engine/resource.ts'

export const partners: Family = {
  actions: [
    ...resource('hubin/mitra', {
      search: ['nama', 'bidang'],
      count: { SiswaPkl: 'hubin/penempatan.mitra_id' },
      required: { nama: 'Nama mitra wajib diisi.' },
      sheet: { columns: { nama: 'Nama Mitra', bidang: 'Bidang', alamat: 'Alamat' }, key: ['nama'] },
      fields: { ...texts('nama', 'bidang', 'alamat'), kuota_pkl: is.number },
      read: insiders,
      write: 'hubin.partners',
    }),
    {
      method: 'get',
      path: 'hubin/penempatan/rekap',
      who: [staff, own.student()],
      run: ({ records, onlyAllowed }) => ({ data: onlyAllowed(records.find('hubin/penempatan')) }),
    },
  ],
  seeds: {
    cakrawala: {
      'hubin/mitra': () =>
        companies.map(([nama, bidang, kuota_pkl], n) => ({
          id: `mitra-${n + 1}`,
          nama,
          bidang,
          kuota_pkl,
          alamat: 'Bandung',
        })),
    },
  },
}

const companies = [
  ['PT Astra Otoparts Cabang Bandung', 'Otomotif', 12],
  ['PT Telkom Akses Bandung', 'Telekomunikasi', 10],
  ['Bank BJB Cabang Cibiru', 'Keuangan', 4],
  ['CV Cipta Digital Kreasi Nusantara', 'Perangkat Lunak', 8],
  ['Hotel Savoy Homann', 'Perhotelan dan Kuliner', 6],
  ['Garmen Rajawali Mulia', 'Busana', 0],
  ['PT PLN (Persero) UP3 Bandung', 'Ketenagalistrikan', 5],
  ['Percetakan Sinar Jaya Abadi', 'Desain Grafis', 3],
] as const
