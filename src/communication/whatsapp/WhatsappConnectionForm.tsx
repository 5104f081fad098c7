/*
 * Lets an administrator switch the message service on or off, choose between a local gateway and
 * an external provider, and fill in what that choice needs. It keeps no state: values and errors
 * come in as props, and each change goes out through onConfigChange as a partial config. The
 * provider name alone decides which half is shown. The local half works on the live link and its
 * connect and disconnect calls, the external half on the config fields.
 */
import { CircleCheck, Globe, LoaderCircle, PlugZap, QrCode, type LucideIcon } from 'lucide-react'

import { SectionCard } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Switch } from '@/ui/controls/Switch'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'

import type { FieldErrors } from './configRules'
import PairingCode from './PairingCode'
import { DEFAULT_WHATSAPP_PROVIDER, LOCAL_PROVIDER, type WhatsappConfig } from './rules'
import type { LocalGateway } from './WhatsappSettingsView'

/**
 * A change carries just the fields that differ, so the owner has to merge it into the config;
 * taking it as the whole would lose the rest.
 */
type Form = { config: WhatsappConfig; errors: FieldErrors; onConfigChange: (change: Partial<WhatsappConfig>) => void }

/**
 * local is split off because only the local panel needs it; the remaining props go on unchanged to
 * the external fields.
 */
export default function WhatsappConnectionForm({ local, ...form }: Form & { local: LocalGateway }) {
  const { config, onConfigChange } = form
  // There is no separate field for the type. Any provider name other than the local one counts as
  // external, so a name typed by hand keeps the external fields open. Choosing a type writes that
  // type's provider name into the config.
  const isLocal = config.provider_name === LOCAL_PROVIDER
  return (
    <SectionCard title="Kredensial & Tipe Gateway" icon={PlugZap} fullWidth>
      <div className="flex items-center justify-between gap-4">
        <div>
          <label htmlFor="is_active" className="text-base font-semibold">
            Status Layanan
          </label>
          <p className="text-sm text-muted">Aktifkan atau nonaktifkan pengiriman pesan secara global.</p>
        </div>
        <Switch
          id="is_active"
          checked={config.is_active}
          onCheckedChange={(is_active) => onConfigChange({ is_active })}
        />
      </div>
      <fieldset className="grid gap-2 sm:grid-cols-2">
        <legend className="mb-1 text-sm font-medium">Tipe Gateway</legend>
        <GatewayType
          id="gateway-type-local"
          icon={QrCode}
          title="Local Gateway (Scan QR)"
          text="Tautkan nomor WhatsApp sendiri dengan scan QR code."
          isChosen={isLocal}
          onClick={() => onConfigChange({ provider_name: LOCAL_PROVIDER })}
        />
        <GatewayType
          id="gateway-type-external"
          icon={Globe}
          title="External API (BYOG)"
          text="Gunakan provider pihak ketiga seperti Fonnte atau WoWA."
          isChosen={!isLocal}
          onClick={() => onConfigChange({ provider_name: DEFAULT_WHATSAPP_PROVIDER })}
        />
      </fieldset>
      <div className="border-t pt-4">
        {isLocal ? <LocalGatewayPanel {...local} /> : <ExternalGatewayFields {...form} />}
      </div>
    </SectionCard>
  )
}

type TypeProps = { id: string; icon: LucideIcon; title: string; text: string; isChosen: boolean; onClick: () => void }

/**
 * isChosen is taken out of the rest, as it is no attribute of a button; id and onClick pass
 * through. The aria-pressed it sets also drives the chosen look, so state and colour cannot drift
 * apart. type="button" keeps a press from submitting a form around it.
 */
const GatewayType = ({ icon: Icon, title, text, isChosen, ...button }: TypeProps) => (
  <button
    type="button"
    {...button}
    aria-pressed={isChosen}
    className="grid grid-cols-[auto_1fr] content-start gap-x-3 rounded-md border p-3 text-left hover:bg-hover aria-pressed:border-pick aria-pressed:bg-pick-soft"
  >
    <Icon className="row-span-2 mt-0.5 size-5 text-muted" aria-hidden />
    <span className="text-base font-semibold">{title}</span>
    <span className="text-sm text-muted">{text}</span>
  </button>
)

function LocalGatewayPanel({ link, isBusy, onConnect, onDisconnect }: LocalGateway) {
  // Covers both waiting and failing before the first status. Once there is one, the panel stays on
  // it.
  if (!link.data) return <Reading query={link} name="Status gateway" />
  const { status, phoneNumber, qr } = link.data
  // Defined by what it is not, so an unfamiliar status still offers the connect button. Both other
  // states use onDisconnect: when connected it unlinks the number, while connecting it calls the
  // linking off. The pairing code is drawn only while connecting, and a null qr then shows its
  // loading text.
  const isUnlinked = status !== 'connected' && status !== 'connecting'
  return (
    <div className="grid gap-4">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <p role="status" className="flex flex-wrap items-center gap-2 text-base">
          <GatewayStatusBadge status={status} />
          {status === 'connected' && <span>Nomor tertaut: {phoneNumber ?? '-'}</span>}
          {isUnlinked && <span className="text-muted">Belum ada nomor yang tertaut.</span>}
        </p>
        <AppButton
          variant={status === 'connected' ? 'toolbarDanger' : 'outline'}
          size="default"
          isLoading={isBusy}
          onClick={isUnlinked ? onConnect : onDisconnect}
        >
          {isUnlinked ? 'Hubungkan WhatsApp' : status === 'connected' ? 'Putuskan Koneksi' : 'Batalkan Penautan'}
        </AppButton>
      </div>
      {status === 'connecting' && <PairingCode code={qr} />}
    </div>
  )
}

function GatewayStatusBadge({ status }: { status: string }) {
  if (status === 'connected') {
    return (
      <Badge variant="success">
        <CircleCheck aria-hidden /> Connected
      </Badge>
    )
  }
  // Any status but the two known ones reads as Disconnected, in step with isUnlinked in the panel
  // above.
  if (status !== 'connecting') return <Badge variant="outline">Disconnected</Badge>
  return (
    <Badge variant="warning" className="animate-pulse">
      <LoaderCircle className="animate-spin" aria-hidden /> Connecting
    </Badge>
  )
}

/**
 * Each id serves as the key into config and errors, as the input's id and as the target of its
 * label. as const keeps the ids literal, without which config[input.id] would not type-check.
 */
const providerFields = [
  { id: 'provider_name', label: 'Provider Name', placeholder: 'Nama Provider Gateway' },
  { id: 'sender_number', label: 'Sender Number', placeholder: 'Nomor Pengirim', inputMode: 'numeric' },
  { id: 'api_url', label: 'Gateway API URL', placeholder: 'API URL Gateway', inputMode: 'url' },
  {
    id: 'api_token',
    label: 'API Token / Key',
    placeholder: 'Masukkan API Key dari provider Anda',
    type: 'password',
    // Or the browser fills in the administrator's own password, which would then go to the provider.
    autoComplete: 'new-password',
  },
] as const

/**
 * The spread comes after autoComplete="off" so that the token's own value wins over it. A provider
 * name is put in capitals as it is typed, so "abc" reaches the config as "ABC"; the other fields
 * go through as entered.
 */
const ExternalGatewayFields = ({ config, errors, onConfigChange }: Form) => (
  <div className="grid gap-x-4 gap-y-3.5 sm:grid-cols-2">
    {providerFields.map(({ label, ...input }) => (
      <FieldFrame key={input.id} label={label} htmlFor={input.id} error={errors[input.id]}>
        <AppInput
          autoComplete="off"
          {...input}
          value={config[input.id]}
          onChange={({ target: { value } }) =>
            onConfigChange({ [input.id]: input.id === 'provider_name' ? value.toUpperCase() : value })
          }
        />
      </FieldFrame>
    ))}
  </div>
)
