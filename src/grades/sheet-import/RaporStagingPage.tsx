/*
 * Lists the staged sheets with their counts and runs the dialogs that fetch, preview, sync and
 * backfill them. One dialog state decides which is open, so going from preview to sync replaces
 * the one with the other. The ingest and sync mutations live here, not in the dialogs, which only
 * report what the user chose; the page closes a dialog after success and leaves it open after
 * failure. Reading and writing are separate rights: without the second, the tools and sync actions
 * are withheld.
 */
import { useQuery } from '@tanstack/react-query'
import { CircleCheck, Clock, CloudDownload, DatabaseZap, FileSpreadsheet } from 'lucide-react'
import { lazy, useState } from 'react'
import toast from 'react-hot-toast'

import { useIsReader } from '@/core/rights'
import { managesReports, readsStagedSheets } from '@/grades/readers'
import { AppButton } from '@/ui/controls/AppButton'
import { closing } from '@/ui/dialog/closing'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

import { stagingQueries } from './queries'
import { ingestFault, ingestText, syncText, type StagingIngest, type SyncChoices } from './records'
import { StagedSheets } from './StagedSheets'
import { useIngestSheets, useSyncSheet } from './writes'

/**
 * Each dialog is loaded when it is first rendered, which keeps its code out of the page's initial
 * load. lazy needs a default export, and the calls stay at module level so that the components
 * keep their identity between renders.
 */
const RaporStagingFetchModal = lazy(() => import('./RaporStagingFetchModal'))
const RaporStagingDetailModal = lazy(() => import('./RaporStagingDetailModal'))
const RaporStagingPreSyncModal = lazy(() => import('./RaporStagingPreSyncModal'))
const RaporStagingBackfillMasterModal = lazy(() => import('./RaporStagingBackfillMasterModal'))

/**
 * The id exists only for the dialogs about one sheet, so TypeScript demands it when they are
 * opened and allows reading it after the name has been checked.
 */
type Dialog = { name: 'fetch' | 'backfill' } | { name: 'preview' | 'sync'; id: string }

/** Grade sheets from outside wait here until they are checked and written into the report grades. */
export default function RaporStagingPage() {
  const mayWrite = useIsReader(managesReports)
  const mayView = useIsReader(readsStagedSheets)
  // Without the right to view, the list is not requested at all.
  const sheets = useQuery({ ...stagingQueries.list(), enabled: mayView })
  const [dialog, open] = useState<Dialog>()
  const close = closing(open, dialog)
  const ingest = useIngestSheets()
  const sync = useSyncSheet()

  // Serves both ways of fetching. The links are checked before anything is sent, and a fault
  // leaves the dialog open with its choices.
  function takeIn(links: StagingIngest) {
    const fault = ingestFault(links)
    if (fault) return void toast.error(fault)
    ingest.mutate(links, {
      onSuccess: (result) => {
        // A run can succeed in part. With 3 created and 1 error the dialog closes, and one success
        // and one error message appear; with nothing created or updated it stays open so the links
        // can be changed.
        if (result.created + result.updated > 0) {
          close()
          toast.success(ingestText(result))
        }
        // Outside the condition on purpose of order: each failed link is reported whether or not
        // others were taken in.
        for (const { error } of result.errors) toast.error(error, { duration: 9000 })
      },
    })
  }

  // mutateAsync rejects on failure, so the empty second handler is needed to avoid an unhandled
  // rejection. It also leaves the dialog open, and the choices made in it can be sent again.
  const confirmSync = (id: string, choices: SyncChoices) =>
    sync.mutateAsync({ id, ...choices }).then(
      (result) => {
        close()
        toast.success(syncText(result), { duration: 6000 })
      },
      () => {}, // its toast has told why
    )

  // Any status other than SYNCED counts as waiting, because that figure is the total less this
  // one: 7 sheets with 3 synced leave 4.
  const synced = sheets.data?.filter(({ status }) => status === 'SYNCED').length ?? 0
  // Shows a dash until the list is there, so that the zero used while loading is not mistaken for
  // an empty store.
  const figure = (count: number) => (sheets.data ? count : '-')
  const total = sheets.data?.length ?? 0
  // The list and the sync dialog both read sync.variables, which keeps the last id even after the
  // run ends; hence the test of isPending beside it. Where mayWrite is false, onSync receives
  // false instead of a function, and RaporStagingDetailModal then shows no button.
  return (
    <AcademicPageLayout
      title="Penampung Google Sheet"
      instruction={guide}
      hardeningModuleKey="rapor-staging"
      canView={mayView}
      isLoadingStats={sheets.isLoading}
      stats={[
        { title: 'Lembar di Wadah', value: figure(total), icon: <FileSpreadsheet /> },
        { title: 'Menunggu', value: figure(total - synced), icon: <Clock /> },
        { title: 'Sudah Sinkron', value: figure(synced), icon: <CircleCheck /> },
      ]}
    >
      <Card>
        <StagedSheets
          sheets={sheets}
          syncingId={sync.isPending ? sync.variables.id : undefined}
          onPreview={(id) => open({ name: 'preview', id })}
          onSync={mayWrite && ((id) => open({ name: 'sync', id }))}
          tools={
            mayWrite && (
              <>
                <AppButton variant="outline" onClick={() => open({ name: 'backfill' })}>
                  <DatabaseZap aria-hidden className="max-sm:hidden" /> Backfill Master
                </AppButton>
                <AppButton onClick={() => open({ name: 'fetch' })}>
                  <CloudDownload aria-hidden /> Tarik Berkas
                </AppButton>
              </>
            )
          }
        />
      </Card>
      <OnDemand>
        {dialog?.name === 'fetch' && (
          <RaporStagingFetchModal isIngesting={ingest.isPending} onIngest={takeIn} onClose={close} />
        )}
        {dialog?.name === 'backfill' && <RaporStagingBackfillMasterModal onClose={close} />}
        {dialog?.name === 'preview' && (
          <RaporStagingDetailModal
            id={dialog.id}
            onSync={mayWrite && ((id) => open({ name: 'sync', id }))}
            onClose={close}
          />
        )}
        {dialog?.name === 'sync' && (
          <RaporStagingPreSyncModal
            id={dialog.id}
            isSyncing={sync.isPending && sync.variables.id === dialog.id}
            onConfirmSync={(choices) => void confirmSync(dialog.id, choices)}
            onClose={close}
          />
        )}
      </OnDemand>
    </AcademicPageLayout>
  )
}

const guide = {
  title: 'Panduan Penampung Google Sheet',
  description: 'Lembar nilai kelas ditampung lebih dahulu. Nilai rapor baru berubah setelah Anda menyinkronkannya.',
  items: [
    { text: 'Tarik berkas dari satu folder Google Drive atau satu Google Sheet.' },
    { text: 'Periksa isinya lewat Pratinjau, lalu cocokkan kelas dan mata pelajaran sebelum sinkron.' },
    { text: 'Menarik tautan yang sama memperbarui lembarnya, tanpa duplikasi.' },
    { text: 'Backfill Master mengisi wali kelas dan penandatangan rapor dari sheet master.' },
  ],
}
