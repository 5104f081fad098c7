/*
 * Finds the three people who sign internship or competency exam papers, each with a name, NIP and
 * title. The head of programme and the deputy are looked for in the organisation chart first and
 * then among the positions; the principal comes from the chart and the school profile. Where
 * nobody is found, a vacancy with the office's title takes the place, so callers get a full set in
 * any case. The functions keep no state and read nothing themselves: sources that are not there
 * yet count as empty.
 */
import type { OrganizationalAssign, StrukturTree, StrukturUnit } from '@/academic/organisation/rules'
import { ownNip } from '@/core/format'
import { findPrincipal } from '@/print/signers/principal'
import { nipIn, pickUnitHolder, unitSigner } from '@/print/signers/rules'

import { withoutStaff, type PklSigner } from './rules'

type Text = string | null | undefined
type Named = { nama?: Text; nama_guru?: Text; nip?: Text } | null
type Assignment = OrganizationalAssign & { user?: Named; guru?: Named }
type Unit = StrukturTree[string][number] & { unit_name?: Text }
type Person = { nama: string; nip: string }

type SignerSources = {
  tree?: StrukturTree
  positions?: StrukturUnit[]
  profile?: { kepala_sekolah?: Text; nip_kepala?: Text } | null
  /** The profile names the principal of today: in another year whom its chart names comes first. */
  isOtherYear?: boolean
}

const KAPROG = 'Ketua Program Keahlian'
const HUBIN = 'Wakil Kepala Sekolah Bidang Hubinmas'
const KEPSEK = 'Kepala Sekolah'

/**
 * A deputy's post: the chart codes in order of preference, a pattern for position names, the title
 * to fall back on, and the wording for an empty post if it differs from that title.
 */
type Deputy = { codes: string[]; named: RegExp; title: string; vacant?: string }
const forIndustry: Deputy = {
  codes: ['HUBIN', 'WAKA_HUBIN', 'HUMAS', 'WAKA_HUMAS'],
  named: /HUBIN|HUBUNGAN INDUSTRI|HUMAS/i,
  title: HUBIN,
}
const forFacilities: Deputy = {
  codes: ['SARPRAS', 'WAKA_SARPRAS'],
  named: /SARPRAS/i,
  title: 'Wakasek Bidang Sarpras',
  vacant: 'Wakasek Bidang Sarana & Prasarana',
}

/**
 * A dash stands for a NIP that is not known; personOf in the rules turns it into an empty text.
 */
const extractNipFromDetails = (details: Text) => nipIn(details) || '-'

/** Some charts name the unit ("Hubungan Industri") and not the post: nobody signs as a unit. */
const postIn = (title?: Text) =>
  /^(waka|wakil|kepala|ketua|koordinator|manajer|direktur)\b/i.test(title?.trim() ?? '') ? withoutStaff(title!) : ''

/**
 * An empty first name matches nothing, so a unit without a name is not taken for a department that
 * was not given.
 */
const isSame = (a: Text, b: Text) => !!a && a.toLowerCase() === b?.toLowerCase()
/**
 * Units without members are dropped here, so an empty one does not stand in the way of a filled
 * one after it.
 */
const unitsOf = (tree: StrukturTree, code: string): Unit[] =>
  Array.isArray(tree[code]) ? tree[code].filter(({ members }) => members?.length) : []
const signer = (person: Person, jabatan: string): PklSigner => ({ ...person, jabatan, isAssigned: true })
const vacancy = (jabatan: string, nama = jabatan): PklSigner => ({ nama, nip: '-', jabatan, isAssigned: false })

function memberOf(unit?: Unit): Person | undefined {
  const member = unitSigner(unit ? [unit] : [])
  return member && { nama: member.name, nip: extractNipFromDetails(member.details) }
}

/**
 * The teacher's record goes before the account, and the account before the name typed into the
 * assignment. Without any name there is no holder, even if a NIP is known.
 */
function assigned(assignment?: Assignment): Person | undefined {
  const { User, user, guru, name, details } = assignment ?? {}
  const teacher = User?.Guru ?? guru
  const nama = teacher?.nama_guru || User?.nama || user?.nama || name
  return nama ? { nama, nip: ownNip(teacher?.nip) || extractNipFromDetails(details) } : undefined
}

function headOfProgramme({ tree = {}, positions = [] }: SignerSources, unitId?: Text, department?: Text) {
  const titleOf = (name: Text) => `${KAPROG} ${name ?? ''}`.trim()
  // Either the id or the name is enough, as callers may know just one of them.
  const isMeant = (one: { unit_id?: Text; unit_name?: Text }) =>
    (!!unitId && one.unit_id === unitId) || isSame(one.unit_name, department)
  // In the chart the department may also be given by its code: "tkj" finds the unit with unit_kode
  // TKJ.
  const unit = unitsOf(tree, 'KAPROG').find((one) => isMeant(one) || isSame(one.unit_kode, department))
  const member = memberOf(unit)
  if (member) return signer(member, titleOf(unit?.unit_name || department))
  // Each department may have a KAPROG position of its own, so the assignments of all are pooled
  // before the right one is picked. One that does not say whether it is active counts as active.
  const own = positions
    .flatMap(({ kode, organizationalAssigns }) => (isSame(kode, 'KAPROG') ? organizationalAssigns : []))
    .filter((one) => one.is_active !== false && isMeant(one))
  const holder = assigned(pickUnitHolder(own))
  // For TKJ the empty post reads "Ketua Program Keahlian TKJ" as the name and "Ketua Program
  // Keahlian" as the title.
  return holder ? signer(holder, titleOf(department)) : vacancy(KAPROG, titleOf(department))
}

function deputyHead({ tree = {}, positions = [] }: SignerSources, { codes, named, title, vacant }: Deputy) {
  // The order of the codes decides: a filled HUBIN unit goes before HUMAS. Only the first unit is
  // asked; if it yields no signer, the positions are next.
  const [unit] = codes.flatMap((code) => unitsOf(tree, code))
  const member = memberOf(unit)
  // "Waka Hubin & Staf" becomes "Waka Hubin", while "Hubungan Industri & Masyarakat" names no post
  // and gives way to the standard title.
  if (member) return signer(member, postIn(unit?.nama) || title)
  // Here the order of the positions decides, whether code or name matches.
  const position = positions.find(({ kode, nama }) => codes.includes(kode.toUpperCase()) || named.test(nama))
  const holder = assigned(pickUnitHolder(position?.organizationalAssigns))
  return holder ? signer(holder, postIn(position?.nama) || title) : vacancy(title, vacant)
}

function headOfSchool({ tree = {}, profile, isOtherYear }: SignerSources) {
  // Passing on just this code, without its empty units, keeps other posts out of the search for
  // the principal.
  const chart = { KEPALA_SEKOLAH: unitsOf(tree, 'KEPALA_SEKOLAH') }
  const { name, nip } = findPrincipal({ tree: chart, sekolah: profile, isOtherYear })
  return name ? signer({ nama: name, nip: nip || '-' }, KEPSEK) : vacancy(KEPSEK)
}

export const resolvePklSigners = (sources: SignerSources, unitId?: Text, department?: Text) => ({
  kaprog: headOfProgramme(sources, unitId, department),
  wakasekHubin: deputyHead(sources, forIndustry),
  kepsek: headOfSchool(sources),
})

export const resolveUkkSigners = (sources: SignerSources, unitId?: Text, department?: Text) => ({
  kaprog: headOfProgramme(sources, unitId, department),
  wakasekSarpras: deputyHead(sources, forFacilities),
  kepsek: headOfSchool(sources),
})
