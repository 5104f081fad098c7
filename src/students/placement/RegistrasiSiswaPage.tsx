/*
 * Compares the active students with the registrations of one semester and lets staff register
 * those who have none. The period from the academic context and the filter go into
 * useRegistrations, which gives back the table's rows, the counts and the test for a missing
 * registration. Three writes share syncSiswaAkademik: one for everybody in the chosen class, one
 * for the ticked rows and one in each row's own button. They all name 'siswa', the first part of
 * the registrations' query key, as what they change.
 */
import clsx from 'clsx'
import { GraduationCap } from 'lucide-react'
import { lazy, useState } from 'react'
import toast from 'react-hot-toast'
import { Link } from 'react-router'

import { useWrite } from '@/core/cache'
import { declinedText } from '@/core/request'
import { useRights } from '@/core/rights'
import { NoPeriod } from '@/pickers/period/NoPeriod'
import { useAcademicContext } from '@/pickers/period/useAcademicContext'
import type { Siswa } from '@/students/rules'
import { StudentFilters } from '@/students/StudentFilters'
import { AppButton } from '@/ui/controls/AppButton'
import { LabelledSwitch } from '@/ui/controls/LabelledSwitch'
import { Select } from '@/ui/controls/Select'
import { Table } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { Modal } from '@/ui/dialog/Modal'
import { AppAlert, DismissibleAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Notice } from '@/ui/feedback/Feedback'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'
import { Progress } from '@/ui/feedback/Progress'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

import { syncSiswaAkademik, type Registration } from './api'
import type { registrationsQuery } from './queries'
import { useRegistrations } from './useRegistrations'

/**
 * Rendered only while historyOf is set, so its code is not loaded before somebody opens a history.
 */
const SiswaHistory = lazy(() => import('@/students/record/SiswaHistory'))

/**
 * Derived from the query's parameter, so that a change there shows up here as a type error. The
 * import is of the type alone.
 */
type Period = Parameters<typeof registrationsQuery>[0]

/**
 * Handed to declinedText by both the toast and the lasting alert of a failed mass registration.
 */
const massFailed = 'Terjadi kesalahan sistem saat sinkronisasi.'

/** Sets the register beside a semester's registrations, and makes those that are missing. */
export default function RegistrasiSiswaPage() {
  // The route asks for the right to view the list, this asks for the one to update. Whoever lacks
  // it still sees the list and the histories, but no alert for mass registration, no row selection
  // and no button to register.
  const may = useRights({ register: 'academic.students.update' }, 'isKurikulum', 'isKesiswaan', 'isTUKepala')
  const context = useAcademicContext()
  // An empty kelas_id stands for all classes: useRegistrations then leaves it out of its queries.
  const { filter, narrow, paging } = useListFilter({ search: '', kelas_id: '', onlyMissing: false })
  // Holds ids, not students. Besides the table's own changes, only a successful write empties it,
  // so after a failure the same selection can be sent again.
  const [ticked, tick] = useState<string[]>([])
  // The whole student is kept because the dialog needs the name for its title and the id for its
  // content. Undefined means closed.
  const [historyOf, showHistory] = useState<Siswa>()
  // Today's classes say nothing about another school year.
  const canRegister = may.register && context.isCurrentTpActive
  // canRegister decides whether the full register may be read for a gap. Without it, and with the
  // switch off, missing stays 0.
  const { period, registrations, total, registered, isMissing, missing, rows } = useRegistrations(context, filter, {
    canRegister,
  })
  // An empty semester also occurs while years or semesters load, or after they failed. Those cases
  // are left out, or the request to choose a period would show too early.
  const hasNoPeriod = !period.semester_id && !context.isLoadingTp && !context.isLoadingSem && !context.isError

  // Its error and data feed the two alerts below and stay until reset. The server's own message is
  // preferred; the fixed text stands in when that is empty.
  const mass = useWrite((kelas_id: string) => syncSiswaAkademik({ kelas_id }, period), ['siswa'], {
    done: ({ message }) => message || 'Sinkronisasi SiswaAkademik berhasil!',
  })
  // Sends no scope, so the class filter has no part in it and the ids alone say who is meant. The
  // number in the message is that of the ticked students.
  const chosen = useWrite((siswa_ids: string[]) => syncSiswaAkademik(undefined, { ...period, siswa_ids }), ['siswa'], {
    done: `Berhasil mengaktivasi ${ticked.length} siswa terpilih!`,
  })
  // Takes the class from the filter, but neither the search nor the page. With X AKL 1 chosen and
  // a name typed in, the request still covers everybody missing in X AKL 1.
  function registerAll() {
    // Both ids go into the request's body, so nothing is sent while either is empty.
    if (!period.tahun_pelajaran_id || !period.semester_id)
      return toast.error('Pilih Tahun Pelajaran dan Semester terlebih dahulu.')
    // The ticks are dropped on success because the ticked students may be among those just
    // registered.
    mass.mutate(filter.kelas_id, {
      onSuccess: () => tick([]),
      onError: (error) => toast.error(declinedText(error, 'Gagal sinkronisasi data.', massFailed)),
    })
  }
  function registerChosen() {
    if (!ticked.length) return toast.error('Pilih minimal satu siswa.')
    // Removes the alert of an earlier failed mass registration, so that it does not stand beside
    // the result of this write.
    if (mass.error) mass.reset()
    chosen.mutate(ticked, {
      onSuccess: () => tick([]),
      onError: (error) =>
        toast.error(declinedText(error, 'Gagal mengaktivasi siswa terpilih.', 'Gagal aktivasi data.')),
    })
  }
  // Without a semester the query is skipped: it has no data, but isLoading is false too, so '-' is
  // shown and not an endless indicator. A failed read ends there as well.
  const standing = (siswa: Siswa) =>
    registrations.data ? (
      <Standing siswa={siswa} registration={registrations.data.get(siswa.id)} />
    ) : registrations.isLoading ? (
      <LoadingIndicator size="sm" className="flex-row" text="Memeriksa..." />
    ) : (
      '-'
    )
  // The narrow card shows the registration only for these students, while the table column shows
  // it for all. Before the registrations are read both tests are false, so the card says nothing
  // yet.
  const isException = (siswa: Siswa) =>
    isMissing(siswa) || isElsewhere(registrations.data?.get(siswa.id)?.nama_kelas, siswa)
  const actions = (siswa: Siswa) => (
    <div className="flex gap-1 lg:justify-end">
      {canRegister && isMissing(siswa) && <RegisterButton siswa={siswa} period={period} />}
      <AppButton
        size="sm"
        variant="ghost"
        title="Lihat riwayat semester & kenaikan kelas siswa ini"
        onClick={() => showHistory(siswa)}
      >
        Riwayat
      </AppButton>
    </div>
  )
  // The progress divides by at least 1, so an empty register gives 0 and not NaN; 34 of 35 gives
  // about 97. The warning goes away while the mass write runs, which keeps it from being started
  // twice. The link to the student data appears only if the total is 0 with no class chosen, since
  // an empty class does not mean an empty register.
  return (
    <AcademicPageLayout title="Registrasi Siswa">
      <div className="sticky top-0 z-10 flex card flex-wrap items-center gap-2 px-gutter py-2">
        <div className="grid grow grid-cols-2 gap-2 lg:grow-0 lg:*:w-44">
          <Select
            aria-label="Tahun Pelajaran"
            placeholder="Tahun"
            options={context.tpOptions}
            value={period.tahun_pelajaran_id}
            onChange={context.handleTpChange}
          />
          <Select
            aria-label="Semester"
            placeholder="Semester"
            options={context.semesterOptions}
            value={period.semester_id}
            onChange={context.handleSemesterChange}
          />
        </div>
        {!hasNoPeriod && (
          <Badge
            variant={context.isAcademicActive ? 'success' : 'warning'}
            className={clsx(context.isAcademicActive && 'max-lg:hidden')}
          >
            {context.isAcademicActive ? 'Periode Aktif' : 'Mode Historis'}
          </Badge>
        )}
        <div className="ml-auto w-72 text-sm max-lg:hidden">
          <p className="flex justify-between">
            <span className="text-muted">Cakupan Data</span>{' '}
            {registered !== undefined && total !== undefined ? `${registered} / ${total} Siswa terdaftar` : '-'}
          </p>
          <Progress aria-label="Cakupan Data" value={((registered ?? 0) / Math.max(1, total ?? 0)) * 100} />
        </div>
      </div>
      <FailedRead query={registrations} name="Registrasi" />
      {canRegister && missing > 0 && !mass.isPending && (
        <AppAlert variant="warning">
          <b>Sinkronisasi Diperlukan!</b> <Badge variant="danger">WAJIB AKTIVASI</Badge>
          <p className="mb-2">
            Terdapat <b>{missing} siswa</b> yang belum terdaftar. Lakukan aktivasi massal sekarang.
          </p>
          <AppButton size="sm" onClick={registerAll}>
            Mulai Aktivasi Massal
          </AppButton>
        </AppAlert>
      )}
      {mass.error && (
        <DismissibleAlert
          variant="destructive"
          title="Operasi Gagal"
          description={declinedText(mass.error, 'Sinkronisasi gagal', massFailed)}
          dismissible
          onDismiss={mass.reset}
        />
      )}
      {mass.data && (
        <DismissibleAlert
          variant="success"
          title="Aktivasi Berhasil Diselesaikan"
          description={`Berhasil mendaftarkan ${mass.data.data?.created ?? 0} siswa baru. Data akademik kini sinkron dengan Biodata Induk.`}
          dismissible
          onDismiss={mass.reset}
        />
      )}
      {hasNoPeriod && (
        <Card>
          <NoPeriod title="Pilih Tahun Pelajaran dan Semester terlebih dahulu" />
        </Card>
      )}
      <Card>
        <Table<Siswa>
          name="siswa"
          emptyMessage={
            total === 0 && !filter.kelas_id ? (
              <Notice icon={GraduationCap} title="Belum ada siswa">
                <Link to="/academic/siswa" className="font-semibold text-work-ink underline">
                  Buka Data Siswa
                </Link>
              </Notice>
            ) : undefined
          }
          data={rows}
          {...paging}
          {...(canRegister && { selectedRowKeys: ticked, onSelectedRowKeysChange: tick })}
          bulkActions={
            <AppButton size="sm" isLoading={chosen.isPending} onClick={registerChosen}>
              Aktivasi Siswa Terpilih
            </AppButton>
          }
          toolbarLeft={<StudentFilters placeholder="Cari nama atau NIS..." filter={filter} narrow={narrow} />}
          toolbarRight={
            <LabelledSwitch
              label="Belum terdaftar"
              checked={filter.onlyMissing}
              onChange={(onlyMissing) => narrow({ onlyMissing })}
            />
          }
          columns={[
            { key: 'nama_siswa', label: 'Nama Siswa' },
            { key: 'nis', label: 'NIS' },
            { key: 'Kelas', label: 'Kelas', render: (kelas) => kelas?.nama_kelas ?? '-' },
            { key: '_registration', label: 'Registrasi', render: (_, siswa) => standing(siswa) },
            { key: 'actions', label: 'Aksi', align: 'right', render: (_, siswa) => actions(siswa) },
          ]}
          card={(siswa) => (
            <div className="flex items-center gap-2">
              <div className="min-w-0 grow">
                <b className="font-semibold">{siswa.nama_siswa}</b>
                <p className="text-sm text-muted">
                  {siswa.Kelas?.nama_kelas ?? 'Tanpa Kelas'} • NIS: {siswa.nis || '-'}
                </p>
                {isException(siswa) && standing(siswa)}
              </div>
              {actions(siswa)}
            </div>
          )}
        />
      </Card>
      {historyOf && (
        <Modal size="2xl" title={`Riwayat Akademik ${historyOf.nama_siswa}`} onClose={() => showHistory(undefined)}>
          <OnDemand onClose={() => showHistory(undefined)}>
            <SiswaHistory siswaId={historyOf.id} />
          </OnDemand>
        </Modal>
      )}
    </AcademicPageLayout>
  )
}

/** Registered in another class than the register has. */
const isElsewhere = (registered: string | null | undefined, { Kelas }: Siswa) =>
  !!registered && !!Kelas?.nama_kelas && registered !== Kelas.nama_kelas

/**
 * Rendered only once the registrations are there, so an undefined registration means that the
 * student has none, not that it is still loading.
 */
function Standing({ siswa, registration }: { siswa: Siswa; registration?: Registration }) {
  if (!registration)
    return (
      <div className="text-sm text-muted">
        <Badge variant="danger">BELUM TERDAFTAR</Badge>
        <p>Tidak akan muncul di Presensi & Rapor</p>
      </div>
    )
  // May be null or absent. Then only TERDAFTAR is shown and no difference is reported. Registered
  // in X AKL 1 while the register says X AKL 2, a student gets 'Rombel: X AKL 1' and below it
  // 'Beda rombel (Master: X AKL 2)'.
  const registered = registration.nama_kelas
  return (
    <div className="text-sm text-muted">
      <span className="text-xs">TERDAFTAR</span> {registered && `Rombel: ${registered}`}
      {isElsewhere(registered, siswa) && (
        <p className="text-warning-ink">Beda rombel (Master: {siswa.Kelas?.nama_kelas})</p>
      )}
    </div>
  )
}

/** A write of its own for each student, so that several can run at once. */
function RegisterButton({ siswa, period }: { siswa: Siswa; period: Period }) {
  // Uses the single siswa_id, where the bulk write uses siswa_ids. Its isPending belongs to this
  // row alone.
  const register = useWrite((siswa_id: string) => syncSiswaAkademik(undefined, { ...period, siswa_id }), ['siswa'], {
    done: `Siswa ${siswa.nama_siswa} berhasil didaftarkan ke SiswaAkademik!`,
  })
  const onError = (error: Error) =>
    toast.error(declinedText(error, 'Gagal mendaftarkan siswa.', 'Gagal aktivasi siswa.'))
  return (
    <AppButton
      size="sm"
      variant="outline"
      isLoading={register.isPending}
      onClick={() => register.mutate(siswa.id, { onError })}
    >
      Daftarkan
    </AppButton>
  )
}
