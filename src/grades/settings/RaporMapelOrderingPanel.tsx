/*
 * Lets a user set the order, group and visibility of subjects for one year, grade and major.
 * Curriculum rows pass through `placed` to become the subjects on screen, and the first change
 * turns these into a draft that stands in their place until it is saved or dropped. While there is
 * a draft, the selects for year, grade and major are locked. Saving merges the draft with what
 * others may have stored meanwhile, and writes only if that merge yields a result.
 */
import { BookOpen } from 'lucide-react'
import { useMemo, useState } from 'react'

import { useJurusanOptions } from '@/academic/majors/queries'
import { useTahunPelajaranOptions } from '@/academic/periods/queries'
import { useJenjang } from '@/academic/state'
import { cache, readAnew } from '@/core/cache'
import { useStrukturKurikulumOptions } from '@/curriculum/structure/queries'
import { rowsOfMajor, strukturOptionsOf, type StrukturKurikulum } from '@/curriculum/structure/rules'
import { RAPOR_GROUPS } from '@/grades/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { useUnsaved } from '@/ui/dialog/Unsaved'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { useSharedRecord } from '@/ui/form/useSharedRecord'
import { Card, Toolbar } from '@/ui/frame/Page'

import { arrange, arrangementOf, moveSubject, placeSubjects, type PlacedSubject } from './rules'
import { SubjectGroupCard } from './SubjectGroupCard'
import { useSaveSubjectOrder } from './writes'

/** Arranges the subjects of one grade and major as their report cards list them. */
export default function RaporMapelOrderingPanel({
  tahunPelajaranId,
  canManage,
}: {
  /**
   * The year to start from; it no longer counts once the user has picked one here.
   */
  tahunPelajaranId?: string
  canManage: boolean
}) {
  const { tingkatOptions, hasMajors, isJenjangSmk } = useJenjang()
  const years = useTahunPelajaranOptions()
  const majors = useJurusanOptions()
  const [choice, choose] = useState<{ year?: string; tingkat?: number; major?: string }>({})
  // Undefined means that nothing has been changed, and the screen then follows the rows as they
  // are read.
  const [draft, setDraft] = useState<PlacedSubject[]>()
  // An arrangement belongs to the rows that it was made of, also where the desk around it turns to another year.
  const [arrangedYear, setArrangedYear] = useState<string>()
  const year = (draft && arrangedYear) ?? choice.year ?? tahunPelajaranId ?? years.options[0]?.value
  const tingkat = choice.tingkat ?? tingkatOptions[0]?.value
  // The option for all majors has an empty value, which becomes undefined here. A school without
  // majors gets undefined too.
  const major = (hasMajors && choice.major) || undefined

  const filter = { tahunPelajaranId: year, tingkat, enabled: !!year }
  // `ofGrade` is not narrowed to a major. If it has rows while `subjects` is empty, the notice
  // below asks for a major instead of reporting a missing curriculum.
  const { query: rows, source, rawList: ofGrade } = useStrukturKurikulumOptions(filter)
  const level = isJenjangSmk ? 'SMK' : 'SMA'
  // The rows on screen, the rows compared for changes and the rows written at a save all go
  // through this function. They must be narrowed in the same way, or the merge would see
  // differences that nobody made.
  function placed(all: StrukturKurikulum[]) {
    const { rawList } = strukturOptionsOf(all, { tahun_pelajaran_id: year, tingkat })
    return placeSubjects(hasMajors ? rowsOfMajor(rawList, major) : rawList, level)
  }
  // Undefined until the rows are read, which shows the reading state; an empty list shows the
  // notice instead.
  const subjects = draft ?? (rows.data && placed(rows.data))
  // Held above the group cards because they all get it, so a card can also know of a subject that
  // is being dragged from another one.
  const [dragged, setDragged] = useState<string>()
  const save = useSaveSubjectOrder()
  // Another major has other subjects in the same rows: that is nobody's change.
  const record = useMemo(() => rows.data && { all: rows.data, major }, [rows.data, major])
  // Arrangements are compared rather than raw rows, so a change elsewhere in a row raises no
  // question here.
  const shared = useSharedRecord(record, ({ all }) => arrangementOf(placed(all)), {
    readAgain: async () => {
      const all = await readAnew(source)
      return all && { all, major }
    },
    isUntouched: !draft,
    // The first part of the path tells the two kinds of conflict apart: the order, or which
    // subjects are shown.
    theirsAt: (_, [part]) => (part === 'order' ? 'urutan mapel' : 'mapel yang tampil'),
  })
  // Covers the check before the write as well as the write, so that the cards stay locked through
  // both steps.
  const isSaving = save.isPending || shared.isChecking
  useUnsaved(!!draft, isSaving)
  // `mine` is the draft as it was at the click. After success it is cleared only if it is still
  // the same array; a later change would have made a new one, which must not be lost.
  async function saveOrder(mine: PlacedSubject[]) {
    const merged = await shared.merge(arrangementOf(mine))
    // Read from the cache after the wait, since `rows` in this closure still holds what was there
    // when the button was pressed.
    const latest = placed(cache.getQueryData(source.queryKey) ?? [])
    if (merged)
      save.mutate(
        { subjects: arrange(latest, merged), level, major },
        { onSuccess: () => setDraft((now) => (now === mine ? undefined : now)) },
      )
  }

  // Each change goes through here, so that the draft and its year are set together. With a draft
  // present `year` is already the arranged one, and later changes therefore keep it.
  function change(next: PlacedSubject[]) {
    setDraft(next)
    setArrangedYear(year)
  }
  // Another year, grade or major would put other rows under the draft, so it must be saved or
  // cancelled first.
  const locked = { disabled: !!draft, title: draft && 'Simpan atau batalkan perubahan terlebih dahulu' }
  const actions = draft && (
    <>
      <AppButton variant="ghost" disabled={isSaving} onClick={() => setDraft(undefined)}>
        Batal
      </AppButton>
      <AppButton isLoading={isSaving} onClick={() => void saveOrder(draft)}>
        Simpan Urutan
      </AppButton>
    </>
  )
  return (
    <Card>
      <Toolbar>
        <FieldFrame label="Pilih Periode Tahun Pelajaran:" className="max-sm:grow">
          <Select {...locked} options={years.options} value={year} onChange={(id) => choose({ ...choice, year: id })} />
        </FieldFrame>
        <FieldFrame label="Tingkat">
          <Select
            {...locked}
            options={tingkatOptions}
            value={tingkat}
            onChange={(grade) => choose({ ...choice, tingkat: grade })}
          />
        </FieldFrame>
        {hasMajors && (
          <FieldFrame label="Jurusan" className="max-sm:w-full">
            <Select
              {...locked}
              options={[{ value: '', label: 'Semua jurusan' }, ...majors.options]}
              value={major ?? ''}
              onChange={(id) => choose({ ...choice, major: id })}
            />
          </FieldFrame>
        )}
      </Toolbar>
      {major && (
        <p className="border-b px-gutter py-2 text-sm text-muted lg:px-3">
          Mapel yang disembunyikan atau dipindah kelompok di sini hanya berubah pada rapor jurusan ini. Urutannya
          berlaku bersama.
        </p>
      )}
      {!subjects && year && <Reading query={rows} name="Struktur kurikulum" />}
      {(!year || subjects?.length === 0) && (
        <Notice
          icon={BookOpen}
          {...(ofGrade.length && !major
            ? { title: 'Pilih jurusan', text: 'Mata pelajaran tingkat ini dipetakan untuk setiap jurusan.' }
            : {
                title: 'Belum ada struktur kurikulum',
                text: 'Isi struktur kurikulum tahun pelajaran ini terlebih dahulu.',
              })}
        />
      )}
      {!!subjects?.length &&
        RAPOR_GROUPS.map((group) => (
          <SubjectGroupCard
            key={group}
            group={group}
            subjects={subjects.filter((one) => one.group === group)}
            isLocked={!canManage || isSaving}
            dragged={dragged}
            onDrag={setDragged}
            onMove={(id, to, place) => change(moveSubject(subjects, id, to, place))}
            onToggle={(id) =>
              change(subjects.map((one) => (one.row.id === id ? { ...one, isShown: !one.isShown } : one)))
            }
          />
        ))}
      {actions && <footer className="foot-bar flex justify-end gap-2 border-t bg-surface px-3 py-2">{actions}</footer>}
    </Card>
  )
}
