/*
 * Prints an intern's journal as a portrait sheet in a preview dialog: letterhead, identity, one
 * table row per day, and three signatures. JournalPrint supplies the dialog and registers the read
 * of the days, then passes its data on to the sheet unchanged. The sheet takes the days in the
 * order given, numbering them from 1 without sorting or filtering. Each row decides for itself how
 * to show a day of leave, a timeline or plain text.
 */
import clsx from 'clsx'

import { formatTanggal } from '@/core/dates'
import { getTenantToday } from '@/core/time'
import { DOTTED_NAME, PaperTitle } from '@/internship/papers/parts'
import { pklQueries } from '@/internship/placements/queries'
import { type Penempatan, isLeave, type AbsensiPkl } from '@/internship/placements/rules'
import { formatLongDate } from '@/internship/rules'
import { renderPhotoStrip, renderPrintAttendanceTimeline } from '@/internship/timelines'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { usePrintHeaderData } from '@/print/letterhead/usePrintHeaderData'
import { resolveSchoolYearLabel, signingCity } from '@/print/pdf/headings'
import { ruled } from '@/print/preview/PaperTables'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useLatestRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'

import { readJournal } from './journal'

/**
 * The printed name comes from user, while the student number and programme come from the
 * placement, so both have to belong to the same intern.
 */
type Props = { user: { full_name?: string } | null; studentPkl: Penempatan; rawAbsensiHistory: AbsensiPkl[] }

export default function JournalPrint({ onClose, ...journal }: Props & { onClose: () => void }) {
  // Its result is not used: the rows printed are those in rawAbsensiHistory. The id has to be that
  // of the printed placement, or the read would concern another intern's days.
  useLatestRead('Presensi PKL', pklQueries.days(journal.studentPkl.id))
  return (
    <UniversalDocumentModal title="Jurnal Kegiatan PKL" subtitle={journal.studentPkl.Mitra?.nama} onClose={onClose}>
      <HubinPrintJurnalPkl {...journal} />
    </UniversalDocumentModal>
  )
}

function HubinPrintJurnalPkl({ user, studentPkl, rawAbsensiHistory: days }: Props) {
  const { Siswa, SiswaAkademik, Mitra, Pembimbing, tanggal_mulai, tanggal_selesai } = studentPkl
  const { rawSekolah, rawTenant } = usePrintHeaderData()
  // The tenant's date, printed beside the city above the intern's signature.
  const today = getTenantToday()
  // Each line holds two pairs of label and value, which the table below spreads over six cells
  // with a colon after each label. A missing partner, number or supervisor prints as a dash, and
  // the programme falls back from nama_jurusan to nama and then to a general wording. The bold
  // names carry a key because they are elements inside an array.
  const identity = [
    [
      'Nama Siswa',
      <b key="name" className="uppercase">
        {user?.full_name}
      </b>,
      'Mitra Industri (DUDI)',
      <b key="partner">{Mitra?.nama || '-'}</b>,
    ],
    ['NIS / NISN', Siswa?.nis || '-', 'Guru Pembimbing', Pembimbing?.nama_guru || '-'],
    [
      'Program Keahlian',
      Siswa?.Jurusan?.nama_jurusan || Siswa?.Jurusan?.nama || 'Keahlian SMK',
      'Periode PKL',
      `${formatLongDate(tanggal_mulai)} s.d ${formatLongDate(tanggal_selesai)}`,
    ],
  ]
  // The school year comes from the student's academic record, or is worked out from the start of
  // the placement when that is missing. Without days, one row spans the five columns, so its
  // colSpan has to follow the header. Unknown signers get a dotted line in place of a name.
  return (
    <PrintDocumentSheet id="print-jurnal-area" orientation="portrait">
      <PrintHeader variant="portrait" />
      <PaperTitle title="JURNAL KEGIATAN PRAKTIK KERJA LAPANGAN (PKL)">
        <i>
          Kurikulum Merdeka (Tahun Ajaran{' '}
          {SiswaAkademik?.tahunPelajaran?.tahun || resolveSchoolYearLabel(tanggal_mulai)})
        </i>
      </PaperTitle>
      <table className="mb-3 w-full font-sans text-[11px] [&_td]:pr-1.5 [&_td]:align-top">
        <tbody>
          {identity.map(([label, value, otherLabel, otherValue], line) => (
            <tr key={line}>
              <td className="whitespace-nowrap">{label}</td>
              <td>:</td>
              <td>{value}</td>
              <td className="whitespace-nowrap">{otherLabel}</td>
              <td>:</td>
              <td>{otherValue}</td>
            </tr>
          ))}
        </tbody>
      </table>
      <table className={clsx(ruled, 'mb-6 font-sans text-[10px] [&_td]:py-1')}>
        <thead className="bg-black/8 text-[9px] uppercase">
          <tr>
            <th className="w-8">No</th>
            <th className="w-20">Hari / Tanggal</th>
            <th>Deskripsi Kegiatan & Dokumentasi Jurnal PKL</th>
            <th className="w-18">Status</th>
            <th className="w-18">Validasi</th>
          </tr>
        </thead>
        <tbody className="text-center">
          {days.map((day, place) => (
            <DayRow key={day.id || place} day={day} number={place + 1} />
          ))}
          {days.length === 0 && (
            <tr>
              <td colSpan={5} className="text-black/55 italic">
                Belum ada data jurnal kegiatan terdaftar.
              </td>
            </tr>
          )}
        </tbody>
      </table>
      <UniversalDocumentSignatures
        layout="tri_party_row"
        showTitimangsa={false}
        spacingHeightMm={16}
        signerLeft={{
          headerPrefix: 'Mengetahui,',
          roleTitle: 'Guru Pembimbing PKL',
          personName: Pembimbing?.nama_guru || DOTTED_NAME,
        }}
        signerCenter={{
          headerPrefix: 'Mengetahui,',
          roleTitle: 'Pembimbing Industri (DUDI)',
          personName: DOTTED_NAME,
          nip: 'Instruktur Lapangan',
        }}
        signerRight={{
          headerPrefix: `${signingCity(rawSekolah, rawTenant)}, ${formatLongDate(today)}`,
          roleTitle: 'Siswa Praktikan',
          personName: user?.full_name || DOTTED_NAME,
          nip: Siswa?.nis && `NIS. ${Siswa.nis}`,
        }}
      />
    </PrintDocumentSheet>
  )
}

/**
 * The date takes two calls, one for the weekday alone and one for the date in digits. A day of
 * leave prints its reason, with photos only if the day has an image; another day prints its
 * timeline, preceded by the remark when there was no arrival time. When readJournal finds no
 * entries in kegiatan, its text is printed as it stands, so notes that are not a structured
 * journal are not lost. A row is kept whole across page breaks, and an unverified day gets an
 * empty dotted line.
 */
const DayRow = ({ day, number }: { day: AbsensiPkl; number: number }) => (
  <tr className="break-inside-avoid">
    <td>{number}</td>
    <td>
      <b>{formatTanggal(day.tanggal, { weekday: 'long', day: undefined, month: undefined, year: undefined })}</b>
      <br />
      <span className="text-[9px] text-black/60">{formatTanggal(day.tanggal, { month: '2-digit' })}</span>
    </td>
    <td className="text-left align-top">
      {isLeave(day) ? (
        <div className="flex items-center justify-between gap-2">
          Keterangan: {day.keterangan || '-'}
          {day.image_url && renderPhotoStrip(day.kegiatan, day.image_url)}
        </div>
      ) : (
        <>
          {/* At a competition, say. */}
          {!day.jam_masuk && day.keterangan && <p>Keterangan: {day.keterangan}</p>}
          {renderPrintAttendanceTimeline(day)}
        </>
      )}
      {!readJournal(day.kegiatan) && day.kegiatan}
    </td>
    <td className="text-[9px] font-bold">{day.status}</td>
    <td>
      {day.is_verified ? (
        <span className="grid justify-items-center text-[8px] text-[#047857]">
          <span className="grid size-4 place-items-center rounded-full border border-current">✓</span> Verified
        </span>
      ) : (
        <span className="mt-4 block border-b border-dotted border-black" />
      )}
    </td>
  </tr>
)
