/*
 * Builds two Excel files for industry partners: an export of the list it is given, and an import
 * template with one row of sample values. Both write their columns as short tuples and turn them
 * into the objects the shared export helpers take, so a new column is one more line in a table.
 * Nothing is fetched here: partners and majors come from the caller.
 */
import { formatTenantDateTime } from '@/core/dates'
import { getTenantToday } from '@/core/time'
import { downloadImportTemplate, exportToExcel, type ExportColumn } from '@/print/xlsx/export.utils'

import { isPinned, type Mitra } from './rules'

export function exportMitraToExcel(partners: Mitra[], name = 'Daftar_Mitra_Industri') {
  // Empty texts become a dash, but `kuota_pkl` and `radius` are passed on as they are, so a 0
  // stays a 0. The row number looks the partner up by identity: the third object of `partners`
  // gets index 2 and shows 3.
  const columns: [string, number, ExportColumn<Mitra>['accessor']][] = [
    ['No', 6, (mitra) => partners.indexOf(mitra) + 1],
    ['Nama Mitra DU/DI', 28, ({ nama }) => nama],
    ['Bidang Usaha', 20, ({ bidang }) => bidang || '-'],
    ['Alamat', 35, ({ alamat }) => alamat || '-'],
    ['Telepon/Kontak', 18, ({ kontak, pic_telepon }) => kontak || pic_telepon || '-'],
    ['Nama PIC', 20, ({ pic_nama }) => pic_nama || '-'],
    ['Jabatan PIC', 18, ({ pic_jabatan }) => pic_jabatan || '-'],
    ['Email PIC', 22, ({ pic_email }) => pic_email || '-'],
    ['Status MoU', 14, ({ mou_status }) => mou_status || 'AKTIF'],
    ['No. MoU', 20, ({ mou_nomor }) => mou_nomor || '-'],
    ['Mulai MoU', 14, ({ mou_tanggal_mulai }) => formatTenantDateTime(mou_tanggal_mulai)],
    ['Berakhir MoU', 14, ({ mou_tanggal_berakhir }) => formatTenantDateTime(mou_tanggal_berakhir)],
    ['Kuota PKL', 12, ({ kuota_pkl }) => kuota_pkl],
    ['Kompetensi Keahlian', 26, ({ kompetensi_keahlian }) => kompetensi_keahlian || '-'],
    ['Geofence Radius (m)', 16, ({ radius }) => radius],
    [
      'Koordinat Lokasi',
      25,
      (mitra) => (isPinned(mitra) ? `${mitra.latitude}, ${mitra.longitude}` : 'Belum ditentukan'),
    ],
  ]
  return exportToExcel(
    partners,
    columns.map(([header, width, accessor]) => ({ header, width, accessor })),
    `${name}_${getTenantToday()}`,
    'DAFTAR MITRA INDUSTRI & REKANAN DU/DI (HUBIN)',
  )
}

export function downloadMitraImportTemplate(majors: { nama: string }[]) {
  // Typed as numbers, phones lose their zero, and `12/2026` becomes a date.
  const textColumns = ['Kontak Perusahaan', 'No. HP PIC', 'Nomor MoU']
  // The headers double as keys: `textColumns` finds its columns by exactly these words, so a
  // header renamed here must be renamed there too.
  const columns: [header: string, width: number, sample: string | number][] = [
    ['Nama Mitra', 30, 'PT Contoh Teknologi Nusantara'],
    ['URL Logo Perusahaan', 35, ''],
    ['Bidang Industri', 25, 'Teknologi Informasi & Rekayasa Perangkat Lunak'],
    ['Alamat Perusahaan', 40, 'Jl. Contoh Raya No. 10, Jakarta'],
    ['Kontak Perusahaan', 20, '021-5550123'],
    ['Nama PIC', 25, 'Budi Santoso'],
    ['Jabatan PIC', 20, 'HR Manager'],
    ['No. HP PIC', 20, '081200000000'],
    ['Email PIC', 25, 'hrd@contoh.test'],
    ['Nomor MoU', 25, 'MOU/2026/001'],
    ['Tanggal Mulai MoU', 22, '2026-07-01'],
    ['Tanggal Berakhir MoU', 22, '2027-06-30'],
    ['Status MoU', 16, 'AKTIF'],
    ['Kuota PKL', 15, 10],
    ['Kompetensi Keahlian', 30, majors[0]?.nama ?? 'Rekayasa Perangkat Lunak'],
    ['Latitude', 18, -6.175392],
    ['Longitude', 18, 106.827153],
    ['Radius Presensi (Meter)', 22, 100],
  ]
  // Only the column at place 0 is marked required, so Nama Mitra has to stay first.
  return downloadImportTemplate(
    columns.map(([header, width, sample], place) => ({
      header,
      width,
      required: place === 0,
      isText: textColumns.includes(header),
      // The one empty row exists to make each accessor run once; it ignores the row and returns
      // its sample.
      accessor: () => sample,
    })),
    [{}],
    'template_impor_mitra_industri',
    'TEMPLATE IMPOR MITRA INDUSTRI (DU/DI) & TEMPAT PKL. Kolom Nama Mitra WAJIB diisi.',
  )
}
