/*
 * Lists today's exit permits and lets the officer confirm at the gate that a student has left or
 * come back. Permits come from the duty desk's query, while the moment of leaving is kept in the
 * gate exit store under the permit's id, and a row joins the two. An ordinary permit goes through
 * two steps, out and back in, and is closed at the second; one for going home early is closed as
 * the student leaves. After either step onPermitChange is called, because the desk's figures come
 * from another query.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { DoorOpen, RefreshCw, SearchX } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { gatePace } from '@/attendance/gate/queries'
import { useWrite } from '@/core/cache'
import { useLiveRefresh } from '@/core/events'
import { mentions } from '@/core/search'
import { clockText, getTenantToday } from '@/core/time'
import { formatJamZona } from '@/core/zoned'
import { piketApi } from '@/student-affairs/duty-desk/api'
import { piketQueries } from '@/student-affairs/duty-desk/queries'
import {
  computePermitStats,
  getPermitState,
  getPermitStateBadge,
  isPermitReturned,
  type ExitPermit,
} from '@/student-affairs/duty-desk/rules'
import { useGateExitStore } from '@/student-affairs/duty-desk/state'
import { AppButton } from '@/ui/controls/AppButton'
import { SteadyRows } from '@/ui/data/SteadyRows'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import { noFilter, PostList, PostRow } from './PostList'

/**
 * The fallbacks use ||, so an empty string is replaced as well as a missing value. Search runs
 * over these same texts, which means that what the officer reads is also what he can find.
 */
const rowOf = (permit: ExitPermit) => ({
  permit,
  nama_siswa: permit.SiswaAkademik.siswa.nama_siswa || 'Siswa',
  kelas: permit.SiswaAkademik.kelas.nama_kelas || '-',
  alasan: permit.alasan || 'Izin Keluar Lingkungan Sekolah',
  guru_piket_nama: permit.GuruPiket?.nama_guru || 'Guru Piket',
  state: getPermitState(permit),
})

/**
 * Derived from rowOf, so that a field added there needs no second declaration.
 */
type SatpamPermitRow = ReturnType<typeof rowOf>

/** Today's exit permits: the officer lets each student out, and confirms the return. */
export default function SatpamIzinKeluarTab({ onPermitChange }: { onPermitChange: () => void }) {
  // staleTime is spread in last and overrides what the shared query may set, so opening the tab
  // reads the permits again even if the duty desk has just done so.
  const permits = useQuery({ ...piketQueries.dailyPermits({ date: getTenantToday() }), staleTime: 0 })
  // Any of the three events refreshes everything under the piket key, so a permit issued or closed
  // elsewhere shows up without a press on the button.
  useLiveRefresh(['piket'], 'izin_keluar_update', 'gerbang_tap_update', 'attendance_update', gatePace)
  const [filter, setFilter] = useState(noFilter)
  const rows = (permits.data ?? []).map(rowOf)
  // The state of a permit is compared with the ids of the tabs, hence the keys of statuses below
  // must be spelled as getPermitState returns them. A state without a tab, such as WAITING, is
  // found under ALL.
  const shown = rows.filter(
    (row) =>
      ['ALL', row.state].includes(filter.status) &&
      mentions(filter.search, row.nama_siswa, row.kelas, row.alasan, row.guru_piket_nama),
  )
  // Counted from all of the day's permits, so neither search nor status changes the number in the
  // heading.
  const { countSedangDiLuar } = computePermitStats(permits.data)

  return (
    <PostList
      title="Validasi Izin Keluar Gerbang Siswa"
      count={permits.data && `${countSedangDiLuar} Siswa di Luar / Izin`}
      subtitle="Sinkronisasi tiket surat izin piket dengan pos penjagaan gerbang utama"
      search={{ placeholder: 'Cari nama siswa izin, rombel/kelas, alasan...', 'aria-label': 'Cari tiket izin keluar' }}
      statuses={{ OUTSIDE: 'Di Luar Sekolah', RETURNED: 'Sudah Kembali', EARLY_DISMISSAL: 'Pulang Awal' }}
      filter={filter}
      onFilter={setFilter}
      actions={
        // On a phone the desk's own bar refreshes.
        <AppButton
          variant="outline"
          className="max-lg:hidden"
          isLoading={permits.isFetching}
          onClick={() => void permits.refetch()}
        >
          {!permits.isFetching && <RefreshCw aria-hidden />} Segarkan Tiket
        </AppButton>
      }
    >
      {permits.data ? (
        <FailedRead query={permits} name="Tiket terbaru" />
      ) : (
        <Reading query={permits} name="Izin keluar" />
      )}
      {permits.data && !rows.length && (
        <Notice
          icon={DoorOpen}
          title="Tidak Ada Izin Keluar Hari Ini"
          text="Tiket izin siswa yang disetujui Guru Piket akan otomatis muncul di pos gerbang."
        />
      )}
      {rows.length > 0 && !shown.length && <Notice icon={SearchX} title="Tidak ada izin yang cocok" />}
      <SteadyRows ids={shown.map(({ permit }) => permit.id)} filter={filter.status + filter.search}>
        <ul className="divide-y">
          {shown.map((row) => (
            <Permit key={row.permit.id} row={row} onChange={onPermitChange} />
          ))}
        </ul>
      </SteadyRows>
    </PostList>
  )
}

/**
 * What remains of the row after permit and state are taken out are the texts with their fallbacks
 * already filled in.
 */
function Permit({ row: { permit, state, ...row }, onChange }: { row: SatpamPermitRow; onChange: () => void }) {
  const { exitTimes, confirmGateExit } = useGateExitStore()
  // Empty until the exit has been confirmed at the gate. The permit's own state does not tell
  // this: it can be OUTSIDE before the officer has seen the student go, and then the button for
  // leaving is still offered.
  const left = exitTimes[permit.id]
  // Decides at which step the permit is closed. Such a student gets no button for coming back.
  const goesHome = permit.tipe_izin === 'PULANG_AWAL'
  // Serves both ways of closing, hence the failure text chosen by the kind of permit. closeThen
  // waits on the promise for its follow-up and swallows a rejection, so a failed write runs no
  // follow-up and leaves no unhandled error.
  const close = useWrite(() => piketApi.markReturned(permit.id), ['piket'], {
    failed: goesHome ? 'Gagal memverifikasi izin keluar.' : 'Gagal mencatat konfirmasi siswa kembali.',
  })
  // With its permit closed, a row may leave the list before the hook's own callbacks would run.
  const closeThen = (done: () => void) => void close.mutateAsync().then(done, () => {})
  // For a student going home this runs after markReturned has succeeded. If that fails, no exit
  // time is noted and the button stays for another try. For the others it runs straight from the
  // click, and the permit remains open until the return.
  function letOut() {
    confirmGateExit(permit.id)
    toast.success(`Siswa ${row.nama_siswa} terverifikasi keluar gerbang (${clockText()}).`, { icon: '🚪' })
    onChange()
  }
  // Reached through closeThen alone, so the student is announced as back only once the permit has
  // really been closed.
  function letIn() {
    toast.success(`Siswa ${row.nama_siswa} telah kembali ke area sekolah (${clockText()}).`, { icon: '🏫' })
    onChange()
  }
  // Both buttons depend on this, so a permit that is waiting or already closed can be read but not
  // acted upon.
  const isOutside = state === 'OUTSIDE'
  const { label, color } = getPermitStateBadge(permit)
  return (
    <PostRow
      name={row.nama_siswa}
      isOver={isPermitReturned(permit)}
      badges={
        <>
          <Badge variant={color} className={clsx(isOutside && 'max-sm:hidden')}>
            {label}
          </Badge>
          {goesHome && isOutside && (
            <Badge variant="purple" className="max-sm:hidden">
              Pulang Awal
            </Badge>
          )}
        </>
      }
      times={
        <>
          {left && <p>Keluar: {formatJamZona(left)}</p>}
          {state === 'RETURNED' && permit.jam_kembali && <p>Kembali: {formatJamZona(permit.jam_kembali)}</p>}
        </>
      }
      action={
        isOutside && (
          <>
            {!left && (
              <AppButton
                variant="outline"
                isLoading={goesHome && close.isPending}
                // Nobody waits for a student who has gone home: leaving closes the permit.
                onClick={() => (goesHome ? closeThen(letOut) : letOut())}
              >
                Verifikasi Keluar
              </AppButton>
            )}
            {!goesHome && (
              <AppButton
                variant={left ? 'outline' : 'ghost'}
                isLoading={close.isPending}
                onClick={() => closeThen(letIn)}
              >
                Konfirmasi Kembali
              </AppButton>
            )}
          </>
        )
      }
    >
      <p>
        {goesHome && isOutside && <span className="font-medium text-purple-ink sm:hidden">Pulang Awal • </span>}
        {row.kelas} • <span className="max-sm:hidden">Alasan: </span>
        {row.alasan}
      </p>
      <p>
        {state !== 'WAITING' && `Disetujui: ${row.guru_piket_nama} • `}
        Terbit: {formatJamZona(permit.jam_keluar)}
      </p>
    </PostRow>
  )
}
