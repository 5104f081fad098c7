import { useQuery } from '@tanstack/react-query'
import { Pencil, Trash2 } from 'lucide-react'
import { useState } from 'react'

import { mentions } from '@/core/search'
import { getTenantToday } from '@/core/time'
import { currentPerStudent, type RekapPkl } from '@/internship/placements/rules'
import { hubinQueries } from '@/internship/queries'
import { GuruSelect } from '@/pickers/selects'
import { useGuruOptions } from '@/teachers/queries'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { toggled } from '@/ui/controls/Chip'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Table } from '@/ui/data/Table'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { Card } from '@/ui/frame/Page'

import type { ProgrammeScope } from './rules'
import { usePlotExaminer } from './writes'

const rowOf = ({ id, siswa_pkl_id, Siswa, SiswaAkademik, Mitra, Pembimbing, nilai_json, ...flat }: RekapPkl) => ({
  id: id ?? siswa_pkl_id ?? '',
  nama: Siswa?.nama_siswa || flat.siswa_nama || '-',
  kelas: Siswa?.Kelas?.nama_kelas || SiswaAkademik?.kelas?.nama_kelas || '-',
  place: `NIS: ${Siswa?.nis || flat.nis || '-'} • ${Mitra?.nama || flat.mitra_nama || '-'}`,
  pembimbing: Pembimbing?.nama_guru,
  pengujiId: nilai_json?.penguji_id ?? '',
  penguji: nilai_json?.penguji_nama ?? '',
})

type Row = ReturnType<typeof rowOf>
type Editing = { ids: string[]; row?: Row }

/** Who examines which intern at the defence. */
export default function KaprogPlotingPengujiList({ jurusanId, tahunPelajaranId }: ProgrammeScope) {
  const placements = useQuery({
    ...hubinQueries.rekap({ jurusan_id: jurusanId, tahun_pelajaran_id: tahunPelajaranId }),
    select: (all) => currentPerStudent(all, getTenantToday()).map(rowOf),
  })
  const [confirm, plot] = [useConfirm(), usePlotExaminer()]
  const [search, setSearch] = useState('')
  const [ticked, tick] = useState<string[]>([])
  const [editing, edit] = useState<Editing>()

  async function remove({ id, nama }: Row) {
    const message = `Batalkan ploting penguji untuk siswa ${nama}? Siswa akan berstatus belum diploting.`
    if (
      await confirm({ title: 'Hapus Ploting Penguji?', message, confirmText: 'Ya, Hapus Ploting', style: 'danger' })
    ) {
      plot.mutate({ ids: [id], penguji_id: null, penguji_nama: null })
    }
  }

  const examinerOf = ({ penguji }: Row) =>
    penguji ? (
      <Badge variant="info" title={penguji} className="max-w-48">
        <span className="truncate">{penguji}</span>
      </Badge>
    ) : (
      <Badge variant="warning">Belum Diploting</Badge>
    )
  const about = (row: Row) => (
    <>
      {row.nama} <Badge>{row.kelas}</Badge>
      <p className="truncate text-xs font-normal text-muted">{row.place}</p>
    </>
  )

  return (
    <Card>
      <Table
        data={placements}
        name="Siswa PKL"
        emptyMessage="Belum ada siswa PKL yang sesuai di jurusan ini."
        matches={(row) => mentions(search, row.nama, row.kelas, row.place, row.penguji)}
        selectedRowKeys={ticked}
        onSelectedRowKeysChange={tick}
        onRowClick={({ id }) => tick(toggled(ticked, id))}
        toolbarLeft={
          <DebouncedSearchInput
            aria-label="Cari siswa PKL"
            placeholder="Cari siswa, kelas, mitra..."
            value={search}
            onChange={setSearch}
          />
        }
        bulkActions={
          <AppButton variant="toolbarPrimary" onClick={() => edit({ ids: ticked })}>
            Ploting Penguji
          </AppButton>
        }
        columns={[
          { key: 'nama', label: 'Siswa', sortable: true, render: (_, row) => about(row) },
          { key: 'pembimbing', label: 'Pembimbing', sortable: true },
          { key: 'penguji', label: 'Penguji Sidang', sortable: true, render: (_, row) => examinerOf(row) },
        ]}
        card={(row) => (
          <>
            {about(row)}
            {examinerOf(row)}
          </>
        )}
        actions={(row) =>
          row.penguji && (
            <>
              <IconButton
                icon={Pencil}
                label={`Ganti Penguji untuk ${row.nama}`}
                title="Ganti Penguji Sidang (Edit Ploting)"
                onClick={() => edit({ ids: [row.id], row })}
              />
              <IconButton
                icon={Trash2}
                label={`Hapus Ploting untuk ${row.nama}`}
                title="Batalkan / Hapus Ploting Penguji"
                disabled={plot.isPending}
                onClick={() => void remove(row)}
              />
            </>
          )
        }
      />
      {editing && (
        <ExaminerEditor
          {...editing}
          onClose={() => edit(undefined)}
          onSaved={() => {
            tick(ticked.filter((id) => !editing.ids.includes(id)))
            edit(undefined)
          }}
        />
      )}
    </Card>
  )
}

function ExaminerEditor({ ids, row, onClose, onSaved }: Editing & Record<'onClose' | 'onSaved', () => void>) {
  const { rawList: teachers } = useGuruOptions()
  const plot = usePlotExaminer()
  const [examiner, setExaminer] = useState({ id: row?.pengujiId ?? '', name: row?.penguji ?? '' })
  const name = examiner.name.trim()
  return (
    <Modal title="Ploting Penguji Sidang" description={row?.nama ?? `${ids.length} siswa terpilih`} onClose={onClose}>
      <div className="grid grid-cols-1 gap-3">
        <FieldFrame label="Guru Penguji">
          <GuruSelect
            value={examiner.id}
            onChange={(id) => setExaminer({ id, name: teachers.find((guru) => guru.id === id)?.nama_guru ?? '' })}
          />
        </FieldFrame>
        <AppInput
          label="Atau nama penguji dari luar"
          value={examiner.id ? '' : examiner.name}
          onChange={({ target }) => setExaminer({ id: '', name: target.value })}
        />
      </div>
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Batal
        </AppButton>
        <AppButton
          disabled={!name}
          isLoading={plot.isPending}
          onClick={() =>
            plot.mutate({ ids, penguji_id: examiner.id || null, penguji_nama: name }, { onSuccess: onSaved })
          }
        >
          Simpan Ploting
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
