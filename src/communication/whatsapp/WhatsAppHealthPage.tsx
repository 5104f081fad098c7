/*
 * Reports whether the WhatsApp gateway is configured and connected, and lets a test message be
 * sent through it. One health query supplies the badge and the detail rows, and the re-check
 * button reads it again. Once there is a reading, a failed re-check is reported above the cards
 * while the older reading stays; before that, the card itself shows how the query fares.
 * Verification stands apart with its own fields and mutation, and does not ask for a new reading
 * after sending.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { Activity, RefreshCw, Send } from 'lucide-react'
import { useState, type SyntheticEvent } from 'react'
import toast from 'react-hot-toast'
import { useNavigate } from 'react-router'

import { formatTenantDateTime } from '@/core/dates'
import { errorText } from '@/core/request'
import { DetailRow, SectionCard } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Reading } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { sendWhatsappTestMessage } from './api'
import { verificationMessageSchema } from './configRules'
import { PageIntro } from './PageIntro'
import { whatsappQueries } from './queries'

const guide = {
  title: 'Panduan Monitoring WhatsApp Health',
  description: 'Gunakan modul ini untuk memastikan webhook dan session token WhatsApp Gateway selalu terhubung aktif.',
  items: [
    { text: 'Periksa status Configured dan Connection pada kartu status utama.' },
    { text: 'Kirim pesan verifikasi ke nomor admin sekolah untuk memastikan pesan benar-benar terkirim.' },
    {
      text: 'Jika status Degraded atau Disconnected, sambungkan ulang perangkat di menu Pengaturan WhatsApp.',
      path: '/settings/whatsapp',
    },
  ],
}

/**
 * The keys are the outcomes that health can take in the page below; another outcome would need its
 * badge here.
 */
const healthBadges = {
  healthy: <Badge variant="success">🟢 Optimal</Badge>,
  degraded: <Badge variant="warning">🟡 Perlu Perhatian</Badge>,
  unhealthy: <Badge variant="destructive">🔴 Terputus</Badge>,
}

export default function WhatsAppHealthPage() {
  const query = useQuery(whatsappQueries.health())
  const navigate = useNavigate()
  // isLoading holds while a read runs with no data yet, so only then is the button disabled;
  // isFetching also covers re-checks and turns the icon.
  const { data: reading, isError, isLoading, isFetching, refetch } = query
  // Just the exact word "connected" counts. Any other status is shown as Disconnected in the
  // detail row.
  const isConnected = reading?.status === 'connected'
  // The order of the tests matters. Not configured gives degraded whatever else holds. Configured
  // with a failed re-check gives unhealthy, even if the kept reading says connected. After that,
  // connected is healthy and any other status degraded. Before the first reading this also comes
  // out as degraded, but no badge is drawn then.
  const health = !reading?.configured ? 'degraded' : isError ? 'unhealthy' : isConnected ? 'healthy' : 'degraded'
  return (
    <AcademicPageLayout
      title="WhatsApp Service Health & Monitoring"
      instruction={guide}
      hardeningModuleKey="whatsapp_health"
      onBack={() => void navigate('/notifications')}
    >
      <PageIntro
        name="WhatsApp Service Health"
        text="Pantau integritas koneksi, verifikasi transmisi gateway notifikasi pesan, dan latency server WhatsApp."
      >
        <AppButton variant="outline" disabled={isLoading} onClick={() => void refetch()}>
          <RefreshCw className={isFetching ? 'animate-spin' : ''} aria-hidden /> Periksa Ulang
        </AppButton>
      </PageIntro>
      {reading && <FailedRead query={query} name="Kondisi terbaru" />}
      <div className="grid items-start gap-2 lg:grid-cols-2 lg:gap-4">
        <SectionCard
          title="Kondisi Gateway WhatsApp"
          icon={Activity}
          fullWidth
          actions={reading && healthBadges[health]}
        >
          {!reading ? (
            <Reading query={query} name="Kondisi gateway" />
          ) : (
            <div className="grid gap-2">
              <DetailRow label="Konfigurasi Gateway" value={reading.configured ? '✓ Terkonfigurasi' : 'Belum'} />
              <DetailRow
                label="Status Sesi Koneksi"
                value={
                  <Badge variant={isConnected ? 'success' : 'destructive'}>
                    {isConnected ? 'Connected' : 'Disconnected'}
                  </Badge>
                }
              />
              <DetailRow label="Pemeriksaan Terakhir" value={formatTenantDateTime(reading.timestamp)} />
            </div>
          )}
        </SectionCard>
        <Verification />
      </div>
    </AcademicPageLayout>
  )
}

/**
 * Shared by the toast and the alert under the form, so that both word one failure alike.
 */
const failureOf = (error: unknown) => errorText(error, 'Gagal mengirim WhatsApp')

function Verification() {
  const [phoneNumber, setPhoneNumber] = useState('')
  // Filled in beforehand, so a number is enough to send. Neither field is cleared after a success,
  // and the same message can go out again.
  const [message, setMessage] = useState('Verifikasi integrasi gateway notifikasi WhatsApp')
  // Its data and error feed the alert under the form, which stays after the toast has gone. The
  // next mutate resets both, so an old success does not stand beside a new failure.
  const send = useMutation({
    mutationFn: sendWhatsappTestMessage,
    onSuccess: () => toast.success('Pesan verifikasi WhatsApp berhasil dikirim!'),
    onError: (error) => toast.error(failureOf(error)),
  })
  function submit(event: SyntheticEvent) {
    // Without this the browser would submit the form itself and load the page anew, losing what
    // was typed.
    event.preventDefault()
    // safeParse returns its verdict instead of throwing. What is sent is the schema's output, not
    // the raw fields. On a refusal the first issue alone is shown, nothing is sent, and the alert
    // of an earlier send remains.
    const { data, error } = verificationMessageSchema.safeParse({ phoneNumber, message })
    if (data) send.mutate(data)
    else toast.error(error.issues[0]?.message ?? 'Data nomor tujuan belum valid')
  }
  // With noValidate the browser's own checks stay out of the way and the schema's messages are the
  // ones seen. The button asks only for a number that is not empty; an emptied message is left to
  // the schema.
  return (
    <SectionCard title="Uji Coba Transmisi Gateway" icon={Send} fullWidth>
      <form noValidate className="grid gap-3.5" onSubmit={submit}>
        <AppInput
          id="target-phone-input"
          label="Nomor WhatsApp Tujuan"
          aria-label="Nomor WhatsApp tujuan verifikasi"
          type="tel"
          placeholder="Contoh: 081234567890"
          value={phoneNumber}
          onChange={({ target }) => setPhoneNumber(target.value)}
        />
        <Textarea
          id="probe-message-input"
          label="Isi Pesan Verifikasi"
          aria-label="Isi pesan verifikasi WhatsApp"
          rows={2}
          value={message}
          onChange={({ target }) => setMessage(target.value)}
        />
        <AppButton type="submit" isLoading={send.isPending} disabled={!phoneNumber}>
          {send.isPending ? 'Mengirim...' : 'Kirim Pesan Verifikasi'}
        </AppButton>
        {send.data && (
          <AppAlert variant="success" icon={null}>
            ✓ {send.data.message || 'Pesan terkirim ke gateway!'}
          </AppAlert>
        )}
        {send.error && (
          <AppAlert variant="destructive" icon={null}>
            ✕ {failureOf(send.error)}
          </AppAlert>
        )}
      </form>
    </SectionCard>
  )
}
