/*
 * Draws one division's part of the school's organisation chart and lets its posts be filled, added
 * to and printed. The year is settled first, because the live read, the editing hook and the print
 * dialog must all work on the same one. What the read returns goes through `buildDivisionTree`,
 * and that result decides between the chart and a notice and whether printing is possible. With
 * `readOnly`, the chart gets handlers that only show a toast, so no press reaches the editing
 * hook.
 */
import { Network, Printer, RefreshCw, X } from 'lucide-react'
import { lazy, use, useMemo, useState } from 'react'
import toast from 'react-hot-toast'

import { useIsYearKnown } from '@/academic/periods/queries'
import { useLiveQuery } from '@/core/live'
import { errorText } from '@/core/request'
import { DeskPeriod } from '@/pickers/period/deskPeriod'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppAlert, AppAlertDescription, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import { divisiOf } from './divisi'
import type { ChartActions } from './NodeCard'
import { strukturQueries } from './queries'
import { getStrukturRoleIcon } from './roleIcon'
import { buildDivisionTree } from './tree'
import { Tree, TreeSkeleton } from './TreeFrame'
import { useNodeEditing } from './useNodeEditing'

/**
 * The module is loaded when the dialog is first rendered, which takes both a press on the print
 * button and a tree. Whoever never prints does not load it.
 */
const DivisiPrintModal = lazy(() => import('./DivisiPrintModal'))

type Props = {
  /** The position code of the division's head. */
  divisionCode: string
  /**
   * Title and description fall back to those that `divisiOf` gives for the code, but only when
   * left undefined: an empty string passed in is shown as empty.
   */
  divisionTitle?: string
  description?: string
  /** Leaves out the title. */
  hideLayout?: boolean
  /**
   * Shows the close button, provided that `onClose` is given and the header is not left out.
   */
  isModal?: boolean
  readOnly?: boolean
  onClose?: () => void
  tahunPelajaranId?: string
}

/** One division, whose head appoints the people of his own field. */
export default function DivisiStrukturOrganisasiView(props: Props) {
  const { divisionCode, hideLayout, isModal, readOnly, onClose } = props
  // Next year's people are appointed while this year's still hold their posts.
  const desk = use(DeskPeriod)
  // With `||` an empty string counts as no year, as undefined does: '' with a desk year gives the
  // desk year, and '' without a desk gives undefined.
  const year = props.tahunPelajaranId || desk?.tahunPelajaranId || undefined
  const divisi = divisiOf(divisionCode)
  const { divisionTitle = divisi.title, description = divisi.description } = props
  // `enabled` comes after the spread so that it wins over one in the query options. Nothing is
  // read until the year is known.
  const read = useLiveQuery({ ...strukturQueries.tree(year), enabled: useIsYearKnown(year) })
  const { actions, editingId, editor } = useNodeEditing(words, year)
  // Only remembers that printing was asked for. The dialog also needs a tree, so it goes away if a
  // reload leaves none and comes back with the next tree.
  const [isPrinting, print] = useState(false)

  // Built anew only when the code or the data change, not when the editor or the print dialog
  // opens. It is also called while `read.data` is still undefined.
  const tree = useMemo(() => buildDivisionTree(divisionCode, read.data), [divisionCode, read.data])

  async function reload() {
    // The toast goes by the result that the refetch resolves to. `read` in this closure still
    // holds the values of the render in which the button was pressed.
    const { isSuccess, error } = await read.refetch()
    if (isSuccess) toast.success('Bagan struktur diperbarui')
    else toast.error(errorText(error, 'Bagan struktur gagal dimuat'))
  }
  // Made once and placed in one of two spots: in the header, or under the info box when
  // `hideLayout` leaves the header out. Reloading and printing stay within reach either way.
  const buttons = (
    <div className="flex gap-2">
      <AppButton variant="outline" isLoading={read.isFetching} onClick={() => void reload()}>
        {!read.isFetching && <RefreshCw aria-hidden />} Muat Ulang
      </AppButton>
      <AppButton disabled={!tree} onClick={() => print(true)}>
        <Printer aria-hidden />
        <span>
          Cetak Bagan <span className="max-sm:hidden">(A4 / GRC)</span>
        </span>
      </AppButton>
    </div>
  )
  return (
    <section className="card">
      {!hideLayout && (
        <header className="flex flex-wrap items-center gap-3 border-b px-4 py-3">
          <span className={`grid size-10 shrink-0 place-items-center rounded-md ${divisi.accent}`}>
            {getStrukturRoleIcon(divisionCode, 20) ?? <Network size={20} aria-hidden />}
          </span>
          <div className="min-w-0 grow basis-64">
            <h2 className="text-lg font-semibold">{divisionTitle}</h2>
            <p className="text-sm text-muted">{description}</p>
          </div>
          {buttons}
          {isModal && onClose && <IconButton label="Tutup" icon={X} onClick={onClose} />}
        </header>
      )}
      <div className="grid gap-3 p-4">
        <AppAlert variant="info">
          <AppAlertTitle>Formasi Mandiri Tim Divisi</AppAlertTitle>
          <AppAlertDescription>
            Klik langsung pada kartu formasi bertuliskan <strong>+ Klik Isi Slot</strong> untuk menugaskan guru pembantu
            sub-bidang Anda.{' '}
            <span className="max-sm:hidden">
              Waka/Koordinator dapat secara leluasa mengatur penugasan tim tanpa perlu menunggu administrator.
            </span>
          </AppAlertDescription>
        </AppAlert>
        {hideLayout && buttons}
        <div className="min-h-105 overflow-x-auto py-2">
          {read.isPending ? (
            <TreeSkeleton />
          ) : !read.data ? (
            <Reading query={read} name="Struktur divisi" />
          ) : tree ? (
            <Tree root={tree} actions={readOnly ? watching : actions} editingId={editingId} />
          ) : (
            <Notice
              icon={Network}
              title="Formasi Divisi Belum Tersedia"
              text={`Data master jabatan untuk divisi ${divisionCode} belum diaktifkan di master organisasi sekolah.`}
            />
          )}
        </div>
      </div>
      {editor}
      <OnDemand>
        {isPrinting && tree && (
          <DivisiPrintModal
            onClose={() => print(false)}
            divisionCode={divisionCode}
            divisionTitle={divisionTitle}
            treeData={tree}
            tahunPelajaranId={year}
          />
        )}
      </OnDemand>
    </section>
  )
}

/**
 * The fixed id makes repeated presses refresh the one toast instead of piling up new ones.
 */
const tellReadOnly = () =>
  void toast('Mode pantau (Read-only): Anda tidak memiliki izin mengubah struktur ini.', { id: 'struktur-read-only' })
/**
 * `allows` says yes to every node so that the cards stay pressable and a press is answered with
 * the reason. Passing no actions at all would turn them into plain boxes that say nothing.
 */
const watching: ChartActions = { edit: tellReadOnly, add: tellReadOnly, allows: () => true }

/**
 * Wording handed to `useNodeEditing`. `from` is the tail of a sentence and starts in lower case,
 * so it has to read on from what is put before it.
 */
const words = {
  adding: 'Tambah Personil Pendukung',
  added: 'Anggota baru berhasil ditambahkan',
  saved: 'Penugasan staf berhasil disimpan',
  removed: 'Anggota berhasil dihapus dari formasi',
  title: 'Hapus dari Formasi',
  from: 'dari penugasan ini? Slot ini akan kembali kosong dan siap diisi personil baru.',
}
