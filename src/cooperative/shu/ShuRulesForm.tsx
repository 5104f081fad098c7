/*
 * Draws the form for the percent shares and the switches; it holds no state of its own. Values and
 * handlers come from `useShuRulesForm`, and each change hands back a whole config, from which the
 * hook picks out what differs. Without the manage right the fields are disabled and the save
 * button is left out.
 */
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Badge } from '@/ui/feedback/Badge'

import { SHU_SHARES, shuShares, type ShuSwitch } from './rules'
import type { useShuRulesForm } from './useShuRulesForm'

const switches: [ShuSwitch, string][] = [
  ['includeStorePurchases', 'Belanja di toko dihitung sebagai transaksi'],
  ['includeLoans', 'Jasa pinjaman dihitung sebagai transaksi'],
  ['includeSavingsDeposit', 'Setoran simpanan dihitung sebagai transaksi'],
  ['enableLiveEstimation', 'Anggota melihat estimasi SHU tahun berjalan'],
]

/**
 * Taken from the hook's return type, so its result can be spread into the form and the two cannot
 * drift apart unnoticed.
 */
type Props = ReturnType<typeof useShuRulesForm> & { canManageShu: boolean }

export const ShuRulesForm = ({
  config,
  setConfig,
  handleConfigSubmit,
  savingConfig,
  sumConfig,
  canManageShu,
}: Props) => (
  <form noValidate className="grid gap-4" onSubmit={handleConfigSubmit}>
    <div className="grid grid-cols-2 gap-3 md:grid-cols-3">
      {shuShares.map((share) => (
        <FieldFrame key={share} label={`${SHU_SHARES[share]} (%)`}>
          <AppInput
            inputMode="decimal"
            disabled={!canManageShu}
            value={config[share]}
            onChange={({ target }) => {
              // A decimal comma is taken as a point: `22,2` becomes `22.2`. Only the first comma
              // is replaced, so `1,2,3` fails the test below.
              const text = target.value.replace(',', '.')
              // Lets through an empty field, `12`, `12.` and `12.5`, but not `-5` or `.5`; refused
              // text leaves the field as it was. The share must stay text here, since as a number
              // `12.` would lose its point before the next digit is typed.
              if (/^(\d+\.?\d*)?$/.test(text)) setConfig({ ...config, [share]: text })
            }}
          />
        </FieldFrame>
      ))}
    </div>
    <div className="grid gap-3 md:grid-cols-2">
      {switches.map(([name, label]) => (
        <Checkbox
          key={name}
          label={label}
          disabled={!canManageShu}
          checked={config[name]}
          onChange={(isOn) => setConfig({ ...config, [name]: isOn })}
        />
      ))}
    </div>
    <div className="flex items-center justify-between gap-3 border-t pt-3">
      <Badge role="status" variant={sumConfig === 100 ? 'success' : 'danger'} className="text-sm">
        Total {sumConfig}% dari 100%
      </Badge>
      {canManageShu && (
        <AppButton type="submit" isLoading={savingConfig}>
          {savingConfig ? 'Menyimpan...' : 'Simpan Aturan'}
        </AppButton>
      )}
    </div>
  </form>
)
