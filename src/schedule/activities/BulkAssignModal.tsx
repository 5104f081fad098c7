/*
 * Assigns many teachers to duty on one day and post, with one create call for each teacher. The
 * chosen ids are kept apart from the search, so a teacher whom the search hides stays chosen.
 * Submitting checks the form, runs the batch, refreshes the roster data and then either closes or
 * stays open with the teachers that failed.
 */
import { useState, type FormEvent } from 'react'
import toast from 'react-hot-toast'

import { runBatch } from '@/core/bulk'
import { dataChanged } from '@/core/cache'
import { DAY_OPTIONS } from '@/core/dates'
import { errorText, Failure } from '@/core/request'
import { mentions } from '@/core/search'
import { piketGuruApi } from '@/student-affairs/duty-roster/api'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Modal, ModalBody, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

type Props = {
  onClose: () => void
  activeHari: string
  selectedTpId: string
  selectedSemId: string
  guruList: { id: string; nama_guru: string; nip?: string | null }[]
  onSuccess?: () => void
  getSlotStartTime: (slot: number, day: string) => string
  getSlotEndTime: (slot: number, day: string) => string
}

/**
 * Every assignment spans these slots. Its clock times are the start of slot 1 and the end of slot
 * 10 on the chosen day.
 */
const wholeDay = { slot_mulai: 1, slot_selesai: 10 }

export default function BulkAssignModal({ onClose, guruList, onSuccess, ...roster }: Props) {
  // Where the next semester begins meanwhile, this stays with the one that it was opened in.
  const [period] = useState({ tahun_pelajaran_id: roster.selectedTpId, semester_id: roster.selectedSemId })
  const [guruIds, choose] = useState<string[]>([])
  // activeHari only sets the first value; a later change of that prop does not move the choice
  // made here.
  const [hari, setHari] = useState(roster.activeHari)
  const [pos, setPos] = useState('Piket Umum')
  const [search, setSearch] = useState('')
  const [isBusy, setBusy] = useState(false)
  const listed = guruList.filter(({ nama_guru, nip }) => mentions(search, nama_guru, nip))
  const listedIds = listed.map(({ id }) => id)
  // True for an empty list as well. The button then sets the choice to others, which is the whole
  // choice, so nothing is lost.
  const hasAll = listedIds.every((id) => guruIds.includes(id))
  // Chosen teachers outside the search result, whom the select-all button must leave alone. With
  // 1, 2, 3 chosen and 2, 3, 4 listed, others is 1: the first press gives 1, 2, 3, 4 and the
  // second gives 1 again.
  const others = guruIds.filter((id) => !listedIds.includes(id))
  // Only chosen teachers count as unsaved work; a changed day or post alone does not.
  const guard = useDiscardGuard(guruIds.length > 0, isBusy)

  // Rejects with a Failure that carries readable text, since submit shows the reason of a failed
  // item to the user as it is.
  const assign = (guru_id: string) =>
    piketGuruApi
      .create({
        guru_id,
        hari,
        ...wholeDay,
        ...period,
        pos_piket: pos.trim(),
        jam_mulai: roster.getSlotStartTime(wholeDay.slot_mulai, hari),
        jam_selesai: roster.getSlotEndTime(wholeDay.slot_selesai, hari),
      })
      .catch((error: unknown) => Promise.reject(new Failure(errorText(error, 'Gagal menugaskan massal'))))

  async function submit(event: FormEvent) {
    event.preventDefault()
    if (!guruIds.length) return void toast.error('Pilih minimal satu guru untuk penugasan massal')
    if (!hari) return void toast.error('Hari tugas wajib dipilih')
    if (!pos.trim()) return void toast.error('Pos tugas piket wajib diisi')
    setBusy(true)
    // A batch can succeed in part. Of 5 teachers with 2 failures, 3 are reported as assigned, the
    // other 2 stay chosen and the dialog remains open.
    const { done, failed } = await runBatch(guruIds, assign)
    // Awaited before the busy state ends, so the form stays locked until this is through. With
    // nothing created there is nothing to refresh.
    if (done.length) await dataChanged('jadwal-piket')
    setBusy(false)
    if (done.length) toast.success(`Berhasil menugaskan ${done.length} guru piket!`)
    // Only the first reason is shown, and the return keeps onSuccess and onClose for a batch
    // without failures.
    if (failed[0]) {
      // Another try is for the others only.
      choose((ids) => ids.filter((id) => !done.includes(id)))
      return void toast.error(failed[0].reason)
    }
    onSuccess?.()
    onClose()
  }

  // Enter in the search field is stopped because it would otherwise submit the form. The counts in
  // the heading and on the submit button include chosen teachers whom the search hides.
  return (
    <Modal size="lg" title="Penugasan Guru Piket Massal" disableClose={isBusy} onClose={() => guard(onClose)}>
      <form noValidate onSubmit={(event) => void submit(event)}>
        <ModalBody>
          <FieldFrame label="Hari Tugas">
            <SearchableSelect<string>
              aria-label="Pilih hari tugas massal"
              placeholder="Pilih Hari"
              emptyMessage="Tidak ditemukan."
              options={DAY_OPTIONS}
              value={hari}
              onValueChange={setHari}
            />
          </FieldFrame>
          <AppInput
            required
            label="Pos / Wilayah Piket"
            aria-label="Pos piket massal"
            placeholder="Contoh: Piket Umum"
            value={pos}
            onChange={({ target }) => setPos(target.value)}
          />
        </ModalBody>
        <div className="mt-3 mb-1 flex items-center justify-between gap-2 text-sm font-medium">
          <p>{`Pilih Guru (${guruIds.length} terpilih)`}</p>
          <AppButton variant="ghost" size="sm" onClick={() => choose(hasAll ? others : [...others, ...listedIds])}>
            {hasAll ? 'Batal Pilih Semua' : 'Pilih Semua'}
          </AppButton>
        </div>
        <AppInput
          aria-label="Cari guru untuk penugasan massal"
          placeholder="Cari nama guru..."
          value={search}
          onChange={({ target }) => setSearch(target.value)}
          onKeyDown={(event) => event.key === 'Enter' && event.preventDefault()}
        />
        <ul className="mt-2 max-h-64 divide-y overflow-y-auto rounded-md border">
          {listed.map(({ id, nama_guru, nip }) => (
            <li key={id} className="px-3 py-1 hover:bg-hover [&_label]:grow [&_label]:cursor-pointer">
              <Checkbox
                checked={guruIds.includes(id)}
                onCheckedChange={(isOn) => choose(isOn ? [...guruIds, id] : guruIds.filter((other) => other !== id))}
                label={
                  <>
                    <b className="block font-semibold">{nama_guru}</b>
                    <span className="text-xs text-muted">NIP: {nip || '-'}</span>
                  </>
                }
              />
            </li>
          ))}
          {!listed.length && <li className="p-3 text-center text-muted">Tidak ditemukan.</li>}
        </ul>
        <ModalFooter>
          <AppButton variant="outline" disabled={isBusy} onClick={() => guard(onClose)}>
            Batal
          </AppButton>
          <AppButton type="submit" disabled={!guruIds.length} isLoading={isBusy}>
            {isBusy ? 'Memproses...' : `Tugaskan ${guruIds.length} Guru`}
          </AppButton>
        </ModalFooter>
      </form>
    </Modal>
  )
}
