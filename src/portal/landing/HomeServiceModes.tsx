/*
 * Compares two attendance modes in a pair of cards. The table carries text, icon and tint, and the
 * component maps both entries through the same markup, so the cards differ in data alone.
 */
import { Check, Layers, Zap } from 'lucide-react'

import { tints, WIDTH } from './parts'

/**
 * title is the small caption and also the React key, and points are keyed by their text, so
 * neither may repeat within its list. tint colours the caption icon and the check marks alike.
 */
const modes = [
  {
    title: 'SIMPLE MODE',
    heading: 'Mode SIMPLE',
    Icon: Zap,
    tint: tints.green,
    text: 'Efisien dan cepat: siswa cukup tap sekali saat datang dan sekali saat pulang. Cocok untuk SD, SMP, dan sekolah yang mengutamakan pencatatan harian.',
    points: [
      'Antrian gerbang super cepat',
      'Notifikasi WhatsApp Real-time',
      'Rekap bulanan otomatis (PDF/Excel)',
      'Hemat bandwidth & resource',
    ],
  },
  {
    title: 'ADVANCED MODE',
    heading: 'Mode MULTI-SESI',
    Icon: Layers,
    tint: tints.blue,
    text: 'Kendali penuh atas setiap jam pelajaran. Untuk SMA dan SMK dengan kelas berpindah, atau sekolah berasrama yang mengaudit kehadiran per mata pelajaran.',
    points: [
      'Monitoring kehadiran per Jam Pelajaran',
      'Laporan kinerja mengajar Guru',
      'Sistem deteksi bolos otomatis',
      'Integrasi Jurnal Mengajar Class-by-Class',
    ],
  },
]

/**
 * Each Icon is drawn twice, large and faint in the corner and small beside the caption. Both are
 * hidden from screen readers, as the caption already names the mode.
 */
export default function HomeServiceModes() {
  return (
    <section className={`${WIDTH} grid gap-4 py-12 md:grid-cols-2`}>
      <header className="col-span-full text-center">
        <h2 className="text-2xl font-semibold">Pilih Mode Absensi Anda</h2>
        <p className="text-muted">Sesuaikan sistem dengan karakteristik sekolah Anda, dari SD hingga SMA/SMK.</p>
      </header>
      {modes.map(({ title, heading, Icon, tint, text, points }) => (
        <article key={title} className="relative grid card content-start gap-3 p-6">
          <Icon className="absolute -top-2 -right-2 size-28 opacity-5" aria-hidden />
          <p className="flex items-center gap-2 text-xs font-bold text-muted">
            <Icon className={`size-8 rounded-md p-1.5 ${tint}`} aria-hidden /> {title}
          </p>
          <h3 className="text-xl font-semibold">{heading}</h3>
          <p className="text-muted">{text}</p>
          {points.map((point) => (
            <p key={point} className="flex items-center gap-2">
              <Check className={`size-5 shrink-0 rounded-full p-0.5 ${tint}`} aria-hidden /> {point}
            </p>
          ))}
        </article>
      ))}
    </section>
  )
}
