/*
 * Renders the landing footer: brand name, network icons, link columns and support contacts. Name
 * and contacts come from the public configuration, while networks and links are fixed tables that
 * Object.entries turns into markup. Until the configuration arrives, or if it fails to load,
 * built-in values stand in, so the footer does not wait for it.
 */
import { AtSign, Camera, CirclePlay, ThumbsUp } from 'lucide-react'

import { supportEmail } from '@/core/platform'

import { usePublicConfig } from './queries'

/** Where links lead that have no page yet. */
const NOWHERE = '#'

/**
 * The key is both the React key and the aria-label of an icon-only link, so it is the one name a
 * screen reader gets.
 */
const networks = { Instagram: Camera, Facebook: ThumbsUp, YouTube: CirclePlay, Threads: AtSign }

/**
 * Heading to links, each link being label to address. Labels serve as React keys, so they must
 * differ within a column.
 */
const columns = {
  Solutions: { 'Absensi Cerdas': '/learn-more', 'Monitoring KBM': '/learn-more', 'Koperasi Digital': '/learn-more' },
  Company: { 'Tim Kami': '/about', 'Kebijakan Privasi': '/privacy', 'Syarat Layanan': '/terms', Bantuan: NOWHERE },
}

const thisYear = () => new Date().getFullYear()

export default function Footer() {
  const config = usePublicConfig().data
  // With || rather than ??, an empty app_name falls back too, so charAt(0) has a letter for the
  // badge.
  const name = config?.app_name || 'Kelvora'
  // The address has a fallback but the phone has none, and without a phone the WhatsApp block is
  // left out. The wa.me link takes digits alone: '+62 812-34' becomes '6281234' there, while the
  // visible text keeps its form.
  const [email, phone] = [config?.support_email || supportEmail, config?.support_phone]
  return (
    <footer id="kontak" className="border-t bg-surface">
      <div className="mx-auto grid max-w-6xl grid-cols-2 items-start gap-8 px-gutter py-10 md:grid-cols-5 [&_a]:hover:underline">
        <div className="col-span-2 grid gap-3">
          <p className="flex items-center gap-2 text-xl font-semibold">
            <span aria-hidden className="grid size-9 place-items-center rounded-md bg-work text-on-work">
              {name.charAt(0)}
            </span>
            <span>
              {name}
              <span className="text-work-ink">.</span>
            </span>
          </p>
          <p lang="en" className="max-w-xs text-muted">
            Technology for attendance and school management in Indonesian schools.
          </p>
          <p className="flex gap-4 text-muted">
            {Object.entries(networks).map(([network, Icon]) => (
              <a key={network} href={NOWHERE} aria-label={network}>
                <Icon className="size-5" aria-hidden />
              </a>
            ))}
          </p>
        </div>
        {Object.entries(columns).map(([heading, links]) => (
          <div key={heading} className="grid gap-2">
            <h2 className="font-semibold">{heading}</h2>
            {Object.entries(links).map(([label, href]) => (
              <a key={label} href={href} className="text-muted">
                {label}
              </a>
            ))}
          </div>
        ))}
        <div className="grid gap-1 wrap-anywhere max-md:col-span-2">
          <h2 className="font-semibold">Support</h2>
          <p className="text-xs text-muted">Email Support</p>
          <a href={`mailto:${email}`}>{email}</a>
          {phone && (
            <>
              <p className="text-xs text-muted">WhatsApp Center</p>
              <a href={`https://wa.me/${phone.replace(/\D/g, '')}`} target="_blank" rel="noreferrer">
                {phone}
              </a>
            </>
          )}
        </div>
        <p className="col-span-full border-t pt-4 text-sm text-muted">
          © {thisYear()} {name}. Hak cipta dilindungi.
        </p>
      </div>
    </footer>
  )
}
