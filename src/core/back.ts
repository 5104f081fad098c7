type Listener = (event: PopStateEvent) => void

let listener: Listener | undefined

// The window's listeners are called in the order in which they came: this one must come before the router's.
addEventListener('popstate', (event) => listener?.(event))

/** Hears of the browser's "back" and "forward" before the router does, and may keep them from it. */
export function onBack(next: Listener) {
  listener = next
  return () => {
    if (listener === next) listener = undefined
  }
}
