/*
 * Shows the 403 page: a notice with ways out, and below it technical details if the address
 * carries them. `reason` and `source` come from the query string, so whatever leads a user here
 * has to put them in the URL. The page itself decides nothing about access.
 */
import { LifeBuoy, ShieldX } from 'lucide-react'
import { useNavigate, useSearchParams } from 'react-router'

import { helpAddress } from '@/core/installation'
import { AppButton } from '@/ui/controls/AppButton'
import { Notice } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'
import { PageLayout } from '@/ui/frame/PageLayout'

/**
 * Depends on no props or state, so it stands outside the component and is the same object at each
 * render.
 */
const guide = {
  title: 'Informasi Otorisasi',
  description: 'Hak akses halaman ini dibatasi oleh kebijakan RBAC (Role-Based Access Control) tenant.',
  items: [
    { text: 'Hubungi Administrator Sekolah jika Anda membutuhkan wewenang akses modul ini.' },
    { text: 'Gunakan tombol navigasi di bawah untuk kembali ke Dashboard utama.' },
  ],
}

export default function ForbiddenPage() {
  // One button goes to the fixed dashboard path, the other one step back in the history with `-1`.
  // `void` discards what `navigate` returns.
  const navigate = useNavigate()
  const [query] = useSearchParams()
  // `get` gives null for an absent parameter, and an empty one counts the same below: the details
  // appear when at least one of the two has text.
  const reason = query.get('reason')
  const source = query.get('source')
  // The support button appears only when `helpAddress` is set. With `noopener` the new tab gets no
  // `window.opener` to reach back to this page.
  return (
    <PageLayout
      title="403 - Akses Dibatasi"
      description="Maaf, akun Anda tidak memiliki hak akses atau izin yang cukup untuk mengakses halaman ini."
      breadcrumbs={[{ label: 'Sistem', path: '/dashboard' }, { label: '403 Akses Dibatasi' }]}
      instruction={guide}
      hardeningModuleKey="forbidden_page"
    >
      <Card>
        <Notice
          icon={ShieldX}
          tone="danger"
          title="Akses Dibatasi"
          text="Maaf, Anda tidak memiliki otoritas yang cukup untuk mengakses dokumen atau area ini."
        >
          <AppButton onClick={() => void navigate('/dashboard')}>Kembali ke Beranda</AppButton>
          <AppButton variant="outline" onClick={() => void navigate(-1)}>
            Balik Arah
          </AppButton>
          {helpAddress && (
            <AppButton variant="outline" onClick={() => open(helpAddress, '_blank', 'noopener')}>
              <LifeBuoy aria-hidden /> Hubungi Support
            </AppButton>
          )}
        </Notice>
        {(reason || source) && (
          <section className="border-t px-gutter py-3 text-base wrap-anywhere">
            <h3 className="font-semibold">Detail Teknis</h3>
            <p>{reason}</p>
            {source && (
              <p className="mt-1 text-muted">
                Source Identity <code className="font-mono text-sm text-ink">{source}</code>
              </p>
            )}
          </section>
        )}
        <p className="border-t py-2 text-center text-xs text-faint">Error Protocol Code: 403_FORBIDDEN_ACCESS</p>
      </Card>
    </PageLayout>
  )
}
