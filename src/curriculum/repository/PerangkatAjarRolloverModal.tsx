/*
 * Copies teaching documents from one school year to another with a single rollover request. The
 * target year comes from the props or else is the active year, the source is the user's pick or
 * else a year worked out from the target, and the teacher comes from the props or from a selector,
 * depending on isGuruContext. These values are derived on each render and not stored, so they
 * follow the list of years when it arrives. The button stays disabled until both years are known.
 */
import { useState } from 'react'

import { useTahunPelajaranOptions } from '@/academic/periods/queries'
import { useWrite } from '@/core/cache'
import { kurikulumApi } from '@/curriculum/api'
import { useGuruOptions } from '@/teachers/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { ChoiceCards } from '@/ui/controls/ChoiceCards'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { Modal, ModalBody, ModalFooter } from '@/ui/dialog/Modal'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { defaultSourceYear } from './rules'
import { documentKinds } from './writes'

/**
 * The values are what the request sends as mode. Because of `as const` they stay literal types,
 * from which the mode state below takes its own type.
 */
const modes = [
  {
    value: 'skip_existing',
    title: 'Lewati jika ada (Rekomendasi)',
    text: 'Dokumen yang sudah diunggah di tahun target tidak akan diubah/ditimpa.',
  },
  {
    value: 'overwrite',
    title: 'Perbarui / Timpa',
    text: 'Dokumen jenis sama di tahun target akan diperbarui dengan berkas tahun sumber.',
  },
] as const
const everybody = '✨ Seluruh Guru Pendidik (Salin Massal)'

type Props = {
  onClose: () => void
  onSuccess?: (data: unknown) => void
  currentTargetTpId?: string
  currentGuruId?: string
  currentGuruNama?: string | null
  isGuruContext?: boolean
}

export default function PerangkatAjarRolloverModal({ onClose, onSuccess, isGuruContext = false, ...current }: Props) {
  const { rawList: years, activeYear } = useTahunPelajaranOptions()
  // Not asked for in a teacher's context, where the selector that would show them is not rendered.
  const educators = useGuruOptions({ enabled: !isGuruContext }).rawList
  // Undefined means that nothing was picked yet, which is not the same as the blank option ''.
  const [chosenSource, setSource] = useState<string>()
  const [chosenGuru, setGuru] = useState('')
  const [mode, setMode] = useState<(typeof modes)[number]['value']>('skip_existing')
  const copy = useWrite(kurikulumApi.rolloverPerangkatAjar, documentKinds, {
    // The server's message goes first, since it can tell the counts, such as '1 dokumen disalin, 0
    // dilewati.'
    done: ({ message }) => message || 'Perangkat ajar berhasil disalin!',
    failed: 'Terjadi kesalahan saat menyalin perangkat ajar',
  })

  // Stays '' while neither the prop nor an active year is there, and that disables the copy
  // button.
  const target = current.currentTargetTpId || activeYear?.id || ''
  // The `??` lets a picked '' stand, so choosing the blank option clears the source instead of
  // bringing the default back. For the target 2026/2027 the default is 2025/2026, if the list has
  // it.
  const source = chosenSource ?? defaultSourceYear(years, target)
  const guru_id = isGuruContext ? current.currentGuruId : chosenGuru
  // The target is left out, so that a year cannot be picked as the source of its own copy.
  const sources = years
    .filter(({ id }) => id !== target)
    .map(({ id, tahun, is_active }) => ({ value: id, label: is_active ? `${tahun} (Aktif)` : tahun }))
  const teachers = educators.map(({ id, nama_guru, nip }) => ({
    value: id,
    label: nip ? `${nama_guru} (${nip})` : nama_guru,
  }))

  // The option for all teachers has the value '', which spreads nothing here, so that request
  // carries no guru_id key at all.
  const submit = () =>
    copy.mutate(
      { source_tahun_pelajaran_id: source, target_tahun_pelajaran_id: target, mode, ...(guru_id && { guru_id }) },
      {
        // The caller gets the data first, while this dialog is still open.
        onSuccess: ({ data }) => {
          onSuccess?.(data)
          onClose()
        },
      },
    )

  return (
    <Modal
      onClose={onClose}
      disableClose={copy.isPending}
      size="2xl"
      title="Salin Perangkat Ajar dari Tahun Lalu (Rollover)"
      description="Duplikasi perangkat ajar (ATP, Modul Ajar, Silabus, Prota/Promes) dari tahun pelajaran sebelumnya ke tahun pelajaran aktif."
    >
      <ModalBody>
        <p className="rounded-lg bg-info-soft p-3 text-sm text-info-ink sm:col-span-2">
          <b>Siklus 1-Klik Rollover:</b> Berkas dan susunan perangkat ajar dari tahun lalu akan disalin secara otomatis
          ke tahun pelajaran baru dengan status <b>Menunggu Review (Pending)</b> agar dapat diverifikasi oleh Kurikulum.
        </p>
        <FieldFrame label="Tahun Sumber (Asal Salinan)">
          <Select
            options={[{ value: '', label: '-- Pilih Tahun Sumber --' }, ...sources]}
            value={source}
            onChange={setSource}
          />
        </FieldFrame>
        <FieldFrame label="Tahun Target (Tujuan Salinan)">
          <AppInput readOnly value={years.find(({ id }) => id === target)?.tahun ?? 'Tahun Pelajaran Aktif'} />
        </FieldFrame>
        {isGuruContext ? (
          <p className="sm:col-span-2">Guru: {current.currentGuruNama || 'Pendidik Saya'}</p>
        ) : (
          <FieldFrame
            label="Cakupan Pendidik / Guru"
            className="sm:col-span-2"
            hint="Pilih guru tertentu untuk menyalin berkas milik guru tersebut, atau pilih 'Seluruh Guru' untuk rollover serentak satu sekolah."
          >
            <SearchableSelect
              placeholder={everybody}
              emptyMessage="Tidak ditemukan."
              options={[{ value: '', label: everybody }, ...teachers]}
              value={chosenGuru}
              onValueChange={setGuru}
            />
          </FieldFrame>
        )}
        <ChoiceCards
          legend="Penanganan Dokumen yang Sudah Ada"
          name="mode"
          className="sm:col-span-2"
          choices={modes}
          value={mode}
          onChange={setMode}
        />
      </ModalBody>
      <ModalFooter>
        <AppButton variant="outline" disabled={copy.isPending} onClick={onClose}>
          Batal
        </AppButton>
        <AppButton disabled={!source || !target || copy.isPending} onClick={submit}>
          {copy.isPending ? 'Sedang Menyalin...' : 'Salin Sekarang'}
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
