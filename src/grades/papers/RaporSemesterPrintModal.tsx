/*
 * Previews a student's semester report on two sheets: the grades, then the remarks with the
 * signatures. One card from the query is spread into the parts, and each picks the fields it
 * needs. The sheets are fitted separately, so long competence texts shrink the grades but not the
 * remarks. The PDF is built from the job rather than from the card, by a module loaded on demand.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'

import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useDocumentRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'

import { loadSemesterReport } from './embeds'
import { FitToSheet } from './FitToSheet'
import { previewQueries, savePdf } from './reads'
import type { SemesterCard, StudentJob } from './rules'
import { FactList, RuledTable, SheetTitle, Signatures } from './SheetParts'

export default function RaporSemesterPrintModal({ job, onClose }: { job: StudentJob; onClose: () => void }) {
  const read = useQuery(previewQueries.semester(job))
  useDocumentRead('Data rapor', read)
  const card = read.data
  // The first sheet is drawn even without a card, so that the modal has a page to show while the
  // read runs. `FitToSheet` is mounted only with the card, so its first measurement already sees
  // the content. On the second sheet `programme={[]}` must follow the spread, or the card's own
  // value would win and the programme rows would appear again.
  return (
    <UniversalDocumentModal
      title="Rapor Semester"
      subtitle={card?.nama}
      documentTitle={`RAPOR ${card?.nama} ${card?.semester}`}
      onDownloadPdf={async () => savePdf(await (await loadSemesterReport()).buildRaporSemesterPdf(job))}
      onClose={onClose}
    >
      <PrintDocumentSheet className="font-sans">
        {card && (
          <FitToSheet fitKey={card}>
            <RaporHeaderMetadata {...card} />
            <SheetTitle>LAPORAN HASIL BELAJAR</SheetTitle>
            <Grades {...card} />
          </FitToSheet>
        )}
      </PrintDocumentSheet>
      {card && (
        <PrintDocumentSheet className="font-sans">
          <FitToSheet fitKey={card}>
            <RaporHeaderMetadata {...card} programme={[]} />
            <Remarks {...card} />
            <Signatures {...card.signing} />
          </FitToSheet>
        </PrintDocumentSheet>
      )}
    </UniversalDocumentModal>
  )
}

/**
 * Student and programme form one list, so only the first student fact is bold there; the period is
 * a list of its own and has a bold first value too. An empty `programme` just shortens the left
 * side.
 */
const RaporHeaderMetadata = ({ student, programme, period }: SemesterCard) => (
  <div className="mb-[1.2em] grid grid-cols-[1fr_34%] gap-[1em]">
    <FactList facts={[...student, ...programme]} />
    <FactList facts={period} labelWidth="9em" />
  </div>
)

// Paper is white in either theme.
const red = { color: '#b91c1c' }

/**
 * Numbers start again at 1 in each group, because `place` counts within its subjects. The two
 * marks are independent: `isGraded` decides the look of the score and `isFallback` that of the
 * competence text, so a graded subject can still have a red text. Rows are keyed by place and may
 * repeat a name, while group titles must differ. The `!` on the row's padding is needed to beat
 * the padding that `RuledTable` sets on its cells.
 */
const Grades = ({ groups }: SemesterCard) => (
  <RuledTable>
    <thead>
      <tr>
        <th className="w-[5%]">No</th>
        <th className="w-[29%]">Mata Pelajaran</th>
        <th className="w-[8%]">Nilai Akhir</th>
        <th>Capaian Kompetensi</th>
      </tr>
    </thead>
    {groups.map(({ title, subjects }) => (
      <tbody key={title}>
        <tr>
          <th colSpan={4} className="text-left">
            {title}
          </th>
        </tr>
        {subjects.map(({ name, score, isGraded, competence, isFallback }, place) => (
          <tr key={place} className="*:py-[0.6em]!">
            <td className="text-center">{place + 1}</td>
            <td>{name}</td>
            <td className={clsx('text-center', isGraded ? 'font-bold' : 'italic')} style={isGraded ? undefined : red}>
              {score}
            </td>
            <td
              className={clsx('text-justify', isFallback && 'font-semibold italic')}
              style={isFallback ? red : undefined}
            >
              {competence}
            </td>
          </tr>
        ))}
      </tbody>
    ))}
  </RuledTable>
)

/**
 * Line breaks in the text are kept. Without text the cell still has its height of 4em, which
 * leaves the parents' box at the end of `Remarks` as blank space to write in.
 */
const Note = ({ title, children }: { title: string; children?: string }) => (
  <RuledTable>
    <thead>
      <tr>
        <th>{title}</th>
      </tr>
    </thead>
    <tbody>
      <tr>
        <td className="h-[4em] align-top whitespace-pre-line">{children}</td>
      </tr>
    </tbody>
  </RuledTable>
)

/**
 * Without clubs the table gets one row of dashes, its number included, instead of an empty body.
 * The homeroom note sits in the first absence row and spans three, so `absences` must hold three
 * entries for the borders to close. The club columns of 5% and 29% add up to the 34% of the
 * absence heading, which lines up the edges of the two tables. An empty `decision` drops its box,
 * while the parents' box is drawn regardless.
 */
const Remarks = ({ cocurricular, clubs, absences, note, decision }: SemesterCard) => (
  <>
    <Note title="Kokurikuler">{cocurricular}</Note>
    <RuledTable>
      <thead>
        <tr>
          <th className="w-[5%]">No</th>
          <th className="w-[29%]">Ekstrakurikuler</th>
          <th className="w-[14%]">Predikat</th>
          <th>Keterangan</th>
        </tr>
      </thead>
      <tbody>
        {(clubs.length ? clubs : [['-', '-', '-']]).map(([name, predikat, remark], place) => (
          <tr key={place}>
            <td className="text-center">{clubs.length ? place + 1 : '-'}</td>
            <td>{name}</td>
            <td className="text-center">{predikat}</td>
            <td>{remark}</td>
          </tr>
        ))}
      </tbody>
    </RuledTable>
    <RuledTable>
      <thead>
        <tr>
          <th colSpan={2} className="w-[34%]">
            Ketidakhadiran
          </th>
          <th>Catatan Wali Kelas</th>
        </tr>
      </thead>
      <tbody>
        {absences.map(([label, days], place) => (
          <tr key={label}>
            <td>{label}</td>
            <td className="text-center">{days}</td>
            {!place && (
              <td rowSpan={3} className="align-top whitespace-pre-line">
                {note}
              </td>
            )}
          </tr>
        ))}
      </tbody>
    </RuledTable>
    {decision && <Note title="Keterangan Kenaikan Kelas">{decision}</Note>}
    <Note title="Tanggapan Orang Tua/Wali Murid" />
  </>
)
