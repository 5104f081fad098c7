/*
 * Shows the list of teaching documents with its tools, and opens the dialog that the user asks
 * for. A single state holds the dialog's name and, where it needs one, its document, so no two are
 * open together and undefined closes it. Rows, tools and some dialogs write to that state; a
 * finished draft, for example, replaces its own dialog with the word editor through onEdit. Role
 * flags and the author's record decide whose documents are meant and which tools appear.
 */
import { BookPlus, CalendarSync, Library, Route, Sparkles, Wand } from 'lucide-react'
import { lazy, useState } from 'react'

import { useRoleFlags } from '@/core/rights'
import { BahanAjarReaderModal, ModulAjarStudioModal } from '@/curriculum/modules/embeds'
import type { PerangkatAjar } from '@/curriculum/rules'
import { AddButton } from '@/ui/data/AddButton'
import { ListTools } from '@/ui/data/ListTools'
import { useListFilter } from '@/ui/data/useListFilter'
import { OnDemand } from '@/ui/form/OnDemand'

import { blankFilter, PerangkatAjarList, type RowDialog } from './PerangkatAjarList'
import { phaseOf } from './rules'
import { useAuthor } from './useAuthor'
import { useDrafting } from './useDrafting'

/**
 * These dialogs are lazy, so the code of each is fetched when it is first rendered and not with
 * the list.
 */
const PerangkatAjarWordEditorModal = lazy(() => import('@/curriculum/editor/PerangkatAjarWordEditorModal'))
const AtpBuilderModal = lazy(() => import('@/curriculum/planning/AtpBuilderModal'))
const KktpBuilderModal = lazy(() => import('@/curriculum/planning/KktpBuilderModal'))
const ProtaPromesBuilderModal = lazy(() => import('@/curriculum/planning/ProtaPromesBuilderModal'))
const Upload = lazy(() => import('./PerangkatAjarUploadModal'))
const Review = lazy(() => import('./PerangkatAjarReviewModal'))
const Rollover = lazy(() => import('./PerangkatAjarRolloverModal'))
const Catalogue = lazy(() => import('./PerangkatAjarLibraryModal'))
const Drafting = lazy(() => import('./PerangkatAjarAIModal'))
const NewModule = lazy(() => import('./NewModule'))
const Wizard = lazy(() => import('./PerangkatAjarWizardModal'))

/**
 * The name tells whether there is an item. 'word' and 'compose' take a partial one, since they
 * also open for a document that is not stored yet, such as { jenis: 'ATP' }.
 */
type Dialog =
  | { name: 'upload' | 'rollover' | 'library' | 'ai' | 'wizard' | 'module' }
  | { name: RowDialog; item: PerangkatAjar }
  | { name: 'word' | 'compose'; item: Partial<PerangkatAjar> }

/** The teacher's own documents; `isSchoolWide`, everybody's for those who oversee them. */
export default function PerangkatAjarView({ isSchoolWide = false }: { isSchoolWide?: boolean }) {
  const { isAdmin, isKurikulum, isKepsek, can } = useRoleFlags()
  const { guru, filing } = useAuthor()
  // Upload and Rollover treat whoever lacks these two roles as being in a teacher's context, so a
  // Kepsek who sees the whole school still gets no teacher selector there.
  const isKurikulumOrAdmin = isAdmin || isKurikulum
  // True for a person with a teacher record, unless the page is school-wide and they may oversee
  // it. A teacher who is also Kurikulum gets true on their own page and false on the school-wide
  // one; without a teacher record it is false on both.
  const isGuruContext = !!guru && !(isSchoolWide && (isKurikulumOrAdmin || isKepsek || can('curriculum.view')))
  const listFilter = useListFilter(blankFilter)
  const [dialog, open] = useState<Dialog>()
  // Kept here and not in the catalogue, which is unmounted on closing, so the search is still
  // there when it opens again.
  const [catalogue, setCatalogue] = useState({ search: '', jenis: '', mapelId: '' })
  // One drafting state serves both the AI dialog and the wizard, so what is entered in one is
  // found in the other.
  const drafting = useDrafting()

  const shown = { onClose: () => open(undefined) }
  const onEdit = (item: Partial<PerangkatAjar>) => open({ name: 'word', item })
  // Both callbacks set the dialog state, so they replace the open dialog and need no onClose
  // first.
  const draftProps = { drafting, onClose: shown.onClose, onEdit, onOpenLibraryCatalog: () => open({ name: 'library' }) }
  // Staff without a teacher record may still upload and copy, while the tools for writing ask for
  // guru, because what they make is filed under a teacher.
  const mayWrite = !!guru || isKurikulumOrAdmin
  return (
    <>
      <PerangkatAjarList
        listFilter={listFilter}
        viewer={{ guruId: guru?.id, isGuruContext, isKurikulumOrAdmin }}
        onOpen={(name, item) => open({ name, item })}
        tools={
          <>
            <ListTools
              tools={[
                !!guru && {
                  label: 'Susun ATP Baru',
                  icon: Route,
                  // Only the kind is known here; Composer adds the teacher from filing, and the
                  // kind leads it to the ATP builder.
                  onClick: () => open({ name: 'compose', item: { jenis: 'ATP' } }),
                },
                !!guru && { label: 'Susun Modul Baru', icon: BookPlus, onClick: () => open({ name: 'module' }) },
                !!guru && { label: 'Susun dengan AI', icon: Sparkles, onClick: () => open({ name: 'ai' }) },
                !!guru && { label: 'Wizard ATP / Prota / Promes', icon: Wand, onClick: () => open({ name: 'wizard' }) },
                !!guru && { label: 'Katalog Platform', icon: Library, onClick: () => open({ name: 'library' }) },
                mayWrite && {
                  label: 'Salin dari Tahun Lalu',
                  icon: CalendarSync,
                  onClick: () => open({ name: 'rollover' }),
                },
              ]}
            />
            {mayWrite && <AddButton name="Dokumen" onClick={() => open({ name: 'upload' })} />}
          </>
        }
      />
      <OnDemand>
        {(dialog?.name === 'upload' || dialog?.name === 'edit') && (
          <Upload
            onClose={shown.onClose}
            isGuruContext={isGuruContext || !isKurikulumOrAdmin}
            editingItem={dialog.name === 'edit' ? dialog.item : undefined}
          />
        )}
        {dialog?.name === 'review' && <Review {...shown} perangkat={dialog.item} />}
        {dialog?.name === 'rollover' && (
          <Rollover
            {...shown}
            isGuruContext={isGuruContext || !isKurikulumOrAdmin}
            currentGuruId={guru?.id}
            currentGuruNama={guru?.nama_guru}
          />
        )}
        {dialog?.name === 'library' && (
          <Catalogue onClose={shown.onClose} choice={catalogue} onChoose={setCatalogue} onEdit={onEdit} />
        )}
        {dialog?.name === 'ai' && <Drafting {...draftProps} onSaved={listFilter.clear} />}
        {dialog?.name === 'wizard' && <Wizard {...draftProps} />}
        {dialog?.name === 'module' && guru && <NewModule guruId={guru.id} onClose={shown.onClose} />}
        {dialog?.name === 'word' && <PerangkatAjarWordEditorModal {...shown} itemData={dialog.item} />}
        {dialog?.name === 'read' && (
          <BahanAjarReaderModal
            {...shown}
            {...subjectOf(dialog.item)}
            fase={dialog.item.fase}
            perangkat={dialog.item}
          />
        )}
        {dialog?.name === 'compose' && (
          <Composer item={{ guru_id: filing.guru_id, ...dialog.item }} onClose={shown.onClose} />
        )}
      </OnDemand>
    </>
  )
}

/**
 * The reader and the composer take undefined for a missing subject, where a record holds null.
 */
const subjectOf = ({ id, mapel_id, Mapel }: Partial<PerangkatAjar>) => ({
  perangkatId: id,
  mapelId: mapel_id ?? undefined,
  mapelNama: Mapel?.nama_mapel,
})

/**
 * Picks the builder by the document's kind. Whatever is not ATP, KKTP, PROTA or PROMES, a missing
 * kind included, goes to the module studio.
 */
function Composer({ item, onClose }: { item: Partial<PerangkatAjar>; onClose: () => void }) {
  const { jenis, guru_id: guruId } = item
  // Not simply item.fase, which may be null: in the tests a PROMES titled 'Promes — Fase F' with
  // no stored phase is still built for phase F.
  const fase = phaseOf(item)
  const builder = {
    onClose,
    guruId,
    initialMapelId: subjectOf(item).mapelId,
    initialFase: fase,
    tahunPelajaranId: item.tahun_pelajaran_id ?? undefined,
    semesterId: item.semester_id ?? undefined,
  }
  if (jenis === 'ATP') return <AtpBuilderModal {...builder} />
  if (jenis === 'KKTP') return <KktpBuilderModal {...builder} />
  if (jenis === 'PROTA' || jenis === 'PROMES') return <ProtaPromesBuilderModal {...builder} kind={jenis} />
  return (
    <ModulAjarStudioModal
      onClose={onClose}
      {...subjectOf(item)}
      perangkatJudul={item.judul ?? ''}
      guruId={guruId}
      fase={fase}
      perangkat={item}
    />
  )
}
