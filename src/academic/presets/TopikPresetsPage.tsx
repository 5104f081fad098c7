/*
 * Lists the topics, narrowed first by level and then by search text, and opens a dialog to add or
 * edit one. The query's data passes through both filters at each render: the figures are taken
 * after the first, the list after the second. Which dialog is open is kept as a single value,
 * while deletion runs through a confirmation of its own.
 */
import { useQuery } from '@tanstack/react-query'
import { BookOpen, Briefcase, SearchX, Sparkles, X } from 'lucide-react'
import { lazy, useState } from 'react'

import { mentions } from '@/core/search'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { AddButton } from '@/ui/data/AddButton'
import { Filters } from '@/ui/data/Filters'
import { ReloadButton } from '@/ui/data/ReloadButton'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card, Toolbar } from '@/ui/frame/Page'
import { SuperAdminPageLayout } from '@/ui/frame/SuperAdminPageLayout'

import { presetQueries } from './queries'
import { TOPIK_JENJANG_LIST, topicGroups, type TopikPreset } from './rules'
import { TopicGroups } from './TopicGroups'
import { useDeleteTopikPreset } from './writes'

/**
 * The dialog is a default export, so it needs no wrapping. Its code is fetched when it is first
 * drawn.
 */
const TopikPresetModal = lazy(() => import('./TopikPresetModal'))

/** Topics that teachers are offered when they plan a lesson. */
export default function TopikPresetsPage() {
  // Empty text stands for every level, as in the first option of the filter. It is falsy, which
  // the filter count and the test on each topic make use of.
  const [jenjang, setJenjang] = useState('')
  const [search, setSearch] = useState('')
  // A topic to edit, "new" for a blank form, or undefined while the dialog is closed. The word is
  // needed because the dialog itself takes undefined as a new topic.
  const [editing, edit] = useState<TopikPreset | 'new'>()
  // The level is handed to the query too, but the list is filtered here all the same.
  const topics = useQuery(presetQueries.topik(jenjang))
  const { run: remove } = useTopicDeletion()
  // Those of every level come along.
  const ofLevel = topics.data?.filter((topic) => !jenjang || topic.jenjang === jenjang)
  // Stays undefined as long as there is no data, which shows the reading state; an empty list
  // instead shows the notice that nothing was found. The figures use ofLevel, so they follow the
  // level but not the search.
  const found = ofLevel?.filter(matching(search))
  return (
    <SuperAdminPageLayout
      title="Preset Saran Topik Pembelajaran AI"
      description="Kelola bank materi dan prompt topik otomatis untuk generator Modul Ajar AI Studio di seluruh tenant."
      breadcrumbs={[{ label: 'Platform Kurikulum' }, { label: 'Preset Topik Pembelajaran AI' }]}
      hardeningModuleKey="topik_presets_page"
      instruction={guide}
      isLoadingStats={topics.isLoading}
      stats={ofLevel || topics.isLoading ? figures(ofLevel ?? []) : []}
    >
      <Card>
        <Toolbar
          action={
            <div className="flex gap-2">
              <ReloadButton query={topics} />
              <AddButton name="Topik AI" onClick={() => edit('new')} />
            </div>
          }
        >
          <DebouncedSearchInput
            id="search-topik-preset"
            aria-label="Cari nama mapel atau judul topik"
            placeholder="Cari nama mapel atau judul topik..."
            className="lg:w-72"
            value={search}
            onChange={setSearch}
          />
          <Filters count={Number(!!jenjang)} onClear={() => setJenjang('')}>
            <Select
              id="filter-jenjang-topik"
              aria-label="Filter Jenjang Sekolah"
              className="w-40"
              options={[{ value: '', label: 'Semua Jenjang' }, ...TOPIK_JENJANG_LIST]}
              value={jenjang}
              onChange={setJenjang}
            />
          </Filters>
        </Toolbar>
        {!found ? (
          <Reading query={topics} name="Daftar topik AI" />
        ) : found.length ? (
          <TopicGroups topics={found} onEdit={edit} onDelete={remove} />
        ) : (
          <Notice
            icon={SearchX}
            title="Tidak Ada Topik Ditemukan"
            text={
              search
                ? 'Tidak ada hasil yang sesuai dengan kriteria filter.'
                : 'Belum ada preset saran topik pembelajaran terdaftar.'
            }
          >
            {(search || jenjang) && (
              <AppButton
                variant="outline"
                onClick={() => {
                  // Both are cleared, since either of them may be what left the list empty.
                  setSearch('')
                  setJenjang('')
                }}
              >
                <X aria-hidden /> Hapus saringan
              </AppButton>
            )}
          </Notice>
        )}
      </Card>
      <OnDemand>
        {editing && (
          <TopikPresetModal topik={editing === 'new' ? undefined : editing} onClose={() => edit(undefined)} />
        )}
      </OnDemand>
    </SuperAdminPageLayout>
  )
}

/**
 * Takes the text first and returns the test for one topic, ready for filter(). The description is
 * not searched, so a word that stands only there finds nothing.
 */
const matching =
  (search: string) =>
  ({ nama_mapel, judul_topik, kode_mapel, kategori }: TopikPreset) =>
    mentions(search, nama_mapel, judul_topik, kode_mapel, kategori)

/**
 * Subjects are counted as groups, and a group belongs to one level, as in "MTs - Fikih". The same
 * subject at two levels therefore counts as 2.
 */
const figures = (topics: TopikPreset[]) => [
  { title: 'Total Preset Topik', value: topics.length, subtitle: 'Saran prompt AI studio', icon: <Sparkles /> },
  {
    title: 'Mata Pelajaran Tercover',
    value: topicGroups(topics).length,
    subtitle: 'Mapel lintas jenjang',
    icon: <BookOpen />,
  },
  {
    title: 'Topik Kejuruan (SMK)',
    value: topics.filter(({ kategori }) => kategori === 'KEJURUAN').length,
    subtitle: 'Konsentrasi keahlian',
    icon: <Briefcase />,
  },
]

/**
 * Hands back all that useRowAction returns, from which the page takes run. The question names the
 * topic that run was given.
 */
const useTopicDeletion = () =>
  useRowAction(useDeleteTopikPreset(), ({ judul_topik }: TopikPreset) => ({
    title: 'Hapus Preset Topik AI',
    description: `Hapus topik "${judul_topik}" dari daftar master saran AI?`,
    confirmText: 'Hapus',
    cancelText: 'Batal',
    style: 'danger',
    progressLabel: 'Menghapus topik...',
  }))

/**
 * Depends on no state, so it stands outside the component and is the same object at each render.
 */
const guide = {
  title: 'Panduan Master Preset Topik AI',
  description: 'Kelola basis data inspirasi topik dan materi ajar untuk Modul Ajar Studio dan asisten kurikulum AI.',
  items: [
    {
      text: 'Topik yang terdaftar akan muncul sebagai saran rekomendasi instan ketika guru memilih mata pelajaran di Studio.',
    },
    { text: 'Setiap topik terikat pada jenjang, fase, dan tingkat kelas Kurikulum Merdeka.' },
    { text: 'Gunakan filter jenjang untuk meninjau ketersediaan topik di setiap tingkat sekolah.' },
  ],
}
