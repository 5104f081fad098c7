// What the practice school's store sells, and from whom it buys.

import { blankProduct } from './products.ts'
import type { Product } from './stock.ts'
import { blankSupplier } from './suppliers.ts'

/**
 * The tuple is read by position, so the cost price must come before the selling price; swapped,
 * the two would still type-check. A good without a unit becomes 'pcs' in seededProducts.
 */
type Good = [name: string, costPrice: number, price: number, stock: number, unit?: string]

/**
 * The order of the goods is part of the data, because seededProducts numbers them by position. A
 * good inserted in the middle shifts the codes of those after it, and the tests rely on ids such
 * as atk-001 and srg-006, so add new goods at the end. Each supplier id must match one in
 * seededSuppliers, or be empty for services.
 */
const shelves: [code: string, category: string, supplierId: string, goods: Good[]][] = [
  [
    'ATK',
    'Alat Tulis',
    'sinar-ilmu',
    [
      ['Buku Tulis 38 Lembar', 3000, 4000, 180],
      ['Buku Gambar A3', 7000, 9000, 42],
      ['Pulpen Hitam', 1800, 3000, 220],
      ['Pensil 2B', 2200, 3500, 96],
      ['Penghapus', 1000, 2000, 4],
      ['Penggaris 30 cm', 2500, 4000, 35],
      ['Spidol Papan Tulis', 7000, 9500, 28],
      ['Kertas Folio Bergaris', 300, 500, 400, 'lembar'],
      ['Map Plastik Berkancing', 2800, 4500, 0],
      ['Kertas HVS A4 75 gram', 46_000, 54_000, 14, 'pack'],
    ],
  ],
  [
    'MKN',
    'Makanan',
    'berkah-pangan',
    [
      ['Roti Cokelat', 3500, 5000, 36],
      ['Roti Keju', 3800, 5500, 5],
      ['Keripik Singkong Pedas', 3000, 5000, 48],
      ['Wafer Vanila', 1500, 2500, 120],
      ['Biskuit Kelapa', 6500, 8500, 30, 'pack'],
      ['Mi Instan Gelas', 4200, 6000, 64],
      ['Kacang Atom', 1400, 2000, 75],
      ['Kue Titipan Kelas Boga', 0, 3000, 20],
    ],
  ],
  [
    'MNM',
    'Minuman',
    'berkah-pangan',
    [
      ['Air Mineral 600 ml', 2200, 3500, 240, 'botol'],
      ['Teh Melati Botol', 3200, 5000, 72, 'botol'],
      ['Susu Kotak Cokelat', 4500, 6000, 54],
      ['Kopi Susu Kaleng', 6000, 8000, 3],
      ['Jus Jeruk Kotak', 4000, 5500, 0],
      ['Minuman Isotonik', 5200, 7000, 40, 'botol'],
    ],
  ],
  [
    'SRG',
    'Seragam & Atribut',
    'konveksi-maju',
    [
      ['Dasi Abu-abu', 11_000, 15_000, 60],
      ['Topi Sekolah', 16_000, 22_000, 45],
      ['Sabuk Berlogo', 17_000, 25_000, 38],
      ['Kaus Kaki Putih', 8000, 12_000, 80],
      ['Badge Jurusan', 3000, 5000, 150],
      ['Baju Praktik Bengkel Lengan Panjang Ukuran XL', 125_000, 155_000, 12],
      ['Kaus Olahraga', 55_000, 70_000, 2],
    ],
  ],
  [
    'SMB',
    'Kebutuhan Harian',
    'berkah-pangan',
    [
      ['Beras Premium 5 kg', 68_000, 74_000, 18, 'pack'],
      ['Minyak Goreng', 16_000, 18_500, 32, 'liter'],
      ['Gula Pasir', 15_500, 17_500, 26, 'kg'],
      ['Tisu Saku', 1500, 2500, 58],
      ['Sabun Cuci Tangan', 9000, 12_000, 16, 'botol'],
      ['Masker Medis', 18_000, 24_000, 9, 'box'],
    ],
  ],
  [
    'JSA',
    'Jasa',
    '',
    [
      ['Fotokopi', 0, 300, 0, 'lembar'],
      ['Cetak Warna', 0, 1500, 0, 'lembar'],
      ['Jilid Laporan', 0, 6000, 0],
    ],
  ],
]

/**
 * The id is the code in lower case, so 'ATK' gives 'atk'. Products refer to a category by its
 * name, not by this id.
 */
export const seededCategories = () =>
  shelves.map(([code, name]) => ({ id: code.toLowerCase(), code, name, description: '' }))

export const seededProducts = () =>
  shelves.flatMap(([prefix, category, supplierId, goods]) =>
    goods.map(([name, costPrice, price, stock, unit = 'pcs'], n): Product => {
      // Numbering starts anew in each category: the third good under 'ATK' has n = 2 and becomes
      // 'ATK-003', with the id 'atk-003'.
      const code = `${prefix}-${String(n + 1).padStart(3, '0')}`
      // An empty supplier id marks a service, which keeps no stock, so stockedProduct refuses it.
      // The other goods get a minimum of 10, which leaves Penghapus, with 4, below it from the
      // start.
      const kind = supplierId ? { minStock: 10 } : { useStock: false, productType: 'Jasa / Layanan' }
      return { ...blankProduct, id: code.toLowerCase(), code, name, category, costPrice, price, stock, unit, ...kind }
    }),
  )

/**
 * Works only for a category spelled exactly as on the shelves, since an unknown name leaves
 * nothing to index and throws. Services yield the empty id.
 */
export const supplierOf = ({ category }: Product) => shelves.find(([, name]) => name === category)![2]

/**
 * These ids are the ones the shelves point to, except 'toko-lama', which is inactive and supplies
 * no shelf.
 */
export const seededSuppliers = () => [
  {
    ...blankSupplier,
    id: 'sinar-ilmu',
    name: 'CV Sinar Ilmu',
    contact: 'Pak Hendra',
    phone: '0812-2040-1177',
    email: 'pesan@sinarilmu.test',
    address: 'Jl. Cibadak No. 88, Bandung',
  },
  {
    ...blankSupplier,
    id: 'berkah-pangan',
    name: 'Grosir Berkah Pangan',
    contact: 'Bu Euis',
    phone: '+62 857-2200-3141',
    address: 'Pasar Induk Blok C-12',
  },
  { ...blankSupplier, id: 'konveksi-maju', name: 'Konveksi Maju Bersama', phone: '(022) 7204410' },
  { ...blankSupplier, id: 'toko-lama', name: 'Toko Sumber Rejeki', isActive: false },
]
