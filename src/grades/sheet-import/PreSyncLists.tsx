/*
 * Shows how the students and subjects of an imported sheet match those of the school. The student
 * list is for reading, with a search and a filter that work together. The subject list lets the
 * user choose a counterpart for each name in the sheet. Its choices live in the parent's mapping,
 * while both lists keep their search text to themselves.
 */
import clsx from 'clsx'
import { CircleCheck, TriangleAlert } from 'lucide-react'
import { useState } from 'react'

import { mentions } from '@/core/search'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'

import { IGNORE_SUBJECT, subjectNamesOf, type StagingPreSyncReport } from './records'

export const MatchMark = ({ isMatched }: { isMatched: boolean }) =>
  isMatched ? (
    <CircleCheck aria-label="Cocok" className="size-4.5 shrink-0 text-success-ink" />
  ) : (
    <TriangleAlert aria-label="Belum cocok" className="size-4.5 shrink-0 text-warning-ink" />
  )

/**
 * Joins both lists into one and narrows it first by the filter, then by name, NIS or NISN.
 */
export function StudentMatches({ matched, unmatched }: StagingPreSyncReport['studentSlots']) {
  const [search, setSearch] = useState('')
  const [filter, setFilter] = useState('ALL')
  // The counts are those of the full lists, so they stay the same while the user searches.
  const filters = [
    { value: 'ALL', label: `Semua (${matched.length + unmatched.length})` },
    { value: 'MATCHED', label: `Cocok (${matched.length})` },
    { value: 'UNMATCHED', label: `Belum cocok (${unmatched.length})` },
  ]
  // The place is given before filtering and tells the two lists apart: with 3 matched and 2
  // unmatched students, places 0 to 2 are matched and 3 and 4 are not. It also serves as the key,
  // which stays with a student however the list is narrowed.
  const students = [...matched, ...unmatched]
    .map((student, place) => ({ ...student, place, isMatched: place < matched.length }))
    .filter(({ isMatched }) => filter === 'ALL' || isMatched === (filter === 'MATCHED'))
    .filter(({ nama, nis, nisn }) => mentions(search, nama, nis, nisn))
  return (
    <>
      <div className="flex gap-2">
        <DebouncedSearchInput
          className="grow"
          placeholder="Cari nama, NIS, NISN..."
          value={search}
          onImmediateChange={setSearch}
        />
        <Select
          aria-label="Saring siswa"
          className="w-44 shrink-0"
          options={filters}
          value={filter}
          onChange={setFilter}
        />
      </div>
      <ul className="divide-y text-base">
        {students.map(({ place, isMatched, nama, nis, nisn }) => (
          <li key={place} className="flex items-center gap-2 py-1.5">
            <MatchMark isMatched={isMatched} /> <span className="grow">{nama}</span>
            <span className="text-sm text-muted">{nis || nisn || '-'}</span>
          </li>
        ))}
        {!students.length && <li className="py-6 text-center text-muted">Tidak ada siswa yang sesuai.</li>}
      </ul>
    </>
  )
}

/**
 * From a subject's name in the sheet to the id chosen for it, or to the ignore value.
 */
type Mapping = Record<string, string>

/**
 * Lists the sheet's subject names with a select for each. A name counts as matched once its entry
 * in the mapping is not empty, whether the match was found or chosen by hand.
 */
export function SubjectMapping({
  report,
  mapping,
  onChange,
}: {
  report: StagingPreSyncReport
  mapping: Mapping
  /**
   * Gets a new copy of the whole mapping with one entry replaced, so names hidden by the search
   * keep their choices.
   */
  onChange: (mapping: Mapping) => void
}) {
  const [search, setSearch] = useState('')
  // The empty option lets a choice be taken back, which marks the name as unmatched again.
  // Ignoring is a choice of its own and is stored in the mapping like an id.
  const options = [
    { value: '', label: '-- Pilih Master Mapel Sekolah --' },
    { value: IGNORE_SUBJECT, label: '-- [ Abaikan / Jangan Simpan Mapel Ini ] --' },
    ...report.allTenantSubjects.map(({ id, kode_mapel, nama_mapel }) => ({
      value: id,
      label: `[${kode_mapel || '-'}] ${nama_mapel}`,
    })),
  ]
  // The auto-matched note compares the report's id with the current choice, so it goes away when
  // the user picks another subject and returns when the first is picked again.
  return (
    <>
      <DebouncedSearchInput placeholder="Cari mapel..." value={search} onImmediateChange={setSearch} />
      <ul className="divide-y">
        {subjectNamesOf(report)
          .filter((name) => mentions(search, name))
          .map((name) => (
            <li
              key={name}
              className={clsx('flex flex-wrap items-center gap-2 px-2 py-1.5', !mapping[name] && 'bg-warning-soft')}
            >
              <MatchMark isMatched={!!mapping[name]} />
              <div className="grow">
                <div className="text-base font-bold">{name}</div>
                {report.subjectSlots.matched.some(
                  ({ raw, matchedId }) => raw === name && matchedId === mapping[name],
                ) && <div className="text-xs text-success-ink">✓ Auto-Matched</div>}
              </div>
              <Select
                aria-label={`Pilih padanan mata pelajaran untuk ${name}`}
                className="sm:w-96"
                options={options}
                value={mapping[name] ?? ''}
                onChange={(id) => onChange({ ...mapping, [name]: id })}
              />
            </li>
          ))}
      </ul>
    </>
  )
}
