/*
 * Reads and writes projects, their teams and the ratings over HTTP. Answers pass through a
 * cleaning function that flattens nested records and fills gaps, so the screens can rely on texts
 * and arrays being there. Paths are built in one place from encoded ids.
 */
import { getList } from '@/core/lists'
import { chosen, textsOf, type Loose } from '@/core/records'
import { apiRequest } from '@/core/request'
import type { RaporPeriod } from '@/grades/rules'

import type { P5NilaiSiswa, P5Projek, P5Rating } from './rules'

/**
 * Each class sits inside a linking record, hence `Kelas` within `Kelas`.
 */
type RawMember = {
  id: string
  guru_id: string
  Guru: { nama_guru: string; nip: string }
  Kelas: { Kelas: { id: string; nama_kelas: string } }[]
}

/**
 * Lifts the teacher's name and number onto the member and unwraps the classes. A link without its
 * class is dropped: two links, one of them empty, give one class.
 */
const cleanProjek = (raw: Loose<Omit<P5Projek, 'tim'> & { Fasilitator: RawMember[] }>): P5Projek => ({
  ...textsOf(raw, 'id', 'judul', 'deskripsi', 'tema', 'tahun_pelajaran_id', 'semester_id'),
  tim: (raw.Fasilitator ?? []).map((member) => ({
    ...textsOf(member, 'id', 'guru_id'),
    ...textsOf(member.Guru, 'nama_guru', 'nip'),
    kelas: (member.Kelas ?? []).flatMap(({ Kelas }) => (Kelas ? textsOf(Kelas, 'id', 'nama_kelas') : [])),
  })),
})

/**
 * The nested project comes first, then the flat `projek_` fields; `||` also passes over an empty
 * text.
 */
const cleanRating = (raw: Loose<P5NilaiSiswa & { projek_tema: string; projek_judul: string }>): P5NilaiSiswa => ({
  ...textsOf(raw, 'siswa_id', 'dimensi', 'sub_elemen', 'kualifikasi'),
  // What an empty cell of an imported spreadsheet has become.
  catatan_proses: raw.catatan_proses === 'FALSE' ? '' : (raw.catatan_proses ?? ''),
  Projek: {
    id: raw.Projek?.id ?? '',
    tema: raw.Projek?.tema || raw.projek_tema || '',
    judul: raw.Projek?.judul || raw.projek_judul || '',
  },
})

const projects = '/rapor/p5/projek'
const one = (id: string) => `${projects}/${encodeURIComponent(id)}`

type ProjekInput = RaporPeriod & Pick<P5Projek, 'judul' | 'deskripsi'> & { id?: string }
type Member = { projekId: string; guruId: string }
const member = ({ projekId, guruId }: Member) => `${one(projekId)}/fasilitator/${encodeURIComponent(guruId)}`

export const p5Api = {
  getP5Projek: (period: Partial<RaporPeriod>) => getList(projects, { params: chosen(period), clean: cleanProjek }),
  // The id goes into the path and is kept out of the body.
  saveP5Projek: ({ id, ...data }: ProjekInput) =>
    id ? apiRequest('put', one(id), { data }) : apiRequest('post', projects, { data }),
  deleteP5Projek: (id: string) => apiRequest('delete', one(id)),
  /** Adds a facilitator, or replaces the classes of one who is in the team. */
  saveP5Fasilitator: ({ kelas_ids, ...who }: Member & { kelas_ids: string[] }) =>
    apiRequest('put', member(who), { data: { kelas_ids } }),
  removeP5Fasilitator: (who: Member) => apiRequest('delete', member(who)),

  /** By student these are the ratings of all projects, also those of earlier semesters. */
  getP5Nilai: (params: { siswa_id: string } | { projek_id: string; kelas_id: string }) =>
    getList('/rapor/p5/nilai', { params, clean: cleanRating }),
  // The answer may be null or lack `skipped`, so callers have to allow for both.
  saveP5NilaiBulk: (data: { projek_id: string; grades: P5Rating[] }) =>
    apiRequest<{ skipped?: string[] } | null>('post', '/rapor/p5/nilai', { repeatable: true, data }),
}
