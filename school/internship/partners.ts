/*
 * Keeps the register of partner companies together with the history of their agreements.
 * `resource` supplies the usual routes, and the hooks given to it do the rest: saving a partner
 * also files its agreement in the history, and removing one first makes sure that nothing else
 * names it. The agreement thus stands in two places, as the current terms on the partner and as
 * entries of `hubin/mou`. Entries made or deleted through the agreement routes leave the partner's
 * own terms untouched.
 */
import { computeMouStats, MITRA_CONTACT_FIELDS, mouFilterOf } from '../../src/internship/partners/rules.ts'
import { insiders, may, staff, where } from '../engine/access.ts'
import { action, found, Refusal, type Call, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { addDays, today } from '../engine/clock.ts'
import { isSameName, listOf, pointingTo, resource } from '../engine/resource.ts'
import type { Doc, Row } from '../engine/rows.ts'
import type { Records } from '../engine/store.ts'
import { nameOf, phoneOf } from '../seed/names.ts'
import { logActivity } from './activity.ts'
import { OBJECTIVES } from './assessed.ts'
import { link, within } from './checks.ts'
import { placementManagers, PLACEMENTS, placesTaken } from './interns.ts'

const PARTNERS = 'hubin/mitra'
const AGREEMENTS = 'hubin/mou'

const managers = ['hubin.partners.manage', placementManagers]
const agreementManagers = ['hubin.partners.manage', 'hubin.mou.manage']
/**
 * Supervising one placement is enough, at whichever partner; the partner being changed is not
 * looked at. Accounts without a `guru_id` stop before the lookup. What such a person may change is
 * limited by `reserved`, not here.
 */
const anySupervisor = where(staff, (_, { records, user }) => {
  return !!user.guru_id && records.find(PLACEMENTS, { pembimbing_id: user.guru_id }).length > 0
})

const agreement = {
  ...texts('mou_nomor', 'mou_status'),
  mou_tanggal_mulai: is.date,
  mou_tanggal_berakhir: is.date,
  mou_url: link,
}
/** All but the contact, which supervisors keep current. */
const profile = {
  ...texts('nama', 'bidang', 'alamat', 'kompetensi_keahlian'),
  ...agreement,
  logo_url: link,
  kuota_pkl: within(0, 9999, 'Kuota PKL'),
  latitude: within(-90, 90, 'Latitude'),
  longitude: within(-180, 180, 'Longitude'),
  radius: within(0, 100_000, 'Radius'),
}

const columns = {
  nama: 'Nama Mitra',
  logo_url: 'URL Logo Perusahaan',
  bidang: 'Bidang Industri',
  alamat: 'Alamat Perusahaan',
  kontak: 'Kontak Perusahaan',
  pic_nama: 'Nama PIC',
  pic_jabatan: 'Jabatan PIC',
  pic_telepon: 'No. HP PIC',
  pic_email: 'Email PIC',
  mou_nomor: 'Nomor MoU',
  mou_tanggal_mulai: 'Tanggal Mulai MoU',
  mou_tanggal_berakhir: 'Tanggal Berakhir MoU',
  mou_status: 'Status MoU',
  kuota_pkl: 'Kuota PKL',
  kompetensi_keahlian: 'Kompetensi Keahlian',
  latitude: 'Latitude',
  longitude: 'Longitude',
  radius: 'Radius Presensi (Meter)',
}

/**
 * Turns a cell of the sheet into the value its field stores. A date such as `2026-01-05` becomes
 * `2026-01-05T00:00:00.000Z`, and one in another shape is passed on as it is. `Expired` becomes
 * EXPIRED.
 */
function readCell(field: string, cell: string) {
  if (field.startsWith('mou_tanggal')) return /^[\d-]{10}$/.test(cell) ? `${cell}T00:00:00.000Z` : cell
  if (field === 'mou_status') {
    const status = cell.trim().toUpperCase()
    if (!['AKTIF', 'EXPIRED'].includes(status)) throw new Refusal(422, 'Status MoU harus AKTIF atau EXPIRED.')
    return status
  }
  if (!['kuota_pkl', 'latitude', 'longitude', 'radius'].includes(field)) return cell
  // A decimal comma is accepted: `-6,92` is read as -6.92.
  const number = Number(cell.replace(',', '.'))
  if (Number.isNaN(number)) throw new Refusal(422, `${columns[field as keyof typeof columns]} harus berupa angka.`)
  return number
}

/** What would lose its company. */
const uses = [
  ['hubin/penempatan.mitra_id', 'masih memiliki penempatan PKL'],
  ['rapor/ukk/hasil.mitra_industri_id', 'tercantum pada hasil UKK'],
  ['hubin/tefa.mitra_id', 'tercantum pada order teaching factory'],
] as const

/**
 * Looks at all the uses before it removes anything, and the first one found refuses the deletion.
 * Agreements and objectives don't hold a partner back; they go with it, as they mean nothing
 * without it.
 */
function removeBelongings(call: Call, { id: mitra_id, nama }: Row<typeof PARTNERS>) {
  for (const [relation, reason] of uses) {
    if (pointingTo(call.records, relation, mitra_id).length) {
      throw new Refusal(409, `${nama} tidak dapat dihapus karena ${reason}.`)
    }
  }
  for (const kind of [AGREEMENTS, OBJECTIVES] as const) {
    for (const { id } of call.records.find(kind, { mitra_id })) call.records.remove(kind, id)
  }
  logActivity(call, 'MITRA_DELETE', { mitra_nama: nama })
}

/**
 * Without a query both dates are undefined, which is how `derive` asks; with one, the places are
 * those taken in that period.
 */
const placesOf = (records: Records, id: string, { tanggal_mulai, tanggal_selesai }: Call['query'] = {}) => ({
  SiswaPkl: placesTaken(records, id, tanggal_mulai, tanggal_selesai),
})

/**
 * Null for each contact field. Spread after the row in `visible`, it covers the real values but
 * keeps the fields in the answer.
 */
const withoutContacts = Object.fromEntries(MITRA_CONTACT_FIELDS.map((field) => [field, null]))

const register = resource(PARTNERS, {
  search: ['nama', 'bidang'],
  filters: { mou: (mitra, wanted) => mouFilterOf(mitra) === wanted },
  derive: ({ id }, { records }) => ({ _count: placesOf(records, id) }),
  required: { nama: 'Nama mitra wajib diisi.' },
  sheet: {
    columns,
    key: ['nama'],
    apart: 'alamat',
    // A known name is put back in its stored spelling, so `BANK ARTHA  CIBIRU` does not rename the
    // partner. Only the name is taken from the match; which branch is meant is settled by `apart`,
    // the address.
    read: (row, records) => {
      // Many offices write names in capitals.
      const known = row.nama && records.find(PARTNERS).find(({ nama }) => isSameName(nama, row.nama))
      const cells = Object.entries({ ...row, ...(known && { nama: known.nama }) })
      return Object.fromEntries(cells.map(([field, cell]) => [field, readCell(field, cell)]))
    },
  },
  fields: { ...profile, ...texts(...MITRA_CONTACT_FIELDS) },
  reserved: Object.fromEntries(Object.keys(profile).map((field) => [field, managers])),
  read: insiders,
  // Pupils see where they could go. Whom to call there is between the firm and the school.
  visible: (row, viewer) => (may(staff, viewer) ? row : { ...row, ...withoutContacts }),
  write: 'hubin.partners',
  update: [...managers, anySupervisor],
  // Runs after creating and after changing; `before` is missing for a new partner, and both the
  // history and the log go by that.
  saved: (call, mitra, before) => {
    keepInHistory(call, mitra, before)
    logActivity(call, before ? 'MITRA_UPDATE' : 'MITRA_CREATE', { mitra_nama: mitra.nama })
  },
  removed: removeBelongings,
  actions: [
    {
      method: 'get',
      path: PARTNERS,
      who: insiders,
      run: (call) => {
        const { records, query } = call
        // The rows come with the count that `derive` gives them, which knows no period.
        const { data, pagination } = listOf(call, PARTNERS, records) as { data: Doc[]; pagination: object }
        // Who plans the next period asks for the places of its days.
        const list = query.tanggal_mulai
          ? data.map((mitra) => ({ ...mitra, _count: placesOf(records, mitra.id, query) }))
          : data
        // The stats are taken from all partners in the store, so a search or filter doesn't alter
        // them.
        return { data: { list, pagination, stats: computeMouStats(null, records.find(PARTNERS)) } }
      },
    },
    action({
      method: 'post',
      path: `${PARTNERS}/bulk-delete`,
      who: 'hubin.partners.manage',
      body: { ids: required(is.list(is.id)) },
      run: (call) => {
        const { records, body } = call
        // All ids are looked up before the first partner is removed. If a later one is still in
        // use, the Refusal ends the request and those removed before it stay, as the test on
        // deletion checks.
        for (const mitra of body.ids.map((id) => found(records.get(PARTNERS, id)))) {
          records.remove(PARTNERS, mitra.id)
          removeBelongings(call, mitra)
        }
        return { data: { count: body.ids.length } }
      },
    }),
  ],
})

type Partner = Row<typeof PARTNERS>
type Terms = Pick<Partner, 'mou_nomor' | 'mou_tanggal_mulai' | 'mou_tanggal_berakhir'>

/**
 * Cut to the day, so two notations of the time on one date still count as the same start.
 */
const firstDay = ({ mou_tanggal_mulai }: Terms) => mou_tanggal_mulai?.slice(0, 10)
/**
 * Without an end the text is empty, which sorts last in the history, where the latest end comes
 * first.
 */
const lastDay = ({ mou_tanggal_berakhir }: Terms) => mou_tanggal_berakhir ?? ''

/** With the same first day, another number or end is a correction. */
const isSameAgreement = (one: Terms, other: Terms) =>
  firstDay(one) ? firstDay(one) === firstDay(other) : one.mou_nomor === other.mou_nomor

/**
 * Both sides of the comparison in `keepInHistory` are built here, with the fields in one fixed
 * order; comparing them as JSON depends on that. A missing number becomes an empty text.
 */
const termsOf = ({ mou_nomor, mou_status, mou_tanggal_mulai, mou_tanggal_berakhir, mou_url }: Partner) => {
  return { mou_status, mou_tanggal_mulai, mou_tanggal_berakhir, mou_url, mou_nomor: mou_nomor ?? '' }
}

/** An agreement that is typed into the profile must outlive its renewal. */
function keepInHistory({ records }: Call, mitra: Partner, before?: Partner) {
  const terms = termsOf(mitra)
  // Without a number there is nothing to file. Unchanged terms are left alone too: otherwise
  // saving a new street would bring back an entry that had been deleted from the history.
  if (!terms.mou_nomor || (before && JSON.stringify(termsOf(before)) === JSON.stringify(terms))) return
  const entry = records.find(AGREEMENTS, { mitra_id: mitra.id }).find((one) => isSameAgreement(terms, one))
  // With a matching entry its id is used again and the entry is replaced; otherwise a new one
  // joins the history. `12/MUO` corrected to `12/MOU` on the same first day stays one entry, while
  // a later first day makes a second.
  records.put(AGREEMENTS, { id: entry?.id ?? crypto.randomUUID(), mitra_id: mitra.id, ...terms })
}

export const partners: Family = {
  actions: [
    ...register,
    {
      method: 'get',
      path: `${PARTNERS}/:id/mou`,
      who: [...agreementManagers, 'hubin.mou.view.list'],
      run: ({ records, id }) => ({
        data: records.find(AGREEMENTS, { mitra_id: id }).sort((a, b) => lastDay(b).localeCompare(lastDay(a))),
      }),
    },
    action({
      method: 'post',
      path: `${PARTNERS}/:id/mou`,
      who: agreementManagers,
      body: { ...agreement, mou_nomor: required(is.text, 'Nomor MoU wajib diisi.') },
      run: (call) => {
        const { records, body } = call
        const mitra = found(records.get(PARTNERS, call.id))
        // The id and the partner come after the body, so the path decides whose agreement it is.
        const entry = { ...body, id: crypto.randomUUID(), mitra_id: mitra.id }
        records.put(AGREEMENTS, entry)
        logActivity(call, 'MOU_CREATE', { mitra_nama: mitra.nama, mou_nomor: body.mou_nomor })
        return { data: entry }
      },
    }),
    {
      method: 'delete',
      path: `${AGREEMENTS}/:id`,
      who: agreementManagers,
      run: (call) => {
        const { id, mitra_id, mou_nomor } = found(call.records.get(AGREEMENTS, call.id))
        call.records.remove(AGREEMENTS, id)
        logActivity(call, 'MOU_DELETE', { mitra_nama: call.records.get(PARTNERS, mitra_id)?.nama, mou_nomor })
        return { data: null }
      },
    },
  ],
  seeds: {
    cakrawala: {
      [PARTNERS]: () => companies.map(partner),
      // Built from the partners already in the store, so those have to be seeded first. One
      // without a number gives an empty list, which `flatMap` drops.
      [AGREEMENTS]: (school) =>
        school.find(PARTNERS).flatMap(({ id, mou_nomor, mou_status, mou_tanggal_mulai, mou_tanggal_berakhir }) => {
          const terms = { mou_status, mou_tanggal_mulai, mou_tanggal_berakhir }
          return mou_nomor ? { id: `mou-${id}`, mitra_id: id, mou_nomor, ...terms } : []
        }),
    },
  },
}

/** Name, field, places, street, and in how many days the agreement ends. */
const companies = [
  ['PT Roda Parahyangan Motor', 'Otomotif', 30, 'Jl. Soekarno-Hatta No. 438', 400],
  ['PT Lintas Serat Nusantara', 'Telekomunikasi', 30, 'Jl. Lembong No. 11', 20],
  ['Bank Artha Cibiru', 'Keuangan', 24, 'Jl. Raya Cibiru No. 52', 700],
  ['CV Cipta Digital Kreasi Nusantara', 'Perangkat Lunak', 28, 'Jl. Terusan Buah Batu No. 17', 250],
  ['Hotel Puri Kenanga', 'Perhotelan dan Kuliner', 12, 'Jl. Asia Afrika No. 112', -40],
  ['Garmen Rajawali Mulia', 'Busana', 0, 'Jl. Rancaekek Km. 21', null],
  ['PT Daya Terang Priangan', 'Ketenagalistrikan', 25, 'Jl. Soekarno-Hatta No. 436', 500],
  ['Percetakan Sinar Jaya Abadi', 'Desain Grafis', 3, 'Jl. Pagarsih No. 90', 120],
] as const

/**
 * Goes by position with `companies`: the entry at `n` belongs to the company at `n`. A company
 * inserted above needs its entry here as well.
 */
const taken = ['TKRO', 'PPLG, TKRO, AKL, DKV', 'AKL', 'PPLG', 'AKL', null, 'TKRO, PPLG', 'DKV, PPLG']

function partner(
  [nama, bidang, kuota_pkl, street, agreed]: (typeof companies)[number],
  n: number,
): Row<typeof PARTNERS> {
  // Days are counted from today, so an agreement that ends in 20 days does so whenever the school
  // is set up. The start lies 1095 days, three times 365, before the end.
  const inDays = (days: number) => `${addDays(today(), days)}T00:00:00.000Z`
  return {
    id: `mitra-${n + 1}`,
    nama,
    bidang,
    kuota_pkl,
    alamat: `${street}, Bandung`,
    pic_nama: nameOf(n + 40_000),
    pic_jabatan: 'Staf HRD',
    pic_telepon: phoneOf(n + 40_000),
    pimpinan_nama: nameOf(n + 41_000),
    pimpinan_jabatan: 'Kepala Cabang',
    kompetensi_keahlian: taken[n],
    mou_status: 'AKTIF',
    radius: 100,
    // One has given neither its telephone nor its place on the map, and has no agreement.
    ...(agreed !== null && {
      kontak: phoneOf(n + 42_000),
      latitude: Number((-6.92 - n * 0.01).toFixed(2)),
      longitude: Number((107.6 + n * 0.01).toFixed(2)),
      mou_nomor: `${String(n + 1).padStart(3, '0')}/MOU/SMK-CKR`,
      mou_tanggal_mulai: inDays(agreed - 1095),
      mou_tanggal_berakhir: inDays(agreed),
    }),
  }
}
