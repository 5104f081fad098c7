/*
 * Defines the hubin/tefa orders, with resource building the routes from the fields, filters and
 * rights given here. Each save or removal is written to the activity log, and the seeds turn a
 * short table into sample orders.
 */
import { TEFA_STATUSES } from '../../src/internship/job-board/rules.ts'
import type { Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { addDays, today } from '../engine/clock.ts'
import { resource } from '../engine/resource.ts'
import { logActivity } from './activity.ts'
import { within } from './checks.ts'

/**
 * Position matters twice: the columns are unpacked in this order, and the row number picks the
 * status and shifts the dates by 30 days. Row 0 starts in 10 days and is due in 55; row 3 started
 * 80 days ago and was due 35 days ago. A further row needs a matching entry in TEFA_STATUSES.
 */
const orders = [
  ['Aplikasi Kasir Toko', 'mitra-4', 12_500_000, 'Aplikasi kasir dan persediaan untuk usaha kecil.'],
  ['Servis Berkala Armada', 'mitra-1', 8_400_000, 'Servis berkala dan ganti oli kendaraan operasional.'],
  ['Desain Kemasan Produk', 'mitra-8', 3_000_000, 'Desain logo, label dan kemasan siap cetak.'],
  ['Katering Rapat Kecamatan', null, null, null],
] as const

export const teachingFactory: Family = {
  actions: resource('hubin/tefa', {
    search: ['nama_proyek', 'deskripsi'],
    filters: { status_proyek: 'text' },
    fields: {
      ...texts('nama_proyek', 'deskripsi'),
      mitra_id: is.id,
      nilai_kontrak: within(0, 1e12, 'Nilai kontrak'),
      status_proyek: is.oneOf(...TEFA_STATUSES),
      tanggal_mulai: is.date,
      tanggal_target: is.date,
    },
    required: { nama_proyek: 'Nama proyek/order harus diisi' },
    defaults: { status_proyek: 'PERENCANAAN' },
    read: 'hubin.tefa.manage',
    write: 'hubin.tefa.manage',
    // An earlier version of the record is passed only for an update, so its absence marks a new
    // order.
    saved: (call, { nama_proyek }, before) =>
      logActivity(call, before ? 'TEFA_UPDATE' : 'TEFA_CREATE', { nama_proyek }),
    removed: (call, { nama_proyek }) => logActivity(call, 'TEFA_DELETE', { nama_proyek }),
  }),
  seeds: {
    cakrawala: {
      'hubin/tefa': () =>
        orders.map(([nama_proyek, mitra_id, nilai_kontrak, deskripsi], n) => ({
          id: `tefa-${n + 1}`,
          nama_proyek,
          mitra_id,
          nilai_kontrak,
          deskripsi,
          status_proyek: TEFA_STATUSES[n]!,
          tanggal_mulai: addDays(today(), 10 - n * 30),
          tanggal_target: addDays(today(), 55 - n * 30),
        })),
    },
  },
}
