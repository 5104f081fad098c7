export const MITRA_CONTACT_FIELDS = ['kontak', 'pic_nama', 'pic_jabatan', 'pic_telepon', 'pic_email'] as const

/** The terms of a cooperation agreement. Its days are moments: midnight UTC. */
export type Agreement = Record<
  'mou_nomor' | 'mou_status' | 'mou_tanggal_mulai' | 'mou_tanggal_berakhir' | 'mou_url',
  string
>

/** An entry in a partner's history of agreements. */
export type MouEntry = Agreement & { id: string }

/** A company that takes interns. */
export type Mitra = Agreement &
  Record<(typeof MITRA_CONTACT_FIELDS)[number], string> &
  Record<'nama' | 'logo_url' | 'bidang' | 'alamat' | 'pimpinan_nama' | 'pimpinan_jabatan' | 'deskripsi_tp', string> & {
    id: string
    /** How many interns it takes; 0 is no limit. */
    kuota_pkl: number
    /** Names, codes or ids of majors, parted by commas or as a JSON list. */
    kompetensi_keahlian: string
    /** Where interns check in, and within how many metres. */
    latitude: number | null
    longitude: number | null
    radius: number
    _count: { SiswaPkl: number }
  }

export type MitraBody = { [Field in Exclude<keyof Mitra, 'id' | '_count'>]?: Mitra[Field] | null }

export type MouFilter = 'ALL' | 'AKTIF' | 'EXPIRING_SOON' | 'EXPIRED'

/** `expired` counts the partners without an agreement, too. */
export type MouStats = Record<'total' | 'aktif' | 'expiringSoon' | 'expired', number>

type MouState = { state: 'none' | 'lapsed' | 'active' } | { state: 'ending'; daysLeft: number }

/** An agreement lapses at the moment that is stored as its last day. */
export function getMouState(
  { mou_nomor, mou_status, mou_tanggal_berakhir }: Partial<Record<keyof Agreement, string | null>>,
  now = Date.now(),
): MouState {
  if (!mou_nomor) return { state: 'none' }
  // Without a last day this is no number, and no comparison holds.
  const daysLeft = Math.ceil((Date.parse(mou_tanggal_berakhir ?? '') - now) / 86_400_000)
  if (mou_status === 'EXPIRED' || daysLeft <= 0) return { state: 'lapsed' }
  return daysLeft <= 30 ? { state: 'ending', daysLeft } : { state: 'active' }
}

const filterOfState = { none: 'EXPIRED', lapsed: 'EXPIRED', ending: 'EXPIRING_SOON', active: 'AKTIF' } as const

type AnyAgreement = Parameters<typeof getMouState>[0]

export const mouFilterOf = (mitra: AnyAgreement): MouFilter => filterOfState[getMouState(mitra).state]

/** The counts that came with the list, else those of the partners at hand. */
export function computeMouStats(given: Partial<MouStats> | null | undefined, rows: AnyAgreement[]) {
  const count = (filter: MouFilter) => rows.filter((mitra) => mouFilterOf(mitra) === filter).length
  const counted = given ?? {
    total: rows.length,
    aktif: count('AKTIF'),
    expiringSoon: count('EXPIRING_SOON'),
    expired: count('EXPIRED'),
  }
  return { total: 0, aktif: 0, expiringSoon: 0, expired: 0, ...counted } satisfies MouStats
}

type Places = Pick<Mitra, 'kuota_pkl' | '_count'>

/** A partner with the places that are taken and left. */
export function withPlaces<Partner extends Places>(mitra: Partner) {
  const terisi = mitra._count.SiswaPkl
  const kuota = mitra.kuota_pkl
  return { ...mitra, terisi, kuota, sisa: Math.max(0, kuota - terisi), isPenuh: kuota > 0 && terisi >= kuota }
}

/** `PT Maju (Otomotif) • (Sisa 3/10 slot)` */
export function mitraLabel(mitra: Places & Pick<Mitra, 'nama' | 'bidang'>) {
  const { nama, bidang, terisi, kuota, sisa, isPenuh } = withPlaces(mitra)
  const name = `${nama}${bidang && ` (${bidang})`}`
  if (isPenuh) return `${name} • [PENUH: ${terisi}/${kuota}]`
  if (kuota > 0) return `${name} • (Sisa ${sisa}/${kuota} slot)`
  return terisi > 0 ? `${name} • (${terisi} siswa aktif)` : name
}

/** `5 / 24 Siswa` */
export const placesText = ({ _count, kuota_pkl }: Pick<Mitra, '_count' | 'kuota_pkl'>) =>
  `${_count.SiswaPkl} / ${kuota_pkl} Siswa`

export function quotaState(mitra: Places) {
  const { terisi, kuota, sisa } = withPlaces(mitra)
  if (kuota === 0) return { label: 'Belum Diset', variant: 'neutral' } as const
  if (terisi > kuota) return { label: `Over (${terisi}/${kuota})`, variant: 'warning' } as const
  if (sisa === 0) return { label: `Penuh (${kuota})`, variant: 'danger' } as const
  return { label: `Sisa ${sisa} Slot`, variant: 'success' } as const
}

function jsonList(text: string): (string | number | null)[] | undefined {
  try {
    return text.startsWith('[') ? JSON.parse(text) : undefined
  } catch {
    return undefined
  }
}

/** The majors that a partner takes, as they were written. */
export const competenciesOf = (text: string) =>
  (jsonList(text.trim()) ?? text.split(',')).map((item) => String(item ?? '').trim()).filter(Boolean)

export const isPinned = ({ latitude, longitude }: Pick<MitraBody, 'latitude' | 'longitude'>) =>
  !!latitude && !!longitude

/** A chosen day as it is stored. */
const agreementDay = (day: string) => (day ? `${day.slice(0, 10)}T00:00:00.000Z` : null)

export const toAgreementBody = (terms: Agreement) => ({
  mou_nomor: terms.mou_nomor || null,
  mou_status: terms.mou_status || 'AKTIF',
  mou_tanggal_mulai: agreementDay(terms.mou_tanggal_mulai),
  mou_tanggal_berakhir: agreementDay(terms.mou_tanggal_berakhir),
  mou_url: terms.mou_url || null,
})

/** Whether the partner's own agreement gives way to a new one: it ends earlier, or was ended early. */
export const isOutlivedBy = (own: Agreement, { mou_tanggal_berakhir: end }: Agreement) =>
  !own.mou_nomor || own.mou_status === 'EXPIRED' || own.mou_tanggal_berakhir < end

export function distanceText(metres: number) {
  const distance = metres > 1000 ? `${(metres / 1000).toFixed(2)} KM` : `${Math.round(metres)} meter`
  return `Jarak dari titik tersimpan sebelumnya: ${distance}`
}
