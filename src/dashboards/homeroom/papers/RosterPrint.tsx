/*
 * Prints the cleaning roster, one column for each regu, in a paper that begins in landscape. The
 * table is exported apart from the paper, so it can also be shown without the frame.
 */
import { coordinatorOf, type Regu } from '@/dashboards/homeroom/rules'

import { PaperFrame, type PaperProps } from './PaperFrame'

export default function RosterPrint({ regus, ...paper }: PaperProps & { regus: Regu[] }) {
  return (
    <PaperFrame {...paper} name="Jadwal Piket" heading="Jadwal Piket Kebersihan Kelas" isWide>
      <RosterTable regus={regus} />
    </PaperFrame>
  )
}

/**
 * Head and body walk the same `regus` in the same order, which keeps each day above its members.
 * The fixed layout gives all columns equal width, however long the names are. Day names serve as
 * keys and so must differ.
 */
export const RosterTable = ({ regus }: { regus: Regu[] }) => (
  <table className="w-full table-fixed border-collapse" style={{ fontSize: 10, lineHeight: 1.25 }}>
    <thead>
      <tr className="*:border *:border-black *:p-1">
        {regus.map(({ dayName, reguName }) => (
          <th key={dayName}>
            {dayName.toUpperCase()} ({reguName})
          </th>
        ))}
      </tr>
    </thead>
    <tbody>
      <tr className="align-top *:border *:border-black *:p-1.5">
        {regus.map((regu) => (
          <td key={regu.dayName}>{regu.members.length ? <Members regu={regu} /> : '-'}</td>
        ))}
      </tr>
    </tbody>
  </table>
)

/**
 * The coordinator stands in the box and again in the numbered list, so the numbers run up to the
 * regu's full size. A member without NIS and gender is printed as `- (S)`.
 */
function Members({ regu }: { regu: Regu }) {
  const coordinator = coordinatorOf(regu)
  return (
    <>
      {coordinator && (
        <div className="mb-1.5 border border-black p-1">
          <p>Koordinator Regu:</p>
          <p className="font-bold">{coordinator.nama}</p>
          <p>NIS: {coordinator.nis || '-'}</p>
        </div>
      )}
      <p className="font-bold">Anggota Regu:</p>
      {regu.members.map(({ siswaId, nama, nis, gender }, n) => (
        <div key={siswaId} className="mt-0.5 flex gap-1">
          <span>{n + 1}.</span>
          <p>
            {nama} <span className="block" style={{ fontSize: 8 }}>{`${nis || '-'} (${gender || 'S'})`}</span>
          </p>
        </div>
      ))}
    </>
  )
}
