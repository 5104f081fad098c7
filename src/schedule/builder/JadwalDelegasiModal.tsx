/*
 * Asks who will stand in for the teacher of a lesson block. The block's facts are listed above a
 * searchable picker, whose choice lives with the caller: the dialog gets the current id, reports
 * each change and then asks for the save. While saving, closing is disabled, so the block and the
 * choice stay in view until the outcome is known.
 */
import { formatPukul } from '@/core/dates'
import { AppButton } from '@/ui/controls/AppButton'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { SearchableSelect, type ChoicesRead } from '@/ui/select/SearchableSelect'

import { slotRange, teacherName, type DelegasiBlock } from './rules'

type Props = {
  onClose: () => void
  selectedJadwal: DelegasiBlock
  /**
   * Empty when there is no substitute, which selects the `nobody` entry.
   */
  targetPelaksanaId: string
  onTargetPelaksanaChange: (guruId: string) => void
  onSave: () => void
  isSaving: boolean
  guruOptions: { value: string; label: string }[]
  /**
   * Spread into the picker before its options and value, so the ones set here win.
   */
  staff?: ChoicesRead
}

/**
 * Its empty value makes "no substitute" an ordinary choice, so an existing one can be taken back
 * from the same picker.
 */
const nobody = { value: '', label: '-- Kosongkan (Sama dengan Guru SK) --' }

export function JadwalDelegasiModal({ onClose, selectedJadwal: block, isSaving, ...props }: Props) {
  const unit = block.UnitPengajaran
  const hours = slotRange(block.slot_start, block.slot_end, ' s/d ')
  // Each entry holds a label, a fact and an optional badge. The label is also the React key, so it
  // must not repeat. An empty fact shows as "-", while the line for the unit's teacher is left out
  // altogether when there is none.
  const facts = [
    ['Kelas:', block.Kelas?.nama_kelas],
    ['Mata Pelajaran:', block.Mapel?.nama_mapel, unit && `Unit: ${unit.nama_unit}`],
    ...(unit?.Guru ? [['Guru Unit:', unit.Guru.nama_guru]] : []),
    [
      'Jadwal:',
      `${block.hari}, Jam ke-${hours} (${formatPukul(block.jam_mulai, block.jam_selesai)})`,
      `${block.jp_count} JP`,
    ],
    ['Guru SK Resmi:', teacherName(block)],
  ]
  return (
    <Modal title="Tugaskan Pengajar Pelaksana" disableClose={isSaving} onClose={onClose}>
      <dl className="mb-4 grid grid-cols-[auto_1fr] gap-x-3 gap-y-1 rounded-md bg-sunken p-3 text-sm">
        {facts.map(([name, fact, tag]) => (
          <div key={name} className="contents">
            <dt className="text-muted">{name}</dt>
            <dd className="font-medium">
              {fact || '-'} {tag && <Badge variant="info">{tag}</Badge>}
            </dd>
          </div>
        ))}
      </dl>
      <FieldFrame
        label="Pilih Staf / Guru Pengganti Lapangan"
        hint="Pengajar yang dipilih akan dapat membuka sesi KBM, mengambil presensi siswa di kelas, dan jadwal otomatis masuk ke aplikasi mereka."
      >
        <SearchableSelect
          aria-label="Pilih Pengajar Pengganti"
          placeholder="Cari nama guru atau staf TU..."
          emptyMessage="Tidak ditemukan."
          {...props.staff}
          options={[nobody, ...props.guruOptions]}
          value={props.targetPelaksanaId}
          onValueChange={props.onTargetPelaksanaChange}
        />
      </FieldFrame>
      <ModalFooter>
        <AppButton variant="outline" disabled={isSaving} onClick={onClose}>
          Batal
        </AppButton>
        <AppButton isLoading={isSaving} onClick={props.onSave}>
          {isSaving ? 'Menyimpan...' : 'Simpan Delegasi'}
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
