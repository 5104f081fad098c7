/*
 * Wraps the member and coach requests as mutations with their messages. Member writes also name
 * `nilai-eskul`, because the grade sheets list the members too; coach writes name `struktur`,
 * which the coaches query has among its `shows`.
 */
import { useWrite } from '@/core/cache'

import {
  addAnggotaKegiatanEskul,
  addPembinaKegiatanEskul,
  removeAnggotaKegiatanEskul,
  removePembinaKegiatanEskul,
} from './api'

type Joining = { eskulId: string; siswaIds: string[] }
type Coaching = { eskulId: string; guruId: string }

export const useAddMembers = () =>
  useWrite(
    ({ eskulId, siswaIds }: Joining) => addAnggotaKegiatanEskul(eskulId, siswaIds),
    ['anggota-eskul', 'nilai-eskul'],
    {
      done: 'Anggota berhasil ditambahkan',
    },
  )

export const useRemoveMember = () =>
  useWrite(({ id }: { id: string }) => removeAnggotaKegiatanEskul(id), ['anggota-eskul', 'nilai-eskul'], {
    done: 'Anggota berhasil dikeluarkan',
    failed: 'Gagal mengeluarkan anggota',
  })

/**
 * Assigns one teacher at a time, wrapped in a list because the request takes several.
 */
export const useAddCoach = () =>
  useWrite(({ eskulId, guruId }: Coaching) => addPembinaKegiatanEskul(eskulId, [guruId]), ['struktur'], {
    done: 'Pembina berhasil ditugaskan',
  })

export const useRemoveCoach = () =>
  useWrite(({ id }: { id: string }) => removePembinaKegiatanEskul(id), ['struktur'], {
    done: 'Penugasan pembina dihapus',
    failed: 'Gagal menghapus penugasan pembina',
  })
