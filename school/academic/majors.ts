/*
 * Defines the vocational programmes and majors of a school, the platform's catalogue of both, and
 * the data they start with. Programmes and majors are resources with their own rules, while a
 * wizard takes over many of them in one request. Saving or deleting a major also touches its posts
 * and the flag on the school that says whether a major lasts four years. Seeds use codes as ids,
 * so that a major's programme id finds its programme.
 */
import { SMK_JURUSAN_CATALOG } from '../../src/academic/majors/jurusanCatalog.ts'
import { insiders, staff, superAdmin } from '../engine/access.ts'
import { action, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { isSameName, resource } from '../engine/resource.ts'
import { dropAssignments } from '../teachers/assignments.ts'
import { closePosts, dropRows, keepPosts, postsOfMajor } from './posts.ts'

const structures = 'academic.structures'
/**
 * The cast keeps the three literal names in the type, where a plain array would widen to strings.
 */
const named = { search: ['nama', 'kode', 'singkatan'] as ['nama', 'kode', 'singkatan'] }
const names = texts('nama', 'kode', 'singkatan')
const programmeFields = { ...names, bidang_keahlian: is.text }
const majorFields = {
  ...names,
  ...texts('warna', 'logo_url', 'durasi_jurusan', 'keterangan'),
  program_keahlian_id: is.id,
}
/**
 * A ticked major names its programme by code, because the programme may not be stored yet and so
 * has no id to give. setUp turns the code into an id.
 */
const ticked = {
  programs: is.list(is.object(programmeFields)),
  jurusans: is.list(is.object({ ...majorFields, program_keahlian_kode: is.text })),
}
import type { Kind, Doc } from '../engine/store.ts'

/** Programmes and majors that stand under one code or name in both catalogues are the same. */
function put(call: Call, kind: Kind, wanted: Record<string, unknown>) {
  // The check that the stored field is filled keeps a record without a code from matching a wanted
  // one without a code. Letter case is ignored, so "akl" finds "AKL".
  const same = (field: string) => (doc: Doc) =>
    !!doc[field] && text(doc[field]).toLowerCase() === text(wanted[field]).toLowerCase()
  const known = call.records.find(kind)
  // A match on the code wins over one on the name. The records are read anew on each call, so an
  // entry that is ticked twice is found the second time and not stored again.
  const existing = known.find(same('kode')) ?? known.find(same('nama'))
  if (existing) return { doc: existing, isNew: false }
  const doc = { ...wanted, id: crypto.randomUUID() }
  call.records.put(kind, doc)
  return { doc, isNew: true }
}

/** Takes over what was ticked in the wizard, leaving alone what the school has. */
function setUp(call: CallWith<typeof ticked>) {
  const { programs = [], jurusans = [] } = call.body
  let created = 0
  const byCode = new Map<unknown, string>()
  // Programmes come first, since the majors need their ids. The map holds the id of the school's
  // own programme where there was one already, so new majors are attached to that.
  for (const program of programs) byCode.set(program.kode, put(call, 'academic/program-keahlian', program).doc.id)
  for (const { program_keahlian_kode, ...jurusan } of jurusans) {
    // A code that was not among the ticked programmes leaves the major without a programme.
    const program_keahlian_id = byCode.get(program_keahlian_kode) ?? null
    // Ticked values override the defaults, and the programme's code is left out of what is stored.
    // A known major comes back unchanged, so it keeps the programme that it had.
    const { doc, isNew } = put(call, 'academic/jurusan', { ...newMajor, ...jurusan, program_keahlian_id })
    if (isNew) keepPosts(call.records, postsOfMajor(doc))
    created += Number(isNew)
  }
  call.announce('jurusan_update', {})
  // With five majors ticked, two of them known, created is 3 and skipped is 2. Programmes count in
  // neither.
  return { data: { created, skipped: jurusans.length - created }, message: `${created} jurusan ditambahkan.` }
}

/** The school's classes reach to the thirteenth grade when one major lasts four years. */
function setRange({ shared, records }: Call) {
  // The flag is worked out from the stored majors and not switched by the one that changed, so it
  // stays true when one of two four-year majors goes. The tenant is written only when the value
  // differs.
  const has_4_tahun_jurusan = records.find('academic/jurusan', { durasi_jurusan: '4_TAHUN' }).length > 0
  const tenant = shared.get('tenant', records.school)
  if (tenant && tenant.has_4_tahun_jurusan !== has_4_tahun_jurusan)
    shared.put('tenant', { ...tenant, has_4_tahun_jurusan })
}

/**
 * Shared by the resource, the wizard and the seeds, so that a major gets the same defaults
 * whichever way it comes in.
 */
const newMajor = { warna: 'indigo', durasi_jurusan: 'DEFAULT_SEKOLAH', logo_url: null }

export const majors: Family = {
  actions: [
    ...resource('academic/program-keahlian', {
      ...named,
      required: { nama: 'Nama program keahlian wajib diisi.' },
      unique: { nama: 'Program keahlian sudah ada.' },
      count: { Jurusan: 'academic/jurusan.program_keahlian_id' },
      keepWhile: { Jurusan: 'Program keahlian masih memiliki jurusan.' },
      fields: programmeFields,
      read: insiders,
      write: structures,
    }),
    // The platform's catalogue: programmes, each with its majors.
    ...resource('academic/jurusan/presets/jurusans', {
      ...named,
      platform: true,
      fields: { ...names, program_preset_id: is.id },
      read: staff,
      write: superAdmin,
    }),
    ...resource('academic/jurusan/presets', {
      ...named,
      all: true,
      many: { jurusan_presets: 'academic/jurusan/presets/jurusans.program_preset_id' },
      required: { nama: 'Nama program keahlian wajib diisi.', kode: 'Kode program wajib diisi.' },
      platform: true,
      // The majors of a catalogue programme go with it; otherwise they would point to a programme
      // that is gone. Majors that a school has taken over are records of their own and stay.
      removed: ({ shared }, { id }) => {
        const kind = 'academic/jurusan/presets/jurusans'
        for (const major of shared.find(kind, { program_preset_id: id })) shared.remove(kind, major.id)
      },
      fields: programmeFields,
      read: staff,
      write: superAdmin,
    }),
    ...resource('academic/jurusan', {
      ...named,
      one: { ProgramKeahlian: 'academic/program-keahlian' },
      count: { Kelas: 'academic/kelas.jurusan_id' },
      // Closed classes keep their major from being deleted, but are not counted on screens.
      derive: ({ id }, { records }) => ({
        _count: { Kelas: records.find('academic/kelas', { jurusan_id: id, is_active: true }).length },
      }),
      required: { nama: 'Nama jurusan wajib diisi.' },
      defaults: newMajor,
      unique: { nama: 'Nama jurusan sudah digunakan.', kode: 'Kode jurusan sudah digunakan.' },
      keepWhile: { Kelas: 'Jurusan masih memiliki kelas.' },
      // By now no class belongs to the major, as keepWhile refuses the deletion before. What else
      // hangs on its id is closed or dropped here, and the four-year flag is worked out again.
      removed: (call, major) => {
        closePosts(call, postsOfMajor(major))
        dropRows(call.records, ['kurikulum/struktur', 'hubin/deskripsi-tp'], { jurusan_id: major.id })
        dropAssignments(call, { jurusan_id: major.id })
        setRange(call)
      },
      saved: (call, major) => {
        const { records, body } = call
        keepPosts(records, postsOfMajor(major))
        // The form leaves out a code that was cleared; it always sends the duration.
        if (body.durasi_jurusan) {
          // A missing or blank code becomes null here. A request without the duration, such as one
          // that changes just the name, skips this block and keeps both codes.
          const [kode, singkatan] = [text(body.kode) || null, text(body.singkatan) || null]
          records.put('academic/jurusan', { ...major, kode, singkatan })
        }
        setRange(call)
      },
      sheet: {
        columns: {
          nama: 'Nama Jurusan',
          kode: 'Kode',
          singkatan: 'Singkatan',
          program_keahlian: 'Program Keahlian',
        },
        key: ['kode', 'nama'],
        // The sheet gives the programme by name, but the record needs its id. An empty cell passes
        // without a programme, while an unknown name is refused, so that a typing slip does not
        // quietly store a major without one.
        read: ({ program_keahlian, ...row }, records) => {
          if (!program_keahlian) return row
          const parent = records
            .find('academic/program-keahlian')
            .find(({ nama }) => isSameName(nama, program_keahlian))
          if (!parent) throw new Refusal(422, `Program keahlian "${program_keahlian}" tidak ditemukan.`)
          return { ...row, program_keahlian_id: parent.id }
        },
      },
      actions: [
        action({
          method: 'post',
          path: 'academic/jurusan/bulk-wizard',
          who: `${structures}.create`,
          body: ticked,
          run: setUp,
        }),
      ],
      fields: majorFields,
      read: insiders,
      write: structures,
    }),
  ],
  seeds: {
    cakrawala: { 'academic/program-keahlian': () => programmes(), 'academic/jurusan': () => schoolMajors() },
    system: {
      'academic/jurusan/presets': () => presets().map((programme) => ({ ...programme, majors: undefined })),
      'academic/jurusan/presets/jurusans': () => presets().flatMap((programme) => programme.majors),
    },
  },
}

// Twelve majors, of which the last has no class yet: [short name, name, programme, colour].
const taught = [
  ['AKL', 'Akuntansi dan Keuangan Lembaga', 'AKL', 'emerald'],
  ['DKV', 'Desain Komunikasi Visual', 'DKV', 'pink'],
  ['DPB', 'Desain dan Produksi Busana', 'BSN', 'purple'],
  ['KUL', 'Kuliner', 'KLN', 'orange'],
  ['MPLB', 'Manajemen Perkantoran dan Layanan Bisnis', 'MPLB', 'teal'],
  ['PPLG', 'Pengembangan Perangkat Lunak dan Gim', 'PPLG', 'blue'],
  ['TBSM', 'Teknik dan Bisnis Sepeda Motor', 'TO', 'amber'],
  ['TITL', 'Teknik Instalasi Tenaga Listrik', 'TKL', '#eab308'],
  ['TJKT', 'Teknik Jaringan Komputer dan Telekomunikasi', 'TJKT', 'cyan'],
  ['TKRO', 'Teknik Kendaraan Ringan Otomotif', 'TO', 'rose'],
  ['TPM', 'Teknik Pemesinan', 'TM', 'indigo'],
  ['ULW', 'Usaha Layanan Wisata', 'ULP', null],
] as const

/**
 * The short name serves as id and code as well. The colour in the row overrides the default even
 * when it is null, as for ULW.
 */
const schoolMajors = () =>
  taught.map(([singkatan, nama, programme, warna]) => {
    const logo_url = ['PPLG', 'TBSM'].includes(singkatan) ? `storage/logo/${singkatan.toLowerCase()}.png` : null
    return {
      ...newMajor,
      id: singkatan,
      singkatan,
      kode: singkatan,
      nama,
      warna,
      logo_url,
      program_keahlian_id: programme,
    }
  })

/**
 * Takes from the catalogue only the programmes that a taught major names. A programme with two
 * majors, such as TO for TBSM and TKRO, still appears once.
 */
const programmes = () =>
  presets()
    .filter(({ kode }) => taught.some(([, , programme]) => programme === kode))
    .map(({ kode, nama, singkatan, bidang_keahlian }) => ({ id: kode, kode, nama, singkatan, bidang_keahlian }))

// The platform's catalogue of vocational programmes, each with its majors.
const presets = () =>
  SMK_JURUSAN_CATALOG.map(({ jurusans, ...programme }) => ({
    ...programme,
    id: programme.kode,
    majors: jurusans.map((major) => ({ ...major, id: major.kode, program_preset_id: programme.kode })),
  }))
