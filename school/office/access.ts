/** Writes the school's letters. */
export const clerk = 'correspondence.outbox.manage'

/**
 * Holds the clerk's right as well, which thereby reaches letterReaders through the spread.
 */
export const outboxReaders = ['correspondence.outbox.view', clerk, 'correspondence.outbox.sign']
export const inboxReaders = ['correspondence.inbox.view', 'correspondence.inbox.manage']
export const letterReaders = [...inboxReaders, ...outboxReaders]
