/*
 * Lays out a placement's facts and a table of its visits for printing. The rows arrive numbered
 * and labelled, and one without a visit is still printed, with a dotted date to fill in by hand.
 * periodText and gpsText turn record fields into text for the table and are exported for use
 * elsewhere. Nothing is loaded or stored here.
 */
import clsx from 'clsx'

import { formatTanggal } from '@/core/dates'
import { formatTenantTime, getTimezoneLabel } from '@/core/time'
import { NoteOrLines } from '@/internship/papers/parts'
import { type Penempatan, type PklVisit, classNameOf } from '@/internship/placements/rules'
import type { MonitoringRow } from '@/internship/visits/rules'
import { PaperFacts, ruled } from '@/print/preview/PaperTables'

import { formatLongDate } from './rules'

/**
 * A placement without an end date reads as running until "Selesai", so the text has two sides in
 * either case.
 */
export const periodText = ({ tanggal_mulai, tanggal_selesai }: Penempatan) =>
  `${formatTanggal(tanggal_mulai)} s/d ${tanggal_selesai ? formatTanggal(tanggal_selesai) : 'Selesai'}`

/**
 * Gives an empty text unless both coordinates are numbers other than 0, because Number turns null
 * into 0 and unreadable text into NaN, and both fail the test. Five decimals are kept, so -6.2 and
 * 106.8 become "-6.20000, 106.80000". The table relies on the empty text to leave the position
 * out.
 */
export const gpsText = ({ latitude, longitude }: PklVisit) =>
  Number(latitude) && Number(longitude) ? `${Number(latitude).toFixed(5)}, ${Number(longitude).toFixed(5)}` : ''

type Props = {
  /**
   * The student, partner and supervisor in it may be absent. A missing student number or class
   * prints as "-", and the partner's name and address are joined by a comma only when both exist.
   */
  placement: Penempatan
  /**
   * Printed in the order given. The index serves as both the printed number and the React key, so
   * it must not repeat. A row's date appears only if a time can be formatted from it, and the
   * position and photo marks appear only beside a visit that has a note.
   */
  rows: MonitoringRow[]
  /** Whether the partner initials each visit. */
  isInitialled?: boolean
}

/** An intern's placement and its visits, on paper. */
export const MonitoringTable = ({ placement, rows, isInitialled = true }: Props) => (
  <>
    <PaperFacts
      className="leading-snug"
      rows={[
        ['Nama Siswa', <b key="name">{placement.Siswa?.nama_siswa}</b>],
        ['NIS / Kelas', `${placement.Siswa?.nis || '-'} / ${classNameOf(placement) || '-'}`],
        ['Mitra DU/DI', [placement.Mitra?.nama, placement.Mitra?.alamat].filter(Boolean).join(', ')],
        ['Guru Pembimbing', placement.Pembimbing?.nama_guru],
        ['Periode PKL', periodText(placement)],
      ]}
    />
    <table className={clsx(ruled, 'my-3 text-[11px] leading-snug [&_td]:py-1 [&_td]:align-top')}>
      <thead className="bg-black/8">
        <tr>
          <th className="w-8">No</th>
          <th className="w-40">Kunjungan & Tanggal</th>
          <th>Temuan Guru Pembimbing</th>
          <th className="w-40">Catatan DU/DI</th>
          {isInitialled && <th className="w-20">Paraf & Cap</th>}
        </tr>
      </thead>
      <tbody>
        {rows.map(({ index, label, kunjungan: visit = {} }) => (
          <tr key={index} className="break-inside-avoid">
            <td className="text-center font-bold">{index}</td>
            <td>
              <b>{label}</b>
              {formatTenantTime(visit.tanggal) ? (
                <p>
                  {formatLongDate(visit.tanggal)}
                  <br />
                  {formatTenantTime(visit.tanggal)} {getTimezoneLabel()}
                </p>
              ) : (
                <p className="mt-1">Tgl: ..... / ..... / 20...</p>
              )}
            </td>
            <td>
              <NoteOrLines note={visit.catatan} />
              {visit.catatan && (gpsText(visit) || visit.foto_url) && (
                <p className="mt-1 border-t border-dashed border-black/50 pt-0.5 text-[9px] *:mr-2 *:inline-block">
                  {gpsText(visit) && <span>📍 GPS: {gpsText(visit)}</span>}
                  {visit.foto_url && <span>📷 Dokumentasi Foto Terverifikasi</span>}
                </p>
              )}
            </td>
            <td>
              <NoteOrLines note={visit.catatan_dudi} />
            </td>
            {isInitialled && <td className="text-center text-[9px] text-black/40">(Paraf & Cap)</td>}
          </tr>
        ))}
      </tbody>
    </table>
  </>
)
