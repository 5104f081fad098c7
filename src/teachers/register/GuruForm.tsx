/*
 * Runs the tabbed form that creates, changes or shows one person. `useGuruForm` supplies the form,
 * the record and the saving, and the photo upload writes into that same form. The personal and
 * employment panes stay mounted and are merely hidden, the assignments are mounted while their tab
 * is open, and the papers replace the form altogether. `framed` puts whichever of these is drawn
 * into a dialog if there is a `title`.
 */
import { Printer } from 'lucide-react'
import { Suspense, useState, type ReactNode } from 'react'
import { flushSync } from 'react-dom'

import { useRights } from '@/core/rights'
import { GuruDocsPanel } from '@/teachers/personal-documents/embeds'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Spinner } from '@/ui/feedback/Feedback'
import { Skeleton } from '@/ui/feedback/Skeleton'
import { RecordFields, useCarefulClose, type FormMode } from '@/ui/form/FormModal'

import { AssignmentSection } from './AssignmentSection'
import { EmploymentSection } from './EmploymentSection'
import { PersonalSection } from './PersonalSection'
import { inForm, usePhotoUpload } from './photo'
import { officeRights, officeStaff } from './rights'
import { useEmployeeCard, type CardHolder } from './useEmployeeCard'
import { useGuruForm } from './useGuruForm'
import type { GuruFormValues } from './values'

const tabs = [
  { id: 'data-pribadi', label: 'Data Pribadi' },
  { id: 'kepegawaian', label: 'Kepegawaian' },
  { id: 'penugasan', label: 'Penugasan' },
  { id: 'berkas', label: 'Berkas' },
] as const

/**
 * Taken from the list above, so a new tab there is known to the type at once; `as const` keeps the
 * ids from widening to `string`.
 */
type Tab = (typeof tabs)[number]['id']

type GuruFormProps = {
  /** Whom to change or show. */
  guruId?: string
  mode?: FormMode
  /** Also asks which subjects the person teaches. */
  enableMapelAssignments?: boolean
  defaultTab?: Tab
  /** Gives the form a dialog of its own, which asks before it discards what was typed. */
  title?: string
  onSuccess?: () => void
  onCancel?: () => void
}

/** All that the school records of a teacher or staff member. */
export default function GuruForm(props: GuruFormProps) {
  // With the id as key, another person gets a new form with fresh state, and nothing typed for one
  // carries over to the next.
  return <WholeForm key={props.guruId} {...props} />
}

function WholeForm(props: GuruFormProps) {
  const { guruId, mode = 'create', enableMapelAssignments: hasSubjects = true, onSuccess, onCancel = () => {} } = props
  const { defaultTab = 'data-pribadi', title } = props
  const [{ tab, usual }, setTab] = useState({ tab: defaultTab, usual: defaultTab })
  // `usual` remembers the `defaultTab` that the state was last set for. While it is unchanged the
  // user's own choice stands; if the caller moves from `data-pribadi` to `penugasan`, the open tab
  // follows. Setting state during rendering makes React render again at once, and the condition is
  // false by then, so it does not loop.
  if (usual !== defaultTab) setTab({ tab: defaultTab, usual: defaultTab })
  // The tabs that have been left; together with the current one they are the tabs that were seen.
  const [opened, setOpened] = useState<Tab[]>([])
  const openTab = (next: Tab) => {
    setTab({ tab: next, usual: defaultTab })
    // Adds the tab being left, since `isSeen` finds the new one through `tab`. A tab left twice
    // stands here twice, which makes no difference to `includes`.
    setOpened([...opened, tab])
  }
  const isSeen = (name: Tab) => tab === name || opened.includes(name)
  const seen = { pribadi: isSeen('data-pribadi'), kepegawaian: isSeen('kepegawaian') }
  // A hidden field cannot take the focus. `flushSync` draws the right tab before `reveal` returns,
  // so the field is visible by then. `max_jp` leads to the employment tab, every other name to the
  // personal one.
  const reveal = (name: keyof GuruFormValues) =>
    flushSync(() => openTab(name === 'max_jp' ? 'kepegawaian' : 'data-pribadi'))

  const may = useRights(officeRights, ...officeStaff)
  // Whoever edits without the right to update is taken to be editing their own record. In `create`
  // and `view` mode this is `false` whatever the rights.
  const isOwn = mode === 'edit' && !may.update
  const { form, guru, subjects, assignments, ...own } = useGuruForm({
    guruId,
    mode,
    hasSubjects,
    isOwn,
    onSuccess,
    reveal,
    seen,
  })
  // `setValue` does not mark a field as changed by itself. Without `shouldDirty` a form in which
  // only the photo is new would look untouched.
  const upload = usePhotoUpload(guruId, inForm, (foto) => form.setValue('foto', foto, { shouldDirty: true }))
  // A photo that is still on its way belongs to the record.
  const save = { ...own.save, isPending: own.save.isPending || upload.isUploading }
  const section = { form, guru: guru.data, isOwn }
  const isView = mode === 'view'

  // Papers are filed under a stored person, so their tab is left out while there is no `guruId`.
  const bar = (
    <TabSwitcher
      aria-label="Bagian data"
      className="col-span-full w-full *:grow"
      options={tabs.filter(({ id }) => guruId || id !== 'berkas')}
      activeTab={tab}
      onChange={openTab}
    />
  )
  // Hiding a pane instead of unmounting it keeps the state of its fields while another tab is
  // open.
  const pane = (name: Tab) => ({
    hidden: tab !== name,
    className: 'col-span-full grid gap-x-4 gap-y-3.5 sm:grid-cols-2',
  })

  // The dialog's own closing and the button on the papers tab lie outside `RecordFields`, so they
  // need this careful close; `RecordFields` is given `onCancel` itself.
  const close = useCarefulClose({ form, save, onClose: onCancel })
  const framed = (content: ReactNode) =>
    title ? (
      <Modal title={title} size="4xl" onClose={close}>
        {content}
      </Modal>
    ) : (
      content
    )

  // Has to stay below the hooks, which must all run on each render, loading or not.
  if (guru.isLoading) return framed(<Spinner text="Sinkronisasi Data Guru..." />)
  // Papers are stored at once, in forms of their own.
  if (guruId && tab === 'berkas') {
    // Returned instead of `RecordFields`, because HTML does not allow one form inside another.
    // `form` belongs to this component and outlasts the switch, so the button back finds it again.
    return framed(
      <div className="grid gap-4">
        {bar}
        <Suspense fallback={<Skeleton className="h-80" />}>
          <GuruDocsPanel
            guruId={guruId}
            guruName={form.getValues('nama')}
            mode="full"
            canManage={section.isOwn || undefined}
          />
        </Suspense>
        <ModalFooter className="mt-0">
          {/* What was typed on the other tabs is out of sight here. */}
          <AppButton variant="outline" onClick={close}>
            {isView ? 'Tutup Detail' : 'Batalkan'}
          </AppButton>
          {!isView && <AppButton onClick={() => openTab('data-pribadi')}>Kembali ke Isian</AppButton>}
        </ModalFooter>
      </div>,
    )
  }
  // `record` is passed only with a `guruId`, since a new person has nothing to be read first.
  return framed(
    <RecordFields
      form={form}
      record={guruId ? guru : undefined}
      name="Data guru"
      save={save}
      submitText={mode === 'create' ? 'Simpan Guru Baru' : undefined}
      cancelText="Batalkan"
      failed={mode === 'create' ? 'Gagal membuat data guru' : 'Gagal memperbarui data guru'}
      onClose={onCancel}
    >
      {isView && <QuickActions {...section} />}
      {bar}
      <div {...pane('data-pribadi')}>
        <PersonalSection {...section} upload={upload} />
      </div>
      <div {...pane('kepegawaian')}>
        <EmploymentSection {...section} />
      </div>
      {tab === 'penugasan' && <AssignmentSection form={form} subjects={subjects} assignments={assignments} />}
    </RecordFields>,
  )
}

/** Whoever is shown without a record has what the form says of him. */
function QuickActions({ form, guru }: Pick<ReturnType<typeof useGuruForm>, 'form'> & { guru?: CardHolder }) {
  const { print, isPrinting, sheets } = useEmployeeCard()
  // `nama` is taken out because the card's holder carries the name as `nama_guru`; the other
  // values go along unchanged.
  const { nama, ...values } = form.getValues()
  // A stored record wins over the form. Otherwise the form's values get a fixed id, and an empty
  // name becomes "Nama Guru". `getValues` does not subscribe to the form, so these values are as
  // of the last render.
  const person = guru ?? { ...values, id: 'temp-id', nama_guru: nama || 'Nama Guru' }
  return (
    <section className="col-span-full flex flex-wrap items-center gap-3 rounded-lg bg-sunken px-4 py-3">
      <div className="min-w-0 flex-1 basis-60">
        <h3 className="font-semibold">Aksi Cepat Pegawai / Guru</h3>
        <p className="text-sm text-muted">Proses data & cetak kartu identitas pegawai/guru secara instan</p>
      </div>
      <AppButton variant="outline" isLoading={isPrinting} onClick={() => print(person)}>
        {!isPrinting && <Printer aria-hidden />} Cetak Kartu Pegawai
      </AppButton>
      {sheets}
    </section>
  )
}
