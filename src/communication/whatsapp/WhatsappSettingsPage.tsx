/*
 * Frames the WhatsApp settings view with a title and a guide; reading and saving the settings
 * happens inside the view.
 */
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import WhatsappSettingsView from './WhatsappSettingsView'

/**
 * Built once outside the component, so each render passes the same object. The item with a path
 * leads to a page that the view also links to.
 */
const guide = {
  title: 'Panduan Pengaturan WhatsApp',
  description: 'Semua pesan WhatsApp atas nama sekolah dikirim melalui gateway ini.',
  items: [
    { text: 'Pilih tipe gateway di tab Koneksi, simpan, lalu tautkan nomor sekolah atau isi kredensial provider.' },
    { text: 'Sesuaikan teks notifikasi presensi untuk orang tua di tab Template.' },
    { text: 'Kirim pesan uji coba untuk memastikan pesan benar-benar sampai.' },
    { text: 'Pantau kondisi gateway secara berkala.', path: '/notifications/wa-health' },
  ],
}

export default function WhatsappSettingsPage() {
  return (
    <AcademicPageLayout title="Pengaturan WhatsApp" instruction={guide} hardeningModuleKey="whatsappsettings">
      <WhatsappSettingsView />
    </AcademicPageLayout>
  )
}
