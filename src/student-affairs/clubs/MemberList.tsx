/*
 * Lists the members of the clubs with a search, a club filter and paging, and lets those who keep
 * a club add or remove its members. The club goes into the query, while the search and the page
 * are applied to what has been read. Adding takes two dialogs in turn, one for the method and then
 * the wizard. Rights are checked by club, so one user may find the remove action on some rows and
 * not on others.
 */
import { useQuery } from '@tanstack/react-query'
import { UserMinus, Users } from 'lucide-react'
import { lazy, useState } from 'react'

import { pageOf } from '@/core/records'
import { mentions } from '@/core/search'
import type { JenisKegiatan } from '@/student-affairs/activity-types/rules'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { AddButton } from '@/ui/data/AddButton'
import { Filters } from '@/ui/data/Filters'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { OnDemand } from '@/ui/form/OnDemand'

import { clubQueries, useClubRights } from './queries'
import type { AnggotaEskul } from './rules'
import { activeClubs } from './rules'
import { useRemoveMember } from './writes'

/**
 * lazy needs a module with a default export, and this dialog is a named one, so it is wrapped as
 * default here.
 */
const MethodChoiceModal = lazy(async () => ({
  default: (await import('@/ui/dialog/MethodPickerModal')).MethodChoiceModal,
}))
const AnggotaEskulWizardModal = lazy(() => import('./AnggotaEskulWizardModal'))

export function MemberList({ clubs, club }: { clubs: JenisKegiatan[]; club?: string }) {
  // The empty string stands for all clubs, both here and as the value of 'Semua ekskul'. The club
  // prop gives the filter its first value, which is why the dashboard mounts the page again for
  // another club.
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '', club: '' }, undefined, {
    club: club ?? '',
  })
  // The club's name is not searched, as the club has a filter of its own.
  const matches = ({ nama_siswa, nis, nama_kelas }: AnggotaEskul) =>
    mentions(filter.search, nama_siswa, nis, nama_kelas)
  // Only the club is passed to the query, so typing in the search narrows the rows at hand through
  // select and does not ask for another list.
  const members = useQuery({ ...clubQueries.members(filter.club), select: pageOf(filter, matches) })
  const may = useClubRights()
  // The clubs a user may add members to: active and kept by him. Removing asks may.keeps alone,
  // with just the club's name, so members of a club no longer active can still be taken out.
  const ownClubs = activeClubs(clubs).filter(may.keeps)
  // Undefined means no dialog. It goes from 'method' to 'name' for one pupil or 'class' for many,
  // and the last two are handed to the wizard as by. One state for all keeps two dialogs from
  // being open at once.
  const [dialog, open] = useState<'method' | 'name' | 'class'>()
  const close = () => open(undefined)
  // False when there is no club to add to, which hides the button in the toolbar and in the empty
  // table alike.
  const onAdd = ownClubs.length > 0 && (() => open('method'))
  const remove = useRowAction(useRemoveMember(), ({ nama_siswa, eskul_nama }: AnggotaEskul) => ({
    title: 'Keluarkan anggota?',
    description: `${nama_siswa} tidak lagi menjadi anggota ${eskul_nama}.`,
    confirmText: 'Keluarkan',
  }))
  // Clearing works at two levels: the one in Filters empties the club and leaves the search, while
  // the empty table offers clear, and only if something is narrowed. The filter count is 0 or 1,
  // as the search stays in view and is not counted. The wizard gets the filtered club as its first
  // choice, or '' when all are shown.
  return (
    <>
      <Table
        data={members}
        name="Anggota ekstrakurikuler"
        columns={columns}
        card={({ nama_siswa, nama_kelas, eskul_nama }) => (
          <div>
            <p className="font-medium">{nama_siswa}</p>
            <p className="text-sm text-muted">
              {nama_kelas ?? '-'} • {eskul_nama}
            </p>
          </div>
        )}
        actions={(member) => (
          <RowActions
            name={member.nama_siswa}
            actions={[
              may.keeps({ nama: member.eskul_nama }) && {
                label: 'Keluarkan',
                icon: UserMinus,
                isDanger: true,
                // The whole member is passed, since the question above names both the pupil and
                // the club.
                onClick: () => remove.run(member),
              },
            ]}
          />
        )}
        toolbarLeft={
          <>
            <DebouncedSearchInput
              placeholder="Cari nama, NIS, kelas..."
              value={filter.search}
              onChange={(search) => narrow({ search })}
            />
            <Filters count={Number(!!filter.club)} onClear={() => narrow({ club: '' })}>
              <Select
                aria-label="Ekstrakurikuler"
                className="lg:w-40"
                options={[
                  { value: '', label: 'Semua ekskul' },
                  ...clubs.map(({ id, nama }) => ({ value: id, label: nama })),
                ]}
                value={filter.club}
                onChange={(club) => narrow({ club })}
              />
            </Filters>
          </>
        }
        toolbarRight={onAdd && <AddButton name="Anggota" onClick={onAdd} />}
        emptyMessage={<NoRows name="anggota" icon={Users} onClear={isNarrowed && clear} onAdd={onAdd} />}
        {...paging}
      />
      <OnDemand>
        {dialog === 'method' && (
          <MethodChoiceModal onSingle={() => open('name')} onBulk={() => open('class')} onClose={close} />
        )}
        {(dialog === 'name' || dialog === 'class') && (
          <AnggotaEskulWizardModal by={dialog} eskulList={ownClubs} initialEskulId={filter.club} onClose={close} />
        )}
      </OnDemand>
    </>
  )
}

/**
 * The search covers the first three columns, and the filter covers the last.
 */
const columns: TableColumn<AnggotaEskul>[] = [
  { key: 'nama_siswa', label: 'Nama Siswa' },
  { key: 'nis', label: 'NIS' },
  { key: 'nama_kelas', label: 'Kelas' },
  { key: 'eskul_nama', label: 'Ekstrakurikuler' },
]
