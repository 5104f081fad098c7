/*
 * Previews a chapter as printable sheets, one per meeting, and saves those same sheets as a PDF.
 * The meetings and the title pass through `savedMeetings` and `savedTitle`, as they do when the
 * chapter is stored. The teacher who signs is taken from the signed-in user's profile, or looked
 * up when the chapter belongs to someone else.
 */
import { useQuery } from '@tanstack/react-query'
import { useRef } from 'react'
import toast from 'react-hot-toast'

import { saveFile } from '@/core/files'
import { errorText } from '@/core/request'
import { useRoleFlags } from '@/core/rights'
import { perangkatAjarQuery } from '@/curriculum/repository/queries'
import { renderPrintSheetsToPdf } from '@/print/capture/renderPrintSheetsToPdf'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { useSignersRead } from '@/print/signers/useDocumentSigners'

import { savedMeetings, savedTitle, type StudioChapter } from './chapters'
import { MeetingText } from './MeetingText'

type Props = {
  chapter: StudioChapter
  mapelNama?: string
  guruId: string
  tahunPelajaranId?: string
  onClose: () => void
}

export default function ModulAjarPrintModal({ chapter, mapelNama = 'Mata Pelajaran', guruId, ...props }: Props) {
  const own = useRoleFlags().user?.guru_profile
  const isOwn = own?.id === guruId
  // Runs only for another teacher's chapter with a known id. The teacher's record is read from the
  // first document in the answer.
  const theirs = useQuery({ ...perangkatAjarQuery({ guru_id: guruId }), enabled: !isOwn && !!guruId })
  useSignersRead(theirs)
  const guru = isOwn ? own : theirs.data?.[0]?.Guru
  // Wraps the sheets on screen. The PDF is made from this element, so anything placed inside it is
  // printed too.
  const sheets = useRef<HTMLDivElement>(null)
  const meetings = savedMeetings(chapter)

  // Subject "IPA", chapter 2 and phase D give "MODUL_AJAR_IPA_Bab_2_Fase_D.pdf". The file is saved
  // under the name that the renderer returns. A failure in rendering or in saving ends in the same
  // message, and the dialog stays open.
  async function download() {
    try {
      const name = `MODUL_AJAR_${mapelNama}_Bab_${chapter.nomorBab}_Fase_${chapter.fase}.pdf`
      const { blob, fileName } = await renderPrintSheetsToPdf(sheets.current, {
        fileName: name,
        orientation: 'portrait',
        scale: 2.5,
      })
      await saveFile(blob, fileName)
      toast.success('PDF Modul Ajar True WYSIWYG berhasil diunduh!')
    } catch (error) {
      toast.error(errorText(error, 'Gagal merender PDF Modul Ajar'))
    }
  }

  // The letterhead goes on the first sheet and the signatures on the last, so a chapter with one
  // meeting has both on the same sheet. Until a teacher's name is known, the role stands in its
  // place.
  return (
    <UniversalDocumentModal title="Cetak Modul Ajar" onClose={props.onClose} onDownloadPdf={download}>
      <div ref={sheets}>
        {meetings.map((meeting, n) => (
          <PrintDocumentSheet key={n}>
            {n === 0 && <PrintHeader documentTitle="Modul Ajar" />}
            <div className="space-y-2 py-3 text-[10.5pt]">
              <p>
                {savedTitle(chapter, mapelNama)} • {mapelNama} • Kelas {chapter.tingkat} (Fase {chapter.fase})
              </p>
              <MeetingText meeting={meeting} />
            </div>
            {n === meetings.length - 1 && (
              <UniversalDocumentSignatures
                layout="dual_unit_kepsek"
                tahunPelajaranId={props.tahunPelajaranId}
                overrideSignerLeft={{
                  roleTitle: 'Guru Mata Pelajaran,',
                  personName: guru?.nama_guru || 'Guru Mata Pelajaran',
                  nip: guru?.nip ?? '',
                }}
              />
            )}
          </PrintDocumentSheet>
        ))}
      </div>
    </UniversalDocumentModal>
  )
}
