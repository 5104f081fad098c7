/*
 * Draws one student's login card for printing: header, personal and login details, a photo or QR
 * box, and the exam schedule. What a class shares comes in as context, while the participant
 * supplies the rest. The grid option picks a set of measures in millimetres, and from these follow
 * the sizes of the card, its pictures and its text.
 */
import type { LoginCardParticipant, RoomMapping } from '@/exams/rules'
import { normalizeStudentIdentity } from '@/students/identity/rules'
import { StoredPhoto } from '@/ui/people/StoredPhoto'
import { QrCode } from '@/ui/scan/QrCode'

import { buildQuickLoginPayload, type CardScheduleDay, type QrPayloadMode } from './cards'

export type CardOptions = {
  showLogo: boolean
  showPhoto: boolean
  showQr: boolean
  showPassword: boolean
  /**
   * Also decides how many cards go on a sheet, so the measures chosen here must fit that number.
   */
  gridMode: '6_per_page' | '4_per_page'
  /**
   * Affects the code in the header; the one in the lower box has a fixed size per grid.
   */
  qrSize: 'jumbo' | 'standard'
  qrPlacement: 'header' | 'photo_box'
  qrPayload: QrPayloadMode
}

/** What all cards of a class have in common. */
export type CardContext = {
  room: RoomMapping
  options: CardOptions
  /**
   * May be empty: the card then says that the schedule is still to be announced.
   */
  schedule: CardScheduleDay[]
  eventName: string
  year: string
  /**
   * The label of the time zone, printed after the times.
   */
  zone: string
  logo: string
  isSample: boolean
}

/** In millimetres. */
const sizes = {
  '6_per_page': { card: 90, logo: 11, jumbo: 19.5, standard: 16.5, column: 21, box: 20.5, photo: [20, 28], font: 7.5 },
  '4_per_page': { card: 135, logo: 14, jumbo: 23, standard: 20, column: 24, box: 23.5, photo: [23, 31], font: 8.5 },
}

/**
 * One argument gives a square, so mm(11) is 11 by 11 mm; photos pass width and height.
 */
const mm = (width = 0, height = width) => ({ width: `${width}mm`, height: `${height}mm` })

export function CbtKartuLoginCard({ participant, ...context }: CardContext & { participant: LoginCardParticipant }) {
  const { room, options, schedule, logo } = context
  const { username, pin } = participant
  // Both grids fill the same height in two columns: three rows of 90 mm or two of 135 mm make 270
  // mm, before gaps.
  const size = sizes[options.gridMode]
  const person = normalizeStudentIdentity(participant)
  // Falsy when codes are switched off or the student has no PIN; the places that show a code test
  // for this.
  const code = options.showQr && pin && buildQuickLoginPayload(username, pin, options.qrPayload)
  const [first] = schedule
  // The student's own session wins. Otherwise the first day of the schedule stands in, and without
  // a schedule a dash is printed.
  const session = participant.sesi_ujian || (first ? `${first.sesi} (${first.waktu} ${context.zone})` : '-')
  // Label, value and optional style of each line. The labels serve as React keys and must stay
  // distinct. A hidden password is shown as ten dots whatever its length, and a student without a
  // PIN is marked as having no account.
  const lines = [
    ['Nama Peserta', participant.nama_siswa.toUpperCase(), 'font-bold'],
    ['NISN', participant.nisn || '-'],
    ['Tempat, Tanggal Lahir', person.ttlFormatted],
    ['Username / NISN', username, 'font-mono font-bold'],
    ['Password', pin ? (options.showPassword ? pin : '••••••••••') : 'Belum memiliki akun', 'font-mono font-bold'],
    ['ID Proktor / Ruang', `${room.slot_ruang} / ${room.nama_ruang} (${room.nama_kelas})`],
    ['Gelombang / Sesi', `Gelombang 1 / ${session}`],
  ]

  // A dashed frame of photo size, so the layout keeps its shape when there is nothing to show. The
  // words are used as keys and must differ from one another.
  const blank = (...words: string[]) => (
    <div className="grid content-center border border-dashed border-black text-center" style={mm(...size.photo)}>
      {words.map((word) => (
        <span key={word}>{word}</span>
      ))}
    </div>
  )
  const boxedCode = code && (
    <div
      title="Pindai QR ini untuk login instan tanpa ketik password"
      className="text-center font-bold"
      style={{ fontSize: '5pt' }}
    >
      <QrCode text={code} style={mm(size.box)} />
      SCAN CEPAT CBT
    </div>
  )
  // Chooses what stands to the left of the schedule. Placing the code in the photo box takes
  // precedence over the photo, even if photos are switched on.
  function lowerBox() {
    if (options.qrPlacement === 'photo_box') return boxedCode || blank('QR KOSONG')
    const none = blank('PASFOTO', '3 × 4')
    // With photos off the space goes to the code, even when the header already carries one;
    // without a code, an empty photo frame remains for pasting in a picture.
    if (!options.showPhoto) return boxedCode || none
    return (
      <StoredPhoto foto={participant.foto} alt="" fallback={none} className="object-cover" style={mm(...size.photo)} />
    )
  }

  // The height is a minimum, so long content makes the card grow rather than being cut off. Sizes
  // given in em below follow the font size set here.
  return (
    <article
      className="relative flex break-inside-avoid flex-col gap-1 border border-black p-2 font-sans leading-tight"
      style={{ minHeight: `${size.card}mm`, fontSize: `${size.font}pt` }}
    >
      <header className="flex items-center gap-2 border-b-2 border-black pb-1">
        {options.showLogo && (
          <img
            src={logo}
            alt=""
            className="shrink-0 object-contain"
            style={mm(size.logo)}
            onError={({ currentTarget }) => (currentTarget.style.visibility = 'hidden')}
          />
        )}
        <div className="min-w-0 grow text-center font-bold uppercase">
          <p style={{ fontSize: '1.5em' }}>KARTU LOGIN</p>
          <p>{context.eventName}</p>
          <p className="font-normal">Tahun Pelajaran {context.year}</p>
        </div>
        {code && options.qrPlacement === 'header' && (
          <div
            title={`Ukuran QR: ${options.qrSize === 'jumbo' ? '19.5mm (Jumbo Inkjet)' : '16.5mm (Standar)'} • Pindai untuk login instan`}
          >
            <QrCode text={code} style={mm(size[options.qrSize])} />
          </div>
        )}
      </header>
      <dl className="grid grid-cols-[auto_auto_1fr] gap-x-1 gap-y-px">
        {lines.map(([label, value, look]) => (
          <div key={label} className="contents">
            <dt className="whitespace-nowrap">{label}</dt>
            <dd aria-hidden>:</dd>
            <dd className={look}>{value}</dd>
          </div>
        ))}
      </dl>
      <div className="flex items-start gap-2">
        <div className="shrink-0" style={{ width: `${size.column}mm` }}>
          {lowerBox()}
        </div>
        {schedule.length ? (
          <Schedule days={schedule} zone={context.zone} />
        ) : (
          <p>Jadwal ujian akan diumumkan panitia.</p>
        )}
      </div>
      {context.isSample && (
        <b className="absolute inset-0 grid -rotate-20 place-items-center text-black/25" style={{ fontSize: '40pt' }}>
          CONTOH
        </b>
      )}
    </article>
  )
}

/** A week with several exams a day is set smaller: each sheet would else take two. */
const isFull = (days: CardScheduleDay[]) => days.flatMap(({ mapelList }) => mapelList).join(', ').length > 150

/**
 * The font is relative to the card's: on a card set in 7.5pt, a full week is printed at 5.25pt and
 * a lighter one at about 6.4pt. Rows are keyed by position, as the same day may occur more than
 * once.
 */
const Schedule = ({ days, zone }: { days: CardScheduleDay[]; zone: string }) => (
  <table className="w-full border-collapse" style={{ fontSize: isFull(days) ? '0.7em' : '0.85em' }}>
    <thead>
      <tr className="*:border *:border-black *:px-0.5">
        <th>Hari, Tanggal</th>
        <th>Mata Pelajaran</th>
        <th className="whitespace-nowrap">Waktu ({zone})</th>
      </tr>
    </thead>
    <tbody>
      {days.map(({ hariLabel, tanggal, mapelList, waktu }, n) => (
        <tr key={n} className="*:border *:border-black *:px-0.5">
          <td className="whitespace-nowrap">{[hariLabel, tanggal].filter(Boolean).join(', ')}</td>
          <td>{mapelList.join(', ')}</td>
          <td className="whitespace-nowrap">{waktu}</td>
        </tr>
      ))}
    </tbody>
  </table>
)
