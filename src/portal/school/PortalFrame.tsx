/*
 * Draws the bar above and the footer below a school's portal page, both with buttons that jump to
 * sections and open services. Neither scrolls or opens a dialog itself: they report a section id
 * through onGo or a service name through onOpen, and the page acts on it. The page also supplies
 * isShown, which removes links to sections it has left out. The one piece of state here is whether
 * the bar's menu panel is unfolded.
 */
import { Menu, X } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'

import { AppButton } from '@/ui/controls/AppButton'

import { Emblem, OutLink, WIDTH, type PortalActions, type Service } from './parts'
import { SOCIAL_NETWORKS, type PortalProfile } from './rules'

/**
 * Shared by the navbar and the footer, so the page can hand both the same set of values.
 */
type Props = PortalActions & {
  profile: PortalProfile
  /** Whether the page has a section: without rows it leaves some out. */
  isShown: (id: string) => boolean
}

/**
 * The keys are section ids: onGo passes them to the page, which looks up the element with that id,
 * as with 'guru' on the staff directory or 'kontak' on the footer below. Changing a key means
 * changing that element's id too. The order here is the order of the links.
 */
const sections = {
  beranda: 'Beranda',
  profil: 'Profil',
  program: 'Program',
  kalender: 'Kalender',
  berita: 'Berita',
  guru: 'Guru',
  fasilitas: 'Fasilitas',
  kontak: 'Kontak',
}

/**
 * Pairs the service names that onOpen accepts with their button texts. The type rejects a name
 * outside Service, but does not demand that all of them be listed.
 */
const services: [Service, string][] = [
  ['graduation', 'Cek Kelulusan'],
  ['verify', 'Verifikasi Dokumen'],
  ['guestbook', 'Buku Tamu'],
  ['aspiration', 'Kirim Aspirasi'],
  ['ticket', 'Lacak Tiket'],
]

/**
 * The section links are built once and placed twice: in the bar on wide screens and in the
 * unfolded panel on narrow ones, with CSS hiding one of the two. The panel's service buttons and
 * login link are there at either width.
 */
export function PortalNavbar({ profile, isShown, active, onGo, onOpen }: Props & { active: string }) {
  const [isOpen, setOpen] = useState(false)
  // Wraps an action in a click handler that folds the panel first, so it doesn't stay over the
  // section or dialog the visitor asked for. It returns a function; calling it during render does
  // not run the action.
  const closing = (act: () => void) => () => {
    setOpen(false)
    act()
  }
  // The undefined in aria-current makes React leave the attribute off inactive links, where false
  // would be written out as "false".
  const links = Object.entries(sections)
    .filter(([id]) => isShown(id))
    .map(([id, label]) => (
      <AppButton
        key={id}
        size="sm"
        variant={id === active ? 'ecosystemSubtle' : 'ghost'}
        aria-current={id === active || undefined}
        onClick={closing(() => onGo(id))}
      >
        {label}
      </AppButton>
    ))
  return (
    <header className="sticky top-0 z-20 h-16 border-b bg-surface">
      <div className={`${WIDTH} flex h-full items-center gap-3`}>
        <Emblem path={profile.logo_url} name={profile.nama} className="size-10 rounded-md object-contain" />
        <p className="line-clamp-2 min-w-0 grow text-sm font-semibold lg:text-base">{profile.nama}</p>
        <nav aria-label="Bagian portal" className="flex max-lg:hidden">
          {links}
        </nav>
        <AppButton variant="outline" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
          {isOpen ? <X aria-hidden /> : <Menu aria-hidden />} Layanan
        </AppButton>
      </div>
      {isOpen && (
        <div className="border-b bg-raised py-3 shadow-pop">
          <div className={`${WIDTH} grid gap-3`}>
            <div className="grid grid-cols-4 gap-1 lg:hidden">{links}</div>
            <div className="grid grid-cols-2 gap-2 lg:grid-cols-6">
              {services.map(([service, label]) => (
                <AppButton key={service} variant="outline" className="px-1" onClick={closing(() => onOpen(service))}>
                  {label}
                </AppButton>
              ))}
              <Link to="/login" className="grid h-control place-items-center font-semibold text-work-ink">
                Masuk Aplikasi
              </Link>
            </div>
          </div>
        </div>
      )}
    </header>
  )
}

/**
 * A shorter choice than the navbar's, with longer texts. The ids must match the same section
 * elements, and isShown filters them too.
 */
const shortcuts = {
  beranda: 'Beranda Utama',
  profil: 'Profil & Visi Misi',
  program: 'Program & Kejuruan',
  guru: 'Direktori Pendidik & Tendik',
}

/**
 * The program link is reworded for schools whose jenjang isn't SMK, as "Kejuruan" would not fit
 * them. A missing npsn shows as a dash. The footer carries the id 'kontak' and is itself the
 * target of the navbar's last link.
 */
export function PortalFooter({ profile, isShown, onGo, onOpen }: Props) {
  // Taken apart here because the address below is put together from six of these fields.
  const { nama, alamat, kelurahan, kecamatan, kota, provinsi, kode_pos, telepon, email, website } = profile
  // The prefixes are added only where there is a name, so an empty kelurahan doesn't leave a bare
  // "Kel." behind.
  const address = [alamat, kelurahan && `Kel. ${kelurahan}`, kecamatan && `Kec. ${kecamatan}`, kota, provinsi, kode_pos]
  // Empty parts go before joining, which avoids stray commas: alamat "Jl. Melati 1" and kota
  // "Bogor" with the rest empty give "Jl. Melati 1, Bogor". If nothing is left, the join is an
  // empty string and the sentence takes its place. Empty telepon, email and website lines are
  // dropped further down.
  const contacts = [address.filter(Boolean).join(', ') || 'Alamat sekolah belum diperbarui', telepon, email, website]
  return (
    <footer id="kontak" className="border-t bg-surface py-10">
      <div className={`${WIDTH} grid grid-cols-1 items-start gap-8 md:grid-cols-3`}>
        <div className="grid gap-3">
          <div className="flex items-center gap-3">
            <Emblem path={profile.logo_url} name={nama} className="size-12 rounded-md object-contain" />
            <div>
              <p className="font-semibold">{nama}</p>
              <p className="text-sm text-muted">NPSN: {profile.npsn || '-'}</p>
            </div>
          </div>
          <p className="text-sm text-muted">
            Lembaga pendidikan formal terakreditasi berstandar nasional yang berkomitmen mengembangkan potensi generasi
            penerus bangsa yang unggul, berkarakter, dan berdaya saing global.
          </p>
          <p className="flex gap-4 text-work-ink">
            {(['instagram', 'facebook', 'youtube'] as const).map((network) => (
              <OutLink key={network} to={profile.web_config?.social_links?.[network]}>
                {SOCIAL_NETWORKS[network]}
              </OutLink>
            ))}
          </p>
        </div>
        <div className="grid justify-items-start gap-2 [&>button]:text-muted [&>button]:hover:underline">
          <h2 className="font-semibold">Akses Cepat</h2>
          {Object.entries(shortcuts)
            .filter(([id]) => isShown(id))
            .map(([id, label]) => (
              <button key={id} type="button" onClick={() => onGo(id)}>
                {id === 'program' && profile.jenjang !== 'SMK' ? 'Program Pembelajaran' : label}
              </button>
            ))}
          <button type="button" onClick={() => onOpen('verify')}>
            Verifikasi Ijazah / SKL
          </button>
        </div>
        <div className="grid gap-2">
          <h2 className="font-semibold">Kontak & Lokasi</h2>
          {contacts.filter(Boolean).map((line) => (
            <p key={line} className="wrap-anywhere text-muted">
              {line}
            </p>
          ))}
        </div>
      </div>
    </footer>
  )
}
