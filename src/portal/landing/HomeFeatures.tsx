/*
 * Shows a list of features beside four floating tiles with key figures. Both come from fixed
 * tables mapped straight to markup, so content is changed in the tables and the component needs no
 * props. On large screens the two halves stand side by side, on smaller ones they stack.
 */
import {
  Building2,
  ChartColumn,
  HeartHandshake,
  IdCard,
  ScanFace,
  ShieldCheck,
  Smartphone,
  Users,
  Zap,
} from 'lucide-react'

import { tints, WIDTH } from './parts'

/**
 * The label is also the React key. Object.entries keeps string keys like these in written order,
 * which is therefore the order on screen.
 */
const features = {
  'Absensi Wajah & QR': ScanFace,
  'Cetak Kartu Otomatis': IdCard,
  'Manajemen Kesiswaan': Users,
  'Konseling & Disiplin': HeartHandshake,
  'Aplikasi Khusus Ortu': Smartphone,
  'Analitik Dashboard': ChartColumn,
}

/**
 * The outer array holds the two columns, the inner ones their tiles from top to bottom. One column
 * puts the square tile first and the other the 4/5 tile, which staggers the edges. The delay is in
 * seconds and becomes an animationDelay such as '1.5s'; differing values keep the tiles from
 * moving in step.
 */
const columns = [
  [
    { value: '100%', label: 'Multitenant Ready', Icon: Building2, look: `aspect-square ${tints.blue}`, delay: 0 },
    { value: '99.9%', label: 'Uptime Guarantee', Icon: ShieldCheck, look: `aspect-4/5 ${tints.green}`, delay: 1 },
  ],
  [
    { value: '< 1s', label: 'Proses Absensi', Icon: Zap, look: `aspect-4/5 ${tints.purple}`, delay: 1.5 },
    {
      value: 'iOS/Android',
      label: 'Native PWA Support',
      Icon: Smartphone,
      look: `aspect-square ${tints.amber}`,
      delay: 0.5,
    },
  ],
]

export default function HomeFeatures() {
  return (
    <section className={`${WIDTH} grid items-center gap-10 py-12 lg:grid-cols-2`}>
      <div className="grid gap-4">
        <h2 className="text-3xl font-semibold">
          Satu Platform, <span className="block text-work-ink">Fitur Tanpa Batas</span>
        </h2>
        <div className="grid card gap-2 p-4 sm:grid-cols-2">
          <h3 className="col-span-full font-semibold">Fitur Unggulan</h3>
          {Object.entries(features).map(([label, Icon]) => (
            <p key={label} className="flex items-center gap-2 rounded-md bg-sunken p-3">
              <Icon className="size-5 text-work-ink" aria-hidden /> {label}
            </p>
          ))}
        </div>
      </div>
      <div className="mx-auto grid w-full max-w-sm grid-cols-2 items-start gap-4">
        {columns.map((tiles, n) => (
          <div key={n} className="grid gap-4 last:mt-10">
            {tiles.map(({ value, label, Icon, look, delay }) => (
              <div
                key={label}
                className={`landing-float grid place-content-center justify-items-center gap-1 rounded-xl ${look}`}
                style={{ animationDelay: `${delay}s` }}
              >
                <Icon aria-hidden />
                <p className="text-xl font-semibold">{value}</p>
                <p className="text-sm">{label}</p>
              </div>
            ))}
          </div>
        ))}
      </div>
    </section>
  )
}
