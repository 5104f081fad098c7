/*
 * Gives a screen the ways to reach a person: a card, a profile, a new thread, a private chat and a
 * call. One state value decides which dialog is shown, and the dialogs share the same actions.
 * Chats and calls each check that the person is somebody else with an account. A thread that is
 * opened or created is reported through `onThread`, so the screen decides how to show it.
 */
import { lazy, useState } from 'react'

import type { CallType } from '@/communication/calls/rules'
import { calls } from '@/communication/calls/state'
import { useAuthStore } from '@/core/session'
import { OnDemand } from '@/ui/form/OnDemand'

import { MemberProfileModal } from './MemberProfileModal'
import { MemberQuickCard } from './MemberQuickCard'
import type { MemberSummary } from './rules'
import { useCreateDirectChat } from './writes'

const NewThreadModal = lazy(() => import('./NewThreadModal'))

export type Members = ReturnType<typeof useMembers>

/** The ways to reach somebody, the same on the page and in the window. `dialogs` belong into the screen. */
export function useMembers(onThread: (threadId: string) => void) {
  const userId = useAuthStore(({ user }) => user?.id)
  // Each `open` replaces the whole value, so going from the card to the profile closes the card
  // without a step of its own.
  const [dialog, open] = useState<{ card?: MemberSummary; profile?: string; isNew?: true }>({})
  const create = useCreateDirectChat()
  const close = () => open({})
  // An empty id means a person without an account, who can be neither written to nor called.
  const isOther = ({ user_id }: MemberSummary) => !!user_id && user_id !== userId

  function openDirectChat(member: MemberSummary) {
    // `onThread` runs only after the server has answered with an id; a failure leaves the screen
    // where it is.
    if (isOther(member)) create.mutate(member.user_id, { onSuccess: ({ id }) => id && onThread(id) })
  }

  function call(member: MemberSummary, type: CallType, threadId?: string) {
    // Calls name the person by `id`, so `user_id` is renamed and the remaining fields go along
    // unchanged.
    const { user_id: id, ...target } = member
    if (isOther(member)) void calls.actions.startCall({ id, ...target }, type, threadId)
  }

  const actions = {
    onClose: close,
    onMessage: openDirectChat,
    // Calls from a card or profile belong to no thread, so no `threadId` is passed.
    onAudioCall: (member: MemberSummary) => call(member, 'AUDIO'),
    onVideoCall: (member: MemberSummary) => call(member, 'VIDEO'),
  }
  return {
    call,
    showCard: (card: MemberSummary) => open({ card }),
    startThread: () => open({ isNew: true }),
    dialogs: (
      <OnDemand>
        {dialog.card && (
          <MemberQuickCard member={dialog.card} {...actions} onViewInfo={({ user_id }) => open({ profile: user_id })} />
        )}
        {dialog.profile && <MemberProfileModal userId={dialog.profile} {...actions} />}
        {dialog.isNew && <NewThreadModal onClose={close} onCreated={onThread} />}
      </OnDemand>
    ),
  }
}
