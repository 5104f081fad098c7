/*
 * Shows the ready-made flows with a phase filter, a search and a preview, either within a page or
 * in a dialog. Filter and search together decide which templates are queried. A click on a card
 * only opens the preview; the template reaches the caller through `onSelect` when the button in
 * the preview is pressed.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { SearchX } from 'lucide-react'
import { useState } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { Modal } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { Skeleton } from '@/ui/feedback/Skeleton'

import { atpQueries } from './queries'
import { goalsOfTemplate, PHASE_GRADES, type AtpTemplate } from './rules'

/**
 * `defaultFase` is just the starting value of the filter, and the user can change it afterwards.
 */
type Props = { defaultFase?: string; onSelect: (template: AtpTemplate) => void }

/**
 * The first choice has an empty value and stands for no filter. The others follow from
 * `PHASE_GRADES`, so a phase added there appears here too.
 */
const phases = [
  { value: '', label: 'Semua Fase' },
  ...Object.entries(PHASE_GRADES).map(([value, grades]) => ({ value, label: `Fase ${value} (${grades})` })),
]

/**
 * The same list in a dialog that closes itself once a template is used. `zIndex` lets it lie above
 * the dialog it was opened from: the builder passes its own plus one, so 50 there gives 51 here.
 */
export const AtpTemplatePickerDialog = ({
  defaultFase,
  zIndex,
  onSelect,
  onClose,
}: Props & { zIndex?: number; onClose: () => void }) => (
  <Modal
    title={
      <>
        Database Template ATP Siap Pakai <Badge variant="primary">Global Preset</Badge>
      </>
    }
    description="Pilih template resmi Kurikulum Merdeka untuk mengisi instan daftar TP Anda."
    size="5xl"
    zIndex={zIndex}
    onClose={onClose}
  >
    <AtpTemplates
      defaultFase={defaultFase}
      onSelect={(template) => {
        // The caller is told first, but not waited for. In the builder the choice may still have
        // to be confirmed, and that question then comes while this dialog is already closing.
        onSelect(template)
        onClose()
      }}
    />
  </Modal>
)

/** The ready-made flows, with a preview of the chosen one. */
export function AtpTemplates({ defaultFase = '', onSelect }: Props) {
  // `useState` reads its argument at the first render only, so a later change of `defaultFase`
  // doesn't move a filter that is already on screen.
  const [fase, setFase] = useState(defaultFase)
  const [search, setSearch] = useState('')
  // Holds the template itself, not its id. The preview therefore stays open when a new search or
  // phase no longer lists it. While it is open the list is hidden on narrow screens, and closing
  // the preview brings it back.
  const [shown, show] = useState<AtpTemplate>()
  // `data` is undefined until an answer has come, so neither the count nor the notice claims too
  // early that nothing was found. An empty answer shows both: "Ditemukan 0 template" and the
  // notice. Placeholder cards stand in during the first loading, and a failure is shown by
  // `Reading`.
  const templates = useQuery(atpQueries.templates(fase, search))
  return (
    <div className="grid grid-cols-1 gap-3">
      <div className="flex flex-wrap items-center gap-2">
        <DebouncedSearchInput placeholder="Cari mapel, materi, sumber..." value={search} onChange={setSearch} />
        <Select aria-label="Saring fase" className="w-64" options={phases} value={fase} onChange={setFase} />
        {templates.data && <span className="text-sm text-muted">Ditemukan {templates.data.length} template</span>}
      </div>
      {templates.isError && <Reading query={templates} name="Template" />}
      {templates.data?.length === 0 && (
        <Notice
          icon={SearchX}
          title="Belum ada template yang cocok"
          text="Coba ubah kata kunci pencarian atau pilih filter fase yang berbeda."
        />
      )}
      <div className="grid items-start gap-3 md:grid-cols-2">
        <div className={clsx('grid gap-2', shown ? 'max-md:hidden' : 'col-span-full md:grid-cols-2')}>
          {templates.isLoading && [1, 2, 3, 4].map((card) => <Skeleton key={card} className="h-32" />)}
          {templates.data?.map((template) => (
            <button
              key={template.id}
              type="button"
              aria-pressed={template.id === shown?.id}
              className="grid min-w-0 gap-1 rounded-md border p-3 text-left text-sm text-muted hover:bg-hover aria-pressed:border-work-line aria-pressed:bg-work-soft"
              onClick={() => show(template)}
            >
              <span className="flex min-w-0 items-center justify-between gap-3">
                <Badge>Fase {template.fase}</Badge>
                <span title={template.sumber ?? undefined} className="truncate">
                  {template.sumber}
                </span>
              </span>
              <span className="text-base font-semibold text-ink">{template.nama_template}</span>
              {template.nama_mapel_ref}
              <span className="line-clamp-2">{template.deskripsi}</span>
              <span className="font-medium text-ink">
                {template.TpTemplate.length} TP · {template.total_alokasi_jp ?? 0} JP
              </span>
            </button>
          ))}
        </div>
        {shown && <Preview template={shown} onClose={() => show(undefined)} onUse={() => onSelect(shown)} />}
      </div>
    </div>
  )
}

/**
 * Its goals go through `goalsOfTemplate`, as they do when the builder loads a template, so codes,
 * titles and hours read here are the ones that land in the form. The heading counts the template's
 * own `TpTemplate` entries instead and shows a missing total as 0 JP, whereas the builder puts 36
 * in its place.
 */
const Preview = ({ template, onClose, onUse }: { template: AtpTemplate; onClose: () => void; onUse: () => void }) => (
  <section className="grid gap-2 rounded-md bg-sunken p-3 text-sm">
    <header className="flex items-start justify-between gap-2">
      <div className="text-muted">
        Fase {template.fase} • {template.nama_mapel_ref}
        <h3 className="text-lg font-semibold text-ink">{template.nama_template}</h3>
        {template.sumber && `Sumber: ${template.sumber}`}
      </div>
      <AppButton variant="outline" size="sm" onClick={onClose}>
        Tutup Preview
      </AppButton>
    </header>
    <h4 className="font-semibold">
      Rincian Tujuan Pembelajaran ({template.TpTemplate.length} TP • {template.total_alokasi_jp ?? 0} JP)
    </h4>
    <ol className="max-h-64 divide-y overflow-y-auto">
      {goalsOfTemplate(template).map((goal, i) => (
        <li key={i} className="py-1.5">
          <p className="flex justify-between gap-2 font-medium">
            {goal.kode_tp} · {goal.judul_materi} <span className="shrink-0">{goal.alokasi_jp} JP</span>
          </p>
          <p className="line-clamp-3 text-muted">{goal.deskripsi_tp}</p>
        </li>
      ))}
    </ol>
    <p className="text-muted">TP akan disalin ke form dan bebas Anda modifikasi.</p>
    <AppButton onClick={onUse}>Gunakan Template Ini</AppButton>
  </section>
)
