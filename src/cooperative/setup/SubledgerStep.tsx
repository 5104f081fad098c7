/*
 * Fills a table with the opening balances of members and imports it. Rows come from registered
 * members, a CSV file or typing, and they live in the caller, which gets a whole new list through
 * onChange. Importing takes two mutations: check reads members and loans afresh, settles the
 * numbers and works out which saved balances would be lost; send then asks for consent if there
 * are any and starts the write. The cached member list serves only the table and the buttons,
 * while what is sent is worked out from the fresh one.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { Download, UserPlus, Users } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { MemberBulkAddModal } from '@/cooperative/members/embeds'
import { readTextFile, saveFile } from '@/core/files'
import { formatRupiah } from '@/core/format'
import { errorText, Failure } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { FileButton } from '@/ui/controls/FileButton'
import { useConfirm } from '@/ui/dialog/Confirm'
import { ModalFooter } from '@/ui/dialog/Modal'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { OnDemand } from '@/ui/form/OnDemand'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { memberOptionsQuery, readImportedLoans, readMemberOptions } from './queries'
import {
  emptiedBy,
  isListed,
  linesToImport,
  readSubledgerCsv,
  rowOfMember,
  SUBLEDGER_AMOUNTS,
  SUBLEDGER_TEMPLATE,
  unclearName,
  withLines,
  withNumbers,
  type CoopSetupMode,
  type CoopSubledgerRow,
} from './rules'
import { SubledgerTable } from './SubledgerTable'
import { useImportSubledger } from './writes'

/**
 * onImported runs only when no line failed. onDone runs after any answered import, also one with
 * failed lines, and when the step is skipped.
 */
type Props = {
  mode: CoopSetupMode
  rows: CoopSubledgerRow[]
  onChange: (rows: CoopSubledgerRow[]) => void
  onImported: () => void
  onDone: () => void
}

export function SubledgerStep({ mode, rows, onChange, onImported, onDone }: Props) {
  const registered = useQuery(memberOptionsQuery())
  const members = registered.data ?? []
  const [isAdding, setAdding] = useState(false)
  const write = useImportSubledger()
  // Decides only whether the import button is enabled. The lines that are sent are worked out
  // again in check, since this list may be out of date.
  const lines = linesToImport(rows, members)
  const confirm = useConfirm()

  // Replaces the whole table, including amounts already typed. The new rows have no amounts, so
  // linesToImport passes over them until one is filled in.
  function pullAll() {
    if (!members.length) return void toast.error('Belum ada data anggota terdaftar di sistem koperasi.')
    onChange(members.map(rowOfMember))
    toast.success(`Berhasil menarik ${members.length} anggota terdaftar ke tabel!`)
  }

  function addMember(id: string) {
    const member = members.find((one) => one.id === id)
    if (!member) return
    if (isListed(rows, member)) return void toast.error(`${member.name} sudah ada di dalam tabel sub-ledger.`)
    // A lone row without number and name is the empty starting row, and the added member takes its
    // place instead of standing below it.
    const isBlank = rows.length === 1 && !rows[0]!.nik && !rows[0]!.nama
    onChange([...(isBlank ? [] : rows), rowOfMember(member)])
    toast.success(`${member.name} berhasil ditambahkan ke tabel.`)
  }

  async function saveTemplate() {
    await saveFile(
      new Blob([SUBLEDGER_TEMPLATE], { type: 'text/csv;charset=utf-8;' }),
      `template_migrasi_subledger_${mode}.csv`,
    )
    toast.success('Template CSV sub-ledger berhasil diunduh')
  }

  async function readFile(file: File) {
    // A string is the reason why the file was refused, and the table then stays as it was.
    // Otherwise withLines puts the rows that were read in place of those about the same people.
    const read = readSubledgerCsv(await readTextFile(file))
    if (typeof read === 'string') return void toast.error(read)
    onChange(withLines(rows, read))
    toast.success(`${read.length} baris ditambahkan ke tabel.`)
  }

  /** What the lines would take away by now: others may have registered members since the table was opened. */
  const check = useMutation({
    mutationFn: async () => {
      // Both reads run side by side, and if either fails nothing is sent and onError shows why.
      const [now, loans] = await Promise.all([readMemberOptions(), readImportedLoans()])
      // Has to come before withNumbers, which gives a line without a number to the first member of
      // that name. After that the line has a number, and unclearName would no longer notice that
      // the name was shared.
      const unclear = unclearName(rows, now)
      if (unclear) throw new Failure(`Beberapa anggota bernama ${unclear}. Isi NIK atau nomor anggotanya.`)
      const table = withNumbers(rows, now)
      // members is a filtered part of table and holds the same row objects. importSubledger finds
      // a line's place with indexOf, which compares by identity, so the rows must not be copied in
      // between.
      return { table, members: linesToImport(table, now), emptied: emptiedBy(table, now, loans) }
    },
    // The promise is not returned, so check stops being pending while the question is still open.
    // The button's loading state then follows write.
    onSuccess: (checked) => void send(checked),
    onError: (error) => toast.error(errorText(error, 'Gagal mengimpor sub-ledger anggota')),
  })

  type Checked = { emptied: ReturnType<typeof emptiedBy> } & Record<'table' | 'members', CoopSubledgerRow[]>

  async function send({ emptied, ...sent }: Checked) {
    const question = {
      title: 'Saldo awal ini akan menjadi 0',
      description: <Emptied lines={emptied} />,
      confirmText: 'Impor',
      style: 'warning',
    } as const
    // Without losses there is no question. Declining ends here, before anything is written, and
    // leaves the table untouched.
    if (emptied.length && !(await confirm(question))) return
    write.mutate(sent, {
      onSuccess: ({ data: { successCount, failCount, errors } }) => {
        // Only the first error is shown, next to the number of failed lines.
        const reason = errors[0]?.error || 'Beberapa anggota gagal diproses'
        if (failCount) toast.error(`Perhatian: ${failCount} baris gagal. ${reason}`)
        else {
          onImported()
          toast.success(`Berhasil mengimpor & merekonsiliasi ${successCount} saldo subledger anggota!`)
        }
        onDone()
      },
    })
  }

  return (
    <>
      <p className="mb-2 text-sm text-muted">
        Isi saldo tiap anggota pada tanggal cut-off. Baris tanpa nominal tidak mengubah apa pun; angka 0 mengosongkan
        saldo. Mengimpor anggota yang sama lagi mengganti saldo awalnya, bukan menambahnya; setoran sesudah tanggal itu
        tetap.
      </p>
      <FailedRead query={registered} name="Daftar anggota" />
      <div className="my-2 flex flex-wrap items-center gap-2">
        <SearchableSelect
          className="sm:w-72"
          placeholder="Tambah anggota terdaftar..."
          emptyMessage="Anggota tidak ditemukan"
          options={members.map(({ id, name, identityNo }) => ({ value: id, label: `${name} (${identityNo})` }))}
          isLoading={registered.isLoading}
          value=""
          onValueChange={addMember}
        />
        <AppButton variant="toolbarOutline" disabled={!registered.data} onClick={pullAll}>
          <Users aria-hidden />
          Tarik Semua Anggota
        </AppButton>
        <AppButton variant="toolbarOutline" onClick={() => setAdding(true)}>
          <UserPlus aria-hidden />
          Daftarkan Massal
        </AppButton>
        <AppButton variant="toolbarOutline" onClick={() => void saveTemplate()}>
          <Download aria-hidden />
          Template CSV
        </AppButton>
        <FileButton size="sm" fileLabel="Berkas sub-ledger" accept=".csv" onPick={(file) => void readFile(file)}>
          Baca CSV
        </FileButton>
      </div>
      <SubledgerTable rows={rows} members={members} onChange={onChange} />
      <ModalFooter>
        <AppButton variant="outline" disabled={write.isPending} onClick={onDone}>
          Lewati
        </AppButton>
        <AppButton
          isLoading={check.isPending || write.isPending}
          disabled={!lines.length}
          onClick={() => check.mutate()}
        >
          Impor Sub-Ledger
        </AppButton>
      </ModalFooter>
      {isAdding && (
        <OnDemand>
          <MemberBulkAddModal onClose={() => setAdding(false)} onSuccess={() => setAdding(false)} />
        </OnDemand>
      )}
    </>
  )
}

/**
 * Names at most five members to keep the question short: with 8 lines, five are listed and the
 * last paragraph says that 3 more follow. Each pair in lost is a field and the amount saved now,
 * not the one in the row.
 */
const Emptied = ({ lines }: { lines: ReturnType<typeof emptiedBy> }) => (
  <>
    <p>Saldo yang sudah tercatat ini kosong atau 0 pada barisnya (setoran sesudah tanggal cut-off tetap):</p>
    {lines.slice(0, 5).map(({ name, lost }) => (
      <p key={name}>
        <b>{name}</b>: {lost.map(([field, has]) => `${SUBLEDGER_AMOUNTS[field]} ${formatRupiah(has)}`).join(', ')}
      </p>
    ))}
    {lines.length > 5 && <p>dan {lines.length - 5} anggota lain.</p>}
  </>
)
