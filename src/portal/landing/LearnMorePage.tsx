/*
 * Presents the platform's features on a page of their own: a header, one card per feature group, a
 * call to contact sales and a guide. The groups table holds the card content and the page maps it
 * to markup, so editing a feature means editing the table. The page reads no configuration, so its
 * wording does not follow a configured app name.
 */
import { BookOpen, Check, MessageCircle, ScanLine, ShieldAlert, Zap } from 'lucide-react'
import { Link } from 'react-router'

import { Badge } from '@/ui/feedback/Badge'

import { Guide, Reveal, salesLink, tints, useStartAtTop, WIDTH } from './parts'

/**
 * The id ends up on the card's heading, so an address ending in #absensi points at that group, and
 * renaming an id breaks such links. It is also the React key and must be unique. items maps a
 * feature name to its description; the names are keys within their card and appear in the order
 * written.
 */
const groups = [
  {
    id: 'absensi',
    title: 'Sistem Absensi Cerdas',
    Icon: ScanLine,
    tint: tints.blue,
    text: 'Dua mode absensi utama untuk sekolah di setiap jenjang, dari SD hingga SMK.',
    items: {
      'Mode SIMPLE': 'Pindai QR, RFID, atau wajah di gerbang saat datang dan pulang.',
      'Mode MULTI-SESI': 'Absensi di setiap pergantian jam pelajaran, untuk kelas berpindah atau asrama.',
      'Selfie Attendance': 'Absensi berbasis lokasi (geofencing) dengan verifikasi wajah bagi guru dan staf.',
    },
  },
  {
    id: 'akademik',
    title: 'Jurnal & Manajemen Akademik',
    Icon: BookOpen,
    tint: tints.purple,
    text: 'Kemajuan belajar mengajar terpantau secara terbuka, tanpa jurnal kertas yang tercecer.',
    items: {
      'Jurnal Mengajar': 'Guru mencatat materi, kemajuan bab, dan catatan kelas dari ponsel.',
      'Audit Jam Mengajar': 'Rekap jam mengajar otomatis untuk penggajian atau sertifikasi.',
      'E-Rapor & Nilai': 'Input nilai harian dan rekap capaian secara digital.',
    },
  },
  {
    id: 'disiplin',
    title: 'Kedisiplinan & Poin Pelanggaran',
    Icon: ShieldAlert,
    tint: tints.red,
    text: 'Sistem poin yang transparan membantu guru BK mengikuti perilaku siswa secara objektif.',
    items: {
      'Log Pelanggaran': 'Pelanggaran dicatat di tempat, dengan bukti foto.',
      'Sistem Poin (Reward/Punish)': 'Poin terjumlah otomatis dan menentukan sanksi atau penghargaan.',
      'Surat Panggilan Ortu': 'Surat panggilan dan peringatan tercetak otomatis pada ambang poin.',
    },
  },
  {
    id: 'komunikasi',
    title: 'Komunikasi & Notifikasi',
    Icon: MessageCircle,
    tint: tints.green,
    text: 'Mendekatkan sekolah dengan orang tua.',
    items: {
      'WhatsApp Gateway': 'Kabar kehadiran sampai di WhatsApp orang tua begitu siswa melakukan tap.',
      'Aplikasi Parent Mobile': 'Aplikasi khusus orang tua untuk kehadiran, izin, dan pengumuman.',
      'Pengumuman Massal': 'Satu pesan kepada semua orang tua dalam sekali klik, tanpa biaya SMS.',
    },
  },
]

/**
 * Held in one constant because the useStartAtTop call, the title element and the visible h1 must
 * show the same words.
 */
const title = 'Teknologi Cerdas untuk Ekosistem Sekolah Digital'

/**
 * The cards come in one after another: n * 0.15 gives the four groups delays of 0, 0.15, 0.3 and
 * 0.45, and a fifth would get 0.6. group.Icon works as a tag because JSX takes a dotted name as a
 * component reference. Inside the items loop, text is the feature's description, not the group's
 * own text.
 */
export default function LearnMorePage() {
  useStartAtTop(title)
  // The sales link leaves the app, so it is a plain anchor opening a new tab, where noreferrer
  // also withholds window.opener. The ecosystem link stays inside and uses the router's Link,
  // which avoids a full page load.
  return (
    <main data-inset>
      <title>{title}</title>
      <div className={`${WIDTH} grid gap-4 pt-6 md:grid-cols-2`}>
        <header className="col-span-full mb-4 grid justify-items-start gap-3">
          <nav className="mb-4 text-sm text-muted">
            <Link to="/" className="text-work-ink">
              Beranda
            </Link>{' '}
            / Pelajari Fitur
          </nav>
          <Reveal grow={0.9}>
            <Badge variant="primary">
              <Zap className="fill-current" aria-hidden /> Platform Capabilities
            </Badge>
          </Reveal>
          <h1 className="text-2xl font-semibold sm:text-3xl">{title}</h1>
          <p className="max-w-3xl text-lg text-muted">
            Jelajahi bagaimana kami mengotomatisasi administrasi, meningkatkan kedisiplinan, dan mempererat komunikasi
            antara sekolah dan orang tua.
          </p>
        </header>
        {groups.map((group, n) => (
          <Reveal key={group.id} rise={30} delay={n * 0.15} className="grid card content-start gap-3 p-6">
            <h2 id={group.id} className="flex items-center gap-3 text-xl font-semibold">
              <group.Icon className={`size-12 shrink-0 rounded-lg p-3 ${group.tint}`} aria-hidden /> {group.title}
            </h2>
            <p className="text-muted">{group.text}</p>
            {Object.entries(group.items).map(([name, text]) => (
              <div key={name} className="flex gap-2">
                <Check className="size-4 shrink-0 text-success-ink" aria-hidden />
                <div>
                  <h3 className="text-xs font-bold uppercase">{name}</h3>
                  <p className="text-muted">{text}</p>
                </div>
              </div>
            ))}
          </Reveal>
        ))}
        <Reveal
          grow={0.95}
          className="col-span-full grid justify-items-center gap-3 rounded-xl bg-bar px-6 py-12 text-center on-bar"
        >
          <h2 className="text-2xl font-semibold">
            Mulai Transformasi <span className="block">Sekolah Masa Depan</span>
          </h2>
          <p>Ceritakan kebutuhan sekolah Anda, kami bantu memulainya.</p>
          <a
            href={salesLink}
            target="_blank"
            rel="noreferrer"
            className="flex h-control items-center rounded-md border border-white px-5 font-semibold"
          >
            Konsultasi Gratis
          </a>
          <Link to="/ecosystem" className="text-sm underline">
            Lihat alur antar-modul
          </Link>
        </Reveal>
      </div>
      <Guide
        title="Panduan Fitur Kelvora"
        description="Halaman ini memberikan gambaran mendalam mengenai kapabilitas platform Kelvora dalam membantu digitalisasi sekolah Anda."
        items={['Pelajari bagaimana Kelvora membantu efisiensi sekolah.']}
      />
    </main>
  )
}
