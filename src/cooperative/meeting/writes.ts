/*
 * Hooks for everything that changes a meeting. Apart from check-in, each gives `useWrite` its
 * request, the shared `changes` and its messages, so a new write that leaves out `changes` would
 * not refresh what is on screen in the same way. What is fixed while a component is shown, such as
 * the meeting, is an argument of the hook; what differs from click to click is an argument of the
 * write.
 */
import { useMutation } from '@tanstack/react-query'

import { invalidateCoopRatMeeting as changes } from '@/cooperative/rules'
import { useWrite } from '@/core/cache'

import { ratApi, type AgendaValues, type MinuteValues, type ResolutionValues, type VoteValues } from './api'
import type { RatAgendaStatus, RatCheckIn, RatMeetingStatus, RatVotingStatus } from './rules'

/**
 * For writes that learn their row only when called, so that one hook can serve a whole list.
 */
type Id = { id: string }

export const useCreateMeeting = () => useWrite(ratApi.create, changes, { done: 'Rapat anggota berhasil dibuat.' })

/**
 * The request resolves to the label instead of the server's answer, because `done` builds its
 * message from the result. If the status is refused, `then` is skipped and no label gets through.
 */
export const useAdvanceMeeting = (meetingId: string) =>
  useWrite(
    ({ status, label }: { status: RatMeetingStatus; label: string }) =>
      ratApi.setStatus(meetingId, status).then(() => label),
    changes,
    { done: (label) => `${label} berhasil.`, failed: 'Gagal mengubah status sidang' },
  )

export const useResyncQuorum = () =>
  useWrite(ratApi.resyncQuorum, changes, {
    done: 'Basis kuorum disamakan dengan jumlah anggota aktif.',
    failed: 'Gagal menyinkronkan kuorum',
  })

export const useSaveRules = (meetingId: string) =>
  useWrite((description: string) => ratApi.saveRules(meetingId, description), changes, {
    done: 'Ketentuan khusus tata tertib sidang berhasil disimpan!',
  })

/** A queue is waiting at the door: the caller reads roster and quorum again, and waits for neither. */
export const useCheckIn = (meetingId: string) =>
  useMutation({ mutationFn: (person: RatCheckIn) => ratApi.checkIn(meetingId, person) })

/**
 * The id belongs to the hook, not to the call: without one the values are saved as a new item.
 */
export const useSaveAgenda = (meetingId: string, id?: string) =>
  useWrite((values: AgendaValues) => ratApi.saveAgenda(meetingId, id, values), changes, {
    done: 'Butir acara berhasil disimpan.',
  })

/**
 * Uses the same request as the form but sends the status alone, so the item's title, order and
 * other fields are not part of the change.
 */
export const useSetAgendaStatus = (meetingId: string) =>
  useWrite(
    ({ id, status }: Id & { status: RatAgendaStatus }) => ratApi.saveAgenda(meetingId, id, { status }),
    changes,
    {
      done: 'Status tahapan agenda berhasil diperbarui!',
      failed: 'Gagal mengubah status agenda',
    },
  )

export const useRemoveAgenda = (meetingId: string) =>
  useWrite(({ id }: Id) => ratApi.removeAgenda(meetingId, id), changes, {
    done: 'Butir agenda sidang berhasil dihapus.',
    failed: 'Gagal menghapus butir agenda',
  })

/**
 * The nine in the message is fixed text, not counted from the answer: it has to be changed along
 * with the preset. The message is also the same whether or not a reset was forced.
 */
export const useAgendaPreset = (meetingId: string) =>
  useWrite((forceReset: boolean) => ratApi.presetAgendas(meetingId, forceReset), changes, {
    done: 'Susunan 9 Agenda Standar RAT Koperasi berhasil disinkronkan!',
    failed: 'Gagal memuat preset agenda',
  })

export const useDraftResolution = (meetingId: string) =>
  useWrite(({ id }: Id) => ratApi.draftResolution(meetingId, id), changes, {
    done: 'Draf Surat Ketetapan Resmi (TAP RAT) otomatis berhasil diterbitkan!',
    failed: 'Gagal menerbitkan TAP RAT otomatis',
  })

/**
 * As with agenda items, a missing id means a new resolution; here the message tells the two cases
 * apart.
 */
export const useSaveResolution = (meetingId: string, id?: string) =>
  useWrite((values: ResolutionValues) => ratApi.saveResolution(meetingId, id, values), changes, {
    done: id ? 'Ketetapan resmi RAT berhasil diperbarui!' : 'Ketetapan resmi RAT berhasil didokumentasikan!',
  })

export const useRemoveResolution = (meetingId: string) =>
  useWrite(({ id }: Id) => ratApi.removeResolution(meetingId, id), changes, {
    done: 'Surat ketetapan keputusan berhasil dihapus.',
    failed: 'Gagal menghapus ketetapan',
  })

/**
 * The five in this message is fixed text as well.
 */
export const useResolutionPreset = (meetingId: string) =>
  useWrite((forceReset: boolean) => ratApi.presetResolutions(meetingId, forceReset), changes, {
    done: '5 Draf Surat Ketetapan (TAP RAT) standar UU No. 25/1992 berhasil dimuat!',
    failed: 'Gagal memuat preset ketetapan',
  })

/**
 * `proposedTime` is taken out of the values and handed over separately as `timeRecord`, so the
 * form's own values reach the request without it.
 */
export const useSaveMinute = (meetingId: string, id?: string) =>
  useWrite(
    ({ proposedTime, ...values }: MinuteValues & { proposedTime: string }) =>
      ratApi.saveMinute(meetingId, id, values, { timeRecord: proposedTime }),
    changes,
    { done: 'Notulensi berhasil disimpan.' },
  )

export const useRemoveMinute = (meetingId: string) =>
  useWrite(({ id }: Id) => ratApi.removeMinute(meetingId, id), changes, {
    done: 'Notulensi berhasil dihapus.',
    failed: 'Gagal menghapus notulensi',
  })

/**
 * Creating a session does not start it: as the message says, that is a step of its own, which goes
 * through the status write below.
 */
export const useCreateVote = (meetingId: string) =>
  useWrite((values: VoteValues) => ratApi.createVote(meetingId, values), changes, {
    done: 'Sesi voting disiapkan. Tekan "Mulai Voting" untuk menerima suara.',
  })

/**
 * Needs no meeting, since the session's id alone addresses the request. The same holds for
 * removing a session and for casting a ballot.
 */
export const useSetVoteStatus = () =>
  useWrite(({ id, status }: Id & { status: RatVotingStatus }) => ratApi.setVoteStatus(id, status), changes, {
    done: 'Status sesi voting diperbarui.',
    failed: 'Gagal mengubah status sesi voting',
  })

export const useRemoveVote = () =>
  useWrite(({ id }: Id) => ratApi.removeVote(id), changes, {
    done: 'Sesi voting dihapus.',
    failed: 'Gagal menghapus sesi voting',
  })

/**
 * The session is fixed by the hook and only the chosen option comes with the call, so each session
 * shown needs a hook of its own.
 */
export const useCastBallot = (sessionId: string) =>
  useWrite((optionId: string) => ratApi.vote(sessionId, optionId), changes, {
    done: 'Suara Anda berhasil tercatat secara rahasia dan sah!',
    failed: 'Gagal mengirim suara',
  })
