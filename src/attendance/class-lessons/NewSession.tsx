/*
 * Holds the state of a session being entered by hand and leaves its drawing to `SesiCreateModal`.
 * The form starts from the props, is checked by `problemOf` at each render, and goes to the server
 * only when no problem is left. After a successful write the parent first learns the day and then
 * closes the dialog.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { useMapelOptions } from '@/academic/subjects/queries'
import { errorText } from '@/core/request'
import { getServerNow, toTenantDateTimeLocal } from '@/core/time'
import { useGuruOptions } from '@/teachers/queries'

import { activityKindsQuery } from './queries'
import { normalizeDateTimeWithTanggal, problemOf, type PetugasForm } from './rules'
import { SesiCreateModal } from './SesiCreateModal'
import { useCreateSesi } from './writes'

type Props = {
  tanggal: string
  kelasId?: string
  guruId?: string
  kelasOptions: { value: string; label: string }[]
  onCreated: (tanggal: string) => void
  onClose: () => void
}

/** From now on, for two lesson hours or until the day ends. */
function blankOf({ tanggal, kelasId = '', guruId = '' }: Props): PetugasForm {
  const now = getServerNow().getTime()
  // `slice(11)` cuts the date and the `T` off, leaving the time. From 23:00 the end would be
  // 00:30, which as text is smaller than the start, so the form gets 23:59 and stays within one
  // day.
  const [from, to] = [now, now + 90 * 60_000].map((at) => toTenantDateTimeLocal(at).slice(11)) as [string, string]
  return {
    kelas_id: kelasId,
    jenis_kegiatan: 'KBM',
    tanggal,
    guru_id: guruId,
    mapel_id: '',
    waktu_mulai: `${tanggal}T${from}`,
    waktu_selesai: `${tanggal}T${to > from ? to : '23:59'}`,
  }
}

/** A session that the timetable does not have: its form, its lists and its saving. */
export default function NewSession(props: Props) {
  // The initialiser runs once, so later changes of the props do not overwrite what was typed.
  const [form, setForm] = useState(() => blankOf(props))
  // Keeps the message about an empty form back until the first try; after that it follows each
  // edit.
  const [isTried, setTried] = useState(false)
  const create = useCreateSesi()
  const { data: kinds = [] } = useQuery(activityKindsQuery())
  const guru = useGuruOptions()
  const mapel = useMapelOptions()
  const problem = problemOf(form)

  function save() {
    setTried(true)
    if (problem) return
    create.mutate(form, {
      onSuccess: () => {
        // The day may have been changed in the form, so the form's own is reported.
        props.onCreated(form.tanggal)
        props.onClose()
      },
    })
  }
  return (
    <SesiCreateModal
      onClose={props.onClose}
      petugasForm={form}
      setPetugasForm={setForm}
      kelasOptions={props.kelasOptions}
      jenisOptions={[...new Set(['KBM', ...kinds.map(({ nama }) => nama)])].map((value) => ({ value, label: value }))}
      guruOptions={guru.options}
      mapelOptions={mapel.options}
      reading={{ guru, mapel }}
      error={(isTried && problem) || (create.error ? errorText(create.error, 'Gagal membuat sesi') : undefined)}
      onSave={save}
      creatingSession={create.isPending}
      normalizeDateTimeWithTanggal={normalizeDateTimeWithTanggal}
    />
  )
}
