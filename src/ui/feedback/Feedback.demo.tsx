/*
 * Lays out the feedback components with sample content, so that their variants can be seen next to
 * each other. The badge row is built from a table, and the failed read from a fixed object in the
 * shape that Reading expects, so neither needs a server. Two hooks feed the rest: one decides
 * whether the plain spinner is shown, the other plays the tones behind two buttons. The remaining
 * samples are written out in place with fixed props.
 */
import { CalendarX2, Check, Clock, Inbox } from 'lucide-react'

import { AppButton } from '@/ui/controls/AppButton'
import { useShowsLoading } from '@/ui/frame/kitLoading'

import { AppAlert, DismissibleAlert } from './AppAlert'
import { Badge, Counter, type BadgeVariant } from './Badge'
import { EmptyState } from './EmptyState'
import { Notice, Reading } from './Feedback'
import { LoadingIndicator } from './LoadingIndicator'
import { Progress } from './Progress'
import { Skeleton } from './Skeleton'
import { Timeline, TimelineItem } from './Timeline'
import { Tooltip } from './Tooltip'
import { useAudioFeedback } from './useAudioFeedback'

/**
 * Badges appear in the order of these entries. Partial lets a variant be missing here, in which
 * case it is simply not shown. Object.entries gives its keys as plain strings, which is why the
 * variant is cast back where the badges are drawn.
 */
const badges: Partial<Record<BadgeVariant, string>> = {
  default: 'Arsip',
  primary: 'Baru',
  success: 'Disetujui',
  warning: 'MoU hampir habis',
  danger: 'Ditolak',
  info: 'Mendatang',
  outline: 'Cadangan',
  green: 'H Hadir',
  purple: 'T Terlambat',
  amber: 'S Sakit',
  blue: 'I Izin',
  red: 'A Alpa',
  cyan: 'D Dispensasi',
}

/**
 * Holds just the four members that Reading asks of a query. With isError true it goes straight to
 * the failure notice, titled "Surat masuk gagal dimuat" from the name given below, and with
 * isFetching false the retry button shows its icon instead of a loading state.
 */
const failed = {
  isError: true,
  error: new Error('Server sekolah tidak menjawab dalam 15 detik.'),
  isFetching: false,
  // The promise is made inside the function, so nothing is rejected until the button is pressed. A
  // press changes no member of this object, so the notice stays as it is.
  refetch: () => Promise.reject(new Error()),
}

export default function FeedbackDemo() {
  // Governs only the first LoadingIndicator; the pulse, the dots and the bars are always there.
  const isLoading = useShowsLoading()
  // Called without an argument for the tone of a success and with 'error' for that of a refusal.
  // The click handlers discard what it returns.
  const { playBeep } = useAudioFeedback()
  // The handlers of the EmptyState at the end do nothing; they are there because an action must
  // have one, and without an action its button would not be drawn. The dismissible alert, once
  // closed, comes back when the page is mounted anew.
  return (
    <>
      <div className="grid card gap-4 p-4">
        <div className="flex flex-wrap gap-1.5">
          {Object.entries(badges).map(([variant, text]) => (
            <Badge key={variant} variant={variant as BadgeVariant}>
              {text}
            </Badge>
          ))}
          <Counter>4</Counter>
        </div>
        <AppAlert variant="destructive">
          <b className="font-semibold">Gagal menyimpan.</b> Kuota melebihi perjanjian.
        </AppAlert>
        <AppAlert variant="warning">MoU berakhir 12 September 2026.</AppAlert>
        <AppAlert variant="success">Semua kehadiran sudah tercatat.</AppAlert>
        <DismissibleAlert
          dismissible
          variant="info"
          title="Rapor dibuka besok"
          description="Wali kelas dapat mengisi catatan mulai pukul 07.00 WIB."
        />
        <div className="flex flex-wrap items-center gap-8">
          {isLoading && <LoadingIndicator />}
          <LoadingIndicator type="pulse" />
          <LoadingIndicator type="dots" size="lg" />
          <LoadingIndicator type="bars" text="Menyiapkan rapor" />
          <Tooltip content="Segarkan Data">
            <AppButton variant="outline">Arahkan ke sini</AppButton>
          </Tooltip>
          <AppButton variant="outline" onClick={() => void playBeep()}>
            Nada tercatat
          </AppButton>
          <AppButton variant="outline" onClick={() => void playBeep('error')}>
            Nada ditolak
          </AppButton>
        </div>
        <Progress value={60} aria-label="Mengunggah 38 berkas" />
        <div className="grid gap-2">
          <Skeleton className="h-4 w-1/2" />
          <Skeleton className="h-4 w-1/3" />
        </div>
        <Timeline>
          <TimelineItem
            title="Disetujui"
            subtitle="Hj. Neneng Hasanah"
            time="06.48 WIB"
            status="success"
            icon={Check}
          />
          <TimelineItem title="Menunggu wali kelas" time="kemarin" status="warning" icon={Clock} isLast />
        </Timeline>
      </div>
      <div className="grid gap-3 lg:grid-cols-2">
        <div className="card">
          <Reading query={failed} name="Surat masuk" />
        </div>
        <div className="card">
          <Notice icon={Inbox} title="Belum ada surat masuk" text="Catat surat pertama, atau pindai suratnya.">
            <AppButton variant="outline">Pindai surat</AppButton>
            <AppButton>Catat Surat</AppButton>
          </Notice>
        </div>
      </div>
      <div className="card">
        <EmptyState
          icon={CalendarX2}
          title="Belum ada kunjungan"
          description="Jadwalkan kunjungan pertama ke mitra ini"
          action={{ label: 'Jadwalkan', onClick: () => {} }}
          secondaryAction={{ label: 'Lihat mitra', onClick: () => {} }}
        />
      </div>
    </>
  )
}
