/*
 * Draws what is known of a partner: the columns of the register, the card that stands for a row,
 * and the badges and links that they share. The states behind the quota and agreement badges are
 * worked out in `rules`; here they only get their look. The quota can be changed in place: the
 * column hook remembers which row is being edited, and that row shows an editor which saves by
 * itself.
 */
import { Check, ExternalLink, Minus, Pencil, Plus, X } from 'lucide-react'
import { useState } from 'react'

import { useJurusanOptions } from '@/academic/majors/queries'
import { buildWaChatLink, isForeignNumber, isSafeLink, toWaNumber } from '@/core/links'
import { resolveMediaUrl } from '@/core/request'
import { IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { RowCard } from '@/ui/data/RowCard'
import type { TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'
import { StoredPhoto } from '@/ui/people/StoredPhoto'

import { competenciesOf, getMouState, isPinned, placesText, quotaState, type Agreement, type Mitra } from './rules'
import { useSaveMitra } from './writes'

/** One line a row, or with `hasAll` everything that is known of a partner. */
export function useMitraColumns(isHubin: boolean) {
  // Kept above the cells, so one row at most is in editing. Opening another replaces the id, and
  // the former editor is unmounted together with its unsaved number.
  const [editingId, edit] = useState<string>()
  // Gives a function instead of a list, so the caller can pick the short or the full form without
  // running the hook again.
  return (hasAll: boolean): TableColumn<Mitra>[] => [
    {
      key: 'nama',
      label: 'Mitra & Jurusan',
      sortable: true,
      className: hasAll ? 'min-w-64' : undefined,
      // The short form mentions the GPS pin only when it is missing; the address column shows the
      // badge either way.
      render: (_, mitra) =>
        !hasAll ? (
          <span title={`${mitra.nama} • ${mitra.bidang || 'Tanpa Bidang'}`}>
            {mitra.nama} {!isPinned(mitra) && <Geofence mitra={mitra} />}{' '}
            <span className="text-sm font-normal text-muted">{mitra.bidang || 'Tanpa Bidang'}</span>
          </span>
        ) : (
          <div className="flex items-center gap-3 py-1 whitespace-normal">
            <MitraLogo {...mitra} />
            <div>
              <p className="font-medium">{mitra.nama}</p>
              <p className="text-xs text-muted">{mitra.bidang || 'Tanpa Bidang'}</p>
              <Competencies text={mitra.kompetensi_keahlian} most={3} />
            </div>
          </div>
        ),
    },
    {
      key: 'alamat',
      label: 'Alamat & GPS',
      isExtra: true,
      render: (alamat, mitra) => (
        <>
          <p className="line-clamp-2 min-w-36 text-sm whitespace-normal">{alamat || '-'}</p>
          <Geofence mitra={mitra} />
        </>
      ),
    },
    {
      key: 'kontak',
      label: 'Kontak & PIC',
      render: (_, mitra) =>
        hasAll ? (
          <Contact {...mitra} />
        ) : (
          <div className="flex items-center gap-2">
            <span className="max-w-40 truncate" title={mitra.pic_nama}>
              {mitra.pic_nama || '-'}
            </span>
            <Chat {...mitra} />
          </div>
        ),
    },
    {
      key: 'kuota_pkl',
      label: 'Kuota PKL',
      // In the short form the badge appears only when the places are full or exceeded, as free
      // places can be read from the numbers beside it.
      render: (_, mitra) =>
        mitra.id === editingId ? (
          <QuotaEditor mitra={mitra} onClose={() => edit(undefined)} />
        ) : (
          <div className={hasAll ? undefined : 'flex items-center gap-1'}>
            <p className="flex items-center whitespace-nowrap">
              {placesText(mitra)}
              {isHubin && (
                <IconButton
                  small
                  icon={Pencil}
                  label={`Quick Edit Kuota ${mitra.nama}`}
                  title="Quick Edit Kuota"
                  onClick={() => edit(mitra.id)}
                />
              )}
            </p>
            {(hasAll || isFull(mitra)) && <Quota mitra={mitra} />}
          </div>
        ),
    },
    {
      key: 'mou_status',
      label: 'Status & Dokumen MoU',
      // The agreement's number is in the tooltip in both forms, and only the full form writes it
      // out as well.
      render: (_, mitra) => (
        <>
          <p className="flex items-center gap-2" title={mitra.mou_nomor}>
            <MouBadge {...mitra} /> <MouLink url={mitra.mou_url} />
          </p>
          {hasAll && (
            <p className="max-w-40 truncate text-xs text-muted" title={mitra.mou_nomor}>
              {mitra.mou_nomor}
            </p>
          )}
        </>
      ),
    },
  ]
}

/**
 * Relies on the variants that `quotaState` gives: 'danger' for exactly full and 'warning' for
 * exceeded. 10 interns on 10 places count as full, 7 on 10 do not, and a quota of 0 gives
 * 'neutral' however many interns there are. A changed variant there changes the result here.
 */
const isFull = (mitra: Mitra) => ['warning', 'danger'].includes(quotaState(mitra).variant)

export const MitraCard = ({ mitra, onOpen }: { mitra: Mitra; onOpen: () => void }) => (
  <RowCard
    title={mitra.nama}
    // Initials would only take the name's room.
    avatar={mitra.logo_url && <MitraLogo {...mitra} />}
    onOpen={onOpen}
  >
    <p className="truncate">
      {/* What is as it should be is told by the detail. */}
      {getMouState(mitra).state !== 'active' && <MouBadge {...mitra} />} {isFull(mitra) && <Quota mitra={mitra} />}{' '}
      {placesText(mitra)} • {mitra.bidang || 'Tanpa Bidang'}
    </p>
  </RowCard>
)

/**
 * Without a logo the first two characters of the name are the fallback, so 'PT Maju' gives 'PT';
 * an empty name gives 'MI'.
 */
export const MitraLogo = ({ nama, logo_url }: Pick<Mitra, 'nama' | 'logo_url'>) => (
  <span className="grid size-10 shrink-0 place-items-center overflow-hidden rounded-md bg-work-soft text-sm font-bold text-work-ink">
    <StoredPhoto
      foto={logo_url}
      alt=""
      loading="lazy"
      className="size-full bg-white object-contain"
      fallback={nama.slice(0, 2).toUpperCase() || 'MI'}
    />
  </span>
)

/**
 * Majors beyond `most` are summed up in one last badge: five of them with `most` at 3 give three
 * badges and '+2'. By default there is no limit.
 */
export function Competencies({ text, most = Infinity }: { text: string; most?: number }) {
  const majors = useJurusanOptions().rawList
  const items = competenciesOf(text)
  // A major may have been stored by id, code or name, so all three are compared. Text that matches
  // none of them is shown as it was written.
  const labelOf = (item: string) => {
    const major = majors.find(({ id, kode, nama }) => [id, kode, nama].includes(item))
    return major?.kode || major?.nama || item
  }
  // Keyed by position, because the same major may be listed twice and its text would then not be a
  // unique key.
  return (
    <span className="flex flex-wrap gap-1">
      {items.slice(0, most).map((item, place) => (
        <Badge key={place}>{labelOf(item)}</Badge>
      ))}
      {items.length > most && <Badge>+{items.length - most}</Badge>}
    </span>
  )
}

export const Geofence = ({ mitra }: { mitra: Mitra }) =>
  isPinned(mitra) ? <Badge>Geofenced ({mitra.radius}m)</Badge> : <Badge variant="warning">⚠️ Belum Pin GPS</Badge>

export const Contact = (mitra: Mitra) => (
  <>
    <p className="whitespace-normal">{mitra.pic_nama}</p>
    <p className="text-xs text-muted">{mitra.pic_jabatan}</p>
    <Phone {...mitra} />
  </>
)

/**
 * The general contact goes first, and the PIC's own number is used when that is empty. `Phone` and
 * `Chat` both ask here, so the number shown is the number that the link opens.
 */
const phoneOf = ({ kontak, pic_telepon }: Mitra) => kontak || pic_telepon

const Phone = (mitra: Mitra) => (
  <p className="text-sm whitespace-nowrap">
    {phoneOf(mitra) || '-'} <Chat {...mitra} />
  </p>
)

/** A number that begins with neither 0 nor 62 is taken for an Indonesian one, too, unless it has a plus. */
const buildWhatsAppChatLink = (phone: string) =>
  buildWaChatLink(isForeignNumber(phone) ? phone : `62${toWaNumber(phone).replace(/^62/, '')}`)

/**
 * Renders nothing without a number. The link builder above takes a leading 62 off before it puts
 * one in front, so a number that already has it does not end up with 6262.
 */
function Chat(mitra: Mitra) {
  const phone = phoneOf(mitra)
  if (!phone) return null
  return (
    <a href={buildWhatsAppChatLink(phone)} target="_blank" rel="noreferrer" title={`Chat via WhatsApp (${phone})`}>
      <Badge variant="success">WA</Badge>
    </a>
  )
}

export function Quota({ mitra }: { mitra: Mitra }) {
  const { label, variant } = quotaState(mitra)
  return <Badge variant={variant}>{label}</Badge>
}

/**
 * `daysLeft` exists only in the 'ending' state, so it can be read only after that check; 12 days
 * left give 'Sisa 12 Hari'. Partners with no agreement and with a lapsed one look different here,
 * though the filter puts them together.
 */
export function MouBadge(agreement: Agreement) {
  const mou = getMouState(agreement)
  if (mou.state === 'ending') return <Badge variant="warning">Sisa {mou.daysLeft} Hari</Badge>
  if (mou.state === 'none') return <Badge>Belum Ada MoU</Badge>
  return mou.state === 'lapsed' ? <Badge variant="danger">Expired</Badge> : <Badge variant="success">MoU Aktif</Badge>
}

/**
 * For an address that `isSafeLink` refuses the result is `false`, which React renders as nothing,
 * so such an address does not reach `href`.
 */
export const MouLink = ({ url }: { url: string }) =>
  isSafeLink(url) && (
    <a
      href={resolveMediaUrl(url)}
      target="_blank"
      rel="noreferrer"
      aria-label="Buka Berkas MoU"
      title="Buka Berkas MoU"
      className="target text-work-ink"
    >
      <ExternalLink className="size-4" aria-hidden />
    </a>
  )

/**
 * Works on its own copy of the quota, taken when it opens. A refetch does not overwrite what is
 * being typed, and nothing is written before Enter or the tick; Escape and the cross drop the
 * change.
 */
function QuotaEditor({ mitra, onClose }: { mitra: Mitra; onClose: () => void }) {
  const [quota, setQuota] = useState(mitra.kuota_pkl)
  const write = useSaveMitra('Kuota PKL berhasil diperbarui')
  // Keeps the quota between 0 and 999, so one more than 999 stays 999. An emptied input parses to
  // NaN, which `|| 0` has to catch first, as `Math.min` and `Math.max` would pass it on.
  const change = (next: number) => setQuota(Math.max(0, Math.min(999, next || 0)))
  // The Enter key does not go through the button, so the check for a pending write is made here to
  // keep a second press from sending it again. The record holds the quota alone, and the editor
  // stays open if the write fails.
  const save = () =>
    !write.isPending && write.mutate({ id: mitra.id, record: { kuota_pkl: quota } }, { onSuccess: onClose })
  return (
    <div className="flex items-center">
      <IconButton small icon={Minus} label="Kurang 1" onClick={() => change(quota - 1)} />
      <AppInput
        // oxlint-disable-next-line jsx-a11y/no-autofocus -- it takes the place of the button that opened it
        autoFocus
        aria-label={`Kuota ${mitra.nama}`}
        inputMode="numeric"
        className="h-control-sm w-12 px-1 text-center"
        value={quota}
        onChange={({ target }) => change(Number.parseInt(target.value))}
        onKeyDown={({ key }) => (key === 'Enter' ? save() : key === 'Escape' && onClose())}
      />
      <IconButton small icon={Plus} label="Tambah 1" onClick={() => change(quota + 1)} />
      <IconButton small icon={Check} label="Simpan Kuota (Enter)" isLoading={write.isPending} onClick={save} />
      <IconButton small icon={X} label="Batal (Esc)" onClick={onClose} />
    </div>
  )
}
