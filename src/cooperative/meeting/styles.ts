/** For a card's head whose buttons move below the title on a phone. */
export const wrappingHead = 'flex-wrap py-2 *:first:min-w-40'
