/*
 * Draws the controls that narrow the grading list by scope, period, class and status. It keeps no
 * filter itself: a control reports just the fields it changes through onChange, and the parent
 * merges them and hands the whole filter back. The class options are worked out from the rows at
 * each render, and the controls for class and status need those rows to appear.
 */
import type { ComponentProps } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { naturalCompare } from '@/core/order'
import { AcademicFilterBar } from '@/pickers/period/AcademicFilterBar'
import { AppButton } from '@/ui/controls/AppButton'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import type { NilaiPkl } from './rules'

const statuses = [
  {
    id: 'ELIGIBLE',
    label: '🎯 Siap Dinilai',
    title: 'Siap Dinilai: Menampilkan siswa aktif & selesai tanpa duplikat mutasi',
  },
  { id: 'AKTIF', label: '🟢 Aktif' },
  { id: 'SELESAI', label: '✅ Selesai' },
  { id: 'ALL', label: '📋 Semua' },
]

export type GradeFilter = {
  scope: 'ALL' | 'MY_GUIDANCE'
  /**
   * An empty string stands for all classes; both scope pills set it, since the other scope may
   * lack the class.
   */
  kelas: string
  /** It stays chosen also where the next status or period has nobody of this class. */
  namaKelas?: string
  status: string
}

type Props = {
  filter: GradeFilter
  /**
   * The receiver has to merge: a status pill sends the status alone and relies on scope and class
   * being kept.
   */
  onChange: (change: Partial<GradeFilter>) => void
  /** Absent where the screen around has chosen it. */
  period?: ComponentProps<typeof AcademicFilterBar>
  counts: { mine: number; all: number }
  isKaprog: boolean
  /** Those in scope, on the tabs that have classes and statuses. */
  rows?: NilaiPkl[]
  isLoading: boolean
}

export function GradeFilters({ filter, onChange, period, counts, isKaprog, rows, isLoading }: Props) {
  const isMobile = useIsMobile()
  // The Map leaves one option per class id, so thirty rows of one class give one entry. Rows
  // without a class id give none.
  const classes = [...new Map(rows?.filter((row) => row.kelas_id).map((row) => [row.kelas_id, row.nama_kelas]))]
    .map(([value, label]) => ({ value, label }))
    .sort((a, b) => naturalCompare(a.label, b.label))
  const isGone = filter.kelas && !classes.some(({ value }) => value === filter.kelas)
  // With class "a" chosen and rows of "b" alone, the options are all, "b" and "a", so the select
  // still has a label for its value.
  const chosen = isGone ? [{ value: filter.kelas, label: filter.namaKelas ?? '' }] : []
  // Shown only where rows were given, so the count is never undefined on screen.
  const allClasses = `-- Semua Kelas (${rows?.length}) --`
  return (
    <div className="flex flex-wrap items-center gap-2 max-lg:px-gutter">
      {(counts.mine > 0 || filter.scope === 'MY_GUIDANCE') && (
        <>
          <Pill
            isOn={filter.scope === 'MY_GUIDANCE'}
            title="Tampilkan khusus siswa bimbingan saya (termasuk lintas jurusan)"
            onClick={() => onChange({ scope: 'MY_GUIDANCE', kelas: '' })}
          >
            Bimbingan Saya ({counts.mine})
          </Pill>
          <Pill
            isOn={filter.scope === 'ALL'}
            title={isKaprog ? 'Tampilkan seluruh siswa jurusan' : 'Tampilkan seluruh siswa'}
            onClick={() => onChange({ scope: 'ALL', kelas: '' })}
          >
            {isKaprog ? 'Siswa Jurusan' : 'Semua Siswa'} ({counts.all})
          </Pill>
        </>
      )}
      {period && <AcademicFilterBar {...period} className="max-lg:w-full" />}
      {rows && (
        <div className="w-full lg:w-56">
          <SearchableSelect
            aria-label="Kelas"
            placeholder={allClasses}
            emptyMessage="Tidak ditemukan."
            options={[{ value: '', label: allClasses }, ...classes, ...chosen]}
            isLoading={isLoading}
            value={filter.kelas}
            onValueChange={(kelas) =>
              onChange({ kelas, namaKelas: [...classes, ...chosen].find(({ value }) => value === kelas)?.label })
            }
          />
        </div>
      )}
      {rows &&
        !isMobile &&
        statuses.map(({ id, label, title }) => (
          <Pill key={id} isOn={filter.status === id} title={title} onClick={() => onChange({ status: id })}>
            {label}
          </Pill>
        ))}
    </div>
  )
}

/**
 * The caller's props are spread last and so win over the size, variant and pressed state set here.
 */
const Pill = ({ isOn, ...button }: ComponentProps<typeof AppButton> & { isOn: boolean }) => (
  <AppButton size="sm" variant={isOn ? 'ecosystemSubtle' : 'outline'} aria-pressed={isOn} {...button} />
)
