/*
 * Passes the signals of a call between its two ends by way of a `call` row. Initiating writes the
 * row, accepting fills in `callee_page`, and later signals look the row up to learn who is at the
 * other end. A null `callee_page` therefore means that the call still rings, which accepting and
 * disconnecting both depend on. Rejecting, ending, or a disconnect during the ringing removes the
 * row, and signals that come after it are refused.
 */
import { account, insiders } from '../../engine/access.ts'
import { forbidden, received, text, type Call, type Family } from '../../engine/action.ts'
import { is, required } from '../../engine/body.ts'

const callId = required(is.id)

/** The call that the sender is part of, and who is at its other end, whomever the payload names. */
function ownCall({ records, user }: Call, id: string) {
  const line = records.get('call', id)
  // A call that does not exist and a call of two other people are refused alike, so the refusal
  // does not tell which ids are in use.
  if (!line || ![line.caller_id, line.callee_id].includes(user.id)) throw forbidden()
  const isCaller = line.caller_id === user.id
  return { line, isCaller, other: account(isCaller ? line.callee_id : line.caller_id) }
}

/** Calls between two members of one school. It passes their signals on, and nothing else. */
export const calls: Family = {
  actions: [],
  receives: [
    received({
      event: 'call:initiate',
      who: insiders,
      body: {
        callId,
        targetUserId: required(is.id),
        threadId: is.id,
        callType: is.oneOf('AUDIO', 'VIDEO'),
        offer: is.json,
      },
      run: ({ records, user, body: { targetUserId, ...call }, connection, online, announce }) => {
        // A second call under a used id would overwrite the row of the first, and a call to
        // oneself would have the same account at both ends.
        if (records.get('call', call.callId) || targetUserId === user.id) throw forbidden()
        // With nobody there to hear the ring, the caller is told at once and no row is written, so
        // nothing is left to clear away.
        if (!online(records.school).some(({ userId }) => userId === targetUserId)) {
          return announce(
            'call:rejected',
            { callId: call.callId, reason: 'Pengguna sedang tidak daring' },
            account(user.id),
          )
        }
        records.put('call', {
          id: call.callId,
          caller_id: user.id,
          callee_id: targetUserId,
          caller_page: text(connection),
          callee_page: null,
        })
        const caller = {
          callerId: user.id,
          callerName: user.full_name,
          callerRole: user.role.name,
          callerAvatar: user.avatar_url,
        }
        // The payload's callId, threadId, callType and offer are passed on as sent. Who calls is
        // taken from the connection's user.
        announce('call:incoming', { ...call, ...caller }, account(targetUserId))
      },
    }),
    received({
      event: 'call:accepted',
      who: insiders,
      body: { callId, answer: is.json },
      run: (call) => {
        const { line, isCaller, other } = ownCall(call, call.body.callId)
        // The callee alone accepts, and once: if two of his pages answer, the second finds
        // `callee_page` filled and is refused, so the first answer stands.
        if (isCaller || line.callee_page) throw forbidden()
        call.records.put('call', { ...line, callee_page: text(call.connection) })
        call.announce('call:accepted', call.body, other)
        // The callee's other pages stop ringing.
        call.announce('call:accepted', { callId: line.id }, account(call.user.id))
      },
    }),
    received({
      event: 'call:ice_candidate',
      who: insiders,
      body: { callId, candidate: is.json },
      // Either end may send candidates, while it rings as well as later, since membership of the
      // call is all that is checked.
      run: (call) => call.announce('call:ice_candidate', call.body, ownCall(call, call.body.callId).other),
    }),
    ...['call:rejected', 'call:ended'].map((event) =>
      received({
        event,
        who: insiders,
        body: { callId, reason: is.text, durationSeconds: is.number },
        run: (call) => {
          // The row must be read before it is removed, as it tells who the other end is. The
          // sender's own account is told too, for his other pages. If both hang up at once, the
          // second finds no row and is refused.
          const { line, other } = ownCall(call, call.body.callId)
          call.records.remove('call', line.id)
          call.announce(event, call.body, [other, account(call.user.id)])
        },
      }),
    ),
    received({
      // A call that runs needs the school no longer. One that still rings would ring for ever.
      event: 'disconnect',
      who: insiders,
      body: {},
      run: ({ records, user, connection, online, announce }) => {
        const [mine] = online(records.school).filter(({ userId }) => userId === user.id)
        // No entry, or a count of one, is taken for the callee's last page. With two pages open
        // the other can still answer, so his calls go on ringing.
        const isLastPage = !mine || mine.tabsCount <= 1
        for (const line of isLastPage ? records.find('call', { callee_id: user.id }) : []) {
          if (line.callee_page) continue
          records.remove('call', line.id)
          const reason = 'Koneksi penerima terputus'
          announce('call:rejected', { callId: line.id, reason }, account(line.caller_id))
        }
        // For the caller it is the page that placed the call that counts, not the last one:
        // closing it stops the ringing even if he has another open.
        for (const line of records.find('call', { caller_page: connection })) {
          if (line.callee_page) continue
          records.remove('call', line.id)
          announce('call:ended', { callId: line.id }, account(line.callee_id))
        }
      },
    }),
  ],
}
