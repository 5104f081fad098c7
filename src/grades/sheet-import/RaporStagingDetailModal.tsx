/*
 * Fetches the preview of one staged sheet by its id and shows it as one of three tables, picked by
 * tab. The sumatif tab reads sumatif_sheet_data, while the other two share the rows of
 * cp_sheet_data and differ only in their columns. Column definitions stand at module level and
 * hand a row to Scores or Grades, which boil its subjects down to badges with the details in a
 * tooltip. Syncing is not done here: the button passes the sheet's id to onSync.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Tabular, type TabularColumn } from '@/ui/data/Tabular'
import { Modal } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { Reading, Spinner } from '@/ui/feedback/Feedback'

import { stagingQueries } from './queries'
import type { StagedReportRow, StagedSumatifRow } from './records'

/**
 * onSync is false for a user who may not sync; that value alone removes the button, so no separate
 * rights flag is passed.
 */
type Props = { id: string; onSync: false | ((id: string) => void); onClose: () => void }

/** What a staged sheet holds, to be read before it is synced. */
export default function RaporStagingDetailModal({ id, onSync, onClose }: Props) {
  const preview = useQuery(stagingQueries.preview(id))
  const [tab, setTab] = useState<'sumatif' | 'cp' | 'absensi'>('sumatif')
  const isMobile = useIsMobile()
  const sheet = preview.data
  // Stays undefined until the preview arrives, which also leaves the modal's description unset. An
  // empty homeroom teacher name becomes a dash because || is used, not ??.
  const facts = sheet && [
    `Tahun Ajaran ${sheet.tahun_pelajaran_nama}`,
    `Semester ${sheet.semester}`,
    `Wali Kelas: ${sheet.wali_kelas_nama || '-'}`,
    `Total ${sheet.total_siswa} Siswa & ${sheet.total_mapel} Mapel Terdeteksi`,
  ]
  // Both the loaded sheet and the callback are needed: without data there is no button, so a sync
  // cannot start from a preview that has not been shown.
  const sync = sheet && onSync && (
    <AppButton size="sm" aria-label="Sinkronkan data kelas ini ke e-Rapor resmi" onClick={() => onSync(sheet.id)}>
      {isMobile ? 'Sinkronkan' : 'Sinkronkan ke e-Rapor'}
    </AppButton>
  )
  // Shared by both tables so that switching tabs keeps the same scroll box. The height limit and
  // overflow belong with the sticky header, which needs a scrolling container to stick to.
  const frame = {
    compact: true,
    className: 'mt-3 max-h-[58dvh] overflow-auto rounded-md border [&_thead]:sticky [&_thead]:top-0',
  }
  // The sheet is tested before the error, so a preview already in the cache stays readable when a
  // later refetch fails. The error view appears only when there is no data at all.
  return (
    <Modal
      title={`Pratinjau Data Kelas: ${sheet?.nama_kelas ?? 'Memuat...'}`}
      actions={sync}
      description={facts?.join(' • ')}
      size="5xl"
      onClose={onClose}
    >
      {sheet ? (
        <>
          <TabSwitcher
            aria-label="Isi lembar"
            activeTab={tab}
            onChange={setTab}
            options={[
              { id: 'sumatif', label: `Nilai Sumatif (${sheet.sumatif_sheet_data.length} Siswa)` },
              { id: 'cp', label: 'Nilai Rapor & Deskripsi CP' },
              { id: 'absensi', label: 'Absensi, Ekskul & Catatan' },
            ]}
          />
          {tab === 'sumatif' ? (
            <Tabular {...frame} data={sheet.sumatif_sheet_data} columns={sumatifColumns} />
          ) : (
            <Tabular {...frame} data={sheet.cp_sheet_data} columns={tab === 'cp' ? reportColumns : attendanceColumns} />
          )}
        </>
      ) : preview.isError ? (
        <Reading query={preview} name="Pratinjau" />
      ) : (
        <Spinner text="Mengambil pratinjau data siswa dan nilai..." />
      )}
    </Modal>
  )
}

const None = ({ children }: { children: string }) => <i className="text-sm text-muted">{children}</i>

const no = { key: 'no', label: 'No', className: 'w-10 text-muted' }
const nama = { key: 'nama', label: 'Nama Siswa', className: 'min-w-40 font-medium' }

/**
 * These arrays are built once, outside the component, so they keep their identity between renders.
 * They may stand below the component because it reads them when it renders, after the module has
 * been evaluated.
 */
const sumatifColumns: TabularColumn<StagedSumatifRow>[] = [
  no,
  { key: 'nis', label: 'NIS / NISN', render: ({ nis, nisn }) => nis || nisn || '-' },
  nama,
  { key: 'scores', label: 'Nilai Sumatif Rombel', className: 'min-w-72', render: (row) => <Scores {...row} /> },
]

function Scores({ scores }: StagedSumatifRow) {
  const chips = Object.entries(scores).flatMap(([subject, parts]) => {
    // The first value present wins: final, then average, then the first sumatif. With nilai_akhir
    // null, rata_rata 82 and sumatif_1 75 the badge shows 82. A score of 0 is kept, since ??
    // passes over null and undefined only.
    const value = parts?.nilai_akhir ?? parts?.rata_rata ?? parts?.sumatif_1 ?? null
    // flatMap drops an empty array, so a subject without a usable value leaves no badge behind.
    if (!parts || value === null) return []
    // Becomes a multi-line tooltip: all four slots are listed even when empty, so a reader can
    // tell a missing score (a dash) from a zero.
    const lines = [
      `Rincian Komponen Nilai ${subject}:`,
      ...([1, 2, 3, 4] as const).map((slot) => `• Sumatif ${slot}: ${parts[`sumatif_${slot}`] ?? '-'}`),
      `• Rata-rata: ${parts.rata_rata ?? '-'}`,
      `• Nilai Akhir Sumatif: ${parts.nilai_akhir ?? '-'}`,
    ]
    return (
      <Badge key={subject} title={lines.join('\n')}>
        <strong>{subject}</strong> {value}
      </Badge>
    )
  })
  return chips.length ? (
    <div className="flex flex-wrap gap-1">{chips}</div>
  ) : (
    <None>Nilai sumatif dihitung dari asesmen sumatif</None>
  )
}

/**
 * In the grades column max-w-0 stops a long description from widening the cell, which lets the
 * truncated lines in Grades be cut with an ellipsis. min-w-72 still holds, because a minimum width
 * beats a maximum.
 */
const reportColumns: TabularColumn<StagedReportRow>[] = [
  no,
  nama,
  {
    key: 'grades',
    label: 'Nilai Akhir Rapor & Capaian Kompetensi (CP)',
    className: 'w-2/3 max-w-0 min-w-72',
    render: (row) => <Grades {...row} />,
  },
]

function Grades({ mapelGrades }: StagedReportRow) {
  // A subject stays if it has a grade or a description. One with text but no grade shows a dash as
  // its value; one with a null grade and empty text is dropped; a grade of 0 stays.
  const grades = Object.entries(mapelGrades)
    .map(([subject, grade]) => ({ subject, value: grade?.nilai_rapor ?? null, text: grade?.capaian_kompetensi }))
    .filter(({ value, text }) => value !== null || text)
  if (!grades.length) return <None>Belum ada nilai CP</None>
  // Splits off the subjects with text, as at most two are written out under the badges. With five
  // described subjects, two lines appear and a hint sends the reader to the tooltips for the rest;
  // with none, a note says so.
  const described = grades.filter(({ text }) => text)
  return (
    <div className="grid gap-0.5 text-sm">
      <div className="flex flex-wrap gap-1">
        {grades.map(({ subject, value, text }) => (
          <Badge key={subject} title={`Capaian Kompetensi (${subject}):\n"${text || 'Tidak ada deskripsi narasi CP'}"`}>
            {subject}: {value ?? '-'}
          </Badge>
        ))}
      </div>
      {described.slice(0, 2).map(({ subject, text }) => (
        <p key={subject} className="truncate">
          <strong>CP {subject}:</strong> "{text}"
        </p>
      ))}
      {described.length > 2 && (
        <None>(Arahkan kursor ke badge tiap mapel di atas untuk membaca deskripsi CP masing-masing)</None>
      )}
      {!described.length && <None>Belum ada deskripsi narasi CP</None>}
    </div>
  )
}

const attendanceColumns: TabularColumn<StagedReportRow>[] = [
  no,
  nama,
  {
    key: 'kehadiran',
    label: 'Kehadiran (S/I/A)',
    className: 'whitespace-nowrap',
    render: ({ kehadiran: { sakit, izin, alpa } }) => (
      <>
        <span title="Sakit">{sakit}</span> / <span title="Izin">{izin}</span> / <span title="Alpa">{alpa}</span>
      </>
    ),
  },
  {
    key: 'catatan',
    label: 'Catatan Wali Kelas & Ekskul',
    // Clubs with an empty name or a bare dash are placeholders and get no badge. A club without a
    // predikat is shown as "Baik".
    render: ({ catatanWali, ekskul }) => (
      <>
        <p className="text-sm">{catatanWali ? `"${catatanWali}"` : <None>Tidak ada catatan</None>}</p>
        <div className="flex flex-wrap gap-1">
          {ekskul
            .filter((club) => club.nama && club.nama !== '-')
            .map((club) => (
              <Badge key={club.nama}>{`${club.nama} (${club.predikat || 'Baik'})`}</Badge>
            ))}
        </div>
      </>
    ),
  },
]
