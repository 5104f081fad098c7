/*
 * Lets a teacher browse the platform's templates and claim one as a document of their own. The
 * search, kind and target subject belong to the calling screen, and every change goes back to it
 * as a complete new choice. Each template is checked against the teacher's own documents: one
 * already claimed offers its copy for editing, and any other can be claimed for the chosen
 * subject. A successful claim closes the dialog.
 */
import { useQuery } from '@tanstack/react-query'

import { mentions } from '@/core/search'
import type { PerangkatAjar } from '@/curriculum/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { Modal, ModalBody, ModalFooter } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { KindBadge } from './badges'
import { libraryQuery } from './queries'
import { copyOf, jenisFilterOptions } from './rules'
import { useAuthor, useOwnDocuments } from './useAuthor'
import { useClaimTemplate } from './writes'

/** Kept by the screen, so that it outlives the dialog. */
type Choice = { search: string; jenis: string; mapelId: string }
/**
 * Controlled from outside: the dialog keeps no copy of the choice, so onChoose must store what it
 * is given or the fields won't change.
 */
type Props = {
  choice: Choice
  onChoose: (choice: Choice) => void
  onEdit: (copy: PerangkatAjar) => void
  onClose: () => void
}

export default function PerangkatAjarLibraryModal({ choice, onChoose, onEdit, onClose }: Props) {
  // filing holds the owner's details that go with each claim, guru_id among them. assigned holds
  // the subjects found for this teacher, and may be empty.
  const { filing, activeYear, activeSemester, mapel, assigned } = useAuthor()
  // Used only to recognise templates that were claimed before.
  const own = useOwnDocuments(filing.guru_id)
  const library = useQuery(libraryQuery())
  // One mutation serves all cards, so its pending state alone doesn't tell which template is being
  // claimed.
  const claim = useClaimTemplate()
  // Merges one changed field into the current choice, so typing a search keeps the kind and the
  // target subject.
  const set = (change: Partial<Choice>) => onChoose({ ...choice, ...change })
  // Stays undefined until the catalogue has arrived, and this difference matters below: undefined
  // shows the reading state, while an empty array shows the message that nothing fits. Falling
  // back to [] here would claim that nothing matches during loading.
  const templates = library.data?.filter(
    ({ judul, nama_mapel, jenis }) =>
      (!choice.jenis || jenis === choice.jenis) && mentions(choice.search, `${judul} ${nama_mapel}`),
  )
  // Needs both the year and the semester, as in '2025/2026 - Ganjil'; with either one missing,
  // only a dash is shown.
  const period = activeYear && activeSemester ? `${activeYear.tahun} - ${activeSemester.nama_semester}` : '-'
  // Where assigned subjects are known, they replace the full subject list through the options
  // given after the mapel spread; that order matters, since a later prop wins. With none, the full
  // list stays and the hint says so. The target subject is where the copy is filed and is separate
  // from the template's own subject name, which isn't used to preselect it.
  return (
    <Modal title="Katalog Perangkat Ajar Platform (Siap Klaim & Pakai)" size="4xl" onClose={onClose}>
      <h3 className="font-semibold">Adopsi Perangkat Ajar Nasional Berbasis AI & Kurikulum Merdeka</h3>
      <p className="mb-3 text-sm text-muted">
        Pilih perangkat dari repositori pusat. Sistem akan langsung mengkloning dokumen ini ke akun Anda untuk semester
        aktif ({period}).
      </p>
      <ModalBody>
        <AppInput
          aria-label="Cari template"
          placeholder="Cari berdasarkan judul perangkat atau mata pelajaran..."
          value={choice.search}
          onChange={({ target }) => set({ search: target.value })}
        />
        <Select
          aria-label="Jenis"
          options={jenisFilterOptions}
          value={choice.jenis}
          onChange={(jenis) => set({ jenis })}
        />
        <FieldFrame
          label="🎯 Target Mata Pelajaran Anda (Dokumen Hasil Adopsi)"
          required
          className="sm:col-span-2"
          hint={
            assigned.length
              ? `✨ Dideteksi Otomatis: Menampilkan ${assigned.length} Mapel pengampuan Anda di jadwal.`
              : '*Tampilkan semua mapel sekolah (Belum terdeteksi pengampuan spesifik di jadwal).'
          }
        >
          <SearchableSelect
            placeholder="Pilih Mata Pelajaran Tempat Menyimpan Perangkat"
            emptyMessage="Tidak ditemukan."
            {...mapel}
            options={assigned.length ? assigned : mapel.options}
            value={choice.mapelId}
            onValueChange={(mapelId) => set({ mapelId })}
          />
        </FieldFrame>
        {templates?.map((template) => {
          // A template without a phase is shown with 'E/F', and this is display text only: the
          // claim sends the template's id, the target subject and the filing details, not the
          // phase.
          const { id, judul, nama_mapel, tingkat, fase, deskripsi } = template
          // A found copy turns the card green, replaces the adoption count with a badge and swaps
          // the claim button for one that edits that copy.
          const copy = copyOf(template, own)
          // Compares the id in the running claim with this card. While template 7 is being
          // claimed, card 7 reads 'Mengklaim...' and is disabled, and card 8 keeps its usual
          // label. The claim button also stays disabled until a target subject is chosen.
          const isClaiming = claim.isPending && claim.variables.library_id === id
          return (
            <article
              key={id}
              aria-label={judul}
              className={`flex flex-col gap-1.5 rounded-lg border p-3 ${copy ? 'bg-success-soft' : ''}`}
            >
              <div className="flex flex-wrap justify-between gap-1">
                <KindBadge jenis={template.jenis} />
                {copy ? (
                  <Badge variant="success">SUDAH DIKLAIM ANDA</Badge>
                ) : (
                  <Badge>{template.download_count ?? 0} Adopsi</Badge>
                )}
              </div>
              <h4 className="font-medium">{judul}</h4>
              <p className="text-sm text-muted">
                Mapel Standard: {nama_mapel} | Kelas {tingkat} (Fase {fase || 'E/F'})
              </p>
              {deskripsi && <p className="text-sm text-muted">&quot;{deskripsi}&quot;</p>}
              <div className="mt-auto flex items-center justify-between gap-2 text-sm text-muted">
                Ready Template
                {copy ? (
                  <AppButton variant="outline" size="sm" onClick={() => onEdit(copy)}>
                    EDIT DOKUMEN ANDA
                  </AppButton>
                ) : (
                  <AppButton
                    variant="outline"
                    size="sm"
                    disabled={!choice.mapelId || isClaiming}
                    onClick={() =>
                      claim.mutate({ library_id: id, mapel_id: choice.mapelId, ...filing }, { onSuccess: onClose })
                    }
                  >
                    {isClaiming ? 'Mengklaim...' : 'KLAIM SEKARANG'}
                  </AppButton>
                )}
              </div>
            </article>
          )
        })}
      </ModalBody>
      {!templates && <Reading query={library} name="Katalog platform" />}
      {templates?.length === 0 && (
        <p className="py-8 text-center text-muted">
          Tidak ada template perangkat ajar yang cocok dengan kata kunci/filter Anda.
        </p>
      )}
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          TUTUP
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
