/*
 * Edits, tests and saves the settings of the two replica tiers, and can start a sync of all
 * archives. The stored configuration is read first and then feeds one draft that both tier cards
 * change through callbacks. Saving sends the draft of both tiers together, while a connection test
 * sends the current fields of one tier without storing them. The live status comes from a query of
 * its own and only adds badges and the line on the primary storage.
 */
import { useQuery } from '@tanstack/react-query'
import { Server } from 'lucide-react'
import toast from 'react-hot-toast'

import { readAnew } from '@/core/cache'
import { declinedText } from '@/core/request'
import { told, useLongWrite } from '@/platform/writes'
import { SectionCard } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { LabelledSwitch } from '@/ui/controls/LabelledSwitch'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'
import { useSharedEdits } from '@/ui/form/useSharedEdits'

import { superadminBackupsApi as api } from './api'
import { backupQueries } from './queries'
import {
  tierLabels,
  trimmedTier,
  type ReplicationConfig,
  type ReplicationStatus,
  type ReplicationTierConfig,
  type Tier,
} from './rules'

/**
 * Sets the order of the cards. Tier 1 has no card and appears only as a line of text below them.
 */
const tiers = ['tier2', 'tier3'] as const

/**
 * The editor is mounted only when a configuration is there, so its draft has a value from the
 * first render.
 */
export default function ReplicationSettingsPanel() {
  const stored = useQuery(backupQueries.replicationConfig())
  return stored.data ? <Tiers stored={stored.data} /> : <Reading query={stored} name="Konfigurasi replikasi" />
}

function Tiers({ stored }: { stored: ReplicationConfig }) {
  // May be undefined while loading or after a failure. The settings can be edited all the same,
  // and the cards just show no badge.
  const { data: status } = useQuery(backupQueries.replicationStatus())
  const save = useLongWrite(api.saveReplicationConfig, ['backup-replication'], {
    working: 'Menyimpan konfigurasi multi-tier...',
    done: told('Pengaturan replikasi multi-tier disimpan!'),
    failed: 'Gagal menyimpan konfigurasi',
  })
  // The request names only the tiers and carries no settings, so edits that are not yet saved are
  // not part of it.
  const sync = useLongWrite(() => api.syncReplication('all'), ['backup-replication'], {
    working: 'Memulai sinkronisasi seluruh arsip ke seluruh node aktif...',
    done: told('Sinkronisasi berhasil!'),
    failed: 'Sinkronisasi gagal',
  })
  // Keeps the edits of both tiers in one draft on top of the stored configuration. Where the
  // callback gets no current value, it falls back to the one from the props.
  const draft = useSharedEdits(stored, (now) => now ?? stored, {
    readAgain: () => readAnew(backupQueries.replicationConfig()),
    isPending: save.isPending,
  })
  // Sends trimmed values and reports them as stored only after the server has accepted them, so a
  // failed save doesn't pass for a stored one.
  const submit = () =>
    draft.save((config, onStored) => {
      // Two versions are needed: this one carries a newly typed secret to the server, the next one
      // blanks it to match what a later read returns. The blank must come after the spread, or the
      // typed secret would win.
      const sent = { tier2: trimmedTier(config.tier2), tier3: trimmedTier(config.tier3) }
      // Secrets are never read back.
      const saved = { tier2: { ...sent.tier2, secretAccessKey: '' }, tier3: { ...sent.tier3, secretAccessKey: '' } }
      save.mutate(sent, { onSuccess: () => onStored(saved) })
    })

  // The disabled fieldset locks every input of both cards during a save. A card reports only what
  // changed, so the change is merged into the current tier before it goes to the draft; otherwise
  // the tier's other fields would be lost. For tier 2 the status may also come from its replica
  // entry.
  return (
    <>
      <fieldset
        disabled={draft.isSaving}
        className="grid min-w-0 grid-cols-1 items-start gap-2 lg:grid-cols-2 lg:gap-3"
      >
        {tiers.map((tier) => (
          <TierCard
            // A test's result holds only for the settings as they were read.
            key={`${tier} ${JSON.stringify(stored[tier])}`}
            tier={tier}
            config={draft.value[tier]}
            state={status?.[tier] ?? (tier === 'tier2' ? status?.replica : undefined)}
            onChange={(change) => draft.change({ [tier]: { ...draft.value[tier], ...change } })}
          />
        ))}
      </fieldset>
      <div className="flex flex-wrap items-center justify-end gap-2 max-lg:px-gutter">
        <p className="mr-auto text-sm text-muted">
          {status && `Tier 1: MinIO Primer (${status.primary?.endpoint || 'Mesin 1'})`}
        </p>
        <AppButton variant="outline" isLoading={sync.isPending} onClick={() => sync.mutate()}>
          Sinkronkan Semua
        </AppButton>
        <AppButton isLoading={draft.isSaving} onClick={() => void submit()}>
          Simpan Replikasi
        </AppButton>
      </div>
    </>
  )
}

/**
 * The plain text inputs, each as a config key with its caption. The secret is left out because it
 * needs a password input and a hint that blank means unchanged.
 */
const fields = [
  ['name', 'Nama'],
  ['endpoint', 'Endpoint'],
  ['bucket', 'Bucket'],
  ['region', 'Region'],
  ['accessKeyId', 'Access Key ID'],
] as const

/**
 * The card keeps no copy of the settings: config comes from the draft and onChange hands back just
 * the changed fields. The state may be undefined when there is no status yet.
 */
type TierProps = {
  tier: Tier
  config: ReplicationTierConfig
  state: ReplicationStatus[Tier]
  onChange: (change: Partial<ReplicationTierConfig>) => void
}

/**
 * Shows and edits one tier, and can test its connection with the values on screen, saved or not.
 */
function TierCard({ tier, config, state, onChange }: TierProps) {
  const label = tierLabels[tier]
  // The switch and the display name say nothing about access, so they are taken off before the
  // test. Trimming here as on saving means that the test uses the same values a save would send.
  const { enabled: _, name: _name, ...access } = trimmedTier(config)
  const test = useLongWrite(() => api.testReplicationConnection({ tier, config: access }), [], {
    working: `Menguji koneksi ${label}...`,
    done: told(`Koneksi ${label} berhasil!`),
    failed: 'Uji koneksi gagal',
  })

  // Reports the first missing field only, the endpoint before the key id. An empty secret is let
  // through, since blank stands for an unchanged one.
  function startTest() {
    if (!access.endpoint) toast.error(`Masukkan URL endpoint target untuk ${label}`)
    else if (!access.accessKeyId) toast.error(`Masukkan Access Key ID untuk ${label}`)
    else test.mutate()
  }

  // The badge needs an enabled tier in the status, not in the draft, so flipping the switch
  // doesn't alter it. An enabled tier with any status other than ONLINE shows as offline, and a
  // missing key list counts as 0 archives.
  return (
    <SectionCard
      title={label}
      icon={Server}
      actions={
        state?.enabled &&
        (state.status === 'ONLINE' ? (
          <Badge variant="success">Online • {state.keys?.length ?? 0} arsip</Badge>
        ) : (
          <Badge variant="error">Offline</Badge>
        ))
      }
    >
      <LabelledSwitch
        label={`Aktifkan ${label}`}
        checked={config.enabled}
        onChange={(enabled) => onChange({ enabled })}
      />
      <LabelledSwitch
        label="Alamat path-style"
        checked={config.forcePathStyle}
        onChange={(forcePathStyle) => onChange({ forcePathStyle })}
      />
      {fields.map(([field, caption]) => (
        <AppInput
          key={field}
          label={caption}
          autoComplete="off"
          value={config[field]}
          onChange={({ target }) => onChange({ [field]: target.value })}
        />
      ))}
      <AppInput
        label="Secret Access Key"
        type="password"
        autoComplete="new-password"
        placeholder="Kosongkan bila tidak diubah"
        value={config.secretAccessKey}
        onChange={({ target }) => onChange({ secretAccessKey: target.value })}
      />
      <div className="col-span-full grid justify-items-start gap-2">
        <AppButton variant="outline" isLoading={test.isPending} onClick={startTest}>
          Uji Koneksi {label}
        </AppButton>
        {test.data && (
          <AppAlert variant="success" size="sm">
            {test.data.message || 'Koneksi berhasil terhubung'} ({test.data.data?.latencyMs ?? 0} ms)
          </AppAlert>
        )}
        {test.error && (
          <AppAlert variant="destructive" size="sm">
            {declinedText(test.error, 'Gagal terhubung', 'Uji koneksi gagal')}
          </AppAlert>
        )}
      </div>
    </SectionCard>
  )
}
