/*
 * Shows the register of partner companies as a table that can be searched, filtered and sorted,
 * and from which partners are viewed, edited, imported, exported or deleted. The register comes
 * from one query; search, status filter, order and paging are then worked out in the browser. Role
 * flags decide which actions a row and the toolbar offer. A single `dialog` state says which modal
 * is open and for which id, and the ticked rows are kept as ids too, so both are looked up again
 * in the latest rows on each render.
 */
import { useQuery } from '@tanstack/react-query'
import { Download, Eye, FileClock, FileUp, Handshake, Pencil, Phone, RefreshCw, Trash2 } from 'lucide-react'
import { lazy, useState } from 'react'
import toast from 'react-hot-toast'

import { readAnew } from '@/core/cache'
import { pageOf } from '@/core/records'
import { errorText } from '@/core/request'
import { useIsReader, useRoleFlags } from '@/core/rights'
import { mentions } from '@/core/search'
import { readsPartners } from '@/internship/readers'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { AddButton } from '@/ui/data/AddButton'
import { ListTools } from '@/ui/data/ListTools'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { Table } from '@/ui/data/Table'
import { useColumns } from '@/ui/data/useColumns'
import { useListFilter } from '@/ui/data/useListFilter'
import { useStatusLink } from '@/ui/data/useStatusLink'
import { closing } from '@/ui/dialog/closing'
import { useConfirm } from '@/ui/dialog/Confirm'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

import { MitraCard, useMitraColumns } from './columns'
import { mitraQueries } from './queries'
import { mouFilterOf, type Mitra, type MouFilter, type MouStats } from './rules'
import { useDeleteManyMitra, useDeleteMitra, useSaveMitra } from './writes'

/**
 * The dialogs are loaded when they are first rendered, so the table need not wait for code that
 * may not be used during a visit.
 */
const MitraFormModal = lazy(() => import('./MitraFormModal'))
const MitraDetailModal = lazy(() => import('./MitraDetailModal'))
const HubinMoUHistoryModal = lazy(() => import('./HubinMoUHistoryModal'))
const MitraImport = lazy(() => import('./MitraImport'))

const guide = {
  title: 'Panduan Mitra Industri',
  items: [
    { text: 'Catat MoU setiap mitra: yang berakhir dalam 30 hari ditandai agar sempat diperpanjang.' },
    { text: 'Isi kuota PKL dan titik GPS sebelum siswa ditempatkan.' },
  ],
}

/** The companies that take interns, with their agreements and places. */
export default function MitraIndustriPage({ hideLayout = false }) {
  // Asked before the early return, because hooks must run in the same order on each render,
  // whatever `hideLayout` says.
  const canView = useIsReader(readsPartners)
  if (hideLayout) return <MitraIndustriSection />
  return (
    <AcademicPageLayout title="Mitra Industri" instruction={guide} canView={canView}>
      <MitraIndustriSection />
    </AcademicPageLayout>
  )
}

/**
 * Without an `id`, 'form' adds a new partner. 'detail' and 'agreements' show nothing unless the id
 * is found in the register, and 'import' needs none.
 */
type Dialog = { name: 'form' | 'detail' | 'agreements' | 'import'; id?: string }

function MitraIndustriSection() {
  const flags = useRoleFlags()
  // Full management goes to three kinds of user. `isPembimbing` is true only when this is false,
  // so a row has at most one action that opens 'form', and the form is limited to contacts for
  // whoever is not `isHubin`.
  const isHubin = flags.isAdmin || flags.isHubin || flags.can('hubin.partners.manage')
  const isPembimbing = !isHubin && flags.isPembimbingPkl
  const register = useQuery(mitraQueries.register())
  const partners = register.data?.rows
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '', mou: 'ALL' as MouFilter })
  useStatusLink(mouFilters, [filter.mou, (mou) => narrow({ mou: mou as MouFilter })], 'ALL')
  const [order, setOrder] = useState<'asc' | 'desc'>('asc')
  const [ticked, tick] = useState<string[]>([])
  // Looked up in the whole register, not in the filtered page. An id whose partner is gone, after
  // a deletion for example, finds no row here, so the counts and bulk actions cover existing
  // partners only, though `ticked` itself is not tidied.
  const selected = partners?.filter(({ id }) => ticked.includes(id)) ?? []
  const [dialog, open] = useState<Dialog>()
  const close = closing(open, dialog)
  // Found by id on each render instead of being stored, so an open dialog follows a refetch. It is
  // undefined while a partner is added, and also when the partner has left the register, in which
  // case the dialogs that need one disappear.
  const opened = partners?.find(({ id }) => id === dialog?.id)
  // One mutation serves both adding and editing: it is given `dialog.id`, which is undefined for a
  // new partner. The dialog closes on success only, so a refused save leaves the form open.
  const save = useSaveMitra()
  const remove = useRowAction<Mitra>(useDeleteMitra(), ({ nama }) => ({
    title: 'Hapus mitra',
    description: `${nama} akan dihapus beserta riwayat MoU dan deskripsi TP-nya.`,
    confirmText: 'Hapus',
    style: 'danger',
  }))
  const { layout, columnsTool } = useColumns(useMitraColumns(isHubin))

  // 'ALL' stands in the list beside the partner's own status, so that choice matches everyone.
  // With 'EXPIRED' chosen, an active partner gives ['ALL', 'AKTIF'], which does not contain it,
  // and the row is left out.
  const matches = (mitra: Mitra) =>
    ['ALL', mouFilterOf(mitra)].includes(filter.mou) &&
    mentions(filter.search, mitra.nama, mitra.bidang, mitra.alamat, mitra.pic_nama)
  // `toSorted` makes a copy. Sorting in place would reorder the array in the query cache, which
  // other readers share. The factor -1 turns the comparison round for descending order.
  const sorted = partners?.toSorted((a, b) => a.nama.localeCompare(b.nama, 'id') * (order === 'asc' ? 1 : -1))
  // Is `false` for those who may not add, and the add button in the toolbar is then not rendered.
  const onAdd = isHubin && (() => open({ name: 'form' }))

  const actions = (mitra: Mitra) => {
    // Returns a click handler and does not open anything yet: `show('detail')` fixes the name, and
    // the click stores it with this row's id.
    const show = (name: Dialog['name']) => () => open({ name, id: mitra.id })
    return (
      <RowActions
        name={mitra.nama}
        actions={[
          { label: 'Lihat Detail Profil', icon: Eye, isOnCard: true, onClick: show('detail') },
          isHubin && { label: 'Edit Profil & MoU Mitra', icon: Pencil, onClick: show('form') },
          isPembimbing && {
            label: 'Update Kontak',
            hint: 'Perbarui Kontak Perusahaan',
            icon: Phone,
            onClick: show('form'),
          },
          isHubin && { label: 'Riwayat & Perpanjangan Dokumen MoU', icon: FileClock, onClick: show('agreements') },
          isHubin && { label: 'Hapus', icon: Trash2, isDanger: true, onClick: () => remove.run(mitra) },
        ]}
      />
    )
  }

  // The query is spread into the table so that its loading and error states go along, while `data`
  // is replaced by the page at hand. The page is cut after sorting, so the order runs across all
  // pages. Before the first answer `sorted` stays undefined, which is not the same as an empty
  // register.
  return (
    <Card>
      {register.data && (
        <MouFilterBar stats={register.data.stats} chosen={filter.mou} onChoose={(mou) => narrow({ mou })} />
      )}
      <Table
        name="Mitra"
        data={{ ...register, data: sorted && pageOf(filter, matches)(sorted) }}
        {...paging}
        {...layout}
        card={(mitra) => <MitraCard mitra={mitra} onOpen={() => open({ name: 'detail', id: mitra.id })} />}
        actions={actions}
        sortBy="nama"
        sortOrder={order}
        onSort={(_, next) => setOrder(next)}
        selectedRowKeys={selected.map(({ id }) => id)}
        onSelectedRowKeysChange={tick}
        bulkActions={<SelectionActions selected={selected} mayDelete={isHubin} />}
        emptyMessage={<NoRows name="mitra" icon={Handshake} onClear={isNarrowed && clear} onAdd={onAdd} />}
        toolbarLeft={
          <DebouncedSearchInput
            placeholder="Cari mitra, bidang, PIC..."
            value={filter.search}
            onChange={(search) => narrow({ search })}
          />
        }
        toolbarRight={
          <>
            <ListTools
              tools={[
                isHubin && {
                  label: 'Import Excel Mitra Industri',
                  caption: 'Import Excel',
                  icon: FileUp,
                  onClick: () => open({ name: 'import' }),
                },
                {
                  label: 'Muat Ulang Data',
                  caption: 'Muat Ulang',
                  icon: RefreshCw,
                  isLoading: register.isFetching,
                  // Nothing waits for this promise, hence `void`. Progress is shown through
                  // `isFetching`, which is also true when rows are already on screen.
                  onClick: () => void register.refetch(),
                },
                columnsTool,
              ]}
            />
            {onAdd && <AddButton name="Mitra" onClick={onAdd} />}
          </>
        }
      />
      <OnDemand>
        {dialog?.name === 'form' && (!dialog.id || opened) && (
          <MitraFormModal
            editingMitra={opened}
            isEditKontakOnly={!isHubin}
            isPending={save.isPending}
            onSubmit={(record) => save.mutate({ id: dialog.id, record }, { onSuccess: close })}
            onClose={close}
          />
        )}
        {dialog?.name === 'detail' && opened && <MitraDetailModal mitra={opened} onClose={close} />}
        {dialog?.name === 'agreements' && opened && <HubinMoUHistoryModal mitra={opened} onClose={close} />}
        {dialog?.name === 'import' && <MitraImport onClose={close} />}
      </OnDemand>
    </Card>
  )
}

/**
 * The order here is the order of the buttons, and the `Record` type makes the compiler ask for a
 * text when a status is added to `MouFilter`.
 */
const mouFilters: Record<MouFilter, (stats: MouStats) => string> = {
  ALL: ({ total }) => `Semua Mitra (${total})`,
  AKTIF: ({ aktif }) => `MoU Aktif (${aktif})`,
  EXPIRING_SOON: ({ expiringSoon }) => `Mendekati Berakhir < 30 Hari (${expiringSoon})`,
  // Takes in partners whose agreement has lapsed and those that have none, just as `mouFilterOf`
  // puts both under 'EXPIRED'.
  EXPIRED: ({ expired }) => `Expired / Belum Ada (${expired})`,
}

/**
 * The counts come from the query and not from the filtered rows, so they stay the same while the
 * user searches.
 */
function MouFilterBar({
  stats,
  chosen,
  onChoose,
}: {
  stats: MouStats
  chosen: MouFilter
  onChoose: (filter: MouFilter) => void
}) {
  return (
    <div
      role="group"
      aria-label="Status MoU"
      className="scrollbar-none flex gap-2 overflow-x-auto border-b px-gutter py-2 lg:px-2.5"
    >
      {Object.entries(mouFilters).map(([filter, textOf]) => (
        <AppButton
          key={filter}
          size="sm"
          variant={filter === chosen ? 'ecosystemSubtle' : 'outline'}
          aria-pressed={filter === chosen}
          onClick={() => onChoose(filter as MouFilter)}
        >
          {textOf(stats)}
        </AppButton>
      ))}
    </div>
  )
}

/**
 * `mayDelete` governs the delete button alone; the export is offered for any selection.
 */
function SelectionActions({ selected, mayDelete }: { selected: Mitra[]; mayDelete: boolean }) {
  const confirm = useConfirm()
  const remove = useDeleteManyMitra()
  // The question and the write use the same `selected` from the render in which the button was
  // clicked. The number that was confirmed is therefore the number of ids sent, even if the
  // register is refetched meanwhile.
  async function removeAll() {
    const description = `${selected.length} mitra yang dipilih akan dihapus. Tindakan ini tidak dapat dibatalkan.`
    if (await confirm({ title: 'Hapus mitra terpilih', description, confirmText: 'Hapus', style: 'danger' })) {
      remove.mutate(selected.map(({ id }) => id))
    }
  }
  /** Reads anew: the page may have been open since the morning. */
  async function write() {
    // The rows and the spreadsheet code are fetched side by side, and that code is loaded only
    // once somebody exports.
    const [register, { exportMitraToExcel }] = await Promise.all([
      readAnew(mitraQueries.register()),
      import('./sheets'),
    ])
    // Matching by id takes the fresh values, not those on screen. A partner deleted since then is
    // left out, and the order is that of the register, not of the table.
    const isSelected = ({ id }: Mitra) => selected.some((mitra) => mitra.id === id)
    return exportMitraToExcel(register!.rows.filter(isSelected))
  }
  // `toast.promise` hands back the promise it was given, which still rejects after the error text
  // is shown. Without the empty `catch` that would surface as an unhandled rejection.
  const exportAll = () =>
    toast
      .promise(write, {
        loading: 'Mengekspor mitra...',
        success: 'Data mitra berhasil diekspor',
        error: (error) => errorText(error, 'Gagal mengekspor data'),
      })
      .catch(() => {}) // the toast has told why
  return (
    <>
      <AppButton variant="outline" size="sm" title="Ekspor Mitra Terpilih ke Excel" onClick={() => void exportAll()}>
        <Download aria-hidden /> Ekspor ({selected.length})
      </AppButton>
      {mayDelete && (
        <AppButton
          variant="remove"
          size="sm"
          title="Hapus Mitra Terpilih"
          isLoading={remove.isPending}
          onClick={() => void removeAll()}
        >
          <Trash2 aria-hidden /> Hapus ({selected.length})
        </AppButton>
      )}
    </>
  )
}
