import { insiders } from '../engine/access.ts'
import { action, Refusal, type Call, type Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { embedded, resource } from '../engine/resource.ts'
import type { Doc } from '../engine/store.ts'
import { planWeek } from '../seed/plan.ts'

const path = 'kurikulum/jadwal-kbm'
const right = 'academic.schedules'

const scope = {
  tahun_pelajaran_id: is.id,
  semester_id: is.id,
  kelas_id: is.id,
  guru_id: is.id,
  mapel_id: is.id,
  hari: is.text,
}

const changed = (call: Call) => {
  for (const event of ['jadwal:updated', 'jadwal_kbm_update', 'kurikulum:jadwal_updated']) call.announce(event, {})
}

/** Neither a class nor a teacher is in two places in one hour. */
function checkClash({ records }: Call, row: Doc) {
  const { hari, slot_index, semester_id } = row
  const same = records.find(path, { hari, slot_index, semester_id }).filter(({ id }) => id !== row.id)
  if (same.some(({ kelas_id }) => kelas_id === row.kelas_id))
    throw new Refusal(409, 'Kelas sudah memiliki pelajaran pada jam ini.')
  const other = same.find(({ guru_id }) => guru_id && guru_id === row.guru_id)
  if (!other) return
  const kelas = records.get('academic/kelas', other.kelas_id)
  throw new Refusal(409, `Guru sudah mengajar di ${String(kelas?.nama_kelas)} pada jam ini.`)
}

export const timetable: Family = {
  actions: [
    ...resource(path, {
      search: ['slot_index'],
      all: true,
      filters: {
        tahun_pelajaran_id: 'id',
        semester_id: 'id',
        kelas_id: 'id',
        guru_id: 'id',
        mapel_id: 'id',
        hari: 'text',
      },
      preset: ({ query, records }) =>
        query.tahun_pelajaran_id || query.semester_id
          ? {}
          : { semester_id: records.find('academic/semester', { is_active: true })[0]?.id ?? null },
      one: {
        Kelas: 'academic/kelas',
        Mapel: 'academic/mapel',
        Guru: 'academic/guru',
        UnitPengajaran: 'kurikulum/unit-pengajaran',
      },
      derive: ({ guru_pelaksana_id }, viewer) => ({
        GuruPelaksana: embedded(viewer, 'academic/guru', guru_pelaksana_id),
      }),
      required: {
        kelas_id: 'Kelas wajib dipilih.',
        hari: 'Hari wajib dipilih.',
        slot_index: 'Jam pelajaran wajib dipilih.',
      },
      defaults: { jenis_kegiatan: 'KBM', is_locked: false, unit_pengajaran_id: null, guru_pelaksana_id: null },
      saved: (call, row) => {
        checkClash(call, row)
        changed(call)
      },
      removed: changed,
      actions: [
        {
          method: 'get',
          path: `${path}/my`,
          who: insiders,
          run: (call) => {
            const { records, user, query } = call
            const { semester_id, tahun_pelajaran_id } = query
            const match = {
              ...(user.guru_id ? { guru_id: user.guru_id } : { kelas_id: kelasOf(user) }),
              ...(semester_id && { semester_id }),
              ...(tahun_pelajaran_id && { tahun_pelajaran_id }),
            }
            return { data: records.find(path, match).map((row) => embedded(call, path, row)) }
          },
        },
        action({
          method: 'post',
          path: `${path}/clear`,
          who: `${right}.manage`,
          body: scope,
          run: (call) => {
            const match = Object.fromEntries(Object.entries(call.body).filter(([, value]) => value))
            if (!Object.keys(match).length) throw new Refusal(422, 'Pilih periode atau kelas yang akan dikosongkan.')
            const rows = call.records.find(path, match)
            for (const { id } of rows) call.records.remove(path, id)
            changed(call)
            return { data: { deleted: rows.length }, message: `${rows.length} jam pelajaran dihapus.` }
          },
        }),
      ],
      fields: {
        ...scope,
        ...texts('jam_mulai', 'jam_selesai', 'jenis_kegiatan'),
        slot_index: is.number,
        unit_pengajaran_id: is.id,
        guru_pelaksana_id: is.id,
        is_locked: is.flag,
      },
      read: insiders,
      write: right,
    }),
  ],
  seeds: { cakrawala: { [path]: planWeek } },
}

const kelasOf = (user: Call['user']) => (user.siswa_profile as Doc | undefined)?.kelas_id ?? null
