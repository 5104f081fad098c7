/*
 * Shows which gateway is stored, warns when the draft names another, and sends a trial message to
 * a number. Number, errors and result come from `useTrial` in the settings screen, so the form
 * itself keeps nothing. The configuration passed in is the unsaved draft and serves only for the
 * comparison.
 */
import { Send } from 'lucide-react'

import { SectionCard } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'

import { DEFAULT_WHATSAPP_PROVIDER, LOCAL_PROVIDER, type WhatsappConfig } from './rules'
import type { Trial } from './WhatsappSettingsView'

type Props = Trial & { config: WhatsappConfig; dbProviderName?: string }

/** A test leaves through the gateway that is stored, not through the one being edited. */
export default function WhatsappTrialForm({ config, dbProviderName, testResult, errors, ...trial }: Props) {
  // Only an exact match counts as local. With nothing stored this is false, and the external label
  // falls back to the default provider's name.
  const isLocal = dbProviderName === LOCAL_PROVIDER
  // The warning compares provider names only, so an edited token or URL does not raise it. The
  // stored side falls back to the default provider: a school that has stored nothing is warned
  // only when its draft names a different one. The warning does not block the trial, which can
  // still be sent through the stored gateway.
  return (
    <SectionCard title="Uji Coba Pengiriman" icon={Send} fullWidth>
      <p className="text-base text-muted">
        Kirim pesan uji coba untuk memverifikasi fungsionalitas pengiriman WhatsApp.
      </p>
      <div className="flex flex-wrap items-center justify-between gap-2 rounded-md bg-sunken px-3 py-2">
        <div>
          <p className="text-sm text-muted">Gateway Aktif (Database)</p>
          <p className="text-base font-semibold">
            {isLocal
              ? 'Local Gateway (Scan QR)'
              : `External API (BYOG - ${dbProviderName || DEFAULT_WHATSAPP_PROVIDER})`}
          </p>
        </div>
        <Badge variant="info">{isLocal ? 'LOCAL GATEWAY' : 'EXTERNAL API'}</Badge>
      </div>
      {config.provider_name !== (dbProviderName || DEFAULT_WHATSAPP_PROVIDER) && (
        <AppAlert variant="warning">
          <AppAlertTitle>Perubahan Belum Disimpan!</AppAlertTitle>
          Anda telah mengubah opsi gateway di tab <b>Koneksi</b> menjadi{' '}
          <b>{config.provider_name === LOCAL_PROVIDER ? 'Local Gateway' : 'External API'}</b>. Silakan klik tombol{' '}
          <b>Simpan Konfigurasi WhatsApp</b> terlebih dahulu.
        </AppAlert>
      )}
      <form
        noValidate
        className="grid max-w-md gap-3"
        onSubmit={(event) => {
          // Without this the browser would submit the form itself and load a page, and the unsaved
          // draft would be lost. `noValidate` on the form leaves the checking to the schema, whose
          // message appears under the field.
          event.preventDefault()
          trial.onTest()
        }}
      >
        <AppInput
          label="Nomor WA Tujuan"
          placeholder="Nomor WA Tujuan"
          type="tel"
          value={trial.testNumber}
          error={errors.phone}
          onChange={({ target }) => trial.onTestNumberChange(target.value)}
        />
        <AppButton type="submit" variant="outline" className="sm:justify-self-start" isLoading={trial.testing}>
          Kirim Pesan Uji Coba
        </AppButton>
      </form>
      {testResult && (
        <AppAlert variant={testResult.success ? 'success' : 'destructive'}>
          <AppAlertTitle>{testResult.success ? 'Berhasil' : 'Gagal'}</AppAlertTitle>
          {testResult.message}
        </AppAlert>
      )}
    </SectionCard>
  )
}
