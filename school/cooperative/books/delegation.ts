/*
 * Lets the chairman or an administrator hand cooperative rights on to other posts. A save writes
 * them straight into the `permissions` of each post's unit, where the post's own rights stand too.
 * The delegation record therefore remembers what each unit was granted, and the next save takes
 * exactly that away before it adds the new choice. Both actions give the same answer, because a
 * save ends in a read.
 */
import { holdersNow } from '../../access/people.ts'
import { administrators, holdersOf, may } from '../../engine/access.ts'
import { action, Refusal, text, type Answer, type Call, type CallWith, type Family } from '../../engine/action.ts'
import { is, required } from '../../engine/body.ts'
import type { Doc, Records } from '../../engine/store.ts'

const units = 'academic/struktur-organisasi'
const chairman = [holdersOf('KETUA_KOPERASI'), administrators]
const posts = ['BENDAHARA_KOPERASI', 'SEKRETARIS_KOPERASI', 'MANAJER_TOKO_KOPERASI', 'PENGAWAS_KOPERASI']

/**
 * The rights stand here without the `cooperative.` that `groupsOf` puts before them. A topic's
 * place gives its id, so one inserted at the top would turn `topik-1` into `topik-2`.
 */
const topics: [label: string, description: string, rights: Record<string, string>][] = [
  [
    'Keanggotaan',
    'Pendaftaran dan status anggota',
    {
      'members.view.list': 'Melihat daftar anggota',
      'members.create': 'Mendaftarkan anggota',
      'members.activate': 'Memverifikasi calon anggota',
      'members.manage': 'Mengelola dan memberhentikan anggota',
    },
  ],
  [
    'Simpan Pinjam',
    'Layanan loket dan keputusan pinjaman',
    {
      'savings.deposit': 'Menerima setoran',
      'savings.withdraw': 'Melayani penarikan',
      'loans.approve': 'Memutuskan pengajuan pinjaman',
      'loans.repay': 'Menerima angsuran',
    },
  ],
  [
    'Pembukuan & SHU',
    'Laporan, jurnal, dan pembagian hasil usaha',
    {
      'reports.view.financial': 'Melihat laporan keuangan',
      'accounting.manage': 'Membukukan transaksi',
      'assets.manage': 'Mengelola aset',
      'shu.calculate': 'Menghitung SHU',
      'shu.approve': 'Mengesahkan dan membagikan SHU',
      'shu.manage': 'Mengubah aturan SHU',
    },
  ],
  [
    'Organisasi',
    'Rapat anggota, aduan, dan profil',
    {
      'rat.manage': 'Mengelola RAT',
      'tickets.manage': 'Menangani aduan anggota',
      'settings.manage': 'Mengubah profil koperasi',
    },
  ],
]

const rightsOf = (unit?: Doc) => (unit?.permissions ?? []) as string[]

/** Only what the chairman's own post holds can be handed on. */
function groupsOf(records: Records) {
  // Without a unit for the chairman nothing is held: the topics are still listed, but with no
  // capabilities, and `save` then accepts none.
  const held = rightsOf(records.find(units, { kode: 'KETUA_KOPERASI' })[0])
  return topics.map(([label, description, rights], place) => ({
    id: `topik-${place + 1}`,
    label,
    description,
    capabilities: Object.entries(rights)
      .map(([right, name]) => ({ code: `cooperative.${right}`, label: name }))
      .filter(({ code }) => held.includes(code)),
  }))
}

const unitsOf = (records: Records) => posts.flatMap((kode) => records.find(units, { kode }))

/**
 * Until the first save this empty record stands in, so that neither `read` nor `save` needs a case
 * for null.
 */
const delegationOf = (records: Records) =>
  records.get('cooperative/delegation', 'delegation') ?? {
    id: 'delegation',
    targets: [],
    capabilities: [],
    granted: {},
  }

function read(call: Call): Answer {
  const { records } = call
  const { targets, capabilities } = delegationOf(records)
  const targetOptions = unitsOf(records).map((unit) => ({
    code: unit.kode,
    name: unit.nama,
    holders: holdersNow(records, unit).flatMap(({ user_id }) => records.get('user', user_id)?.full_name ?? []),
  }))
  return { data: { targetOptions, groups: groupsOf(records), targets, capabilities, canEdit: may(chairman, call) } }
}

const fields = { targets: required(is.list(is.text)), capabilities: required(is.list(is.text)) }

function save(call: CallWith<typeof fields>) {
  const { records, body } = call
  const offered = groupsOf(records).flatMap(({ capabilities }) => capabilities.map(({ code }) => code))
  if (!body.capabilities.every((code) => offered.includes(code))) {
    throw new Refusal(422, 'Hanya wewenang yang dimiliki ketua yang dapat didelegasikan.')
  }
  if (!body.targets.every((code) => posts.includes(code)))
    throw new Refusal(422, 'Penerima delegasi harus pengurus koperasi.')
  const before: Record<string, string[]> = delegationOf(records).granted
  const granted: typeof before = {}
  for (const unit of unitsOf(records)) {
    // What the last save granted is subtracted first. A post that holds A and was granted B has
    // [A] of its own; if A and C are now chosen, only C is added and noted as granted. A thus
    // survives the end of the delegation, while a post that is no longer a target gets an empty
    // list and loses C.
    const own = rightsOf(unit).filter((right) => !before[unit.id]?.includes(right))
    const added = body.targets.includes(text(unit.kode))
      ? body.capabilities.filter((right) => !own.includes(right))
      : []
    granted[unit.id] = added
    records.put(units, { ...unit, permissions: [...new Set([...own, ...added])] })
  }
  // Replaces the whole record, so `granted` has to name what was added to the units just now; the
  // next save subtracts by it.
  records.put('cooperative/delegation', { id: 'delegation', ...body, granted })
  return read(call)
}

export const delegation: Family = {
  actions: [
    {
      method: 'get',
      path: 'cooperative/delegation',
      who: ['coop.manage', 'cooperative.settings.manage', 'cooperative.shu.manage'],
      run: read,
    },
    action({ method: 'put', path: 'cooperative/delegation', who: chairman, body: fields, run: save }),
  ],
}
