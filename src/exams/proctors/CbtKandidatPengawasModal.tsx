/*
 * Lets the user tick which staff may supervise one event, save that list, and message the people
 * on it. The ticks live in ids, while saved is read from the event on each render; comparing the
 * two decides whether closing needs the discard guard and whether a message may go out. Saving
 * first merges the ticks with the event's current record through the shared record, then writes
 * the settings and the list together. Candidates taken over from another event become ticks and
 * take the same way to storage.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { mentions } from '@/core/search'
import { cbtApi } from '@/exams/api'
import { settingsOf } from '@/exams/desk/rules'
import { keepExistingIds } from '@/exams/exam-kinds/rules'
import { cbtQueries, readEvent } from '@/exams/queries'
import type { CbtEvent } from '@/exams/rules'
import { useCbtWrite } from '@/exams/writes'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { toggled } from '@/ui/controls/Chip'
import { Select } from '@/ui/controls/Select'
import { Table } from '@/ui/data/Table'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { useSharedRecord } from '@/ui/form/useSharedRecord'

import { isOfficeStaff, type Staff } from './drafts'

/**
 * Gives each person a key of their own in the shared record, in place of a position in a list:
 * ['a', 'b'] becomes { a: true, b: true }. No ids give an empty object.
 */
const chosenOf = (ids: string[] = []) => Object.fromEntries(ids.map((id) => [id, true]))

type Props = {
  event: CbtEvent
  staff: Staff[]
  onClose: () => void
}

export function CbtKandidatPengawasModal({ event, staff, onClose }: Props) {
  // One reading of candidates against the present staff, used for the saved list, the shared
  // record and a takeover, so the three can be compared with one another.
  const candidatesIn = (one: CbtEvent) => keepExistingIds(one.kandidat_pengawas_ids, staff)
  const saved = candidatesIn(event)
  // Takes saved as its first value and then goes its own way: a changed event prop moves saved,
  // but leaves the ticks as they are.
  const [ids, setIds] = useState(saved)
  // The record has two halves. Here just the chosen half is edited; settings goes along because
  // the write sends the event's settings together with the list.
  const shared = useSharedRecord(event, (now) => ({ settings: settingsOf(now), chosen: chosenOf(candidatesIn(now)) }), {
    readAgain: () => readEvent(event.id),
  })
  const [search, setSearch] = useState('')
  // After a successful broadcast the box is emptied only if it still holds the text it had at the
  // click, so words typed during the request are kept.
  const [message, setMessage] = useState('')
  // Empty until the events are loaded, and the takeover list is not drawn as long as it is empty.
  const others = (useQuery(cbtQueries.events()).data?.summary ?? [])
    .flatMap(({ events }) => events)
    .filter((other) => other.id !== event.id && other.kandidat_pengawas_ids.length)
  const save = useCbtWrite('planning', cbtApi.upsertEvent, {
    done: 'Kandidat pengawas berhasil disimpan',
    failed: 'Gagal menyimpan kandidat pengawas',
  })
  // Addresses the saved list and not the ticks. The send button is disabled while the two differ,
  // so the people messaged are those seen ticked.
  const tell = (text: string) => cbtApi.broadcastKandidatWa(event.id, { message: text, kandidat_pengawas_ids: saved })
  const broadcast = useCbtWrite('planning', tell, {
    done: 'Pesan WhatsApp dikirim kepada kandidat',
    failed: 'Gagal mengirim pesan WhatsApp',
  })
  // Order does not count: saved [a, b] equals ids [b, a]. The length check catches a person who
  // was unticked, which the second test alone would miss. Both lists must hold an id once.
  const isSaved = ids.length === saved.length && ids.every((id) => saved.includes(id))
  const guard = useDiscardGuard(!isSaved, save.isPending)
  const close = () => guard(onClose)

  // Replaces the ticks instead of adding to them, and stores nothing yet. If none of the other
  // event's candidates is among the present staff, the current ticks stay.
  function takeOver(eventId: string) {
    const other = others.find(({ id }) => id === eventId)
    const taken = other ? candidatesIn(other) : []
    if (!other || !taken.length) return toast.error('Tidak ada kandidat yang cocok dengan data pegawai aktif saat ini.')
    setIds(taken)
    return toast.success(
      `Berhasil mengambil ${taken.length} kandidat pengawas dari "${other.nama_event}". Klik Simpan untuk menerapkan.`,
    )
  }

  async function store() {
    // Lays the ticks over the record as it was before editing. Without a merged result nothing is
    // written, and the dialog stays open with its ticks.
    const merged = await shared.merge({ ...shared.before()!, chosen: chosenOf(ids) })
    if (!merged) return
    const { settings, chosen } = merged
    // Someone unticked may still have a key after the merge, so the value decides and not the key.
    const kandidat_pengawas_ids = Object.keys(chosen).filter((id) => chosen[id])
    // The list comes after the settings so that it wins over a field of the same name. Success
    // calls onClose directly, past the guard, because the ticks can still differ from the event
    // prop at that moment.
    save.mutate({ ...settings, kandidat_pengawas_ids }, { onSuccess: onClose })
  }

  return (
    <Modal title="Kandidat Pengawas" description={event.nama_event} size="4xl" onClose={close}>
      <details className="mb-3">
        <summary className="cursor-pointer text-sm font-medium">Kirim WhatsApp ke kandidat</summary>
        <div className="mt-2 grid gap-2">
          <Textarea label="Isi pesan" value={message} onChange={({ target }) => setMessage(target.value)} />
          <AppButton
            variant="outline"
            disabled={!isSaved || !saved.length || !message.trim()}
            isLoading={broadcast.isPending}
            onClick={() =>
              broadcast.mutate(message.trim(), { onSuccess: () => setMessage((now) => (now === message ? '' : now)) })
            }
          >
            {isSaved ? 'Kirim Pesan' : 'Simpan kandidat terlebih dahulu'}
          </AppButton>
        </div>
      </details>
      <Table
        data={staff}
        matches={({ nama_guru, nip }) => mentions(search, nama_guru, nip)}
        compact
        selectedRowKeys={ids}
        onSelectedRowKeysChange={setIds}
        onRowClick={({ id }) => setIds(toggled(ids, id))}
        toolbarLeft={
          <AppInput
            aria-label="Cari pegawai"
            placeholder="Cari nama atau NIP..."
            value={search}
            onChange={({ target }) => setSearch(target.value)}
          />
        }
        toolbarRight={
          others.length > 0 && (
            <Select
              aria-label="Ambil dari event lain"
              placeholder="Ambil dari event lain..."
              value=""
              options={others.map(({ id, nama_event }) => ({ value: id, label: nama_event }))}
              onChange={takeOver}
            />
          )
        }
        columns={[
          {
            key: 'nama_guru',
            label: 'Nama',
            render: (name, { nip }) => (
              <>
                {name}
                <p className="text-xs text-muted">{nip ? `NIP. ${nip}` : 'Non-NIP'}</p>
              </>
            ),
          },
          {
            key: 'no_hp',
            label: 'No. HP',
            // Counts digits alone: "0812-3456-789" has 11 and is shown as typed, while "12345" or
            // a missing number gets the warning text.
            render: (phone) =>
              (phone ?? '').replace(/\D/g, '').length >= 9 ? (
                `📱 ${phone}`
              ) : (
                <span className="text-danger-ink">No. HP kosong</span>
              ),
          },
          {
            key: 'jenis_ptk',
            label: 'Jenis',
            render: (_, one) => (isOfficeStaff(one) ? 'Tenaga Kependidikan / TU' : 'Guru Pendidik'),
          },
          {
            key: '_state',
            label: 'Status',
            // Follows the ticks, so the status changes before anything is saved.
            render: (_, { id }) => (ids.includes(id) ? 'Kandidat Aktif' : 'Bukan Kandidat'),
          },
        ]}
      />
      <ModalFooter>
        <AppButton variant="outline" onClick={close}>
          Batal
        </AppButton>
        <AppButton isLoading={shared.isChecking || save.isPending} onClick={() => void store()}>
          Simpan {ids.length} Kandidat
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
