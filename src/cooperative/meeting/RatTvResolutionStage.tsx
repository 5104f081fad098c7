/*
 * Presents a meeting's resolutions one at a time as a decree page for the hall's screen. The
 * arrows and the chips both set one index, and the page is drawn from the resolution at that
 * index. The signature area shows only the names of the seats, so unlike the print preview this
 * stage needs no presidium data.
 */
import { ChevronLeft, ChevronRight, ScrollText } from 'lucide-react'
import { useState } from 'react'

import { CoopDocumentKop } from '@/cooperative/papers/CoopDocumentKop'
import { IconButton } from '@/ui/controls/AppButton'
import { Chip } from '@/ui/controls/Chip'
import { Notice } from '@/ui/feedback/Feedback'

import { DecreeBody } from './ResolutionTextRenderer'
import { decreeDate, isAdopted, meetingHeading, meetingTitle, type RatMeetingKind, type RatResolution } from './rules'

/**
 * Everything is optional: a missing list counts as empty, and a missing location has a fallback
 * text below.
 */
type Props = {
  resolutions?: RatResolution[]
  coopName?: string
  meetingKind?: RatMeetingKind
  meetingLocation?: string
  meetingDate?: string
}

export function RatTvResolutionStage({ resolutions = [], coopName, meetingKind, ...meeting }: Props) {
  const { meetingLocation, meetingDate } = meeting
  const [chosen, choose] = useState(0)
  // The list can shrink between reads while chosen stays as it was. An index past the end shows
  // the first resolution instead: 4 in a list of 3 gives 0. The arrows step from place, not from
  // chosen, so they continue from what is on screen.
  const place = chosen < resolutions.length ? chosen : 0
  const resolution = resolutions[place]
  // Reached when the list is empty, as place is then 0 and nothing stands there. This check must
  // come before the page below, which reads the resolution without guarding.
  if (!resolution) {
    return (
      <Notice
        icon={ScrollText}
        title="Belum Ada Surat Ketetapan (TAP RAT) yang Diterbitkan"
        text="Layar panggung akan menampilkan naskah ketetapan resmi ini saat draf TAP RAT disahkan oleh Presidium Sidang."
      />
    )
  }
  // The page keeps black text on white whatever theme is chosen, like paper. The stamp appears
  // only for resolutions that isAdopted accepts, so a draft can be shown without looking passed.
  return (
    <div className="mx-auto grid max-w-5xl grid-cols-1 gap-4">
      <nav aria-label="Ketetapan" className="flex flex-wrap items-center gap-2">
        <IconButton
          label="Ketetapan sebelumnya"
          icon={ChevronLeft}
          disabled={place === 0}
          onClick={() => choose(place - 1)}
        />
        <b>
          TAP {place + 1} dari {resolutions.length}
        </b>
        <IconButton
          label="Ketetapan berikutnya"
          icon={ChevronRight}
          disabled={place === resolutions.length - 1}
          onClick={() => choose(place + 1)}
        />
        {resolutions.map(({ id, resolutionNo }, other) => (
          <Chip key={id} isOn={other === place} onClick={() => choose(other)}>
            {resolutionNo || `TAP 0${other + 1}`}
          </Chip>
        ))}
      </nav>
      <article className="rounded-md border bg-white p-4 font-serif text-black lg:p-10 lg:text-xl">
        {isAdopted(resolution) && (
          <p className="mb-4 ml-auto w-fit -rotate-3 border-4 border-green-solid px-3 py-1 font-sans font-bold text-green-solid">
            DISAHKAN SECARA PARIPURNA
          </p>
        )}
        <CoopDocumentKop
          coopNameFallback={coopName}
          subtitle={meetingHeading(meetingKind)}
          subtext="Ketetapan Resmi Berdasarkan UU No. 25 Tahun 1992 tentang Perkoperasian"
        />
        <DecreeBody resolution={resolution} kind={meetingKind} />
        <div className="mt-6 text-right">
          <p>Ditetapkan di: {meetingLocation || 'Aula Sidang Pleno RAT'}</p>
          <p>Pada tanggal: {decreeDate(meetingDate)}</p>
        </div>
        <p className="mt-4 text-center font-bold">PRESIDIUM SIDANG {meetingTitle(meetingKind)}</p>
        <div className="mt-16 grid grid-cols-3 gap-6 text-center">
          {['Ketua Sidang', 'Sekretaris Sidang', 'Anggota Presidium'].map((seat) => (
            <p key={seat} className="border-t border-black pt-1">
              {seat}
            </p>
          ))}
        </div>
      </article>
    </div>
  )
}
