/*
 * Shows the desk's sessions in a folded list, with their subject, time, room, classes, teacher and
 * number of questions. It only reads what it is given, and fixed words stand in for names that are
 * missing.
 */
import { formatHariTanggal } from '@/core/dates'
import type { Desk } from '@/exams/desk/rules'
import { hoursOf } from '@/exams/proctors/slots'
import { Badge } from '@/ui/feedback/Badge'

export function PublishedSessionList({ sessions, rooms }: Pick<Desk, 'sessions' | 'rooms'>) {
  // Names the first three classes and counts the rest: five ids give three names and `+2 lainnya`.
  // A class without a room entry appears by its id, and an empty list gives `-`.
  const classesOf = (ids: string[]) =>
    (ids
      .slice(0, 3)
      .map((id) => rooms.find(({ kelas_id }) => kelas_id === id)?.nama_kelas ?? id)
      .join(', ') || '-') + (ids.length > 3 ? ` +${ids.length - 3} lainnya` : '')
  return (
    <details className="rounded-lg border border-line bg-surface p-3">
      <summary className="cursor-pointer font-semibold">Sesi Terbit ({sessions.length})</summary>
      <ul className="divide-y divide-line text-sm">
        {sessions.map((jadwal) => {
          // The bank may be missing and is read with `?.` throughout, whereas the settings are
          // read directly and have to be an object.
          const { BankSoal: bank, setting_keamanan: settings } = jadwal
          return (
            <li key={jadwal.id} className="flex flex-wrap items-center justify-between gap-2 py-2">
              <div>
                <b>{bank?.Mapel?.nama_mapel || jadwal.display_mapel || 'Mata Pelajaran'}</b>{' '}
                {bank?.tingkat && <Badge>Kelas {bank.tingkat}</Badge>} • {jadwal.nama_sesi || 'Sesi Ujian'}
                <p className="text-xs text-muted">
                  📅 {formatHariTanggal(jadwal.tanggal_mulai)} ({hoursOf(jadwal)}) • 🏫 Ruang:{' '}
                  {settings.ruang_ujian || settings.room_code || 'Semua Ruang'} • 👥{' '}
                  {classesOf(jadwal.target_kelas_ids)}
                </p>
              </div>
              <p>
                {bank?.Guru?.nama_guru || 'Guru Pengampu'}{' '}
                <Badge variant={bank?.jumlah_soal ? 'success' : 'warning'}>
                  {bank?.jumlah_soal ? `${bank.jumlah_soal} Soal` : '0 Soal (Draft Wadah)'}
                </Badge>{' '}
                ✓ Aman
              </p>
            </li>
          )
        })}
      </ul>
    </details>
  )
}
