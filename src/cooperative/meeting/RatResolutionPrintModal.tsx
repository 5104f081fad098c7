import { Check, Copy } from 'lucide-react'

import { CoopDocumentKop } from '@/cooperative/CoopDocumentKop'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'

import { PresidiumPanel, PresidiumSignatures, usePresidium } from './Presidium'
import { DecreeBody } from './ResolutionTextRenderer'
import { notInForce, type RatResolution } from './rules'
import { useCopy } from './useCopy'

type Props = {
  resolution: RatResolution
  coopName?: string
  meetingId: string
  meetingLocation?: string
  meetingDate?: string
  onClose: () => void
}

export default function RatResolutionPrintModal({
  resolution,
  coopName,
  meetingId,
  meetingLocation,
  meetingDate,
  onClose,
}: Props) {
  const presidium = usePresidium(meetingId)
  const { isCopied, copy } = useCopy({
    done: 'Naskah ketetapan berhasil disalin ke clipboard',
    failed: 'Gagal menyalin naskah',
  })
  const mark = notInForce(resolution)
  const text = `SURAT KETETAPAN RAPAT ANGGOTA TAHUNAN (RAT)\nNomor: ${resolution.resolutionNo}\nTentang: ${resolution.subject}\n\n${resolution.summary}`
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
        <CoopDocumentKop coopNameFallback={coopName} />
        <DecreeBody resolution={resolution} />
        <PresidiumSignatures presidium={presidium} place={meetingLocation} date={meetingDate} />
      </PrintDocumentSheet>
    </UniversalDocumentModal>
  )
}
