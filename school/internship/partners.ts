import { insiders, own, staff } from '../engine/access.ts'
import { found, text, type Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { resource } from '../engine/resource.ts'
import type { Records, Row } from '../engine/store.ts'

function withPeople(records: Records, placement: Row<'hubin/penempatan'>) {
  const { id, nama_siswa, nis, nisn, kelas_id } = records.get('academic/siswa', placement.siswa_id) ?? {}
  const { nama_guru, nip } = records.get('academic/guru', placement.pembimbing_id) ?? {}
  return {
    ...placement,
    Siswa: { id, nama_siswa, nis, nisn, kelas_id },
    Mitra: records.get('hubin/mitra', placement.mitra_id),
    Pembimbing: { nama_guru, nip },
  }
}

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
    {
      method: 'get',
      path: 'hubin/penempatan',
      who: [staff, own.student()],
      run: ({ records, query, onlyAllowed }) => ({
        data: onlyAllowed(records.find('hubin/penempatan'))
          .map((placement) => withPeople(records, placement))
          .filter(({ Siswa }) => !query.kelas_id || Siswa.kelas_id === query.kelas_id)
          .filter(({ Siswa }) => `${Siswa.nis} ${Siswa.nama_siswa}`.includes(text(query.search))),
      }),
    },
    {
      method: 'get',
      path: 'hubin/sertifikat/:id',
      who: [staff, own.student()],
      run: ({ records, id, allowed }) => ({
        data: withPeople(records, allowed(found(records.get('hubin/penempatan', id)))),
      }),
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
