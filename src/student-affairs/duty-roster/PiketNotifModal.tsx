/*
 * Edits the reminder settings in a dialog made of three layers: the frame, a loader and the form.
 * The form is mounted only once the settings have arrived, since it copies them into its own state
 * on its first render. Edits stay in that copy until they are saved. A test message goes to the
 * group entered at that moment, saved or not.
 */
import { useQuery } from '@tanstack/react-query'
import { Send } from 'lucide-react'
import { useEffect, useState } from 'react'
import toast from 'react-hot-toast'

import { useWrite } from '@/core/cache'
import { getTimezoneLabel } from '@/core/time'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Reading } from '@/ui/feedback/Feedback'

import { piketGuruApi } from './api'
import { piketGuruQueries } from './queries'
import type { PiketNotifConfig } from './rules'

/** When the gateway reminds duty teachers of their turn, and in which WhatsApp group. */
export default function PiketNotifModal({ onClose }: { onClose: () => void }) {
  return (
    <Modal title="Notifikasi WhatsApp Piket Guru" size="lg" onClose={onClose}>
      <Stored onClose={onClose} />
    </Modal>
  )
}

function Stored({ onClose }: { onClose: () => void }) {
  const stored = useQuery(piketGuruQueries.notifConfig())
  // Depends on the error flag alone, so further renders during the same failure do not repeat the
  // toast.
  useEffect(() => {
    if (stored.isError) toast.error('Gagal memuat konfigurasi notifikasi piket')
  }, [stored.isError])
  // Data is asked for first: when a later refetch fails, the form stays mounted and keeps its
  // edits.
  return stored.data ? <Settings {...stored.data} onClose={onClose} /> : <Reading query={stored} name="Pengaturan" />
}

/**
 * Stands among the group ids as one more value of the select, and is never stored as a group
 * itself.
 */
const BY_HAND = 'manual'

/**
 * `isOn` and `at` name fields of the settings, so one piece of markup serves both reminders.
 * `name` also tells which of them a test is for: `malam` sends `isNightReminder` as true, `pagi`
 * as false.
 */
const reminders = [
  { label: 'Pengingat malam (sehari sebelumnya)', name: 'malam', isOn: 'nightEnabled', at: 'nightTime' },
  { label: 'Pengingat pagi (hari bertugas)', name: 'pagi', isOn: 'morningEnabled', at: 'morningTime' },
] as const

type Props = { config: PiketNotifConfig; groups: { id: string; name: string }[]; onClose: () => void }

function Settings({ config: stored, groups, onClose }: Props) {
  // `stored` only gives the starting value. Settings that are fetched again while the form is open
  // do not replace what has been typed.
  const [config, setConfig] = useState(stored)
  // Starts from the settings of this render, so fields that belong together, such as a group's id
  // and name, must go into one call. A second call in the same event would overwrite the first.
  const change = (changes: Partial<PiketNotifConfig>) => setConfig({ ...config, ...changes })
  const isListed = groups.some(({ id }) => id === stored.targetGroupId)
  // Manual entry is the start when there are no groups to pick from, or when the stored id is not
  // among them. With groups a and b, a stored c opens the text field with c in it, while an empty
  // stored id leaves the select on its placeholder.
  const [isByHand, setByHand] = useState(!groups.length || (!!stored.targetGroupId && !isListed))
  // Trimmed once for the checks, the save and the test. The text field itself keeps what was
  // typed, and an id of spaces alone counts as empty.
  const group = config.targetGroupId.trim()

  const save = useWrite(piketGuruApi.saveNotifConfig, [], {
    done: 'Pengaturan notifikasi WA piket guru berhasil disimpan!',
    failed: 'Gagal menyimpan pengaturan',
  })
  const test = useWrite(piketGuruApi.testNotif, [], {
    done: '✅ Pesan pengingat piket berhasil dikirim ke Grup WA!',
    failed: 'Gagal mengirim pesan pengujian',
  })

  function submit() {
    // A group is required only while reminders are switched on, so they can be switched off
    // without one. The dialog closes on success only; after a failure the edits are still there.
    if (config.enabled && !group) toast.error('Silakan pilih atau isi Group WhatsApp Tujuan')
    else save.mutate({ ...config, targetGroupId: group }, { onSuccess: onClose })
  }
  // Needs a group even when reminders are off, and works without saving first.
  function tryOut(isNightReminder: boolean) {
    if (group) test.mutate({ isNightReminder, overrideTargetGroupId: group })
    else toast.error('Silakan tentukan Group WhatsApp Tujuan terlebih dahulu')
  }
  function choose(id: string) {
    setByHand(id === BY_HAND)
    const chosen = groups.find((one) => one.id === id)
    // The manual option matches no group, so switching to it clears id and name together.
    // Otherwise the name of the group picked before would be saved with an id typed by hand.
    change({ targetGroupId: chosen?.id ?? '', targetGroupName: chosen?.name ?? '' })
  }

  return (
    <>
      <div className="grid gap-3.5">
        <Checkbox
          label="Kirim pengingat piket secara otomatis"
          checked={config.enabled}
          onChange={(enabled) => change({ enabled })}
        />
        <FieldFrame label="Group WhatsApp Tujuan">
          <Select
            placeholder="Pilih grup"
            options={[
              ...groups.map(({ id, name }) => ({ value: id, label: name })),
              { value: BY_HAND, label: 'Isi ID grup secara manual' },
            ]}
            value={isByHand ? BY_HAND : config.targetGroupId}
            onChange={choose}
          />
        </FieldFrame>
        {isByHand && (
          <AppInput
            label="ID grup"
            placeholder="120363000000000000@g.us"
            value={config.targetGroupId}
            onChange={({ target }) => change({ targetGroupId: target.value, targetGroupName: '' })}
          />
        )}
        {reminders.map(({ label, name, isOn, at }) => (
          <div key={name} className="flex flex-wrap items-center gap-2 border-t pt-3">
            <div className="grow">
              <Checkbox label={label} checked={config[isOn]} onChange={(checked) => change({ [isOn]: checked })} />
            </div>
            <AppInput
              type="time"
              aria-label={`Jam pengingat ${name}`}
              className="w-36"
              disabled={!config[isOn]}
              value={config[at]}
              onChange={({ target }) => change({ [at]: target.value })}
            />
            <span className="text-sm text-muted">{getTimezoneLabel()}</span>
            <AppButton
              variant="outline"
              aria-label={`Uji pengingat ${name}`}
              isLoading={test.isPending && test.variables.isNightReminder === (name === 'malam')}
              onClick={() => tryOut(name === 'malam')}
            >
              <Send aria-hidden /> Uji
            </AppButton>
          </div>
        ))}
      </div>
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Batal
        </AppButton>
        <AppButton isLoading={save.isPending} onClick={submit}>
          Simpan Pengaturan
        </AppButton>
      </ModalFooter>
    </>
  )
}
