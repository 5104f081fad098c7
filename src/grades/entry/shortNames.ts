/** Where a name only holds one of these, the first counts. */
const shortNames = new Map([
  ['pendidikan agama dan budi pekerti', 'PAI'],
  ['pendidikan agama islam dan budi pekerti', 'PAI'],
  ['pendidikan agama kristen dan budi pekerti', 'PA-Kristen'],
  ['pendidikan agama katolik dan budi pekerti', 'PA-Katolik'],
  ['pendidikan agama hindu dan budi pekerti', 'PA-Hindu'],
  ['pendidikan agama buddha dan budi pekerti', 'PA-Buddha'],
  ['pendidikan agama khonghucu dan budi pekerti', 'PA-Khonghucu'],
  ['pendidikan pancasila dan kewarganegaraan', 'PPKn'],
  ['pendidikan pancasila', 'Pancasila'],
  ['bahasa indonesia', 'B. Indo'],
  ['bahasa inggris', 'B. Inggris'],
  ['bahasa sunda', 'B. Sunda'],
  ['bahasa jawa', 'B. Jawa'],
  ['bahasa jepang', 'B. Jepang'],
  ['bahasa mandarin', 'B. Mandarin'],
  ['matematika', 'MTK'],
  ['matematika tingkat lanjut', 'MTK Lanjut'],
  ['pendidikan jasmani olahraga dan kesehatan', 'PJOK'],
  ['pendidikan jasmani, olahraga, dan kesehatan', 'PJOK'],
  ['ilmu pengetahuan alam', 'IPA'],
  ['ilmu pengetahuan sosial', 'IPS'],
  ['projek ilmu pengetahuan alam dan sosial', 'IPAS'],
  ['projek kreatif dan kewirausahaan', 'PKK'],
  ['prakarya dan kewirausahaan', 'PKWU'],
  ['sejarah indonesia', 'Sejarah'],
  ['sejarah', 'Sejarah'],
  ['seni budaya', 'Seni Budaya'],
  ['seni musik', 'Seni Musik'],
  ['seni rupa', 'Seni Rupa'],
  ['seni tari', 'Seni Tari'],
  ['seni teater', 'Seni Teater'],
  ['bimbingan dan konseling', 'BK'],
  ['teknologi informasi dan komunikasi', 'TIK'],
  ['informatika', 'Informatika'],
])

/**
 * Applied from top to bottom, each to what the previous one left, so a longer phrase has to stand
 * above the shorter one inside it. With "Pendidikan" first, "Pendidikan Agama" would no longer be
 * found.
 */
const abbreviations: [RegExp, string][] = [
  [/Pendidikan Agama Islam/gi, 'PAI'],
  [/Pendidikan Agama/gi, 'Agama'],
  [/Pendidikan/gi, 'Pend.'],
  [/dan Budi Pekerti/gi, ''],
  [/Ilmu Pengetahuan/gi, 'IP'],
  [/Kewirausahaan/gi, 'KWU'],
  [/Keahlian/gi, 'Keahlian'],
]

/** A subject's name for narrow places. */
export function getShortMapelName(subject: string | null | undefined) {
  const name = subject?.trim()
  // Null, undefined and a name of nothing but spaces all end here as a dash.
  if (!name) return '—'
  const lower = name.toLowerCase()
  // The exact name is tried first, since the search by content stops at the first key it meets:
  // "Matematika Tingkat Lanjut" would otherwise stop at "matematika" and become MTK.
  const known = shortNames.get(lower) ?? [...shortNames].find(([key]) => lower.includes(key))?.[1]
  // An unknown name of up to 15 characters, such as "Fisika", stays as it was written.
  if (known || name.length <= 15) return known ?? name
  // "Pendidikan Kewirausahaan" (24 characters) becomes "Pend. Kewirausahaan", then "Pend. KWU".
  // The trim removes the space that a deleted "dan Budi Pekerti" leaves at the end.
  return abbreviations.reduce((text, [long, short]) => text.replace(long, short), name).trim()
}
