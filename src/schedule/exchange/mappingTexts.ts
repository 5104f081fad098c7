/*
 * Holds the Indonesian wording of the import's mapping step, one set for each kind of entity, so
 * that the same code can serve teachers, classes and subjects.
 */
import type { AscKind } from './mappings'

/**
 * `satisfies` makes a missing or misspelt kind a type error, yet keeps each entry's own fields
 * typed; `object` alone demands no particular field.
 */
export const mappingTexts = {
  teachers: {
    noun: 'Guru',
    record: 'Guru',
    sign: '⚡',
    lessons: 'Pelajaran/Kartu di XML',
    unused: 'Tidak memiliki jam mengajar / kartu di file XML ini',
    group: 'Arahkan ke Master Guru yang Ada:',
  },
  classes: {
    noun: 'Kelas',
    record: 'Rombel',
    sign: '🏫',
    lessons: 'Pelajaran/Alokasi di XML',
    unused: 'Kelas ini tidak memiliki jadwal/kartu pelajaran di XML',
    group: 'Arahkan ke Master Rombel yang Ada:',
  },
  subjects: {
    noun: 'Mapel',
    record: 'Mapel',
    sign: '📚',
    lessons: 'Pelajaran/Alokasi di XML',
    unused: 'Mapel ini ada di daftar subject XML tetapi tidak ada jam/kartu pelajaran (0 JP)',
    group: 'Arahkan Langsung ke Master Mapel yang Ada:',
  },
} satisfies Record<AscKind, object>
