import toast from 'react-hot-toast'

import type { PresetJurusan, ProgramPreset } from '@/academic/presets/rules'
import { useWrite } from '@/core/cache'
import type { Payload } from '@/core/records'
import { Failure } from '@/core/request'

import { jurusanApi, programKeahlianApi } from './api'
import { isSameMajor, type Jurusan, type WizardRequest } from './rules'

/** Changes the major with this id, or creates one. */
export const useSaveJurusan = (id?: string) =>
  useWrite((jurusan: Payload<Jurusan>) => jurusanApi.save(id, jurusan), ['jurusan'], {
    done: id ? 'Jurusan berhasil diperbarui' : 'Jurusan berhasil dibuat',
  })

export const useDeleteJurusan = () =>
  useWrite(({ id }: { id: string }) => jurusanApi.remove(id), ['jurusan'], {
    done: ({ message }) => message || 'Jurusan berhasil dihapus',
    failed: 'Gagal menghapus jurusan',
  })

export const useUploadLogo = () =>
  useWrite(
    async (file: File) => {
      const url = await jurusanApi.uploadLogo(file)
      if (!url) throw new Failure('') // kept somewhere, but nobody would find it
      return url
    },
    [],
    { done: 'Logo jurusan berhasil diunggah', failed: 'Gagal mengunggah logo jurusan' },
  )

type ProgramFields = { [Field in 'nama' | 'kode' | 'singkatan' | 'bidang_keahlian']: string | null }

/** Changes the programme with this id, or creates one. */
export const useSaveProgram = (id?: string) =>
  useWrite((program: ProgramFields) => programKeahlianApi.save(id, program), ['program-keahlian', 'jurusan'], {
    done: id ? 'Program Keahlian diperbarui' : 'Program Keahlian ditambahkan',
  })

/** Creates programmes and their majors in one go. */
export const useCreateFromCatalog = () =>
  useWrite((data: WizardRequest) => jurusanApi.bulkCreateJurusanWizard(data), ['jurusan'], {
    done: 'Berhasil menambahkan Program & Konsentrasi Keahlian secara massal.',
  })

/** Finds the programme that a preset belongs to among the school's, or adds it there. Answers with its id. */
export const useProgramOfPreset = () =>
  useWrite(
    async ({ major, program }: { major: PresetJurusan; program: ProgramPreset }) => {
      // Asked anew: without the list, or with an old one, the school would get the programme twice.
      const known = (await programKeahlianApi.getAll({})).find((one) => isSameMajor(one, program))
      if (known) {
        toast.success(`Autofill berhasil untuk jurusan ${major.nama}`)
        return known.id
      }
      const { nama, kode, singkatan, bidang_keahlian } = program
      const id = toast.loading(`Mendaftarkan Program Keahlian induk "${nama}" otomatis...`)
      const fields: ProgramFields = {
        nama,
        kode: kode || null,
        singkatan: singkatan || null,
        bidang_keahlian: bidang_keahlian || null,
      }
      const { data } = await programKeahlianApi.create(fields).finally(() => toast.remove(id))
      toast.success(`Autofill berhasil! Program Keahlian "${nama}" otomatis didaftarkan.`)
      return data.id
    },
    ['jurusan'],
  )
