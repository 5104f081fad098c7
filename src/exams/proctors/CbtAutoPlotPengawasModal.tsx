/*
 * Gathers the settings for one automatic plotting run in a dialog and hands them to the caller.
 * The sizes of the given pools decide which source of people is preselected and which sources are
 * offered. Each control replaces one field of a single options object, and that object reaches
 * onConfirm when the run button is pressed. Nothing is stored from here, so cancelling just drops
 * the choices.
 */
import { useState } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { LabelledSelect } from '@/ui/controls/LabelledSelect'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

import type { AutoPlotOptions, poolsOf } from './autoPlot'

type Props = {
  /**
   * Indexed by the same strings as candidateScope, so a new entry in scopes needs a pool under
   * that key.
   */
  pools: ReturnType<typeof poolsOf>
  /** Says how many sessions are not touched. */
  leftAlone: string
  onClose: () => void
  onConfirm: (options: AutoPlotOptions) => void
  /**
   * Left out, the button for editing candidates is not drawn.
   */
  onOpenKandidatModal?: () => void
}

const patterns = [
  ['STAY_ROOM', '1 Ruang Seharian'],
  ['MAX_N_SESSION_PER_ROOM', 'Maks 2 Sesi / Ruang'],
  ['ROLLING_SESSION', 'Rotasi Tiap Sesi'],
] as const
const scopes = [
  ['WHITELIST_ONLY', '🎯 Seluruh Kandidat Terpilih'],
  ['WHITELIST_PENDIDIK', '🎓 Hanya Guru Pendidik dari Kandidat'],
  ['WHITELIST_TU', '🏢 Hanya Staf TU dari Kandidat'],
  ['ALL_PENDIDIK', '🎓 Semua Guru Pendidik Sekolah'],
  ['ALL_STAFF', '👥 Seluruh Pegawai Pendidik & TU'],
] as const
const targets = [
  { value: true, label: 'Sesi yang Belum Terplot Saja' },
  { value: false, label: 'Kocok Ulang Seluruh Sesi' },
]

export function CbtAutoPlotPengawasModal({ pools, leftAlone, onClose, onConfirm, onOpenKandidatModal }: Props) {
  const count = pools.WHITELIST_ONLY.length
  // The starting scope is worked out on mount alone: with 0 candidates it is ALL_PENDIDIK, with 1
  // or more WHITELIST_ONLY. Pools that change while the dialog stays mounted do not move it. The
  // two max fields have no control here and go to onConfirm as 2 and 0.
  const [options, setOptions] = useState<AutoPlotOptions>({
    roomStrategy: 'STAY_ROOM',
    candidateScope: count ? 'WHITELIST_ONLY' : 'ALL_PENDIDIK',
    onlyUnassigned: true,
    maxSessionsPerRoom: 2,
    maxSessionsPerDay: 0,
  })
  // A whitelist scope with nobody in it is dropped, while the two ALL scopes stay even at zero.
  // With 5 candidates who are all teachers, the first two entries end in (5) and the TU entry is
  // missing.
  const offered = scopes
    .filter(([scope]) => scope.startsWith('ALL') || pools[scope].length)
    .map(([value, label]) => ({ value, label: `${label} (${pools[value].length})` }))
  return (
    <Modal title="Ploting Otomatis Pengawas" size="xl" onClose={onClose}>
      <div className="grid gap-4 text-sm">
        <div
          className={`flex items-center justify-between gap-3 rounded-lg p-3 ${count ? 'bg-sunken' : 'bg-warning-soft text-warning-ink'}`}
        >
          <p>
            <b className="block">
              {count ? `Tabel Kandidat: ${count} Pegawai Terpilih` : 'Belum Ada Kandidat Pengawas yang Ditetapkan'}
            </b>
            {count
              ? `${pools.WHITELIST_PENDIDIK.length} Guru Pendidik • ${pools.WHITELIST_TU.length} Staf TU`
              : 'Sebaiknya tentukan kandidat terlebih dahulu agar TU/guru non-pengawas tidak ikut terplot.'}
          </p>
          {onOpenKandidatModal && (
            <AppButton variant="outline" size="sm" onClick={onOpenKandidatModal}>
              {count ? 'Ubah Kandidat' : 'Atur Kandidat'}
            </AppButton>
          )}
        </div>
        <fieldset className="flex flex-wrap gap-2">
          <legend className="mb-1 font-medium">Pola Alokasi Ruang</legend>
          {patterns.map(([roomStrategy, label]) => (
            <AppButton
              key={roomStrategy}
              variant={options.roomStrategy === roomStrategy ? 'default' : 'outline'}
              aria-pressed={options.roomStrategy === roomStrategy}
              onClick={() => setOptions({ ...options, roomStrategy })}
            >
              {label}
            </AppButton>
          ))}
        </fieldset>
        <LabelledSelect
          label="Kandidat Pengawas yang Digunakan"
          options={offered}
          value={options.candidateScope}
          onChange={(candidateScope) => setOptions({ ...options, candidateScope })}
        />
        <LabelledSelect
          label="Target Ploting Sesi"
          options={targets}
          value={options.onlyUnassigned}
          onChange={(onlyUnassigned) => setOptions({ ...options, onlyUnassigned })}
        />
        {leftAlone && <p className="text-muted">{leftAlone}</p>}
      </div>
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Batal
        </AppButton>
        <AppButton
          onClick={() => {
            // The dialog closes whatever onConfirm makes of the options, so the caller has to
            // report a run that assigned nobody.
            onConfirm(options)
            onClose()
          }}
        >
          Jalankan Ploting
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
