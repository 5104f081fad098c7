/*
 * Serves reference data for forms: regions as editable records, postal codes looked up among the
 * seeded villages, and fixed option lists kept as text. Regions form a tree through dotted codes,
 * where a child's code is its parent's code plus another part. The filters and the seeding both
 * depend on that shape.
 */
import { signedIn, superAdmin } from '../engine/access.ts'
import { found, text, type Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { resource } from '../engine/resource.ts'
import type { Doc } from '../engine/store.ts'
import { villages } from '../seed/names.ts'

const regions = 'reference/wilayah'

/** `CODE=Label` by list. */
const lists: Record<string, string> = {
  agama:
    'ISLAM=Islam, KRISTEN=Kristen, KATOLIK=Katolik, HINDU=Hindu, BUDDHA=Buddha, KONGHUCU=Konghucu, LAINNYA=Lainnya',
  'status-siswa': 'AKTIF=Aktif, TIDAK_AKTIF=Tidak Aktif, LULUS=Lulus, PINDAH=Pindah, KELUAR=Keluar',
  transportasi: `
    JALAN_KAKI=Jalan Kaki, SEPEDA=Sepeda, SEPEDA_MOTOR=Sepeda Motor, MOBIL=Mobil, ANGKUTAN_UMUM=Angkutan Umum,
    ANTAR_JEMPUT=Antar Jemput
  `,
  pendidikan: `
    SD=SD/Sederajat, SMP=SMP/Sederajat, SMA=SMA/Sederajat, D1=Diploma 1, D2=Diploma 2, D3=Diploma 3, S1=Sarjana (S1),
    S2=Magister (S2), S3=Doktor (S3), TIDAK_SEKOLAH=Tidak Sekolah
  `,
  penghasilan: `
    KURANG_1_JUTA=Kurang dari Rp 1.000.000, 1_2_JUTA=Rp 1.000.000 - Rp 2.000.000, 2_3_JUTA=Rp 2.000.000 - Rp 3.000.000,
    3_5_JUTA=Rp 3.000.000 - Rp 5.000.000, 5_10_JUTA=Rp 5.000.000 - Rp 10.000.000, LEBIH_10_JUTA=Lebih dari Rp 10.000.000,
    TIDAK_BERPENGHASILAN=Tidak Berpenghasilan
  `,
  pekerjaan: `
    PNS=PNS, TNI_POLRI=TNI/Polri, GURU=Guru, DOSEN=Dosen, DOKTER=Dokter, BIDAN=Bidan, PERAWAT=Perawat,
    PENGUSAHA=Pengusaha, PEDAGANG=Pedagang, PETANI=Petani, PETERNAK=Peternak, NELAYAN=Nelayan, BURUH=Buruh,
    KARYAWAN_SWASTA=Karyawan Swasta, WIRASWASTA=Wiraswasta, PENSIUNAN=Pensiunan, IRT=Ibu Rumah Tangga,
    TIDAK_BEKERJA=Tidak Bekerja, LAINNYA=Lainnya
  `,
  'hubungan-wali': `
    AYAH_KANDUNG=Ayah Kandung, IBU_KANDUNG=Ibu Kandung, KAKEK=Kakek, NENEK=Nenek, PAMAN=Paman, BIBI=Bibi, KAKAK=Kakak,
    ADIK=Adik, LAINNYA=Lainnya
  `,
}

/**
 * Entries are split at a comma followed by white space, so lists may run over several lines, but a
 * label cannot contain such a comma itself. The trim removes the line breaks around the longer
 * lists. "SD=SD/Sederajat" becomes value "SD" and label "SD/Sederajat"; a second equals sign would
 * cut the label short.
 */
const optionsOf = (list: string) =>
  list
    .trim()
    .split(/,\s+/)
    .map((entry) => entry.split('='))
    .map(([value, label]) => ({ value, label }))

export const reference: Family = {
  actions: [
    ...resource(regions, {
      search: ['nama', 'kode'],
      platform: true,
      filters: {
        tingkat: 'number',
        parent_kode: 'text',
        // The filter gets a name, while the tree is held together by codes. The name is first
        // looked up at its own level, 1 for a province, and regions at any depth below are kept.
        // The region itself is not among them, and an unknown name matches nothing.
        provinsi: ({ kode }, wanted, records) => isBelow(records.find(regions, { tingkat: 1, nama: wanted }), kode),
        kabupaten: ({ kode }, wanted, records) => isBelow(records.find(regions, { tingkat: 2, nama: wanted }), kode),
        kecamatan: ({ kode }, wanted, records) => isBelow(records.find(regions, { tingkat: 3, nama: wanted }), kode),
      },
      key: 'kode',
      // A province has no parent and shows null.
      derive: ({ parent_kode }, { records }) => ({ Parent: records.get(regions, parent_kode) ?? null }),
      required: { kode: 'Kode wilayah wajib diisi.', nama: 'Nama wilayah wajib diisi.' },
      unique: { kode: 'Kode wilayah sudah digunakan.' },
      count: { Children: `${regions}.parent_kode` },
      keepWhile: { Children: 'Wilayah masih memiliki sub-wilayah.' },
      fields: { ...texts('kode', 'nama'), tingkat: is.number, parent_kode: is.id },
      read: signedIn,
      write: superAdmin,
    }),
    {
      method: 'get',
      path: 'reference/kode-pos',
      who: signedIn,
      // Village and district must both match exactly, and the fourth field of the entry is the
      // postal code. No match answers null.
      run: ({ query }) => ({
        data:
          villages.find(([village, district]) => village === query.kelurahan && district === query.kecamatan)?.[3] ??
          null,
      }),
    },
    {
      method: 'get',
      path: 'reference/:list',
      who: signedIn,
      run: ({ params }) => {
        const list = text(params.list)
        // Only the object's own keys count. A plain lookup would also find inherited members, so a
        // request for "toString" would hand a function to optionsOf.
        return { data: optionsOf(found(Object.hasOwn(lists, list) ? lists[list] : undefined)) }
      },
    },
  ],
  seeds: { system: { [regions]: seedRegions } },
}

/**
 * The dot keeps the match on whole parts of the code: "32.73.01" lies below "32.73", but "32.73"
 * does not lie below "32.7" or below itself.
 */
const isBelow = (parents: Doc[], kode: unknown) =>
  parents.some((parent) => text(kode).startsWith(`${text(parent.kode)}.`))

/**
 * Each entry is a code, one space and a name, separated by a comma and white space; listed below
 * depends on this form.
 */
const provinces = `
  11 Aceh, 12 Sumatera Utara, 13 Sumatera Barat, 14 Riau, 15 Jambi, 16 Sumatera Selatan, 17 Bengkulu, 18 Lampung,
  19 Kepulauan Bangka Belitung, 21 Kepulauan Riau, 31 DKI Jakarta, 32 Jawa Barat, 33 Jawa Tengah, 34 DI Yogyakarta,
  35 Jawa Timur, 36 Banten, 51 Bali, 52 Nusa Tenggara Barat, 53 Nusa Tenggara Timur, 61 Kalimantan Barat,
  62 Kalimantan Tengah, 63 Kalimantan Selatan, 64 Kalimantan Timur, 65 Kalimantan Utara, 71 Sulawesi Utara,
  72 Sulawesi Tengah, 73 Sulawesi Selatan, 74 Sulawesi Tenggara, 75 Gorontalo, 76 Sulawesi Barat, 81 Maluku,
  82 Maluku Utara, 91 Papua, 92 Papua Barat, 93 Papua Selatan, 94 Papua Tengah, 95 Papua Pegunungan, 96 Papua Barat Daya
`
/**
 * Each regency that an entry of villages names must stand here with the same spelling, because
 * seedRegions takes the district's code from it.
 */
const regencies = `
  32.01 Kabupaten Bogor, 32.02 Kabupaten Sukabumi, 32.03 Kabupaten Cianjur, 32.04 Kabupaten Bandung, 32.05 Kabupaten Garut,
  32.06 Kabupaten Tasikmalaya, 32.07 Kabupaten Ciamis, 32.11 Kabupaten Sumedang, 32.17 Kabupaten Bandung Barat,
  32.73 Kota Bandung, 32.77 Kota Cimahi, 31.71 Kota Jakarta Pusat, 31.74 Kota Jakarta Selatan, 34.71 Kota Yogyakarta
`

/** All provinces; below them, the places where the school's people live. */
function seedRegions(): Doc[] {
  // The code doubles as the id. Dropping its last part gives the parent: "32.73" leads to "32",
  // and "32" leaves nothing, which becomes null.
  const region = (kode: string, nama: string, tingkat: number) => {
    return { id: kode, kode, nama, tingkat, parent_kode: kode.split('.').slice(0, -1).join('.') || null }
  }
  // Only the first space separates code and name, so "12 Sumatera Utara" keeps both words of its
  // name.
  const listed = (words: string, tingkat: number) =>
    words
      .trim()
      .split(/,\s+/)
      .map((entry) => region(entry.split(' ')[0]!, entry.slice(entry.indexOf(' ') + 1), tingkat))
  const rows = [...listed(provinces, 1), ...listed(regencies, 2)]
  villages.forEach(([village, district, regency], n) => {
    const above = rows.find(({ nama }) => nama === regency)!
    // The number is the village's place in the whole list, not within its regency, so no two codes
    // collide. The third entry, if in Kota Bandung, makes district 32.73.03 and village
    // 32.73.03.2001. Two villages of one district get a district row each.
    const kode = `${above.kode}.${String(n + 1).padStart(2, '0')}`
    rows.push(region(kode, district, 3), region(`${kode}.2001`, village, 4))
  })
  return rows
}
