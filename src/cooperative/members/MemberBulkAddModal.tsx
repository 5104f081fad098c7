/*
 * Offers people who are not yet members, lets many be ticked and enrols them in one request. The
 * chosen type and class shape the candidates query, while the search is matched against the name
 * and number of the rows it returned. The ticked ids are shared by the table, the button's count,
 * the discard guard and the request. A request carries a single personType for all its ids, so the
 * ticks must never mix students and staff.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { errorText } from '@/core/request'
import { mentions } from '@/core/search'
import { KelasSelect } from '@/pickers/selects'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Table, type TableColumn } from '@/ui/data/Table'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { AppAlert } from '@/ui/feedback/AppAlert'

import { memberKinds } from './memberKinds'
import { memberQueries } from './queries'
import type { NonMemberCandidate } from './rules'
import { useAddMembers } from './writes'

/**
 * After a successful save onSuccess is called first and onClose second; a failed save calls
 * neither and keeps the ticks for another try.
 */
type Props = { onClose: () => void; onSuccess?: () => void }

const columns: TableColumn<NonMemberCandidate>[] = [
  { key: 'name', label: 'Nama' },
  { key: 'identityNo', label: 'No. Identitas' },
  { key: 'className', label: 'Kelas / Unit' },
]

/** Enrols many students, or many of the staff, at once. */
export default function MemberBulkAddModal({ onClose, onSuccess }: Props) {
  const [type, setType] = useState<'STUDENT' | 'TEACHER'>('STUDENT')
  // An empty string stands for all classes.
  const [kelasId, setKelasId] = useState('')
  const [search, setSearch] = useState('')
  // Holds ids of one type only. The handlers for class and search do not touch it; the change of
  // type empties it.
  const [ticked, tick] = useState<string[]>([])
  const isStudent = type === 'STUDENT'
  // The class is sent only for students and only when chosen. For STUDENT with an empty kelasId,
  // or for TEACHER, the spread adds nothing and the query holds the type alone. A class chosen
  // before a switch to staff stays in state and applies again on the way back.
  const candidates = useQuery(memberQueries.candidates({ type, ...(isStudent && kelasId && { kelasId }) }))
  const save = useAddMembers()
  // Closing, cancelling and switching the type all pass through this guard, which is told whether
  // ticks would be lost and whether a save is running.
  const guard = useDiscardGuard(ticked.length > 0, save.isPending)
  // Calls onClose directly, not through the guard: the ticks are still set at this moment, but
  // they have just been saved and there is nothing to discard.
  const done = () => {
    onSuccess?.()
    onClose()
  }
  return (
    <Modal title="Tambah Anggota Massal" size="3xl" disableClose={save.isPending} onClose={() => guard(onClose)}>
      <TabSwitcher
        aria-label="Tipe anggota"
        options={memberKinds}
        activeTab={type}
        onChange={(chosen) => {
          // A press on the tab already open ends here, or it would reach the guard and clear the
          // ticks although nothing changes.
          if (chosen === type) return
          // Both changes wait for the guard and happen together. If the type changed alone, ids
          // ticked as students would be sent with personType guru.
          guard(() => {
            tick([])
            setType(chosen)
          })
        }}
      />
      <p className="my-2 text-sm text-muted">
        Hanya yang belum menjadi anggota yang ditampilkan. Nomor anggota dibuat otomatis, dengan PIN default.
      </p>
      <div className="-mx-5 min-h-80">
        <Table
          compact
          name="Calon anggota"
          data={candidates}
          matches={({ name, identityNo }) => mentions(search, `${name} ${identityNo}`)}
          columns={columns}
          card={({ name, identityNo, className }) => (
            <div>
              <p className="font-medium">{name}</p>
              <p className="text-sm text-muted">
                {identityNo} • {className || '-'}
              </p>
            </div>
          )}
          selectedRowKeys={ticked}
          onSelectedRowKeysChange={tick}
          emptyMessage="Tidak ada calon anggota yang cocok."
          toolbarLeft={
            <>
              {isStudent && (
                <KelasSelect
                  onlyActive
                  clearable
                  aria-label="Kelas"
                  placeholder="Semua kelas"
                  className="md:w-56"
                  value={kelasId}
                  onValueChange={setKelasId}
                />
              )}
              <DebouncedSearchInput
                aria-label="Cari calon anggota"
                placeholder="Cari nama / nomor..."
                value={search}
                onChange={setSearch}
              />
            </>
          }
        />
      </div>
      <ModalFooter>
        {save.error && (
          <AppAlert variant="destructive" className="basis-full!">
            {errorText(save.error, 'Gagal menambahkan anggota.')}
          </AppAlert>
        )}
        <AppButton variant="outline" disabled={save.isPending} onClick={() => guard(onClose)}>
          Batal
        </AppButton>
        <AppButton
          disabled={!ticked.length}
          isLoading={save.isPending}
          onClick={() =>
            save.mutate({ personType: isStudent ? 'siswa' : 'guru', personIds: ticked }, { onSuccess: done })
          }
        >
          Daftarkan {ticked.length} Anggota
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
