/*
 * Shows the catalogue as a searchable list of cards, all fed by one query. The page owns the
 * state: the search text, the ids of the opened programmes and the dialog in use. Cards only
 * report clicks, which change that state or start a deletion. Search and figures are worked out
 * from the loaded list at each render, so nothing derived has to be kept in step.
 */
import { useQuery } from '@tanstack/react-query'
import { GraduationCap, Layers, Shapes } from 'lucide-react'
import { lazy, useState } from 'react'

import { mentions } from '@/core/search'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { AddButton } from '@/ui/data/AddButton'
import { NoRows } from '@/ui/data/NoRows'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card, Toolbar } from '@/ui/frame/Page'
import { SuperAdminPageLayout } from '@/ui/frame/SuperAdminPageLayout'

import { ProgramPresetCard } from './ProgramPresetCard'
import { presetQueries } from './queries'
import type { PresetJurusan, ProgramPreset } from './rules'
import { useDeletePresetJurusan, useDeleteProgramPreset } from './writes'

/**
 * lazy() wants a module with a default export, so the named one is wrapped as such. Both dialogs
 * come from the same module, which is fetched once, when the first of them is drawn.
 */
const PresetJurusanModal = lazy(() =>
  import('./JurusanPresetModals').then((file) => ({ default: file.PresetJurusanModal })),
)
const ProgramPresetModal = lazy(() =>
  import('./JurusanPresetModals').then((file) => ({ default: file.ProgramPresetModal })),
)

/**
 * What is in it picks the dialog: {} adds a programme, { program } edits one, { program, isMajor }
 * adds a major to it, and with a preset as well that major is edited. No object at all means no
 * dialog.
 */
type Dialog = { program?: ProgramPreset; preset?: PresetJurusan; isMajor?: true }

/** The platform's programmes and majors, from which schools fill their own lists. */
export default function JurusanPresetsPage() {
  const presets = useQuery(presetQueries.jurusan())
  const [search, setSearch] = useState('')
  // Ids of the opened programmes. An id may stand here twice, which does no harm: opening asks
  // includes(), and closing filters out every copy.
  const [expanded, expand] = useState<string[]>([])
  const [dialog, open] = useState<Dialog>()
  const removeProgram = useProgramDeletion()
  const removeMajor = useMajorDeletion()

  // Empty until the data is there, so that the search can run at once. Whether the list is still
  // being read must be asked of presets.data, not of this.
  const all = presets.data ?? []
  // A programme stays if it matches itself or if one of its majors does. Its card still gets the
  // whole programme, so the majors that do not match are shown too.
  const found = all.filter((program) => isIn(search, program) || majorsWith(search, program).length)
  // Opening only ever adds: with "a" open and hits in "a" and "b", the list becomes a, a, b.
  // Clearing the search closes nothing.
  const look = (text: string) => {
    setSearch(text)
    // What is looked for may lie within a closed programme.
    if (text) expand([...expanded, ...all.filter((one) => majorsWith(text, one).length).map(({ id }) => id)])
  }
  const close = () => open(undefined)
  // An empty object is truthy, so the dialog opens, and without a programme it is the one for a
  // new programme.
  const add = () => open({})
  return (
    <SuperAdminPageLayout
      title="Preset Jurusan"
      description="Katalog program dan konsentrasi keahlian yang dapat disalin setiap sekolah."
      breadcrumbs={[{ label: 'Platform Kurikulum' }, { label: 'Preset Jurusan' }]}
      hardeningModuleKey="jurusan_presets_page"
      isLoadingStats={presets.isLoading}
      stats={presets.data || presets.isLoading ? figures(presets.data ?? []) : []}
    >
      <Card>
        <Toolbar action={<AddButton name="Program" onClick={add} />}>
          <DebouncedSearchInput placeholder="Cari program atau konsentrasi..." value={search} onChange={look} />
        </Toolbar>
        {!presets.data ? (
          <Reading query={presets} name="Preset jurusan" />
        ) : found.length ? (
          <ul className="divide-y">
            {found.map((program) => (
              <ProgramPresetCard
                key={program.id}
                program={program}
                isOpen={expanded.includes(program.id)}
                onToggle={(isOpen) =>
                  expand(isOpen ? [...expanded, program.id] : expanded.filter((id) => id !== program.id))
                }
                onEdit={() => open({ program })}
                onDelete={() => removeProgram(program)}
                onAddMajor={() => open({ program, isMajor: true })}
                onEditMajor={(preset) => open({ program, preset, isMajor: true })}
                onDeleteMajor={removeMajor}
              />
            ))}
          </ul>
        ) : (
          <NoRows name="program" icon={Layers} onClear={!!search && (() => setSearch(''))} onAdd={add} />
        )}
      </Card>
      <OnDemand>
        {dialog &&
          (dialog.program && dialog.isMajor ? (
            <PresetJurusanModal program={dialog.program} preset={dialog.preset} onClose={close} />
          ) : (
            <ProgramPresetModal preset={dialog.program} onClose={close} />
          ))}
      </OnDemand>
    </SuperAdminPageLayout>
  )
}

/**
 * The fields that programmes and majors share, so that one test serves both. Majors have no
 * bidang_keahlian, which then counts as empty text.
 */
type Named = Pick<PresetJurusan, 'nama' | 'kode' | 'singkatan'> & { bidang_keahlian?: string }

const isIn = (text: string, { nama, kode, singkatan, bidang_keahlian = '' }: Named) =>
  mentions(text, `${nama} ${kode} ${singkatan} ${bidang_keahlian}`)

/**
 * Returns the majors themselves, though the callers use just their number, where 0 means no hit.
 */
const majorsWith = (text: string, { jurusan_presets }: ProgramPreset) =>
  jurusan_presets.filter((major) => isIn(text, major))

/**
 * Given all programmes rather than those found, so the figures stand still during a search. The
 * Set counts equal names of a field once: two programmes in "Teknologi Informasi" and one in
 * "Kemaritiman" make 2.
 */
const figures = (programs: ProgramPreset[]) => [
  { title: 'Program Keahlian', value: programs.length, icon: <Layers /> },
  {
    title: 'Konsentrasi Keahlian',
    value: programs.reduce((sum, { jurusan_presets }) => sum + jurusan_presets.length, 0),
    icon: <GraduationCap />,
  },
  {
    title: 'Bidang Keahlian',
    value: new Set(programs.map(({ bidang_keahlian }) => bidang_keahlian)).size,
    icon: <Shapes />,
  },
]

const stays = 'Jurusan yang sudah disalin sekolah tidak berubah.'

/**
 * A hook, so it has to be called at each render of the page. The run it returns takes the
 * programme to delete, and the texts are made from that one, including how many majors go with it.
 */
const useProgramDeletion = () =>
  useRowAction(useDeleteProgramPreset(), ({ nama, jurusan_presets }: ProgramPreset) => ({
    title: 'Hapus Preset Program Keahlian',
    description: `${nama} beserta ${jurusan_presets.length} konsentrasinya tidak lagi ditawarkan kepada sekolah. ${stays}`,
    confirmText: 'Hapus Program',
    progressLabel: 'Menghapus preset...',
  })).run

const useMajorDeletion = () =>
  useRowAction(useDeletePresetJurusan(), ({ nama }: PresetJurusan) => ({
    title: 'Hapus Preset Konsentrasi Keahlian',
    description: `${nama} tidak lagi ditawarkan kepada sekolah. ${stays}`,
    confirmText: 'Hapus Konsentrasi',
    progressLabel: 'Menghapus preset...',
  })).run
