/*
 * Previews a weekly timetable for one class or one teacher and saves the sheet as a PDF. The
 * lessons of the whole semester are read together; the mode and the chosen owner then narrow them
 * to `rows`, which are grouped by day and hour into the cells of the table. The lists of classes
 * and teachers supply the options, and the owner is worked out from them on each render, not
 * stored. The days and the number of rows follow from the lessons too, so a change of owner can
 * change the shape of the grid.
 */
import { useRef, useState } from 'react'

import { useKelasOptions } from '@/academic/classes/queries'
import { ownNip } from '@/core/format'
import { groupBy } from '@/core/groups'
import { offerPdf } from '@/print/capture/offerPdf'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { sanitizePdfFileName } from '@/print/preview/fileName'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useDocumentRead, useLatestRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { useDocumentSigners } from '@/print/signers/useDocumentSigners'
import { useSchoolWeek } from '@/schedule/builder/queries'
import { cellKey, daysWith, givenBy, othersTeaching, slotsBetween } from '@/schedule/builder/rules'
import { jadwalQueries } from '@/schedule/queries'
import { teacherOf, type JadwalKbm } from '@/schedule/rules'
import { useGuruOptions } from '@/teachers/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { Select } from '@/ui/controls/Select'

type Props = {
  onClose: () => void
  /**
   * The semester id decides which lessons are read and the year id goes to the signers; the two
   * names are just printed.
   */
  semesterId: string
  tahunPelajaranId: string
  tahunPelajaranNama: string
  semesterNama: string
  /** An earlier timetable is that of its own teachers and classes. */
  isRunning: boolean
  /**
   * A first choice for each mode. With a teacher given, the modal opens per teacher, even if a
   * class is given as well.
   */
  defaultKelasId?: string
  defaultGuruId?: string
}

/**
 * The keys double as the values of `mode` and as the keys of `chosen` and `choices`, so the three
 * must keep the same names.
 */
const modes = { kelas: 'Per Kelas', guru: 'Per Guru' }
/**
 * A short timetable is still printed with hours 1 to 10; a later lesson adds rows below.
 */
const LEAST_ROWS = 10

export default function RosterKbmPrintModal({
  onClose,
  semesterId,
  tahunPelajaranId,
  tahunPelajaranNama,
  semesterNama,
  isRunning: onlyActive,
  ...defaults
}: Props) {
  const [mode, setMode] = useState<keyof typeof modes>(defaults.defaultGuruId ? 'guru' : 'kelas')
  // One choice is kept for each mode, so switching to teachers and back finds the same class
  // again.
  const [chosen, choose] = useState({ kelas: defaults.defaultKelasId, guru: defaults.defaultGuruId })
  const choices = { kelas: useKelasOptions({ onlyActive }), guru: useGuruOptions({ onlyActive }) }
  // Asked for by semester alone: another class or teacher is a matter of filtering, not of a new
  // request.
  const lessons = useLatestRead('Jadwal pelajaran', jadwalQueries.list({ semester_id: semesterId }))
  const week = useSchoolWeek()
  const sheet = useRef<HTMLDivElement>(null)
  const { wakasekKurikulum } = useDocumentSigners({ tahunPelajaranId })
  const isClass = mode === 'kelas'
  // The hook runs in both modes, as hooks must; just its arguments change, so the list that is
  // reported is the one the sheet draws its owner from.
  useDocumentRead(isClass ? 'Daftar kelas' : 'Daftar guru', choices[mode])

  // People who give lessons this semester but are missing from the teacher list. They are added to
  // the options below, or their timetable could not be chosen.
  const others = othersTeaching(lessons.data ?? [], choices.guru.rawList)
  const options = isClass
    ? choices.kelas.options
    : [...choices.guru.options, ...others.map((one) => ({ value: one.id, label: one.nama_guru }))]
  // A choice that is not among the options gives way to the first one: with options a and c, a
  // default of b prints a. While there are no options, `id` is undefined.
  const id = (options.find(({ value }) => value === chosen[mode]) ?? options[0])?.value
  // Found in the teacher list alone, so one of `others` is printed by name but without a NIP.
  const guru = isClass ? undefined : choices.guru.rawList.find((one) => one.id === id)
  const teacherName = (guru ?? others.find((one) => one.id === id))?.nama_guru
  // Empty as long as no owner is found; the sheet then prints "-" for it.
  const name = (isClass ? choices.kelas.rawList.find((one) => one.id === id)?.nama_kelas : teacherName) ?? ''
  // The teacher is taken from `teacherOf`, not from a field of the row, so that the rule for who
  // gives a lesson stays in one place.
  const ownerOf = (row: JadwalKbm) => (isClass ? row.kelas_id : teacherOf(row))
  // Option values are text, so the owner is made text before comparing. Without an `id` no row is
  // filtered out.
  const rows = (lessons.data ?? []).filter((row) => !id || String(ownerOf(row)) === id)
  // A cell can hold several lessons, such as those of a split class, so rows are grouped and not
  // indexed one to a cell.
  const cells = groupBy(rows, (row) => cellKey(row.hari, row.slot_index))
  // A running timetable shows the days of the present school week. For an earlier one the lessons
  // themselves have a say, as the week may have changed since.
  const days = onlyActive ? week.days : daysWith(rows, week.days)
  // These stretch the grid in the table body. Lessons in hours 3 and 12 give rows 1 to 12, and one
  // in hour 0 starts the grid at 0. With no lessons the bounds are 1 and 10, because the fixed
  // numbers stand beside the spread list.
  const hours = rows.map((row) => row.slot_index)
  const who = isClass ? 'Kelas' : 'Guru'
  const documentTitle = `Jadwal Pelajaran ${who} ${name}`

  // A roster hangs on a wall: a long day makes it smaller, not two pages.
  const savePdf = () =>
    offerPdf(sheet.current!, {
      orientation: 'landscape',
      tall: 'onePage',
      fileName: sanitizePdfFileName(documentTitle),
      loading: 'Menyiapkan PDF...',
      done: 'Roster berhasil diunduh.',
      failed: () => 'Gagal membuat PDF roster.',
    })

  // The ref encloses the paper alone, which keeps the mode buttons and the select out of the PDF.
  // `savePdf` relies on that element being mounted, so it must be called from the open modal. The
  // select stores its value under the current mode and leaves the other choice as it was.
  return (
    <UniversalDocumentModal
      title="Pratinjau Cetak Jadwal Pelajaran (Roster KBM)"
      documentTitle={documentTitle}
      onDownloadPdf={savePdf}
      orientation="landscape"
      onClose={onClose}
      subHeader={
        <div className="flex grow flex-wrap items-center gap-2">
          <span className="text-sm text-muted">Format Roster:</span>
          {(['kelas', 'guru'] as const).map((one) => (
            <AppButton
              key={one}
              variant={one === mode ? 'default' : 'outline'}
              aria-pressed={one === mode}
              onClick={() => setMode(one)}
            >
              {modes[one]}
            </AppButton>
          ))}
          <Select
            aria-label={`${who} yang dicetak`}
            className="sm:w-80"
            options={options.map(({ value, label }) => ({ value, label: `${who}: ${label}` }))}
            value={id}
            onChange={(next) => choose({ ...chosen, [mode]: next })}
          />
        </div>
      }
    >
      <div ref={sheet}>
        <PrintDocumentSheet orientation="landscape" className="px-10 py-6 leading-tight" style={{ fontSize: 11 }}>
          <PrintHeader
            variant="landscape"
            documentTitle="JADWAL PELAJARAN KBM (ROSTER MINGGUAN)"
            departmentTitle={`TAHUN AJARAN ${tahunPelajaranNama} - SEMESTER ${semesterNama}`.toUpperCase()}
          />
          <div className="-mt-2 mb-1.5 flex justify-between border-b border-black pb-1">
            <p>
              {isClass ? 'Kelas / Rombel:' : 'Nama Guru Pengampu:'} <b>{name.toUpperCase() || '-'}</b>
              {ownNip(guru?.nip) && ` (NIP: ${guru?.nip})`}
            </p>
            <p>
              Semester / T.A: <b>{`${semesterNama} / ${tahunPelajaranNama}`}</b>
            </p>
          </div>
          <table
            className="mb-2 w-full table-fixed text-center [&_:is(td,th)]:border [&_:is(td,th)]:border-black [&_:is(td,th)]:px-1 [&_:is(td,th)]:py-0.5"
            style={{ fontSize: 9.5, lineHeight: 1.12 }}
          >
            <thead>
              <tr>
                <th className="w-12">Jam Ke</th>
                {days.map((day) => (
                  <th key={day}>{day}</th>
                ))}
              </tr>
            </thead>
            <tbody>
              {slotsBetween(Math.min(1, ...hours), Math.max(LEAST_ROWS, ...hours)).map((slot) => (
                <tr key={slot}>
                  <th scope="row">{slot}</th>
                  {days.map((day) => (
                    <Lessons key={day} rows={cells.get(cellKey(day, slot))} isClass={isClass} />
                  ))}
                </tr>
              ))}
            </tbody>
          </table>
          <UniversalDocumentSignatures
            layout="dual_unit_kepsek"
            tahunPelajaranId={tahunPelajaranId}
            signerLeft={{ ...wakasekKurikulum, roleTitle: 'Waka Bidang Kurikulum' }}
            spacingHeightMm={20}
          />
        </PrintDocumentSheet>
      </div>
    </UniversalDocumentModal>
  )
}

/** A class that is split into groups has several lessons in one hour. */
const Lessons = ({ rows, isClass }: { rows?: JadwalKbm[]; isClass: boolean }) => (
  <td>
    {rows?.map((row) => (
      <div key={row.id}>
        <b className="block">{row.Mapel?.nama_mapel || '-'}</b>
        <p>{isClass ? givenBy(row) || '-' : `Kelas: ${row.Kelas?.nama_kelas || '-'}`}</p>
        {row.MasterRuangan && <p>R: {row.MasterRuangan.nama_ruangan}</p>}
      </div>
    )) ?? '-'}
  </td>
)
