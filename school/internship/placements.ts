/*
 * Manages the placements of students at industry partners, from planning and transfer to grading
 * and the final journal. Routes that create, edit, import, transfer or change the status of a
 * placement go through place, which checks a draft against the stored records, settles its last
 * day and saves it. Grades and journals leave dates and status alone, so they call savePlacement
 * directly. Cancelling or deleting also runs takeBackTransfer, which can reopen the placement that
 * a transfer had closed. Dates are compared by their first ten characters, because a bare day and
 * a full moment can meet in one comparison.
 */
import { isSafeLink } from '../../src/core/links.ts'
import { own, withRight } from '../engine/access.ts'
import { action, Refusal, text, type Call, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { today } from '../engine/clock.ts'
import { isSameName, paged } from '../engine/resource.ts'
import type { Records } from '../engine/store.ts'
import { logged } from './activity.ts'
import { gradesOf, withPersonalia } from './assessed.ts'
import {
  countInterns,
  DAYS,
  daysOfPlacement,
  placementManagers,
  placementOf,
  placementReaders,
  PLACEMENTS,
  placementsAsked,
  placementsOf,
  savePlacement,
  supervisors,
  withPeople,
} from './interns.ts'
import type { Placement } from './kinds.ts'
import { seedDays, seedPlacements } from './placementSeeds.ts'

/**
 * Builds the answer that the placement routes share. Grades are spread after the personal data and
 * AbsensiPkl comes last, so on an equal key the later source wins. Without a third argument the
 * year is the one in the query, which may be absent.
 */
const whole = (call: Call, placement: Placement, year = call.query.tahun_pelajaran_id) => ({
  ...withPersonalia(call.records, withPeople(call, placement, year), year),
  ...gradesOf(call.records, placement),
  AbsensiPkl: daysOfPlacement(call.records, placement.id),
})

const status = is.oneOf('AKTIF', 'SELESAI', 'BATAL')
const ids = required(is.list(is.id))
const partner = required(is.id, 'Mitra industri harus dipilih')
/**
 * Shared by the single, bulk and import bodies, so that the three ask for the same dates. Only the
 * first day is required; a placement without a last day is open-ended.
 */
const terms = {
  pembimbing_id: is.id,
  tanggal_mulai: required(is.date, 'Tanggal mulai harus diisi'),
  tanggal_selesai: is.date,
}
const period = { tahun_pelajaran_id: is.id, semester_id: is.id }
const fields = {
  siswa_id: required(is.id, 'Siswa harus dipilih'),
  mitra_id: partner,
  ...terms,
  ...period,
  status,
  is_flexible_location: is.flag,
  lat_override: is.number,
  lon_override: is.number,
  radius_override: is.number,
}

/**
 * Gives a bare day the form of a stored moment: 2025-07-01 becomes 2025-07-01T00:00:00.000Z. A
 * value that already has a time passes unchanged, so a stored placement can go through place
 * again.
 */
const asMoment = (date: string) => (date.includes('T') ? date : `${date}T00:00:00.000Z`)
/**
 * Gives undefined when no school year is active, and place then saves the placement without a
 * year.
 */
const activeYear = (records: Records) => records.find('academic/tahun-pelajaran', { is_active: true })[0]?.id

type Days = Pick<Placement, 'tanggal_mulai'> & Partial<Pick<Placement, 'tanggal_selesai'>>

/** One may end on the day on which the other begins. */
const overlap = (one: Days, other: Days) =>
  [one, other].every(({ tanggal_mulai }, n) => {
    // The ends are paired crosswise, so each start is compared with the end of the other
    // placement. For 1 to 10 March and 10 to 20 March, the second start is not before the first
    // end, so they do not overlap and a transfer can happen within one day. A missing end lets its
    // half of the test pass.
    const end = [other, one][n]!.tanggal_selesai
    return !end || tanggal_mulai.slice(0, 10) < end.slice(0, 10)
  })

/**
 * The least that place needs. A draft that carries the id of a stored placement updates it; one
 * without an id becomes a new placement.
 */
type Draft = Pick<Placement, 'siswa_id' | 'mitra_id' | 'tanggal_mulai'> & Partial<Placement>

/** Whether a student is at another partner in the same days, in whichever school year that is filed. */
const isTwice = (records: Records, { id, siswa_id, ...dates }: Placement) =>
  placementsOf(records, { siswa_id, status: 'AKTIF' }).some((other) => other.id !== id && overlap(other, dates))

/** Who is back at school early is missed at the partner's no more; who was finished by mistake stays as was planned. */
function lastDayOf({ tanggal_mulai, tanggal_selesai, status }: Draft, before: Placement | undefined, name: string) {
  // Undoing a finish brings the planned end back, unless another end was typed. With a plan until
  // 30 June, finished on 10 May, a form that still says 10 May returns 30 June, while one that
  // says 15 June keeps 15 June. A plan of null means open-ended and is restored too; only
  // undefined means that no plan was noted.
  if (status !== 'SELESAI') {
    const isMistake = before?.status === 'SELESAI' && before.rencana_selesai !== undefined
    const isTyped = tanggal_selesai?.slice(0, 10) !== before?.tanggal_selesai?.slice(0, 10)
    return isMistake && !isTyped ? before.rencana_selesai : tanggal_selesai
  }
  // A form that was opened before still holds the planned end.
  const isLater = (tanggal_selesai ?? '9').slice(0, 10) > today()
  // Already finished: an end after today is accepted only if it equals the stored end or the
  // planned one, as an old form would send it, and the stored end is then kept. Any other later
  // day would extend a finished placement and is refused. An end up to today is taken as a
  // correction.
  if (before?.status === 'SELESAI') {
    const known = [before.tanggal_selesai, before.rencana_selesai].map((day) => day?.slice(0, 10))
    if (isLater && !known.includes(tanggal_selesai?.slice(0, 10)))
      throw new Refusal(409, `PKL ${name} sudah selesai. Pilih status "Aktif Praktik" untuk memperpanjangnya.`)
    return isLater ? before.tanggal_selesai : tanggal_selesai
  }
  // Finishing sets the end to today at the latest, so a placement that starts tomorrow would end
  // before it began.
  if (tanggal_mulai.slice(0, 10) > today())
    throw new Refusal(409, `PKL ${name} belum dimulai, jadi belum dapat ditandai selesai.`)
  // A missing end counts as later, because '9' sorts after the digits of any present-day year, so
  // an open-ended placement also ends today. An end that has already passed stays as it is.
  return isLater ? today() : tanggal_selesai
}

/** Whoever has a placement for these days, or has had one, is passed over: the same plan may be sent again. */
const isPlaced = (
  records: Records,
  { siswa_id, ...dates }: Pick<Draft, 'siswa_id' | 'tanggal_mulai' | 'tanggal_selesai'>,
) => placementsOf(records, { siswa_id }).some((other) => other.status !== 'BATAL' && overlap(other, dates))

/** Who goes elsewhere before the first day has never met those that were named at the first partner. */
const unknownPeople = { instruktur_nama: null, penanggung_jawab_nama: null, alamat_dudi: null, deskripsi_tp: null }

/**
 * Creates or updates a placement. The checks come before the save, so a refused draft leaves its
 * own record as it was. Callers that change a stored placement must spread it into the draft,
 * since fields that are left out are not fetched from the stored record.
 */
function place(call: Call, draft: Draft) {
  const { records } = call
  const siswa = records.get('academic/siswa', draft.siswa_id)
  if (!siswa) throw new Refusal(422, 'Siswa tidak ditemukan.')
  if (!records.get('hubin/mitra', draft.mitra_id)) throw new Refusal(422, 'Mitra industri tidak ditemukan.')
  // The state before this save. The steps below compare it with the draft to tell a change of
  // status, partner or supervisor from a plain resave.
  const before = placementOf(records, draft.id)
  // A supervisor who was deleted since is no reason to refuse the rest.
  const isOther = draft.pembimbing_id !== before?.pembimbing_id
  if (draft.pembimbing_id && isOther && !records.get('academic/guru', draft.pembimbing_id)) {
    throw new Refusal(422, 'Guru pembimbing tidak ditemukan.')
  }
  // A last day equal to the first is allowed.
  if (draft.tanggal_selesai && draft.tanggal_selesai.slice(0, 10) < draft.tanggal_mulai.slice(0, 10)) {
    throw new Refusal(422, 'Tanggal selesai tidak boleh sebelum tanggal mulai.')
  }
  const last = lastDayOf(draft, before, siswa.nama_siswa)
  // The order of the spreads matters: the draft comes first, and the defaults and corrections
  // after it win. The planned end is noted only on the step into SELESAI and is taken from the
  // stored record, because the draft may already hold a shortened end; saving a finished placement
  // again therefore keeps the first plan. The class is that of the draft if it has one, so a
  // student who changes class keeps the old class on an existing placement.
  const placement: Placement = {
    ...draft,
    id: draft.id ?? crypto.randomUUID(),
    status: draft.status ?? 'AKTIF',
    created_at: before ? before.created_at : new Date().toISOString(),
    kelas_id: draft.kelas_id ?? siswa.kelas_id,
    tahun_pelajaran_id: draft.tahun_pelajaran_id ?? activeYear(records),
    tanggal_mulai: asMoment(draft.tanggal_mulai),
    tanggal_selesai: last ? asMoment(last) : null,
    ...(draft.status === 'SELESAI' &&
      before?.status !== 'SELESAI' && { rencana_selesai: (before ?? draft).tanggal_selesai ?? null }),
    ...(before && before.mitra_id !== draft.mitra_id && before.tanggal_mulai.slice(0, 10) > today() && unknownPeople),
    // Who is placed again is graded again.
    ...(before?.status === 'BATAL' && draft.status !== 'BATAL' && { pkl_sanggah: null }),
  }
  // Only an active result is tested, so cancelling or finishing is not blocked by another
  // placement. The test skips the placement's own id, without which each update would collide with
  // its stored self.
  if (placement.status === 'AKTIF' && isTwice(records, placement))
    throw new Refusal(409, `${siswa.nama_siswa} masih memiliki penempatan PKL yang aktif.`)
  const saved = savePlacement(call, placement)
  // Must follow the save: the cancelled placement is then no longer AKTIF and cannot count as an
  // overlap when the earlier one is reopened. It runs only on the change to BATAL, not when a
  // cancelled placement is saved again.
  if (saved.status === 'BATAL' && before?.status !== 'BATAL') takeBackTransfer(call, saved)
  return saved
}

/** Who never went to the next partner stays at the first, as long as was planned there. */
function takeBackTransfer(call: Call, { id, pindahan_dari }: Placement) {
  // pindahan_dari exists only on a placement made by a transfer; for others there is nothing to
  // reopen.
  const old = placementOf(call.records, pindahan_dari?.id)
  // One day with a jam_masuk is proof that the student did start at the new partner, and the first
  // placement then stays closed. Days without one do not count.
  if (!old?.ditutup_mutasi || daysOfPlacement(call.records, id).some(({ jam_masuk }) => jam_masuk)) return
  // pindahan_dari holds the old id and the end planned before the transfer, so spreading it over
  // the old record restores that end and leaves the id as it was.
  const reopened = { ...old, ...pindahan_dari, status: 'AKTIF', ditutup_mutasi: false }
  // If the student has since got another active placement in those days, the old one stays closed
  // without an error, and the cancelling or deleting still goes through.
  if (!isTwice(call.records, reopened)) savePlacement(call, reopened)
}

/**
 * Looks up the placement and passes it through the call's own check. The id of the route is used
 * unless another is given, as the bulk routes do for each id in their body.
 */
const read = ({ records, allowed, id }: Call, wanted = id) => allowed(placementOf(records, wanted))

/**
 * The order counts. The placement goes first, so that it is no overlap for the one being reopened;
 * its days go after takeBackTransfer, which still has to look for a jam_masuk among them.
 */
function remove(call: Call, id: string) {
  const placement = read(call, id)
  call.records.remove(PLACEMENTS, id)
  takeBackTransfer(call, placement)
  for (const day of daysOfPlacement(call.records, id)) call.records.remove(DAYS, day.id)
  countInterns(call.records, placement.pembimbing_id)
  call.announce('penempatan_pkl_update', { id })
}

const skippedNote = (count: number) => (count ? `, ${count} dilewati karena sudah ditempatkan.` : '.')

/** Branches of one name are told apart by their address, and one at an address that none of them has is new. */
function partnerNamed(records: Records, name?: string | null, address?: string | null) {
  // Without an address, two partners of the same name are ambiguous and refused. With one, only
  // partners at that address remain, and undefined tells the import that it may create a new one.
  const named = records.find('hubin/mitra').filter(({ nama }) => isSameName(nama, name))
  const there = address ? named.filter(({ alamat }) => isSameName(alamat, address)) : named
  if (there.length > 1) throw new Refusal(409, `"${name}" tercatat lebih dari sekali. Pilih mitra yang dimaksud.`)
  return there[0]?.id
}

const importPlotting = action({
  method: 'post',
  path: `${PLACEMENTS}/import-excel`,
  who: placementManagers,
  body: {
    tahun_pelajaran_id: is.id,
    items: required(
      is.list(
        is.object({
          siswa_id: required(is.id),
          mitra_id: is.id,
          ...terms,
          ...texts('mitra_nama', 'mitra_alamat', 'instruktur_nama', 'penanggung_jawab_nama', 'no_telp_mitra'),
          create_mitra_if_missing: is.flag,
        }),
      ),
    ),
  },
  run: (call) => {
    const { records, body } = call
    // Counts rows, except for mitra_created, which counts new partners; several rows can share one
    // of those.
    const result = { created: 0, skipped: 0, mitra_created: 0 }
    // A place that nobody knew is one, however its rows write the address.
    const added = new Map<string, string>()
    // Rows are handled in order, and each sees what the earlier ones saved. A student listed twice
    // for the same days is placed by the first row and skipped at the second.
    for (const item of body.items) {
      const { mitra_id, mitra_nama, mitra_alamat, no_telp_mitra, create_mitra_if_missing, ...rest } = item
      // Comes before the partner is looked up, so a skipped row neither creates a partner nor
      // fails on an ambiguous name.
      if (isPlaced(records, rest)) {
        result.skipped += 1
        continue
      }
      const name = text(mitra_nama).trim()
      // An explicit id wins, then a partner created by an earlier row, then a search by name and
      // address. If "Bengkel A" was new in row 1, "bengkel a" in row 2 finds it even when its
      // address is spelled differently.
      let known = mitra_id ?? added.get(name.toLowerCase()) ?? partnerNamed(records, name, mitra_alamat)
      if (!known && create_mitra_if_missing && name) {
        known = crypto.randomUUID()
        // Has to be asked before the put, which would itself supply a partner of that name. When
        // the name already existed, the new one is a further branch and is not remembered by name
        // alone, so later rows are still told apart by address.
        if (!records.find('hubin/mitra').some(({ nama }) => isSameName(nama, name)))
          added.set(name.toLowerCase(), known)
        const contact = { alamat: mitra_alamat, kontak: no_telp_mitra, pic_nama: item.instruktur_nama }
        records.put('hubin/mitra', { id: known, nama: name, kuota_pkl: 0, ...contact })
        result.mitra_created += 1
      }
      place(call, { ...rest, mitra_id: known ?? '', tahun_pelajaran_id: body.tahun_pelajaran_id })
      result.created += 1
    }
    return { data: result, message: `${result.created} penempatan berhasil diimpor${skippedNote(result.skipped)}` }
  },
})

/**
 * Splits one placement in two: the old one gets an earlier end and the mark ditutup_mutasi, the
 * new one remembers where it came from.
 */
const transfer = action({
  method: 'post',
  path: `${PLACEMENTS}/:id/mutasi`,
  who: placementManagers,
  body: {
    tanggal_selesai_lama: required(is.date, 'Hari terakhir di mitra lama wajib diisi.'),
    mitra_id_baru: partner,
    pembimbing_id_baru: is.id,
    tanggal_mulai_baru: required(is.date, 'Tanggal mulai di tempat baru wajib diisi.'),
    tanggal_selesai_baru: is.date,
    catatan_mutasi: is.text,
  },
  run: (call) => {
    const { records, body } = call
    const old = read(call)
    if (old.status !== 'AKTIF') throw new Refusal(409, 'Hanya penempatan aktif yang dapat dimutasi.')
    // The last day at the old partner may be the first day there, but not earlier; before the
    // start there is nothing to close, only a partner to change.
    if (body.tanggal_selesai_lama.slice(0, 10) < old.tanggal_mulai.slice(0, 10))
      throw new Refusal(409, 'PKL belum dimulai pada hari itu. Ganti mitranya melalui "Ubah Penempatan".')
    if (old.mitra_id === body.mitra_id_baru) throw new Refusal(422, 'Mitra tujuan sama dengan mitra asal.')
    if (body.tanggal_mulai_baru.slice(0, 10) < body.tanggal_selesai_lama.slice(0, 10))
      throw new Refusal(422, 'Hari pertama di tempat baru tidak boleh sebelum hari terakhir di mitra lama.')
    // The old placement must be shortened first, otherwise its planned days would overlap the new
    // ones and place would refuse the transfer. It stays AKTIF, with only its end moved.
    place(call, { ...old, tanggal_selesai: body.tanggal_selesai_lama, ditutup_mutasi: true })
    const { penguji_id, penguji_nama } = old.nilai_json ?? {}
    const reason = body.catatan_mutasi ? ` (${body.catatan_mutasi})` : ''
    // The draft has no id, so place makes a new record. Grades and journal are not carried over,
    // apart from the examiner, and pindahan_dari keeps the end that was planned before the
    // shortening.
    const moved = place(call, {
      siswa_id: old.siswa_id,
      tahun_pelajaran_id: old.tahun_pelajaran_id,
      semester_id: old.semester_id,
      mitra_id: body.mitra_id_baru,
      pembimbing_id: body.pembimbing_id_baru ?? old.pembimbing_id,
      tanggal_mulai: body.tanggal_mulai_baru,
      tanggal_selesai: body.tanggal_selesai_baru,
      // The examination is the student's, wherever they worked.
      ...(penguji_id || penguji_nama ? { nilai_json: { penguji_id, penguji_nama } } : {}),
      pindahan_dari: { id: old.id, tanggal_selesai: old.tanggal_selesai },
      catatan_pkl: `Mutasi: dari ${String(records.get('hubin/mitra', old.mitra_id)?.nama)}${reason}`,
    })
    return { data: whole(call, moved) }
  },
})

/**
 * Both bounds are allowed, so 0 and 100 are valid scores.
 */
const score = required(is.number, 'Semua nilai wajib diisi.').refine((value) => value >= 0 && value <= 100)

export const placements: Family = logged('PKL', {
  actions: [
    {
      method: 'get',
      path: PLACEMENTS,
      who: placementReaders,
      // A limit in the query replaces the default of 1000, because the query is spread after it.
      run: (call) => paged({ limit: '1000', ...call.query }, placementsAsked(call), (row) => whole(call, row)),
    },
    {
      method: 'get',
      path: `${PLACEMENTS}/me`,
      who: [own.student(), own.teacher('pembimbing_id')],
      run: (call) => ({ data: placementsAsked(call).map((row) => whole(call, row)) }),
    },
    action({
      method: 'post',
      path: PLACEMENTS,
      who: placementManagers,
      body: fields,
      run: (call) => ({ data: whole(call, place(call, call.body)) }),
    }),
    action({
      method: 'put',
      path: `${PLACEMENTS}/:id`,
      who: placementManagers,
      body: fields,
      run: (call) => {
        const stored = read(call)
        if (stored.siswa_id !== call.body.siswa_id)
          throw new Refusal(422, 'Siswa sebuah penempatan tidak dapat diganti.')
        // The stored record comes first, so the id, grades, journal and transfer marks survive an
        // edit; the body has no fields for them.
        return { data: whole(call, place(call, { ...stored, ...call.body })) }
      },
    }),
    action({
      method: 'post',
      path: `${PLACEMENTS}/bulk`,
      who: placementManagers,
      body: { siswa_ids: ids, mitra_id: partner, ...terms, ...period },
      run: (call) => {
        const { siswa_ids, ...shared } = call.body
        // Repeated ids are dropped before placing. With five ids, one of them a repeat and one
        // already placed, three are created and two are reported as skipped. isPlaced also counts
        // finished placements, which the check inside place does not.
        const free = [...new Set(siswa_ids)].filter((siswa_id) => !isPlaced(call.records, { ...shared, siswa_id }))
        for (const siswa_id of free) place(call, { ...shared, siswa_id })
        const data = { created: free.length, skipped: siswa_ids.length - free.length }
        return { data, message: `${data.created} siswa berhasil ditempatkan${skippedNote(data.skipped)}` }
      },
    }),
    action({
      method: 'post',
      path: `${PLACEMENTS}/bulk-status`,
      who: placementManagers,
      body: { ids, status: required(status) },
      run: (call) => {
        const { ids: asked, status: wanted } = call.body
        // What a colleague has cancelled meanwhile was never finished.
        const chosen = asked.map((id) => read(call, id)).filter((one) => wanted !== 'SELESAI' || one.status !== 'BATAL')
        if (!chosen.length) throw new Refusal(409, 'Penempatan ini sudah dibatalkan.')
        for (const one of chosen) place(call, { ...one, status: wanted })
        return { data: { count: chosen.length } }
      },
    }),
    action({
      method: 'post',
      path: `${PLACEMENTS}/bulk-delete`,
      who: placementManagers,
      body: { ids },
      run: (call) => {
        for (const id of call.body.ids) remove(call, id)
        return { data: { count: call.body.ids.length } }
      },
    }),
    {
      method: 'delete',
      path: `${PLACEMENTS}/:id`,
      who: placementManagers,
      run: (call) => {
        remove(call, call.id)
        return { data: null }
      },
    },
    importPlotting,
    transfer,
    action({
      method: 'put',
      path: `${PLACEMENTS}/:id/nilai`,
      who: supervisors,
      body: {
        nilai: required(
          is.object({ soft_skills: score, technical_skills: score, discipline: score, catatan: is.text }),
        ),
      },
      run: (call) => {
        const placement = read(call)
        const { nilai } = call.body
        // The plain mean, rounded to one decimal: 80, 85 and 91 give 85.33, which is stored as
        // 85.3.
        const nilai_akhir = Math.round(((nilai.soft_skills + nilai.technical_skills + nilai.discipline) / 3) * 10) / 10
        // Spread over the existing grades, so that an examiner noted there, for instance by a
        // transfer, is kept.
        const nilai_json = { ...placement.nilai_json, ...nilai, nilai_akhir }
        return { data: whole(call, savePlacement(call, { ...placement, nilai_json })) }
      },
    }),
    action({
      method: 'post',
      path: `${PLACEMENTS}/:id/jurnal-akhir`,
      who: withRight('hubin.self.logbook', own.student()),
      body: { file_url: required(is.text, 'Tautan berkas wajib diisi.') },
      run: (call) => {
        const placement = read(call)
        const { file_url } = call.body
        if (!isSafeLink(file_url)) throw new Refusal(422, 'Tautan berkas tidak valid.')
        if (placement.jurnal_json?.status === 'DISETUJUI') throw new Refusal(409, 'Jurnal akhir sudah disetujui.')
        // A new submission replaces the whole journal, including the note of an earlier review,
        // and waits for review again. Only an approved journal is closed to this.
        const jurnal_json = { file_url, submitted_at: new Date().toISOString(), status: 'MENUNGGU_REVIEW' }
        savePlacement(call, { ...placement, jurnal_json })
        return { data: jurnal_json }
      },
    }),
    action({
      method: 'put',
      path: `${PLACEMENTS}/:id/jurnal-akhir/review`,
      who: supervisors,
      body: { status: required(is.oneOf('DISETUJUI', 'REVISI')), catatan: is.text },
      run: (call) => {
        const placement = read(call)
        if (!placement.jurnal_json) throw new Refusal(409, 'Siswa belum mengumpulkan jurnal akhir.')
        // The file and its time of submission stay. A later REVISI on an approved journal opens it
        // for a new submission, and leaving out the note clears the previous one.
        const jurnal_json = { ...placement.jurnal_json, status: call.body.status, catatan: call.body.catatan ?? '' }
        savePlacement(call, { ...placement, jurnal_json })
        return { data: jurnal_json }
      },
    }),
  ],
  seeds: { cakrawala: { [PLACEMENTS]: seedPlacements, [DAYS]: seedDays } },
})
