/*
 * Loads one person by id and lays the record out as cards. `PersonDetail` takes the query and a
 * function that draws the person, so `Profile` and everything below it work with a `Guru` at hand.
 * The biodata cards draw form fields in view mode, and changes are made in a separate dialog.
 * `canEdit` travels down from the top and brings the edit buttons and account settings, while the
 * viewer's own rights decide about reading the papers.
 */
import { useQuery } from '@tanstack/react-query'
import { Pencil } from 'lucide-react'
import { Suspense, useState } from 'react'

import { useRights } from '@/core/rights'
import { hoursOf } from '@/teachers/assignments/decree'
import { GuruDocsPanel, SelfMemberDocsSection } from '@/teachers/personal-documents/embeds'
import { guruQueries } from '@/teachers/queries'
import type { Guru } from '@/teachers/rules'
import { SectionCard } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { Reading, Spinner } from '@/ui/feedback/Feedback'
import { FormFrame } from '@/ui/form/Field'
import { useRecordForm } from '@/ui/form/FormModal'
import { PersonDetail } from '@/ui/people/PersonDetail'

import { AccountSettings } from './AccountSettings'
import { BiodataDialog, sections, type Section } from './BiodataDialog'
import { GuruHead } from './GuruHead'
import { officeRights, recordReaders } from './rights'
import { useTaughtSubjects } from './useGuruForm'
import { guruFormSchema, unknownGuru, valuesOf } from './values'
import { WholeRecord } from './WholeRecord'

type Props = { guruId: string; onBack: () => void; canEdit?: boolean }

/** Everything about one person, with the ways to change it. */
export default function GuruDetailView({ guruId, onBack, canEdit = true }: Props) {
  // The record counts as fresh for two minutes, so opening the same person again within that time
  // fetches nothing unless the query was invalidated.
  const read = useQuery({ ...guruQueries.detail(guruId), staleTime: 120_000 })
  return (
    <PersonDetail query={read} noun="guru" onBack={onBack}>
      {(guru) => <Profile guru={guru} canEdit={canEdit} />}
    </PersonDetail>
  )
}

type PartProps = { guru: Guru; canEdit: boolean }

function Profile({ guru, canEdit }: PartProps) {
  // `canEdit` comes from the caller, these rights from the viewer. Whoever can edit gets the
  // section for managing papers, a viewer with only `may.view` gets a panel that manages nothing,
  // and anyone else sees no papers below the cards.
  const may = useRights(officeRights, ...recordReaders)
  return (
    <>
      <GuruHead guru={guru} canEdit={canEdit} />
      <div className="grid items-start gap-2 lg:grid-cols-2 lg:gap-3">
        <div className="grid gap-2 lg:gap-3">
          <Biodata guru={guru} section="pribadi" canEdit={canEdit} />
          <Biodata guru={guru} section="kepegawaian" canEdit={canEdit} />
          <Subjects guruId={guru.id} canEdit={canEdit} />
        </div>
        <div className="grid gap-2 lg:gap-3">
          {canEdit && <AccountSettings guru={guru} />}
          <Biodata guru={guru} section="alamat" canEdit={canEdit} />
        </div>
      </div>
      <Suspense fallback={<Spinner />}>
        {canEdit && <SelfMemberDocsSection entityType="GURU" entityId={guru.id} />}
        {!canEdit && may.view && (
          <section className="card p-4">
            <GuruDocsPanel guruId={guru.id} guruName={guru.nama_guru} canManage={false} />
          </section>
        )}
      </Suspense>
    </>
  )
}

/** The fields of a form's section, as facts. */
function Biodata({ guru, section, canEdit }: PartProps & { section: Section }) {
  // The same `section` key picks the fields here and is handed to `BiodataDialog`, so the card and
  // its dialog speak of the same group.
  const { title, Fields } = sections[section]
  const [isEditing, edit] = useState(false)
  // With neither `canEdit` nor `may.view` the fields get no `guru`, and so nobody whose papers
  // they could offer. With `may.view` alone they get one that is marked `isReadOnly`.
  const may = useRights(officeRights, ...recordReaders)
  // The fields can only draw themselves from a form, so the record is turned into form values even
  // though nobody types here.
  const form = useRecordForm({
    schema: guruFormSchema,
    blank: unknownGuru,
    mode: 'view',
    record: valuesOf(guru, unknownGuru),
    // Nothing is stored from this card; `BiodataDialog` gets the `guru` and does the changing.
    save: () => {},
  })
  return (
    <SectionCard
      title={title}
      actions={
        canEdit && (
          <AppButton variant="outline" size="sm" aria-label={`Ubah ${title}`} onClick={() => edit(true)}>
            <Pencil aria-hidden /> Ubah
          </AppButton>
        )
      }
    >
      <FormFrame value={shown}>
        <Fields form={form} guru={canEdit || may.view ? { ...guru, isReadOnly: !canEdit } : undefined} />
      </FormFrame>
      {isEditing && <BiodataDialog guru={guru} section={section} onClose={() => edit(false)} />}
    </SectionCard>
  )
}

/**
 * Made once at module level, so that `FormFrame` gets the same object on each render. The cards
 * also share its one `labels` map.
 */
const shown = { isView: true, labels: new Map<string, string>() }

function Subjects({ guruId, canEdit }: { guruId: string; canEdit: boolean }) {
  const { assignments, taught, shared } = useTaughtSubjects(guruId)
  // Brings two sources to one row shape. The place of a taught subject is its class, else its
  // department, else "Semua kelas". A `total_jam` of 0 or `null` skips `hoursOf`, and the row then
  // shows no hours, while 4 hours read "· 4 JP". The ids become React keys, so they must not
  // repeat across the two sources.
  const rows = [
    ...taught.map((row) => ({
      id: row.id,
      Mapel: row.Mapel,
      place: row.Kelas?.nama_kelas ?? row.Jurusan?.nama ?? 'Semua kelas',
      hours: row.total_jam && hoursOf(row, guruId),
    })),
    ...shared.map(({ id, Mapel, nama_unit, jp_alokasi }) => ({ id, Mapel, place: nama_unit, hours: jp_alokasi })),
  ]
  // The message about no assignments waits for `assignments.data`, so that an unfinished or failed
  // read is not taken for an empty one. `empty:hidden` removes the list when it has no rows.
  return (
    <SectionCard
      title="Mata Pelajaran Diampu"
      fullWidth
      noPadding
      actions={canEdit && <WholeRecord guruId={guruId} mode="edit" tab="penugasan" />}
    >
      {!assignments.data && <Reading query={assignments} name="Penugasan" />}
      {assignments.data && rows.length === 0 && (
        <p className="px-4 py-3 text-base text-muted">Belum ada penugasan di periode aktif.</p>
      )}
      <ul className="max-h-96 divide-y overflow-y-auto empty:hidden">
        {rows.map(({ id, Mapel, place, hours }) => (
          <li key={id} className="flex items-baseline justify-between gap-3 px-4 py-2.5">
            <span className="min-w-0 font-medium">{Mapel?.nama_mapel ?? '-'}</span>
            <span className="shrink-0 text-sm text-muted">
              {place}
              {hours ? ` · ${hours} JP` : ''}
            </span>
          </li>
        ))}
      </ul>
    </SectionCard>
  )
}
