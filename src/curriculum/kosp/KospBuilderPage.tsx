/*
 * Lets the user pick a school year, then open or reset the KOSP document of that year. The page
 * turns the chosen id into a year and mounts `Sections`, which holds the stored document beside
 * the school data that a draft is built from. The section rows and the main button go through
 * `open` to the editor, with either the stored pages or a fresh draft; opening stores nothing. A
 * reset skips the editor and saves newly built pages once the user agrees. Both ways of saving
 * share one mutation, whose pending state blocks the controls.
 */
import { FileText, Paperclip } from 'lucide-react'
import { lazy, useState, type ReactNode } from 'react'

import { useTahunPelajaranOptions } from '@/academic/periods/queries'
import { useJenjang } from '@/academic/state'
import { formatTanggalJamZona } from '@/core/zoned'
import type { EditorPage } from '@/curriculum/editor/rules'
import { NoPeriod } from '@/pickers/period/NoPeriod'
import { TahunPelajaranSelect } from '@/pickers/selects'
import { HubListRow } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { useConfirm } from '@/ui/dialog/Confirm'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Reading, Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card, Toolbar } from '@/ui/frame/Page'

import { printedName, sectionsOf } from './rules'
import { buildKospPages } from './template'
import { useKospSources } from './useKospSources'
import { useSaveKosp } from './writes'

const KospWordEditorModal = lazy(() => import('./KospWordEditorModal'))

/** The school's own curriculum for one school year. */
export default function KospBuilderPage() {
  const { rawList, isLoading } = useTahunPelajaranOptions()
  const [id, choose] = useState('')
  // Undefined while no id is chosen or the list does not hold it; the page then shows the picker
  // with a hint in place of the sections.
  const year = rawList.find((one) => one.id === id)
  const picker = (
    <div className="w-full sm:w-64">
      <TahunPelajaranSelect aria-label="Tahun pelajaran" autoSelectActive value={id} onChange={choose} />
    </div>
  )
  // `key={id}` mounts `Sections` afresh for another year. Without it an editor opened for the
  // former year would stay open with that year's pages over the new year's config.
  return (
    <AcademicPageLayout title="Dokumen KOSP" hardeningModuleKey="kospbuilderpage" isLoading={isLoading}>
      <Card>
        {year ? (
          <Sections key={id} id={id} year={year.tahun} picker={picker} />
        ) : (
          <>
            <Toolbar>{picker}</Toolbar>
            <NoPeriod title="Pilih tahun pelajaran untuk menyusun KOSP." />
          </>
        )}
      </Card>
    </AcademicPageLayout>
  )
}

function Sections({ id, year, picker }: { id: string; year: string; picker: ReactNode }) {
  const { saved, sources, failed } = useKospSources(id, year)
  const [confirm, save] = [useConfirm(), useSaveKosp()]
  // The editor keeps the pages that it was opened with: their labels go by place.
  const [editing, edit] = useState<{ pages: EditorPage[]; first: number }>()
  const { isJenjangSmk } = useJenjang()
  const config = saved.data
  // A config with an empty page list counts as not saved, which is how a year without a document
  // arrives from `getConfigByTahun`.
  const isSaved = !!config?.pages.length
  // A copy kept from an earlier visit is not opened: saving it would undo what a colleague has written since.
  const isRead = saved.isFetchedAfterMount && !saved.isError
  // A stored document can be opened even if the school data failed to load, since its pages need
  // no sources. A first draft has to wait for them.
  const isReady = config && isRead && (isSaved || sources)

  // Finds the first page whose label is the section's name. Without a section the test matches no
  // page, `findIndex` gives -1 and `Math.max` turns that into 0, the first page; so does a section
  // whose label is not in the document.
  function open(section?: string) {
    // The `!` rests on `isReady`: the controls that call this appear or are enabled only then, and
    // without a saved text that means the sources are there.
    const pages = isSaved ? config.pages : buildKospPages(sources!)
    edit({
      pages,
      first: Math.max(
        0,
        pages.findIndex(({ label }) => section && label === section),
      ),
    })
  }

  async function reset() {
    const isAgreed = await confirm({
      title: `Reset KOSP TP ${year} ke Template Master Baru`,
      message: `Apakah Anda yakin ingin memuat ulang naskah dokumen KOSP TP ${year} ke susunan Template Master resmi terbaru?\n\nCatatan: Suntingan manual sebelumnya pada draf dokumen ini akan digantikan dengan susunan bab master resmi terbaru (Bab IV, Bab V, Daftar Isi & Pemisah Halaman Per-Jurusan).`,
      confirmText: 'Ya, Reset ke Template Master',
      cancelText: 'Batal',
      style: 'danger',
    })
    // Only the pages are replaced; the rest of the config goes back as it was read. The button is
    // disabled without a saved text or without sources, which is what both `!` rely on.
    if (isAgreed) save.mutate({ ...config!, pages: buildKospPages(sources!) })
  }

  // The spinner covers the one remaining wait: the document has been read, nothing is stored and
  // the sources are still coming. Rows may show another title, but `open` gets the section name as
  // listed, since labels are compared with that. The editor hangs on `editing` and not on
  // `isReady`, so a later failed read does not close it over unsaved typing.
  return (
    <>
      <Toolbar
        action={
          <>
            <AppButton
              variant="toolbarOutline"
              disabled={!isReady || !isSaved || !sources || save.isPending}
              onClick={() => void reset()}
            >
              Reset ke Template
            </AppButton>
            <AppButton variant="toolbarPrimary" disabled={!isReady || save.isPending} onClick={() => open()}>
              Sunting & Cetak
            </AppButton>
          </>
        }
      >
        {picker}
      </Toolbar>
      {failed && <FailedRead query={failed} name="Data sekolah" />}
      {!isRead && <Reading query={saved} name="Dokumen KOSP" />}
      {isRead && !isReady && !failed && <Spinner />}
      {isReady && (
        <fieldset disabled={save.isPending} className="min-w-0 divide-y">
          <p className="px-3 py-2 text-sm text-muted">
            {isSaved
              ? `Naskah tersimpan${config.updated_at ? ` ${formatTanggalJamZona(config.updated_at)}` : ''}. Perubahan data sekolah sesudahnya masuk melalui reset.`
              : 'Belum ada naskah tersimpan. Draf disusun dari template master dan data sekolah saat ini.'}
          </p>
          {sectionsOf(isJenjangSmk).map((section) => (
            <HubListRow
              key={section}
              title={isJenjangSmk ? section : printedName(section, false)}
              icon={section.startsWith('Lampiran') ? Paperclip : FileText}
              onClick={() => open(section)}
            />
          ))}
        </fieldset>
      )}
      <OnDemand>
        {editing && config && (
          <KospWordEditorModal
            documentTitle={`KOSP TP ${year}`}
            config={config}
            pages={editing.pages}
            initialPageIndex={editing.first}
            isSaving={save.isPending}
            onSave={save.mutateAsync}
            onClose={() => edit(undefined)}
          />
        )}
      </OnDemand>
    </>
  )
}
