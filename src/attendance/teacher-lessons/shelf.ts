/*
 * Builds the shelf of subjects a teacher sees, then lays out one subject's presets as numbered
 * chapters per phase, each paired with the teacher's document that serves it. The functions work
 * only on the lists they are given and fetch nothing. The groups made for a subject are in turn
 * what turns a document into a target for reader and studio. Subject names are compared trimmed
 * and in lower case, except on the shelf's own map, which tells names apart exactly.
 */
import type { PerangkatAjar, ReadingMaterialPreset } from '@/curriculum/rules'

/**
 * Stands for a title without a number, and sorts it behind the chapters numbered below it.
 */
const UNNUMBERED = 999

/**
 * Reads the digits that follow "modul" or "bab", in any case: "Modul Ajar Bab 2" gives 2, while
 * "Energi" or null gives 999.
 */
export const chapterNumberOf = (title?: string | null) =>
  Number(title?.match(/(?:modul|bab)\s*(\d+)/i)?.[1] ?? UNNUMBERED)

const plain = (text?: string | null) => (text ?? '').trim().toLowerCase()

/** One text holds the other. An empty one matches nothing. */
function overlap(one?: string | null, other?: string | null) {
  // Each string includes the empty one, so without the two checks below an untitled document would
  // match all titles.
  const [a, b] = [plain(one), plain(other)]
  return !!a && !!b && (a.includes(b) || b.includes(a))
}

export type Subject = { id: string; name: string }
type ShelfSources = { assigned: Subject[]; documents: PerangkatAjar[]; presets: ReadingMaterialPreset[] }

/** The teacher's own subjects; whoever has none sees those for which there are modules. */
export function shelfOf({ assigned, documents, presets }: ShelfSources) {
  // Assigned subjects go in first and are not overwritten later, so their ids win over those found
  // in documents.
  const shelf = new Map(assigned.map((subject) => [subject.name, { ...subject, isAssigned: true }]))
  const add = (name: string | null | undefined, id: string | undefined, isAssigned: boolean) => {
    // Without an id the name serves as one, as it does for each subject taken from a preset.
    if (name && !shelf.has(name)) shelf.set(name, { id: id || name, name, isAssigned })
  }
  for (const { Mapel } of documents) add(Mapel?.nama_mapel, Mapel?.id, true)
  // The size is tested once, before the loop, so an empty shelf takes the subjects of all presets
  // and not just the first.
  if (!shelf.size) for (const { nama_mapel_ref } of presets) add(nama_mapel_ref, undefined, false)
  return [...shelf.values()]
}

export const subjectNamed = (shelf: Subject[], name: string) => shelf.find((entry) => plain(entry.name) === plain(name))

/**
 * One of three signs is enough: the stored reference, a title within the other, or the same
 * chapter number, as with "Modul 2" and "Bab 2: Gaya". Two titles without a number must not meet
 * at 999.
 */
function serves({ preset_ref_id, judul }: PerangkatAjar, { id, judul_modul }: ReadingMaterialPreset) {
  const number = chapterNumberOf(judul)
  return (
    preset_ref_id === id ||
    overlap(judul, judul_modul) ||
    (number !== UNNUMBERED && number === chapterNumberOf(judul_modul))
  )
}

/** Each with its first grade. */
const phases = [
  { faseKey: 'A', faseName: 'Fase A (Kelas 1-2)', tingkat: 1 },
  { faseKey: 'B', faseName: 'Fase B (Kelas 3-4)', tingkat: 3 },
  { faseKey: 'C', faseName: 'Fase C (Kelas 5-6)', tingkat: 5 },
  { faseKey: 'D', faseName: 'Fase D (Kelas 7-9)', tingkat: 7 },
  { faseKey: 'E', faseName: 'Fase E (Kelas 10)', tingkat: 10 },
  { faseKey: 'F', faseName: 'Fase F (Kelas 11-12)', tingkat: 11 },
]

/** A subject's chapters in the phases of the school's grades, each with the teacher's document for it. */
export function phaseGroupsOf(
  subject: string,
  { documents, presets }: Omit<ShelfSources, 'assigned'>,
  grades = [10, 11, 12],
) {
  // Only a phase's first grade is looked for: 10, 11 and 12 give E and F, and 12 adds nothing of
  // its own.
  const taught = phases.filter(({ tingkat }) => grades.includes(tingkat))
  // A preset that names no subject suits each one. A tag counts only if it lies within the
  // subject's name, not the other way round.
  const isForSubject = ({ nama_mapel_ref, tags }: ReadingMaterialPreset) =>
    !nama_mapel_ref ||
    overlap(nama_mapel_ref, subject) ||
    tags?.some((tag) => tag && plain(subject).includes(plain(tag)))
  return taught.map((phase) => {
    // A document without a phase goes to the first phase taught, so it appears in one group and
    // not in several.
    const own = documents.filter(
      ({ Mapel, fase }) =>
        plain(Mapel?.nama_mapel) === plain(subject) && (fase || taught[0]?.faseKey) === phase.faseKey,
    )
    // Filtering makes a new array, so the sort leaves the caller's presets in their order.
    const chapters = presets
      .filter((preset) => preset.fase === phase.faseKey && isForSubject(preset))
      .sort((a, b) => chapterNumberOf(a.judul_modul) - chapterNumberOf(b.judul_modul))
      .map((preset) => {
        // The first document that serves wins, and one document may serve several chapters.
        const myItem = own.find((document) => serves(document, preset))
        const number = chapterNumberOf(preset.judul_modul)
        const babNumber = number < UNNUMBERED ? number : 1
        return { ...preset, babNumber, judul: preset.judul_modul ?? '', preset, myItem, isReady: !!myItem }
      })
    // Whatever no chapter picked is listed on its own, even a document that would serve but came
    // second.
    const customItems = own.filter((document) => !chapters.some(({ myItem }) => myItem === document))
    // Custom documents count as ready: 5 chapters with 2 ready and 1 custom document make 3 of 6.
    const readyCount = chapters.filter(({ isReady }) => isReady).length + customItems.length
    return { ...phase, chapters, customItems, totalCount: chapters.length + customItems.length, readyCount }
  })
}
export type PhaseGroup = ReturnType<typeof phaseGroupsOf>[number]

/** A module is adopted under the subject on whose shelf it stands, not under another whose name is alike. */
export function adoptionSubjectOf(subject: string, { assigned, documents }: ShelfSources) {
  const isIt = (name?: string) => plain(name) === plain(subject)
  // The id on the teacher's documents goes before that of the assignment; the fixed id is the last
  // resort.
  return (
    documents.find(({ Mapel }) => isIt(Mapel?.nama_mapel))?.Mapel?.id ||
    assigned.find(({ name }) => isIt(name))?.id ||
    'mapel-default'
  )
}

/** What reader and studio are told of a document. One that names no grade is for the first of its phase. */
export function studioTargetOf(item: PerangkatAjar, phase: PhaseGroup, subject: string, shelf: Subject[]) {
  // The document's own subject goes before the one being viewed, and the shelf is searched by that
  // name only when the document carries no subject id.
  const mapelNama = item.Mapel?.nama_mapel || subject
  return {
    perangkatId: item.id,
    perangkatJudul: item.judul || `Modul Ajar: ${mapelNama}`,
    mapelId: item.mapel_id || item.Mapel?.id || subjectNamed(shelf, mapelNama)?.id,
    mapelNama,
    fase: item.fase || phase.faseKey,
    tingkat: item.tingkat ?? phase.tingkat,
  }
}
