/*
 * Shows a fixed page for server failures, with buttons to reload, go to the dashboard or open the
 * status page. The texts are constants: nothing here looks at the error that led to the page.
 * Reloading leaves the running app, whereas the way to the dashboard stays within it.
 */
import { Activity, RefreshCw, ServerCrash } from 'lucide-react'
import { useNavigate } from 'react-router'

import { cache } from '@/core/cache'
import { statusAddress } from '@/core/installation'
import { AppButton } from '@/ui/controls/AppButton'
import { Notice } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'
import { PageLayout } from '@/ui/frame/PageLayout'

/**
 * The steps have no path, so the instruction panel shows them as plain text and not as links.
 */
const guide = {
  title: 'Informasi Gangguan Teknis',
  description: 'Server pusat sedang memulihkan koneksi database atau merefresh layanan API.',
  items: [
    { text: 'Klik tombol Coba Muat Ulang untuk meminta sinkronisasi ulang data.' },
    { text: 'Jika kendala berlanjut, pantau status server atau hubungi administrator.' },
  ],
}

/**
 * Marks the cached queries as stale, then loads the document anew. The reload does not wait for
 * the queries, and state held only in memory goes with the old page.
 */
function reload() {
  void cache.invalidateQueries()
  location.reload()
}

export default function ServerErrorPage() {
  // The status button appears only where an address is configured; `noopener` keeps the new tab
  // from reaching back into this one.
  const navigate = useNavigate()
  return (
    <PageLayout
      title="500 - Gangguan Server Internal"
      description="Maaf, mesin kami sedang mengalami lonjakan beban atau pemeliharaan sistem rutin."
      breadcrumbs={[{ label: 'Sistem', path: '/dashboard' }, { label: '500 Gangguan Server' }]}
      instruction={guide}
      hardeningModuleKey="server_error_page"
    >
      <Card>
        <Notice
          icon={ServerCrash}
          tone="danger"
          title="Sistem Terkendala"
          text="Maaf, mesin kami sedang mengalami lonjakan beban atau gangguan teknis. Tim kami sudah mendapatkan notifikasi."
        >
          <AppButton onClick={reload}>
            <RefreshCw aria-hidden /> Coba Muat Ulang
          </AppButton>
          <AppButton variant="outline" onClick={() => void navigate('/dashboard')}>
            Dashboard
          </AppButton>
          {statusAddress && (
            <AppButton variant="outline" onClick={() => open(statusAddress, '_blank', 'noopener')}>
              <Activity aria-hidden /> System Stats
            </AppButton>
          )}
        </Notice>
        <p className="border-t py-2 text-center text-xs text-faint">
          Incident Status: 500_INTERNAL_SERVER_ERROR
          <br />
          Error Protocol Code: 500_SERVER_EXCEPTION
        </p>
      </Card>
    </PageLayout>
  )
}
