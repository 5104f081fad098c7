/*
 * Leads from choosing a student, through a live preview, to the issued certificate. Typed values
 * settle before they drive the preview query. Issuing starts either from the button or from
 * beforeLeaving, and both go through issueOnce, which keeps a single promise so that one opening
 * does not issue twice. Once issued, the inputs are locked and the sheet shows the kept result
 * instead of the preview.
 */
import { useQuery } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import toast from 'react-hot-toast'

import { useDebounce } from '@/core/debounce'
import { errorText, Failure } from '@/core/request'
import { SmartStudentPicker } from '@/pickers/SmartStudentPicker'
import { usePrintHeaderData } from '@/print/letterhead/usePrintHeaderData'
import { useDocumentRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Chip } from '@/ui/controls/Chip'
import { LabelledSelect } from '@/ui/controls/LabelledSelect'
import { Modal } from '@/ui/dialog/Modal'

import IssuedCertificateModal from './IssuedCertificateModal'
import { certificateQueries } from './queries'
import {
  SURAT_KETERANGAN_PURPOSES,
  SURAT_KETERANGAN_TYPES,
  usualCertificate,
  type SuratKeteranganPreviewData,
  type SuratKeteranganType,
} from './rules'
import { SuratKeteranganPrintSheet } from './SuratKeteranganPrintSheet'
import { useIssueCertificate } from './writes'

type Props = { onClose: () => void; siswaId?: string; type?: SuratKeteranganType }

const title = 'Terbitkan Surat Keterangan'
const failed = 'Gagal menerbitkan surat keterangan'
const types = SURAT_KETERANGAN_TYPES.map((one) => ({ value: one.type, label: one.title }))
/**
 * The assertion holds only while each certificate type has an entry in the list.
 */
const typeOf = (wanted: SuratKeteranganType) => SURAT_KETERANGAN_TYPES.find(({ type }) => type === wanted)!

/** Without a student it first asks for one. Every opening begins afresh. */
export default function SuratKeteranganModal(props: Props) {
  // The key remounts everything below when the student changes, so no choice, typed text or issued
  // letter carries over to another student.
  return <ForStudent key={props.siswaId} {...props} />
}

function ForStudent({ siswaId, type, onClose }: Props) {
  // A given student skips the picker. Otherwise the pick sets both id and type, where a type from
  // the props wins over the one usual for the student's status.
  const [chosen, pick] = useState(siswaId ? { siswaId, type } : undefined)
  if (chosen) return <Issue {...chosen} onClose={onClose} />
  return (
    <Modal size="lg" title={title} description="Pilih siswa yang memerlukan surat." onClose={onClose}>
      <div className="min-h-64">
        <SmartStudentPicker
          aria-label="Siswa"
          alsoFind={type !== 'SISWA_AKTIF' && 'graduates'}
          onSelect={({ id, status }) => pick({ siswaId: id, type: type ?? usualCertificate(status) })}
        />
      </div>
    </Modal>
  )
}

function Issue({ siswaId: siswa_id, type: first = 'SISWA_AKTIF', onClose }: Props & { siswaId: string }) {
  // The cast widens the purpose to string, since free text may replace the preset one.
  const [typed, setTyped] = useState({ type: first, keperluan: typeOf(first).purpose as string })
  const settled = useDebounce(typed, 400)
  const request = { siswa_id, type: settled.type, keperluan: settled.keperluan.trim() }
  const issue = useIssueCertificate()
  const isIssued = issue.isSuccess
  // Separate from isIssued: issuing by way of beforeLeaving locks the inputs but stays on this
  // view, and only the button moves on to the issued letter.
  const [isDone, finish] = useState(false)
  const [issued, keep] = useState<SuratKeteranganPreviewData>()
  // One more preview after the issue would hold a number for nothing.
  const preview = useQuery({ ...certificateQueries.preview(request), enabled: !issue.isPending && !issue.isSuccess })
  // Compares object identity. Each edit makes a new object, so the button is off from the
  // keystroke until the 400 ms delay has passed and the matching preview has arrived. Placeholder
  // data belongs to an earlier request and does not count.
  const isCurrent = settled === typed && preview.isSuccess && !preview.isPlaceholderData
  // The debounce wait is reported as loading too, because the sheet still shows the former text
  // during it. Once there is an issued result the reading no longer matters.
  useDocumentRead(
    'Pratinjau surat',
    { ...preview, isLoading: preview.isLoading || settled !== typed },
    { enabled: !issue.data },
  )
  const { tenantInfo } = usePrintHeaderData()
  const sheet = issued ?? preview.data

  // A second click on the way out finds the first one's letter.
  const issuing = useRef<Promise<unknown>>(undefined)
  // The first call stores its promise, and later calls get the same one, even after success. The
  // merge starts from the preview, puts the returned number over it, or the previewed one if none
  // came, and lets the server's surat fields win last. flushSync renders that result before the
  // promise resolves, so whoever awaits it finds the issued sheet in place.
  function issueOnce() {
    // The button is disabled on a blank purpose, but beforeLeaving gets here without it. Its async
    // wrapper turns this throw into a rejection.
    if (!request.keperluan) throw new Failure('Keperluan surat wajib diisi.')
    const nomor_surat = preview.data!.nomor_surat
    issuing.current ??= issue.mutateAsync({ ...request, nomor_surat }).then(
      // The preview's number may be another one by now. What leaves has the one that was issued.
      ({ data }) =>
        flushSync(() => keep({ ...preview.data!, nomor_surat: data?.nomor_surat || nomor_surat, ...data?.surat })),
      (error) => {
        // Clearing the stored promise allows another try. Otherwise each later click would receive
        // the same failure.
        issuing.current = undefined
        throw error
      },
    )
    return issuing.current
  }

  // Replaces the editing view for good, as nothing sets isDone back.
  if (isDone) return <IssuedCertificateModal surat={issued ?? preview.data!} onClose={onClose} />
  return (
    <UniversalDocumentModal
      title={title}
      subtitle={[preview.data?.siswa.nama_siswa, typeOf(typed.type).description].filter(Boolean).join(' • ')}
      documentTitle={preview.data && `${preview.data.judul_surat} ${preview.data.siswa.nama_siswa}`}
      allowLogoToggles
      beforeLeaving={async () => issueOnce()}
      onClose={onClose}
      subHeader={
        <div className="grid w-full grid-cols-1 items-end gap-2 sm:grid-cols-[14rem_1fr_auto]">
          <LabelledSelect
            label="Jenis Surat"
            options={types}
            disabled={isIssued}
            value={typed.type}
            onChange={(type) => setTyped({ type, keperluan: typeOf(type).purpose })}
          />
          <AppInput
            label="Keperluan"
            placeholder="Ketik keperluan, atau pilih di bawah"
            disabled={isIssued}
            value={typed.keperluan}
            onChange={({ target }) => setTyped({ ...typed, keperluan: target.value })}
          />
          <div className="col-span-full scrollbar-none flex gap-1.5 overflow-x-auto sm:order-last sm:flex-wrap">
            {SURAT_KETERANGAN_PURPOSES[typed.type].map((keperluan) => (
              <Chip
                key={keperluan}
                disabled={isIssued}
                isOn={keperluan === typed.keperluan}
                onClick={() => setTyped({ ...typed, keperluan })}
              >
                {keperluan}
              </Chip>
            ))}
          </div>
          <AppButton
            variant="success"
            disabled={!isCurrent || !request.keperluan}
            isLoading={issue.isPending}
            onClick={() =>
              void issueOnce().then(
                () => finish(true),
                (error) => toast.error(errorText(error, failed)),
              )
            }
          >
            Terbitkan Surat
          </AppButton>
        </div>
      }
    >
      {sheet && <SuratKeteranganPrintSheet data={sheet} tenantInfo={tenantInfo} />}
    </UniversalDocumentModal>
  )
}
