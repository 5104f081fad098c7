/*
 * Shows the weekly hours of one grade and major within a school year and opens the dialogs that
 * change them. The year, its rows and the major come from the parent, while the grade and the open
 * dialog are kept here. Once subjects and standards have loaded, plottingOf combines them with the
 * year's rows, and that one result feeds the figures, the table and the dialogs. Rows the dialogs
 * save go to the year, grade and major held in place.
 */
import { useQuery } from '@tanstack/react-query'
import { ListChecks, PencilLine } from 'lucide-react'
import { lazy, useState } from 'react'

import { useJenjang } from '@/academic/state'
import { mapelQueries } from '@/academic/subjects/queries'
import { Select } from '@/ui/controls/Select'
import { MethodPickerModal } from '@/ui/dialog/MethodPickerModal'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { PageFigures } from '@/ui/frame/PageParts'

import { plottingOf, totalJp, weeksOf } from './plotting'
import { standardsQuery } from './queries'
import type { StrukturKurikulum } from './rules'
import { TOTAL_JP_PER_TINGKAT } from './standards'
import { StrukturKurikulumTable } from './StrukturKurikulumTable'
import type { MajorScope } from './StrukturKurikulumView'
import { standardLevel } from './subjects'

/**
 * Both dialogs load when they are first rendered, so opening the page does not wait for their
 * code.
 */
const MasterStrukturModal = lazy(() => import('./MasterStrukturModal'))
const BulkPlottingModal = lazy(() => import('./BulkPlottingModal'))

/**
 * readOnly turns onEdit and onAdd into false. Those two callbacks are the way into every dialog
 * below, so none opens while it is set.
 */
type Props = MajorScope & { yearId: string; readOnly: boolean }

/** The subjects of one grade and major, with their hours. */
export function GradePlotting({ yearId, yearRows, majors, jurusanId, onMajorChange, readOnly }: Props) {
  const { jenjang, kurikulum, tingkatList, tingkatOptions, isJenjangSmk: isVocational } = useJenjang()
  // Stays undefined until the user picks a grade; until then the first of tingkatList applies.
  const [chosenGrade, chooseGrade] = useState<number>()
  // One value for all dialogs, so two can't be open together. A word names the dialog, a row
  // object means that row is being edited, and undefined means closed. The typeof test in the
  // markup relies on rows being the sole objects stored here.
  const [dialog, open] = useState<'method' | 'manual' | 'bulk' | StrukturKurikulum>()
  const subjects = useQuery(mapelQueries.whole())
  const standards = useQuery(standardsQuery(standardLevel(jenjang)))
  // These returns must stay below all the hooks, since React needs the same hooks to run on each
  // render. Below them both data sets are present, so plottingOf gets no undefined lists.
  if (!subjects.data) return <Reading query={subjects} name="Mata pelajaran" />
  if (!standards.data) return <Reading query={standards} name="Standar JP" />

  // Needs at least one grade in tingkatList; the exclamation mark hides an empty list from the
  // type checker.
  const tingkat = chosenGrade ?? tingkatList[0]!
  const school = { jenjang, kurikulum, isVocational, majors, subjects: subjects.data, standards: standards.data }
  const plotting = plottingOf({ ...school, yearRows, tingkat, jurusanId })
  // The select uses an empty string for all majors, but rows store null for that, hence the
  // conversion.
  const place = { tahun_pelajaran_id: yearId, tingkat, jurusan_id: jurusanId || null }
  const total = totalJp(plotting.rows)
  // Falls back to 40 when the level or grade has no entry. The difference is shown with its sign:
  // a total of 44 against 40 gives "+4 JP", 38 gives "-2 JP", and 40 gives "0 JP".
  const targetJp = TOTAL_JP_PER_TINGKAT[standardLevel(jenjang)]?.[tingkat] ?? 40
  const majorOptions = [
    { value: '', label: 'Berlaku untuk semua jurusan' },
    ...majors.map(({ id, nama }) => ({ value: id, label: nama })),
  ]
  const close = () => open(undefined)

  // The table's key joins year, grade and major, so a change to any of them mounts a new table and
  // drops what the old one held in state.
  return (
    <>
      <PageFigures
        isLoading={false}
        stats={[
          { title: 'Mata Pelajaran', value: plotting.rows.length, subtitle: `Kelas ${tingkat}` },
          { title: 'JP per Minggu', value: total, subtitle: `Acuan nasional ${targetJp} JP` },
          {
            title: 'Selisih',
            value: `${total > targetJp ? '+' : ''}${total - targetJp} JP`,
            subtitle: 'Terhadap acuan',
          },
          {
            title: 'JP per Tahun',
            value: (total * weeksOf(tingkat)).toLocaleString('id-ID'),
            subtitle: `${weeksOf(tingkat)} minggu`,
          },
        ]}
      />
      <StrukturKurikulumTable
        key={`${yearId} ${tingkat} ${jurusanId}`}
        plotting={plotting}
        onEdit={!readOnly && open}
        onAdd={!readOnly && (() => open('method'))}
        filters={
          <>
            <Select
              aria-label="Tingkat"
              className="w-32"
              options={tingkatOptions}
              value={tingkat}
              onChange={chooseGrade}
            />
            {majors.length > 0 && (
              <Select
                aria-label="Jurusan"
                className="w-44 grow sm:w-80 sm:grow-0"
                options={majorOptions}
                value={jurusanId}
                onChange={onMajorChange}
              />
            )}
          </>
        }
      />
      <MethodPickerModal
        isOpen={dialog === 'method'}
        onClose={close}
        title="Tambah Pemetaan"
        options={[
          {
            id: 'bulk',
            title: 'Bulk Plotting',
            description: 'Pilih banyak mata pelajaran sekaligus, atau isi otomatis menurut standar nasional.',
            icon: ListChecks,
            // Replaces 'method' in the same state, so the picker closes as the chosen dialog
            // opens.
            onClick: () => open('bulk'),
          },
          {
            id: 'manual',
            title: 'Manual',
            description: 'Tambahkan satu mata pelajaran.',
            icon: PencilLine,
            onClick: () => open('manual'),
          },
        ]}
      />
      <OnDemand>
        {dialog === 'bulk' && (
          <BulkPlottingModal
            plotting={plotting}
            place={place}
            jurusan={majors.find(({ id }) => id === jurusanId)?.nama}
            targetJp={targetJp}
            onClose={close}
          />
        )}
        {dialog === 'manual' && <MasterStrukturModal plotting={plotting} place={place} onClose={close} />}
        {typeof dialog === 'object' && (
          <MasterStrukturModal plotting={plotting} place={place} editingItem={dialog} onClose={close} />
        )}
      </OnDemand>
    </>
  )
}
