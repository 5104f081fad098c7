// What an agenda item's title says about its resolution, its minutes and its vote.

export type MinuteObligation = 'CEREMONIAL' | 'ADVISORY' | 'MANDATORY'
export type VotingRecommendation = 'NOT_APPLICABLE' | 'OPTIONAL_DEADLOCK' | 'RECOMMENDED'

/**
 * Splits at a comma followed by white space, line breaks included, so "rk & rapbk" stays one
 * entry. Entries must be in lower case, because the reader lowers the title and not the words.
 */
const words = (list: string) => list.trim().split(/,\s+/)

export const RAT_CEREMONIAL_KEYWORDS = words(`
  registrasi, presensi, verifikasi kehadiran, kehadiran, kuorum, absensi, pembukaan, doa, indonesia raya,
  menyanyikan lagu, mars koperasi, hymne, ramah tamah, istirahat, ishoma, coffee break, snack, makan siang, hiburan,
  doorprize, undian, penutupan, foto bersama, penutup, selamat datang`)

export const RAT_ADVISORY_KEYWORDS = words(`
  sambutan dinas, pengarahan dinas, arahan dinas, dinas koperasi, dekopin, pembina, yayasan, kepala sekolah, instansi,
  narasumber, tamu undangan, pengarahan`)

export const RAT_TAP_KEYWORDS = words(`
  tata tertib, tatib, lpj, pertanggungjawaban, laporan pengurus, lhp, pengawas, laporan pengawas, pengawasan,
  hasil pemeriksaan, shu, sisa hasil usaha, rencana kerja, rapbk, rk & rapbk, rk dan rapbk, anggaran pendapatan,
  anggaran belanja, pemilihan, formatur, penetapan pengurus, penetapan pengawas, suksesi, anggaran dasar, ad/art,
  ad-art, perubahan ad, surat ketetapan, tap rat`)

export const RAT_ELECTION_KEYWORDS = words(`
  pemilihan, formatur, pemungutan suara, suksesi, penetapan pengurus, penetapan pengawas, calon pengurus,
  calon pengawas, anggaran dasar, ad/art, perubahan ad`)

/**
 * A new tag in square brackets has to be added here as well as where it is read, or it stays in
 * the title that stripAgendaTags returns.
 */
const tags =
  /\[(tap|non-tap|wajib-notulensi|arahan|protokoler|opsional-notulensi|voting|e-voting|no-voting|deadlock-voting)\]/gi

type Title = string | null | undefined

export const stripAgendaTags = (title: Title) => (title ?? '').replace(tags, '').trim()

/**
 * Looks for parts of the title, not whole words, so a short entry also matches inside a longer
 * word. A missing title matches nothing. The brackets belong to the search: "[non-tap]" does not
 * contain "[tap]".
 */
const reader =
  (title: Title) =>
  (...wanted: string[]) =>
    wanted.some((word) => !!title?.toLowerCase().includes(word))

export function agendaRequiresTap(title: Title) {
  const has = reader(title)
  if (has('[tap]', '(tap)')) return true
  if (has('[non-tap]')) return false
  // These two guards come before the keyword list because such titles can also contain one of its
  // words. "Laporan kehadiran pengawas" stops here at "kehadiran", though "pengawas" is in the
  // list. "Pembukaan Sidang & Tata Tertib" passes both guards thanks to "tata tertib" and is then
  // found in the list.
  if (has('registrasi', 'kehadiran', 'kuorum') && !has('tata tertib', 'tatib', 'lpj')) return false
  if (has('pembukaan', 'doa', 'ramah tamah') && !has('tata tertib', 'tatib', 'pengesahan')) return false
  return has(...RAT_TAP_KEYWORDS)
}

export function agendaVotingRecommendation(title: Title): VotingRecommendation {
  const has = reader(title)
  // Without this an empty title would match nothing below and come out as OPTIONAL_DEADLOCK.
  if (!title) return 'NOT_APPLICABLE'
  if (has('[voting]', '[e-voting]')) return 'RECOMMENDED'
  if (has('[deadlock-voting]')) return 'OPTIONAL_DEADLOCK'
  // An election outweighs ceremony: "Pembukaan Pemilihan Ketua" contains "pembukaan" but also
  // "pemilihan", so it goes on to the next line and is RECOMMENDED.
  if (has('[no-voting]') || (has(...RAT_CEREMONIAL_KEYWORDS) && !has('pemilihan'))) return 'NOT_APPLICABLE'
  return has(...RAT_ELECTION_KEYWORDS) ? 'RECOMMENDED' : 'OPTIONAL_DEADLOCK'
}

export const VOTING_ADVICE: Record<VotingRecommendation, string> = {
  NOT_APPLICABLE: 'Tanpa voting',
  OPTIONAL_DEADLOCK: 'Musyawarah, voting bila buntu',
  RECOMMENDED: 'Disarankan e-Voting',
}

const quiet = 'bg-neutral-soft text-neutral-ink'
const classOf = (obligation: MinuteObligation, label: string, shortLabel: string, badgeClass: string) => {
  return { obligation, label, shortLabel, badgeClass }
}
const mandatory = classOf('MANDATORY', 'Wajib Notulensi', 'Wajib', 'bg-blue-soft text-blue-ink')
const advisory = classOf('ADVISORY', 'Arahan & Pembinaan', 'Arahan', 'bg-purple-soft text-purple-ink')
const ceremonial = classOf('CEREMONIAL', 'Protokoler', 'Protokoler', quiet)
/**
 * Has the same obligation as the ceremonial class and differs in its labels, so code that looks at
 * the obligation alone cannot tell the two apart.
 */
const optional = classOf('CEREMONIAL', 'Notulensi Opsional', 'Opsional', quiet)

/** Tags decide before words, and whatever ends in a resolution needs its minutes. */
export function classifyAgendaItem(title: Title) {
  const has = reader(title)
  if (has('[wajib-notulensi]')) return mandatory
  if (has('[protokoler]')) return ceremonial
  if (has('[arahan]')) return advisory
  if (has('[opsional-notulensi]')) return optional
  // Comes before the advisory words, so "Sambutan Pembina & LPJ" is mandatory through "lpj"
  // although "pembina" is advisory.
  if (agendaRequiresTap(title)) return mandatory
  if (has(...RAT_ADVISORY_KEYWORDS)) return advisory
  // Advisory words have been tried by now, so "Pembukaan oleh Kepala Sekolah" is advisory and not
  // ceremonial. A title that matches nothing, or is missing, counts as mandatory.
  return has(...RAT_CEREMONIAL_KEYWORDS) ? ceremonial : mandatory
}

/**
 * One item per line with seven fields: title, presenter, minutes, resolution, obligation, voting
 * and description. The answers are written out here and not worked out by the functions above. No
 * field may contain a bar between spaces, and the order of lines sets the order of items.
 */
const rundown = `
  Registrasi & Pengesahan Kuorum | Panitia & Sekretaris | 30 | no | CEREMONIAL | NOT_APPLICABLE | Pencatatan presensi digital anggota dan verifikasi batas kuorum sah sidang.
  Pembukaan Sidang & Tata Tertib | Pimpinan Sidang Sementara | 20 | yes | MANDATORY | OPTIONAL_DEADLOCK | Pembacaan dan pengesahan tata tertib musyawarah sidang RAT.
  Laporan Pengurus (LPJ) | Ketua & Pengurus Koperasi | 45 | yes | MANDATORY | OPTIONAL_DEADLOCK | Pemaparan pertanggungjawaban program kerja & keuangan tahun buku berjalan.
  Laporan Pengawas (LHP) | Ketua Badan Pengawas | 30 | yes | MANDATORY | OPTIONAL_DEADLOCK | Penyampaian hasil pengawasan kelembagaan, kepatuhan, dan finansial.
  Pandangan Umum Anggota | Peserta Sidang Pleno | 40 | no | MANDATORY | OPTIONAL_DEADLOCK | Tanggapan, saran, dan evaluasi substantif dari para anggota koperasi.
  Pengesahan LPJ & LHP | Pimpinan Sidang Pleno | 15 | yes | MANDATORY | OPTIONAL_DEADLOCK | Pemberian pelunasan & pembebasan tanggung jawab (acquit et de charge) Pengurus & Pengawas.
  Pengesahan Rencana Kerja & RAPBK | Pengurus Koperasi | 35 | yes | MANDATORY | OPTIONAL_DEADLOCK | Penetapan rencana strategis kerja dan anggaran pendapatan belanja tahun buku berikutnya.
  Pemilihan Pengurus & Pengawas | Tim Formatur / Presidium | 30 | yes | MANDATORY | RECOMMENDED | Pemilihan suksesi kepemimpinan berkala menggunakan sistem e-Voting rahasia.
  Penetapan TAP RAT & Penutupan Sidang | Sekretaris Sidang | 15 | yes | MANDATORY | NOT_APPLICABLE | Pembacaan seluruh Surat Ketetapan (TAP RAT) dan penutupan sidang resmi.`

export const RAT_STANDARD_AGENDA = rundown
  .trim()
  .split('\n')
  .map((line, place) => {
    // The first line gives order 1, durationMin 30 and requiresTap false. The obligation and
    // voting fields are only cast below, so the compiler does not notice a misspelt one.
    const [title = '', presenter = '', minutes, tap, obligation, voting, description = ''] = line.trim().split(' | ')
    return {
      order: place + 1,
      title,
      presenter,
      durationMin: Number(minutes),
      requiresTap: tap === 'yes',
      minuteObligation: obligation as MinuteObligation,
      votingRecommendation: voting as VotingRecommendation,
      description,
    }
  })
