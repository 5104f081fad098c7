/*
 * Holds the parts that printed meeting papers share: the title, the block of facts about the
 * session, and the text for a failed PDF download.
 */
import { meetingDay, timeRangeOf, type SosialisasiSession } from './rules'

/** When, where and under whom, as both papers say it. */
export function MeetingFacts({ session }: { session: SosialisasiSession }) {
  // The keys are the printed labels and their order here is the order on paper. An empty place or
  // chairperson gets the fallback just as a missing one does.
  const facts = {
    'Hari / Tanggal:': meetingDay(session),
    'Waktu Pelaksanaan:': timeRangeOf(session),
    'Tempat / Ruangan:': session.tempat || 'Aula Pertemuan Sekolah',
    'Pimpinan Rapat:': session.pimpinan_rapat || '-',
  }
  return (
    <dl className="my-3 grid grid-cols-2 gap-x-6 gap-y-1.5 border border-black px-4 py-2">
      {Object.entries(facts).map(([name, value]) => (
        <div key={name}>
          <dt>{name}</dt>
          <dd className="font-bold">{value}</dd>
        </div>
      ))}
    </dl>
  )
}

export const PaperTitle = ({ title, subject }: { title: string; subject: string }) => (
  <div className="mt-3 text-center font-bold">
    <h1 className="underline" style={{ fontSize: 16 }}>
      {title}
    </h1>
    <p className="uppercase" style={{ fontSize: 13 }}>
      {subject}
    </p>
  </div>
)

/**
 * Anything thrown that is no Error, or has an empty message, ends in "Error tidak diketahui".
 */
export const downloadFailure = (error: unknown) =>
  `Gagal mengunduh PDF: ${(error instanceof Error && error.message) || 'Error tidak diketahui'}`
