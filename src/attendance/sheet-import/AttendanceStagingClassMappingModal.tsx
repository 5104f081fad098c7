/*
 * Lets the user tie each staged sheet to one of the school's classes and saves all the ties in one
 * go. Choices made here are kept apart from the sheets and laid over them by sheet id, and the
 * selects, the state column, the mapped count and the saved list read through that same overlay.
 * The search box narrows the table only, so a save covers mapped sheets that are hidden from view
 * too. Closing goes through the discard guard, except after a successful save.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'

import { mentionsAsTyped } from '@/core/search'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Tabular, type TabularColumn } from '@/ui/data/Tabular'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { Badge } from '@/ui/feedback/Badge'

import type { StagedSheet, StagingClassOption } from './rules'
import { ClassSelect } from './sheetColumns'
import { useRemapClasses } from './writes'

type Props = {
  onClose: () => void
  sheets: StagedSheet[]
  classOptions: StagingClassOption[]
  onMappingSaved?: () => void
}

export default function AttendanceStagingClassMappingModal({ sheets, classOptions, onClose, onMappingSaved }: Props) {
  // What was chosen lies over the sheets, so that reading them again loses nothing.
  const [chosen, choose] = useState<Record<string, string>>({})
  const [search, setSearch] = useState('')
  const save = useRemapClasses()
  // One entry in chosen is enough to count as unsaved work, even when it picks the class the sheet
  // already had.
  const guard = useDiscardGuard(Object.keys(chosen).length > 0, save.isPending)
  // A choice made here wins over the sheet's own kelas_id, and '' stands for no class. Because ??
  // passes over null and undefined only, a chosen '' would win as well and show the sheet as
  // unmapped.
  const classOf = ({ id, kelas_id }: StagedSheet) => chosen[id] ?? kelas_id ?? ''
  // Holds each sheet that has a class, whether picked just now or mapped earlier. With 5 sheets, 2
  // mapped before and 1 picked here, it has 3 entries, which is both the count shown and what is
  // sent.
  const mappings = sheets.map((sheet) => ({ id: sheet.id, kelasId: classOf(sheet) })).filter(({ kelasId }) => kelasId)
  // Tells the parent first and then calls onClose directly: chosen is still filled at this point,
  // so the guard would still see unsaved changes.
  function onSuccess() {
    onMappingSaved?.()
    onClose()
  }
  function stateOf(sheet: StagedSheet) {
    // The class may be absent from classOptions, for instance while the options are still an empty
    // list. The sheet then reads 'Terpetakan' rather than showing a blank cell, and
    // filter(Boolean) drops a missing jurusan_nama together with its bullet.
    const { nama_kelas = 'Terpetakan', jurusan_nama } = classOptions.find(({ id }) => id === classOf(sheet)) ?? {}
    return classOf(sheet) ? (
      [nama_kelas, jurusan_nama].filter(Boolean).join(' • ')
    ) : (
      <Badge variant="warning">Belum Dipetakan</Badge>
    )
  }
  const columns: TabularColumn<StagedSheet>[] = [
    { key: 'no', label: '#', render: (_, index) => index + 1 },
    {
      key: 'sheet',
      label: 'Nama Sheet Spreadsheet',
      render: ({ sheet_name, nama_kelas, raw_sheet_data: raw }) => (
        <div className="max-w-56 text-sm">
          <b className="block font-medium">Sheet: {sheet_name}</b>Label Awal: {nama_kelas}
          {raw?.programKeahlian && (
            <p className="truncate text-muted" title={raw.programKeahlian}>
              Program: {raw.programKeahlian}
            </p>
          )}
        </div>
      ),
    },
    { key: 'total', label: 'Jumlah Siswa', render: ({ total_siswa }) => `${total_siswa} Siswa` },
    {
      key: 'kelas',
      label: 'Rombel Resmi Sekolah (Master)',
      className: 'min-w-52',
      // The value comes from classOf and not from the sheet, so a pick shows at once, before
      // anything is saved.
      render: (sheet) => (
        <ClassSelect
          sheet={sheet}
          classes={classOptions}
          value={classOf(sheet)}
          isWarning={!classOf(sheet)}
          onChange={(id) => choose({ ...chosen, [sheet.id]: id })}
        />
      ),
    },
    { key: 'state', label: 'Status Kecocokan', className: 'text-sm', render: stateOf },
  ]
  return (
    <Modal
      title="Pemetaan Lembar Sheet ke Data Master Rombel"
      description="Hubungkan tab sheet dari Google Spreadsheet ke rombel resmi yang ada di sistem sekolah."
      size="5xl"
      onClose={() => guard(onClose)}
      disableClose={save.isPending}
    >
      <div className="mb-2 flex flex-wrap items-center gap-x-4 gap-y-2">
        <AppInput
          type="search"
          className="sm:w-80"
          aria-label="Cari sheet"
          placeholder="Cari sheet (misal: PHT, TM, TE)..."
          value={search}
          onChange={({ target }) => setSearch(target.value)}
        />
        <span>Total Lembar: {sheets.length}</span>
        <span>Terpetakan: {mappings.length}</span>
      </div>
      <Tabular
        compact
        columns={columns}
        data={sheets.filter(({ sheet_name, nama_kelas }) => mentionsAsTyped(search, sheet_name, nama_kelas))}
      />
      <p className="mt-2 text-sm text-muted">
        Kecocokan NISN & NIS siswa akan dihitung ulang secara otomatis (Prioritas Utama: NISN Dapodik) begitu pemetaan
        disimpan.
      </p>
      <ModalFooter>
        <AppButton variant="outline" disabled={save.isPending} onClick={() => guard(onClose)}>
          Batal
        </AppButton>
        <AppButton
          isLoading={save.isPending}
          onClick={() =>
            mappings.length
              ? save.mutate(mappings, { onSuccess })
              : toast.error('Tidak ada pemetaan kelas yang dipilih.')
          }
        >
          {save.isPending ? 'Menyimpan Pemetaan...' : 'Simpan Pemetaan Rombel'}
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
