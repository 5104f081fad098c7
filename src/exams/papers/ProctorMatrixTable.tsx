/*
 * Draws one grade group's supervisor matrix as a table, with days as rows and rooms as columns.
 * Sizes come from the chosen preset, and the look flags switch photos, short names and proctors.
 * Each cell is found by room code in the day's assignments, so header and body must both run
 * through group.columns in the same order.
 */
import { StoredPhoto } from '@/ui/people/StoredPhoto'

import { MATRIX_PRINT_PRESETS, type PengawasMatrixGroup } from './proctorMatrix'

export type MatrixLook = {
  /**
   * Tied to the preset table's own keys, so a preset that does not exist there fails type
   * checking.
   */
  preset: keyof typeof MATRIX_PRINT_PRESETS
  hasPhotos: boolean
  hasShortNames: boolean
  hasProctors: boolean
}

/**
 * Sizes are set in points because the table is meant for paper: 9 becomes "9pt".
 */
const points = (size: number) => ({ fontSize: `${size}pt` })

type Props = { group: PengawasMatrixGroup; look: MatrixLook; shorten: (name: string) => string }

export function ProctorMatrixTable({ group, look, shorten }: Props) {
  const size = MATRIX_PRINT_PRESETS[look.preset]
  // Shared by the header and body cells. A style given after the spread replaces this one
  // entirely, which is why the day header spreads cell.style again to keep its padding. With the
  // fixed table layout, the width on that first header sets the day column, and the room columns
  // divide the rest.
  const cell = { className: 'border border-black', style: { padding: size.padding } }
  // Shortening affects only the visible text. The title attributes keep the full name, which also
  // helps where truncation cuts a long one.
  const named = (name: string) => (look.hasShortNames ? shorten(name) : name)
  // The photo and its fallback initial use the same dimensions, so a missing photo does not change
  // the row height.
  const circle = { width: size.photo, height: size.photo }
  return (
    <table
      className="w-full table-fixed border-collapse text-center font-sans leading-tight"
      style={{ letterSpacing: size.spacing }}
    >
      <thead className="bg-black/10">
        <tr>
          <th {...cell} style={{ ...cell.style, ...points(size.kelas), width: size.dayWidth }}>
            Hari, Tanggal
          </th>
          {group.columns.map(({ roomCode, namaKelas }) => (
            <th key={roomCode} {...cell}>
              <p style={points(size.kelas)}>{namaKelas}</p>
              <p className="font-normal" style={points(size.room)}>
                {roomCode}
              </p>
            </th>
          ))}
        </tr>
      </thead>
      <tbody>
        {group.days.map(({ dateKey, dayName, roomAssignments }) => (
          <tr key={dateKey} className="even:bg-black/4">
            <th {...cell}>
              <p style={points(size.weekday)}>{dayName}</p>
              <p className="font-normal text-black/60" style={points(size.date)}>
                {dateKey}
              </p>
            </th>
            {group.columns.map(({ roomCode }) => {
              // A room with no entry for this day falls back to an empty object, which leaves name
              // undefined and leads to the highlighted empty cell below.
              const { pengawasNama: name, pengawasFoto, proctors = [], later = [] } = roomAssignments[roomCode] ?? {}
              if (!name) {
                return (
                  <td
                    key={roomCode}
                    {...cell}
                    style={{ ...points(size.name), color: '#be123c', background: '#fff1f2' }}
                  >
                    <i>(Kosong)</i>
                  </td>
                )
              }
              // The first proctor is shown without a start time, and later ones with it: A from
              // 07:30 and B from 10:00 print as "P: A" and "P: 10:00 B". Later supervisors all
              // show their start. The entries in both lists are expected to have a name, as the
              // assertions rely on it.
              return (
                <td key={roomCode} {...cell}>
                  {look.hasPhotos && (
                    <StoredPhoto
                      foto={pengawasFoto}
                      alt=""
                      className="mx-auto rounded-full object-cover"
                      style={circle}
                      fallback={
                        <b
                          className="mx-auto grid place-items-center rounded-full bg-black/10"
                          style={{ ...circle, ...points(size.initial) }}
                        >
                          {name[0]?.toUpperCase()}
                        </b>
                      }
                    />
                  )}
                  <p title={name} className="truncate font-semibold" style={points(size.name)}>
                    {named(name)}
                  </p>
                  {look.hasProctors &&
                    proctors.map(({ start, proktorNama }, n) => (
                      <p key={n} title={`Proktor: ${proktorNama}`} className="truncate" style={points(size.proctor)}>
                        P: {n > 0 && start} {named(proktorNama!)}
                      </p>
                    ))}
                  {later.map(({ start, pengawasNama }, n) => (
                    <p key={n} title={pengawasNama} className="truncate" style={points(size.proctor)}>
                      {start} {named(pengawasNama!)}
                    </p>
                  ))}
                </td>
              )
            })}
          </tr>
        ))}
      </tbody>
    </table>
  )
}
