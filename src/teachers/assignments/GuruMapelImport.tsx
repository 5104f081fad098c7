/*
 * Connects the general Excel import dialog to teaching assignments: it offers a template, passes
 * the upload to the API and reports the changed data once the import succeeds. The template is
 * made at the moment it is asked for, so its dropdowns hold the school's current names.
 */
import { kelasApi } from '@/academic/classes/api'
import { mapelApi } from '@/academic/subjects/api'
import { dataChanged } from '@/core/cache'
import { downloadStyledImportTemplate } from '@/print/xlsx/excel-advanced.utils'
import { offerTemplate } from '@/print/xlsx/offerTemplate'
import { guruApi } from '@/teachers/api'
import { isAtWork } from '@/teachers/rules'
import { ExcelImportModal } from '@/ui/dialog/ExcelImportModal'

import { guruMapelApi } from './api'

/** A dialog of its own. */
const GuruMapelImport = ({ onClose }: { onClose: () => void }) => (
  <ExcelImportModal
    title="Impor Penugasan Guru Mapel"
    sampleDataHint="Nama guru, mata pelajaran, dan kelas harus sama dengan data sekolah."
    onDownloadTemplate={() => offerTemplate(saveTemplate)}
    onImport={guruMapelApi.importGuruMapel}
    onSuccess={() => void dataChanged('guru-mapel')}
    onClose={onClose}
  />
)
export default GuruMapelImport

/** Offers the school's own teachers, subjects and classes. */
async function saveTemplate() {
  // The three lists are read side by side, and if one read fails no template is written.
  const [teachers, subjects, classes] = await Promise.all([
    guruApi.getAll({ jenis_ptk: 'PENDIDIK' }),
    mapelApi.getAll({}),
    kelasApi.getAll({ is_active: true }),
  ])
  // A column's refKey must be a key of referenceData, from which its dropdown is filled. Names are
  // what the sheet carries, so teachers who share a name appear there once. Kelas is not required,
  // because an empty cell means all classes.
  await downloadStyledImportTemplate(
    [
      { header: 'Nama Guru', key: 'guru', width: 40, required: true, dropdown: { refKey: 'GURU' } },
      { header: 'Mata Pelajaran', key: 'mapel', width: 45, required: true, dropdown: { refKey: 'MAPEL' } },
      { header: 'Kelas', key: 'kelas', width: 20, dropdown: { refKey: 'KELAS' } },
    ],
    {
      fileName: 'template_impor_guru_mapel',
      instructions: [
        'Pilih guru, mata pelajaran, dan kelas dari dropdown yang tersedia.',
        'Kosongkan Kelas bila guru mengajar mata pelajaran itu di semua kelas.',
        'Kolom Kuning Emas wajib diisi.',
      ],
      referenceData: {
        GURU: unique(teachers.filter(isAtWork).map(({ nama_guru }) => nama_guru)),
        MAPEL: unique(subjects.map(({ nama_mapel }) => nama_mapel)),
        KELAS: classes.map(({ nama_kelas }) => nama_kelas),
      },
    },
  )
}

/** A subject may stand there once for each grade. */
const unique = (names: string[]) => [...new Set(names)]
