/*
 * Shows sample testimonials as cards under a heading with five decorative stars. The table maps a
 * role to its quote, and the role supplies the React key, the initial in the square and the
 * caption.
 */
import { Quote, Star } from 'lucide-react'

import { Badge } from '@/ui/feedback/Badge'

import { Reveal, tints, WIDTH } from './parts'

/** Nobody has said these: they name no person, and are marked as examples. */
const samples = {
  'Wali Kelas SMP': 'Rekap kehadiran sudah siap sebelum saya sempat memintanya.',
  'Kepala IT SMK': 'Gerbang, jadwal, dan ujian berjalan di satu sistem.',
  'Yayasan Pendidikan': 'Keadaan setiap sekolah terlihat tanpa menunggu laporan.',
}

/**
 * Dividing the index by ten staggers the cards with delays of 0, 0.1 and 0.2. Keep the badge on
 * each card: landing.test.tsx expects its text exactly three times.
 */
export default function HomeTestimonials() {
  return (
    <section className={`${WIDTH} grid gap-4 py-12 md:grid-cols-3`}>
      <header className="col-span-full grid justify-items-center gap-2 text-center">
        <h2 className="text-2xl font-semibold">Dipercaya oleh Pengelola Pendidikan</h2>
        <p aria-hidden className="flex gap-1 text-amber-solid">
          {Array.from({ length: 5 }, (_, n) => (
            <Star key={n} className="size-5 fill-current" />
          ))}
        </p>
      </header>
      {Object.entries(samples).map(([role, words], n) => (
        <Reveal key={role} grow={0.9} delay={n / 10} className="relative grid card content-between gap-4 p-6">
          <Quote className="absolute top-2 right-2 size-16 opacity-5" aria-hidden />
          <blockquote className="text-lg italic">“{words}”</blockquote>
          <p className="flex items-center gap-2 font-medium">
            <span aria-hidden className={`grid size-9 place-items-center rounded-md ${tints.blue}`}>
              {role.charAt(0)}
            </span>
            {role} <Badge>Contoh</Badge>
          </p>
        </Reveal>
      ))}
    </section>
  )
}
