type Activity = Partial<Record<'nama' | 'jenis_kegiatan' | 'waktu_mulai' | 'waktu_selesai', string | null>>

/** What ends the school day keeps no teacher from his lesson. */
const isGoingHome = ({ jenis_kegiatan, nama }: Activity) =>
  jenis_kegiatan?.toUpperCase() === 'APEL_SORE' || /pulang|apel_sore|apel\s*sore/i.test(nama ?? '')

/** Of a class's activities on a day, the one that runs furthest into its lesson. The teacher may come when it ends. */
export function delayOf<One extends Activity>(activities: One[], lesson: { start: string; end: string }) {
  return activities
    .filter(
      (one) =>
        !isGoingHome(one) && (one.waktu_selesai ?? '') > lesson.start && (one.waktu_mulai || '00:00') < lesson.end,
    )
    .toSorted((a, b) => b.waktu_selesai!.localeCompare(a.waktu_selesai!))[0]
}
