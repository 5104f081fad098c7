/*
 * Shows the school's organisation chart, whole or for one group of posts. Tree and major names are
 * either given through the props or read here, and together with the grades and school level they
 * become sections that `Section` draws as one or two trees. All hooks run before the early
 * returns, which then sort out loading, failure and emptiness in that order. One editor serves
 * every section, and with `isReadOnly` the sections get no actions that could open it.
 */
import { useQuery } from '@tanstack/react-query'
import { Network } from 'lucide-react'
import { useMemo } from 'react'

import { jurusanQueries } from '@/academic/majors/queries'
import { useJenjang } from '@/academic/state'
import { useIsMobile } from '@/core/breakpoints'
import { useLiveQuery } from '@/core/live'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import { chartOfTab, fullChart, type ChartSection } from './chart'
import type { ChartActions } from './NodeCard'
import { strukturQueries } from './queries'
import type { StrukturTree } from './rules'
import type { MajorNames } from './tree'
import { Tree, TreeSkeleton } from './TreeFrame'
import { useNodeEditing } from './useNodeEditing'

type Props = {
  /** One group of posts; without one, the whole structure. */
  activeTab?: string
  /**
   * The codes of the posts that belong to `activeTab`. Without any, the tab is passed over and the
   * whole structure shown, except for 'LAINNYA'.
   */
  activeCodes?: readonly string[]
  /** Readers of the school's public pages are shown what they are given; nothing is read for them. */
  isReadOnly?: boolean
  initialTreeData?: StrukturTree
  initialJurusans?: MajorNames
  /**
   * Also keeps the signed-in school's own grades out of the chart.
   */
  jenjangOverride?: string
  tahunPelajaranId?: string
}

/** The school's organisation chart, whose posts are filled in place. */
export default function StrukturDiagram(props: Props) {
  const { activeTab, activeCodes = [], isReadOnly = false, initialTreeData, initialJurusans, jenjangOverride } = props
  const year = props.tahunPelajaranId || undefined
  // A given tree is shown as it is, with no read of its own. A reader without one ends at the
  // notice for an empty structure.
  const isLive = !isReadOnly && !initialTreeData
  const read = useLiveQuery({ ...strukturQueries.tree(year), enabled: isLive })
  const names = useQuery({
    ...jurusanQueries.whole(),
    enabled: !isReadOnly && !initialJurusans,
    // Makes a map from id to the shortest name there is. `||` also skips empty strings: '' as
    // `singkatan` and 'AB' as `kode` give 'AB'.
    select: (rows): MajorNames =>
      Object.fromEntries(rows.map(({ id, singkatan, kode, nama }) => [id, singkatan || kode || nama])),
  })
  const school = useJenjang()
  const { actions, editingId, editor } = useNodeEditing(words, year)

  // Given data goes before data that was read, for the majors too.
  const tree = initialTreeData ?? read.data
  const majors = initialJurusans ?? names.data
  const jenjang = jenjangOverride ?? school.jenjang
  // How long another school's majors take is not known here: its classes tell which grades it has.
  const grades = jenjangOverride ? '' : school.tingkatList.join()
  // 'LAINNYA' is let through without codes; any other tab needs at least one.
  const tab = activeCodes.length || activeTab === 'LAINNYA' ? activeTab : undefined
  const sections = useMemo(() => {
    // The grades arrive as text such as '7,8,9' and are made into [7, 8, 9] here, because a string
    // is compared by content in the dependencies and an array by identity. Empty text is caught
    // first: splitting it would give one grade, 0.
    const input = {
      tree: tree ?? {},
      majors: majors ?? {},
      grades: grades ? grades.split(',').map(Number) : [],
      jenjang,
      isReadOnly,
    }
    return tab ? [chartOfTab(tab, activeCodes, input)] : fullChart(input)
  }, [tree, majors, grades, jenjang, isReadOnly, tab, activeCodes])

  // Pending has to be asked first, since a read under way has no tree either and would pass for a
  // failed one below.
  if (isLive && read.isPending) return <TreeSkeleton />
  if (isLive && !tree) return <Reading query={read} name="Struktur organisasi" />
  if (!tree || !Object.keys(tree).length) return <Notice icon={Network} title="Tidak ada data struktur organisasi." />
  // A tab without an upper tree has nothing to show. 'PIMPINAN' is exempt and is drawn even so.
  if (tab && tab !== 'PIMPINAN' && !sections[0]?.upper) {
    return <Notice icon={Network} title="Tidak ada bagan struktur untuk kategori ini." />
  }
  return (
    <div role="tree" aria-label="Struktur organisasi" className="grid gap-8">
      {sections.map((section) => (
        <Section key={section.id} section={section} actions={isReadOnly ? undefined : actions} editingId={editingId} />
      ))}
      {editor}
    </div>
  )
}

/**
 * Texts for `useNodeEditing`. `from` is again only the end of a sentence.
 */
const words = {
  adding: 'Tambah Personel Baru',
  added: 'Anggota baru berhasil ditambahkan',
  saved: 'Penugasan berhasil diperbarui',
  removed: 'Anggota berhasil dihapus',
  title: 'Hapus Anggota',
  from: 'dari jabatan ini? Tindakan ini tidak dapat dibatalkan.',
}

type SectionProps = { section: ChartSection; actions?: ChartActions; editingId?: string }

/**
 * `actions` and `editingId` are passed on untouched to both trees, so a post is marked as being
 * edited in whichever of them it stands.
 */
function Section({ section, ...chart }: SectionProps) {
  const { title, subtitle, upper, lower, caption } = section
  const isMobile = useIsMobile()
  // The line with the caption needs a tree on either side. On phones it also needs a title, so an
  // untitled section shows its two trees there with nothing but the gap between them.
  const isDivided = upper && lower && (title || !isMobile)
  return (
    <section role="group" aria-label={title} className="grid min-w-0 gap-5">
      {title && (
        <header className="border-b pb-2">
          <h2 className="text-lg font-semibold">{title}</h2>
          <p className="text-sm text-muted">{subtitle}</p>
        </header>
      )}
      {upper && <Tree root={upper} {...chart} />}
      {isDivided && (
        <div className="flex items-center gap-3 text-sm text-muted before:grow before:border-t before:border-dashed after:grow after:border-t after:border-dashed">
          {caption}
        </div>
      )}
      {lower && <Tree root={lower} {...chart} />}
    </section>
  )
}
