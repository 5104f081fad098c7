/**
 * Holds a built-in catalogue of competency schemes by major and derives default units for a
 * programme from it. The name of programme and concentration is tested against the pattern of each
 * scheme in turn, the first match wins, and its units are converted from the catalogue's field
 * names to those of this type. An unknown major ends in an empty list, so callers must be able to
 * work without units.
 */
export type UkkCompetencyUnit = { kode_unit: string; judul_unit: string }

/**
 * The patterns in majors carry no g flag and must stay so: with it, test would remember its
 * position and the same major could match on one call and fail on the next. Short codes stand
 * between word boundaries, so "rpl" inside a longer word does not count.
 */
export type SkkniScheme = {
  /**
   * Has to be unique in the catalogue, since the code of the scheme and those of its units are
   * built from it.
   */
  id: string
  kodeSkema: string
  namaSkema: string
  /**
   * Groups related schemes: TKR and TSM are both under "Otomotif".
   */
  rumpun: string
  units: { kodeUnit: string; judulUnitId: string }[]
  defaultJudulId?: string
  defaultJudulEn?: string
  /** The majors for which its units are the default. */
  majors: RegExp
}

/**
 * Derives codes and full name from the short id. For "RPL" the scheme becomes "KKNI-II-RPL" and
 * its third unit "RPL.03". Units are numbered by their place, so inserting one in the middle
 * shifts the codes of those after it; adding at the end does not.
 */
const scheme = (
  id: string,
  name: string,
  rumpun: string,
  majors: RegExp,
  [defaultJudulId, defaultJudulEn]: [string, string],
  units: string[],
): SkkniScheme => ({
  id,
  kodeSkema: `KKNI-II-${id}`,
  namaSkema: `KKNI Level II ${name}`,
  rumpun,
  majors,
  defaultJudulId,
  defaultJudulEn,
  units: units.map((judulUnitId, place) => ({ kodeUnit: `${id}.0${place + 1}`, judulUnitId })),
})

/** A starting point. The codes are running numbers: the school enters those of the national standard in force. */
export const SKKNI_CATALOGUE = [
  scheme(
    'RPL',
    'Rekayasa Perangkat Lunak',
    'Teknologi Informasi',
    /perangkat lunak|\b(rpl|pplg)\b/i,
    ['Pembuatan Aplikasi Berbasis Web dengan Basis Data', 'Building a Web Application with a Database'],
    [
      'Menggunakan struktur data',
      'Mengimplementasikan antarmuka pengguna',
      'Menulis kode sesuai pedoman dan praktik terbaik',
      'Mengimplementasikan pemrograman terstruktur',
      'Menggunakan SQL',
      'Membuat dokumen kode program',
      'Melakukan debugging',
    ],
  ),
  scheme(
    'TKJ',
    'Teknik Komputer dan Jaringan',
    'Teknologi Informasi',
    /jaringan|\b(tkj|tjkt)\b/i,
    [
      'Implementasi Jaringan LAN dan Troubleshooting Perangkat Komputer',
      'Local Area Network Implementation and Hardware Troubleshooting',
    ],
    [
      'Mengumpulkan kebutuhan teknis pengguna jaringan',
      'Merancang pengalamatan jaringan',
      'Memasang kabel jaringan',
      'Memasang jaringan nirkabel',
      'Mengonfigurasi switch pada jaringan',
      'Mengonfigurasi routing pada perangkat jaringan',
    ],
  ),
  scheme(
    'TKR',
    'Teknik Kendaraan Ringan',
    'Otomotif',
    /kendaraan ringan|\btkro?\b/i,
    ['Pemeliharaan Berkala Kendaraan Ringan', 'Periodic Maintenance of Light Vehicles'],
    [
      'Mengikuti prosedur kesehatan dan keselamatan kerja',
      'Menggunakan dan memelihara alat ukur',
      'Memelihara mesin dan komponennya',
      'Memelihara sistem rem',
      'Menguji dan memelihara baterai',
    ],
  ),
  scheme(
    'TSM',
    'Teknik Sepeda Motor',
    'Otomotif',
    /sepeda motor|\btb?sm\b/i,
    ['Servis Berkala Sepeda Motor Injeksi', 'Periodic Service of Fuel-Injected Motorcycles'],
    [
      'Mengikuti prosedur kesehatan dan keselamatan kerja',
      'Memelihara mesin sepeda motor',
      'Memelihara sistem bahan bakar injeksi',
      'Memelihara sistem rem',
      'Memperbaiki sistem kelistrikan',
    ],
  ),
  scheme(
    'AKL',
    'Akuntansi dan Keuangan Lembaga',
    'Bisnis dan Manajemen',
    /akuntansi|\bakl\b/i,
    ['Penyusunan Laporan Keuangan Perusahaan Dagang', 'Preparing the Financial Statements of a Trading Company'],
    [
      'Memproses entri jurnal',
      'Memproses buku besar',
      'Menyusun laporan keuangan',
      'Mengoperasikan program pengolah angka',
      'Mengoperasikan aplikasi komputer akuntansi',
    ],
  ),
  scheme(
    'DKV',
    'Desain Komunikasi Visual',
    'Seni dan Ekonomi Kreatif',
    /visual|multimedia|\bdkv\b/i,
    ['Perancangan Identitas Visual dan Media Promosi', 'Designing a Visual Identity and Promotional Media'],
    [
      'Mengaplikasikan prinsip dasar desain',
      'Menerapkan design brief',
      'Mengoperasikan perangkat lunak desain',
      'Menciptakan karya desain',
    ],
  ),
  scheme(
    'KUL',
    'Kuliner',
    'Pariwisata',
    /kuliner|boga/i,
    ['Pengolahan dan Penyajian Menu Lengkap', 'Preparing and Serving a Full Menu'],
    [
      'Mengikuti prosedur kebersihan di tempat kerja',
      'Menyiapkan bahan makanan',
      'Menggunakan metode dasar memasak',
      'Menyajikan makanan',
    ],
  ),
]

/** For settings without units. A major that no scheme fits gets none, rather than those of another trade. */
export const getDefaultUkkUnits = (programme = '', concentration = ''): UkkCompetencyUnit[] =>
  SKKNI_CATALOGUE.find(({ majors }) => majors.test(`${programme} ${concentration}`))?.units.map(toUnit) ?? []

/**
 * It stands below the function that uses it, which works because that one reads it when called and
 * not while the module loads. It makes a new object for each unit, so changing the units handed
 * out leaves the shared catalogue as it is.
 */
export const toUnit = ({ kodeUnit, judulUnitId }: SkkniScheme['units'][number]): UkkCompetencyUnit => ({
  kode_unit: kodeUnit,
  judul_unit: judulUnitId,
})
