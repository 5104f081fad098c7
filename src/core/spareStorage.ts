// Browsers may be told to keep nothing, and cheap phones run out of space. The application then remembers by itself:
// for this tab where that works, else until the page is closed. Loaded before anything reads a storage.

type Room = Pick<Storage, 'getItem' | 'setItem' | 'removeItem'>

/** Room for the values of a session, which are its largest. */
const probe = 'x'.repeat(20_000)

function open(name: 'localStorage' | 'sessionStorage') {
  let own: Storage | undefined
  try {
    own = globalThis[name]
    own.setItem('probe', probe)
    own.removeItem('probe')
    return { own, works: true }
  } catch {
    return { own, works: false }
  }
}

function memory(): Room {
  const values = new Map<string, string>()
  return {
    getItem: (key) => values.get(key) ?? null,
    setItem: (key, value) => void values.set(key, value),
    removeItem: (key) => void values.delete(key),
  }
}

/** Keeps elsewhere what does not fit; what was there before can still be read. */
function extend(own: Storage | undefined, room: Room): Room {
  const spare = (key: string) => `spare:${key}`
  return {
    getItem: (key) => room.getItem(spare(key)) ?? own?.getItem(key) ?? null,
    setItem(key, value) {
      own?.removeItem(key)
      room.setItem(spare(key), value)
    },
    removeItem(key) {
      own?.removeItem(key)
      room.removeItem(spare(key))
    },
  }
}

export function provideStorage() {
  const tab = open('sessionStorage')
  const browser = open('localStorage')
  const replace = (name: string, value: Room) => Object.defineProperty(globalThis, name, { value, configurable: true })
  if (!tab.works) replace('sessionStorage', extend(tab.own, memory()))
  if (!browser.works) replace('localStorage', extend(browser.own, tab.works ? tab.own! : memory()))
}

provideStorage()
