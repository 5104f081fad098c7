/*
 * Shows one case with the sessions, summonses, visits and referrals that belong to it. Each kind
 * is queried by student and then narrowed to the case in the browser, by case id where the row has
 * one and otherwise by date. The rows are drawn by one shared list, which also covers loading and
 * the empty state. Everything beyond the sessions needs the view right.
 */
import { useQuery, type UseQueryResult } from '@tanstack/react-query'

import { formatTanggal } from '@/core/dates'
import { getTenantToday } from '@/core/time'
import { schoolDay } from '@/student-affairs/rules'
import { Facts } from '@/ui/cards/Facts'
import { Modal } from '@/ui/dialog/Modal'
import { Reading } from '@/ui/feedback/Feedback'
import { StudentChip } from '@/ui/people/StudentIdentityChip'

import { bpbkQueries, useCounsellorRights } from './queries'
import {
  CASE_CATEGORY_LABELS,
  CASE_PRIORITY_LABELS,
  CASE_STATUS_LABELS,
  VISIBILITY_LABELS,
  type KasusBK,
} from './rules'

/** A case, and what has been done about it. */
export default function CaseDetailModal({ record, onClose }: { record: KasusBK; onClose: () => void }) {
  // The query asks for all the student's sessions, and select picks those of this case. The cached
  // list stays whole, so opening another case of the same student can use it again.
  const sessions = useQuery({
    ...bpbkQueries.konseling.whole({ siswa_id: record.siswa_id }),
    select: (all) => all.filter(({ kasus_bk_id }) => kasus_bk_id === record.id),
  })
  // A code without a label is shown as it is, and the closing note appears for a case with status
  // SELESAI alone.
  return (
    <Modal title={record.judul} size="xl" onClose={onClose}>
      <div className="grid grid-cols-1 gap-3">
        <StudentChip student={record.Siswa} />
        <Facts
          facts={{
            Tanggal: formatTanggal(record.tanggal_kasus),
            Status: CASE_STATUS_LABELS[record.status] ?? record.status,
            Kategori: CASE_CATEGORY_LABELS[record.kategori] ?? record.kategori,
            Prioritas: CASE_PRIORITY_LABELS[record.prioritas] ?? record.prioritas,
          }}
        />
        <Facts
          facts={{
            Visibilitas: VISIBILITY_LABELS[record.visibility] ?? record.visibility,
            Kronologi: record.keterangan,
            ...(record.status === 'SELESAI' && { 'Catatan Penyelesaian': record.catatan_selesai }),
          }}
        />
        <Linked name="Sesi Konseling" query={sessions} line={(one) => [one.tanggal, one.masalah, one.solusi]} />
        {useCounsellorRights().view && <Interventions {...record} />}
      </div>
    </Modal>
  )
}

/**
 * A component of its own, so that its three queries run just when the view right is there; hooks
 * could not be called conditionally in the modal. The open time includes both ends: for a case
 * from 3 to 10 March, a visit on the 10th counts and one on the 11th does not. Without a closing
 * date there is no upper end.
 */
function Interventions({ id, siswa_id, tanggal_kasus, closed_at }: KasusBK) {
  const referrals = useQuery({
    ...bpbkQueries.rujukan.whole({ siswa_id }),
    select: (all) => all.filter(({ kasus_bk_id }) => kasus_bk_id === id),
  })
  // Visits name no case, and summonses not always one: those count that fall into the time when it was open.
  const isWhileOpen = (date: string) =>
    schoolDay(tanggal_kasus) <= schoolDay(date) &&
    (!closed_at || schoolDay(date) <= getTenantToday(new Date(closed_at)))
  const summonses = useQuery({
    ...bpbkQueries.pemanggilan.whole({ siswa_id }),
    // A summons that names a case is matched by that id alone, even if its date falls outside the
    // open time. One that names none goes by date, and so can appear under two cases that were
    // open together.
    select: (all) =>
      all.filter(({ kasus_bk_id, tanggal_pemanggilan }) =>
        kasus_bk_id ? kasus_bk_id === id : isWhileOpen(tanggal_pemanggilan),
      ),
  })
  const visits = useQuery({
    ...bpbkQueries.homeVisit.whole({ siswa_id }),
    select: (all) => all.filter(({ tanggal }) => isWhileOpen(tanggal)),
  })
  return (
    <>
      <Linked
        name="Pemanggilan Orang Tua"
        query={summonses}
        line={(one) => [one.tanggal_pemanggilan, one.alasan, one.keterangan_pertemuan]}
      />
      <Linked name="Kunjungan Rumah" query={visits} line={(one) => [one.tanggal, one.alasan, one.hasil]} />
      <Linked
        name="Rujukan"
        query={referrals}
        line={(one) => [one.tanggal_rujukan, one.pihak_rujukan, one.progres_terakhir]}
      />
    </>
  )
}

/**
 * Lets one list draw rows of different shapes: each caller maps its row to date, subject and
 * outcome, in that order.
 */
type LinkedProps<Row> = {
  name: string
  query: UseQueryResult<Row[]>
  line: (row: Row) => [date: string, about: string, outcome?: string | null]
}

/**
 * The loading or error state is shown only while there is no data, so rows already loaded remain
 * during a refresh. An empty list says so explicitly.
 */
const Linked = <Row extends { id: string }>({ name, query, line }: LinkedProps<Row>) => (
  <section className="border-t pt-2">
    <h3 className="font-semibold">{name}</h3>
    {!query.data && <Reading query={query} name={name} />}
    {query.data?.length === 0 && <p className="text-sm text-muted">Belum ada.</p>}
    {query.data?.map((row) => {
      // The outcome may be null or empty, as for a visit without a result yet; its line is then
      // left out.
      const [date, about, outcome] = line(row)
      return (
        <p key={row.id} className="py-1 text-sm">
          <span className="text-muted">{formatTanggal(date)}</span> • {about}
          {outcome && <span className="block text-muted">{outcome}</span>}
        </p>
      )
    })}
  </section>
)
