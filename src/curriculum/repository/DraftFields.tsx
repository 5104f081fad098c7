/*
 * Renders the form that tells the generator what to write, together with a list of suggested
 * topics. All values live in the caller's drafting object: each control sends a partial change
 * through set, and the new form comes back as props. Each suggestion is compared with the
 * teacher's own documents and with the catalogue, which decides its badge and whether it offers
 * editing or the catalogue.
 */
import { useQuery } from '@tanstack/react-query'

import { presetQueries } from '@/academic/presets/queries'
import { useJenjang } from '@/academic/state'
import type { PerangkatAjar } from '@/curriculum/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { toggled } from '@/ui/controls/Chip'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select, type SelectChoice } from '@/ui/controls/Select'
import { ModalBody } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { libraryQuery } from './queries'
import { titlesMatch } from './rules'
import { useAuthor, useOwnDocuments } from './useAuthor'
import type { Drafting } from './useDrafting'

/**
 * The parent holds the drafting state and the other dialogs; this form only asks for them through
 * the callbacks.
 */
export type DraftProps = {
  drafting: Drafting
  onClose: () => void
  onEdit: (item: Partial<PerangkatAjar>) => void
  onOpenLibraryCatalog: () => void
}

/**
 * Stands in for the preset topics while these are still loading, when they can't be read, or when
 * the level has none.
 */
const builtIn = [
  'Pemrograman Web, RESTful API & Pengembangan Front-End',
  'Teks Laporan Hasil Observasi (LHO) & Analisis Struktur',
  'Persamaan Garis Lurus & Fungsi Kuadrat',
  'Projek P5: Suara Demokrasi & Simulasi Pemilu Pelajar',
  'Analytical Exposition Text & English Speaking Skill',
  'Penerapan Nilai Pancasila dalam Era Digital',
]

/**
 * jenis comes in apart from drafting, so a caller can show another kind than the one in the form,
 * although a change is still written to form.jenis.
 */
type Props = DraftProps & { kinds: SelectChoice<string>[]; jenis: string; takesSeveral?: boolean }

/** What the generator is told. Several topics stand in the one field, parted by semicolons. */
export function DraftFields({
  drafting: { form, set },
  kinds,
  jenis,
  takesSeveral,
  onEdit,
  onOpenLibraryCatalog,
}: Props) {
  const { filing, mapel } = useAuthor()
  const { jenjang, tingkatList } = useJenjang()
  // Both lists serve only to mark topics. A document of the teacher's own outranks a catalogue
  // entry with the same title.
  const own = useOwnDocuments(filing.guru_id)
  // Until the catalogue has loaded the list is empty, so no topic shows the catalogue badge or
  // button yet.
  const library = useQuery(libraryQuery()).data ?? []
  const presets = useQuery(presetQueries.topik(jenjang)).data
  // Several presets may carry the same title, and the title is the React key below, so duplicates
  // are dropped: A, B, A gives A, B. An empty preset list has length 0 and falls to the built-in
  // topics as well.
  const topics = presets?.length ? [...new Set(presets.map(({ judul_topik }) => judul_topik))] : builtIn
  // The separator must stay the same as in the join below. 'A; B' becomes ['A', 'B'], and an empty
  // field gives [] because filter drops the empty string; otherwise the first topic picked would
  // be joined behind a blank one. With a single topic the whole text is one entry, semicolons
  // included.
  const chosen = takesSeveral ? form.topik.split('; ').filter(Boolean) : [form.topik]
  return (
    <ModalBody>
      <FieldFrame label="Jenis Dokumen" required>
        <Select options={kinds} value={jenis} onChange={(kind) => set({ jenis: kind })} />
      </FieldFrame>
      <FieldFrame label="Mata Pelajaran" required>
        <SearchableSelect
          placeholder="Pilih mata pelajaran"
          emptyMessage="Tidak ditemukan."
          {...mapel}
          value={form.mapel_id}
          onValueChange={(mapel_id) => set({ mapel_id })}
        />
      </FieldFrame>
      <FieldFrame label="Kelas" required>
        <Select
          placeholder="Pilih kelas"
          options={tingkatList.map((n) => ({ value: String(n), label: `Kelas ${n}` }))}
          value={form.kelas}
          onChange={(kelas) => set({ kelas })}
        />
      </FieldFrame>
      <FieldFrame label="Alokasi Waktu">
        <AppInput value={form.alokasi_waktu} onChange={({ target }) => set({ alokasi_waktu: target.value })} />
      </FieldFrame>
      <FieldFrame label="Topik" required className="sm:col-span-2">
        <AppInput value={form.topik} onChange={({ target }) => set({ topik: target.value })} />
      </FieldFrame>
      <section className="sm:col-span-2">
        <h3 className="text-sm font-medium">Rekomendasi Topik Database ({topics.length} Topik Tersedia)</h3>
        {!takesSeveral && <p className="text-sm text-muted">🔘 Mode Single-Select (Pilih 1 Topik Utama)</p>}
        <ul className="mt-1 max-h-48 divide-y overflow-y-auto rounded-lg border">
          {topics.map((topic, n) => {
            // The text must be exactly equal, so a suggestion loses its mark as soon as its
            // wording is changed by hand in the topic field.
            const isChosen = chosen.includes(topic)
            // The first match wins. A copy with an uploaded file gets the badge but no Edit
            // button, since that is offered only where file_url is empty.
            const copy = own.find(({ judul }) => titlesMatch(judul, topic))
            const isInLibrary = library.some(({ judul }) => titlesMatch(judul, topic))
            return (
              <li key={topic} className={`flex items-center gap-2 pr-2 ${isChosen ? 'bg-work-soft' : ''}`}>
                <button
                  type="button"
                  aria-pressed={isChosen}
                  className="min-h-control grow px-3 py-1 text-left"
                  onClick={() => set({ topik: takesSeveral ? toggled(chosen, topic).join('; ') : topic })}
                >
                  {takesSeveral && isChosen ? '✓' : `${n + 1}.`} {topic}{' '}
                  {copy ? (
                    <Badge variant="success">{takesSeveral ? '✓ Di Repositori' : 'Sudah Diklaim'}</Badge>
                  ) : (
                    isInLibrary && <Badge variant="info">Ada di Katalog</Badge>
                  )}
                </button>
                {copy && !copy.file_url && (
                  <AppButton variant="outline" size="sm" onClick={() => onEdit(copy)}>
                    Edit
                  </AppButton>
                )}
                {!copy && isInLibrary && (
                  <AppButton variant="outline" size="sm" onClick={onOpenLibraryCatalog}>
                    Katalog
                  </AppButton>
                )}
              </li>
            )
          })}
        </ul>
      </section>
    </ModalBody>
  )
}
