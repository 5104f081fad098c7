/*
 * Draws one programme as a list item: a row with its buttons and, below it, a panel of its majors.
 * The card keeps no state of its own; isOpen comes from the parent, and a click merely asks for
 * the opposite through onToggle. Edits, deletions and additions are passed up the same way.
 */
import clsx from 'clsx'
import { ChevronRight, Pencil, Plus, Trash2 } from 'lucide-react'
import { useId } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { RowActions } from '@/ui/data/RowActions'

import type { PresetJurusan, ProgramPreset } from './rules'

/**
 * The handlers for the programme itself take no argument, as the parent has already bound them to
 * it. Those for a major are given the record, since one card holds many.
 */
type Props = {
  program: ProgramPreset
  isOpen: boolean
  /**
   * Gets the state that is wanted, not the present one: a click on a closed card passes true.
   */
  onToggle: (isOpen: boolean) => void
  onEdit: () => void
  onDelete: () => void
  onAddMajor: () => void
  onEditMajor: (major: PresetJurusan) => void
  onDeleteMajor: (major: PresetJurusan) => void
}

/** A programme of the catalogue, which opens to show its majors. */
export function ProgramPresetCard({ program, isOpen, ...on }: Props) {
  // All majors of the programme, also during a search, so the number in the row is always the full
  // one.
  const { nama, kode, bidang_keahlian, jurusan_presets: majors } = program
  // Ties the button to its own panel through aria-controls, and has to differ between the cards of
  // a list. The panel is hidden rather than left out when closed, so the id always points to an
  // element that exists.
  const id = useId()
  return (
    <li>
      <div className="flex items-center gap-2 pr-gutter lg:pr-3">
        <button
          type="button"
          aria-expanded={isOpen}
          aria-controls={id}
          className="flex min-w-0 grow items-center gap-3 py-2 pl-gutter text-left hover:bg-hover lg:pl-3"
          onClick={() => on.onToggle(!isOpen)}
        >
          <ChevronRight
            className={clsx('size-4 shrink-0 text-muted transition-transform', isOpen && 'rotate-90')}
            aria-hidden
          />
          <span className="flex min-w-0 flex-wrap items-baseline gap-x-3">
            <span className="font-semibold wrap-anywhere">
              {nama} <span className="text-sm font-normal text-muted">{kode}</span>
            </span>
            <span className="text-sm text-muted max-lg:hidden">{bidang_keahlian}</span>
            <span className="text-sm text-muted">{majors.length} Konsentrasi Keahlian Terdaftar</span>
          </span>
        </button>
        <AppButton variant="ghost" size="sm" aria-label={`Tambah Konsentrasi ${nama}`} onClick={on.onAddMajor}>
          <Plus aria-hidden /> <span className="max-sm:hidden">Tambah Konsentrasi</span>
        </AppButton>
        <RowActions
          name={nama}
          actions={[
            { label: 'Ubah', icon: Pencil, onClick: on.onEdit },
            { label: 'Hapus', icon: Trash2, onClick: on.onDelete, isDanger: true },
          ]}
        />
      </div>
      <div id={id} hidden={!isOpen} className="border-t bg-sunken px-gutter lg:pr-3 lg:pl-10">
        <p className="pt-2 text-sm text-muted lg:hidden">Bidang: {bidang_keahlian}</p>
        {majors.length === 0 && (
          <p className="py-3 text-base text-muted">Belum ada konsentrasi keahlian di bawah program ini.</p>
        )}
        <ul className="grid gap-x-8 sm:grid-cols-2">
          {majors.map((major) => (
            <li key={major.id} className="flex min-h-row items-center gap-2 py-1">
              <span className="min-w-0 grow text-base">
                {major.nama}{' '}
                <span className="text-sm text-muted">
                  {major.kode} ({major.singkatan})
                </span>
              </span>
              <RowActions
                name={major.nama}
                actions={[
                  { label: 'Ubah', icon: Pencil, onClick: () => on.onEditMajor(major) },
                  { label: 'Hapus', icon: Trash2, onClick: () => on.onDeleteMajor(major), isDanger: true },
                ]}
              />
            </li>
          ))}
        </ul>
      </div>
    </li>
  )
}
