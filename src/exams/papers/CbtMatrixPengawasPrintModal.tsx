/*
 * Previews the room supervisor matrix, one landscape sheet for each grade group, and exports it as
 * a PDF. Sessions, drafts and staff are turned into groups on every render, and the look state
 * decides how the table draws them. The signature blocks start from the school's signers, and
 * edits from the signers drawer are laid over them. Those edits live in this component's state and
 * are lost when it unmounts.
 */
import { useRef, useState } from 'react'

import { formatTanggalIndonesia } from '@/core/dates'
import { fileWord } from '@/core/fileNames'
import type { Desk } from '@/exams/desk/rules'
import type { Drafts, Staff } from '@/exams/proctors/drafts'
import { daysOf } from '@/exams/proctors/slots'
import { offerPdf } from '@/print/capture/offerPdf'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { SignerColumn } from '@/print/signers/SignerColumn'
import { useDocumentSigners } from '@/print/signers/useDocumentSigners'
import { AppButton } from '@/ui/controls/AppButton'
import { Checkbox } from '@/ui/controls/Checkbox'
import { Select } from '@/ui/controls/Select'

import { CbtMatrixPengawasSignersDrawer, type Signing } from './CbtMatrixPengawasSignersDrawer'
import { buildPengawasMatrix, shortNamesAmong } from './proctorMatrix'
import { ProctorMatrixTable, type MatrixLook } from './ProctorMatrixTable'
import { useEventPeriodText } from './useEventPeriodText'

type Props = Pick<Desk, 'event' | 'sessions' | 'grades'> & { drafts: Drafts; staff: Staff[]; onClose: () => void }

/**
 * Each value has to be a key of MATRIX_PRINT_PRESETS, because it is stored as look.preset and used
 * to look up the sizes.
 */
const presets = [
  { value: 'compact', label: 'Huruf kecil' },
  { value: 'standard', label: 'Huruf standar' },
  { value: 'large', label: 'Huruf besar' },
] as const
const switches = [
  ['hasPhotos', 'Foto'],
  ['hasShortNames', 'Nama singkat'],
  ['hasProctors', 'Proktor'],
] as const

export default function CbtMatrixPengawasPrintModal({ event, sessions, grades, drafts, staff, onClose }: Props) {
  const school = useDocumentSigners({ tahunPelajaranId: event?.tahun_pelajaran_id })
  const { year } = useEventPeriodText(event)
  const root = useRef<HTMLDivElement>(null)
  // Staff are indexed by id so that the matrix builder can look up each assigned person directly.
  const groups = buildPengawasMatrix(sessions, drafts, new Map(staff.map((one) => [one.id, one])), grades)
  // True when any room on any day has a later supervisor or more than one proctor. Such cells can
  // carry extra lines, which makes their rows taller. Rooms without a duty are skipped.
  const isHandedOver = groups.some(({ days }) =>
    days.some(({ roomAssignments }) =>
      Object.values(roomAssignments).some((duty) => duty && (duty.later.length || duty.proctors.length > 1)),
    ),
  )
  // These are starting values only, so the checkboxes are free to differ afterwards and later
  // changes to the sessions do not reset them. A six-day event starts with photos when nobody
  // hands over, since 6 <= 8, but without them when someone does, since 6 > 5.
  const [look, setLook] = useState<MatrixLook>({
    preset: 'standard',
    // With photos, the rows of a longer event push the signatures to a second sheet.
    hasPhotos: daysOf(sessions).length <= (isHandedOver ? 5 : 8),
    hasShortNames: true,
    hasProctors: !!event?.enable_proctor,
  })
  // Contains only what was changed in the drawer. A signer is stored as a whole block, so editing
  // one field of waka fixes the entire waka block until the reset empties this object.
  const [typed, type] = useState<Partial<Signing>>({})
  const [isSigning, sign] = useState(false)
  // School values come first and typed ones last, so untouched parts still follow the signer data
  // as it loads. The line break in roleTitle separates the approval phrase from the position.
  const signing = {
    city: school.city,
    date: formatTanggalIndonesia(school.signingDay),
    waka: school.wakasekKurikulum,
    kepsek: { ...school.kepsek, roleTitle: 'Mengetahui,\nKepala Sekolah' },
    ...typed,
  }
  // Short names are worked out among the whole staff list, not only among the people in this
  // matrix.
  const shorten = shortNamesAmong(staff)
  // Groups labelled "Kelas 10" and "Kelas 11" give "10 11", which then goes through fileWord for
  // the file name.
  const label = groups.map(({ labelTingkat }) => labelTingkat.replace('Kelas ', '')).join(' ')

  const save = () =>
    offerPdf(root.current!, {
      orientation: 'landscape',
      quality: 0.92,
      fileName: `Matrix_Pengawas_Kelas_${fileWord(label)}.pdf`,
      loading: 'Menyiapkan PDF matriks pengawas...',
      done: 'Matriks pengawas berhasil diunduh',
      failed: () => 'Gagal mengekspor PDF, silakan gunakan tombol Cetak Dokumen',
    })

  // The drawer is rendered beside the preview and outside the root element, so it is not part of
  // the captured PDF. City and date are filtered before joining, so clearing either one leaves no
  // stray comma above the signature.
  return (
    <>
      <UniversalDocumentModal
        title="Matriks Pengawas Ruang"
        subtitle={event?.nama_event}
        orientation="landscape"
        onDownloadPdf={save}
        onClose={onClose}
        subHeader={
          <>
            <div className="w-40">
              <Select
                aria-label="Ukuran huruf"
                options={presets}
                value={look.preset}
                onChange={(preset) => setLook({ ...look, preset })}
              />
            </div>
            {switches.map(([name, text]) => (
              <Checkbox
                key={name}
                label={text}
                checked={look[name]}
                onChange={(isOn) => setLook({ ...look, [name]: isOn })}
              />
            ))}
            <AppButton variant="outline" size="sm" onClick={() => sign(true)}>
              Penandatangan
            </AppButton>
          </>
        }
      >
        <div ref={root} className="contents">
          {groups.map((group) => (
            <PrintDocumentSheet key={group.tingkat} orientation="landscape" className="p-9">
              <PrintHeader
                variant="landscape"
                documentTitle={`JADWAL PENGAWAS RUANG ${group.labelTingkat.toUpperCase()}`}
                departmentTitle={[event?.nama_event, `Tahun Pelajaran ${year}`].filter(Boolean).join(' • ')}
              />
              <ProctorMatrixTable group={group} look={look} shorten={shorten} />
              <div className="mt-3 flex justify-between px-12">
                <SignerColumn signer={signing.kepsek} spacingHeightMm={14} />
                <SignerColumn
                  signer={signing.waka}
                  spacingHeightMm={14}
                  topDate={[signing.city, signing.date].filter(Boolean).join(', ')}
                />
              </div>
            </PrintDocumentSheet>
          ))}
        </div>
      </UniversalDocumentModal>
      {isSigning && (
        <CbtMatrixPengawasSignersDrawer
          signing={signing}
          onChange={(change) => type({ ...typed, ...change })}
          onReset={() => type({})}
          onClose={() => sign(false)}
        />
      )}
    </>
  )
}
