/*
 * Reads one student's record and spreads it over tabs, with a head above them and the editing
 * dialog on top. Profile works out once what the viewer may do and hands the answer down: a false
 * in place of an edit callback is what removes the buttons below it. The head and the cards of the
 * first tab open the same dialog by setting section. The first tab runs the wizard's own field
 * components in a form that cannot save, so that both places show the same fields.
 */
import { useQuery } from '@tanstack/react-query'
import { Pencil } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'
import { z } from 'zod'

import { useRights, useRoleFlags } from '@/core/rights'
import type { Siswa } from '@/students/rules'
import { SelfMemberDocsSection } from '@/teachers/personal-documents/embeds'
import { SectionCard } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Spinner } from '@/ui/feedback/Feedback'
import { FormFrame } from '@/ui/form/Field'
import { useRecordForm } from '@/ui/form/FormModal'
import { OnDemand } from '@/ui/form/OnDemand'
import { PersonDetail } from '@/ui/people/PersonDetail'

import { AccountSettings } from './AccountSettings'
import { profileQuery } from './queries'
import { recordedValues, type StudentFormValues } from './rules'
import { groups, type Group } from './sections'
import SiswaDocsPanel from './SiswaDocsPanel'
import { SiswaHead } from './SiswaHead'
import SiswaHistory from './SiswaHistory'
import { SiswaTimelineAndExitTab } from './SiswaTimelineAndExitTab'

/**
 * Loaded apart, so that reading a profile does not fetch the wizard's code before someone edits.
 */
const SiswaOnboardingModal = lazy(() => import('./SiswaOnboardingModal'))

type Props = { siswaId: string; onBack: () => void; canEdit?: boolean }

/** Everything about one student, with the ways to change it. */
export default function SiswaDetailView({ siswaId, onBack, canEdit = true }: Props) {
  // Profile is keyed by siswaId below: moving to another student mounts a new one, so neither the
  // open tab nor an open editing section is carried over.
  const read = useQuery(profileQuery(siswaId))
  return (
    <PersonDetail query={read} noun="siswa" onBack={onBack}>
      {(siswa) => <Profile key={siswaId} siswa={siswa} canEdit={canEdit} />}
    </PersonDetail>
  )
}

/**
 * The const assertion keeps the ids as literals, from which the type of the tab state is drawn.
 * The same ids are the keys of isHidden and the values tested when a tab's content is chosen.
 */
const tabs = [
  { id: 'profile', label: 'Profil' },
  { id: 'documents', label: 'Berkas' },
  { id: 'history', label: 'Riwayat' },
  { id: 'timeline', label: 'Linimasa' },
  { id: 'account', label: 'Akun' },
] as const

function Profile({ siswa, canEdit: isEditor }: { siswa: Siswa; canEdit: boolean }) {
  const { id, nama_siswa } = siswa
  // The class may stand on the record itself or only in the joined Kelas. If it stands in neither,
  // a homeroom teacher counts as foreign to the student, for no class of theirs matches.
  const kelasId = siswa.kelas_id || siswa.Kelas?.id
  const [tab, openTab] = useState<(typeof tabs)[number]['id']>('profile')
  // Undefined keeps the dialog closed. The head sets "all" for the three steps, a card sets the
  // name of its own section.
  const [section, edit] = useState<string>()
  const { walikelasKelasIds } = useRoleFlags()
  const may = useRights(
    {
      readPapers: 'academic.students.view.list',
      update: 'academic.students.update',
      manage: 'academic.students.manage',
    },
    'isKurikulum',
    'isKesiswaan',
    'isTUKepala',
  )
  // A homeroom teacher may come upon a student of another class, through a search or a link.
  const isForeign = walikelasKelasIds.length > 0 && !walikelasKelasIds.includes(kelasId ?? '')
  // The caller's canEdit must hold in any case. Take a homeroom teacher of class A with neither
  // right: for a student of class A isForeign is false and editing is open; for one of class B it
  // is true and editing is closed. With update or manage the class no longer matters.
  const canEdit = isEditor && (may.update || may.manage || !isForeign)
  // Tabs that are not named here give undefined and so stay visible. Whoever can edit sees the
  // papers without needing readPapers.
  const isHidden: Record<string, boolean> = { documents: !canEdit && !may.readPapers, account: !canEdit }
  // The papers have two forms: an editor gets the section that stands outside the card, any other
  // viewer the panel inside it with canManage false. The card hides itself when it is empty, as it
  // is on the profile and account tabs.
  return (
    <>
      <SiswaHead siswa={siswa} onEdit={canEdit && (() => edit('all'))} />
      <TabSwitcher
        aria-label="Bagian profil"
        className="max-sm:*:px-2"
        options={tabs.filter((one) => !isHidden[one.id])}
        activeTab={tab}
        onChange={openTab}
      />
      <Suspense fallback={<Spinner />}>
        {tab === 'profile' && <Biodata siswa={siswa} showsPapers={!isHidden.documents} onEdit={canEdit && edit} />}
        {tab === 'account' && <AccountSettings siswa={siswa} />}
        {tab === 'documents' && canEdit && <SelfMemberDocsSection entityType="SISWA" entityId={id} />}
        <section className="card p-4 empty:hidden">
          {tab === 'documents' && !canEdit && <SiswaDocsPanel siswaId={id} siswaName={nama_siswa} canManage={false} />}
          {tab === 'history' && <SiswaHistory siswaId={id} />}
          {tab === 'timeline' && <SiswaTimelineAndExitTab siswa={siswa} />}
        </section>
      </Suspense>
      <OnDemand>
        {section && <SiswaOnboardingModal siswaId={id} activeSection={section} onClose={() => edit(undefined)} />}
      </OnDemand>
    </>
  )
}

/**
 * Each inner list is one column on a wide screen, read from top to bottom; its first group also
 * serves as the column's key.
 */
const columns: Group[][] = [
  ['identity', 'placement', 'personal', 'activities'],
  ['contact', 'parents', 'guardian'],
]
/**
 * Made once, outside the component, so that FormFrame gets the same object at each render.
 */
const shown = { isView: true, labels: new Map<string, string>() }
/**
 * Fills in what useRecordForm asks for in a form that is only looked at: a schema that lets any
 * value pass, and a save that does nothing.
 */
const view = { schema: z.custom<StudentFormValues>(), blank: recordedValues({}), mode: 'view', save: () => {} } as const

type BiodataProps = { siswa: Siswa; showsPapers: boolean; onEdit: false | ((section: string) => void) }

/** The wizard's fields, as facts. */
function Biodata({ siswa, showsPapers, onEdit }: BiodataProps) {
  // Without an owner the fields are not told whose papers to show, which is how the viewer's
  // missing right reaches them. With one, isReadOnly follows the absence of onEdit.
  const owner = showsPapers ? { id: siswa.id, name: siswa.nama_siswa, isReadOnly: !onEdit } : undefined
  const form = useRecordForm({ ...view, record: recordedValues(siswa) })
  const card = (group: Group) => {
    const { title, Fields, section } = groups[group]
    // If onEdit is false, so is button, and React draws nothing for it.
    const button = onEdit && (
      <AppButton variant="outline" size="sm" aria-label={`Ubah ${title}`} onClick={() => onEdit(section)}>
        <Pencil aria-hidden /> Ubah
      </AppButton>
    )
    return (
      <SectionCard key={group} title={title} actions={button} fullWidth>
        <div className="grid gap-2 min-[22rem]:grid-cols-2 max-sm:[&_dd]:text-sm max-sm:[&_dl]:px-2">
          <Fields form={form} owner={owner} className={siswa.Kelas?.nama_kelas} />
        </div>
      </SectionCard>
    )
  }
  return (
    <FormFrame value={shown}>
      <div className="grid items-start gap-2 lg:grid-cols-2 lg:gap-3">
        {columns.map((column) => (
          <div key={column[0]} className="grid gap-2 lg:gap-3">
            {column.map(card)}
          </div>
        ))}
      </div>
    </FormFrame>
  )
}
