import { useState, type ReactNode } from 'react'
import toast from 'react-hot-toast'

import { useKelasOptions } from '@/academic/classes/queries'
import { errorText } from '@/core/request'
import { getTenantToday } from '@/core/time'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { JENIS_MUTASI_OPTIONS } from './rules'
import { useChangeStatuses, useMoveStudents } from './writes'

export type BulkAction = 'PINDAH_KELAS' | 'MUTASI' | 'LULUS'

type Props = {
  activeModal?: BulkAction
  selectedSiswaIds: string[]
  /** Who of them has left already: a past year's list holds them, too. */
  former: string[]
  /** The class that the register is narrowed to. */
  currentKelasId?: string
  /** Hears for whom it did not work, once the list has been read again. */
  onSuccess: (failedIds: string[]) => void
  onClose: () => void
}

/** What is done to the ticked students at once. */
export default function BulkSiswaActionModals(props: Props) {
  if (props.activeModal === 'PINDAH_KELAS') return <ClassMove {...props} />
  return props.activeModal && <Leaving key={props.activeModal} {...props} />
}

function ClassMove({ selectedSiswaIds: ids, currentKelasId, onSuccess, onClose }: Props) {
  const { rawList, isLoading, isError, refetch } = useKelasOptions()
  const [kelas_id, setKelas] = useState('')
  const move = useMoveStudents()

  async function run() {
    const target = rawList.find(({ id }) => id === kelas_id)
    if (!target) return void toast.error('Pilih kelas tujuan terlebih dahulu.')
    const { done, failed } = await move.mutateAsync({ ids, kelas_id })
    if (failed.length) toast.error(`${failed.length} siswa gagal dipindahkan.`)
    if (!done.length) return
    toast.success(`${done.length} siswa berhasil dipindahkan ke kelas ${target.nama_kelas}.`)
    onSuccess(failed.map(({ item }) => item))
    onClose()
  }
  return (
    <BulkDialog
      title="Pindah Kelas Massal"
      count={ids.length}
      isRunning={move.isPending}
      problem={move.data?.failed[0]?.reason}
      onClose={onClose}
      button={
        <AppButton disabled={!kelas_id || !ids.length} isLoading={move.isPending} onClick={() => void run()}>
          Pindahkan Sekarang
        </AppButton>
      }
    >
      <FieldFrame label="Kelas Tujuan Baru">
        <SearchableSelect
          {...{ isLoading, isError, refetch }}
          placeholder="Pilih Kelas Tujuan..."
          searchPlaceholder="Cari Kelas..."
          emptyMessage="Tidak ditemukan."
          options={rawList
            .filter(({ id }) => id !== currentKelasId)
            .map(({ id, nama_kelas, tingkat }) => ({ value: id, label: `${nama_kelas} (Tingkat ${tingkat})` }))}
          value={kelas_id}
          onValueChange={setKelas}
        />
      </FieldFrame>
    </BulkDialog>
  )
}

/** An exit or a graduation: both set a status from a day on. */
function Leaving({ activeModal, selectedSiswaIds: ids, former, onSuccess, onClose }: Props) {
  const isExit = activeModal === 'MUTASI'
  const [kind, setKind] = useState('PINDAH')
  const [tanggal, setDate] = useState(() => getTenantToday())
  const [reason, setReason] = useState('')
  const change = useChangeStatuses()

  function finish() {
    onSuccess([])
    onClose()
  }
  function run() {
    const leaving = isExit
      ? { status: kind, keterangan: reason.trim() }
      : { status: 'LULUS', keterangan: 'Lulus Sekolah' }
    if (!tanggal) toast.error('Tanggal wajib diisi.')
    else if (!leaving.keterangan) toast.error('Alasan/keterangan mutasi wajib diisi.')
    else change.mutate({ ids, tanggal, ...leaving }, { onSuccess: finish })
  }
  const date = <AppInput type="date" value={tanggal} onChange={({ target }) => setDate(target.value)} />
  return (
    <BulkDialog
      title={isExit ? 'Proses Mutasi Siswa' : 'Proses Kelulusan Massal'}
      count={ids.length}
      isRunning={change.isPending}
      problem={change.error && errorText(change.error, 'Gagal memproses mutasi siswa.')}
      onClose={onClose}
      button={
        <AppButton
          variant={isExit ? 'danger' : 'primary'}
          disabled={isExit && !reason.trim()}
          isLoading={change.isPending}
          onClick={run}
        >
          {isExit ? 'Konfirmasi Mutasi' : 'Luluskan Sekarang'}
        </AppButton>
      }
    >
      {former.length > 0 && (
        <AppAlert variant="warning">
          {former.length} siswa sudah keluar atau lulus, dan statusnya ikut diganti: {former.slice(0, 5).join(', ')}
          {former.length > 5 && ', ...'}
        </AppAlert>
      )}
      {isExit ? (
        <>
          <FieldFrame label="Jenis Mutasi / Keluar">
            <Select options={JENIS_MUTASI_OPTIONS} value={kind} onChange={setKind} />
          </FieldFrame>
          <FieldFrame label="Tanggal Efektif">{date}</FieldFrame>
          <FieldFrame label="Alasan / Keterangan" required>
            <Textarea
              rows={3}
              placeholder="Berikan alasan detail mutasi atau nomor surat pindah..."
              value={reason}
              onChange={({ target }) => setReason(target.value)}
            />
          </FieldFrame>
        </>
      ) : (
        <>
          <FieldFrame label="Tanggal Kelulusan (Ijazah/SKL)">{date}</FieldFrame>
          <AppAlert variant="warning">
            Siswa yang diluluskan tidak dapat lagi melakukan absensi harian dan statusnya berubah menjadi LULUS.
          </AppAlert>
        </>
      )}
    </BulkDialog>
  )
}

type DialogProps = {
  title: string
  count: number
  isRunning: boolean
  /** Why the last try failed. */
  problem?: string | null
  button: ReactNode
  onClose: () => void
  children: ReactNode
}

const BulkDialog = ({ title, count, isRunning, problem, button, onClose, children }: DialogProps) => (
  <Modal title={title} description={`${count} Siswa Terpilih`} disableClose={isRunning} onClose={onClose}>
    <div className="grid gap-3.5">
      {children}
      {problem && <AppAlert variant="destructive">{problem}</AppAlert>}
    </div>
    <ModalFooter>
      <AppButton variant="outline" disabled={isRunning} onClick={onClose}>
        Batal
      </AppButton>
      {button}
    </ModalFooter>
  </Modal>
)
