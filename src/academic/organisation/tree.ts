/*
 * Builds chart nodes from units and their members, without fetching anything or changing its
 * input. Each exported builder covers one kind of chart: divisions with slots, other posts by
 * code, the administration office and the cadet corps. They share the same path: a leader or first
 * holder is chosen from the sorted members, `post` turns him or a vacancy into a node, and the
 * remaining people become children or siblings. `unitData` and `memberData` supply what a node
 * needs to refer back to its unit and holder. A builder with nothing to show returns null.
 */
import { getPositionSlots, getSlotLabel } from './positions'
import {
  nipIn,
  type NodeData,
  type StrukturMember,
  type StrukturNode,
  type StrukturOrganisasi,
  type StrukturTree,
} from './rules'

// Turns the school's posts into what the chart shows: who holds which post, which are vacant, and what hangs on what.

/** Short names of the majors, by id. */
export type MajorNames = Record<string, string>
type Tree = StrukturTree | null | undefined
type Unit = StrukturOrganisasi

/**
 * Posts that exist per class and are therefore arranged under grades.
 */
const forClasses = ['WALIKELAS', 'PETUGAS_KELAS', 'PETUGAS_ABSENSI']
/**
 * Once somebody holds one of these, `takesMore` stays false.
 */
const forOne = ['KEPALA_SEKOLAH', 'WALIKELAS']
/**
 * Their units hang below each other under a common heading, with one person at the top of each.
 */
const coordinators = ['KAPROG', 'KABENG', 'TOOLMAN', 'BPBK', 'BKK', 'GERBANG', 'PEMBINA_ESKUL']
/**
 * For these codes further colleagues appear as posts with this title. For the other coordinators
 * they appear under their own name.
 */
const staffTitles: Record<string, string> = {
  BPBK: 'STAF BP/BK',
  GERBANG: 'PETUGAS GERBANG',
  PEMBINA_ESKUL: 'STAF PEMBINA',
}
const officeCodes = ['TU_PERSURATAN', 'TU_KEUANGAN', 'TU_KEPEGAWAIAN', 'TU_SARPRAS']

/** Units are named in many ways: "Waka Bidang Kurikulum" would make "BIDANG Bidang Kurikulum". */
const normalizeTitle = (title: string) =>
  title
    .replace(/\s+/g, ' ')
    .trim()
    .replace(/\b(\S.*?) \1(?!\S)/gi, '$1')

/** What a member's line says besides the NIP. */
export const cleanMemberDetails = (details?: string | null) =>
  (details ?? '')
    .replace(/NIP[:.]?\s?\d+/gi, '')
    .replace(/•\s*$/, '')
    .trim()

/**
 * A date that cannot be parsed makes the difference NaN; `|| 0` then treats the two as equal, so
 * the comparator still returns a usable number.
 */
const byAge = (a: StrukturMember, b: StrukturMember) => Date.parse(a.updated_at) - Date.parse(b.updated_at) || 0
/**
 * Sorts a copy, since `sort` works in place and the members belong to the caller.
 */
const oldestFirst = (members: StrukturMember[]) => [...members].sort(byAge)
const newestFirst = (members: StrukturMember[]) => [...members].sort((a, b) => byAge(b, a))
const leadersFirst = (members: StrukturMember[]) =>
  [...members].sort((a, b) => Number(!!b.is_leader) - Number(!!a.is_leader) || byAge(a, b))

/** Whoever leads the unit. One of its slots' people does not move up because the leader has gone. */
function leaderOf(code: string, members: StrukturMember[]) {
  // Three attempts in order of strength: somebody marked as leader, the holder of the leader's
  // slot, and somebody without a known slot. Within each attempt the marked and then the older
  // come first. If everybody sits in a staff slot, the result is undefined and the post shows as
  // vacant.
  const sorted = leadersFirst(members)
  // Undefined for a code without slots. There the third attempt matches anybody, so the first by
  // age leads.
  const head = getPositionSlots(code).find(({ isLeader }) => isLeader)
  return (
    sorted.find(({ is_leader }) => is_leader) ??
    sorted.find(({ assignment_flag: flag }) => !!flag && flag === head?.flag) ??
    sorted.find(({ assignment_flag: flag }) => !getSlotLabel(code, flag))
  )
}

/**
 * `more` replaces the defaults. The label is normalised here, so callers may join parts that
 * repeat: "Kaprog PPLG PPLG" becomes "Kaprog PPLG". `named` sets its label afterwards, which keeps
 * a person's name out of this.
 */
const node = (
  type: StrukturNode['type'],
  id: string,
  label: string,
  more: Partial<Omit<StrukturNode, 'id' | 'label' | 'type'>> = {},
): StrukturNode => ({ id, label: normalizeTitle(label), subLabel: '', type, data: {}, children: [], ...more })

/**
 * What the unit contributes to a node, whether or not somebody holds the post.
 */
const unitData = (roleCode: string, unit: Unit): NodeData => ({
  roleCode,
  realStrukturId: unit.id,
  mayAssign: unit.may_assign,
  unit_id: unit.unit_id,
  kelas_id: unit.kelas_id,
  jenis_kegiatan_id: unit.jenis_kegiatan_id,
  tingkat: unit.tingkat,
})

/**
 * The person's flag is stored twice: `memberFlag` keeps his own assignment, while `divisionPosts`
 * may replace `assignmentFlag` with the flag of the slot where he is shown.
 */
const memberData = (member: StrukturMember): NodeData => ({
  realMemberId: member.id,
  memberName: member.name,
  memberLeads: member.is_leader,
  memberFlag: member.assignment_flag,
  assignmentFlag: member.assignment_flag,
  customTitle: member.custom_title,
  details: cleanMemberDetails(member.details),
  nip: nipIn(member.details),
})

/**
 * Input for `post`. `vacant` is the text shown in place of a name. The holder's data is laid over
 * `data`, so fields that both have, such as `customTitle`, keep the value given here for a vacancy
 * alone.
 */
type Post = { id: string; label: string; data: NodeData; vacant?: string; children?: StrukturNode[] }

/** A post with its holder, or a vacant one. */
const post = (member: StrukturMember | undefined, { id, label, data, vacant = 'Belum diisi', children = [] }: Post) =>
  node('STRUCT', id, label, {
    subLabel: member?.name ?? vacant,
    data: { ...data, ...(member ? memberData(member) : { isUnassigned: true }) },
    children,
  })

const group = (id: string, label: string, children: StrukturNode[], data: NodeData = {}) =>
  node('GROUP', id, label, { children, data })

/**
 * `hideEmptySubSlots` leaves out vacant staff slots but not a vacant leader. `horizontalSubSlots`
 * hangs the staff on the leader instead of listing them after him.
 */
type ManagementOptions = { hideEmptySubSlots?: boolean; horizontalSubSlots?: boolean }

/** Divisions with their leader and the posts that each is made of. */
export function buildManagementTree(codes: readonly string[], tree: Tree, options: ManagementOptions = {}) {
  // A code may have several units, and each becomes a division of its own. Codes without units add
  // nothing.
  const divisions = codes.flatMap((code) => (tree?.[code] ?? []).map((unit) => division(code, unit, options)))
  return divisions.length ? group('management-root', 'PIMPINAN & MANAJEMEN', divisions) : null
}

/** One division by itself. */
export function buildDivisionTree(code: string, tree: Tree) {
  const all = buildManagementTree([code], tree, { horizontalSubSlots: true })
  // The common root is dropped when it would hold a single division. With several it stays, and
  // without any the result is null.
  return all?.children.length === 1 ? all.children[0]! : all
}

function division(code: string, unit: Unit, options: ManagementOptions) {
  // Leaves the field of work: "WAKIL KEPALA SEKOLAH BIDANG HUMAS & STAFF" becomes "HUMAS", but
  // "Waka Bidang Hubin" keeps its "Bidang", which `normalizeTitle` later merges with the prefix.
  const field = unit.nama
    .replace(/WAKIL KEPALA SEKOLAH( BIDANG)?|\bWAKA\b|& STAFF?/gi, '')
    .replace(/\s+/g, ' ')
    .trim()
  const posts = getPositionSlots(code).length ? divisionPosts : plainPosts
  return node('CATEGORY', `mgmt-group-${code}-${unit.id}`, code === 'TU_KEPALA' ? 'BIDANG TU' : `BIDANG ${field}`, {
    data: { roleCode: code, realStrukturId: unit.id, unit_id: unit.unit_id, forceVertical: true },
    children: posts(code, unit, field, options),
  })
}

function divisionPosts(code: string, unit: Unit, field: string, options: ManagementOptions) {
  const slots = getPositionSlots(code)
  const head = slots.find(({ isLeader }) => isLeader)
  const leader = leaderOf(code, unit.members)
  // Everybody but the leader. The slots below take people out of this list, and whoever is left at
  // the end becomes extra staff.
  const waiting = leadersFirst(unit.members).filter((member) => member !== leader)
  // Removes the person it returns, so nobody can appear in two slots.
  const take = (wanted: (member: StrukturMember) => boolean) => {
    const place = waiting.findIndex(wanted)
    // Without this check a search that found nobody would call `splice(-1, 1)` and remove the last
    // person.
    return place < 0 ? undefined : waiting.splice(place, 1)[0]
  }
  const data = unitData(code, unit)
  const titleOf = ({ custom_title, assignment_flag }: StrukturMember) =>
    custom_title || getSlotLabel(code, assignment_flag)

  // Whoever was assigned without a slot fills the next one that is vacant.
  const staff = slots
    .filter((slot) => slot !== head)
    .flatMap(({ flag, label }) => {
      // The slot's own holder comes first. Failing him, somebody without a flag moves in; a person
      // with a flag for another slot is never moved.
      const member = take(({ assignment_flag }) => assignment_flag === flag) ?? take((one) => !one.assignment_flag)
      if (!member && options.hideEmptySubSlots) return []
      const slot = post(member, {
        id: member ? `slot-${code}-${unit.id}-${flag}-${member.id}` : `slot-empty-${code}-${unit.id}-${flag}`,
        label: member?.custom_title || label,
        data: { ...data, isLeader: false, isSlot: true, customTitle: label },
        vacant: 'Belum Diisi',
      })
      // `post` has just written the person's own flag, which is empty for somebody filling a gap.
      // The slot's flag goes back over it, so the node stands for the slot.
      return { ...slot, data: { ...slot.data, assignmentFlag: flag } }
    })
  // Left over are second holders of a slot, people without a flag for whom no slot was vacant, and
  // people whose flag the division does not know.
  const others = waiting.map((member) => {
    const label = titleOf(member)
    const extra = post(member, {
      id: `staff-extra-${code}-${unit.id}-${member.id}`,
      label: label || `STAF ${field}`,
      data: { ...data, isLeader: false },
    })
    // Whoever follows him must not push out the slot's own holder.
    return { ...extra, data: { ...extra.data, assignmentFlag: null, customTitle: label } }
  })

  const title = head?.label ?? (code === 'TU_KEPALA' ? 'Koordinator TU' : `WAKA ${field}`)
  // The leader's own title wins, then the label of his slot, then the division's usual title.
  const top = post(leader, {
    id: leader ? `boss-${code}-${unit.id}-${leader.id}` : `slot-empty-leader-${code}-${unit.id}`,
    label: (leader && titleOf(leader)) || title,
    data: {
      ...data,
      isLeader: true,
      isHead: true,
      isSlot: true,
      takesMore: !!leader,
      customTitle: title,
      forceVertical: !options.horizontalSubSlots,
    },
    vacant: 'Belum Diisi',
  })
  // Has to follow `post`, which may have set an empty flag. A vacant post or a leader without a
  // flag gets that of the leader's slot; a flag he already has stays.
  top.data.assignmentFlag ||= head?.flag
  // As siblings the leader comes first and the staff follow in slot order, then the extra people.
  if (!options.horizontalSubSlots) return [top, ...staff, ...others]
  return [{ ...top, children: [...staff, ...others] }]
}

function plainPosts(code: string, unit: Unit, field: string, { hideEmptySubSlots }: ManagementOptions) {
  const isOffice = code === 'TU_KEPALA'
  const data = unitData(code, unit)
  const members = leadersFirst(unit.members)
  if (!members.length) {
    if (!hideEmptySubSlots) return []
    const id = `slot-empty-leader-${code}-${unit.id}`
    const label = isOffice ? 'Koordinator TU' : `Koordinator ${field}`
    const vacancy = { ...data, isLeader: true, isHead: true, isSlot: true }
    return [post(undefined, { id, label, data: vacancy, vacant: 'Belum Ditugaskan' })]
  }
  return members.map((member, place) => {
    // If nobody is marked, the first in line leads, which is the oldest. If several are marked,
    // all of them are shown as leaders.
    const isLeader = !!member.is_leader || (place === 0 && !members.some(({ is_leader }) => is_leader))
    const usual = isOffice ? ['Koordinator TU', 'Staf TU'] : [`WAKA ${field}`, `STAF ${field}`]
    return post(member, {
      id: `${isLeader ? 'boss' : 'staff'}-${code}-${unit.id}-${member.id}`,
      label: member.custom_title || usual[isLeader ? 0 : 1]!,
      data: { ...data, isLeader, isHead: isLeader, takesMore: isLeader },
    })
  })
}

/** Any other posts. A school without a list of grades shows those of its classes. */
export function buildStrukturTree(
  codes: readonly string[],
  tree: Tree,
  majors: MajorNames = {},
  grades: number[] = [],
): StrukturNode | null {
  // Three arrangements: class posts under grades, coordinators under a heading, and other codes as
  // one post per unit without a heading.
  const nodes = codes.flatMap((code): StrukturNode[] => {
    const units = tree?.[code]
    if (!units?.length) return []
    // Replaces the first underscore, which is enough for the codes that get a heading:
    // PETUGAS_KELAS becomes "PETUGAS KELAS".
    const heading = code.replace('_', ' ')
    if (forClasses.includes(code)) {
      const levels = gradesOf(units, grades).map(classesOfGrade(code, units))
      // If no class has an accepted grade, the heading is left out too.
      return levels.length ? [group(`group-header-${code}`, heading, levels)] : []
    }
    if (coordinators.includes(code)) {
      const posts = units.map((unit) => coordinated(code, unit, majors))
      return [group(`role-header-${code}`, heading, posts, { forceVertical: true })]
    }
    return units.map((unit) => single(code, unit))
  })
  // A lone node is returned without a root around it, so callers must be ready for a post as well
  // as a group.
  if (nodes.length < 2) return nodes[0] ?? null
  // Goes by the codes asked for, not by those that turned out to have units.
  const title = codes.some((code) => code.startsWith('TU_'))
    ? 'LINGKUNGAN TATA USAHA'
    : codes.some((code) => code.includes('KOPERASI'))
      ? 'STRUKTUR ORGANISASI KOPERASI'
      : 'STRUKTUR ORGANISASI'
  return group(`root-group-${codes.join('-')}`, title, nodes)
}

/**
 * Needed before `Number`, which turns both null and an empty text into 0 and would create a grade
 * 0.
 */
const hasGrade = ({ tingkat }: Unit) => tingkat !== null && tingkat !== undefined && tingkat !== ''

function gradesOf(units: Unit[], grades: number[]) {
  const found = new Set(units.filter(hasGrade).map(({ tingkat }) => Number(tingkat)))
  // Grades that came as '11' and 11 are one by now. Sorting by difference puts 9 before 10, where
  // the default text order would not.
  return [...found].filter((grade) => !grades.length || grades.includes(grade)).sort((a, b) => a - b)
}

const classesOfGrade = (code: string, units: Unit[]) => (grade: number) =>
  node('CATEGORY', `level-${code}-${grade}`, `TINGKAT ${grade}`, {
    data: { roleCode: code, tingkat: grade, forceVertical: true },
    children: units
      .filter((unit) => hasGrade(unit) && Number(unit.tingkat) === grade)
      .map((unit) => {
        // Unlike other posts, a class shows the person named last as its holder and ignores a
        // leader mark. Earlier ones hang below.
        const [holder, ...others] = newestFirst(unit.members)
        const data = unitData(code, unit)
        return post(holder, {
          id: `node-${code}-${unit.id}-${unit.kelas_id || 'no-class'}`,
          label: unit.kelas_name || unit.nama,
          data: { ...data, isHead: true, takesMore: !!holder && !forOne.includes(code) },
          children: others.map((member) => named(code, unit, member)),
        })
      }),
  })

/** One more holder, under whoever was named first. */
const named = (code: string, unit: Unit, member: StrukturMember): StrukturNode => ({
  ...node('MEMBER', `member-${code}-${unit.id}-${member.id}`, ''),
  label: member.name,
  subLabel: cleanMemberDetails(member.details),
  data: { ...unitData(code, unit), ...memberData(member) },
})

function coordinated(code: string, unit: Unit, majors: MajorNames) {
  const isActivity = code === 'PEMBINA_ESKUL'
  // A major goes by its short name if `majors` knows it, otherwise by the unit's code. With
  // neither, the label is the unit's name alone.
  const about = isActivity ? unit.eskul_name : (unit.unit_id && majors[unit.unit_id]) || unit.unit_kode
  const bound = isActivity ? unit.jenis_kegiatan_id || 'no-eskul' : unit.unit_id || 'no-unit'
  const holder = leaderOf(code, unit.members)
  // `leaderOf` may find nobody, for instance if all BPBK members sit in staff slots. Then the post
  // is vacant and all of them are listed here.
  const others = oldestFirst(unit.members.filter((member) => member !== holder))
  const title = staffTitles[code]
  return post(holder, {
    id: `node-${code}-${unit.id}-${bound}`,
    label: `${unit.nama} ${about ?? ''}`,
    data: {
      ...unitData(code, unit),
      forceVertical: true,
      isCoordinator: true,
      isHead: true,
      takesMore: !!holder,
    },
    children: others.map((member) =>
      title
        ? post(member, {
            id: `staff-${code}-${unit.id}-${member.id}`,
            label: title,
            data: unitData(code, unit),
          })
        : named(code, unit, member),
    ),
  })
}

function single(code: string, unit: Unit) {
  // The chart's heading already says it, so "Ketua Koperasi" is shortened to "Ketua".
  const title = code.includes('KOPERASI') ? unit.nama.replace(/\s*KOPERASI/gi, '').trim() : unit.nama
  // A marked leader or else the oldest holds the post. Without members `holder` is undefined and
  // `post` shows a vacancy.
  const [holder, ...others] = leadersFirst(unit.members)
  const data = unitData(code, unit)
  return post(holder, {
    id: `node-${code}-${unit.id}`,
    label: title,
    data: {
      ...data,
      isHead: true,
      takesMore: !!holder && !forOne.includes(code),
      forceVertical: code.startsWith('TU_'),
    },
    children: others.map((member) =>
      node('MEMBER', `member-${code}-${unit.id}-${member.id}`, title, {
        subLabel: member.name,
        data: { ...data, ...memberData(member) },
      }),
    ),
  })
}

/** The administration office: its coordinator over the sections. */
export function buildTataUsahaTree(tree: Tree, majors: MajorNames = {}, grades: number[] = []) {
  const sections = buildStrukturTree(officeCodes, tree, majors, grades)
  const unit = tree?.TU_KEPALA?.[0]
  // Without a coordinator's unit the sections stand alone, which may be a group, a single post or
  // null.
  if (!unit) return sections
  // The coordinator takes the place of the root: a group hands over its children, while a single
  // section is hung on him as it is.
  return headOf(unit, {
    id: `node-TU_KEPALA-${unit.id}`,
    label: 'Koordinator TU',
    data: { roleCode: 'TU_KEPALA' },
    children: sections ? (sections.type === 'GROUP' ? sections.children : [sections]) : [],
  })
}

/** The cadet corps, under those it answers to. */
export function buildKetarunaanTree(tree: Tree): StrukturNode | null {
  // No tree at all gives nothing, but an empty one still gives the corps with vacant posts.
  if (!tree) return null
  // If a code has several units, the first one counts.
  const [corps, affairs, school] = [tree.KETUA_PEMBINA_TARUNA, tree.KESISWAAN, tree.KEPALA_SEKOLAH].map(
    (all) => all?.[0],
  )
  // Missing names turn into the words "null" or "undefined" here, neither of which contains OSIS.
  const osis = tree.PEMBINA_ESKUL?.find(({ eskul_name, nama }) => /OSIS/i.test(`${eskul_name} ${nama}`))

  const head = leaderOf('KETUA_PEMBINA_TARUNA', corps?.members ?? [])
  // Empty without a corps, so the `corps!` below is reached only when there is a unit.
  const staff = corps?.members.filter((member) => member !== head) ?? []
  const cadets = headOf(corps, {
    id: corps ? `node-KETUA_PEMBINA_TARUNA-${corps.id}` : 'virtual-taruna-ketua',
    label: 'Ketua Pembina Taruna',
    data: { roleCode: 'KETUA_PEMBINA_TARUNA', forceVertical: true, takesMore: !!corps?.members.length },
    children: oldestFirst(staff).map((member, place) =>
      node('MEMBER', `member-taruna-${member.id}`, `Staf Pembina ${place + 1}`, {
        subLabel: member.name,
        data: { ...unitData('KETUA_PEMBINA_TARUNA', corps!), ...memberData(member) },
      }),
    ),
  })
  // Built even when no such unit was found, but used below only if `osis` exists.
  const adviser = { id: `node-PEMBINA_OSIS-${osis?.id}`, label: 'Pembina OSIS', data: { roleCode: 'PEMBINA_ESKUL' } }
  const students = headOf(affairs, {
    id: affairs ? `node-KESISWAAN-${affairs.id}` : 'virtual-kesiswaan-root',
    label: 'Waka Kesiswaan',
    data: { roleCode: 'KESISWAAN' },
    children: osis ? [cadets, headOf(osis, adviser)] : [cadets],
  })
  // Without a principal's unit the deputy for student affairs becomes the root.
  if (!school) return students
  const top = { id: `node-KEPALA_SEKOLAH-${school.id}`, label: 'Kepala Sekolah', data: { roleCode: 'KEPALA_SEKOLAH' } }
  return headOf(school, { ...top, children: [students] })
}

/** Without a unit the post is shown all the same, but nobody can be assigned to it. */
const headOf = (unit: Unit | undefined, { data, ...rest }: Post) =>
  post(unit && leaderOf(data.roleCode!, unit.members), {
    ...rest,
    data: unit ? { ...unitData(data.roleCode!, unit), ...data, isHead: true } : data,
  })
