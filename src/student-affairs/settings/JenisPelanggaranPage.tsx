import { z } from 'zod'

import { pointsFrom } from '@/student-affairs/points'

import { catalogues } from './catalogues'
import { Entries } from './SettingsSection'

const negative = 'Bobot poin minimal 0'

const schema = z.object({
  kategori: z.string().min(1, 'Kategori wajib dipilih'),
  nama: z.string().trim().min(1, 'Nama pelanggaran wajib diisi'),
  poin: pointsFrom(0, negative),
})

/** The catalogue of violations alone, for the student office's desk. Here a behaviour may count no points. */
export default function JenisPelanggaranPage() {
  return <Entries catalogue={catalogues.pelanggaran} schema={schema} />
}
