/*
 * Renders the public "about" page from fixed passages, with the installation's own name in the
 * lead and a link to the contact page.
 */
import { Link } from 'react-router'

import { Passages, TextPage } from './parts'
import { usePublicConfig } from './queries'

const passages = {
  'Untuk siapa':
    'Untuk guru, tata usaha, siswa, dan orang tua di sekolah Indonesia, dengan perhatian khusus pada kebutuhan SMK.',
  'Cara kami bekerja':
    'Data dicatat sekali, lalu dipakai semua bagian: dari gerbang ke rekap, dari nilai ke rapor. Setiap halaman dirancang untuk ponsel sederhana dan jaringan yang lemah.',
  'Data milik sekolah':
    'Sekolah menentukan siapa yang boleh melihat apa, dapat mengunduh cadangan datanya, dan dapat menjalankan sistem di servernya sendiri.',
}

export default function AboutUsPage() {
  // The built-in name stands in while the configuration is loading, when it cannot be read, and
  // when it holds no name, so the lead is never without one.
  const name = usePublicConfig().data?.app_name || 'Kelvora'
  return (
    <TextPage
      title="Tentang Kami"
      lead={`${name} mengurus administrasi sekolah, agar waktu guru kembali kepada siswa.`}
    >
      <Passages passages={passages} />
      <Link to="/contact" className="font-semibold text-work-ink">
        Hubungi kami
      </Link>
    </TextPage>
  )
}
