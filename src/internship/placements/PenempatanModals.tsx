/*
 * Chooses the one dialog to show for a name and, where it needs one, a placement id. The id is
 * looked up in the current list on each render, so an open dialog follows changes to its row.
 * Cases that can do without a row are settled first; the rest show nothing when the row is not in
 * the list. Viewing visits and printing a monitoring sheet take more than one stage, kept in small
 * components with their own state.
 */
import { useQuery } from '@tanstack/react-query'
import { lazy, useState } from 'react'

import { mitraQueries } from '@/internship/partners/queries'
import { useSaveMitra } from '@/internship/partners/writes'
import type { MonitoringPrintConfig } from '@/internship/visits/rules'
import { Modal } from '@/ui/dialog/Modal'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import type { PrintMode } from './HubinPklPrintSurat'
import type { Penempatan, PlacementScope } from './rules'

/**
 * Each dialog's code is loaded when it is first rendered. Until then the component suspends, so a
 * Suspense boundary has to stand above it.
 */
const HubinPklPrintMonitoringModal = lazy(() => import('@/internship/visits/HubinPklPrintMonitoringModal'))
const HubinPklKunjunganModal = lazy(() => import('@/internship/visits/HubinPklKunjunganModal'))
const MitraFormModal = lazy(() => import('@/internship/partners/MitraFormModal'))
const HubinPklPlottingModal = lazy(() => import('./HubinPklPlottingModal'))
const HubinPklBulkPlottingModal = lazy(() => import('./HubinPklBulkPlottingModal'))
const HubinPklMutasiModal = lazy(() => import('./HubinPklMutasiModal'))
const HubinPklNilaiModal = lazy(() => import('./HubinPklNilaiModal'))
const HubinPklReviewJurnalModal = lazy(() => import('./HubinPklReviewJurnalModal'))
const ImportPlottingPklWizardModal = lazy(() => import('./ImportPlottingPklWizardModal'))
const HubinPklPrintSurat = lazy(() => import('./HubinPklPrintSurat'))

/** Which dialog is open, and for which placement: it shows that as the list has it now. */
export type PlacementDialog = {
  /**
   * `PrintMode` covers the names that are not spelled out here. The last return below relies on
   * that: a new name needs its own branch before it, or it would go to the print component.
   */
  name: 'form' | 'bulk' | 'import' | 'transfer' | 'grade' | 'review' | 'visits' | 'partner' | PrintMode
  /**
   * Left out for dialogs that concern no existing placement: 'bulk', 'import', and 'form' when it
   * adds a new one.
   */
  id?: string
}

type Props = {
  dialog: PlacementDialog
  placements: Penempatan[]
  scope: PlacementScope
  canManage: boolean
  onClose: () => void
}
type RowProps = { row: Penempatan; onClose: () => void }

export default function PenempatanModals({ dialog: { name, id }, placements, scope, canManage, onClose }: Props) {
  // Undefined both when no id was given and when the placement is no longer in the list. The next
  // line has to tell these two apart.
  const row = placements.find((placement) => placement.id === id)
  // Without an id this is a blank form, with a found row it edits. An id whose row is gone falls
  // through to null; otherwise an edit would turn into a new placement.
  if (name === 'form' && (row || !id)) return <HubinPklPlottingModal editingPkl={row} scope={scope} onClose={onClose} />
  if (name === 'bulk') return <HubinPklBulkPlottingModal scope={scope} onClose={onClose} />
  if (name === 'import')
    return <ImportPlottingPklWizardModal selectedTpFilter={scope.tahun_pelajaran_id} onClose={onClose} />
  // Everything below needs a row, so this check must stay ahead of it.
  if (!row) return null
  if (name === 'transfer') return <HubinPklMutasiModal row={row} onClose={onClose} />
  if (name === 'grade') return <HubinPklNilaiModal selectedPkl={row} onClose={onClose} />
  if (name === 'review') return <HubinPklReviewJurnalModal selectedPkl={row} onClose={onClose} />
  if (name === 'visits') return <Visits row={row} onClose={onClose} />
  if (name === 'partner') return <Partner row={row} isEditKontakOnly={!canManage} onClose={onClose} />
  // Also a print mode, but it asks for its settings first, so it has to be caught before the
  // general print case.
  if (name === 'monitoring') return <MonitoringSheet row={row} onClose={onClose} />
  // 'form' with a row has already returned above. The comparison is there for the type: it narrows
  // `name` to `PrintMode`.
  return name !== 'form' && <HubinPklPrintSurat printData={row} printMode={name} onClose={onClose} />
}

/**
 * The visits dialog stays mounted beneath the printing, so closing the sheet leads back to it and
 * not to the list.
 */
function Visits({ row, onClose }: RowProps) {
  const [isPrinting, setPrinting] = useState(false)
  return (
    <>
      <HubinPklKunjunganModal selectedPkl={row} onPrintMonitoring={() => setPrinting(true)} onClose={onClose} />
      <OnDemand>{isPrinting && <MonitoringSheet row={row} onClose={() => setPrinting(false)} />}</OnDemand>
    </>
  )
}

/**
 * Two stages: without a config it asks for one, and confirming swaps the dialog for the paper. The
 * config is local, so opening the sheet again asks again.
 */
function MonitoringSheet({ row, onClose }: RowProps) {
  const [config, setConfig] = useState<MonitoringPrintConfig>()
  if (!config) return <HubinPklPrintMonitoringModal selectedPkl={row} onConfirmPrint={setConfig} onClose={onClose} />
  return <HubinPklPrintSurat printData={row} printMode="monitoring" monitoringConfig={config} onClose={onClose} />
}

/** The form sends the whole partner, of which a placement carries only a part. */
function Partner({ row, isEditKontakOnly, onClose }: RowProps & { isEditKontakOnly: boolean }) {
  const partners = useQuery(mitraQueries.whole())
  const update = useSaveMitra('Data mitra berhasil diperbarui.')
  const mitra = partners.data?.find(({ id }) => id === row.mitra_id)
  // Two cases end here: the list has arrived without this partner, which is said in words, or
  // there is no list yet, for which the state of the read is shown.
  if (!mitra) {
    return (
      <Modal title={row.Mitra?.nama} onClose={onClose}>
        {partners.data ? 'Mitra ini sudah tidak terdaftar.' : <Reading query={partners} name="Mitra" />}
      </Modal>
    )
  }
  return (
    <MitraFormModal
      editingMitra={mitra}
      isEditKontakOnly={isEditKontakOnly}
      isPending={update.isPending}
      onSubmit={(record) => update.mutate({ id: mitra.id, record }, { onSuccess: onClose })}
      onClose={onClose}
    />
  )
}
