// Programmes by field of expertise, each with its majors after the colon: code, name. A short name that differs from
// its code stands behind a slash.
const lists = {
  'Teknologi Informasi': `
    PPLG Pengembangan Perangkat Lunak dan Gim: RPL Rekayasa Perangkat Lunak, GIM Pengembangan Gim
    TJKT Teknik Jaringan Komputer dan Telekomunikasi: TKJ Teknik Komputer dan Jaringan, TJAT Teknik Jaringan Akses Telekomunikasi`,
  'Seni dan Ekonomi Kreatif': `
    DKV Desain Komunikasi Visual: DKV_JUR/DKV Desain Komunikasi Visual
    ANIM Animasi: ANIM_JUR/ANIM Animasi
    BCP Broadcasting dan Perfilman: PSPT Produksi dan Siaran Program Televisi, PF Produksi Film
    BSN Busana: DPB Desain dan Pembuatan Busana`,
  'Teknologi Manufaktur dan Rekayasa': `
    TM Teknik Mesin: TPM Teknik Pemesinan, TPL Teknik Pengelasan, TFLM Teknik Fabrikasi Logam dan Manufaktur
    TO Teknik Otomotif: TKRO Teknik Kendaraan Ringan Otomotif, TBSM Teknik dan Bisnis Sepeda Motor, TAB Teknik Alat Berat, TOTR Teknik Ototronik
    TE Teknik Elektronika: TAV Teknik Audio Video, TEI Teknik Elektronika Industri, TMEK Teknik Mekatronika, TOI Teknik Otomasi Industri
    TKL Teknik Ketenagalistrikan: TITL Teknik Instalasi Tenaga Listrik, TJTL Teknik Jaringan Tenaga Listrik`,
  'Bisnis dan Manajemen': `
    AKL Akuntansi dan Keuangan Lembaga: AKT Akuntansi, PKM Perbankan dan Keuangan Mikro
    MPLB Manajemen Perkantoran dan Layanan Bisnis: MP Manajemen Perkantoran, LOG Logistik
    PMS Pemasaran: BD Bisnis Digital, PM Pemasaran`,
  Pariwisata: `
    KLN Kuliner: KUL Kuliner (Tata Boga)
    PHT Perhotelan: HTL Perhotelan
    ULP Usaha Layanan Pariwisata: ULW Usaha Layanan Wisata
    KSP Kecantikan dan Spa: TKKR Tata Kecantikan Kulit dan Rambut`,
  'Kesehatan dan Pekerjaan Sosial': `
    KKP Kesehatan Keperawatan: AKCG Asisten Keperawatan dan Caregiver
    KFR Kefarmasian: FKK Farmasi Klinis dan Komunitas
    PKS Pekerjaan Sosial: PEKS Pekerjaan Sosial`,
  'Agribisnis dan Agriteknologi': `
    AGT Agribisnis Tanaman: ATPH Agribisnis Tanaman Pangan dan Hortikultura, ATP Agribisnis Tanaman Perkebunan
    AGTR Agribisnis Ternak: ATR Agribisnis Ternak Ruminansia, ATU Agribisnis Ternak Unggas
    APHP Agriteknologi Pengolahan Hasil Pertanian: APHP_JUR/APHP Agribisnis Pengolahan Hasil Pertanian`,
  'Teknologi Konstruksi dan Properti': `
    DPIB Desain Pemodelan dan Informasi Bangunan: DPIB_JUR/DPIB Desain Pemodelan dan Informasi Bangunan
    TKP Teknik Konstruksi dan Perumahan: TKP_JUR/TKP Teknik Konstruksi dan Perumahan`,
}

/**
 * Reads one `code name` or `code/short name` piece, for programmes and majors alike. `DKV_JUR/DKV
 * Desain Komunikasi Visual` gives kode `DKV_JUR`, singkatan `DKV` and the remaining words as nama;
 * `RPL Rekayasa Perangkat Lunak` has no slash, so singkatan repeats `RPL`.
 */
function entry(words: string) {
  // The trim matters: lines after the first keep their indentation, and splitting that at the
  // spaces would make the code an empty string.
  const [codes = '', ...name] = words.trim().split(' ')
  const [kode = '', singkatan = kode] = codes.split('/')
  return { nama: name.join(' '), kode, singkatan }
}

/** The national programmes and majors that every school can begin with. */
export const SMK_JURUSAN_CATALOG = Object.entries(lists).flatMap(([bidang_keahlian, lines]) =>
  lines
    .trim()
    .split('\n')
    .map((line) => {
      // The first `: ` parts the programme from its majors and `, ` parts the majors, so no name
      // may contain either. Each line needs at least one major, because an empty rest would still
      // split into one entry with empty fields. The `PPLG` line gives one programme with two
      // majors, RPL and GIM.
      const [program = '', majors = ''] = line.split(': ')
      return { bidang_keahlian, ...entry(program), jurusans: majors.split(', ').map(entry) }
    }),
)

/**
 * Taken from the parsed lists, so a field added to `entry` becomes required wherever the wizard
 * builds a programme from a preset.
 */
export type CatalogProgram = (typeof SMK_JURUSAN_CATALOG)[number]
