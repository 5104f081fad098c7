/*
 * Lets the user give each source class its target for the next year, grouped by grade. The mapping
 * is not kept here: it comes in as a prop, and a select or Auto-Map reports changes through
 * onChange. Above the mapping it offers to create classes that the next grade still lacks, under
 * names that can be edited first. Those edited names are the only state of its own.
 */
import { useQuery } from '@tanstack/react-query'
import { ArrowRight, Check, Dot } from 'lucide-react'
import { useState } from 'react'

import { useJenjang } from '@/academic/state'
import { useWrite } from '@/core/cache'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { useConfirm } from '@/ui/dialog/Confirm'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { groupedOptions } from '@/ui/select/grouped'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { createNextGradeClasses } from './api'
import { missingClassesQuery } from './queries'
import { autoMap, targetOptions, type ClassMapping, type MappedClass } from './rules'

/**
 * sources are the classes to be moved, and pool is the wider list in which targets and names are
 * looked up. A source whose entry in mapping is empty counts as not mapped yet.
 */
type Props = {
  sources: MappedClass[]
  pool: MappedClass[]
  mapping: ClassMapping
  /**
   * Gets only the entries that change, a single one from a select, so the receiver must merge them
   * into what it has; replacing would drop the other classes.
   */
  onChange: (changes: ClassMapping) => void
}

/**
 * The colours repeat by position, so a fourth grade gets the first again. The class names are
 * written out whole because Tailwind finds them in the source text.
 */
const themes = ['bg-blue-soft text-blue-ink', 'bg-violet-soft text-violet-ink', 'bg-teal-soft text-teal-ink']

export default function TransitionMapping({ sources, pool, mapping, onChange }: Props) {
  const confirm = useConfirm()
  const read = useQuery(missingClassesQuery())
  // Keyed by the source class and filled only once a name is edited; until then the suggestion is
  // shown. An emptied field stays empty on the screen, because ?? keeps an empty text, but the
  // class is then created under the suggested name.
  const [names, setNames] = useState<Record<string, string>>({})
  const { hasMajors } = useJenjang()
  const create = useWrite(createNextGradeClasses, ['kelas'], {
    done: ({ data }) => `${data.created} kelas berhasil dibuat! Silakan lanjutkan pemetaan.`,
    failed: 'Gagal membuat kelas',
  })
  // The compare function is needed because a plain sort compares as text and would put 10 before
  // 9.
  const grades = [...new Set(sources.map(({ tingkat }) => tingkat))].sort((a, b) => a - b)
  // Only gaps above grades in scope count: with sources of grade 10 alone, a gap whose
  // sourceTingkat is 11 is left out. While nothing is read the list is empty and the offer does
  // not appear.
  const missing = read.data?.filter(({ sourceTingkat }) => grades.includes(sourceTingkat)) ?? []
  const ask = (title: string, description: string, confirmText: string) =>
    confirm({ title, description, confirmText, cancelText: 'Batal', style: 'warning' })

  // Overwrites choices made by hand wherever autoMap has a target, hence the question first. As
  // the page merges the changes, a class that autoMap leaves out keeps its present choice.
  async function mapAgain() {
    if (
      await ask(
        'Konfirmasi Auto-Map',
        `Sistem akan otomatis memetakan kelas asal ke kelas tujuan berdasarkan ${hasMajors ? 'Program Keahlian' : 'nama kelas'}. Harap periksa kembali hasilnya sebelum melanjutkan ke langkah berikutnya.`,
        'Terapkan',
      )
    )
      onChange(autoMap(sources, pool))
  }
  // Sends all missing classes in one call, including those whose names were not touched. Names are
  // trimmed, and one of spaces only falls back to the suggestion.
  async function createMissing() {
    if (
      await ask(
        'Buat Kelas Tingkat Berikutnya',
        `Sistem akan membuat ${missing.length} kelas baru untuk tingkat berikutnya. Anda bisa ubah nama kelas sebelum dibuat. Lanjutkan?`,
        'Buat Kelas',
      )
    )
      create.mutate(
        missing.map(({ sourceKelasId, suggestedNama }) => ({
          sourceKelasId,
          namaKelas: names[sourceKelasId]?.trim() || suggestedNama,
        })),
      )
  }
  // The grades are taken from the sources themselves, so each source lands in exactly one section
  // and no section is empty.
  return (
    <>
      <FailedRead query={read} name="Kelas yang belum ada" />
      {missing.length > 0 && (
        <div className="grid items-end gap-2 rounded-lg bg-warning-soft p-3 sm:grid-cols-3">
          {missing.map(({ sourceKelasId: id, suggestedNama }) => (
            <AppInput
              key={id}
              label={`Kelas lanjutan ${pool.find((one) => one.id === id)?.nama_kelas ?? ''}`}
              value={names[id] ?? suggestedNama}
              onChange={({ target }) => setNames({ ...names, [id]: target.value })}
            />
          ))}
          <AppButton variant="outline" isLoading={create.isPending} onClick={() => void createMissing()}>
            Buat {missing.length} Kelas Baru
          </AppButton>
        </div>
      )}
      <AppButton variant="outline" className="justify-self-end" onClick={() => void mapAgain()}>
        Auto-Map
      </AppButton>
      <div className="grid grid-cols-1 items-start gap-4 xl:grid-cols-3">
        {grades.map((grade, place) => (
          <section key={grade} className="grid grid-cols-1 gap-2">
            <h2 className={`rounded-lg p-2 text-center ${themes[place % themes.length]}`}>
              Tingkat <b className="block text-xl">{grade}</b>
            </h2>
            {sources
              .filter(({ tingkat }) => tingkat === grade)
              .map((kelas) => (
                <fieldset key={kelas.id} aria-label={kelas.nama_kelas} className="flex min-w-0 items-center gap-2">
                  {mapping[kelas.id] ? (
                    <Check aria-hidden className="size-4 text-success-ink" />
                  ) : (
                    <Dot aria-hidden className="size-4" />
                  )}
                  <b className="w-24">{kelas.nama_kelas}</b>
                  <ArrowRight aria-hidden className="size-4 text-muted" />
                  <SearchableSelect
                    aria-label="Pilih opsi transisi"
                    placeholder="Pilih tujuan..."
                    emptyMessage="Tidak ditemukan."
                    className="min-w-0 flex-1"
                    triggerClassName={mapping[kelas.id] && 'border-success-line text-success-ink'}
                    options={groupedOptions(targetOptions(kelas, pool, mapping))}
                    value={mapping[kelas.id]}
                    onValueChange={(id) => onChange({ [kelas.id]: id })}
                  />
                </fieldset>
              ))}
          </section>
        ))}
      </div>
    </>
  )
}
