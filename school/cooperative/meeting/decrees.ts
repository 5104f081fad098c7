// The drafts that the school writes.
import { stripAgendaTags } from '../../../src/cooperative/meeting/agendaTags.ts'
import type { Row } from '../../engine/store.ts'
import type { Reader } from '../ledger.ts'
import { agendasOf, type Meeting } from './room.ts'

type Draft = Pick<Row<'cooperative/rat-resolution'>, 'subject' | 'summary' | 'agendaId'>

/**
 * Each array entry becomes one line. The part MEMPERHATIKAN appears, with the blank line before
 * it, only when there is something to note.
 */
const decree = (subject: string, decision: string, noted: string[] = []) =>
  [
    'MENIMBANG:',
    'a. bahwa Rapat Anggota merupakan pemegang kekuasaan tertinggi dalam koperasi;',
    `b. bahwa perlu ditetapkan keputusan tentang ${subject}.`,
    '',
    'MENGINGAT:',
    '1. Undang-Undang Nomor 25 Tahun 1992 tentang Perkoperasian;',
    '2. Anggaran Dasar dan Anggaran Rumah Tangga koperasi.',
    ...(noted.length ? ['', 'MEMPERHATIKAN:', ...noted] : []),
    '',
    'MENETAPKAN:',
    `PERTAMA: ${decision}`,
    '',
    'KEDUA: Ketetapan ini berlaku sejak tanggal ditetapkan.',
  ].join('\n')

/** The five that every annual meeting passes, each tied to the agenda item that names its matter. */
export function standardDrafts(records: Reader, { id, year }: Meeting): Draft[] {
  const agendas = agendasOf(records, id)
  // The patterns ignore case and match inside longer words, except for `shu`, which must stand
  // alone so that a word merely containing those letters is not taken for it. The work plan is for
  // the year after the meeting's: 2029 gives 2030.
  const matters: [mentioned: RegExp, verb: string, matter: string][] = [
    [/tata tertib|tatib/i, 'Mengesahkan', 'Jadwal Acara dan Tata Tertib Sidang'],
    [/lpj/i, 'Menerima dan mengesahkan', `Laporan Pertanggungjawaban Pengurus Tahun Buku ${year}`],
    [/lhp/i, 'Menerima dan mengesahkan', `Laporan Hasil Pengawasan Tahun Buku ${year}`],
    [/\bshu\b/i, 'Menetapkan', `Pembagian Sisa Hasil Usaha Tahun Buku ${year}`],
    [/rapbk/i, 'Mengesahkan', `Rencana Kerja dan RAPBK Tahun Buku ${year + 1}`],
  ]
  // The first matching item wins. Without a match the draft is still written, with no item
  // attached.
  return matters.map(([mentioned, verb, matter]) => ({
    agendaId: agendas.find(({ title }) => mentioned.test(title))?.id ?? null,
    subject: `Pengesahan ${matter}`,
    summary: decree(matter, `${verb} **${matter}**.`),
  }))
}

/** It quotes the votes that have been counted on the item, and no running one. */
export function draftFor(records: Reader, { id, title }: Row<'cooperative/rat-agenda'>): Draft {
  const subject = stripAgendaTags(title)
  // An item may have had several votes, which follow one another here. The total is added up from
  // the options because the stored vote holds none: 12 and 5 give 17.
  const noted = records
    .find('cooperative/rat-vote', { agendaId: id, status: 'CLOSED' })
    .flatMap((vote) => [
      `Hasil pemungutan suara "${vote.title}":`,
      ...vote.options.map((option) => `- ${option.title}: ${option.voteCount} suara`),
      `Total Suara Masuk: ${vote.options.reduce((sum, { voteCount }) => sum + voteCount, 0)} suara`,
    ])
  return { agendaId: id, subject, summary: decree(subject, `Mengesahkan hasil pembahasan **${subject}**.`, noted) }
}

/**
 * The third decree of a meeting held on 2030-01-05 becomes TAP-03/RAT/KOP/2030. The year is that
 * of the meeting's date, which can differ from its `year`.
 */
export const numberOf = (place: number, { meetingDate }: Meeting) =>
  `TAP-${String(place).padStart(2, '0')}/RAT/KOP/${meetingDate.slice(0, 4)}`
