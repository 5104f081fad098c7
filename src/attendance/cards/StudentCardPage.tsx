/*
 * Page on which cards are designed, their holders chosen and the sheets printed. After the check
 * of rights, one component holds the state its three tabs share, so designs, ticked people and
 * sheet settings outlive a change of tab. The design shown is built from the stored record and the
 * school's data, with unsaved edits laid on top, and that same merged design is previewed, printed
 * and saved. Students and staff have separate edits.
 */
import { useQuery } from '@tanstack/react-query'
import { Save, ShieldAlert } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'
import { useNavigate } from 'react-router'

import { academicQueries } from '@/academic/queries'
import { designsCards, printsCards } from '@/attendance/readers'
import { useWrite } from '@/core/cache'
import { useIsReader, useRoleFlags } from '@/core/rights'
import { myTenantQuery } from '@/core/tenant'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { useUnsaved } from '@/ui/dialog/Unsaved'
import { EmptyState } from '@/ui/feedback/EmptyState'
import { Reading, Spinner } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { firstPresetOf } from './presets'
import { cardDesignQuery } from './queries'
import {
  buildWorkingCardDesign,
  cardSchool,
  hasStoredDesign,
  savedPrintLayout,
  type CardConfig,
  type CardPrintLayout,
  type CardTargetMode,
} from './rules'
import { saveCardConfig } from './saving'
import { usePeople } from './usePeople'

/**
 * Each tab's code is fetched when it is first shown, with the spinner of the Suspense below in its
 * place meanwhile.
 */
const DesignTab = lazy(() => import('./DesignTab'))
const DataTab = lazy(() => import('./DataTab'))
const PrintTab = lazy(() => import('./PrintTab'))

export default function StudentCardPage() {
  const { isAdmin, user } = useRoleFlags()
  // Read before the return below, since hooks must run in the same order on every render.
  const mayDesign = useIsReader(designsCards)
  // Someone with a teacher's profile but no right to print is offered the dashboard; others
  // without the right are sent back a page.
  if (!useIsReader(printsCards)) return user?.guru_profile ? <CardAccessRestricted /> : <CardAccessDenied />
  return (
    <AcademicPageLayout title="Kartu Pelajar & Pegawai">
      <CardDesk mayDesign={mayDesign} isGuru={!isAdmin && user?.role.name === 'GURU'} />
    </AcademicPageLayout>
  )
}

/**
 * The design tab has to stay first: `slice(1)` is what takes it away from those who may not
 * design.
 */
const tabs = [
  { id: 'design', label: 'Desain' },
  { id: 'data', label: 'Data' },
  { id: 'print', label: 'Cetak' },
] as const
const modes = [
  { id: 'SISWA', label: 'Siswa' },
  { id: 'GURU', label: 'Guru & Staf' },
] as const

/** On the preview of a school that has nobody yet. */
const samples = { SISWA: { nama_siswa: 'Nama Siswa', nis: '12345' }, GURU: { nama_guru: 'Nama Pegawai', nip: '12345' } }

function CardDesk({ mayDesign, isGuru }: { mayDesign: boolean; isGuru: boolean }) {
  const stored = useQuery(cardDesignQuery())
  const profile = useQuery(academicQueries.sekolah())
  const tenant = useQuery(myTenantQuery())
  // Without the right to design, the first tab is not on offer, so the page starts on the second.
  const [tab, openTab] = useState<(typeof tabs)[number]['id']>(mayDesign ? 'design' : 'data')
  // Stays on students for those who may not design, as the switch is drawn for designers only.
  const [mode, setMode] = useState<CardTargetMode>('SISWA')
  // What was changed lies over what was read, for students and staff apart.
  const [edits, setEdits] = useState<Partial<Record<CardTargetMode, Partial<CardConfig>>>>({})
  // Kept apart from `edits`, because a preset filled in on switching is an edit that needs no
  // warning, and because edits stay in place after they are saved.
  const [unsaved, setUnsaved] = useState<CardTargetMode[]>([])
  // Undefined until the sheet is changed here; until then the saved layout applies.
  const [changedSheet, setSheet] = useState<CardPrintLayout>()
  const people = usePeople(mode)
  const save = useWrite(saveCardConfig, ['student-card-config'], {
    done: 'Desain kartu disimpan.',
    failed: 'Desain kartu gagal disimpan.',
  })
  // Stands above the early returns, as a hook has to.
  useUnsaved(unsaved.length > 0, save.isPending)

  // Compared with undefined, not tested for truth: null is a valid answer, from a school that has
  // designed no card yet.
  if (stored.data === undefined) return <Reading query={stored} name="Desain kartu" />
  if (profile.data === undefined) return <Reading query={profile} name="Profil sekolah" />
  if (tenant.data === undefined) return <Reading query={tenant} name="Data sekolah" />

  const school = cardSchool(profile.data, tenant.data)
  // Edits come last and so win. With only `card_title` edited, every other field still follows the
  // stored design and the school.
  const config = { ...buildWorkingCardDesign({ stored: stored.data, mode, school }), ...edits[mode] }
  const sheet = changedSheet ?? savedPrintLayout(stored.data ?? {})

  // Both updates start from the latest state, so two changes made before the next render are both
  // kept. The mode is listed once, however many fields change.
  function setConfig(change: Partial<CardConfig>) {
    setEdits((all) => ({ ...all, [mode]: { ...all[mode], ...change } }))
    setUnsaved((all) => (all.includes(mode) ? all : [...all, mode]))
  }
  function setCardTargetMode(next: CardTargetMode) {
    // Choosing the current mode again must not reset the people already chosen.
    if (next === mode) return
    setMode(next)
    people.reset()
    // A design that was edited or stored is left as it is; otherwise the mode starts from its
    // first preset, without counting as unsaved.
    if (edits[next] || hasStoredDesign(stored.data, next)) return
    const { name, design } = firstPresetOf(next)
    setEdits({ ...edits, [next]: { ...design, selected_preset: name } })
  }
  // `mode` is the one from the render in which the button was pressed, so switching during the
  // save still clears the mode that was saved.
  const onSuccess = () => setUnsaved((all) => all.filter((one) => one !== mode))

  return (
    <div className="grid gap-4">
      <div className="flex flex-wrap items-center gap-2 max-sm:px-3">
        <TabSwitcher aria-label="Langkah" options={mayDesign ? tabs : tabs.slice(1)} value={tab} onChange={openTab} />
        {mayDesign && (
          <>
            <TabSwitcher aria-label="Kartu untuk" options={modes} value={mode} onChange={setCardTargetMode} />
            <AppButton
              className="ml-auto max-sm:text-sm"
              variant={tab === 'design' ? 'primary' : 'outline'}
              isLoading={save.isPending}
              onClick={() => save.mutate({ design: config, mode, sheet }, { onSuccess })}
            >
              <Save aria-hidden /> Simpan Desain
            </AppButton>
          </>
        )}
      </div>
      <Suspense fallback={<Spinner />}>
        {tab === 'design' && (
          <DesignTab
            key={mode}
            config={config}
            setConfig={setConfig}
            cardTargetMode={mode}
            school={school}
            person={people.previewed ?? samples[mode]}
          />
        )}
        {tab === 'data' && <DataTab key={mode} isGuru={isGuru} cardTargetMode={mode} people={people} />}
        {tab === 'print' && (
          <PrintTab config={config} sheet={sheet} setSheet={setSheet} chosen={people.ticked} sekolah={profile.data} />
        )}
      </Suspense>
    </div>
  )
}

function CardAccessRestricted() {
  const navigate = useNavigate()
  return (
    <EmptyState
      icon={ShieldAlert}
      title="Akses Terbatas"
      description="Anda tidak memiliki izin otorisasi untuk mengelola sistem Kartu Pelajar."
      action={{ label: 'Kembali ke Dashboard', onClick: () => void navigate('/dashboard') }}
    />
  )
}

/**
 * Goes one step back in the history, where the notice above leads to a fixed page.
 */
function CardAccessDenied() {
  const navigate = useNavigate()
  return (
    <EmptyState
      icon={ShieldAlert}
      title="Akses Ditolak"
      description="Anda tidak memiliki izin untuk mengakses halaman Kartu Pelajar. Silakan hubungi Administrator jika Anda memerlukan akses ini."
      action={{ label: 'Kembali', onClick: () => void navigate(-1) }}
    />
  )
}
