/*
 * Tells the visitor that no page exists at the address asked for, and offers the dashboard or one
 * step back in the browser's history. It stays inside the normal page layout and changes no
 * address by itself.
 */
import { MapPinOff } from 'lucide-react'
import { useLocation, useNavigate } from 'react-router'

import { AppButton } from '@/ui/controls/AppButton'
import { Notice } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'
import { PageLayout } from '@/ui/frame/PageLayout'

export default function NotFoundPage() {
  const navigate = useNavigate()
  // Only the path: a query string or hash in the address is not shown in the message.
  const { pathname } = useLocation()
  return (
    <PageLayout title="Halaman Tidak Ditemukan" hardeningModuleKey="not_found_page">
      <Card>
        <Notice
          icon={MapPinOff}
          title="Halaman tidak ditemukan"
          text={
            <>
              Tidak ada halaman di <span className="font-medium wrap-anywhere">{pathname}</span>. Mungkin alamatnya
              salah ketik, atau modul ini belum tersedia.
            </>
          }
        >
          <AppButton onClick={() => void navigate('/dashboard')}>Kembali ke Beranda</AppButton>
          <AppButton variant="outline" onClick={() => void navigate(-1)}>
            Balik Arah
          </AppButton>
        </Notice>
      </Card>
    </PageLayout>
  )
}
