/*
 * Shows the class officers as a filtered, paged table, with adding and removing for those who may.
 * The page guard decides who sees it at all, and the rights inside decide on the buttons. One
 * filter object drives the search, the class picker, the paging and the query, so changing any of
 * them asks for another page of officers.
 */
import { useQuery } from '@tanstack/react-query'
import { Trash2 } from 'lucide-react'
import { lazy, useState } from 'react'

import { useKelasOptions } from '@/academic/classes/queries'
import { useIsReader, useRoleFlags } from '@/core/rights'
import type { PetugasKelas } from '@/dashboards/homeroom/rules'
import { keepsOfficers, readsOfficers } from '@/dashboards/readers'
import { KelasSelect } from '@/pickers/selects'
import { IconButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { AddButton } from '@/ui/data/AddButton'
import { Table } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'
import { GuardedPage } from '@/ui/frame/PageParts'

import { officersQuery } from './queries'
import { useRemoveOfficer } from './writes'

/**
 * Loaded on demand: the form's code is fetched when it is first rendered.
 */
const PetugasForm = lazy(() => import('./PetugasForm'))

/**
 * Uses `||`, so an empty name becomes '-' as well as a missing student.
 */
const nameOf = ({ Siswa }: PetugasKelas) => Siswa?.nama_siswa || '-'
/**
 * A typed title wins over the leader flag. With '' and `is_leader` true the result is 'Ketua
 * Kelas'; with '' and false it is 'Petugas Absensi'.
 */
const titleOf = ({ custom_title, is_leader }: PetugasKelas) =>
  custom_title || (is_leader ? 'Ketua Kelas' : 'Petugas Absensi')

/** The students who record their class's attendance. */
export default function PetugasList() {
  return (
    <GuardedPage
      title="Petugas Kelas"
      canView={useIsReader(readsOfficers)}
      permissionMessage="Anda tidak memiliki izin untuk mengakses halaman ini."
    >
      <Officers />
    </GuardedPage>
  )
}

/**
 * Kept apart from the guarded page so that these queries start only once the guard renders its
 * children.
 */
function Officers() {
  const { isWaliKelas, walikelasKelasIds } = useRoleFlags()
  const keepsAll = useIsReader(keepsOfficers)
  // Opens the add button and the actions column. Removal is then narrowed per row: a homeroom
  // teacher without the wider right gets the button only where the row's `kelas_id` is among
  // `walikelasKelasIds`.
  const mayAdd = keepsAll || isWaliKelas
  const { filter, narrow, paging } = useListFilter({ search: '', kelas_id: '' })
  const officers = useQuery(officersQuery(filter))
  const { rawList: classes } = useKelasOptions()
  const [isAdding, add] = useState(false)
  // Officers carry only the id of their class, so the name is looked up in the class options. It
  // reads '-' until those have arrived, or when the id is not among them.
  const classOf = ({ kelas_id }: PetugasKelas) => classes.find(({ id }) => id === kelas_id)?.nama_kelas ?? '-'
  // The texts are built from the row being removed, so the question names the student. While
  // `pendingId` is set, the remove button of each row is disabled, which keeps a second removal
  // from starting beside the first.
  const remove = useRowAction(useRemoveOfficer(), (row: PetugasKelas) => ({
    title: 'Hapus Petugas Kelas?',
    message: `${nameOf(row)} tidak lagi dapat mencatat kehadiran kelasnya.`,
    confirmText: 'Ya, Hapus',
    style: 'danger',
  }))
  return (
    <>
      <Card>
        <Table
          data={officers}
          name="Petugas kelas"
          emptyMessage="Belum ada petugas kelas."
          {...paging}
          columns={[
            { key: '_nama', label: 'Nama Siswa', render: (_, row) => nameOf(row) },
            { key: '_nis', label: 'NIS', render: (_, { Siswa }) => Siswa?.nis || '-' },
            { key: 'kelas_id', label: 'Kelas', render: (_, row) => classOf(row) },
            { key: 'custom_title', label: 'Jabatan', render: (_, row) => titleOf(row) },
          ]}
          card={(row) => (
            <p className="font-medium">
              {nameOf(row)}
              <span className="block text-sm font-normal text-muted">{`${classOf(row)} • ${titleOf(row)}`}</span>
            </p>
          )}
          actions={
            mayAdd &&
            ((row) =>
              (keepsAll || walikelasKelasIds.includes(row.kelas_id)) && (
                <IconButton
                  label={`Hapus ${nameOf(row)}`}
                  icon={Trash2}
                  disabled={!!remove.pendingId}
                  onClick={() => remove.run(row)}
                />
              ))
          }
          toolbarLeft={
            <>
              <DebouncedSearchInput
                aria-label="Cari petugas"
                placeholder="Cari nama siswa..."
                value={filter.search}
                onChange={(search) => narrow({ search })}
              />
              <div className="w-44">
                <KelasSelect
                  aria-label="Kelas"
                  placeholder="Semua Kelas"
                  clearable
                  value={filter.kelas_id}
                  onChange={(kelas_id) => narrow({ kelas_id })}
                />
              </div>
            </>
          }
          toolbarRight={mayAdd && <AddButton name="Petugas" onClick={() => add(true)} />}
        />
      </Card>
      <OnDemand>{isAdding && <PetugasForm onClose={() => add(false)} />}</OnDemand>
    </>
  )
}
