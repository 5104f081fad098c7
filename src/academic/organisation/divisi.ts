/*
 * Supplies the wording and colours of each division's chart and reads its people out of a built
 * tree. `divisiOf` gives the texts for a code, `teamsOf` splits the tree into heads and staff, and
 * `isVacant` and `dutiesOf` then answer for a single post. Nothing here is stored or changed; all
 * of it is derived from the arguments and the table of divisions.
 */
import { getPositionSlots } from './positions'
import type { StrukturNode } from './rules'

type Divisi = {
  title: string
  description: string
  /** Of its icon. */
  accent: string
  /** On paper: the division, its head, and the colour of the posts. */
  name: string
  headTitle: string
  paper: string
}

/**
 * The order of the entries is also the order of `divisionCodes`.
 */
const divisions: Record<string, Divisi> = {
  KURIKULUM: {
    title: 'Struktur Organisasi Bidang Kurikulum',
    description: 'Susunan Waka Kurikulum dan formasi staf bidang (Penjadwalan, Asesmen, KOSP, P5, Administrasi).',
    accent: 'bg-emerald-soft text-emerald-ink',
    name: 'KURIKULUM',
    headTitle: 'Waka Bidang Kurikulum',
    paper: 'bg-green-soft text-green-ink',
  },
  KESISWAAN: {
    title: 'Struktur Organisasi Bidang Kesiswaan',
    description: 'Susunan Waka Kesiswaan dan formasi staf bidang (Ketertiban, OSIS, Prestasi, Karakter, Satgas PPKSP).',
    accent: 'bg-amber-soft text-amber-ink',
    name: 'KESISWAAN',
    headTitle: 'Waka Bidang Kesiswaan',
    paper: 'bg-amber-soft text-amber-ink',
  },
  HUBIN: {
    title: 'Struktur Organisasi Bidang Hubungan Industri & Masyarakat',
    description: 'Susunan Waka Hubin dan formasi staf bidang (Kemitraan DUDI, Penempatan PKL, BKK, TEFA).',
    accent: 'bg-cyan-soft text-cyan-ink',
    name: 'HUBUNGAN INDUSTRI & MASYARAKAT (HUBIN)',
    headTitle: 'Waka Bidang Hubin',
    paper: 'bg-cyan-soft text-cyan-ink',
  },
  SARPRAS: {
    title: 'Struktur Organisasi Bidang Sarana & Prasarana',
    description: 'Susunan Waka Sarpras dan formasi staf bidang (Inventaris, Pemeliharaan Gedung, K3 Lingkungan).',
    accent: 'bg-indigo-soft text-indigo-ink',
    name: 'SARANA & PRASARANA (SARPRAS)',
    headTitle: 'Waka Bidang Sarpras',
    paper: 'bg-slate-soft text-slate-ink',
  },
  TU_KEPALA: {
    title: 'Struktur Organisasi Tata Usaha',
    description: 'Susunan Kepala TU dan formasi staf administrasi (Persuratan, Keuangan/SPP, Dapodik/Kepegawaian).',
    accent: 'bg-blue-soft text-blue-ink',
    name: 'TATA USAHA (TU)',
    headTitle: 'Kepala Tata Usaha',
    paper: 'bg-blue-soft text-blue-ink',
  },
  BKK: {
    title: 'Struktur Organisasi Bursa Kerja Khusus (BKK)',
    description: 'Susunan pengurus BKK dalam penyaluran alumni, kemitraan loker, dan tracer study.',
    accent: 'bg-violet-soft text-violet-ink',
    name: 'BURSA KERJA KHUSUS (BKK)',
    headTitle: 'Ketua / Koordinator BKK',
    paper: 'bg-purple-soft text-purple-ink',
  },
  BPBK: {
    title: 'Struktur Organisasi Bimbingan & Konseling (BP/BK)',
    description: 'Susunan koordinator dan tim konselor siswa sekolah.',
    accent: 'bg-rose-soft text-rose-ink',
    name: 'BIMBINGAN & KONSELING (BP/BK)',
    headTitle: 'Koordinator Guru BP/BK',
    paper: 'bg-red-soft text-red-ink',
  },
}

/** The divisions with a chart of their own. */
export const divisionCodes = Object.keys(divisions)

/**
 * A code outside the table gets general wording instead of failing. `PETUGAS_KELAS` keeps its
 * underscore in the title, but becomes "PETUGAS KELAS" as the name on paper.
 */
export const divisiOf = (code: string): Divisi =>
  divisions[code] ?? {
    title: `Struktur Organisasi Divisi ${code}`,
    description: 'Bagan susunan koordinator dan tim formasi sub-bidang.',
    accent: 'bg-slate-soft text-slate-ink',
    name: code.replaceAll('_', ' '),
    headTitle: 'Koordinator',
    paper: 'bg-slate-soft text-slate-ink',
  }

/** A division's units, each with its head and the posts below. */
export function teamsOf(tree: StrukturNode) {
  // A group holds several units; any other node counts as the only unit itself.
  const units = tree.type === 'GROUP' ? tree.children : [tree]
  return units.flatMap(({ id, children }) => {
    // The first post marked as leader, or simply the first one if none is marked.
    const head = children.find(({ data }) => data.isLeader) ?? children[0]
    // Those below the head come before those beside it: with children A and B, where B leads and
    // has C below it, the head is B and the staff is C, A. Anything deeper is not listed here, and
    // a unit without children gives no team.
    return head ? [{ id, head, staff: [...head.children, ...children.filter((post) => post !== head)] }] : []
  })
}

/**
 * Besides the mark, the placeholder texts count as well, so changing either text where nodes are
 * built means changing it here.
 */
export const isVacant = ({ data, subLabel }: StrukturNode) =>
  !!data.isUnassigned || subLabel === 'Belum Diisi' || subLabel === '—'

const usualDuties =
  'Membantu pimpinan dalam pelaksanaan program kerja teknis, pengelolaan administrasi, dan pelaporan bidang.'

/** What a post is there for: its slot says so, else the one whose name its title contains. */
export function dutiesOf(code: string, { label, data }: StrukturNode) {
  const slots = getPositionSlots(code)
  const title = label.toUpperCase()
  // Compares by what remains of a slot's label without the general words: "Koordinator Bidang
  // Penjadwalan" shrinks to "PENJADWALAN", which the title "Staf Penjadwalan" contains in
  // capitals. The first slot that fits wins.
  const named = slots.find((slot) => {
    const work = slot.label
      .toUpperCase()
      .replace(/BIDANG|STAF|KOORDINATOR/g, '')
      .trim()
    // A label made up of general words alone leaves an empty string, which every title contains;
    // without the first check such a slot would match any post.
    return !!work && title.includes(work)
  })
  // The flag goes before the name. A slot found by its flag but lacking a description leads to the
  // usual duties, not to the slot found by name.
  return (slots.find(({ flag }) => flag === data.assignmentFlag) ?? named)?.description ?? usualDuties
}
