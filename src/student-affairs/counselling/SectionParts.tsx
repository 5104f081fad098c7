/*
 * Supplies what the lists of counselling records share: row actions, opening of attachments and
 * the filter bar. useRecordActions reads the user's rights once and returns functions that make an
 * action for a given record, or a falsy value where the right is missing. It also holds which
 * student's history is open, so the caller has to render historyDialog along with its list.
 */
import { ArchiveRestore, History, Paperclip, Trash2 } from 'lucide-react'
import { lazy, useState, type ReactNode } from 'react'
import toast from 'react-hot-toast'

import { openFile } from '@/core/files'
import { errorText } from '@/core/request'
import type { StudentBrief } from '@/student-affairs/rules'
import { downloadSiswaFile } from '@/students/api'
import { Checkbox } from '@/ui/controls/Checkbox'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Filters } from '@/ui/data/Filters'
import type { RowAction } from '@/ui/data/RowActions'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'

import { useCounsellorRights } from './queries'
import { useRestore, useDelete, type BinnedKind } from './writes'

/**
 * Loaded when a history is first opened. While it loads it suspends, so a Suspense boundary is
 * needed above the place where historyDialog is rendered.
 */
const HistoryDialog = lazy(() => import('./HistoryDialog'))

type Kept = { id: string; siswa_id: string; Siswa?: StudentBrief | null }

/**
 * The student may be absent from a record; the general word then stands in for his name in dialogs
 * and file names.
 */
export const nameOf = ({ Siswa }: Kept) => Siswa?.nama_siswa ?? 'Siswa'

/** A code as it is stored: grey where it is the usual one. */
export const Code = ({ isMarked, variant, code }: { isMarked: boolean; variant?: BadgeVariant; code: string }) =>
  isMarked ? <Badge variant={variant}>{code}</Badge> : <span className="text-sm text-muted">{code}</span>

/** What every counselling record offers: the recycle bin, and its student's history. */
export function useRecordActions(kind: BinnedKind, noun: string) {
  const may = useCounsellorRights()
  // Id of the student whose history is open. Undefined keeps the dialog unmounted, and closing it
  // sets that again.
  const [historyOf, showHistory] = useState<string>()
  const restore = useRestore(kind)
  const remove = useRowAction(useDelete(kind), (record: Kept) => ({
    title: `Hapus ${noun}`,
    description: `${noun} ${nameOf(record)} dipindahkan ke daftar terhapus, dan masih dapat dipulihkan.`,
    confirmText: `Hapus ${noun}`,
  })).run
  return {
    may,
    remove: (record: Kept) =>
      may.manage && { label: `Hapus ${noun}`, icon: Trash2, isDanger: true, onClick: () => remove(record) },
    // One mutation serves the whole list, so while one record is being restored this action shows
    // as loading on the other rows too.
    restore: ({ id }: Kept) =>
      may.restore && {
        label: `Pulihkan ${noun}`,
        icon: ArchiveRestore,
        isLoading: restore.isPending,
        onClick: () => restore.mutate(id),
      },
    history: ({ siswa_id }: Kept) =>
      may.view &&
      !!siswa_id && { label: 'Lihat Riwayat & Kasus Siswa', icon: History, onClick: () => showHistory(siswa_id) },
    historyDialog: historyOf && <HistoryDialog siswaId={historyOf} onClose={() => showHistory(undefined)} />,
  }
}

/**
 * Takes a download that has already been started. The click handler doesn't wait for it, so a
 * failure must be caught here, where it becomes a toast.
 */
export const showFile = (file: Promise<Blob>, name: string) =>
  void openFile(file, name).catch((error: unknown) => toast.error(errorText(error, 'Gagal membuka berkas')))

/**
 * Gives false for a record without an attachment. The file is fetched by student id together with
 * document id, so both must come from the same record.
 */
export const fileAction = (record: Kept, documentId: string | null | undefined): RowAction | false =>
  !!documentId && {
    label: 'Buka Lampiran',
    icon: Paperclip,
    onClick: () => showFile(downloadSiswaFile(record.siswa_id, documentId), `Lampiran BK ${nameOf(record)}`),
  }

type Narrowing = { search: string; show_deleted?: true }
/**
 * show_deleted is named although it is undefined: spread over a filter, this also switches the
 * recycle bin off, which leaving the key out would not do.
 */
export const noNarrowing: Narrowing = { search: '', show_deleted: undefined }

type ToolbarProps = {
  list: { filter: Narrowing; narrow: (change: Partial<Narrowing>) => void; isNarrowed: boolean; clear: () => void }
  /** Further filters. */
  children?: ReactNode
}

/**
 * The filter button appears only if there is something in it: filters from the caller or the
 * recycle bin, which needs the right to manage. Unticking the bin stores undefined, as Narrowing
 * knows no false.
 */
export function ListFilters({ list: { filter, narrow, isNarrowed, clear }, children }: ToolbarProps) {
  const { manage, view } = useCounsellorRights()
  return (
    <>
      <DebouncedSearchInput
        // Students find their own records alone.
        placeholder={view ? 'Cari siswa...' : 'Cari catatan...'}
        value={filter.search}
        onChange={(search) => narrow({ search })}
      />
      {(manage || children) && (
        <Filters count={Number(isNarrowed && !filter.search)} onClear={clear}>
          {children}
          {manage && (
            <Checkbox
              label="Terhapus"
              checked={!!filter.show_deleted}
              onChange={(isOn) => narrow({ show_deleted: isOn || undefined })}
            />
          )}
        </Filters>
      )}
    </>
  )
}
