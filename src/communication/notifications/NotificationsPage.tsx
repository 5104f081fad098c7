/*
 * Shows the notifications sent to the user, with counts above them and a button that marks all as
 * read. The entries come from a query, while the read marks are kept on the device by
 * `useReadMarks`. Both go into `countNotifications`, and each entry takes its look from its
 * delivery status and its mark. Marking changes the local set only and sends no request, so the
 * list is not read again.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { Bell, BellOff, CheckCheck, CircleAlert } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'

import { isWebAddress } from '@/core/links'
import type { NotificationLog } from '@/core/notifications'
import { errorText } from '@/core/request'
import { recall, remember } from '@/core/storage'
import { formatTanggalJamZona } from '@/core/zoned'
import { AppButton } from '@/ui/controls/AppButton'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Spinner } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { notificationCentreQuery } from './queries'
import { countNotifications } from './rules'

/**
 * Help text that the page frame shows as its instruction. It quotes the label of the button below,
 * so the two have to be changed together.
 */
const guide = {
  title: 'Pusat Notifikasi',
  description: 'Halaman ini merangkum semua pesan yang dikirimkan oleh sistem ke akun Anda.',
  items: [
    { text: 'Klik "Tandai Semua Dibaca" untuk membersihkan indikator pesan baru.' },
    { text: 'Pesan dengan indikator merah menunjukkan kegagalan pengiriman (misal: WhatsApp tidak terkirim).' },
    { text: 'Gunakan filter atau pencarian untuk menemukan pengumuman spesifik.' },
  ],
}

export default function NotificationsPage() {
  // `isFetching` is true during every read, not just the first. The spinner then takes the place
  // of the list, the button is locked and an old error is hidden.
  const { data, error, isFetching } = useQuery(notificationCentreQuery())
  const [read, markRead] = useReadMarks()
  // Before the first answer, and after a failed one, this is an empty list. The figures test
  // `data` itself and show "-" instead of 0. The notice for an empty list does the same, so a
  // failure does not look like an empty inbox.
  const entries = data ?? []
  // Counted anew at each render, so the figures follow as soon as the marks change.
  const counts = countNotifications(entries, read)
  const stats = [
    { title: 'Unread', value: data ? counts.unread : '-', subtitle: 'Pesan baru' },
    { title: 'Hari Ini', value: data ? counts.today : '-', subtitle: 'Masuk hari ini' },
    { title: 'Minggu Ini', value: data ? counts.week : '-', subtitle: 'Total 7 hari terakhir' },
  ]
  return (
    <AcademicPageLayout
      title="Notifikasi & Pengumuman"
      hardeningModuleKey="notificationspage"
      instruction={guide}
      stats={stats}
      isLoadingStats={!data && isFetching}
    >
      <section className="card">
        <header className="flex flex-wrap items-center justify-between gap-2 border-b px-4 py-3">
          <h2 className="text-lg font-semibold">Pesan Terbaru</h2>
          <AppButton
            variant="outline"
            size="sm"
            disabled={isFetching || !counts.unread}
            onClick={() => markRead(entries.map(({ id }) => id))}
          >
            <CheckCheck aria-hidden /> Tandai Semua Dibaca
          </AppButton>
          <p className="basis-full text-sm text-muted">Riwayat notifikasi masuk ke perangkat Anda</p>
        </header>
        {error && !isFetching && (
          <AppAlert variant="destructive" icon={null} className="m-4">
            ❌ {errorText(error, 'Gagal memuat notifikasi')}
          </AppAlert>
        )}
        {isFetching ? (
          <Spinner text="Memuat notifikasi..." />
        ) : data?.length === 0 ? (
          <Notice icon={BellOff} title="Tidak ada notifikasi" text="Anda sudah membaca semua pesan terbaru" />
        ) : (
          <ul className="divide-y">
            {entries.map((entry) => (
              <Entry key={entry.id} entry={entry} isUnread={!read.has(entry.id)} />
            ))}
          </ul>
        )}
      </section>
    </AcademicPageLayout>
  )
}

/**
 * The keys are also the words on the badge, so renaming one changes what the user reads.
 */
const looks = {
  GAGAL: { badge: 'danger', tile: 'bg-danger-soft text-danger-ink', icon: CircleAlert },
  BARU: { badge: 'info', tile: 'bg-pick text-white', icon: Bell },
  DIBACA: { badge: 'neutral', tile: 'bg-neutral-soft text-neutral-ink', icon: Bell },
} as const

/**
 * One row of the list. Its link depends on the path: one that begins with "/" opens inside the
 * app, a web address opens in a new tab, and anything else gets no link.
 */
function Entry({ entry, isUnread }: { entry: NotificationLog; isUnread: boolean }) {
  // A failed delivery comes first and stays `GAGAL` after it has been read. The mark still counts
  // for such an entry: its background, bold title and dot go away while the badge remains.
  const state = entry.status === 'FAILED' ? 'GAGAL' : isUnread ? 'BARU' : 'DIBACA'
  // Renamed with a capital, because JSX takes a lower-case name for an HTML element.
  const { badge, tile, icon: Icon } = looks[state]
  return (
    <li className={clsx('flex gap-3 px-4 py-3', isUnread && 'bg-sunken')}>
      <span className={clsx('grid size-9 shrink-0 place-items-center rounded-md', tile)}>
        <Icon aria-hidden size={18} />
      </span>
      <div className="min-w-0 grow">
        <p className={isUnread ? 'font-semibold' : 'font-medium'}>
          {entry.subject || entry.type} <Badge variant={badge}>{state}</Badge>
        </p>
        <p className="wrap-anywhere text-muted">{entry.message}</p>
        {entry.path?.startsWith('/') && (
          <Link to={entry.path} className="text-work-ink underline">
            Buka
          </Link>
        )}
        {isWebAddress(entry.path) && (
          <a href={entry.path} target="_blank" rel="noreferrer" className="text-work-ink underline">
            Buka tautan
          </a>
        )}
        {entry.created_at && (
          <p className="text-xs text-faint">{formatTanggalJamZona(entry.created_at, { day: '2-digit' })}</p>
        )}
      </div>
      {isUnread && <span className="mt-2 size-2 shrink-0 rounded-full bg-pick" />}
    </li>
  )
}

/**
 * Changing this key would make everything that users have already read appear as new.
 */
const KEY = 'readNotificationIds'

/** This page's own marks, apart from the bell's. Where they cannot be stored, they hold for the visit. */
function useReadMarks() {
  // The function runs on the first render only, so marks stored later by another tab are not
  // noticed during the visit.
  const [read, setRead] = useState(() => {
    // Whatever was stored may be damaged or of another shape. Anything but a list counts as no
    // marks, and all entries then appear unread.
    const ids = recall(KEY)
    return new Set<string>(Array.isArray(ids) ? ids : [])
  })
  function mark(ids: string[]) {
    // The old marks are kept and the set removes duplicates: "a" and "b" with "b" and "c" give
    // three ids. A new set is also needed because React would not render again for the same one
    // changed in place.
    const all = new Set([...read, ...ids])
    setRead(all)
    remember(KEY, [...all])
  }
  // `as const` keeps this a pair; otherwise each part would have the type of either.
  return [read, mark] as const
}
