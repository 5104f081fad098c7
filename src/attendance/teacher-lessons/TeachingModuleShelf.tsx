/*
 * Lets a teacher browse subjects as books and, per phase, read, edit or adopt modules. Four
 * queries are gathered into `sources`, from which the rules derive the shelf, the current subject
 * and the phase groups anew on each render. State holds just the picked name and the opened
 * document. A chapter with a `myItem` offers reader and studio, one without offers adoption, and
 * the teacher's remaining documents follow as custom items.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { Bookmark, BookOpen, ChevronDown, Download, PenLine } from 'lucide-react'
import { useState, type ReactNode } from 'react'

import { useSemesterOptions, useTahunPelajaranOptions } from '@/academic/periods/queries'
import { useJenjang } from '@/academic/state'
import { BahanAjarReaderModal, ModulAjarStudioModal } from '@/curriculum/modules/embeds'
import { bahanAjarPresetsQuery } from '@/curriculum/modules/queries'
import { perangkatAjarQuery } from '@/curriculum/repository/queries'
import type { PerangkatAjar } from '@/curriculum/rules'
import { guruMapelQueries } from '@/teachers/assignments/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import { adoptionSubjectOf, phaseGroupsOf, shelfOf, studioTargetOf, subjectNamed, type PhaseGroup } from './rules'
import { useAdoptPreset } from './writes'

/**
 * `in` picks the modal, and the whole object is then spread into it as props. A field added to the
 * result of `studioTargetOf` therefore reaches both modals.
 */
type Opened = { in: 'reader' | 'studio'; perangkat: PerangkatAjar } & ReturnType<typeof studioTargetOf>

/** Subject by subject: which ready-made chapters a teacher holds already, and which he can adopt. */
export default function TeachingModuleShelf({ guruId }: { guruId?: string }) {
  const years = useTahunPelajaranOptions()
  const semesters = useSemesterOptions()
  // Shared by the assignments and the documents, so both speak of the same teacher and period.
  // Fields stay undefined until their source has loaded.
  const filter = {
    guru_id: guruId,
    tahun_pelajaran_id: years.activeYear?.id,
    semester_id: semesters.activeSemester?.id,
  }
  // Teacher and active year are required. The semester is not, except for the units, which wait
  // for it as well.
  const enabled = !!guruId && !!years.activeYear
  const assignments = useQuery({ ...guruMapelQueries.list(filter), enabled })
  // The `?? ''` is there for the type; `enabled` keeps the query from running without a teacher.
  const units = useQuery({
    ...guruMapelQueries.unitsOf({ guru_id: guruId ?? '', semester_id: filter.semester_id }),
    enabled: enabled && !!filter.semester_id,
  })
  const documents = useQuery({ ...perangkatAjarQuery(filter), enabled })
  const presets = useQuery(bahanAjarPresetsQuery())
  const { tingkatList } = useJenjang()
  // One mutation serves all adopt buttons. While it is pending they are all disabled, and the one
  // whose `preset` is the same object as in `adopt.variables` shows the loading state.
  const adopt = useAdoptPreset()
  const [chosen, choose] = useState('ALL')
  const [opened, open] = useState<Opened>()

  // Without his documents every chapter would look unadopted, and be adopted twice.
  const missing = [documents, presets].find(({ isLoading, isLoadingError }) => isLoading || isLoadingError)
  // `isLoading` is false for a disabled query, so a missing teacher or year does not leave the
  // page waiting forever. Documents and presets also block when their first load failed, while a
  // failed refetch keeps the shelf on its old data. Assignments or units that failed do not block;
  // they count as empty lists below.
  if (missing || assignments.isLoading || units.isLoading)
    return (
      <div className="card">
        <Reading query={missing ?? assignments} name="Modul ajar" />
      </div>
    )

  // Rows without a subject name are dropped, as `flatMap` flattens their empty array away. The id
  // is the first one present: a row without `mapel_id` but with `Mapel` { id: 'MTK', nama_mapel:
  // 'Matematika' } becomes { id: 'MTK', name: 'Matematika' }. A subject found in both lists is not
  // merged here.
  const sources = {
    assigned: [...(assignments.data ?? []), ...(units.data ?? [])].flatMap(({ id, mapel_id, Mapel }) =>
      Mapel?.nama_mapel ? { id: mapel_id || Mapel.id || id, name: Mapel.nama_mapel } : [],
    ),
    documents: documents.data ?? [],
    presets: presets.data ?? [],
  }
  // Names serve as React keys and as the stored choice, so they must be unique on the shelf.
  const shelf = shelfOf(sources)
  // A choice that matches no book gives way to the first book, and an empty shelf to a fixed name,
  // so the phase groups always have a subject to work with.
  const subject = (subjectNamed(shelf, chosen) ?? shelf[0])?.name ?? 'Bahasa Indonesia'
  // The outer call binds document and phase while rendering; the inner one runs on click and works
  // out the target then. What it stores is a snapshot, which a later refetch does not update.
  const opens = (place: Opened['in'], item: PerangkatAjar, phase: PhaseGroup) => () =>
    open({ in: place, perangkat: item, ...studioTargetOf(item, phase, subject, shelf) })
  // Used for adopted chapters and custom items alike, so both open in the same way.
  const own = (item: PerangkatAjar, phase: PhaseGroup) => (
    <>
      <AppButton variant="outline" onClick={opens('reader', item, phase)}>
        <BookOpen aria-hidden /> Baca
      </AppButton>
      <AppButton variant="outline" onClick={opens('studio', item, phase)}>
        <PenLine aria-hidden /> Studio
      </AppButton>
    </>
  )
  return (
    <>
      <div role="group" aria-label="Rak mata pelajaran" className="flex gap-3 overflow-x-auto p-1 max-lg:px-gutter">
        {shelf.map(({ name }, place) => (
          <button
            key={name}
            type="button"
            aria-pressed={name === subject}
            className={clsx(
              'grid w-36 shrink-0 content-start justify-items-center gap-1 rounded-lg border bg-surface p-3 text-sm',
              name === subject && 'border-pick shadow-pop',
            )}
            onClick={() => choose(name)}
          >
            <SubjectBookIcon place={place} isActive={name === subject} />
            <span className="font-medium wrap-anywhere">{name}</span>
            {name === subject && <span className="text-xs text-pick-ink">Buku Aktif</span>}
          </button>
        ))}
      </div>
      {phaseGroupsOf(subject, sources, tingkatList).map((group) => (
        <Phase key={group.faseKey} group={group}>
          {group.chapters.map(
            ({ id, babNumber, judul, deskripsi, total_pertemuan, total_alokasi_jp, preset, myItem }) => (
              <Chapter
                key={id}
                title={judul}
                facts={[
                  `Bab ${babNumber}`,
                  total_pertemuan && `${total_pertemuan} pertemuan`,
                  total_alokasi_jp && `${total_alokasi_jp} JP`,
                  deskripsi,
                ]}
              >
                {myItem ? (
                  own(myItem, group)
                ) : (
                  <AppButton
                    variant="outline"
                    disabled={adopt.isPending || !guruId}
                    isLoading={adopt.isPending && adopt.variables.preset === preset}
                    onClick={() =>
                      adopt.mutate({ preset, guru_id: guruId, mapel_id: adoptionSubjectOf(subject, sources) })
                    }
                  >
                    <Download aria-hidden /> Adopsi Modul
                  </AppButton>
                )}
              </Chapter>
            ),
          )}
          {group.customItems.map((item) => (
            <Chapter key={item.id} title={item.judul || 'Tanpa judul'} facts={['Modul mandiri']}>
              {own(item, group)}
            </Chapter>
          ))}
        </Phase>
      ))}
      <OnDemand>
        {opened?.in === 'reader' && <BahanAjarReaderModal {...opened} onClose={() => open(undefined)} />}
        {opened?.in === 'studio' && (
          <ModulAjarStudioModal {...opened} guruId={guruId} onClose={() => open(undefined)} />
        )}
      </OnDemand>
    </>
  )
}

/**
 * The class names are written out in full because Tailwind finds classes by scanning the source
 * text; names pieced together at run time would get no styles.
 */
const covers = [
  'bg-blue-solid border-blue-ink',
  'bg-emerald-solid border-emerald-ink',
  'bg-amber-solid border-amber-ink',
  'bg-violet-solid border-violet-ink',
  'bg-rose-solid border-rose-ink',
  'bg-teal-solid border-teal-ink',
]

/**
 * The cover follows the position, not the subject: with six covers, the seventh book has `place`
 * 6, and 6 % 6 = 0 gives the first cover again. It is hidden from screen readers, since the button
 * around it already tells name and pressed state.
 */
const SubjectBookIcon = ({ place, isActive }: { place: number; isActive: boolean }) => (
  <span className={clsx('relative h-14 w-11 rounded-sm border-l-6', covers[place % covers.length])} aria-hidden>
    {isActive && <Bookmark className="absolute -top-1 right-0.5 size-5 fill-white text-white" />}
  </span>
)

/**
 * `open` stays constant, so React does not reopen a phase that the user folded when the page
 * renders again. The notice for an empty phase depends on `totalCount`, which must therefore
 * include custom items, or it would appear beneath them.
 */
const Phase = ({ group, children }: { group: PhaseGroup; children: ReactNode }) => (
  <details open className="group card">
    <summary className="flex min-h-row cursor-pointer items-center gap-2 px-gutter py-2 font-semibold lg:px-4">
      <span className="grow">{group.faseName}</span>
      <Badge>
        {group.readyCount}/{group.totalCount} siap
      </Badge>
      <ChevronDown className="size-4 text-faint group-open:rotate-180" aria-hidden />
    </summary>
    <ul className="divide-y border-t">
      {children}
      {!group.totalCount && <li className="px-gutter py-4 text-muted lg:px-4">Belum ada modul untuk fase ini.</li>}
    </ul>
  </details>
)

/**
 * Falsy facts are dropped before joining, so callers may pass `count && text`. ['Bab 2', 0,
 * undefined, 'Deret'] becomes `Bab 2 · Deret`, without a stray zero or separator.
 */
const Chapter = ({ title, facts, children }: { title: string; facts: unknown[]; children: ReactNode }) => (
  <li className="flex flex-wrap items-center gap-2 px-gutter py-2.5 lg:px-4">
    <div className="min-w-52 flex-1">
      <p className="font-medium wrap-anywhere">{title}</p>
      <p className="line-clamp-2 text-sm text-muted">{facts.filter(Boolean).join(' · ')}</p>
    </div>
    <div className="flex gap-2">{children}</div>
  </li>
)
