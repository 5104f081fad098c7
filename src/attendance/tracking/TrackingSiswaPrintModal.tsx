/*
 * Previews a student's month as a signed sheet, lets the signers be changed for this print, and
 * saves it as a PDF. The figures arrive ready through the props and the names from the school's
 * records, over which typed values are laid. Preview and PDF share one element: the letterhead,
 * the month's table and the signatures all sit inside the referenced block that is handed to the
 * saver. What is typed lives only as long as the dialog.
 */
import clsx from 'clsx'
import { X } from 'lucide-react'
import { useRef, useState } from 'react'
import toast from 'react-hot-toast'

import { useYearOfMonth } from '@/academic/periods/queries'
import { schoolYearOfMonth } from '@/academic/periods/rules'
import { useJenjang } from '@/academic/state'
import { formatTenantDateTime } from '@/core/dates'
import { fileWord } from '@/core/fileNames'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { OneLineCell } from '@/print/preview/PaperTables'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useLatestRead } from '@/print/preview/readiness'
import { saveSheets } from '@/print/preview/saveSheets'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { sheetSizes, type Orientation } from '@/print/preview/zoom'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { useDocumentSigners } from '@/print/signers/useDocumentSigners'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'

import { trackingMonthQuery } from './queries'
import { channelsAt, monthLabel, sessionLetter, signingDayOf, type ChannelSummary, type TrackingMatrix } from './rules'

type Props = Partial<
  Record<'siswaNis' | 'kelasNama' | 'jurusanNama' | 'waliKelasNama' | 'waliKelasNip', string | null>
> & {
  onClose: () => void
  siswaId: string
  siswaNama: string
  bulan: string
  matrixData: TrackingMatrix
  channelSummary: ChannelSummary
}

/**
 * Keys and labels of the editable fields. The signers' type is taken from the keys, and the panel
 * shows its inputs in this order.
 */
const fields = {
  titimangsa: 'Titimangsa Dokumen',
  waliNama: 'Nama Wali Kelas',
  waliNip: 'NIP Wali Kelas',
  kepsekNama: 'Nama Kepala Sekolah',
  kepsekNip: 'NIP Kepala Sekolah',
}
type Signers = Record<keyof typeof fields, string>

/** One student's month on one signed sheet. */
export default function TrackingSiswaPrintModal(props: Props) {
  const { onClose, siswaId, siswaNama, bulan } = props
  const [orientation, setOrientation] = useState<Orientation>('landscape')
  const [isBusy, setBusy] = useState(false)
  const [isEditing, setEditing] = useState(false)
  // Holds only the fields that were touched, so the others still follow the official names when
  // these arrive later.
  const [typed, setTyped] = useState<Partial<Signers>>({})
  // Whatever is to appear in the PDF must lie within this element.
  const sheet = useRef<HTMLDivElement>(null)
  // The signers are asked for by the school year of the printed month, not the current one, so an
  // older month gets the signers of its own year.
  const { city, kepsek } = useDocumentSigners({ tahunPelajaranId: useYearOfMonth(bulan)?.id })
  useLatestRead('Tracking presensi', trackingMonthQuery(siswaId, bulan))
  // Typed values come last and win. A field that was cleared stays empty and does not fall back to
  // the official name, since an empty string is a value too. The date beside the city is worked
  // out from the month and not from today.
  const signers: Signers = {
    titimangsa: `${city}, ${formatTenantDateTime(signingDayOf(bulan), { day: '2-digit' })}`,
    waliNama: props.waliKelasNama || 'Wali Kelas',
    waliNip: props.waliKelasNip ?? '',
    kepsekNama: kepsek.personName || 'Kepala Sekolah',
    kepsekNip: kepsek.nip ?? '',
    ...typed,
  }

  // The busy mark is lifted whether saving succeeds or fails; otherwise the button would keep its
  // waiting text.
  function savePdf() {
    setBusy(true)
    return saveSheets(sheet.current, {
      fileName: `Tracking_Presensi_${fileWord(siswaNama)}_${bulan || 'Bulan'}.pdf`,
      orientation,
      loading: 'Sedang merender PDF Matriks Tracking Presensi True WYSIWYG...',
      done: 'PDF Tracking Presensi berhasil diunduh!',
      failed: 'Gagal merender canvas, membuka dialog cetak browser...',
    }).finally(() => setBusy(false))
  }
  // Emptying the typed values is enough, because the official ones are worked out again on each
  // render.
  function reset() {
    setTyped({})
    toast.success('Pengaturan penandatangan dikembalikan ke profil resmi.')
  }

  // Closing the panel keeps what was typed; only the reset discards it. Each input shows the
  // effective value, so editing starts from the official name and stores the whole new text.
  const panel = isEditing && (
    <div className="order-last grid w-full grid-cols-2 gap-2 lg:grid-cols-5">
      <div className="col-span-full flex items-center gap-2">
        <h3 className="grow font-semibold">Konfigurasi Penandatangan Dokumen</h3>
        <AppButton variant="ghost" size="sm" onClick={reset}>
          Reset Default
        </AppButton>
        <IconButton small label="Tutup konfigurasi penandatangan" icon={X} onClick={() => setEditing(false)} />
      </div>
      {(Object.keys(fields) as (keyof Signers)[]).map((name) => (
        <AppInput
          key={name}
          label={fields[name]}
          placeholder={fields[name]}
          value={signers[name]}
          onChange={({ target }) => setTyped({ ...typed, [name]: target.value })}
        />
      ))}
    </div>
  )

  // The signature block's own date line is off, and the date goes above the principal's signature
  // instead. The parent's place carries no name, so it is left to be filled in by hand.
  return (
    <UniversalDocumentModal
      {...{ onClose, orientation }}
      title={`Cetak Laporan Tracking Presensi — ${siswaNama}`}
      subtitle={`Rekapitulasi multi-channel individual bulan ${monthLabel(bulan)} (TP. ${schoolYearOfMonth(bulan)})`}
      allowOrientationToggle
      allowLogoToggles
      onOrientationChange={setOrientation}
      onDownloadPdf={savePdf}
      downloadPdfText={isBusy ? 'Memproses...' : 'Unduh PDF'}
      subHeader={panel}
      extraActions={
        <AppButton
          variant="toolbarOutline"
          title="Atur Nama & NIP Penandatangan"
          onClick={() => setEditing(!isEditing)}
        >
          Penandatangan
        </AppButton>
      }
    >
      <PrintDocumentSheet orientation={orientation} className="p-8">
        <div ref={sheet}>
          <PrintHeader variant={orientation} />
          <Month {...props} orientation={orientation} />
          <UniversalDocumentSignatures
            layout="tri_party_row"
            showTitimangsa={false}
            spacingHeightMm={14}
            signerLeft={{ roleTitle: 'Orang Tua / Wali Siswa' }}
            signerCenter={{ roleTitle: 'Wali Kelas', personName: signers.waliNama, nip: signers.waliNip }}
            signerRight={{
              roleTitle: 'Kepala Sekolah',
              personName: signers.kepsekNama,
              nip: signers.kepsekNip,
              topDate: signers.titimangsa,
            }}
          />
        </div>
      </PrintDocumentSheet>
    </UniversalDocumentModal>
  )
}

/**
 * The body between letterhead and signatures: heading, line of particulars, table and totals. What
 * is not data for the table stays together as the student's particulars.
 */
function Month({ matrixData, channelSummary, orientation, ...about }: Props & { orientation: Orientation }) {
  const { records, mapel_list, summary_per_mapel } = matrixData
  // A fifth of the sheet's width, so it changes with the orientation: a width of 1000 would give
  // 200. The heading cell and the name cells take the same value, because a table of fixed layout
  // sets its columns by the first row.
  const subjectWidth = Math.round(sheetSizes[orientation].width / 5)
  // Which channels are listed depends on the kind of school. A total of 18 out of 20 at 90 percent
  // prints as "18/20", the unit and "(90%)"; a channel with no sessions prints a dash and no
  // misleading zero.
  const shares = channelsAt(useJenjang().isJenjangSmk).map(({ id, name, unit }) => {
    const share = channelSummary[id]
    return `${name}: ${share?.total_sesi ? `${share.hadir}/${share.total_sesi} ${unit} (${share.persentase}%)` : '-'}`
  })
  // Missing particulars such as the student number are filtered out before joining, so no stray
  // separators remain. In the table a dot means that the subject had no session that day, while a
  // dash in the last column means that there is no summary. The weekend's tint is for the screen
  // and disappears in print. The legend below is written by hand and has to follow the letters
  // used in the cells.
  return (
    <>
      <h1 className="text-center text-[14px] font-bold">LAPORAN TRACKING PRESENSI SISWA</h1>
      <p className="mb-1 text-center">
        {[
          about.siswaNama,
          about.siswaNis && `NIS ${about.siswaNis}`,
          about.kelasNama || 'Kelas',
          about.jurusanNama,
          monthLabel(about.bulan),
          `TP. ${schoolYearOfMonth(about.bulan)}`,
        ]
          .filter(Boolean)
          .join(' · ')}
      </p>
      <table className="w-full table-fixed text-center font-sans text-[9px]/[16px] **:border-black [&_td]:border [&_th]:border">
        <thead>
          <tr>
            <th style={{ width: subjectWidth }}>Mata Pelajaran</th>
            {records.map(({ date }) => (
              <th key={date}>{Number(date.slice(8))}</th>
            ))}
            <th className="w-9">%</th>
          </tr>
        </thead>
        <tbody>
          {mapel_list.map(({ id, nama_mapel }) => (
            <tr key={id}>
              <OneLineCell text={nama_mapel} size={9} width={subjectWidth} />
              {records.map(({ date, is_weekend, mapel_sessions }) => (
                <td key={date} className={clsx(is_weekend && 'bg-[#f1f3f6] print:bg-transparent')}>
                  {mapel_sessions?.[id] ? sessionLetter(mapel_sessions[id].status) : '·'}
                </td>
              ))}
              <td className="font-bold">{summary_per_mapel[id] ? `${summary_per_mapel[id].persentase}%` : '-'}</td>
            </tr>
          ))}
        </tbody>
      </table>
      <p className="text-[9px]">H hadir, T terlambat, S sakit, I izin, A alpa, D dispensasi, · tidak ada sesi</p>
      <p className="font-bold">{shares.join('  |  ')}</p>
    </>
  )
}
