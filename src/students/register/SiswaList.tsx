/*
 * Shows the student register as a paged table with search, filters, row actions, bulk actions and
 * tools. The filter state feeds the query, and a change to it yields new rows. Row actions, tools
 * and bulk buttons all set the same dialog state, which RegisterDialogs turns into a dialog
 * together with the ticked students. The rights in may decide which tools, tick boxes and buttons
 * are handed out.
 */
import {
  ArrowRightLeft,
  Camera,
  ClipboardCheck,
  GraduationCap,
  Hash,
  IdCard,
  KeyRound,
  LogOut,
  MessageCircle,
  SearchCheck,
  SearchX,
  Trash2,
} from 'lucide-react'
import { useReducer, useState } from 'react'

import type { Siswa } from '@/students/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { AddButton } from '@/ui/data/AddButton'
import { importTool, ListTools, type ListTool } from '@/ui/data/ListTools'
import { NoRows } from '@/ui/data/NoRows'
import { Table } from '@/ui/data/Table'
import { useColumns } from '@/ui/data/useColumns'
import { useListFilter } from '@/ui/data/useListFilter'
import { useSortedPages } from '@/ui/data/useSortedPages'
import { useTickedRows } from '@/ui/data/useTickedRows'
import { Notice } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'

import { registerQueries } from './queries'
import { RegisterDialogs, type RegisterDialog } from './RegisterDialogs'
import type { RegisterRights } from './rights'
import { useDeleteAll } from './siswaActions'
import { siswaColumns } from './SiswaColumns'
import { SiswaFilters, usualFilters } from './SiswaFilters'
import { SiswaCard, SiswaRowActions } from './SiswaRow'
import { useRegisterExport } from './useRegisterExport'

/**
 * The literal types from as const let tool.dialog be passed to open as a known dialog. These tools
 * appear with the bulk right.
 */
const officeTools = [
  { dialog: 'quality', label: 'Cek Kualitas NIS/NISN', icon: SearchCheck },
  { dialog: 'nis', label: 'Generate NIS', icon: Hash },
  { dialog: 'accounts', label: 'Akun & Password Massal', icon: KeyRound },
  { dialog: 'whatsapp', label: 'Normalisasi No WA', icon: MessageCircle },
  { dialog: 'rfid', label: 'Pairing Kartu RFID', icon: IdCard },
  { dialog: 'photo', label: 'Studio Foto', icon: Camera },
] as const

/**
 * These act on the ticked rows, and the table gets its selection props only with the bulk right.
 * 'accounts' is among the office tools too: the same dialog opens from both places and receives
 * whatever is ticked.
 */
const bulkActions = [
  { dialog: 'PINDAH_KELAS', label: 'Pindah Kelas', icon: ArrowRightLeft },
  { dialog: 'MUTASI', label: 'Mutasi / Keluar', icon: LogOut },
  { dialog: 'LULUS', label: 'Luluskan', icon: GraduationCap },
  { dialog: 'accounts', label: 'Password', icon: KeyRound },
] as const

export function SiswaList({ may, onView }: { may: RegisterRights; onView: (siswa: Siswa) => void }) {
  const { ownClassId, edit: canEdit } = may
  const { filter, narrow, clear, isNarrowed, paging } = useListFilter({ search: '', ...usualFilters })
  // app is taken out because the query knows is_app_installed instead: INSTALLED becomes true,
  // MISSING false, and no choice stays an empty string.
  const { app, ...rest } = filter
  // The own class wins over the filter, so a user bound to one class cannot widen the list; the
  // class picker is hidden for them as well.
  const kelas_id = ownClassId ?? filter.kelas_id
  const { list, sorting } = useSortedPages(registerQueries, {
    ...rest,
    kelas_id,
    is_app_installed: app ? app === 'INSTALLED' : '',
  })
  const { ticked, keep } = useTickedRows(list.data?.rows)
  // Ids of students deleted from their row. A deleted student may still be among the ticked ones,
  // and without this a bulk action would include somebody who is gone.
  const [deleted, forget] = useReducer((ids: string[], id: string) => [...ids, id], [])
  const selected = ticked.filter(({ id }) => !deleted.includes(id))
  const [dialog, open] = useState<RegisterDialog>()
  const { layout, columnsTool } = useColumns((hasAll) => siswaColumns(canEdit, hasAll, open))
  // Takes the class and the major but not the search or the status, so an export while searching
  // for one name still holds everybody else.
  const exportTool = useRegisterExport({ kelas_id, jurusan_id: filter.jurusan_id })
  // With nobody left, a later page or old ticks would point at rows that no longer exist.
  const deleteAll = useDeleteAll(() => {
    narrow({ page: 1 })
    keep([])
  })

  // False without the right to create, which hides the add button and the offer in the empty table
  // alike.
  const onAdd = may.create && (() => open('add'))
  // A missing right leaves false or undefined in its place, so the order of the others stays as
  // written. Comparing with Excel needs no right here, which lets a homeroom teacher use it.
  const tools: (ListTool | false)[] = [
    may.create && importTool(() => open('import')),
    exportTool,
    columnsTool,
    { label: 'Cek Excel Kelas', caption: 'Cek Excel', icon: ClipboardCheck, onClick: () => open('compare') },
    ...officeTools.map((tool) => may.bulk && { ...tool, onClick: () => open(tool.dialog) }),
    may.deleteAll && { label: 'Hapus Semua Siswa', icon: Trash2, isDanger: true, ...deleteAll },
  ]
  return (
    <Card>
      <Table
        data={list}
        name="Siswa"
        {...layout}
        card={(siswa) => <SiswaCard siswa={siswa} onOpen={() => onView(siswa)} />}
        actions={(siswa) => (
          <SiswaRowActions siswa={siswa} may={may} onView={onView} onOpen={open} onDeleted={forget} />
        )}
        {...(may.bulk && { selectedRowKeys: selected.map(({ id }) => id), onSelectedRowKeysChange: keep })}
        bulkActions={bulkActions.map(({ label, icon: Icon, ...action }) => (
          <AppButton key={label} variant="ghost" size="sm" onClick={() => open(action.dialog)}>
            <Icon aria-hidden /> {label}
          </AppButton>
        ))}
        toolbarLeft={
          <>
            <DebouncedSearchInput
              className="lg:w-60"
              placeholder="Cari nama, NIS, atau NISN..."
              value={filter.search}
              onChange={(search) => narrow({ search })}
            />
            <SiswaFilters filter={filter} narrow={narrow} isOneClass={!!ownClassId} />
          </>
        }
        toolbarRight={
          <>
            <ListTools tools={tools} />
            {onAdd && <AddButton name="Siswa" onClick={onAdd} />}
          </>
        }
        emptyMessage={
          filter.search && filter.status === usualFilters.status ? (
            <Notice icon={SearchX} title="Tidak ada siswa aktif yang cocok">
              <AppButton variant="outline" onClick={() => narrow({ status: '' })}>
                Cari di semua status
              </AppButton>
            </Notice>
          ) : (
            <NoRows name="siswa" icon={GraduationCap} onClear={isNarrowed && clear} onAdd={onAdd} />
          )
        }
        {...paging}
        {...sorting}
      />
      <RegisterDialogs dialog={dialog} may={may} kelasId={kelas_id} selected={selected} onKeep={keep} onOpen={open} />
    </Card>
  )
}
