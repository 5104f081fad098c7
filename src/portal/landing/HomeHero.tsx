/*
 * Draws the opening section of the home page: badge, headline, introduction, main button and a
 * mock dashboard with two floating cards. The parts sit in Reveal wrappers, and the rising delays
 * from 0.2 to 0.5 bring the lower ones in after one another. Name, colour and click handler come
 * from the parent; nothing is fetched here.
 */
import { ArrowRight, LayoutDashboard, Sparkles } from 'lucide-react'

import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'

import { Reveal, WIDTH } from './parts'

/**
 * primaryColor goes unchanged into an inline style, so it has to be a valid CSS colour; a browser
 * ignores one it cannot parse. appName is used on the demo card alone.
 */
type Props = { appName: string; primaryColor: string; onLearnMore: () => void }

/**
 * FloatingCard is a const declared further down. That works because it is read only when this
 * function renders, after the module has been evaluated.
 */
export default function HomeHero({ appName, primaryColor, onLearnMore }: Props) {
  return (
    <section className={`${WIDTH} grid justify-items-center gap-5 py-10 text-center`}>
      <Reveal grow={0.9}>
        <Badge variant="primary">
          <Sparkles aria-hidden /> Platform Manajemen Sekolah Masa Depan
        </Badge>
      </Reveal>
      <Reveal rise={30}>
        <h1 className="text-[clamp(2rem,6vw,3.5rem)] leading-tight font-semibold">
          Satu Aplikasi untuk
          <span className="block bg-linear-to-r from-work-ink to-purple-ink bg-clip-text text-transparent">
            Semua Skala Sekolah
          </span>
        </h1>
      </Reveal>
      <Reveal rise={20} delay={0.2} className="max-w-2xl text-lg text-muted">
        Transformasi digital pendidikan dimulai di sini: <b className="text-ink">Absensi, Akademik, dan Kedisiplinan</b>{' '}
        dalam satu solusi yang mudah dipakai.
      </Reveal>
      <Reveal rise={20} delay={0.3}>
        <AppButton
          variant="primary"
          className="group text-white"
          style={{ backgroundColor: primaryColor }}
          onClick={onLearnMore}
        >
          Pelajari Lebih Lanjut <ArrowRight className="transition-transform group-hover:translate-x-1" aria-hidden />
        </AppButton>
      </Reveal>
      <Reveal rise={100} delay={0.5} duration={1} className="relative mt-8 w-full max-w-3xl">
        <div className="relative isolate grid aspect-video place-content-center justify-items-center gap-2 rounded-xl bg-bar px-4 on-bar shadow-dialog">
          <div className="absolute inset-0 -z-10 bg-[radial-gradient(#fff_1px,transparent_1px)] bg-size-[16px_16px] opacity-20" />
          <LayoutDashboard
            className="landing-float size-14 rounded-lg bg-white p-3 text-bar max-sm:hidden"
            aria-hidden
          />
          <h2 className="text-xl font-semibold">Interface Premium & Intuitif</h2>
          <p className="text-sm">Dirancang untuk kecepatan dan kemudahan akses data sekolah Anda.</p>
        </div>
        <FloatingCard place="-top-5 right-3" delay={1} label="Absensi Berhasil" value={`${appName} Demo`} />
        <FloatingCard place="-bottom-7 left-3" delay={2} label="Siswa Hadir" value="1,240 Siswa" />
      </Reveal>
    </section>
  )
}

/**
 * Lays a label and a value over the mock dashboard. It is positioned absolutely, so an ancestor
 * must be positioned; here that is the Reveal with the relative class.
 */
const FloatingCard = ({
  place,
  delay,
  label,
  value,
}: {
  /**
   * Offset classes; negative ones such as -top-5 let the card overhang the edge. Write them out in
   * full, since Tailwind finds classes by scanning the source text.
   */
  place: string
  delay: number
  label: string
  value: string
}) => (
  <div
    className={`landing-float absolute rounded-lg border bg-raised px-3 py-2 text-left shadow-pop ${place}`}
    style={{ animationDelay: `${delay}s` }}
  >
    <p className="text-xs text-muted">{label}</p>
    <p className="font-semibold">{value}</p>
  </div>
)
