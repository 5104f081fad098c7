/*
 * Shows one lesson as a card, with its subject, class, material, attendance and the buttons to act
 * on it. Whether the lesson has a `ProgresMateri` decides the badge, the material box and the
 * wording of the journal button. The card changes nothing itself; its buttons hand the whole
 * session back to the parent.
 */
import { BookOpen, Users } from 'lucide-react'
import { memo } from 'react'

import { taughtBy, type KbmSessionView } from '@/attendance/lesson/rules'
import { formatHariTanggal, formatJam } from '@/core/dates'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { Progress } from '@/ui/feedback/Progress'

/**
 * The callbacks take the session as argument, so a parent can give the same functions to all its
 * cards instead of making one per card.
 */
type Props = {
  sesi: KbmSessionView
  onOpenJournal: (sesi: KbmSessionView) => void
  /**
   * Without this callback the button for teaching material is not drawn.
   */
  onOpenBahanAjar?: (sesi: KbmSessionView) => void
  onViewDetail: (sesi: KbmSessionView) => void
  /**
   * Adds the teacher's name, unless `taughtBy` answers `-`, which stands for no name.
   */
  isManager?: boolean
  /**
   * Changes the label and look of the journal button, nothing more. A click still calls
   * `onOpenJournal`, so whoever receives it decides what may be edited.
   */
  isReadOnly?: boolean
}

/**
 * `memo` compares props by identity, so a callback created anew on each parent render makes the
 * card render again.
 */
export const SesiAjarCard = memo(function SesiAjarCard(props: Props) {
  const { sesi, onOpenJournal, onOpenBahanAjar, onViewDetail, isManager, isReadOnly } = props
  const { ProgresMateri: journal, session } = sesi
  // `||` also passes over empty strings. A lesson without a subject but with `jenis_kegiatan`
  // 'KBM' is titled 'KBM'. The same title names the attendance button for screen readers.
  const title = session.Mapel?.nama_mapel || session.mapel_nama || session.jenis_kegiatan || 'Sesi Mandiri'
  return (
    <article className="flex flex-col gap-3 border-r border-b p-4">
      <p className="flex items-center gap-2 text-xs text-muted">
        <Badge variant={journal ? 'success' : 'warning'}>{journal ? 'Tuntas' : 'Draft'}</Badge>#{sesi.id.slice(0, 8)}
        <span className="ml-auto">{formatHariTanggal(sesi.tanggal)}</span>
      </p>
      <div>
        <h3 className="text-lg font-semibold wrap-anywhere">{title}</h3>
        <p className="text-sm text-muted">{session.Kelas?.nama_kelas || session.kelas_nama || 'Umum'}</p>
        {isManager && taughtBy(sesi) !== '-' && <p className="text-sm text-muted">👨‍🏫 {taughtBy(sesi)}</p>}
      </div>
      <div className="grow rounded-md bg-sunken p-3">
        <p className="text-xs text-muted">Materi KBM</p>
        <p className="line-clamp-2">{journal ? journal.judul_materi : 'Belum ada jurnal materi hari ini.'}</p>
        {journal && (
          <div className="mt-1.5 flex items-center gap-2 text-sm">
            <Progress aria-label="Ketercapaian materi" value={journal.pencapaian_persen ?? 0} />{' '}
            {journal.pencapaian_persen ?? 0}%
          </div>
        )}
      </div>
      <p className="flex justify-between text-sm text-muted">
        <span>{sesi.summary.HADIR} Siswa Hadir</span>
        <span>{formatJam(sesi.waktu_mulai)}</span>
      </p>
      <div className="flex gap-2">
        {onOpenBahanAjar && (
          <AppButton
            variant="outline"
            title="Buka Bahan Ajar Digital & Panduan KBM"
            onClick={() => onOpenBahanAjar(sesi)}
          >
            <BookOpen aria-hidden /> Bahan Ajar
          </AppButton>
        )}
        <AppButton
          className="grow"
          variant={journal || isReadOnly ? 'outline' : 'primary'}
          onClick={() => onOpenJournal(sesi)}
        >
          {isReadOnly ? 'Lihat Jurnal' : journal ? 'Edit Jurnal' : 'Isi Jurnal'}
        </AppButton>
        <IconButton label={`Lihat presensi ${title}`} icon={Users} onClick={() => onViewDetail(sesi)} />
      </div>
    </article>
  )
})
