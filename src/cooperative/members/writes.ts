/*
 * Pairs each writing call of `memberApi` with the cache keys handed to `useWrite` and, where
 * given, the messages for its outcome. A screen that shows data under a key not named here is not
 * told of the write.
 */
import { invalidateCoopMembers } from '@/cooperative/rules'
import { useWrite } from '@/core/cache'

import { memberApi } from './api'

// What is typed for an internal member may complete the school's own record.
export const useAddMember = () =>
  useWrite(memberApi.create, [...invalidateCoopMembers, 'siswa', 'guru'], { done: 'Anggota berhasil ditambahkan.' })

export const useQuickRegistration = () => useWrite(memberApi.create, invalidateCoopMembers)

export const useAddMembers = () =>
  useWrite(memberApi.createMany, invalidateCoopMembers, { done: 'Anggota berhasil ditambahkan.' })

export const useImportMembers = () => useWrite(memberApi.import, invalidateCoopMembers)

/**
 * Names 'coop-members' alone, where the other writes pass the whole shared list.
 */
export const useChangePin = () =>
  useWrite(memberApi.changePin, ['coop-members'], { done: 'PIN transaksi berhasil diubah.' })

export const useTermination = () =>
  useWrite(memberApi.terminate, [...invalidateCoopMembers, 'coop-loans'], {
    done: 'Keanggotaan dihentikan dan seluruh simpanan dibayarkan.',
  })

export const useVerification = () =>
  useWrite(memberApi.verify, invalidateCoopMembers, {
    done: 'Keanggotaan berhasil diverifikasi.',
    failed: 'Gagal memverifikasi anggota.',
  })
