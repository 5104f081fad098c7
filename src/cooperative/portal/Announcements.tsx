/*
 * Lists the cooperative's announcements in a table with a tab for the important ones, either as a
 * page of its own or embedded in another. The tab's value lives in the list filter, which narrows
 * the rows of the live query. Those who may write also get buttons that open the form or remove a
 * row.
 */
import { Pencil, Trash2 } from 'lucide-react'
import { lazy, useState } from 'react'

import { formatTanggal } from '@/core/dates'
import { useLiveQuery } from '@/core/live'
import { pageOf } from '@/core/records'
import { useRights } from '@/core/rights'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { AddButton } from '@/ui/data/AddButton'
import { RowActions } from '@/ui/data/RowActions'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

import { announcementsQuery } from './queries'
import type { CoopAnnouncement } from './rules'
import { useRemoveAnnouncement } from './writes'

/**
 * Fetched when the form is first rendered, so readers who never open it do not load it.
 */
const AnnouncementForm = lazy(() => import('./AnnouncementForm'))

/**
 * The ids are the values of `filter.view`; 'all' is also its starting value and is tested by name
 * in `select`, so they must change together.
 */
const views = [
  { id: 'all', label: 'Semua' },
  { id: 'important', label: 'Penting' },
]

/**
 * Shared by the table column and the card. The line breaks typed in the content are kept, and long
 * unbroken words may wrap.
 */
const notice = ({ title, content, isImportant }: CoopAnnouncement) => (
  <div className="py-1 font-normal wrap-anywhere whitespace-normal">
    <p className="font-semibold">
      {title} {isImportant && <Badge variant="warning">Penting</Badge>}
    </p>
    <p className="whitespace-pre-line">{content}</p>
  </div>
)

const columns: TableColumn<CoopAnnouncement>[] = [
  { key: 'title', label: 'Pengumuman', render: (_, row) => notice(row) },
  { key: 'authorName', label: 'Oleh', className: 'w-48' },
  { key: 'createdAt', label: 'Tanggal', className: 'whitespace-nowrap', render: (date) => formatTanggal(date) },
]

/**
 * `hideLayout` follows `own` unless it is given. So `own` alone removes the frame as well as the
 * writing controls, while `hideLayout` alone removes just the frame.
 */
export default function Announcements({ own = false, hideLayout = own }: { own?: boolean; hideLayout?: boolean }) {
  const codes = { manage: 'coop.manage', configure: 'cooperative.settings.manage' } as const
  const may = useRights(codes, 'isKoperasiHead', 'isKoperasiFinance', 'isKoperasiSecretary')
  // Either right is enough, but with `own` even a manager gets no add button and no row actions.
  const mayWrite = !own && (may.manage || may.configure)
  const { filter, narrow, paging } = useListFilter({ view: 'all' })
  // An announcement without the flag counts as not important and shows up under 'all' alone.
  const list = useLiveQuery({
    ...announcementsQuery(),
    select: pageOf<CoopAnnouncement>(filter, ({ isImportant }) => filter.view === 'all' || !!isImportant),
  })
  // Undefined means closed, an empty object a new announcement, and one with `announcement` a
  // change. The object is spread into the form as its props.
  const [form, open] = useState<{ announcement?: CoopAnnouncement }>()
  const remove = useRowAction<CoopAnnouncement>(useRemoveAnnouncement(), ({ title }) => ({
    style: 'danger',
    title: 'Hapus pengumuman?',
    message: `"${title}" tidak akan tampil lagi bagi anggota.`,
    confirmText: 'Hapus',
  }))
  const page = (
    <Card>
      <Table
        name="Pengumuman"
        data={list}
        columns={columns}
        emptyMessage="Belum ada pengumuman."
        toolbarLeft={
          <TabSwitcher
            aria-label="Jenis pengumuman"
            options={views}
            value={filter.view}
            onChange={(view) => narrow({ view })}
          />
        }
        toolbarRight={mayWrite && <AddButton name="Pengumuman" onClick={() => open({})} />}
        card={(row) => (
          <>
            {notice(row)}
            <p className="text-sm text-muted">{formatTanggal(row.createdAt)}</p>
          </>
        )}
        actions={
          mayWrite &&
          ((announcement) => (
            <RowActions
              name={announcement.title}
              actions={[
                { label: 'Ubah', icon: Pencil, onClick: () => open({ announcement }) },
                { label: 'Hapus', icon: Trash2, isDanger: true, onClick: () => remove.run(announcement) },
              ]}
            />
          ))
        }
        {...paging}
      />
      <OnDemand>{form && <AnnouncementForm {...form} onClose={() => open(undefined)} />}</OnDemand>
    </Card>
  )
  return hideLayout ? page : <AcademicPageLayout title="Papan Pengumuman">{page}</AcademicPageLayout>
}
