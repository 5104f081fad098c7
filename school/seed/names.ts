// People are made up from their number, so that each start of the school meets the same ones.

const listed = (words: string) => words.trim().split(/\s*,\s*/)

/**
 * Lists are picked from by remainder, so adding or moving a name changes the people already made
 * up.
 */
const first = {
  L: listed(`
    Adi, Agung, Bagas, Bayu, Candra, Dafa, Dimas, Eko, Fajar, Farhan, Galih, Gilang, Hafiz, Ilham, Indra, Johan, Krisna,
    Lukman, Muhammad Rizky, Naufal, Panji, Raka, Rendi, Satria, Teguh, Umar, Wahyu, Yoga, Zaki, I Gusti Ngurah
  `),
  P: listed(`
    Aisyah, Amelia, Anisa, Ayu, Bunga, Cahya, Citra, Dewi, Dinda, Eka, Fitri, Gita, Hana, Intan, Jihan, Kartika, Laila,
    Maharani, Nur'aini, Nabila, Putri, Rani, Salsabila, Sekar, Tiara, Ulfa, Vina, Wulan, Yasmin, Siti Fatimah Azzahra
  `),
}
/**
 * The two blanks leave 2 of 11 remainders without a middle name; `nameOf` drops the blank before
 * joining.
 */
const middle = ['', '', 'Dwi', 'Tri', 'Surya', 'Puspa', 'Bintang', 'Cahyo', 'Kusuma', 'Arum', 'Jaya']
const last = listed(`
  Lestari, Maulana, Nugroho, Pratama, Rahayu, Saputra, Utami, Wijaya, Yulianti, Hidayat, Firmansyah, Setiawan, Kurniawan,
  Permata, Handayani, Ramadhan, Siregar, Simanjuntak, Nasution, Wardana, Purnomo, Anggraini, Hasanah, Susanto, Gunawan,
  Sihombing, Kusumawardhani, Halim
`)

/**
 * Wraps round the end of the list, so `n` may be as large as it likes but not negative, and the
 * list must not be empty.
 */
export const pick = <T>(list: readonly T[], n: number) => list[n % list.length]!

/** Spreads neighbouring numbers, the same way every time. */
export const scatter = (n: number) => (Math.imul(n + 1, 2654435761) >>> 0) % 1_000_003

/**
 * Remainders 0 to 4 of nine give 'L', 5 to 8 give 'P'.
 */
export const genderOf = (n: number) => (scatter(n) % 9 < 5 ? 'L' : 'P')

/**
 * The factors 7 and 13 keep the three parts from moving in step. Pass the gender where it is
 * already settled, as for mothers.
 */
export function nameOf(n: number, gender: 'L' | 'P' = genderOf(n)) {
  const words = [pick(first[gender], scatter(n)), pick(middle, scatter(n * 7)), pick(last, scatter(n * 13))]
  return words.filter(Boolean).join(' ')
}

/**
 * The first match wins: 'Muhammad Rizky Simanjuntak' is ISLAM, although the surname alone would
 * give KRISTEN.
 */
export function faithOf(name: string) {
  if (/Muhammad|Siti|Nur'aini|Zaki|Umar|Lukman|Aisyah/.test(name)) return 'ISLAM'
  if (/Simanjuntak|Sihombing|Johan/.test(name)) return 'KRISTEN'
  return name.includes('I Gusti') ? 'HINDU' : 'ISLAM'
}

export const villages = [
  ['Sukamaju', 'Cibiru', 'Kota Bandung', '40614'],
  ['Cipadung Kulon', 'Panyileukan', 'Kota Bandung', '40614'],
  ['Cileunyi Wetan', 'Cileunyi', 'Kabupaten Bandung', '40622'],
  ['Rancaekek Kencana', 'Rancaekek', 'Kabupaten Bandung', '40394'],
  ['Jatinangor', 'Jatinangor', 'Kabupaten Sumedang', '45363'],
] as const
const streets = ['Melati', 'Raya Cibiru', 'Cempaka Putih', 'Pesantren', 'Terusan Jenderal Ahmad Yani', 'Manisi']

export function addressOf(n: number) {
  const [kelurahan, kecamatan, kabupaten, kode_pos] = pick(villages, scatter(n * 3))
  const [rt, rw] = [(scatter(n) % 9) + 1, (scatter(n * 5) % 14) + 1].map((number) => String(number).padStart(3, '0'))
  const alamat = `Jl. ${pick(streets, scatter(n * 11))} No. ${(scatter(n) % 180) + 1}`
  return { alamat, rt, rw, dusun: null, kelurahan, kecamatan, kabupaten, provinsi: 'Jawa Barat', kode_pos }
}

/**
 * `scatter` gives at most seven digits, so threes fill up to eight: 12345 becomes 33312345, and
 * the whole number has twelve digits.
 */
export const phoneOf = (n: number) =>
  `08${pick(['12', '13', '21', '57', '95'], n)}${String(scatter(n * 17)).padStart(8, '3')}`
