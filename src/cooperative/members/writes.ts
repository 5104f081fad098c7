import { useRef } from 'react'

import { invalidateCoopMembers } from '@/cooperative/governance/rules'
import { useWrite, type Kind } from '@/core/cache'
import { newId } from '@/core/ids'

import { memberApi } from './api'

/**
 * A write that moves money, made exactly once. Whoever sends the same again after a failure sends the same key: if only
 * the answer was lost, the server repeats it and posts nothing. After a success the same input is a new posting.
 */
export function usePosting<Input, Answer>(
  post: (input: Input, key: string) => Promise<Answer>,
  changes: Kind[],
  texts?: Parameters<typeof useWrite<Input, Answer>>[2],
) {
  const unanswered = useRef(new Map<string, string>())
  const attempt = async (input: Input) => {
    const request = JSON.stringify(input)
    const key = unanswered.current.get(request) ?? newId()
    unanswered.current.set(request, key)
    const answer = await post(input, key)
    unanswered.current.clear()
    return answer
  }
  return useWrite(attempt, changes, texts)
}

// What is typed for an internal member may complete the school's own record.
export const useAddMember = () =>
  useWrite(memberApi.create, [...invalidateCoopMembers, 'siswa', 'guru'], { done: 'Anggota berhasil ditambahkan.' })

export const useQuickRegistration = () => useWrite(memberApi.create, invalidateCoopMembers)

export const useAddMembers = () =>
  useWrite(memberApi.createMany, invalidateCoopMembers, {
    done: ({ count }) => `${count} anggota berhasil ditambahkan.`,
  })

export const useImportMembers = () => useWrite(memberApi.import, invalidateCoopMembers)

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
