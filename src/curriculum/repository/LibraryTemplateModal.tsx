import { useState } from 'react'
import { z } from 'zod'

import { useWrite } from '@/core/cache'
import { kurikulumApi } from '@/curriculum/api'
import { JENJANG_TINGKAT_MAP, type LibraryTemplate } from '@/curriculum/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { Modal, ModalBody, ModalFooter } from '@/ui/dialog/Modal'

import { templateKinds, templateLevels } from './rules'

const schema = z.object({
  jenjang: z.string().min(1, 'Jenjang wajib dipilih'),
  nama_mapel: z.string().trim().min(2, 'Nama mata pelajaran minimal 2 karakter'),
  judul: z.string().trim().min(3, 'Judul template minimal 3 karakter'),
  jenis: z.string().min(1, 'Jenis dokumen wajib dipilih'),
  tingkat: z.number(),
  fase: z.string(),
  topik: z.string().trim().min(2, 'Topik wajib diisi'),
  deskripsi: z.string().nullish(),
})
const blank = { jenjang: 'SMK', nama_mapel: '', judul: '', jenis: 'MODUL_AJAR', tingkat: 10, topik: '', deskripsi: '' }
const texts = [
  ['judul', 'Judul'],
  ['nama_mapel', 'Mata Pelajaran'],
  ['topik', 'Topik'],
  ['deskripsi', 'Deskripsi'],
] as const

export default function LibraryTemplateModal({
  template,
  onClose,
}: {
  template?: LibraryTemplate
  onClose: () => void
}) {
  const [form, setForm] = useState({ ...blank, ...template })
  const [isTried, setTried] = useState(false)
  const save = useWrite(
    (data: z.infer<typeof schema>) =>
      template ? kurikulumApi.updateLibraryTemplate(template.id, data) : kurikulumApi.createLibraryTemplate(data),
    ['perangkat-library'],
    { done: 'Template berhasil disimpan', failed: 'Gagal menyimpan template' },
  )
  const grades = JENJANG_TINGKAT_MAP[form.jenjang as keyof typeof JENJANG_TINGKAT_MAP] ?? JENJANG_TINGKAT_MAP.ALL
  const { tingkat, fase } = grades.find((one) => one.tingkat === form.tingkat) ?? grades[0]!
  const { data, error } = schema.safeParse({ ...form, tingkat, fase })
  const errorOf = (name: string) => isTried && error?.issues.find(({ path }) => path[0] === name)?.message
  return (
    <Modal title={template ? 'Ubah Template' : 'Tambah Template'} size="2xl" onClose={onClose}>
      <ModalBody>
        {texts.map(([name, label]) => (
          <FieldFrame key={name} label={label} required={name !== 'deskripsi'} error={errorOf(name)}>
            <AppInput value={form[name] ?? ''} onChange={({ target }) => setForm({ ...form, [name]: target.value })} />
          </FieldFrame>
        ))}
        <FieldFrame label="Jenis Dokumen" error={errorOf('jenis')}>
          <Select options={templateKinds} value={form.jenis} onChange={(jenis) => setForm({ ...form, jenis })} />
        </FieldFrame>
        <FieldFrame label="Jenjang" error={errorOf('jenjang')}>
          <Select options={templateLevels} value={form.jenjang} onChange={(jenjang) => setForm({ ...form, jenjang })} />
        </FieldFrame>
        <FieldFrame label="Kelas dan Fase">
          <Select
            options={grades.map((one) => ({ value: one.tingkat, label: one.label }))}
            value={tingkat}
            onChange={(grade) => setForm({ ...form, tingkat: grade })}
          />
        </FieldFrame>
      </ModalBody>
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Batal
        </AppButton>
        <AppButton
          isLoading={save.isPending}
          onClick={() => (data ? save.mutate(data, { onSuccess: onClose }) : setTried(true))}
        >
          Simpan
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
