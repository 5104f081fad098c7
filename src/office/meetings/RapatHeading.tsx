/*
 * Prints the meeting's name under the paper's title, with the invitation number only where there
 * is one, above a framed grid of facts.
 */
import { getTimezoneLabel } from '@/core/time'
import { LetterTitle } from '@/print/preview/Letter'

import { codeText, leaderOf, rapatDay, rapatTime, type Rapat } from './rules'

/** Which meeting a paper is about: its title, and when, where and under whom it is held. */
export function RapatHeading({ title, rapat }: { title: string; rapat: Rapat }) {
  // Each key is both the printed label and the React key, and their order fills the two columns
  // row by row. A start of 08:00 with no end gives "Pukul 08:00 s/d Selesai", followed by the
  // timezone label.
  const facts = {
    'Hari, Tanggal': rapatDay(rapat.tanggal_rapat),
    'Target Peserta': codeText(rapat.target_peserta),
    Waktu: `Pukul ${rapatTime(rapat)} ${getTimezoneLabel()}`,
    'Pimpinan Rapat': leaderOf(rapat),
    Tempat: rapat.tempat,
    Kategori: codeText(rapat.kategori_rapat),
  }
  return (
    <>
      <div className="text-center">
        <LetterTitle>{title}</LetterTitle>
        <p className="font-bold">{rapat.judul_rapat}</p>
        {rapat.nomor_surat && <p>No. Undangan: {rapat.nomor_surat}</p>}
      </div>
      <dl className="grid grid-cols-2 gap-x-4 border border-black px-3 py-1.5" style={{ fontSize: '9.5pt' }}>
        {Object.entries(facts).map(([name, value]) => (
          <div key={name} className="flex">
            <dt className="flex w-28 shrink-0 justify-between pr-1.5 after:content-[':']">{name}</dt>
            <dd className="font-bold">{value}</dd>
          </div>
        ))}
      </dl>
    </>
  )
}
