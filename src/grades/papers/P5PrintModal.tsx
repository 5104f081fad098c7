/*
 * Previews a student's P5 report, with one sheet for each page of the card that the query reads
 * for the job. The card fills the titles and the sheets, and each sheet is shrunk to fit by
 * itself. The PDF is not made from the preview: a module loaded on demand builds it from the same
 * job, and `savePdf` takes the result.
 */
import { useQuery } from '@tanstack/react-query'

import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useDocumentRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'

import { loadP5Report } from './embeds'
import { FitToSheet } from './FitToSheet'
import { previewQueries, savePdf } from './reads'
import { lettered, type P5Card, type StudentJob } from './rules'
import { FactList, RuledTable, SheetTitle, Signatures } from './SheetParts'

export default function P5PrintModal({ job, onClose }: { job: StudentJob; onClose: () => void }) {
  const read = useQuery(previewQueries.p5(job))
  useDocumentRead('Data rapor P5', read)
  const card = read.data
  // `??` tells a missing card from one without pages: before the card is there a single blank
  // sheet is drawn, while an empty `pages` draws none.
  return (
    <UniversalDocumentModal
      title="Rapor Projek P5"
      subtitle={card?.nama}
      documentTitle={`Rapor P5 ${card?.nama} ${card?.semester}`}
      onDownloadPdf={async () => savePdf(await (await loadP5Report()).buildRaporP5Pdf(job))}
      onClose={onClose}
    >
      {card?.pages.map((page, place) => <ProjectSheet key={place} card={card} page={page} />) ?? (
        <PrintDocumentSheet>{null}</PrintDocumentSheet>
      )}
    </UniversalDocumentModal>
  )
}

/**
 * Each identity row carries two facts one after the other. `FactList` reads only the first two
 * entries of a row, so the left list shows the first fact and `slice(2)` brings the second to the
 * front for the right list. In the table, each dimension has its own body. Its `predikat` and
 * `catatan` are drawn only in the row of the first sub-element and span the rest, so a dimension
 * with four sub-elements has two cells that are four rows high. Dimensions, and the sub-elements
 * within one, serve as keys and must not repeat.
 */
const ProjectSheet = ({ card, page }: { card: P5Card; page: P5Card['pages'][number] }) => (
  <PrintDocumentSheet className="font-sans">
    <FitToSheet fitKey={page}>
      <SheetTitle>PROJEK PENGUATAN PROFIL PELAJAR PANCASILA (P5)</SheetTitle>
      <div className="mb-[1.2em] grid grid-cols-2 gap-[1em]">
        <FactList facts={card.identity} labelWidth="11em" />
        <FactList facts={card.identity.map((row) => row.slice(2))} labelWidth="11em" />
        <div className="col-span-2">
          <FactList
            facts={[
              ['Tema Projek', page.tema],
              ['Judul Projek', page.judul],
            ]}
            labelWidth="11em"
          />
        </div>
      </div>
      <RuledTable>
        <thead>
          <tr>
            <th className="w-[60%] text-left">{page.deskripsi}</th>
            <th colSpan={2}>Keterangan</th>
          </tr>
        </thead>
        {page.dimensions.map(({ dimensi, sub_elements, predikat, catatan }) => (
          <tbody key={dimensi}>
            <tr>
              <th colSpan={3} className="text-left">
                {dimensi}
              </th>
            </tr>
            {sub_elements.map((element, place) => (
              <tr key={element}>
                <td>{lettered(element, place)}</td>
                {!place &&
                  [predikat, catatan].map((text, column) => (
                    <td key={column} rowSpan={sub_elements.length} className="w-[20%] text-center">
                      {text}
                    </td>
                  ))}
              </tr>
            ))}
          </tbody>
        ))}
      </RuledTable>
      <Signatures {...card.signing} />
    </FitToSheet>
  </PrintDocumentSheet>
)
