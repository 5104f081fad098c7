import {
  holderOf,
  nipIn,
  type OrganizationalAssign,
  type StrukturTree,
  type StrukturUnit,
} from '@/academic/organisation/rules'
import { ownNip } from '@/core/format'

export type PklSigner = {
  /** The office's title while nobody holds it. */
  nama: string
  nip: string
  jabatan: string
  isAssigned: boolean
}

export type PklSignerSet = Record<'kaprog' | 'wakasekHubin' | 'kepsek', PklSigner> & { isLoading: boolean }

type Text = string | null | undefined
type Named = { nama?: Text; nama_guru?: Text; nip?: Text } | null
type Assignment = OrganizationalAssign & { user?: Named; guru?: Named }
type Unit = StrukturTree[string][number] & { unit_name?: Text }
type Person = { nama: string; nip: string }

export type SignerSources = {
  tree?: StrukturTree
  positions?: StrukturUnit[]
  profile?: { kepala_sekolah?: Text; nip_kepala?: Text } | null
  /** The profile names the principal of today: in another year whom its chart names comes first. */
  isOtherYear?: boolean
}

const KAPROG = 'Ketua Program Keahlian'
const HUBIN = 'Wakil Kepala Sekolah Bidang Hubinmas'
const KEPSEK = 'Kepala Sekolah'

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

export const extractNipFromDetails = (details: Text) => nipIn(details) || '-'
/** Some charts name the unit ("Hubungan Industri") and not the post: nobody signs as a unit. */
const postIn = (title?: Text) =>
  /^(waka|wakil|kepala|ketua|koordinator|manajer|direktur)\b/i.test(title?.trim() ?? '') ? withoutStaff(title!) : ''

export const withoutStaff = (title: string) => title.replace(/\s*&\s*Staf/i, '').trim()

const isSame = (a: Text, b: Text) => !!a && a.toLowerCase() === b?.toLowerCase()
const unitsOf = (tree: StrukturTree, code: string): Unit[] => (Array.isArray(tree[code]) ? tree[code] : [])
const signer = (person: Person, jabatan: string): PklSigner => ({ ...person, jabatan, isAssigned: true })
const vacancy = (jabatan: string, nama = jabatan): PklSigner => ({ nama, nip: '-', jabatan, isAssigned: false })

/** Whoever leads a unit, where several people belong to it. */
function memberOf(unit?: Unit): Person | undefined {
  const named = unit?.members?.filter(({ name }) => name && name !== 'Unknown') ?? []
  const member = named.find(({ is_leader }) => is_leader) ?? named[0]
  return member && { nama: member.name, nip: extractNipFromDetails(member.details) }
}

function assigned(assignment?: Assignment): Person | undefined {
  const { User, user, guru, name, details } = assignment ?? {}
  const teacher = User?.Guru ?? guru
  const nama = teacher?.nama_guru || User?.nama || user?.nama || name
  return nama ? { nama, nip: ownNip(teacher?.nip) || extractNipFromDetails(details) } : undefined
}

function headOfProgramme({ tree = {}, positions = [] }: SignerSources, unitId?: Text, department?: Text) {
  const titleOf = (name: Text) => `${KAPROG} ${name ?? ''}`.trim()
  const isMeant = (one: { unit_id?: Text; unit_name?: Text }) =>
    (!!unitId && one.unit_id === unitId) || isSame(one.unit_name, department)
  const unit = unitsOf(tree, 'KAPROG').find((one) => isMeant(one) || isSame(one.unit_kode, department))
  const member = memberOf(unit)
  if (member) return signer(member, titleOf(unit?.unit_name || department))
  const position = positions.find(({ kode }) => isSame(kode, 'KAPROG'))
  const own = position?.organizationalAssigns.filter((one) => one.is_active !== false && isMeant(one)) ?? []
  const holder = assigned(holderOf({ organizationalAssigns: own }))
  return holder ? signer(holder, titleOf(department)) : vacancy(KAPROG, titleOf(department))
}

function deputyHead({ tree = {}, positions = [] }: SignerSources, { codes, named, title, vacant }: Deputy) {
  const unit = codes.flatMap((code) => unitsOf(tree, code)).find(({ members }) => members?.length)
  const member = memberOf(unit)
  if (member) return signer(member, postIn(unit?.nama) || title)
  const position = positions.find(({ kode, nama }) => codes.includes(kode.toUpperCase()) || named.test(nama))
  const holder = assigned(position && holderOf(position))
  return holder ? signer(holder, postIn(position?.nama) || title) : vacancy(title, vacant)
}

/** Whom the school's profile names, else the chart. Nobody signs with another person's NIP. */
function headOfSchool({ tree = {}, profile, isOtherYear }: SignerSources) {
  const named = profile?.kepala_sekolah ? { nama: profile.kepala_sekolah, nip: profile.nip_kepala || '-' } : undefined
  const unit = unitsOf(tree, 'KEPALA_SEKOLAH').find(({ members }) => members?.length)
  const member = memberOf(unit)
  const isOfYear = isOtherYear && !unit?.members.some(({ goes_on }) => goes_on)
  const isMember = isOfYear || (named?.nip === '-' && isSame(member?.nama, named.nama))
  const head = member && isMember ? member : (named ?? member)
  return head ? signer(head, KEPSEK) : vacancy(KEPSEK)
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

/** Name and NIP as a signature shows them: empty for what is not known. */
export const personOf = ({ nama, nip, isAssigned }: PklSigner) =>
  isAssigned ? { nama, nip: nip === '-' ? '' : nip } : { nama: '', nip: '' }
