/*
 * Lets the user pick a row format for the monitoring sheet and hands the choice to the caller. The
 * chosen pattern is the dialog's one piece of state; the row count and the flag for empty rows are
 * derived from it, so they can't disagree with it. Confirming calls `onConfirmPrint` and does not
 * close the dialog itself: that is left to the caller.
 */
import clsx from 'clsx'
import { Printer } from 'lucide-react'
import { useState } from 'react'

import type { Penempatan } from '@/internship/assessment/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'

import { countPlacementMonths, type MonitoringPrintConfig } from './printRows'

/**
 * `selectedPkl` must have its `kunjungan_json` list, since its length is read without a check.
 */
type Props = { selectedPkl: Penempatan; onConfirmPrint: (config: MonitoringPrintConfig) => void; onClose: () => void }

/** Asks which rows the monitoring sheet gets. */
export default function HubinPklPrintMonitoringModal({ selectedPkl, onConfirmPrint, onClose }: Props) {
  const [chosen, choose] = useState<MonitoringPrintConfig['pattern']>('standard_3')
  // The same number stands in the label of the monthly format and becomes its row count, so what
  // is offered is what is passed on.
  const months = countPlacementMonths(selectedPkl)
  const recorded = selectedPkl.kunjungan_json.length
  // `as const` keeps the patterns as literal types, without which `choose(pattern)` would not
  // accept them.
  const formats = [
    ['standard_3', 'Standar 3 Kunjungan', 'Orientasi (Kunjungan 1), Progres (Kunjungan 2), Penarikan (Kunjungan 3)'],
    ['single', '1x Kunjungan (Tunggal)', 'Format 1 baris untuk kunjungan ringkas atau tempat PKL luar kota'],
    ['monthly', `Kunjungan Bulanan (${months} Bulan)`, `1 baris per bulan (Bulan ke-1 s/d Bulan ke-${months})`],
    [
      'recorded_only',
      `Hanya Riwayat yang Sudah Diisi (${recorded} Baris)`,
      'Cetak riwayat yang ada tanpa menambah baris kosong',
    ],
  ] as const
  // A monthly sheet for 6 months gets 6 and a single visit 1. The choice `recorded_only` also
  // yields 3 here, but is passed on with `includeEmptyRows` false.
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
          <span className="uppercase">{selectedPkl.Siswa?.nama_siswa}</span> <Badge>{recorded} Kunjungan Terisi</Badge>
        </p>
        <p className="text-sm text-muted">{selectedPkl.Mitra?.nama || 'Mitra IDUKA'}</p>
      </div>
      <fieldset className="grid gap-2">
        <legend className="mb-1 text-sm font-medium">Pilih Format Siklus Kunjungan:</legend>
        {formats.map(([pattern, title, text]) => (
          <label
            key={pattern}
            className={clsx(
              'grid cursor-pointer grid-cols-[auto_1fr] items-center gap-x-2 rounded-md border p-2.5 font-semibold',
              pattern === chosen && 'border-pick bg-pick-soft',
            )}
          >
            <input
              type="radio"
              name="pattern"
              className="row-span-2 size-4 accent-pick"
              checked={pattern === chosen}
              onChange={() => choose(pattern)}
            />
            {title}
            <span className="text-sm font-normal text-muted">{text}</span>
          </label>
        ))}
      </fieldset>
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
