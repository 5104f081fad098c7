/*
 * Lists the staged sheets and starts what can be done with them: fetching from a link, mapping
 * classes, previewing, synchronizing and deleting. Synchronizing takes two stages, as the buttons
 * only record which ids are asked for and the request goes out when the confirmation dialog is
 * accepted. Deleting asks for confirmation first as well. The dialogs are loaded when first opened
 * and get their data from the queries held here.
 */
import { useQuery } from '@tanstack/react-query'
import { Trash2 } from 'lucide-react'
import { lazy, useState, type FormEvent } from 'react'
import toast from 'react-hot-toast'

import { isRefusal } from '@/core/request'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Table } from '@/ui/data/Table'
import { useConfirm } from '@/ui/dialog/Confirm'
import { OnDemand } from '@/ui/form/OnDemand'

import { GuardSwitch } from './GuardSwitch'
import { stagingQueries } from './queries'
import type { StagedSheet } from './rules'
import { sheetColumns } from './sheetColumns'
import { useDeleteSheet, useDeleteSheets, useFetchSheet, useSync } from './writes'

/**
 * These four are rendered inside OnDemand below, and their code is fetched only when one of them
 * is first shown.
 */
const DetailModal = lazy(() => import('./AttendanceStagingDetailModal'))
const PreSyncModal = lazy(() => import('./AttendanceStagingPreSyncModal'))
const ClassMappingModal = lazy(() => import('./AttendanceStagingClassMappingModal'))
const ManualBackfillModal = lazy(() => import('./AttendanceStagingManualBackfillModal'))

/**
 * The three ids are optional filters for the list of sheets.
 */
export type StagingProps = Partial<Record<'tahunPelajaranId' | 'semesterId' | 'kelasId', string>> & {
  isModal?: boolean
  onClose?: () => void
  onSyncSuccess?: () => void
}

/** Attendance that was kept in an outside spreadsheet, on its way into the records. */
export default function AttendanceStagingView({
  isModal,
  tahunPelajaranId,
  semesterId,
  kelasId,
  onSyncSuccess,
}: StagingProps) {
  const list = useQuery(
    stagingQueries.sheets({ tahun_pelajaran_id: tahunPelajaranId, semester_id: semesterId, kelas_id: kelasId }),
  )
  const classOptions = useQuery(stagingQueries.classes()).data ?? []
  // Only an explicit false locks. While the guard's state is loading or could not be read, data is
  // undefined and isLocked is false.
  const isLocked = useQuery(stagingQueries.guard()).data === false
  const [ticked, tick] = useState<string[]>([])
  // One state serves three dialogs, so no two of them are open together. A string names a dialog,
  // while an object is the sheet to preview.
  const [dialog, open] = useState<'mapping' | 'manual' | StagedSheet>()
  // Ids awaiting confirmation, kept apart from dialog; undefined means that nothing is asked for.
  const [toSync, askSync] = useState<string[]>()
  const [sync, removeOne, removeMany, confirm] = [useSync(), useDeleteSheet(), useDeleteSheets(), useConfirm()]

  const sheets = list.data ?? []
  // Ticks can outlive their sheets. With a, b and c ticked and b gone from the list, the selection
  // is a and c, so bulk actions and the count in the delete question leave b out.
  const selection = ticked.filter((id) => sheets.some((sheet) => sheet.id === id))
  const cannotSync = sync.isPending || isLocked
  const isDeleting = removeOne.isPending || removeMany.isPending
  // Shared by the mapping and backfill dialogs; the preview takes only onClose from it.
  const shown = { onClose: () => open(undefined), classOptions }

  // Called by the confirmation dialog with the ids it displays.
  const runSync = (ids: string[]) =>
    sync.mutate(ids, {
      onSuccess: () => {
        // Ticks are cleared after a run of several sheets. A run of one, as a row's own button
        // starts, leaves the other ticks in place.
        if (ids.length > 1) tick([])
        askSync(undefined)
        onSyncSuccess?.()
      },
      // An error that isRefusal recognises closes the confirmation. After any other error the
      // dialog stays open with the same sheets, so the user can confirm again.
      onError: (error) => isRefusal(error) && askSync(undefined),
    })
  // Both delete paths wait for this answer and send nothing unless it is truthy.
  const ask = (description: string) =>
    confirm({ title: 'Hapus Lembar Penampung', description, confirmText: 'Hapus', style: 'danger' })
  async function remove({ id, nama_kelas }: StagedSheet) {
    if (
      await ask(`Hapus data penampung untuk kelas "${nama_kelas}"? Data di sistem presensi utama tidak akan terhapus.`)
    )
      removeOne.mutate(id)
  }
  // The ids sent are the selection the question counted, even if the ticks change while the
  // question is open. Ticks are cleared only on success.
  async function removeTicked() {
    if (await ask(`Yakin ingin menghapus ${selection.length} data lembar rombel terpilih dari penampung staging?`))
      removeMany.mutate(selection, { onSuccess: () => tick([]) })
  }

  // The sync button only opens the confirmation for this one sheet. Pending syncs and the lock
  // disable it in each row, and a pending delete likewise disables the delete buttons everywhere.
  function actions(sheet: StagedSheet) {
    const [label, tip] =
      sheet.status === 'SYNCED' ? ['Ulang', 'Sinkronkan Ulang Data'] : ['Sinkron', 'Sinkronkan Sekarang']
    return (
      <div className="flex gap-1">
        <AppButton
          variant="toolbarGhost"
          title="Pratinjau Matriks Presensi & Smart Dispatcher"
          onClick={() => open(sheet)}
        >
          Pratinjau
        </AppButton>
        <AppButton
          variant="toolbarOutline"
          title={isLocked ? 'Dikunci oleh Guard Keamanan (Di Luar Event Resmi)' : tip}
          disabled={cannotSync}
          onClick={() => askSync([sheet.id])}
        >
          {label}
        </AppButton>
        <IconButton
          small
          variant="remove"
          label={`Hapus lembar ${sheet.sheet_name}`}
          title="Hapus Lembar Penampung"
          icon={Trash2}
          disabled={isDeleting}
          onClick={() => void remove(sheet)}
        />
      </div>
    )
  }

  // The confirmation gets the sheets looked up again by id, so one that has left the list
  // meanwhile is not synchronized; if none remain, its confirm button is disabled.
  return (
    <section className={isModal ? 'min-w-0' : 'card'}>
      <LinkForm />
      <Table
        name="Lembar"
        data={list}
        columns={[
          ...sheetColumns(classOptions, () => open('mapping')),
          { key: 'actions', label: 'Aksi', render: (_, sheet) => actions(sheet) },
        ]}
        emptyMessage="Belum ada lembar yang ditampung."
        selectedRowKeys={selection}
        onSelectedRowKeysChange={tick}
        toolbarLeft={<GuardSwitch />}
        toolbarRight={
          <>
            <AppButton variant="outline" disabled={!sheets.length} onClick={() => open('mapping')}>
              Pemetaan Rombel
            </AppButton>
            <AppButton variant="outline" onClick={() => open('manual')}>
              Backfill Manual
            </AppButton>
          </>
        }
        bulkActions={
          <>
            <AppButton variant="toolbarOutline" disabled={cannotSync} onClick={() => askSync(selection)}>
              Sinkronkan Terpilih
            </AppButton>
            <AppButton variant="toolbarDanger" disabled={isDeleting} onClick={() => void removeTicked()}>
              Hapus Terpilih
            </AppButton>
          </>
        }
      />
      <OnDemand text="Memuat...">
        {dialog === 'mapping' && <ClassMappingModal {...shown} sheets={sheets} />}
        {dialog === 'manual' && <ManualBackfillModal {...shown} onSuccess={onSyncSuccess} />}
        {typeof dialog === 'object' && <DetailModal sheet={dialog} onClose={shown.onClose} />}
        {toSync && (
          <PreSyncModal
            sheets={sheets.filter(({ id }) => toSync.includes(id))}
            isSyncing={sync.isPending}
            onConfirm={runSync}
            onClose={() => askSync(undefined)}
          />
        )}
      </OnDemand>
    </section>
  )
}

/**
 * Keeps the link in its own state, so typing redraws the form and not the table beside it.
 */
function LinkForm() {
  const [link, setLink] = useState('')
  const fetchSheet = useFetchSheet()
  function submit(event: FormEvent) {
    // Without this the browser would submit the form itself and reload the page.
    event.preventDefault()
    // The field is emptied only if it still holds the link that was sent. If link A is submitted
    // and the user types B before the answer comes, B stays. A failed fetch leaves the text as it
    // was.
    if (link.trim()) fetchSheet.mutate(link, { onSuccess: () => setLink((now) => (now === link ? '' : now)) })
    else toast.error('Mohon masukkan tautan Google Spreadsheet yang valid.')
  }
  return (
    <form className="grid items-end gap-2 border-b px-gutter py-3 sm:grid-cols-[1fr_auto] lg:px-3" onSubmit={submit}>
      <AppInput
        label="Tautan Google Spreadsheet"
        inputMode="url"
        placeholder="https://..."
        value={link}
        onChange={({ target }) => setLink(target.value)}
      />
      <AppButton type="submit" isLoading={fetchSheet.isPending}>
        Tampung Data
      </AppButton>
    </form>
  )
}
