/*
 * Checks how the school's posts become a chart: who is carried over into a coming year, who fills
 * which slot, what stays vacant and what hangs on what. Small builders create members and units,
 * and `read` flattens a resulting tree into one line of text, so that order and nesting can be
 * compared in a single string. The last tests go through `chartOfTab` and `fullChart` with one
 * shared school.
 */
import { describe, expect, test } from 'vitest'

import { chartOfTab, fullChart } from './chart'
import { tabsAt } from './positions'
import {
  withThoseGoingOn,
  type StrukturMember,
  type StrukturNode,
  type StrukturOrganisasi,
  type StrukturTree,
} from './rules'
import {
  buildKetarunaanTree,
  buildManagementTree,
  buildStrukturTree,
  buildTataUsahaTree,
  cleanMemberDetails,
} from './tree'

/** Named in the order in which they came. */
const people = (...names: (string | [name: string, more: Partial<StrukturMember>])[]): StrukturMember[] =>
  names.map((one, day) => {
    const [name, more] = typeof one === 'string' ? [one, {}] : one
    // The first name gets 10 July, the next 11 July and so on, which makes the order of the
    // arguments the order of age. `more` comes last and can override any field.
    return { id: name.toLowerCase(), name, updated_at: `2026-07-${day + 10}T08:00:00+07:00`, ...more }
  })
/**
 * The id comes from the name, so units of the same name in two charts count as the same unit. The
 * test of the coming year depends on that.
 */
const unit = (nama: string, members: StrukturMember[] = [], more: Partial<StrukturOrganisasi> = {}) => {
  return { id: nama.toLowerCase(), nama, members, ...more }
}
const lead = { is_leader: true }

/** `title: name (what hangs on it)` */
const read = (node: StrukturNode | null): string => {
  if (!node) return 'nothing'
  // An empty label or subtitle is dropped together with its colon.
  const own = [node.label, node.subLabel].filter(Boolean).join(': ')
  return node.children.length ? `${own} (${node.children.map(read).join(', ')})` : own
}

test.each([
  ['NIP: 198503122010011004 •', ''],
  ['NIP.198503122010011004 • Guru Madya', '• Guru Madya'],
  ['Guru Madya • nip 1985 •', 'Guru Madya •'],
  [null, ''],
])('of the line "%s" remains "%s"', (details, rest) => expect(cleanMemberDetails(details)).toBe(rest))

test('today’s holders go on into a year that has named no leader yet, but not with their class', () => {
  const helper: [string, Partial<StrukturMember>] = ['Hana', { assignment_flag: 'STAF_1' }]
  const chart = (...holders: Parameters<typeof people>[]): StrukturTree => ({
    KURIKULUM: ['Kurikulum', 'Sarpras', 'Hubin'].map((nama, place) => unit(nama, people(...(holders[place] ?? [])))),
    WALIKELAS: [unit('X TKJ 1', people(...(holders[3] ?? [])), { kelas_id: 'x-tkj-1' })],
  })
  // Four units in the order Kurikulum, Sarpras, Hubin and the class; a place left out below means
  // a unit without members.
  const today = chart([['Siti', lead], helper], [['Sarah', lead]], [['Budi', lead], helper], ['Wali'])
  const coming = withThoseGoingOn(chart([], ['Baru'], [['Bayu', helper[1]]]), today)
  const names = Object.values(coming).map((units) => units.map(({ members }) => members.map(({ name }) => name).join()))
  // Kurikulum has nobody yet and takes over both of today's people. Sarpras has named Baru, who
  // has no slot and so counts as leader, and takes nobody. Hubin has named Bayu for a slot alone,
  // so just the leader Budi joins him. The class stays empty.
  expect(names).toEqual([['Siti,Hana', 'Baru', 'Budi,Bayu'], ['']])
  // A year without any chart starts from today's units, emptied and then filled again.
  expect(withThoseGoingOn({}, today).KURIKULUM?.map(({ members }) => members.length)).toEqual([2, 1, 2])
})

describe('a division', () => {
  const hubin = (...members: Parameters<typeof people>) =>
    buildManagementTree(['HUBIN'], { HUBIN: [unit('Waka Bidang Hubin', people(...members))] })?.children[0] ?? null

  test('people without a slot fill the vacant ones, and who is left over follows as staff', () => {
    // C is taken by his own slot. A, B and D fill the other three in slot order, which leaves E
    // and F.
    expect(read(hubin('A', ['Waka', lead], 'B', ['C', { assignment_flag: 'PKL' }], 'D', 'E', 'F'))).toBe(
      'BIDANG Hubin (Waka Bidang Hubin: Waka, Staf Kemitraan DUDI: A, Staf Penempatan PKL: C, Staf BKK: B, ' +
        'Staf TEFA: D, STAF Bidang Hubin: E, STAF Bidang Hubin: F)',
    )
  })

  test('of two people in one slot the later one keeps its title, but does not claim it', () => {
    const pkl = { assignment_flag: 'PKL' }
    // A was named first and gets the slot. B's title still comes from his flag, but his node
    // carries null instead of it.
    const posts = hubin(['Waka', lead], ['A', pkl], ['B', pkl])!.children
    const both = posts.filter(({ label }) => label === 'Staf Penempatan PKL')
    expect(both.map(({ subLabel, data }) => [subLabel, data.assignmentFlag])).toEqual([
      ['A', 'PKL'],
      ['B', null],
    ])
  })

  test('nobody moves up from his slot when the leader has gone', () => {
    const posts = hubin(['A', { assignment_flag: 'TEFA' }])!.children
    // The leader's post and the first three staff slots are vacant, four in all, and A stays in
    // TEFA, the last one.
    expect(posts.map(({ subLabel }) => subLabel)).toEqual([...Array(4).fill('Belum Diisi'), 'A'])
  })

  test('readers see of the vacant posts only the leader', () => {
    const tree = { SARPRAS: [unit('SARANA & STAF')] }
    expect(read(buildManagementTree(['SARPRAS'], tree, { hideEmptySubSlots: true }))).toBe(
      'PIMPINAN & MANAJEMEN (BIDANG SARANA (Waka Bidang Sarpras: Belum Diisi))',
    )
    // Without the option the leader and all three staff slots of SARPRAS are there.
    expect(buildManagementTree(['SARPRAS'], tree)!.children[0]!.children).toHaveLength(4)
  })

  test('without slots and leader, whoever came first leads', () => {
    const tree = { HUMAS: [unit('WAKIL KEPALA SEKOLAH BIDANG HUMAS & STAFF', people('A', 'B'))] }
    // HUMAS has no slots, so this goes through `plainPosts`, with the field "HUMAS" cut out of the
    // long name.
    expect(read(buildManagementTree(['HUMAS'], tree)!.children[0]!)).toBe('BIDANG HUMAS (WAKA HUMAS: A, STAF HUMAS: B)')
  })
})

const kelas = (kelas_name: string, tingkat: number | string | null, ...names: string[]) =>
  unit(`Wali ${kelas_name}`, people(...names), { kelas_name, tingkat })

test.each<[string, string[], StrukturTree, string]>([
  [
    'homeroom teachers by grade, the latest first, classes outside the school left out',
    ['WALIKELAS'],
    { WALIKELAS: [kelas('XI A', '11'), kelas('X A', 10, 'Old', 'New'), kelas('?', null), kelas('IX A', 9)] },
    'WALIKELAS (TINGKAT 10 (X A: New (Old)), TINGKAT 11 (XI A: Belum diisi))',
  ],
  [
    'a coordinator before older colleagues, with the name of the major once',
    ['KAPROG'],
    { KAPROG: [unit('Kaprog PPLG', people('A', 'B', ['C', lead]), { unit_id: 'pplg' })] },
    'KAPROG (Kaprog PPLG: C (A, B))',
  ],
  [
    'posts of their own, without the word that all have',
    ['KETUA_KOPERASI', 'PENGAWAS_KOPERASI'],
    { KETUA_KOPERASI: [unit('Ketua Koperasi', people('A'))], PENGAWAS_KOPERASI: [unit('Pengawas Koperasi')] },
    'STRUKTUR ORGANISASI KOPERASI (Ketua: A, Pengawas: Belum diisi)',
  ],
  ['nothing where there are no posts', ['GERBANG'], { GERBANG: [] }, 'nothing'],
])('shows %s', (_, codes, tree, shown) => {
  // With the grades 10 to 12 the class of grade 9 drops out, and so does the one without a grade.
  // The text '11' is read as a number.
  expect(read(buildStrukturTree(codes, tree, { pplg: 'PPLG' }, [10, 11, 12]))).toBe(shown)
})

test('the office hangs on its coordinator, also after he was replaced', () => {
  const TU_KEPALA = [unit('Kepala TU', people('Clerk', ['Head', lead]))]
  // Head leads although Clerk is older, because he is marked as leader. With a single section
  // there is no group around it, and the section itself hangs on the coordinator.
  expect(read(buildTataUsahaTree({ TU_KEPALA, TU_KEUANGAN: [unit('TU Keuangan', people('A', 'B'))] }))).toBe(
    'Koordinator TU: Head (TU Keuangan: A (TU Keuangan: B))',
  )
})

test('the cadet corps is shown before it has any post, which nobody can be assigned to', () => {
  const tree = buildKetarunaanTree({})!
  expect(read(tree)).toBe('Waka Kesiswaan: Belum diisi (Ketua Pembina Taruna: Belum diisi)')
  // Without a unit the node has no id that an assignment could refer to.
  expect(tree.children[0]!.data.realStrukturId).toBeUndefined()
})

/**
 * One unit per code, named after it and without members. KESISWAAN is left out on purpose of the
 * lists expected below: a code without a unit does not show up among the deputies.
 */
const whole: StrukturTree = Object.fromEntries(
  ['KEPALA_SEKOLAH', 'KURIKULUM', 'HUBIN', 'SARPRAS', 'TU_KEPALA', 'BKK', 'TU_PERSURATAN', 'PETUGAS_ABSENSI'].map(
    (code) => [code, [unit(code, [], { tingkat: 10, kelas_name: 'X A' })]],
  ),
)
const input = (jenjang: string, tree = whole) => ({ tree, jenjang, majors: {}, grades: [], isReadOnly: false })

// The lower-case "smk" also checks that the level is read in any case.
test.each([
  ['SD', 9, [], ['TU_KEPALA']],
  ['SMP', 10, ['KURIKULUM'], ['SARPRAS', 'TU_KEPALA']],
  ['smk', 13, ['KURIKULUM', 'HUBIN'], ['SARPRAS', 'TU_KEPALA', 'BKK']],
])('a school of level %s has %i groups of posts and its own leaders', (jenjang, groups, beside, daily) => {
  expect(tabsAt(jenjang)).toHaveLength(groups)
  const { upper, lower } = chartOfTab('PIMPINAN', ['KEPALA_SEKOLAH'], input(jenjang))
  // Undefined for a missing node, so the empty list expected for SD means a principal with nobody
  // beside him.
  const codes = (node?: StrukturNode | null) => node?.children.map(({ data }) => data.roleCode)
  expect([codes(upper), codes(lower)]).toEqual([beside, daily])
})

test('a post that is in none of the known groups can be filled, too', () => {
  const tree = { ...whole, KOORDINATOR_DHUHA: [unit('Koordinator Dhuha')] }
  expect(read(chartOfTab('LAINNYA', [], input('SMK', tree)).upper)).toBe('Koordinator Dhuha: Belum diisi')
})

test('the whole chart shows every post once, and the leaders only under a principal', () => {
  // Copies everything except the principal and leaves `whole` as it is for other tests.
  const { KEPALA_SEKOLAH: _, ...headless } = whole
  expect(fullChart(input('SMK')).map(({ id }) => id)).toEqual(['G1', 'G3', 'G4'])
  const sections = fullChart(input('SMK', headless))
  // Without a principal the section G1 is gone, while the other two remain.
  expect(sections.map(({ id }) => id)).toEqual(['G3', 'G4'])
  expect(read(sections[1]!.upper)).toBe('TU_PERSURATAN: Belum diisi')
})
