/*
 * Frames a planning builder in a dialog and turns the builder's paper into a print preview or a
 * stored PDF. A builder passes its planning state through contextOf, makes a paper from the result
 * and hands both back in as props. Printing only opens a lazily loaded preview. Saving checks the
 * goals and the ids, then gives the mutation a function that draws the PDF and packs it into a
 * form. Closing by hand passes the discard guard, closing after a successful save does not.
 */
import { Printer, Route } from 'lucide-react'
import { lazy, useState, type ReactNode } from 'react'
import toast from 'react-hot-toast'

import { useKurikulumSigners } from '@/print/signers/useKurikulumSigners'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { Notice } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import { fileStem, type Paper, type PaperContext } from './papers'
import { PlanningChoice } from './PlanningChoice'
import { goalKey } from './rules'
import type { Planning } from './usePlanning'
import { useFilePaper } from './writes'

const PaperPrintModal = lazy(() => import('./PaperPrintModal'))

/**
 * Missing data still gives a usable context: no year becomes '-', no flow gives no goals. The key
 * is made from the goal and its place in the list, and builders file their marks, ticks and rubric
 * texts under it.
 */
export const contextOf = ({ subject, fase, year, teacher, nip, flow }: Planning): PaperContext => ({
  subject,
  fase,
  teacher,
  nip,
  tahun: year?.tahun ?? '-',
  source: flow?.nama_atp ?? '',
  goals: (flow?.TujuanPembelajaran ?? []).map((goal, place) => ({ ...goal, key: goalKey(goal, place) })),
})

type Props = {
  title: string
  planning: Planning
  paper: Paper
  /** Something was chosen or typed that only saving keeps. */
  isUnsaved: boolean
  /** It cannot be drawn yet. */
  isWaiting?: boolean
  onSaved?: () => void
  onClose: () => void
  children: ReactNode
}

/** The dialog of a document that is made from a flow's goals: to be printed, or filed in the repository. */
export function DerivedDocument({ title, planning, paper, isUnsaved, isWaiting, onSaved, onClose, children }: Props) {
  const { resolvedSigners, isLoading } = useKurikulumSigners(planning.year?.id)
  const [isPrinting, setPrinting] = useState(false)
  const save = useFilePaper(paper.kind)
  const guard = useDiscardGuard(isUnsaved, save.isPending)

  function submit() {
    const ids = {
      mapel_id: planning.mapelId,
      guru_id: planning.guruId,
      tahun_pelajaran_id: planning.year?.id,
      semester_id: planning.semester?.id,
    }
    // The goals are checked before the ids, so a missing flow is reported first even when the
    // period is missing too.
    if (!paper.context.goals.length) return toast.error('Belum ada data TP dari ATP untuk disimpan.')
    // One undefined or empty id is enough to stop here. The loop below relies on this when it
    // appends the ids with a non-null assertion.
    if (!Object.values(ids).every(Boolean))
      return toast.error('Konteks Tahun Pelajaran / Semester / Mapel belum lengkap.')
    // Handed to the mutation uncalled, so the PDF writer is imported and the pages are drawn only
    // when the mutation runs it.
    const build = async () => {
      const pdf = await (await import('./paperPdf')).buildPaperPdf(paper, resolvedSigners)
      const form = new FormData()
      for (const [field, value] of Object.entries({
        judul: paper.judul,
        jenis: paper.kind,
        fase: planning.fase,
        ...ids,
      }))
        form.append(field, value!)
      form.append('file', new File([pdf.output('arraybuffer')], `${fileStem(paper)}.pdf`, { type: 'application/pdf' }))
      return form
    }
    // Calls onClose directly, because isUnsaved may still be true here and the guard would ask
    // about choices that were just saved.
    const onSuccess = () => {
      onSaved?.()
      onClose()
    }
    return save.mutate(build, { onSuccess })
  }

  // The save button also waits for the signers, since their names are drawn into the PDF. The
  // preview reads them itself, so printing does not wait for them here.
  return (
    <Modal title={title} size="7xl" onClose={() => guard(onClose)}>
      <PlanningChoice planning={planning} phases="EFDCBA" hasPeriod>
        {planning.flow?.TujuanPembelajaran.length ? (
          children
        ) : (
          <Notice
            icon={Route}
            title="Belum ada ATP"
            text="Susun ATP untuk mata pelajaran dan fase ini terlebih dahulu."
          />
        )}
        <ModalFooter>
          <AppButton
            variant="outline"
            disabled={isWaiting || !paper.context.goals.length}
            onClick={() => setPrinting(true)}
          >
            <Printer aria-hidden /> Cetak
          </AppButton>
          <AppButton disabled={isLoading || isWaiting} isLoading={save.isPending} onClick={submit}>
            Simpan ke Perangkat Ajar
          </AppButton>
        </ModalFooter>
      </PlanningChoice>
      <OnDemand>
        {isPrinting && (
          <PaperPrintModal paper={paper} tahunPelajaranId={planning.year?.id} onClose={() => setPrinting(false)} />
        )}
      </OnDemand>
    </Modal>
  )
}
