/*
 * Gives the landing pages their common frame, class names and sales link, and the effect that
 * brings a section in when it scrolls into view. LandingFrame sets the lazily loaded bar and
 * footer around a page's content, and TextPage builds on it for running text, with Reveal around
 * the body. Reveal and useStartAtTop do their work in effects, after the markup is in the
 * document.
 */
import clsx from 'clsx'
import { lazy, Suspense, useEffect, useRef, useState, type CSSProperties, type ReactNode } from 'react'

import { buildWaChatLink } from '@/core/links'
import { supportEmail } from '@/core/platform'
import { salesPhone } from '@/portal/installation'
import { InfraErrorBoundary } from '@/ui/frame/InfraErrorBoundary'

import './landing.css'

const Navbar = lazy(() => import('./Navbar'))
const Footer = lazy(() => import('./Footer'))

export const WIDTH = 'mx-auto w-full max-w-6xl px-gutter'

/**
 * Settled once, when the module loads. Without a sales number the link falls back to a mail to
 * support, so it has a target either way.
 */
export const salesLink = salesPhone ? buildWaChatLink(salesPhone) : `mailto:${supportEmail}`

export const tints = {
  blue: 'bg-blue-soft text-blue-ink',
  green: 'bg-green-soft text-green-ink',
  purple: 'bg-purple-soft text-purple-ink',
  amber: 'bg-amber-soft text-amber-ink',
  red: 'bg-red-soft text-red-ink',
}

/**
 * The bar and the footer each wait in a Suspense of their own, with an empty box to hold some
 * height, so the content shows while they load. The error boundary surrounds all three: a failed
 * import of the bar reaches the same boundary as an error in the page.
 */
export const LandingFrame = ({ title, children }: { title: string; children: ReactNode }) => (
  <div data-inset className="flex min-h-dvh flex-col overflow-x-clip">
    <InfraErrorBoundary fallbackTitle={`Gagal memuat halaman ${title}`}>
      <Suspense fallback={<div className="h-20" />}>
        <Navbar />
      </Suspense>
      <main className="grow">{children}</main>
      <Suspense fallback={<div className="h-64" />}>
        <Footer />
      </Suspense>
    </InfraErrorBoundary>
  </div>
)

/** The router keeps the place to which the page before was scrolled. */
export function useStartAtTop(page: string) {
  // Keyed by page, so it also runs when the same component stays mounted and merely shows another
  // page.
  useEffect(() => {
    document.documentElement.scrollTo?.(0, 0)
  }, [page])
}

/** A page of running text. */
export function TextPage({ title, lead, children }: { title: string; lead: string; children: ReactNode }) {
  useStartAtTop(title)
  return (
    <LandingFrame title={title}>
      <title>{title}</title>
      <Reveal rise={20} className="mx-auto grid max-w-3xl gap-6 px-gutter py-10">
        <h1 className="text-3xl font-semibold text-balance">{title}</h1>
        <p className="text-lg text-muted">{lead}</p>
        {children}
      </Reveal>
    </LandingFrame>
  )
}

export const Passages = ({ passages }: { passages: Record<string, string> }) =>
  Object.entries(passages).map(([heading, text]) => (
    <section key={heading} className="grid gap-1">
      <h2 className="text-xl font-semibold">{heading}</h2>
      <p className="text-lg leading-relaxed">{text}</p>
    </section>
  ))

/** The page's help. Open pages have no top bar to offer it. */
export const Guide = ({ title, description, items }: { title: string; description: string; items: string[] }) => (
  <details className={`${WIDTH} py-6 text-muted`}>
    <summary className="cursor-pointer font-medium">{title}</summary>
    <p className="my-2">{description}</p>
    <ul className="list-disc pl-5">
      {items.map((item) => (
        <li key={item}>{item}</li>
      ))}
    </ul>
  </details>
)

type RevealProps = {
  /** In pixels. */
  rise?: number
  /** The share of its size at which it begins. */
  grow?: number
  /** In seconds. */
  delay?: number
  duration?: number
  className?: string
  children: ReactNode
}

/** Fades in when it is first seen, and never again. */
export function Reveal({ rise = 0, grow = 1, delay = 0, duration = 0.8, className, children }: RevealProps) {
  const box = useRef<HTMLDivElement>(null)
  // Where the browser has no IntersectionObserver the box counts as seen from the start. Otherwise
  // it would keep opacity-0 and its content would stay hidden.
  const [isSeen, setSeen] = useState(!('IntersectionObserver' in window))
  useEffect(() => {
    // Once seen, the state change runs the cleanup, which disconnects the watcher, and this return
    // keeps a new one from being made.
    if (isSeen || !box.current) return
    const watcher = new IntersectionObserver(
      (entries) => entries.some((entry) => entry.isIntersecting) && setSeen(true),
    )
    watcher.observe(box.current)
    return () => watcher.disconnect()
  }, [isSeen])
  const style = {
    '--rise': `${rise}px`,
    '--grow': grow,
    animationDelay: `${delay}s`,
    animationDuration: `${duration}s`,
  }
  return (
    <div
      ref={box}
      style={style as CSSProperties}
      className={clsx(isSeen ? 'landing-enter' : 'opacity-0 print:opacity-100', className)}
    >
      {children}
    </div>
  )
}
