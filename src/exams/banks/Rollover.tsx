/*
 * Brings question banks of other events into the active one. The hook useRollover holds what both
 * views share: the filtered list, the write with its messages, and the preview. EarlierBanks
 * offers single banks of one subject inside the form, while the modal lets several be ticked and
 * taken together. Both pass in what should happen after a successful take, and both must render
 * the returned preview element, as the preview button only sets its state.
 */
import { useQuery } from '@tanstack/react-query'
import { lazy, useState } from 'react'
import toast from 'react-hot-toast'

import { useSemesterOptions, useTahunPelajaranOptions } from '@/academic/periods/queries'
import { mentions } from '@/core/search'
import { cbtApi } from '@/exams/api'
import { getBankTingkatNumber, parseTingkatNumber } from '@/exams/exam-kinds/rules'
import { cbtQueries, useCbtOperationMode } from '@/exams/queries'
import type { BankSoal } from '@/exams/rules'
import { useCbtWrite } from '@/exams/writes'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { toggled } from '@/ui/controls/Chip'
import { Table } from '@/ui/data/Table'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { OnDemand } from '@/ui/form/OnDemand'

import { bankRights } from './rules'

const CbtSoalList = lazy(() => import('@/exams/questions/CbtSoalList'))

/** Banks of earlier events, and their way into the active one. */
function useRollover(guruId: string, onTaken: () => void) {
  // The active event, year and semester are the destination of a rollover; the banks themselves
  // are read without a period, so that older ones are included.
  const { activeEvent } = useCbtOperationMode()
  const years = useTahunPelajaranOptions()
  const { activeSemester } = useSemesterOptions()
  const [previewed, preview] = useState<BankSoal>()
  const query = useQuery({
    ...cbtQueries.banks({ guru_id: guruId }),
    // Leaves out banks of the active event and those whose questions the teacher may not edit.
    // Being a select, it changes what this view gets and not the cached list that other readers of
    // the query share.
    select: (banks) =>
      banks.filter((bank) => bank.event_id !== activeEvent?.id && bankRights(bank, guruId).mayEditQuestions),
  })
  const write = useCbtWrite('bank', cbtApi.rolloverBankSoal, { failed: 'Gagal melakukan rollover bank soal' })

  // Stops with a message if there is no active event, as there would be nowhere to copy to. The
  // name is used just for the messages. The year and semester ids may be undefined and are then
  // sent as such.
  function take(bank_soal_ids: string[], name: string) {
    if (!activeEvent) return void toast.error('Belum ada Event CBT aktif untuk tujuan rollover.')
    const period = { target_tahun_pelajaran_id: years.activeYear?.id, target_semester_id: activeSemester?.id }
    write.mutate(
      { bank_soal_ids, target_event_id: activeEvent.id, ...period, keep_status: true },
      {
        onSuccess: (answer) => {
          // A bank that is already in the event is not created again, so the count can be lower
          // than the number asked for. With 3 ids, a count of 2 reports "2 dari 3", 0 says that
          // they are already there, and 3 reports full success. An answer without a count is taken
          // as 0.
          const [taken, all] = [answer?.created_count ?? 0, bank_soal_ids.length]
          if (!taken) toast.success(`Bank soal ${name} sudah tersedia di event ini.`)
          else if (taken < all)
            toast.success(`${taken} dari ${all} bank soal diambil. Selebihnya sudah ada di event ini.`)
          else toast.success(`Berhasil mengambil & rollover ${name} ke event ini!`)
          // Runs after each of the three messages, so the caller also closes when nothing new was
          // created. After a failure it does not run, and the selection stays for another try.
          onTaken()
        },
      },
    )
  }
  // While a write is pending, running holds the ids that were sent, which lets a list show the
  // spinner on the right row; otherwise it is undefined.
  return {
    query,
    take,
    running: write.isPending ? write.variables.bank_soal_ids : undefined,
    // Looks the year up by id and falls back to a general text, so a bank whose year is not in the
    // list still gets a label.
    yearOf: (bank: BankSoal) =>
      years.rawList.find(({ id }) => id === bank.tahun_pelajaran_id)?.tahun ?? 'Event Sebelumnya',
    previewButton: (bank: BankSoal) => (
      <AppButton variant="ghost" size="sm" title="Pratinjau Butir Soal" onClick={() => preview(bank)}>
        Preview
      </AppButton>
    ),
    preview: previewed && (
      <OnDemand>
        <CbtSoalList readOnly bank={previewed} onClose={() => preview(undefined)} />
      </OnDemand>
    ),
  }
}

type EarlierProps = { guruId: string; mapelId: string; tingkat: string; onTaken: () => void }

/** Offered in place of writing a new bank. */
export function EarlierBanks({ guruId, mapelId, tingkat, onTaken }: EarlierProps) {
  const { query, take, running, yearOf, previewButton, preview } = useRollover(guruId, onTaken)
  const grade = parseTingkatNumber(tingkat)
  // Matches the subject, and the grade as far as it is known. For grade 11, a bank of 11 passes,
  // one of 10 does not, and one without a readable grade passes because it is compared as 11
  // itself. With no grade chosen, all banks of the subject pass.
  const isWanted = (bank: BankSoal) =>
    bank.mapel_id === mapelId && (!grade || (getBankTingkatNumber(bank) ?? grade) === grade)
  const banks = query.data?.filter(isWanted) ?? []
  // With nothing to offer the section disappears, but a failed read is still handed on, so that it
  // is not mistaken for a lack of earlier banks.
  if (!banks.length) return <FailedRead query={query} name="Bank soal event sebelumnya" />
  // During a take all the buttons are disabled, while the spinner appears on the bank whose id is
  // being sent.
  return (
    <section className="mt-4">
      <h3 className="mb-1 text-sm font-medium">Atau ambil dari event sebelumnya</h3>
      {banks.map((bank) => (
        <div key={bank.id} className="flex flex-wrap items-center gap-2 border-t py-2">
          <p className="grow basis-56">
            {bank.judul}
            <span className="block text-sm text-muted">
              {bank.Guru?.nama_guru ?? '-'} • {bank.jumlah_soal} Soal • {yearOf(bank)}
            </span>
          </p>
          {previewButton(bank)}
          <AppButton
            variant="outline"
            size="sm"
            disabled={!!running}
            isLoading={!!running?.includes(bank.id)}
            onClick={() => take([bank.id], `"${bank.judul}"`)}
          >
            Ambil (Rollover)
          </AppButton>
        </div>
      ))}
      {preview}
    </section>
  )
}

/**
 * Passes onClose as the step after a take, so the dialog closes once the write has succeeded.
 */
export default function CbtRolloverModal({ guruId, onClose }: { guruId: string; onClose: () => void }) {
  const { query, take, running, yearOf, previewButton, preview } = useRollover(guruId, onClose)
  // The ticked banks. The checkboxes and a click on a row change this same list, and the button
  // counts and sends exactly these ids.
  const [ids, choose] = useState<string[]>([])
  const [search, setSearch] = useState('')
  // Serves as the table's single column and as its card, so both layouts show the same details.
  const describe = (bank: BankSoal) => (
    <div className="py-1.5 whitespace-normal">
      <p className="font-medium">{bank.judul}</p>
      <p className="text-sm font-normal text-muted">
        <Badge className="font-mono">{bank.kode_bank}</Badge> Tingkat {bank.tingkat} • {bank.display_mapel || '-'} •{' '}
        {bank.Guru?.nama_guru ?? '-'} • {bank.jumlah_soal} Butir Soal • {yearOf(bank)}
      </p>
    </div>
  )
  // The year label takes part in the search, so a typed year finds the banks of that year. The
  // message for an empty table depends on whether a search is active, to tell "no match" from "no
  // earlier banks".
  return (
    <Modal
      title="Rollover Bank Soal"
      description="Salin bank soal dari event sebelumnya ke event yang sedang aktif."
      size="3xl"
      onClose={onClose}
    >
      <Table
        data={query}
        name="Bank soal"
        emptyMessage={search ? 'Tidak ditemukan.' : 'Belum ada bank soal dari event sebelumnya'}
        matches={(bank) =>
          mentions(search, bank.judul, bank.kode_bank, bank.display_mapel, bank.Guru?.nama_guru, yearOf(bank))
        }
        toolbarLeft={
          <AppInput
            type="search"
            className="lg:w-72"
            aria-label="Cari bank soal"
            placeholder="Cari judul, guru, atau tahun..."
            value={search}
            onChange={({ target }) => setSearch(target.value)}
          />
        }
        columns={[{ key: 'judul', label: 'Bank Soal', className: 'w-full', render: (_, bank) => describe(bank) }]}
        card={describe}
        actions={previewButton}
        selectedRowKeys={ids}
        onSelectedRowKeysChange={choose}
        onRowClick={({ id }) => choose(toggled(ids, id))}
      />
      <ModalFooter>
        <AppButton disabled={!ids.length} isLoading={!!running} onClick={() => take(ids, 'pilihan Anda')}>
          Ambil {ids.length} Bank Soal
        </AppButton>
      </ModalFooter>
      {preview}
    </Modal>
  )
}
