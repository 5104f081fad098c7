/*
 * Serves three legal texts from one component. The address picks an entry, whose title and lead go
 * to TextPage and whose passages go to Passages; links to the other texts follow underneath.
 * Nothing is fetched, as the wording lives in the table.
 */
import { Link, useLocation } from 'react-router'

import { Passages, TextPage } from './parts'

/**
 * path is compared with a lowercased address, so it must be lowercase itself, and it doubles as
 * the link target. The first entry is also the fallback, so its position matters. as const makes
 * the array a tuple, which tells the compiler that texts[0] exists.
 */
const texts = [
  {
    path: '/privacy',
    title: 'Kebijakan Privasi',
    lead: 'Data apa yang diolah, untuk apa, dan siapa yang dapat melihatnya.',
    passages: {
      'Data yang diolah':
        'Identitas siswa, orang tua, dan pegawai; kehadiran, nilai, dan catatan pembinaan; serta foto, data wajah, dan lokasi bila sekolah memakai fitur yang memerlukannya.',
      Tujuan: 'Data dipakai untuk menyelenggarakan pendidikan dan administrasi sekolah yang memasukkannya.',
      'Siapa yang melihat':
        'Pengguna sekolah sesuai perannya, dan orang tua untuk anaknya sendiri. Portal publik menampilkan profil sekolah, nama pegawai, jadwal, dan prestasi siswa. Staf platform dapat masuk untuk memberi bantuan.',
      'Di perangkat Anda':
        'Peramban menyimpan sesi masuk, pengaturan, dan rancangan pekerjaan. Keluarlah setelah memakai perangkat bersama.',
      'Hak Anda':
        'Permintaan untuk melihat, memperbaiki, atau menghapus data pribadi diajukan kepada sekolah sebagai pengendali data.',
    },
  },
  {
    path: '/terms',
    title: 'Syarat Layanan',
    lead: 'Ketentuan pemakaian bagi sekolah dan penggunanya.',
    passages: {
      Akun: 'Sekolah mengelola akun dan hak penggunanya. Kata sandi dan tautan akses bersifat pribadi dan tidak boleh dibagikan.',
      Pemakaian:
        'Layanan dipakai untuk keperluan sekolah. Dilarang membuka data tanpa hak, mengganggu layanan, atau mengunggah isi yang melanggar hukum.',
      'Isi dan data':
        'Data tetap milik sekolah, dan sekolah bertanggung jawab atas kebenaran isi yang dimasukkan dan diterbitkannya.',
      Pengakhiran:
        'Sekolah dapat mengunduh cadangan dan meminta penghapusan akunnya. Biaya dan tingkat layanan diatur dalam perjanjian tersendiri.',
    },
  },
  {
    path: '/dpa',
    title: 'Perjanjian Pemrosesan Data',
    lead: 'Pembagian tugas antara sekolah dan penyelenggara platform.',
    passages: {
      Peran:
        'Sekolah adalah pengendali data pribadi. Penyelenggara adalah prosesor yang mengolahnya atas perintah sekolah.',
      Pengamanan:
        'Penyelenggara memisahkan data antarsekolah, membatasi akses menurut peran, dan memberi tahu sekolah bila terjadi kegagalan pelindungan data.',
      'Pihak lain':
        'Layanan luar, seperti gateway WhatsApp dan penyimpanan cadangan, menerima data hanya sejauh diperlukan oleh fitur yang dipakai.',
      'Akhir pemrosesan':
        'Setelah layanan berakhir, data dikembalikan sebagai berkas cadangan atau dihapus atas permintaan sekolah.',
    },
  },
] as const

/** The privacy policy, the terms of service or the data processing agreement, as the address says. */
export default function LegalPage() {
  const { pathname } = useLocation()
  // Lowercasing and the prefix test let variants through: '/Terms/' becomes '/terms/', which
  // starts with '/terms', so the second entry is shown. If no path fits, the privacy policy
  // appears instead of an empty page.
  const shown = texts.find(({ path }) => pathname.toLowerCase().startsWith(path)) ?? texts[0]
  // The filter compares by reference, which works because shown is an element of texts itself and
  // not a copy. At '/dpa' the links lead to '/privacy' and '/terms'.
  return (
    <TextPage title={shown.title} lead={shown.lead}>
      <Passages passages={shown.passages} />
      <nav className="flex flex-wrap gap-4 border-t pt-4 font-medium text-work-ink">
        {texts
          .filter((text) => text !== shown)
          .map(({ path, title }) => (
            <Link key={path} to={path}>
              {title}
            </Link>
          ))}
      </nav>
    </TextPage>
  )
}
