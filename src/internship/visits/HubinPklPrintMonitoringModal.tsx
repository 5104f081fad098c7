/*
 * Lets the user pick one of four row layouts for the monitoring sheet of a placement and hands the
 * choice on as a print config. The number of months and of recorded visits is worked out from the
 * placement, and appears in the choices. Nothing is printed or stored here: `onConfirmPrint` gets
 * the pattern, a row count and whether empty rows are wanted.
 */
import { Printer } from 'lucide-react'
import { useState } from 'react'

import type { Penempatan } from '@/internship/placements/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { ChoiceCards } from '@/ui/controls/ChoiceCards'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'

import { countPlacementMonths, type MonitoringPrintConfig } from './printRows'

/**
 * Confirming doesn't call `onClose`, so the caller has to close or replace the dialog itself.
 */
type Props = { selectedPkl: Penempatan; onConfirmPrint: (config: MonitoringPrintConfig) => void; onClose: () => void }

/** Asks which rows the monitoring sheet gets. */
export default function HubinPklPrintMonitoringModal({ selectedPkl, onConfirmPrint, onClose }: Props) {
  const [chosen, choose] = useState<MonitoringPrintConfig['pattern']>('standard_3')
  // The same number labels the monthly choice and becomes its `customCount`, so the label and the
  // config agree.
  const months = countPlacementMonths(selectedPkl)
  const recorded = selectedPkl.kunjungan_json.length
  // `as const` keeps each `value` a literal type; as plain strings they wouldn't fit `pattern` in
  // the config.
  const formats = [
    {
      value: 'standard_3',
      title: 'Standar 3 Kunjungan',
      text: 'Orientasi (Kunjungan 1), Progres (Kunjungan 2), Penarikan (Kunjungan 3)',
    },
    {
      value: 'single',
      title: '1x Kunjungan (Tunggal)',
      text: 'Format 1 baris untuk kunjungan ringkas atau tempat PKL luar kota',
    },
    {
      value: 'monthly',
      title: `Kunjungan Bulanan (${months} Bulan)`,
      text: `1 baris per bulan (Bulan ke-1 s/d Bulan ke-${months})`,
    },
    {
      value: 'recorded_only',
      title: `Hanya Riwayat yang Sudah Diisi (${recorded} Baris)`,
      text: 'Cetak riwayat yang ada tanpa menambah baris kosong',
    },
  ] as const
  // A placement of 6 months gives 6 for 'monthly'; 'single' gives 1. Both other patterns give 3,
  // also 'recorded_only', which differs by sending `includeEmptyRows` as false.
  const customCount = chosen === 'monthly' ? months : chosen === 'single' ? 1 : 3
  return (
    <Modal
      title={
        <span className="flex items-center gap-2">
          <Printer aria-hidden className="size-4" /> Cetak Lembar Monitoring
        </span>
      }
      onClose={onClose}
    >
      <div className="mb-3 rounded-md bg-sunken p-3">
        <p className="flex flex-wrap items-center justify-between gap-x-2 font-semibold">
          <span>{selectedPkl.Siswa?.nama_siswa}</span> <Badge>{recorded} Kunjungan Terisi</Badge>
        </p>
        <p className="text-sm text-muted">{selectedPkl.Mitra?.nama || 'Mitra IDUKA'}</p>
      </div>
      <ChoiceCards
        legend="Pilih Format Siklus Kunjungan:"
        name="pattern"
        choices={formats}
        value={chosen}
        onChange={choose}
      />
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Batal
        </AppButton>
        <AppButton
          onClick={() => onConfirmPrint({ pattern: chosen, customCount, includeEmptyRows: chosen !== 'recorded_only' })}
        >
          Cetak Lembar Monitoring
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
