/*
 * Draws the parts of a leave request that the request form and the desk's table have in common.
 * LeaveImpact fetches nothing: it is handed a query result, so its caller decides which period is
 * looked up and when. OwnRequests runs its own query and joins the status badge to the shared
 * deletion, so a request is removed with the same question wherever it is listed.
 */
import { useQuery, type UseQueryResult } from '@tanstack/react-query'
import clsx from 'clsx'
import { Trash2 } from 'lucide-react'

import { formatHariTanggal, formatPukul } from '@/core/dates'
import { getTenantToday, getTimezoneLabel } from '@/core/time'
import { IconButton } from '@/ui/controls/AppButton'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'
import { FormSection } from '@/ui/form/FormModal'

import { guruIzinQueries } from './queries'
import { leaveKindText, type LeaveImpactPreview, type TeacherLeaveRequest, leavePeriodText } from './rules'
import { useDeleteLeave } from './writes'

/**
 * Whatever is neither PENDING nor DISETUJUI falls through to the red badge, so a newly introduced
 * status would read "Ditolak" until it gets a branch here.
 */
export const LeaveStatus = ({ status }: { status: string }) =>
  status === 'PENDING' ? (
    <Badge variant="warning">Menunggu</Badge>
  ) : status === 'DISETUJUI' ? (
    <Badge variant="success">Disetujui</Badge>
  ) : (
    <Badge variant="danger">Ditolak</Badge>
  )

/** The lessons that an absence touches. `hasMarks` shows which of them an earlier request covers. */
export function LeaveImpact({
  impact,
  hasMarks = true,
}: {
  /**
   * The whole query result is taken, not just its data, because loading, failure and an empty
   * answer are worded differently below.
   */
  impact: UseQueryResult<LeaveImpactPreview>
  hasMarks?: boolean
}) {
  // Days without lessons are dropped, but missing data stays undefined. That keeps "not known yet"
  // apart from an empty array, which alone brings up the "no lessons" line. When a refetch fails
  // after an earlier success, the old days stay and the error is held back.
  const days = impact.data?.filter(({ sessions }) => sessions.length)
  return (
    <div className="col-span-full grid max-h-56 gap-2 overflow-y-auto text-sm">
      {impact.isError && !days && <Reading query={impact} name="Jadwal" />}
      {impact.isPending && <p className="text-muted">Memeriksa jadwal...</p>}
      {days?.length === 0 && <p className="text-muted">Tidak ada jadwal mengajar pada waktu ini.</p>}
      {days?.map(({ date, sessions }) => (
        <div key={date}>
          <p className="font-semibold">{formatHariTanggal(date)}</p>
          <ul className="grid gap-0.5">
            {sessions.map(({ id, nama_kelas, nama_mapel, jam_mulai, jam_selesai, existing_leave }) => {
              // Ignoring the earlier request here switches off both marks at once. An earlier
              // request with another status, such as a refused one, also leaves the row neutral.
              const earlier = hasMarks ? existing_leave : undefined
              const isApproved = earlier?.status === 'DISETUJUI'
              const isWaiting = earlier?.status === 'PENDING'
              return (
                <li
                  key={id}
                  className={clsx(
                    'flex flex-wrap gap-x-2 rounded-sm px-2 py-1',
                    isApproved ? 'bg-success-soft' : isWaiting ? 'bg-warning-soft' : 'bg-sunken',
                  )}
                >
                  <span className="grow">
                    <span className="font-medium">{nama_kelas}</span> • {nama_mapel}
                  </span>
                  {formatPukul(jam_mulai, jam_selesai)} {getTimezoneLabel()}
                  {isApproved && <span className="font-medium">✅ Disetujui ({leaveKindText(earlier.tipe_izin)})</span>}
                  {isWaiting && <span className="font-medium">⏳ Menunggu Verifikasi</span>}
                </li>
              )
            })}
          </ul>
        </div>
      ))}
    </div>
  )
}

export const useLeaveDeletion = () =>
  useRowAction(useDeleteLeave(), (leave: TeacherLeaveRequest) => {
    // Days are compared as text, which is right as long as both are written like 2026-03-04. Leave
    // ending on that day is not yet over on 2026-03-04; from 2026-03-05 an approved one gets the
    // longer warning that past days lose their record as leave.
    const isOver = leave.status === 'DISETUJUI' && leave.tanggal_selesai < getTenantToday()
    const gone = isOver ? 'akan dihapus, dan hari-hari itu tidak lagi tercatat sebagai izin.' : 'akan dihapus.'
    return {
      title: 'Hapus Permohonan Izin',
      description: `Permohonan ${leave.Guru?.nama_guru ?? 'Guru'} untuk ${leavePeriodText(leave)} ${gone}`,
      confirmText: 'Hapus Permohonan',
    }
  }).run

/** What became of the teacher's latest requests. One that waits can be taken back. */
export function OwnRequests() {
  const { data } = useQuery(guruIzinQueries.mine())
  const remove = useLeaveDeletion()
  // Loading, failure and an empty list all draw nothing, so the form never carries an empty
  // section.
  if (!data?.length) return null
  // Sorting makes a copy, since the array belongs to the query cache and other readers would see
  // it reordered. The newest start day comes first, whatever the order of filing, and three
  // remain.
  const latest = data.toSorted((a, b) => b.tanggal_mulai.localeCompare(a.tanggal_mulai)).slice(0, 3)
  return (
    <FormSection title="Pengajuan Terakhir Saya">
      <ul className="col-span-full grid gap-1.5 text-sm">
        {latest.map((leave) => (
          <li key={leave.id} className="flex items-center gap-2">
            <span className="grow">
              {leaveKindText(leave.tipe_izin)} • {leavePeriodText(leave)}
              {leave.catatan && <span className="block text-muted">{leave.catatan}</span>}
            </span>
            <LeaveStatus status={leave.status} />
            {leave.status === 'PENDING' && (
              <IconButton
                small
                label={`Hapus pengajuan ${leavePeriodText(leave)}`}
                icon={Trash2}
                onClick={() => remove(leave)}
              />
            )}
          </li>
        ))}
      </ul>
    </FormSection>
  )
}
