/*
 * Previews one resolution as a printable decree, with an extra button that copies its text. The
 * sheet joins the letterhead, the decree body and the presidium's signatures, while the heading
 * follows the kind of meeting. The resolution and meeting details arrive as props; the presidium
 * is looked up by meeting id.
 */
import { Check, Copy } from 'lucide-react'

import { CoopDocumentKop } from '@/cooperative/papers/CoopDocumentKop'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'

import { PresidiumPanel, PresidiumSignatures, usePresidium } from './Presidium'
import { DecreeBody } from './ResolutionTextRenderer'
import { meetingHeading, notInForce, type RatMeetingKind, type RatResolution } from './rules'
import { useCopy } from './useCopy'

/**
 * Only the resolution, the meeting id and the close handler are required. coopName is merely a
 * fallback name handed to the letterhead.
 */
type Props = {
  resolution: RatResolution
  coopName?: string
  meetingId: string
  meetingKind?: RatMeetingKind
  meetingLocation?: string
  meetingDate?: string
  onClose: () => void
}

export default function RatResolutionPrintModal({
  resolution,
  coopName,
  meetingId,
  meetingKind,
  meetingLocation,
  meetingDate,
  onClose,
}: Props) {
  // Shared by the side panel and the signature block, so both work from one presidium state.
  const presidium = usePresidium(meetingId)
  const { isCopied, copy } = useCopy({
    done: 'Naskah ketetapan berhasil disalin ke clipboard',
    failed: 'Gagal menyalin naskah',
  })
  // Doubles as flag and label: a non-empty text becomes the warning badge, and an empty result
  // shows "Sah & Mengikat".
  const mark = notInForce(resolution)
  // Plain-text counterpart of the sheet for the clipboard, without letterhead or signatures. It is
  // trimmed on copying, so an empty summary leaves no blank lines at the end.
  const text = `SURAT KETETAPAN ${meetingHeading(meetingKind)}\nNomor: ${resolution.resolutionNo}\nTentang: ${resolution.subject}\n\n${resolution.summary}`
  return (
    <UniversalDocumentModal
      title="Salinan Surat Ketetapan Resmi (TAP RAT)"
      subtitle={
        <>
          Dokumen Otentik Hasil Sidang Pleno RAT{' '}
          <Badge variant={mark ? 'warning' : 'success'}>{mark || 'Sah & Mengikat'}</Badge>
        </>
      }
      documentTitle="Surat_Ketetapan_RAT"
      waCaption="Yth. Pengurus/Anggota, terlampir Surat Ketetapan Rapat Anggota Tahunan (TAP RAT)."
      orientation="portrait"
      extraActions={
        <AppButton variant="outline" size="sm" onClick={() => copy(text.trim())}>
          {isCopied ? <Check aria-hidden /> : <Copy aria-hidden />} {isCopied ? 'Tersalin' : 'Salin Naskah'}
        </AppButton>
      }
      aside={<PresidiumPanel presidium={presidium} />}
      onClose={onClose}
    >
      <PrintDocumentSheet id="printable-rat-resolution" className="font-serif">
        <CoopDocumentKop coopNameFallback={coopName} subtitle={meetingHeading(meetingKind)} />
        <DecreeBody resolution={resolution} kind={meetingKind} />
        <PresidiumSignatures presidium={presidium} place={meetingLocation} date={meetingDate} kind={meetingKind} />
      </PrintDocumentSheet>
    </UniversalDocumentModal>
  )
}
