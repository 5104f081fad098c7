/*
 * Lets the user settle, row by row, which class and teacher each class group of the sheet belongs
 * to. The rows belong to the caller: every edit builds a new full array and hands it to onChange,
 * and the new rows come back as props. Only the search and the "needs checking" switch are kept
 * here, and they affect what is shown, not what is stored. The counts and the bulk button work on
 * all rows, hidden ones included.
 */
import clsx from 'clsx'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { mentions } from '@/core/search'
import { AppButton } from '@/ui/controls/AppButton'
import { Checkbox } from '@/ui/controls/Checkbox'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { Badge } from '@/ui/feedback/Badge'

import { AUTO_CREATE, existingWalasOf, isReadyRow, type MasterBackfillPreview, type WalasPlotRow } from './backfill'

type Props = {
  preview: MasterBackfillPreview
  yearId: string
  /**
   * Must be the full list in the order plotRowsOf made it. An edit replaces the entry at the row's
   * originalIndex, not at its place on screen: if a search leaves only row 7 showing, entry 7
   * changes and not entry 0.
   */
  rows: WalasPlotRow[]
  onChange: (rows: WalasPlotRow[]) => void
}

/** A new teacher gets the sheet's name, where it has one. */
const isNamed = ({ walasNama }: WalasPlotRow) => !!walasNama?.trim()

/** Gives each class group of the sheet one of the school's classes and teachers. */
export function WalasPlotting({ preview, yearId, rows, onChange }: Props) {
  const [search, setSearch] = useState('')
  const [onlyOpen, setOnlyOpen] = useState(false)
  // With the switch on, a row leaves the list as soon as its last missing choice is made, since it
  // is then ready.
  const shown = rows.filter((row) => {
    // Lets a search find a row by the chosen teacher's stored name, which may be spelled otherwise
    // than in the sheet. There is none while nothing is chosen or a new teacher is to be made.
    const chosen = preview.availableGurus.find(({ user_id }) => user_id === row.selectedGuruUserId)
    const texts = [row.kelasNama, row.walasNama, row.walasNip, chosen?.nama_guru]
    return !(onlyOpen && isReadyRow(row)) && mentions(search, ...texts)
  })
  // Counted over all rows: 9 ready of 12 reads as 9 ready and 3 to check, whatever the filter
  // shows.
  const ready = rows.filter(isReadyRow).length

  // Decides both whether the bulk button is enabled and which rows it marks. Rows without a name
  // are left out, as there would be nothing to call the new teacher.
  const lacksTeacher = (row: WalasPlotRow) => !row.selectedGuruUserId && isNamed(row)

  // Leaves teachers already chosen alone and keeps the length and order that originalIndex relies
  // on. A marked row that has no class yet is still not ready.
  function markAll() {
    onChange(rows.map((row) => (lacksTeacher(row) ? { ...row, selectedGuruUserId: AUTO_CREATE } : row)))
    toast.success('Semua rombel yang belum memiliki guru ditandai untuk dibuatkan Guru Baru (Non-Aktif/Arsip).')
  }
  return (
    <>
      <div className="flex flex-wrap items-center gap-x-3 gap-y-2">
        <DebouncedSearchInput placeholder="Cari rombel, nama, NIP..." value={search} onImmediateChange={setSearch} />
        <Checkbox label="Hanya yang perlu cek" checked={onlyOpen} onCheckedChange={setOnlyOpen} />
        <span className="mr-auto text-sm text-muted">
          {ready} siap · {rows.length - ready} perlu cek ·{' '}
          {rows.filter((row) => row.selectedGuruUserId === AUTO_CREATE).length} record baru
        </span>
        <AppButton variant="outline" size="sm" disabled={!rows.some(lacksTeacher)} onClick={markAll}>
          Tandai Semua sebagai Guru Baru
        </AppButton>
      </div>
      <ul className="divide-y rounded-md border">
        {shown.map((row) => (
          <PlotRow
            key={row.originalIndex}
            {...{ preview, yearId, row }}
            onChange={(change) => onChange(rows.with(row.originalIndex, { ...row, ...change }))}
          />
        ))}
        {!shown.length && <li className="py-6 text-center text-base text-muted">Tidak ada rombel yang sesuai.</li>}
      </ul>
    </>
  )
}

/**
 * A row reports only the fields that changed; the parent merges them into the full row.
 */
type RowProps = Pick<Props, 'preview' | 'yearId'> & {
  row: WalasPlotRow
  onChange: (change: Partial<WalasPlotRow>) => void
}

function PlotRow({ preview, yearId, row, onChange }: RowProps) {
  const { kelasNama, walasNama, walasNip, selectedKelasId, selectedGuruUserId } = row
  // Follows the class chosen now, so picking another class at once shows that class's stored
  // teacher.
  const existing = existingWalasOf(preview, selectedKelasId, yearId)
  const year = preview.availableTahunPelajaran.find(({ id }) => id === yearId)
  // The badge tests this before readiness, so a new teacher shows as such even while the class is
  // missing. The row's tint still follows isReadyRow.
  const isNew = selectedGuruUserId === AUTO_CREATE
  // The major's name is preferred and its code fills in; with neither, the class name stands
  // alone.
  const classes = preview.availableClasses.map(({ id, nama_kelas, jurusanNama, jurusanKode }) => {
    const major = jurusanNama || jurusanKode
    return { value: id, label: major ? `${nama_kelas} (${major})` : nama_kelas }
  })
  // The empty first entry lets the user take a choice back. The entry for a new teacher is offered
  // only where the sheet has a name, so a named row with 30 teachers gets 32 options and an
  // unnamed one 31.
  const teachers = [
    { value: '', label: '-- Pilih Guru Master Manual --' },
    ...(isNamed(row)
      ? [{ value: AUTO_CREATE, label: `+ Buat Record Guru Baru: "${walasNama}" (Non-Aktif/Arsip)` }]
      : []),
    ...preview.availableGurus.map(({ user_id, nama_guru, nip }) => ({
      value: user_id,
      label: nip ? `${nama_guru} (NIP: ${nip})` : nama_guru,
    })),
  ]
  return (
    <li
      className={clsx(
        'grid items-start gap-x-3 gap-y-2 p-2 text-sm *:min-w-0 md:grid-cols-[1.5rem_3fr_2fr_4fr_6rem]',
        !isReadyRow(row) && 'bg-warning-tint',
      )}
    >
      <span className="text-muted">{row.originalIndex + 1}</span>
      <div className="grid gap-1">
        <strong className="text-base">
          {kelasNama} {selectedKelasId && '✓'}
        </strong>
        {row.konsentrasiKeahlian && <span className="text-muted">Jurusan: {row.konsentrasiKeahlian}</span>}
        <Select
          aria-label={`Kelas untuk ${kelasNama}`}
          options={[{ value: '', label: '-- Pilih Kelas Master --' }, ...classes]}
          value={selectedKelasId}
          onChange={(id) => onChange({ selectedKelasId: id })}
        />
        {existing && <span className="text-muted">{`Eksisting (${year?.tahun ?? 'TP'}): ${existing.guruNama}`}</span>}
      </div>
      <div>
        <div className="text-base">{walasNama || '-'}</div>
        {walasNip && <div className="text-muted">NIP: {walasNip}</div>}
      </div>
      <div className="grid justify-items-start gap-1">
        <Select
          aria-label={`Wali kelas untuk ${kelasNama}`}
          options={teachers}
          value={selectedGuruUserId}
          onChange={(id) => onChange({ selectedGuruUserId: id })}
        />
        {isNew && <span className="text-muted">Akan dibuatkan record Guru & Akun baru (Status: Non-Aktif/Arsip)</span>}
        {!selectedGuruUserId && (
          <span className="text-warning-ink">
            {row.ambiguityNote || 'Guru belum cocok di data master. Pilih guru atau buat record baru di atas.'}
          </span>
        )}
        {!selectedGuruUserId && isNamed(row) && (
          <AppButton
            variant="outline"
            size="xs"
            className="max-w-full"
            title="Otomatis buat record guru baru untuk nama ini"
            onClick={() => onChange({ selectedGuruUserId: AUTO_CREATE })}
          >
            <span className="truncate">{`+ Buat Guru Baru: "${walasNama}"`}</span>
          </AppButton>
        )}
      </div>
      <div>
        {isNew ? (
          <Badge variant="info">Record Baru</Badge>
        ) : isReadyRow(row) ? (
          <Badge variant="success">Siap</Badge>
        ) : (
          <Badge variant="warning">Perlu Cek</Badge>
        )}
      </div>
    </li>
  )
}
