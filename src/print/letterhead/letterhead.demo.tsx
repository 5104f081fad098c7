/*
 * Draws the letterhead from fixed records, one captioned figure for each entry in a table of
 * states.
 */
import { PrintHeaderPure, type PrintHeaderProps } from './PrintHeaderPure'

/**
 * Holds no regional logo and no lines of its own, so the emblem and the default offices appear
 * around this name.
 */
const school = {
  name: 'SMK Bina Nusa 2 Karangsari',
  logo_url: '/logo.png',
  address: 'Jl. Raya Cibogo No. 118, Karangsari, Kabupaten Subang 41285',
  phone: '(0260) 555 118',
  email: 'tu@binanusa2.sch.id',
  website: 'binanusa2.sch.id',
}

/**
 * The keys serve as captions and as React keys, so they must differ. In the long state, the empty
 * email and website drop the contact row, and the lines mix JSON text with plain text: the one
 * without JSON takes its 11 points from its place.
 */
const states: Record<string, PrintHeaderProps> = {
  'Dari data sekolah': { tenantInfo: school },
  'Nama panjang, baris sendiri, tanpa logo daerah': {
    showLogoDaerah: false,
    tenantInfo: {
      ...school,
      email: '',
      website: '',
      print_header_lines: [
        '{"text":"Yayasan Pendidikan Islam Nurul Hidayah Al-Mubarokah","bold":false}',
        'Sekolah Menengah Kejuruan Nurul Hidayah Al-Mubarokah Karangsari Selatan',
        '{"text":"Terakreditasi A","italic":true,"fontSize":9}',
      ],
    },
  },
  'Tanpa data': {},
  'Dengan judul dokumen': {
    tenantInfo: school,
    documentTitle: 'Daftar Hadir Rapat',
    departmentTitle: 'Bidang Kurikulum',
    documentNumber: '421.5/118/KUR/2026',
    academicYear: 'Tahun Pelajaran 2026/2027',
    roleTitle: 'Kurikulum',
  },
  Ringkas: { variant: 'compact', tenantInfo: school },
}

/**
 * The strip is shown 300 pixels wide and the other layouts 730.
 */
export default function LetterheadDemo() {
  return (
    <div className="grid justify-start gap-6 overflow-x-auto">
      {Object.entries(states).map(([state, props]) => (
        <figure key={state}>
          <figcaption className="mb-1 text-sm text-muted">{state}</figcaption>
          <div className="bg-white p-4" style={{ width: props.variant === 'compact' ? 300 : 730 }}>
            <PrintHeaderPure {...props} />
          </div>
        </figure>
      ))}
    </div>
  )
}
