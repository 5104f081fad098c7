/** One exam of one class or group, with those who watch over it. */
export type JadwalUjian = {
  id: string
  nama?: string
  status: string
  is_remedial?: boolean
  /** A record, or its JSON text. */
  setting_keamanan?: ExamRoom | string | null
}

type ExamRoom = { pengawas_1_id?: string | null; pengawas_2_id?: string | null; proktor_id?: string | null }

function roomOf({ setting_keamanan: room }: JadwalUjian): ExamRoom {
  if (typeof room !== 'string') return room ?? {}
  try {
    return JSON.parse(room) ?? {}
  } catch {
    return {}
  }
}

/** Whether a teacher watches over a regular exam. Others are arranged between teachers and students. */
export const isProctorOf = (guruId: string) => (jadwal: JadwalUjian) => {
  const { pengawas_1_id, pengawas_2_id, proktor_id } = roomOf(jadwal)
  const isRegular = !jadwal.is_remedial && !/remedial|susulan/i.test(jadwal.nama ?? '')
  return isRegular && [pengawas_1_id, pengawas_2_id, proktor_id].includes(guruId)
}
