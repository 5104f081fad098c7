/*
 * Lets a coach grade the members of one club in one semester and save the result as a whole. The
 * outer part settles the period and the club, and mounts the member table only when both are
 * known. Inside it, typed values live in an edit store laid over the fetched members, and what is
 * shown, checked and saved is the stored row with its edits on top. Saving first refetches the
 * members, then picks the rows to send, validates them, and clears the edits only after the server
 * has accepted them.
 */
import { useQuery } from '@tanstack/react-query'
import { Trophy } from 'lucide-react'
import { useEffect, useState, useSyncExternalStore, type ReactNode } from 'react'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { cache } from '@/core/cache'
import { useIsReader } from '@/core/rights'
import { gradesClubs } from '@/grades/readers'
import { AcademicFilterBar } from '@/pickers/period/AcademicFilterBar'
import { PeriodReading, useGuardedPeriod } from '@/pickers/period/useGuardedPeriod'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Select } from '@/ui/controls/Select'
import { useReplacing, useSheet } from '@/ui/data/sheet'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useUnsaved } from '@/ui/dialog/Unsaved'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card, Toolbar } from '@/ui/frame/Page'

import { eskulQueries } from './queries'
import { ESKUL_PREDIKAT, type EskulMember } from './rules'
import { useSaveEskulGrades } from './writes'

/** Grades the members of a club: one predicate and a note each. */
export default function NilaiEskulPage({ hideLayout }: { hideLayout?: boolean }) {
  // Called before the early return, since hooks must run in the same order on every render.
  const canView = useIsReader(gradesClubs)
  if (hideLayout) return <ClubGrades />
  return (
    <AcademicPageLayout title="Nilai Ekstrakurikuler" hardeningModuleKey="nilai_eskul_page" canView={canView}>
      <ClubGrades />
    </AcademicPageLayout>
  )
}

/**
 * The last check before sending. Its first message is shown to the user as it stands, and the note
 * is measured after trimming, with a blank one already turned into null.
 */
const schema = z.array(
  z.object({
    siswa_id: z.string().min(1),
    predikat: z.string().min(1, 'Predikat setiap anggota wajib dipilih.'),
    keterangan: z.string().max(255, 'Keterangan maksimal 255 karakter.').nullable(),
  }),
)

const predicates = ESKUL_PREDIKAT.map((value) => ({ value, label: value }))

function ClubGrades() {
  const period = useGuardedPeriod()
  const clubs = useQuery(eskulQueries.clubs({}))
  // Empty until the user picks a club or the default is fixed during render. That waits for
  // fetching to end, so a cached list about to be replaced does not decide the default.
  const [clubId, setClubId] = useState('')
  // The picked club wins; otherwise the first one the user may edit. With A read-only and B
  // editable, B opens at first, though A can still be picked. If no club is editable, nothing
  // opens until the user chooses.
  const club = clubs.data?.find(({ id }) => id === clubId) ?? clubs.data?.find(({ can_edit }) => can_edit)
  // Once shown it stays, whatever club is added.
  if (club && !clubId && !clubs.isFetching) setClubId(club.id)
  // Built once here and handed down, so the same filters appear both with and without a member
  // table. A change of club goes through period.leave as a callback instead of happening at once,
  // because Members may have reported unsaved edits.
  const filters = (
    <>
      <AcademicFilterBar {...period.toolbarProps} />
      <Select
        aria-label="Ekstrakurikuler"
        placeholder="Pilih ekstrakurikuler"
        className="sm:w-64"
        options={clubs.data?.map(({ id, nama }) => ({ value: id, label: nama })) ?? []}
        value={club?.id}
        onChange={(id) => period.leave(() => setClubId(id))}
      />
    </>
  )
  if (period.chosen && club) {
    // The key joins club and semester, so changing either mounts a new Members with its own state.
    // Without it, component state from one club would carry over to the next.
    return (
      <Card>
        <Members
          key={`${club.id} ${period.chosen.semester_id}`}
          sheet={{ jenis_kegiatan_id: club.id, ...period.chosen }}
          isReadOnly={!club.can_edit}
          filters={filters}
          onUnsaved={period.setUnsaved}
        />
      </Card>
    )
  }
  // Reached when the period or the club is still open. The order of the cases matters: the period
  // is asked for first, then the club list must have loaded, and only then does an absent club
  // mean that none is chosen or none exists.
  return (
    <Card>
      <Toolbar
        action={
          <AppButton onClick={() => toast.error('Pilih ekstrakurikuler terlebih dahulu')}>Simpan Nilai</AppButton>
        }
      >
        {filters}
      </Toolbar>
      {!period.chosen ? (
        <PeriodReading period={period} />
      ) : !clubs.data ? (
        <Reading query={clubs} name="Daftar ekstrakurikuler" />
      ) : (
        <Notice
          icon={Trophy}
          title={clubs.data.length ? 'Pilih ekstrakurikuler' : 'Belum ada ekstrakurikuler yang Anda bina'}
        />
      )}
    </Card>
  )
}

type MembersProps = {
  /**
   * These three ids select the members to fetch and are sent along again with the grades.
   */
  sheet: Record<'jenis_kegiatan_id' | 'tahun_pelajaran_id' | 'semester_id', string>
  isReadOnly: boolean
  filters: ReactNode
  onUnsaved: (isUnsaved: boolean) => void
}

type Field = 'predikat' | 'keterangan'

function Members({ sheet, isReadOnly, filters, onUnsaved }: MembersProps) {
  const members = useQuery(eskulQueries.members(sheet))
  // Rows are known by student id and columns by field name. The saved callback gives the fetched
  // value that an edit is laid over.
  const cells = useSheet({
    rows: members.data?.map(({ siswa_id }) => siswa_id) ?? [],
    columns: ['predikat', 'keterangan'],
    saved: (id, field) => members.data?.find(({ siswa_id }) => siswa_id === id)?.[field as Field],
    idPrefix: 'eskul',
  })
  // Edits live outside React state, so this subscription is what redraws the table when the
  // store's version changes.
  useSyncExternalStore(cells.edits.subscribe, cells.edits.version)
  const isUnsaved = cells.changes().length > 0
  useUnsaved(isUnsaved)
  // Reported from an effect, because a child must not update its parent while rendering.
  useEffect(() => onUnsaved(isUnsaved), [isUnsaved, onUnsaved])
  const set = ({ siswa_id: row }: EskulMember, column: Field, value: string) =>
    cells.edits.set([{ row, column, value }], cells.saved)
  // An edit wins even when it is an empty string, since ?? passes over only null and undefined. A
  // cleared note therefore stays cleared instead of showing the stored text again.
  const current = (member: EskulMember) => ({
    ...member,
    predikat: cells.edits.get(member.siswa_id, 'predikat') ?? member.predikat,
    keterangan: cells.edits.get(member.siswa_id, 'keterangan') ?? member.keterangan,
  })

  /** Whoever joined later is graded only if somebody begins to. */
  const isExpected = (member: EskulMember) =>
    !member.joinedLater || !!current(member).predikat || !!current(member).keterangan.trim()

  const save = useSaveEskulGrades()
  // With throwOnError a failed refetch rejects; by default it would resolve and look like fresh
  // data.
  const changesToSave = useReplacing(cells, () => members.refetch({ throwOnError: true }))
  const [isChecking, check] = useState(false)

  // Runs the checks that need no request first, then waits for changesToSave, which may return
  // nothing and so end the save. The button shows loading through both phases: isChecking covers
  // the refetch, save.isPending the request.
  async function handleSaveEskulGrades() {
    if (isReadOnly) return void toast.error('Anda berada dalam Mode Hanya Baca.')
    if (!members.data?.some(isExpected)) return void toast.error('Tidak ada anggota eskul untuk disimpan')
    check(true)
    const changes = await changesToSave().finally(() => check(false))
    if (!changes) return
    // After the await, members still belongs to the render in which the button was clicked, so the
    // refetched rows are read from the cache.
    const latest = cache.getQueryData(eskulQueries.members(sheet).queryKey) ?? members.data
    // Several coaches share a large club: nobody waits until the others have graded theirs.
    const isChanged = ({ siswa_id }: EskulMember) => changes.some(({ row }) => row === siswa_id)
    // Once an expected row has changed, only changed rows and those with a stored predicate are
    // sent. If A has a stored one, B is newly graded and C is blank, A and B go and C does not
    // block them. With no such change all expected rows go, and C fails with the message to choose
    // a predicate. A changed row holding only a note fails likewise.
    const expected = latest.filter(isExpected)
    const { data: grades, error } = schema.safeParse(
      (expected.some(isChanged) ? expected.filter((row) => isChanged(row) || row.predikat) : expected)
        .map(current)
        .map((row) => ({ ...row, keterangan: row.keterangan.trim() || null })),
    )
    if (!grades) return void toast.error(error.issues[0]?.message ?? 'Data nilai tidak valid')
    // Only the changes gathered before the request are settled. On failure the edits stay in the
    // store.
    save.mutate({ ...sheet, grades }, { onSuccess: () => cells.edits.settle(changes) })
  }

  // A later joiner without predicate or note is not expected and so never counts as blank. Typing
  // a note makes the row expected, and then it does.
  const isBlank = (row: EskulMember) => isExpected(row) && !current(row).predikat
  function fillBlanks() {
    // Fills the edit store only; nothing reaches the server until the user saves.
    for (const row of members.data ?? []) if (isBlank(row)) set(row, 'predikat', 'Baik')
  }

  // Starts with the same prefix that useSheet was given as idPrefix; the two must be changed
  // together.
  const cellId = ({ siswa_id }: EskulMember, column: Field) =>
    `eskul-${cells.places.rows.get(siswa_id)}-${cells.places.columns.get(column)}`
  const name = ({ nama_siswa, nis, nama_kelas, joinedLater }: EskulMember) => (
    <>
      <div className="font-medium">{nama_siswa}</div>
      <div className="text-sm text-muted">
        {[nama_kelas, nis, joinedLater && 'masuk setelah semester ini'].filter(Boolean).join(' · ')}
      </div>
    </>
  )
  // A stored predicate outside the known list is added as an option of its own, so the select can
  // still show it. The test uses the stored row, not the edit, so the old value remains available
  // after another is picked.
  const predicate = (row: EskulMember) => (
    <Select
      id={cellId(row, 'predikat')}
      aria-label={`Predikat ${row.nama_siswa}`}
      placeholder="Pilih predikat"
      options={
        row.predikat && !ESKUL_PREDIKAT.includes(row.predikat)
          ? [...predicates, { value: row.predikat, label: row.predikat }]
          : predicates
      }
      disabled={isReadOnly}
      value={current(row).predikat}
      onChange={(predikat) => set(row, 'predikat', predikat)}
    />
  )
  const note = (row: EskulMember) => (
    <AppInput
      id={cellId(row, 'keterangan')}
      aria-label={`Keterangan ${row.nama_siswa}`}
      placeholder="Keterangan"
      disabled={isReadOnly}
      value={current(row).keterangan}
      onChange={(event) => set(row, 'keterangan', event.target.value)}
    />
  )
  const columns: TableColumn<EskulMember>[] = [
    { key: 'nama_siswa', label: 'Anggota', className: 'w-1/3 py-1', render: (_, row) => name(row) },
    { key: 'predikat', label: 'Predikat', className: 'w-48', render: (_, row) => predicate(row) },
    { key: 'keterangan', label: 'Keterangan', render: (_, row) => note(row) },
  ]
  const actions = (
    <>
      {!isReadOnly && members.data?.some(isBlank) && (
        <AppButton variant="outline" onClick={fillBlanks}>
          Isi kosong: Baik
        </AppButton>
      )}
      <AppButton
        variant={isReadOnly ? 'outline' : 'primary'}
        isLoading={isChecking || save.isPending}
        onClick={() => void handleSaveEskulGrades()}
      >
        Simpan Nilai
      </AppButton>
    </>
  )
  return (
    <>
      <Toolbar action={actions}>{filters}</Toolbar>
      <Table
        data={members}
        name="Anggota"
        columns={columns}
        rowKey={({ siswa_id }) => siswa_id}
        emptyMessage="Belum ada anggota pada ekstrakurikuler ini"
        card={(row) => (
          <div className="grid gap-1.5">
            <div>{name(row)}</div>
            <div className="grid grid-cols-2 gap-2">
              {predicate(row)}
              {note(row)}
            </div>
          </div>
        )}
      />
    </>
  )
}
