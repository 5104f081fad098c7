/*
 * Lets the user choose how the books begin and on which cut-off date. The choice is held by the
 * wizard: a pressed mode or a new date goes up through `onChange` and comes back as `start`.
 * Saving sends `start` as it stands, and the wizard moves on after success.
 */
import clsx from 'clsx'

import { getTenantToday } from '@/core/time'
import { AppButton } from '@/ui/controls/AppButton'
import { Chip } from '@/ui/controls/Chip'
import { DatePicker } from '@/ui/controls/DatePicker'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'

import { isMonthEnd, proposedCutoff, type CoopSetupMode } from './rules'
import { useSetMode } from './writes'

/**
 * `cutoffDate` is a `YYYY-MM-DD` string. It may be empty, and saving is then disabled.
 */
export type Start = { mode: CoopSetupMode; cutoffDate: string }

/**
 * Mode, title and explanation, in the order of the buttons.
 */
const modes: [CoopSetupMode, string, string][] = [
  ['NEW_COOP', 'Koperasi Baru', 'Belum punya pembukuan. Saldo awal boleh dikosongkan.'],
  [
    'MIGRATION_START_YEAR',
    'Migrasi Awal Tahun',
    'Pembukuan lama dipindahkan pada awal tahun buku. Saldo awal wajib diisi.',
  ],
  [
    'MIGRATION_MID_YEAR',
    'Migrasi Tengah Tahun',
    'Pembukuan lama dipindahkan pada akhir suatu bulan. Saldo awal wajib diisi.',
  ],
]

type Props = { start: Start; onChange: (start: Start) => void; onDone: () => void }

/**
 * Picking a mode also replaces the date with the one proposed for it, so a date set by hand is
 * lost even when the same mode is pressed again. The warning about the end of the month doesn't
 * block saving.
 */
export function ModeStep({ start, onChange, onDone }: Props) {
  const save = useSetMode()
  const today = getTenantToday()
  const isMidYear = start.mode === 'MIGRATION_MID_YEAR'
  const setDate = (cutoffDate: string) => onChange({ ...start, cutoffDate })
  // Offered in the mid-year mode. The year is cut from today's date: '2025-03-10' gives
  // '2025-06-30', which may still lie ahead. A chip is lit when the date equals its day, so the
  // same date picked by hand lights it too.
  const presets = {
    'Akhir bulan lalu': proposedCutoff('MIGRATION_MID_YEAR', today),
    '30 Juni': `${today.slice(0, 4)}-06-30`,
  }
  return (
    <>
      <div role="group" aria-label="Cara memulai" className="grid gap-3 md:grid-cols-3">
        {modes.map(([mode, title, text]) => (
          <button
            key={mode}
            type="button"
            aria-pressed={mode === start.mode}
            className={clsx(
              'grid content-start gap-1 rounded-lg border p-3 text-left',
              mode === start.mode ? 'border-pick bg-pick-soft' : 'hover:bg-hover',
            )}
            onClick={() => onChange({ mode, cutoffDate: proposedCutoff(mode, today) })}
          >
            <b className="font-semibold">{title}</b>
            <span className="text-sm text-muted">{text}</span>
          </button>
        ))}
      </div>
      <div className="mt-4 grid max-w-md gap-2">
        <FieldFrame
          label="Tanggal Cut-off"
          htmlFor="cutoff-date"
          required
          hint="Saldo awal dibukukan pada tanggal ini."
        >
          <DatePicker id="cutoff-date" value={start.cutoffDate} onChange={setDate} />
        </FieldFrame>
        {isMidYear && (
          <div className="flex gap-2">
            {Object.entries(presets).map(([label, day]) => (
              <Chip key={label} isOn={start.cutoffDate === day} onClick={() => setDate(day)}>
                {label}
              </Chip>
            ))}
          </div>
        )}
        {isMidYear && !isMonthEnd(start.cutoffDate) && (
          <AppAlert variant="warning" size="sm">
            Tanggal ini bukan akhir bulan. Saldo lebih mudah dicocokkan dengan laporan bulanan terakhir.
          </AppAlert>
        )}
      </div>
      <ModalFooter>
        <AppButton
          isLoading={save.isPending}
          disabled={!start.cutoffDate}
          onClick={() => save.mutate(start, { onSuccess: onDone })}
        >
          Simpan & Lanjutkan
        </AppButton>
      </ModalFooter>
    </>
  )
}
