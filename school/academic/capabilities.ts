/*
 * Declares the permissions of the academic modules, each module with a label, and those that three
 * school posts bring with them. Permissions are words parted by spaces within one string; a post
 * names either a full permission or a module with a star.
 */
import type { Capabilities } from '../engine/capabilities.ts'

export const capabilities: Capabilities = {
  modules: {
    'academic.years': ['Tahun pelajaran', 'view.list create update delete'],
    'academic.semesters': ['Semester', 'view.list create update delete set.active'],
    'academic.structures': ['Jurusan dan struktur organisasi', 'view.list view.tree create update delete'],
    'academic.classes': ['Kelas', 'view.list create update delete'],
    'academic.subjects': ['Mata pelajaran', 'view.list create update delete manage'],
    'academic.manage': ['Data akademik', 'academic'],
  },
  posts: {
    KURIKULUM: 'academic.years* academic.semesters* academic.structures* academic.classes* academic.subjects*',
    KAPROG: 'academic.structures.view.list',
    // He appoints everybody.
    KEPALA_SEKOLAH: 'academic.structures.view.tree',
  },
}
