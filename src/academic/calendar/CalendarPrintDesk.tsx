/*
 * Previews a school year's calendar in one of two layouts and offers the same sheets as a PDF. The
 * chosen layout decides the orientation, which sheets are rendered and how the PDF is fitted. The
 * months are worked out once and go whole to the landscape sheet, or in two halves to the portrait
 * ones, and the signers are resolved once for either layout. Because paper cannot scroll, the
 * agenda estimates its own height beforehand and picks its type size from that.
 */
import { useQuery } from '@tanstack/react-query'
import { useRef, useState } from 'react'

import { strukturQueries } from '@/academic/organisation/queries'
import { signingDayIn, type TahunPelajaran } from '@/academic/periods/rules'
import { academicQueries } from '@/academic/queries'
import { useJenjang } from '@/academic/state'
import { formatTenantDateTime, MONTH_NAMES } from '@/core/dates'
import { useLiveQuery } from '@/core/live'
import { errorText } from '@/core/request'
import { useRoleFlags } from '@/core/rights'
import { offerPdf } from '@/print/capture/offerPdf'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useLatestRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { useSignersRead } from '@/print/signers/useDocumentSigners'
import { TabSwitcher } from '@/ui/controls/Tabs'

import { CalendarPrintMonth, dayInks } from './CalendarPrintMonth'
import { resolveCalendarSigners, type CalendarSigners } from './calendarSigners'
import { kalenderQueries } from './queries'
import { eventsIn, formatEventDateRange, monthsOfYear, type CalendarEvent, type Month } from './rules'

type Props = { year: TahunPelajaran; events: CalendarEvent[]; onClose: () => void }

/** The year's calendar on paper: on one sheet for the notice board, or with a semester a page. */
export default function CalendarPrintDesk({ year, events, onClose }: Props) {
  // The type is drawn from the ids in `layouts`, so a tab added there is accepted here. Whatever
  // is not the landscape id is treated as the portrait layout.
  const [layout, setLayout] = useState<(typeof layouts)[number]['id']>('1-page-landscape')
  const sheets = useRef<HTMLDivElement>(null)
  // The result is not used here: the events that are drawn are those passed in as a prop.
  useLatestRead('Kalender akademik', kalenderQueries.events(year.id))
  const signers = useCalendarSigners(year)
  const isLandscape = layout === '1-page-landscape'
  // The order matters, because the semesters are cut by position: the first six months go to
  // Ganjil and the rest to Genap.
  const months = monthsOfYear(year.tahun)
  const sheet = { year, events, signers }
  const orientation = isLandscape ? 'landscape' : 'portrait'
  // The ref is read at the click, when the sheets are on the page, so the PDF shows the layout
  // being previewed. Slashes in the year would act as path separators in a file name and become
  // hyphens: 2025/2026 in the landscape layout gives
  // Kalender_Akademik_2025-2026_1-page-landscape.pdf.
  const savePdf = () =>
    offerPdf(sheets.current!, {
      fileName: `Kalender_Akademik_${year.tahun.replace(/[\\/]/g, '-')}_${layout}.pdf`,
      orientation,
      tall: isLandscape ? 'onePage' : 'shrink',
      loading: 'Menyiapkan file PDF Kalender Akademik...',
      done: 'PDF Kalender Akademik berhasil diunduh',
      failed: (error) => `Gagal membuat file PDF: ${errorText(error, 'Error tidak diketahui')}`,
    })
  // The key on the wrapper makes React build the sheets anew when the layout changes, and the ref
  // then points to the new element.
  return (
    <UniversalDocumentModal
      onClose={onClose}
      title="Cetak Kalender Akademik"
      subtitle={`Tahun Pelajaran ${year.tahun}`}
      orientation={orientation}
      downloadPdfText="Unduh PDF"
      onDownloadPdf={savePdf}
      subHeader={<TabSwitcher aria-label="Tata letak" options={layouts} activeTab={layout} onChange={setLayout} />}
    >
      <div ref={sheets} key={layout} className="grid gap-8">
        {isLandscape ? (
          <YearSheet {...sheet} months={months} />
        ) : (
          <>
            <SemesterSheet {...sheet} months={months.slice(0, 6)} name="Ganjil" />
            <SemesterSheet {...sheet} months={months.slice(6)} name="Genap" />
          </>
        )}
      </div>
    </UniversalDocumentModal>
  )
}

/**
 * The ids are also compared in `isLandscape` and end up in the name of the PDF, so renaming one
 * reaches further than the tabs.
 */
const layouts = [
  { id: '1-page-landscape', label: '1 Lembar Lanskap' },
  { id: '2-page-portrait', label: '2 Lembar Potret' },
] as const

function useCalendarSigners(year: TahunPelajaran) {
  // Undefined for the active year, which leaves the posts and school queries at their default.
  // Only another year is named to them, whereas the tree is asked for by id in both cases.
  const otherYear = year.is_active ? undefined : year.id
  const tree = useLiveQuery(strukturQueries.holders(year.id))
  const units = useQuery(strukturQueries.posts(otherYear))
  const sekolah = useQuery(academicQueries.sekolah(otherYear))
  useSignersRead(tree)
  useSignersRead(units)
  useSignersRead(sekolah)
  // The letterhead waits for the school's record.
  const tenant = useJenjang().sekolah
  const { user, isKurikulum } = useRoleFlags()
  // The signed-in user is put forward as deputy only with the curriculum role and only for the
  // active year. Holding that role now does not tell who held it in another year.
  const deputy = isKurikulum && year.is_active ? user : undefined
  // Runs at each render with whatever has arrived. A read that is still loading passes undefined,
  // so the resolver has to cope with missing data.
  const signers = resolveCalendarSigners({
    tree: tree.data,
    units: units.data,
    sekolah: sekolah.data,
    tenant,
    isOtherYear: !year.is_active,
    deputy,
  })
  return { ...signers, signingDay: signingDayIn(year) }
}

type Signers = CalendarSigners & { signingDay: string }
type SheetProps = { year: TahunPelajaran; events: CalendarEvent[]; signers: Signers; months: Month[] }

/**
 * Months count from 0, so 6 is July. The same number serves as index into the names and goes on to
 * the month grid.
 */
const printed = ({ year, month }: Month) => ({ name: MONTH_NAMES[month]!, year, monthIndex: month })

/**
 * Twelve months in four columns make three rows, with legend and signatures below them. The agenda
 * grows into what the fixed 700 pixels leave. agendaSize reckons with fixed pixel numbers of its
 * own, so a change to these widths or paddings has to be weighed against them.
 */
function YearSheet({ year, events, signers, months }: SheetProps) {
  return (
    <PrintDocumentSheet orientation="landscape" className="px-8 py-6">
      <PrintHeader variant="landscape" />
      <Title>Kalender Akademik Tahun Pelajaran {year.tahun}</Title>
      <div className="flex gap-4">
        <div className="grid w-[700px] shrink-0 grid-cols-4 content-start gap-2">
          {months.map((month) => (
            <CalendarPrintMonth key={month.month} compact month={printed(month)} events={events} />
          ))}
          <div className="col-span-4 grid gap-4">
            <Legend />
            <Signatures signers={signers} />
          </div>
        </div>
        <Agenda events={events} />
      </div>
    </PrintDocumentSheet>
  )
}

function SemesterSheet({ year, events, signers, months, name }: SheetProps & { name: string }) {
  // Keeps an event once if it falls in at least one month of this half, so an event found in both
  // halves is listed on both sheets. The month grids take the full list, since they look events up
  // by day anyway.
  const own = events.filter((event) => months.some((month) => eventsIn([event], month).length))
  return (
    <PrintDocumentSheet orientation="portrait" className="px-10 py-8">
      <PrintHeader />
      <Title>
        Kalender Akademik Semester {name} Tahun Pelajaran {year.tahun}
      </Title>
      <div className="mb-4 grid grid-cols-3 gap-3">
        {months.map((month) => (
          <CalendarPrintMonth key={month.month} month={printed(month)} events={events} />
        ))}
      </div>
      <Legend />
      <div className="mt-4 mb-8">
        <Agenda events={own} isWide />
      </div>
      <Signatures signers={signers} />
    </PrintDocumentSheet>
  )
}

const Title = ({ children }: { children: React.ReactNode }) => (
  <h2 className="mb-2 text-center font-bold uppercase" style={{ fontSize: 14 }}>
    {children}
  </h2>
)

/**
 * Fewer entries than there are kinds: PTS and PAS share one ink, so a single entry covers both
 * exams, and LAINNYA has the same background as MINGGU_EFEKTIF.
 */
const kinds = [
  ['Libur Nasional', dayInks.LIBUR_NASIONAL],
  ['Libur Sekolah', dayInks.LIBUR_SEKOLAH],
  ['Ujian', dayInks.PTS],
  ['Kegiatan', dayInks.KEGIATAN],
  ['Agenda Lain', dayInks.LAINNYA],
] as const

const Legend = () => (
  <div className="flex flex-wrap gap-x-4 gap-y-1 font-sans" style={{ fontSize: 9 }}>
    {kinds.map(([label, { background }]) => (
      <span key={label} className="flex items-center gap-1.5">
        <span className="rounded-xs size-2.5" style={{ background }} /> {label}
      </span>
    ))}
  </div>
)

/** What is written smaller cannot be read. */
const smallest = 6.5

/** The largest type in which the agenda keeps to its height, in pixels. Below the smallest, it does not. */
function agendaSize(events: CalendarEvent[], largest: number, room: number, width = 332) {
  const height = (size: number) => {
    // Letters that fit on one line of a title. 7.9 em go to the coloured mark (0.7) and the date
    // column (7.2) in Agenda, and a letter is taken as 0.52 em wide. At size 9.5 and width 332
    // that is (332 - 75.05) / 4.94, about 52 letters.
    const letters = (width - 7.9 * size) / (0.52 * size)
    // Each title takes whole lines of 1.3 em, the line height set in Agenda, plus 2 pixels for the
    // padding of its row. At size 9.5 a title of 60 letters needs two lines: 2 * 12.35 + 2 = 26.7
    // pixels.
    return events.reduce((sum, { judul }) => sum + Math.ceil(judul.length / letters) * 1.3 * size + 2, 0)
  }
  let size = largest
  // Also stops once the smallest size has failed, and then returns 6, which callers can tell from
  // a fit. With a room of 570, fifty one-line events settle at 7 (50 * 11.1 = 555), while
  // fifty-five still need 574.75 at 6.5 and so return 6.
  while (size >= smallest && height(size) > room) size -= 0.5
  return size
}

/** The events by date. A full year is written smaller, down to what can still be read. */
function Agenda({ events, isWide }: { events: CalendarEvent[]; isWide?: boolean }) {
  // The wide agenda is set in two columns, so its room is twice the height of one. Beside the
  // months there is a single column to begin with.
  const size = isWide ? agendaSize(events, 11.5, 2 * 215) : agendaSize(events, 9.5, 570)
  // Beside the months, more than some fifty events would run on to a second sheet.
  const isHalved = !isWide && size < smallest
  // When halved, the size is worked out afresh for two narrow columns of 140 pixels. The outer
  // maximum holds the text at 6.5 even if the estimate found no size that fits.
  const fontSize = Math.max(smallest, isHalved ? agendaSize(events, 9.5, 2 * 550, 140) : size)
  // The mark and the date column are measured in em and so shrink with the type, as agendaSize
  // assumes. If their widths or the line height change, the numbers there must change with them. A
  // kind without an ink of its own is drawn like LAINNYA.
  return (
    <div className="min-w-0 grow font-sans" style={{ fontSize, lineHeight: 1.3 }}>
      <h3 className="mb-1 border-b pb-0.5 font-bold uppercase" style={{ borderColor: '#334155' }}>
        Agenda
      </h3>
      <ul className={isWide ? 'columns-2 gap-6' : isHalved ? 'columns-2 gap-4' : ''}>
        {events.map(({ id, judul, jenis, tanggal_mulai, tanggal_selesai }) => (
          <li key={id} className="flex break-inside-avoid gap-1.5 py-px">
            <span
              className="rounded-xs mt-[0.3em] size-[0.7em] shrink-0"
              style={{ background: (dayInks[jenis] ?? dayInks.LAINNYA).background }}
            />
            <span className="w-[7.2em] shrink-0 font-semibold">
              {formatEventDateRange(tanggal_mulai, tanggal_selesai)}
            </span>
            <span className="min-w-0">{judul}</span>
          </li>
        ))}
      </ul>
    </div>
  )
}

const Signatures = ({ signers }: { signers: Signers }) => (
  <div className="flex break-inside-avoid justify-between" style={{ fontSize: 11, lineHeight: 1.35 }}>
    <Signer above="Mengetahui," office="Kepala Sekolah" name={signers.kepsekNama} nip={signers.kepsekNip} />
    <Signer
      above={`${signers.kota}, ${formatTenantDateTime(signers.signingDay)}`}
      office="Wakasek Bidang Kurikulum"
      name={signers.kurikulumNama}
      nip={signers.kurikulumNip}
    />
  </div>
)

/**
 * The wide margin above the name leaves room for a handwritten signature.
 */
const Signer = ({ above, office, name, nip }: { above: string; office: string; name: string; nip: string }) => (
  <div>
    <div>{above}</div>
    <div>{office},</div>
    <div className="mt-11 font-bold underline">{name}</div>
    <div>NIP. {nip}</div>
  </div>
)
