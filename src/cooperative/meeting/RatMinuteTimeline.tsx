/*
 * Draws a meeting's minutes as a numbered list, with a print button for every viewer and adding,
 * editing and deleting for those who may manage. Editing and printing are handed to the parent
 * through callbacks, while deletion is handled here through a row action and its mutation. `Entry`
 * only displays one record and leaves out the optional parts it lacks.
 */
import { Clock, NotebookPen, Pencil, Plus, Printer, Trash2 } from 'lucide-react'

import { HubCard } from '@/ui/cards/Hub'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'

import { minuteCategories } from './minuteCategories'
import { agendaName, classifyAgendaItem, type RatMinute } from './rules'
import { wrappingHead } from './styles'
import { useRemoveMinute } from './writes'

type Props = {
  meetingId: string
  /**
   * Shown and numbered in the order given; nothing is sorted here.
   */
  minutes: RatMinute[]
  /**
   * Decides on the add, edit and delete buttons; printing does not depend on it.
   */
  canManage: boolean
  /** Without an entry it adds one. */
  onEdit: (minute?: RatMinute) => void
  onPrint: () => void
}

export function RatMinuteTimeline({ meetingId, minutes, canManage, onEdit, onPrint }: Props) {
  // Pairs the removal mutation with a question built from the record's topic. The trash button
  // therefore passes the whole record to `remove.run`, not just its id.
  const remove = useRowAction<RatMinute>(useRemoveMinute(meetingId), ({ topic }) => ({
    style: 'danger',
    title: 'Hapus notulensi?',
    message: `Catatan "${topic}" akan dihapus dari berita acara.`,
    confirmText: 'Ya, Hapus',
  }))
  return (
    <HubCard
      title="Notulensi Sidang"
      headerClassName={wrappingHead}
      headerAction={
        <div className="flex flex-wrap gap-2">
          <AppButton variant="outline" size="sm" onClick={onPrint}>
            <Printer aria-hidden /> Cetak Berita Acara
          </AppButton>
          {canManage && (
            <AppButton variant="outline" size="sm" onClick={() => onEdit()}>
              <Plus aria-hidden /> Catat Notulensi
            </AppButton>
          )}
        </div>
      }
    >
      <ol className="grid grid-cols-1 gap-2">
        {minutes.map((minute, place) => (
          <li key={minute.id} className="flex items-start gap-1 rounded-md border p-3">
            <Entry minute={minute} place={place + 1} />
            {canManage && (
              <>
                <IconButton
                  small
                  icon={Pencil}
                  title="Sunting Notulensi"
                  label={`Sunting Notulensi ${minute.topic}`}
                  onClick={() => onEdit(minute)}
                />
                <IconButton
                  small
                  icon={Trash2}
                  title="Hapus Notulensi"
                  label={`Hapus Notulensi ${minute.topic}`}
                  onClick={() => remove.run(minute)}
                />
              </>
            )}
          </li>
        ))}
      </ol>
      {!minutes.length && <Notice icon={NotebookPen} title="Belum ada notulensi pada sidang ini." />}
    </HubCard>
  )
}

/**
 * `place` counts from 1 and is the position in the list, not part of the record: deleting the
 * second of three entries turns #3 into #2.
 */
function Entry({ minute, place }: { minute: RatMinute; place: number }) {
  const { agenda, timeRecord, speakerName, speakerRole, topic, content, actionItem } = minute
  // A category the table does not know is drawn as `NOTE`, since the badge below reads an icon and
  // a colour and would fail on undefined.
  const category = minuteCategories[minute.category] ?? minuteCategories.NOTE
  // Called with undefined when no agenda item is attached; the result then goes unused, as the
  // badge is drawn only with an agenda and the text reads 'Pleno Umum'.
  const { shortLabel, badgeClass } = classifyAgendaItem(agenda?.title)
  return (
    <div className="grid min-w-0 grow grid-cols-1 gap-1 wrap-break-word">
      <p className="flex flex-wrap items-center gap-x-2 gap-y-1 text-sm text-muted">
        <b>#{place}</b>
        <Badge variant={category.colour}>
          <category.icon aria-hidden /> {category.label}
        </Badge>
        <span>{agenda ? agendaName(agenda) : 'Pleno Umum'}</span>
        {agenda && <Badge className={badgeClass}>{shortLabel}</Badge>}
        {timeRecord && (
          <span className="flex items-center gap-1">
            <Clock className="size-3.5" aria-hidden /> {timeRecord}
          </span>
        )}
      </p>
      {speakerName && (
        <p>
          {speakerName} <Badge variant="outline">{speakerRole || 'Peserta'}</Badge>
        </p>
      )}
      <h4 className="font-semibold">{topic}</h4>
      <p className="whitespace-pre-line">{content}</p>
      {actionItem && (
        <p className="rounded-md bg-info-soft px-3 py-2 whitespace-pre-line text-info-ink">
          <b>Kesepakatan / Tindak Lanjut:</b> {actionItem}
        </p>
      )}
    </div>
  )
}
