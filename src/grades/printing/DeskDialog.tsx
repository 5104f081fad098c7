/*
 * Turns the page's single `dialog` value into the matching print or monitoring dialog. The page
 * mounts it while a dialog is set, and `onClose` clears that value, so closing unmounts it. Class
 * and period come from `of`, the student from the dialog's own row.
 */
import { lazy } from 'react'

import type { PklClass } from '@/grades/pkl/rules'
import { UkkSertifikatModal } from '@/internship/competency-certificates/embeds'
import { SertifikatPklPrintModal } from '@/internship/papers/embeds'
import type { PenempatanFields } from '@/internship/placements/rules'
import { BiodataPrintModal } from '@/students/record/embeds'

import type { RaporCetakStudent } from './rules'
import type { DeskContext } from './useDeskContext'

/**
 * These are fetched on first use, so the caller has to render DeskDialog where suspending is
 * handled.
 */
const MonitoringMapelRombelModal = lazy(() => import('@/grades/entry/MonitoringMapelRombelModal'))
const P5PrintModal = lazy(() => import('@/grades/papers/P5PrintModal'))
const RaporPklPrintModal = lazy(() => import('@/grades/papers/RaporPklPrintModal'))
const RaporSemesterPrintModal = lazy(() => import('@/grades/papers/RaporSemesterPrintModal'))
const StudentTranscript = lazy(() => import('@/grades/papers/StudentTranscript'))

/**
 * The name decides which data must come along: monitoring concerns the class and has no row, and a
 * certificate cannot be opened without its placement.
 */
export type OpenDialog =
  | { name: 'monitoring' }
  | { name: 'biodata' | 'semester' | 'p5' | 'pkl' | 'ukk' | 'transkrip'; row: RaporCetakStudent }
  | { name: 'sertifikat'; row: RaporCetakStudent; placement: PenempatanFields & { id: string } }

type Props = { dialog: OpenDialog; of: PklClass; major: DeskContext['major']; onClose: () => void }

export function DeskDialog({ dialog, of, major, onClose }: Props) {
  // Returning here first leaves the variants that carry a row, which the next line relies on.
  if (dialog.name === 'monitoring') return <MonitoringMapelRombelModal {...of} onClose={onClose} />
  const { row } = dialog
  // Adds the student to the class and period, as the semester and P5 dialogs expect one combined
  // job.
  const job = { ...of, siswaId: row.id }
  // A name added to OpenDialog needs a case here, otherwise nothing is returned and no dialog
  // appears.
  switch (dialog.name) {
    case 'biodata':
      return (
        <BiodataPrintModal
          siswaId={row.id}
          tahunPelajaranId={of.tahunPelajaranId}
          semesterId={of.semesterId}
          onClose={onClose}
        />
      )
    case 'semester':
      return <RaporSemesterPrintModal job={job} onClose={onClose} />
    case 'p5':
      return <P5PrintModal job={job} onClose={onClose} />
    case 'pkl':
      return <RaporPklPrintModal student={row} of={of} onClose={onClose} />
    case 'sertifikat':
      return <SertifikatPklPrintModal siswa={row} placement={dialog.placement} onClose={onClose} />
    case 'transkrip':
      return <StudentTranscript student={row} onClose={onClose} />
    case 'ukk':
      // `major` may be absent, in which case its id and name are passed as undefined.
      return (
        <UkkSertifikatModal
          siswaId={row.id}
          namaSiswa={row.nama_siswa}
          kelasId={of.kelasId}
          kelasNama={of.kelasNama}
          jurusanId={major?.jurusan_id}
          jurusanNama={major?.jurusan_nama}
          tahunAjaran={of.tahunPelajaranNama}
          onClose={onClose}
        />
      )
  }
}
