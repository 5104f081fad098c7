import clsx from 'clsx'
import { ChevronRight } from 'lucide-react'
import type { ReactNode } from 'react'
import { Link } from 'react-router'

type Props = { name: string; text: string; children?: ReactNode }

/** Heads a page of the notifications area: the way back there, which on a phone is in the bar, its purpose and its tools. */
export const PageIntro = ({ name, text, children }: Props) => (
  <div
    className={clsx(
      'flex items-center justify-between gap-2 max-lg:px-gutter max-lg:pt-2',
      !children && 'max-lg:hidden',
    )}
  >
    <div className="min-w-0">
      <nav aria-label="Jejak halaman" className="flex items-center gap-1 text-base max-lg:hidden">
        <Link
          to="/notifications"
          title="Kembali ke Pengaturan Notifikasi"
          className="target text-work-ink hover:underline"
        >
          Notifikasi
        </Link>
        <ChevronRight className="size-4 text-muted" aria-hidden />
        <h2 className="font-semibold">{name}</h2>
      </nav>
      <p className="text-sm text-muted">{text}</p>
    </div>
    {children}
  </div>
)
