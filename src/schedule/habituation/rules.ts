import { parseListField } from '@/core/delimited'
import { dayOf } from '@/core/records'
import { getTenantToday } from '@/core/time'
import { slotOfClass, type JadwalKbm, type JadwalKegiatan, type LessonHourConfig } from '@/schedule/rules'

/** An activity that stands in the timetable like a lesson, before the first hour. */
export type HabituationItem = JadwalKbm & {
  is_pembiasaan: true
  target_semua_kelas?: boolean
  /** The first day of what is yet to begin. */
  begins?: string
}

/** The timetable shows one: what is held now goes before what is planned, and the earlier in the day before the later. */
export const byTurn = (a: Turn, b: Turn) =>
  (a.begins ?? '').localeCompare(b.begins ?? '') || a.jam_mulai.localeCompare(b.jam_mulai)
type Turn = Pick<HabituationItem, 'begins' | 'jam_mulai'>

/** One timetable item for each day and class of each activity, and one for nobody's class in particular. */
export const expandPembiasaanToJadwal = (
  activities: JadwalKegiatan[] | null | undefined,
  classes: { id: string }[] = [],
  tahunPelajaranId = '',
  semesterId = '',
  kelasId?: string,
  guruId?: string,
): HabituationItem[] =>
  (activities ?? []).flatMap((activity) => {
    const { id, nama, target_semua_kelas, waktu_mulai, waktu_selesai, tenant_id } = activity
    const targets = parseListField(activity.target_kelas_ids)
    const first = dayOf(activity.berlaku_mulai)
    const everyone = classes.length ? classes.map((kelas) => kelas.id) : kelasId ? [kelasId] : []
    const groups = target_semua_kelas || !targets.length ? [...new Set([...everyone, 'all'])] : targets
    return parseListField(activity.hari).flatMap((day) =>
      groups.map((group): HabituationItem => ({
        id: `pembiasaan-${id}-${day.toUpperCase()}-${group}`,
        tenant_id,
        tahun_pelajaran_id: tahunPelajaranId,
        semester_id: semesterId,
        kelas_id: group,
        guru_id: guruId || 'all',
        mapel_id: `mapel-pembiasaan-${id}`,
        hari: day.toUpperCase(),
        slot_index: 0,
        jam_mulai: waktu_mulai || '06:30',
        jam_selesai: waktu_selesai || '07:00',
        jenis_kegiatan: 'PEMBIASAAN',
        is_locked: true,
        is_pembiasaan: true,
        target_semua_kelas,
        begins: first > getTenantToday() ? first : undefined,
        Mapel: {
          id: `mapel-pembiasaan-${id}`,
          nama_mapel: nama?.toUpperCase() || 'PEMBIASAAN',
          kode_mapel: 'PEMBIASAAN',
        },
        Kelas: { id: group, nama_kelas: 'Seluruh Kelas' },
      })),
    )
  })

/** Whether an activity stands before its class's first lesson. A club after school has no place in the timetable. */
export const opensDay =
  (hours: LessonHourConfig | null | undefined) =>
  ({ kelas_id, hari, jam_mulai }: Pick<JadwalKbm, 'kelas_id' | 'hari' | 'jam_mulai'>) =>
    jam_mulai < (slotOfClass(hours, kelas_id, hari, 1)?.start ?? '07:30')
