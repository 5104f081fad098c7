/*
 * Prints the minutes of a members' meeting as a portrait document inside a preview dialog. The
 * modal reads the meeting detail by its id and shows the letterhead, body and signatures on one
 * sheet. The body is built from the detail alone: attendance first, then the agenda items, then
 * plenary matters, then closed votes. One presidium object feeds both the side panel and the
 * signature block, so the two work from the same state.
 */
import { useQuery } from '@tanstack/react-query'

import { CoopDocumentKop } from '@/cooperative/papers/CoopDocumentKop'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useDocumentRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'

import { PresidiumPanel, PresidiumSignatures, usePresidium } from './Presidium'
import { ratQueries } from './queries'
import {
  agendaStatus,
  classifyAgendaItem,
  meetingHeading,
  decreeDate,
  isOver,
  plenaryResolutions,
  proceedingsOf,
  resultsOf,
  stripAgendaTags,
  type RatMeetingDetail,
  type RatMinute,
  type RatResolution,
} from './rules'

/**
 * The dialog, letterhead and signature block render before the detail has arrived, which is why
 * meeting is read with optional chaining here. Proceedings takes a complete meeting and is mounted
 * only once there is one.
 */
export default function RatProceedingsPrintModal({ meetingId, onClose }: { meetingId: string; onClose: () => void }) {
  const detail = useQuery(ratQueries.detail(meetingId))
  // The whole query object is handed over, not just its data, so the print preview can follow the
  // state of this read under the given label.
  useDocumentRead('Jalannya sidang', detail)
  const presidium = usePresidium(meetingId)
  const meeting = detail.data
  return (
    <UniversalDocumentModal
      title="Berita Acara Rapat Anggota"
      documentTitle="Berita_Acara_RAT"
      orientation="portrait"
      aside={<PresidiumPanel presidium={presidium} />}
      onClose={onClose}
    >
      <PrintDocumentSheet className="font-serif">
        <CoopDocumentKop subtitle={meetingHeading(meeting?.kind)} />
        {meeting && <Proceedings meeting={meeting} />}
        <PresidiumSignatures
          presidium={presidium}
          place={meeting?.location}
          date={meeting?.meetingDate}
          kind={meeting?.kind}
        />
      </PrintDocumentSheet>
    </UniversalDocumentModal>
  )
}

/**
 * Shared by the agenda, plenary and vote sections so their dividing rules match. Long unbroken
 * words wrap instead of running off the paper.
 */
const block = 'border-t border-dashed border-black py-2 wrap-break-word'

function Proceedings({ meeting }: { meeting: RatMeetingDetail }) {
  // The three figures come together from one source, either quorumStats or the meeting itself, so
  // attendance is not compared with a target from the other. The comparison further down is
  // inclusive: with a target of 51, 51 present prints "terpenuhi" and 50 prints "tidak terpenuhi".
  const { totalEligibleMembers, quorumTarget, actualAttendance } = meeting.quorumStats ?? meeting
  // Minutes with no agenda item attached have no numbered section to appear in, so they are
  // gathered for Pleno Umum.
  const plenary = meeting.minutes.filter(({ agenda }) => !agenda)
  // Pleno Umum appears when either list has an entry: no loose minutes and one resolution still
  // give the section.
  const adopted = plenaryResolutions(meeting)
  // Sessions in another status are left out, so no running tally gets into the printed record.
  const votes = meeting.votingSessions.filter(({ status }) => status === 'CLOSED')
  // Items are numbered by their position in proceedingsOf, so the first prints as "Acara 1"
  // whatever its title says. The tags are stripped only for the printed title; classifyAgendaItem
  // gets the title with its tags. Agenda sections may break across pages since their minutes can
  // be long, while a vote result is kept whole.
  return (
    <>
      <div className="mb-3 text-center font-bold">
        <h1 className="underline">BERITA ACARA</h1>
        <p className="uppercase">{meeting.title}</p>
        {!isOver(meeting.status) && (
          <p className="mx-auto mt-1 w-fit border-2 border-black px-3">DRAF, SIDANG BELUM DITUTUP</p>
        )}
      </div>
      <p>Tanggal: {decreeDate(meeting.meetingDate)}</p>
      <p>Tempat: {meeting.location || '-'}</p>
      <p className="mb-2">
        Kehadiran: {actualAttendance} dari {totalEligibleMembers} anggota. Kuorum {quorumTarget} anggota{' '}
        <b>{actualAttendance >= quorumTarget ? 'terpenuhi' : 'tidak terpenuhi'}</b>.
      </p>
      {proceedingsOf(meeting).map(({ agenda, minutes, withoutMinutes, resolution }, place) => (
        <section key={agenda.id} className={block}>
          <div className="flex break-after-avoid items-baseline justify-between gap-3">
            <h2>
              <b className="uppercase">
                Acara {place + 1}: {stripAgendaTags(agenda.title)}
              </b>{' '}
              <small className="border border-black px-1 whitespace-nowrap">
                {classifyAgendaItem(agenda.title).label}
              </small>
            </h2>
            <small className="whitespace-nowrap">Status: {agendaStatus(agenda)}</small>
          </div>
          {minutes.length ? <Minutes minutes={minutes} /> : <p className="italic">{withoutMinutes}</p>}
          {resolution && <Adopted resolution={resolution} />}
        </section>
      ))}
      {plenary.length + adopted.length > 0 && (
        <section className={block}>
          <h2 className="break-after-avoid font-bold uppercase">Pleno Umum</h2>
          <Minutes minutes={plenary} />
          {adopted.map((resolution) => (
            <Adopted key={resolution.id} resolution={resolution} />
          ))}
        </section>
      )}
      {votes.map(({ id, title, options, totalVotes }) => (
        <section key={id} className={`${block} break-inside-avoid`}>
          <h2 className="font-bold uppercase">Hasil Pemungutan Suara: {title}</h2>
          {resultsOf(options, totalVotes).map((option) => (
            <p key={option.id}>
              • {option.title}: {option.voteCount} suara ({option.percentage}%)
            </p>
          ))}
        </section>
      ))}
    </>
  )
}

/**
 * The number and title fields win over resolutionNo and subject, which serve as fallbacks when the
 * former are empty. The box is not split across two pages.
 */
const Adopted = ({ resolution }: { resolution: RatResolution }) => (
  <div className="mt-1 break-inside-avoid border border-black px-2 py-1">
    <p className="font-bold">Ketetapan Hukum Terbit: {resolution.number || resolution.resolutionNo}</p>
    <p>{resolution.title || resolution.subject}</p>
  </div>
)

/**
 * Returns a bare array, so an empty list prints nothing and the caller must supply its own text
 * for that case. The role appears only beside a speaker's name, and line breaks typed into the
 * content are kept.
 */
const Minutes = ({ minutes }: { minutes: RatMinute[] }) =>
  minutes.map(({ id, timeRecord, speakerName, speakerRole, topic, content, actionItem }) => (
    <div key={id} className="mt-1 ml-2 border-l border-black pl-3">
      <p>
        • [{timeRecord || 'Waktu Sidang'}] {speakerName && `${speakerName} (${speakerRole || 'Peserta'}): `}
        <b className="underline">{topic}</b>
      </p>
      <p className="whitespace-pre-line">{content}</p>
      {actionItem && <p className="italic">↳ Tindak Lanjut: {actionItem}</p>}
    </div>
  ))
