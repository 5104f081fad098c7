/*
 * Follows the examination of the interns in two steps: whether each major has assigned examiners,
 * and how many students those examiners have graded. A major picked on a plotting card narrows the
 * rows first; the examiner cards, the table and the printed report all work on what is left. The
 * plotting groups are built from the unfiltered rows, so the other majors stay in sight while one
 * is chosen. Reminders from either set of cards leave through `remind` of the shared monitor.
 */
import { useQuery } from '@tanstack/react-query'
import { Megaphone, Printer } from 'lucide-react'
import { lazy, useMemo, useState } from 'react'
import toast from 'react-hot-toast'

import { useJurusanOptions } from '@/academic/majors/queries'
import {
  evaluateSidangScore,
  isFilled,
  scoreText,
  SIDANG_ASPECTS,
  SIDANG_PASS_MARK,
  type NilaiPkl,
} from '@/internship/grading/rules'
import { hubinQueries } from '@/internship/queries'
import { ListTools } from '@/ui/data/ListTools'
import { Table, type TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { PlottingCards, TeacherCards } from './ProgressCards'
import { allHeadsReminder, majorOfRow, plottingGroups, plottingReminder, teacherGroups, teacherReminder } from './rules'
import { useMonitor, type MonitorProps } from './useMonitor'

const PklSidangCetakModal = lazy(() => import('@/internship/papers/PklSidangCetakModal'))

/** Whether every intern has an examiner, and how far the examiners have come. */
export default function PklMonitoringSidangTab({
  rows,
  grades,
  names,
  major,
  showsPlotting,
  onPrint,
}: MonitorProps & { showsPlotting: boolean }) {
  const [jurusanId, setJurusanId] = useState('ALL')
  const [isPrinting, setPrinting] = useState(false)
  const majors = useJurusanOptions().rawList
  // Without `showsPlotting` the directory is not requested.
  const directory = useQuery({ ...hubinQueries.headsOfProgramme(), enabled: showsPlotting })
  // Checks `showsPlotting` as well as the data, because a disabled query still returns what the
  // cache holds. An empty list makes the plotting cards disappear.
  const plotting = useMemo(
    () => (showsPlotting && directory.data ? plottingGroups(rows, directory.data, majors) : []),
    [showsPlotting, rows, directory.data, majors],
  )
  // Goes through `majorOfRow` rather than the row's own id, so a row that only names its major is
  // kept too, and the ids agree with those on the plotting cards.
  const ofMajor = useMemo(
    () => rows.filter((row) => jurusanId === 'ALL' || majorOfRow(row, majors).id === jurusanId),
    [rows, jurusanId, majors],
  )
  const examiners = useMemo(() => teacherGroups(ofMajor, 'sidang'), [ofMajor])
  // With 'ALL' chosen `find` yields nothing and the name falls back to the major from the props,
  // which may be absent as well.
  const monitor = useMonitor('sidang', ofMajor, majors.find(({ id }) => id === jurusanId)?.nama ?? major?.nama)
  const { sender, remind, cells } = monitor

  // A second click on the chosen major lifts the filter. The examiner is reset along with it,
  // since one picked earlier may have no students in the new major, which would leave the list
  // empty.
  function chooseMajor(id: string) {
    setJurusanId(id === jurusanId ? 'ALL' : id)
    monitor.choose('ALL')
  }

  // Takes all plotting groups, whichever major is chosen, so the message does not depend on the
  // filter.
  function remindHeads() {
    const reminder = allHeadsReminder(plotting, names, sender)
    if (reminder) remind(reminder)
    else toast.success('Seluruh jurusan telah menuntaskan ploting penguji sidang PKL.')
  }

  const columns: TableColumn<NilaiPkl>[] = [
    cells.number,
    { key: 'nama_siswa', label: 'Siswa', render: (_, row) => cells.student(row) },
    { key: 'mitra_nama', label: 'Mitra', className: 'min-w-32 whitespace-normal' },
    { key: '_penguji', label: 'Penguji', render: (_, row) => cells.teacher(row) },
    ...SIDANG_ASPECTS.map(({ field, title }): TableColumn<NilaiPkl> => ({
      key: `_${field}`,
      label: (
        <span title={title} className="capitalize">
          {field.replace('sidang_', '')}
        </span>
      ),
      align: 'center',
      className: 'px-1',
      render: (_: unknown, row: NilaiPkl) => (isFilled(row[field]) ? row[field] : '-'),
    })),
    { key: '_nilai', label: 'Nilai', align: 'center', render: (_, row) => <b>{scoreOf(row)}</b> },
    { key: '_hasil', label: 'Hasil', render: (_, row) => <Result row={row} /> },
    {
      key: 'ttd_siswa',
      label: 'TTD',
      className: 'whitespace-nowrap',
      // Tells only whether a signature is there; its content is not shown.
      render: (signature) => (signature ? 'Sudah TTD' : 'Belum'),
    },
  ]

  return (
    <>
      <FailedRead query={directory} name="Daftar kaprog" />
      <PlottingCards
        groups={plotting}
        chosen={jurusanId}
        onChoose={chooseMajor}
        onRemind={(group) => remind(plottingReminder(group, sender))}
      />
      <TeacherCards
        kind="sidang"
        groups={examiners}
        chosen={monitor.chosen}
        onChoose={monitor.choose}
        onRemind={(group) => remind(teacherReminder(group, 'sidang', sender))}
      />
      <Card>
        <Table
          {...monitor.table}
          columns={columns}
          card={(row) => {
            const { isComplete, isPartial, computedScore } = evaluateSidangScore(row)
            // The assertion relies on a complete row having a computed score. The comparison is
            // strict, so a score exactly at the pass mark needs no revision, in line with
            // `Result`. On a card a pass gets no badge, while a partial row or a revision does.
            const mustRevise = isComplete && computedScore! < SIDANG_PASS_MARK
            const signed = row.ttd_siswa ? 'sudah' : 'belum'
            return cells.card(row, {
              badge: (isPartial || mustRevise) && <Result row={row} />,
              score: isPartial || isComplete ? `Nilai ${scoreOf(row)}, ${signed} TTD` : 'Belum ujian',
            })
          }}
          toolbarRight={
            <ListTools
              tools={[
                !!directory.data && { label: 'Colek Semua Kaprog', icon: Megaphone, onClick: remindHeads },
                {
                  label: 'Berita Acara',
                  icon: Printer,
                  // The report receives `monitor.listed`, so it covers the rows the monitor lists,
                  // not the full set from the props.
                  onClick: () => {
                    onPrint()
                    setPrinting(true)
                  },
                },
              ]}
            />
          }
        />
      </Card>
      {monitor.dialogs}
      <OnDemand>
        {isPrinting && (
          <PklSidangCetakModal
            rows={monitor.listed}
            grades={grades}
            tahunPelajaran={names.tahun_pelajaran}
            onClose={() => setPrinting(false)}
          />
        )}
      </OnDemand>
    </>
  )
}

/**
 * Declared after the component that uses it, which works because it is first called during
 * rendering, when the module has finished loading.
 */
const scoreOf = (row: NilaiPkl) => scoreText(evaluateSidangScore(row).computedScore)

/**
 * Pass or revision is decided only once the row is complete; until then a low score shows as
 * incomplete, with the count out of 4 and the open items in the tooltip. The pass mark itself
 * passes.
 */
function Result({ row }: { row: NilaiPkl }) {
  const { isComplete, isPartial, computedScore, filledAspectsCount, missingItems } = evaluateSidangScore(row)
  if (isComplete)
    return computedScore! >= SIDANG_PASS_MARK ? (
      <Badge variant="success">Lulus</Badge>
    ) : (
      <Badge variant="danger">Revisi</Badge>
    )
  if (!isPartial) return <Badge>Belum Ujian</Badge>
  return (
    <Badge variant="warning" title={`Belum lengkap: ${missingItems.join(', ')}`}>
      Belum Lengkap ({filledAspectsCount}/4)
    </Badge>
  )
}
