/*
 * Writes the bot's welcome to one person. The free text of the person's details is searched for
 * posts, the posts and the user type pick a menu, and `buildBotGreeting` joins salutation, menu
 * and closing lines into one message. Nothing is sent from here.
 */
import type { WhatsappOnboardingUser } from './rules'

type Person = Pick<WhatsappOnboardingUser, 'userType' | 'nama'> & { detailInfo?: string | null }

/** The posts that a person's details name, wherever the letters stand. */
function postsOf({ userType, detailInfo }: Person) {
  // The details are put into capitals first, so the patterns must be written in capitals too.
  // Missing details are searched as an empty text and match none of them.
  const has = (words: RegExp) => words.test((detailInfo ?? '').toUpperCase())
  // Several posts can be true at once; which one counts is decided where they are read. The space
  // in the homeroom pattern is optional, so `Wali Kelas` and `Walikelas` both match.
  return {
    isPrincipal: has(/KEPALA SEKOLAH|KEPSEK/),
    isHomeroom: has(/WALI ?KELAS/),
    isCounsellor: has(/BP|BK|KONSELING/),
    isCooperative: has(/KOPERASI/),
    isDeputy: has(/WAKA|KURIKULUM|KESISWAAN|HUBIN|SARPRAS/),
    isProgrammeHead: has(/KAPROG/),
    isGateOfficer: has(/GERBANG|SATPAM/),
    isClassOfficer: has(/PETUGAS/) && userType === 'SISWA',
  }
}

type Posts = ReturnType<typeof postsOf>
/** The numbers are the bot's commands: an item that is left out leaves a gap. */
type Menu = [paragraph: string, ...items: (string | false)[]]

const classOfficerMenu: Menu = [
  'Sebagai *Petugas Absensi Kelas*, kamu dapat mengentri presensi & jurnal KBM di kelasmu via WA Bot:',
  '[1] 📋 Presensi Sesi KBM Kelas (Input Hadir/Sakit/Izin & Jurnal Guru)',
  '[2] 👤 Profil & Data RFID',
  '[3] ⏰ Status Presensi Gate Masuk/Pulang',
  '[4] 📅 Jadwal Pelajaran Kelas',
]

const gateOfficerMenu: Menu = [
  'Sebagai *Petugas Gerbang*, Anda dapat mengawasi presensi gate & kedisiplinan gerbang:',
  '[1] 🛡️ Scan RFID / QR Code Gate Masuk & Pulang',
  '[2] 🟨 Penindakan Kedisiplinan Langsung di Gerbang',
  '[3] 📋 Cek Daftar Siswa Belum Absen / Terlambat',
]

/**
 * Item 3 is in each teacher's menu and only its wording varies. Someone who is both homeroom
 * teacher and counsellor gets the homeroom wording, as that is tested first.
 */
function portalOf({ isHomeroom, isCounsellor }: Posts) {
  if (isHomeroom) return '[3] 🏫 Portal Wali Kelas (Monitoring Absensi, Poin, & Kontak Ortu Siswa Binaan)'
  if (isCounsellor) return '[3] 🏆 Portal BP/BK (Poin Pelanggaran, Prestasi, & Bimbingan Konseling)'
  return '[3] 🏫 Portal Wali Kelas & Kontak Ortu Siswa'
}

/**
 * Built per person, unlike the other menus, since items depend on posts. An item that does not
 * apply becomes `false` and is filtered out later: a teacher without special posts sees 1, 2, 3, 8
 * and 9.
 */
const teacherMenu = (posts: Posts): Menu => [
  'Bapak/Ibu dapat menggunakan layanan WA Bot sesuai dengan persona & jabatan Anda:',
  '[1] 📚 Jadwal KBM (Hari Ini, 1 Minggu & Jadwal Kelas)',
  '[2] ⏰ Presensi & Rekap Kehadiran Guru',
  portalOf(posts),
  (posts.isPrincipal || posts.isDeputy || posts.isProgrammeHead) &&
    '[4] 📊 Supervisi & Monitoring Operasional Manajerial',
  posts.isCooperative && '[7] 🏪 Portal Koperasi (Saldo, Transaksi POS, & Simpanan Anggota)',
  '[8] 📍 Posisi & Status Mengajar Guru Saat Ini',
  '[9] 🟨 Siswa Izin Keluar (Khusus Guru Piket)',
]

const studentMenu: Menu = [
  'Kamu dapat mengecek informasi sekolahmu secara langsung di sini:',
  '[1] 👤 Profil & Data RFID',
  '[2] ⏰ Status Presensi Gate Masuk/Pulang',
  '[3] 🏆 Catatan Poin Pelanggaran & Prestasi',
  '[4] 📅 Jadwal Pelajaran Hari Ini & 1 Minggu',
  '[5] 📊 Rekap Bulanan Kehadiran',
]

const parentMenu: Menu = [
  'Bapak/Ibu dapat memantau kehadiran & perkembangan Ananda di sekolah via WA Bot:',
  '[1] ⏰ Status Presensi Gate & KBM Ananda Hari Ini',
  '[2] 📊 Rekapitulasi Kehadiran Bulanan',
  '[3] 🏆 Catatan Poin Kedisiplinan & Prestasi',
  '[4] 📞 Kontak Info Wali Kelas Ananda',
  '[5] ✉️ Pengajuan Surat Izin / Sakit Ananda via WA',
]

/**
 * The order decides. Both officer menus come before the user type, so a teacher whose details
 * mention `SATPAM` gets the gate menu and not the teacher's. A type that is neither `GURU` nor
 * `SISWA` ends with the parents' menu.
 */
function menuOf(userType: string, posts: Posts) {
  if (posts.isClassOfficer) return classOfficerMenu
  if (posts.isGateOfficer) return gateOfficerMenu
  if (userType === 'GURU') return teacherMenu(posts)
  return userType === 'SISWA' ? studentMenu : parentMenu
}

/** The bot's welcome to one person, in WhatsApp's markup. */
export function buildBotGreeting(person: Person) {
  const { userType, nama } = person
  const posts = postsOf(person)
  const isStudent = userType === 'SISWA'
  // A student is greeted with `Halo` and the name alone. Everyone else is addressed as
  // `Bapak/Ibu`, after `Yth.` for a principal or deputy and `Halo` otherwise.
  const salutation = isStudent ? 'Halo' : `${posts.isPrincipal || posts.isDeputy ? 'Yth.' : 'Halo'} Bapak/Ibu`
  // `||` and not `??`, so details made up of spaces, empty after trimming, also give way to the
  // general word for the user type.
  const detail = person.detailInfo?.trim() || (userType === 'GURU' ? 'Guru' : isStudent ? 'Siswa' : 'Orang Tua')
  const [paragraph, ...items] = menuOf(userType, posts)
  // Blocks are parted by a blank line, menu items by a single line break. The left-out items are
  // filtered before joining, or the word `false` would stand in the message. Single asterisks are
  // WhatsApp's bold.
  return [
    `👋 *${salutation} ${nama}* (${detail})`,
    'Selamat datang di Layanan WhatsApp Bot Resmi *Kelvora*.',
    paragraph,
    items.filter(Boolean).join('\n'),
    '💡 *Himbauan*: Mohon simpan nomor WhatsApp ini sebagai *WA Bot Kelvora Sekolah* agar informasi penting sekolah dapat diterima dengan lancar.',
    'Ketik *[0]* atau *MENU* untuk mencoba layanan bot! 😊',
  ].join('\n\n')
}
