/*
 * Sets up the shared print template for the facilities: one kind of document, the inventory of a
 * room, produced by `printRoomInventory`. The template does the rest, from the choices to the call
 * of the generator. With `hideLayout` the header and breadcrumbs are dropped, for a place inside
 * another page.
 */
import { CetakBerkasTemplate } from '@/documents/embeds'

import { printRoomInventory } from './roomInventory'

/**
 * The `value` must stay equal to `defaultPrintType` below, or the page would start on a kind that
 * is not in the list.
 */
const documents = [{ value: 'room_inventory', label: 'Daftar Inventaris Ruangan (DIR)', requireClass: true }]

/** The facilities' print centre. */
export default function CetakBerkasSarprasPage({ hideLayout = false }) {
  return (
    <CetakBerkasTemplate
      module="sarpras"
      title="Cetak Berkas Sarana & Prasarana"
      description="Buat dan cetak daftar inventaris barang per ruangan, kartu stok barang, dan laporan kondisi aset secara otomatis."
      breadcrumbs={[{ label: 'Sarpras', path: '/sarpras/dashboard' }, { label: 'Cetak Berkas Sarpras' }]}
      instruction={instruction}
      hardeningModuleKey="cetak_berkas_sarpras"
      hideHeaderAndBreadcrumbs={hideLayout}
      docOptions={documents}
      defaultPrintType="room_inventory"
      pdfGenerator={printRoomInventory}
    />
  )
}

/**
 * Built once when the module loads and shared by all renders, which works because its markup
 * depends on no props or state.
 */
const instruction = {
  title: 'Panduan Cetak Berkas Sarpras',
  description: (
    <>
      <p>Halaman ini mengotomasi pembuatan lembar inventaris aset ruangan dan kartu kontrol barang sarana prasarana.</p>
      <p>
        <b>Fungsi:</b> Mencetak daftar inventarisasi barang inventaris ruangan (DIR) sekolah.
      </p>
      <p>
        <b>Waktu Penggunaan:</b> Pengecekan aset tengah/akhir tahun atau serah terima ruangan baru.
      </p>
    </>
  ),
  items: [
    { text: 'Pilih jenis berkas sarana prasarana yang ingin di-render.' },
    { text: 'Tentukan lokasi ruangan atau kategori aset jika diperlukan.' },
    { text: 'Gunakan tombol cetak untuk mencetak langsung ke kertas fisik.' },
  ],
}
