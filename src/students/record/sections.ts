/*
 * Maps groups of student fields to the pages of the wizard that edits them. A section key and a
 * step go into pageOf, which answers with a title, an optional badge and the groups to show. Those
 * groups are keys of the one table that pairs each with its component and with the section that
 * opens it.
 */
import {
  ActivityFields,
  ContactFields,
  GuardianFields,
  IdentityFields,
  ParentsFields,
  PersonalFields,
  PlacementFields,
} from './StudentFields'

/** Each group of fields, with the section of the wizard that edits it alone. */
export const groups = {
  identity: { title: 'Identitas', Fields: IdentityFields, section: 'identitas' },
  placement: { title: 'Akademik & Rombel', Fields: PlacementFields, section: 'akademik' },
  personal: { title: 'Data Pribadi', Fields: PersonalFields, section: 'pribadi' },
  contact: { title: 'Kontak & Alamat', Fields: ContactFields, section: 'alamat' },
  parents: { title: 'Orang Tua', Fields: ParentsFields, section: 'orangtua' },
  guardian: { title: 'Wali', Fields: GuardianFields, section: 'orangtua' },
  activities: { title: 'Organisasi & Ekstrakurikuler', Fields: ActivityFields, section: 'ekskul' },
}

export type Group = keyof typeof groups

type Page = { title: string; badge?: string; shows: Group[] }

export const steps: Page[] = [
  { title: 'Data Pribadi & Identitas Induk', shows: ['identity', 'placement', 'personal'] },
  { title: 'Alamat & Domisili Tempat Tinggal', shows: ['contact'] },
  { title: 'Data Orang Tua / Wali Murid & Ekskul', shows: ['parents', 'guardian', 'activities'] },
]

const identity: Page = {
  title: 'Edit Identitas & Foto Profil Siswa',
  badge: 'SEKSI IDENTITAS & FOTO',
  shows: ['identity'],
}
const contact: Page = { title: 'Edit Kontak & Alamat Rumah', badge: 'SEKSI KONTAK & ALAMAT', shows: ['contact'] }

/**
 * Some keys share a page: biodata opens the same one as identitas, and kontak the same one as
 * alamat.
 */
const sections: Record<string, Page> = {
  pribadi: { title: 'Edit Data Pribadi', badge: 'SEKSI DATA PRIBADI', shows: ['personal'] },
  ekskul: { title: 'Edit Organisasi & Ekstrakurikuler', badge: 'SEKSI ORGANISASI & EKSKUL', shows: ['activities'] },
  identitas: identity,
  biodata: identity,
  akademik: { title: 'Edit Penempatan Kelas & Data Akademik', badge: 'SEKSI AKADEMIK & ROMBEL', shows: ['placement'] },
  alamat: contact,
  kontak: contact,
  orangtua: { title: 'Edit Data Orang Tua / Wali', badge: 'SEKSI ORANG TUA / WALI', shows: ['parents', 'guardian'] },
}

/** What the wizard shows. A section that it does not know is the whole record on one page. */
export function pageOf(section: string, step: number, isNew: boolean): Page {
  // Only here does the step matter. It counts from 1, so step 2 reads steps[1], the address page;
  // it must stay within 1 to 3, as nothing checks it.
  if (section === 'all') {
    const page = steps[step - 1]!
    return isNew
      ? { ...page, title: 'Tambah Siswa Baru', badge: 'TAMBAH SISWA BARU' }
      : { ...page, badge: 'EDIT PROFIL SISWA' }
  }
  // The shows of the three steps joined in their order, seven groups in all. This page has no
  // badge.
  const whole = { title: isNew ? 'Tambah Siswa Baru' : 'Edit Profil Siswa', shows: steps.flatMap(({ shows }) => shows) }
  return sections[section] ?? whole
}
