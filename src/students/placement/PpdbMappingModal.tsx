/*
 * Asks for the target class of the students already selected and lists them once more before they
 * are placed. Only the chosen class is kept here; the placing itself, its progress and the closing
 * belong to the parent. While the parent is busy, the choice and the ways out are blocked, so the
 * dialog stays until the request has ended.
 */
import { useState } from 'react'

import type { Kelas } from '@/academic/classes/rules'
import type { Siswa } from '@/students/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'

import { numberOf } from './rules'

type Props = {
  students: Siswa[]
  classes: Kelas[]
  /**
   * An empty string means that no class is chosen yet, and the confirm button stays disabled until
   * one is.
   */
  initialKelasId: string
  isBusy: boolean
  /**
   * Gets the class only, since the parent already knows the students. The dialog does not close
   * itself afterwards.
   */
  onPlace: (kelasId: string) => void
  onClose: () => void
}

export default function PpdbMappingModal({ students, classes, initialKelasId, isBusy, onPlace, onClose }: Props) {
  // The prop is read on mounting only; if it changes while the dialog stays mounted, the choice
  // does not follow.
  const [kelasId, setKelas] = useState(initialKelasId)
  return (
    <Modal size="md" title="Pilih Kelas Tujuan" disableClose={isBusy} onClose={onClose}>
      <div className="grid gap-3">
        <AppAlert variant="info">
          <AppAlertTitle>Informasi Pemetaan</AppAlertTitle>
          Sebanyak <b>{students.length} siswa</b> yang terpilih akan dipindahkan statusnya menjadi <b>AKTIF</b>,
          dikaitkan ke kelas tujuan, dan didaftarkan ke semester/tahun pelajaran aktif secara otomatis.
        </AppAlert>
        <FieldFrame label="Pilih Kelas Tujuan" htmlFor="target-class">
          <Select
            id="target-class"
            placeholder="-- Pilih Kelas Target --"
            disabled={isBusy}
            options={classes.map(({ id, nama_kelas }) => ({ value: id, label: nama_kelas }))}
            value={kelasId}
            onChange={setKelas}
          />
        </FieldFrame>
        <h3 className="font-semibold">Daftar Siswa yang Akan Dipetakan ({students.length})</h3>
        <ul className="max-h-48 divide-y overflow-y-auto">
          {students.map((siswa) => (
            <li key={siswa.id} className="flex justify-between gap-2 py-1">
              {siswa.nama_siswa} <span className="text-muted">{numberOf(siswa)}</span>
            </li>
          ))}
        </ul>
      </div>
      <ModalFooter>
        <AppButton variant="outline" disabled={isBusy} onClick={onClose}>
          Batal
        </AppButton>
        <AppButton isLoading={isBusy} disabled={!kelasId} onClick={() => onPlace(kelasId)}>
          {isBusy ? 'Memproses...' : 'Proses Pemetaan'}
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
