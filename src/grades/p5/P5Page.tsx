/*
 * Frames the rating screen with a title, a short guide and the reading right that the layout
 * receives as `canView`.
 */
import { useIsReader } from '@/core/rights'
import { readsGradeBook } from '@/grades/readers'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import P5Assessment from './P5Assessment'

export default function P5Page() {
  return (
    <AcademicPageLayout
      title="Penilaian Projek P5"
      hardeningModuleKey="p5_rapor_page"
      instruction={guide}
      canView={useIsReader(readsGradeBook)}
    >
      <P5Assessment />
    </AcademicPageLayout>
  )
}

/**
 * Declared after the component, which works because it is read while rendering, when the module
 * has already run.
 */
const guide = {
  title: 'Panduan Penilaian Projek P5',
  description: 'Projek dan fasilitatornya diatur bagian kurikulum pada Pengaturan Rapor.',
  items: [
    { text: 'Pilih projek dan kelas, lalu tentukan sub-elemen tiap dimensi.' },
    { text: 'Siswa yang tidak diubah disimpan dengan predikat BSH.' },
    { text: 'Catatan proses dicetak pada rapor P5 siswa.' },
  ],
}
