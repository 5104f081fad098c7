/*
 * Lists the projects of a period with their tags, and below them one table of the teachers in all
 * their teams. Reading needs a chosen period first and then the project query; the table's rows
 * are derived from that same answer, so no second request is made. A single dialog state decides
 * which form is open, and the forms are loaded when first needed. Deleting goes through row
 * actions that are given the text of their question. Without `canManage` the lists stay and the
 * buttons go.
 */
import { useQuery } from '@tanstack/react-query'
import { Pencil, Sprout, Trash2, UserPlus } from 'lucide-react'
import { lazy, useState } from 'react'

import { raporQueries } from '@/grades/queries'
import { AcademicFilterBar } from '@/pickers/period/AcademicFilterBar'
import { PeriodReading, useGuardedPeriod } from '@/pickers/period/useGuardedPeriod'
import { YearName } from '@/pickers/period/YearName'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AddButton } from '@/ui/data/AddButton'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card, Toolbar } from '@/ui/frame/Page'

import { parseP5Deskripsi, type P5Fasilitator, type P5Projek } from './rules'
import { useDeleteP5Projek, useRemoveP5Fasilitator } from './writes'

/**
 * `lazy` takes the default export of the module and fetches it when the form is first rendered, so
 * those who just read the lists don't load it.
 */
const P5ProjekForm = lazy(() => import('./P5ProjekForm'))
const P5FasilitatorForm = lazy(() => import('./P5FasilitatorForm'))

/**
 * With `semesterId` given, the period is set from outside and the filter bar is left out.
 */
type Props = { tahunPelajaranId?: string; semesterId?: string; canManage: boolean }
/**
 * A table row carries its project, because editing and removing a member both need to know which
 * team is meant.
 */
type Member = P5Fasilitator & { projek: P5Projek }
/**
 * `form` tells the two dialogs apart. A missing `projek` means a new project, and a missing
 * `member` means adding a teacher to the given one.
 */
type Dialog = { form: 'projek'; projek?: P5Projek } | { form: 'member'; projek: P5Projek; member?: P5Fasilitator }

/** A semester's projects, and the teachers who guide classes through them. */
export default function RaporP5TeamPanel({ canManage, ...given }: Props) {
  const period = useGuardedPeriod(given)
  const projects = useQuery(raporQueries.p5Projek(period.ids))
  // No dialog is open while this is undefined, which is also what `close` sets it back to.
  const [dialog, open] = useState<Dialog>()
  const close = () => open(undefined)

  // The second argument builds the question from the row, so that the dialog names the very
  // project to be deleted.
  const removeProjek = useRowAction(useDeleteP5Projek(), ({ judul }: P5Projek) => ({
    title: 'Hapus Projek',
    description: `Hapus projek "${judul}" beserta timnya?`,
    confirmText: 'Hapus',
    style: 'danger',
  }))
  // Taken out of its mutation because the table's rows have another shape than the request: the
  // wrapper below turns a row's project and `guru_id` into `projekId` and `guruId`.
  const { mutateAsync } = useRemoveP5Fasilitator()
  const removeMember = useRowAction(
    { mutateAsync: ({ projek, guru_id }: Member) => mutateAsync({ projekId: projek.id, guruId: guru_id }) },
    ({ nama_guru, projek }) => ({
      title: 'Hapus Fasilitator',
      description: `Hapus ${nama_guru} dari tim projek "${projek.judul}"?`,
      confirmText: 'Hapus',
      style: 'danger',
    }),
  )

  // One row for each membership, not for each teacher: teams of 3 and 2 give 5 rows, and a teacher
  // in both teams appears twice, each time with the classes of that project. Empty until the
  // projects are read.
  const members = projects.data?.flatMap((projek) => projek.tim.map((member): Member => ({ ...member, projek }))) ?? []
  // The number is the row's place in `members`, found by object identity, so it depends on the
  // table handing back the same objects that it was given. The first row has index 0 and shows 1.
  const columns: TableColumn<Member>[] = [
    { key: 'id', label: 'No', className: 'w-10 text-muted', render: (_, row) => members.indexOf(row) + 1 },
    {
      key: '_year',
      label: 'Tahun Pelajaran',
      // The same in all rows, as the panel shows one period at a time.
      render: () => <YearName name={period.names.tahun_pelajaran} isActive={period.isThisYear} />,
    },
    {
      key: 'nama_guru',
      label: 'Fasilitator',
      className: 'py-1.5 whitespace-normal',
      render: (_, row) => <Teacher member={row} />,
    },
    { key: 'projek', label: 'Projek', className: 'whitespace-normal', render: (projek) => <Title projek={projek} /> },
    {
      key: 'kelas',
      label: 'Rombel Binaan',
      className: 'whitespace-normal',
      // Given the whole member, since the component also has to show the case of no classes.
      render: (_, row) => <Classes member={row} />,
    },
    { key: '_count', label: 'Jumlah', render: (_, { kelas }) => `${kelas.length} Rombel` },
  ]
  // Editing passes the member along with its project, which puts the form into the mode where the
  // teacher is fixed.
  const actions = (member: Member) => (
    <>
      <IconButton
        small
        title="Edit Rombel Binaan"
        label={`Edit Rombel Binaan ${member.nama_guru}`}
        icon={Pencil}
        onClick={() => open({ form: 'member', projek: member.projek, member })}
      />
      <IconButton
        small
        variant="remove"
        title="Hapus Fasilitator"
        label={`Hapus Fasilitator ${member.nama_guru}`}
        icon={Trash2}
        onClick={() => removeMember.run(member)}
      />
    </>
  )
  // The same parts as the table's columns, without number, year and count.
  const card = (member: Member) => (
    <div className="grid gap-1">
      <Teacher member={member} />
      <Title projek={member.projek} />
      <Classes member={member} />
    </div>
  )

  // The checks run from period to query to empty list, since each needs the one before. The button
  // for a new project is in the toolbar, outside these cases, so that the first project can be
  // added while the list is still empty. The forms are mounted just while the dialog names them,
  // so each opening starts from fresh state and takes up the period of that moment.
  return (
    <Card>
      <Toolbar action={canManage && <AddButton name="Projek" onClick={() => open({ form: 'projek' })} />}>
        {!given.semesterId && <AcademicFilterBar {...period.toolbarProps} />}
      </Toolbar>
      {!period.chosen ? (
        <PeriodReading period={period} />
      ) : !projects.data ? (
        <Reading query={projects} name="Projek P5" />
      ) : !projects.data.length ? (
        <Notice icon={Sprout} title="Belum ada projek P5 pada periode ini" />
      ) : (
        <>
          {projects.data.map((projek) => (
            <div key={projek.id} className="flex flex-wrap items-center gap-2 border-b px-gutter py-2 lg:px-3">
              <div className="min-w-0 flex-[1_1_18rem]">
                <h3 className="text-base font-semibold">{projek.judul}</h3>
                <Tags projek={projek} />
              </div>
              {canManage && (
                <>
                  <AppButton
                    variant="outline"
                    size="sm"
                    aria-label={`Tambah Fasilitator ${projek.judul}`}
                    onClick={() => open({ form: 'member', projek })}
                  >
                    <UserPlus aria-hidden /> Tambah Fasilitator
                  </AppButton>
                  <IconButton
                    small
                    label={`Edit Projek ${projek.judul}`}
                    icon={Pencil}
                    onClick={() => open({ form: 'projek', projek })}
                  />
                  <IconButton
                    small
                    variant="remove"
                    label={`Hapus Projek ${projek.judul}`}
                    icon={Trash2}
                    onClick={() => removeProjek.run(projek)}
                  />
                </>
              )}
            </div>
          ))}
          <Table
            data={members}
            columns={columns}
            card={card}
            actions={canManage && actions}
            emptyMessage="Belum ada fasilitator"
          />
        </>
      )}
      <OnDemand>
        {dialog?.form === 'projek' && <P5ProjekForm projek={dialog.projek} period={period.ids} onClose={close} />}
        {dialog?.form === 'member' && (
          <P5FasilitatorForm projek={dialog.projek} member={dialog.member} period={period.ids} onClose={close} />
        )}
      </OnDemand>
    </Card>
  )
}

/**
 * Theme, phase and dimensions are read out of the description: dimensions A and B give "theme ·
 * phase · A, B".
 */
function Tags({ projek }: { projek: P5Projek }) {
  const { tema, fase, dimensiList } = parseP5Deskripsi(projek.deskripsi)
  return <p className="text-sm text-muted">{[tema, fase, dimensiList.join(', ')].join(' · ')}</p>
}

/**
 * Takes the theme from the description, as the form does, and not from the project's own `tema`
 * field.
 */
const Title = ({ projek }: { projek: P5Projek }) => (
  <div>
    <Badge variant="primary">{parseP5Deskripsi(projek.deskripsi).tema}</Badge> {projek.judul}
  </div>
)

/**
 * `charAt(0)` of an empty name is an empty string, so the badge falls back to G; name and number
 * have fallbacks of their own.
 */
const Teacher = ({ member: { nama_guru, nip } }: { member: P5Fasilitator }) => (
  <div className="flex items-center gap-2">
    <Badge aria-hidden className="size-8 shrink-0 justify-center rounded-full text-sm">
      {nama_guru.charAt(0) || 'G'}
    </Badge>
    <div>
      <div className="font-medium">{nama_guru || 'Nama Guru'}</div>
      <div className="text-sm text-muted">NIP: {nip || '-'}</div>
    </div>
  </div>
)

/**
 * An empty list is said in words, because a teacher can be in a team before any class is assigned.
 */
const Classes = ({ member: { kelas } }: { member: P5Fasilitator }) => (
  <div className="flex flex-wrap gap-1">
    {kelas.map(({ id, nama_kelas }) => (
      <Badge key={id}>{nama_kelas}</Badge>
    ))}
    {!kelas.length && <span className="text-sm text-muted">Belum ada rombel</span>}
  </div>
)
