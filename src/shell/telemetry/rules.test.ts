/*
 * Checks which model and system are read from browser texts, including the fallbacks for a browser
 * that names neither.
 */
import { expect, test } from 'vitest'

import { parseDeviceModelAndOs } from './rules'

const phone = (text: string) => `Mozilla/5.0 (Linux; ${text}) AppleWebKit/537.36 Chrome/126.0 Mobile`

// The Redmi row with a build number matters because the name pattern runs on over spaces and
// letters up to the slash; the trailing `Build` has to be cut off again.
test.each([
  [phone('Android 11; SM-A515F'), 'Samsung (SM-A515F)', 'Android 11'],
  [phone('Android 10; Redmi Note 9'), 'Xiaomi Redmi Note 9', 'Android 10'],
  [phone('Android 10; Redmi Note 9 Build/QP1A.190711.020; wv'), 'Xiaomi Redmi Note 9', 'Android 10'],
  [phone('Android 12; V2027'), 'Vivo (V2027)', 'Android 12'],
  [phone('Android 12; Infinix X6511B'), 'Infinix X6511B', 'Android 12'],
  [phone('Android 12; Pixel 6 Build/SD1A'), 'Pixel 6', 'Android 12'],
  ['Mozilla/5.0 (iPhone; CPU iPhone OS 16_4_1 like Mac OS X) Mobile/15E148', 'Perangkat Mobile', 'iOS 16.4.1'],
  ['Mozilla/5.0 (X11; Linux x86_64) Chrome/126.0', 'Perangkat Mobile', 'Android'],
])('%s', (agent, model, os) => {
  expect(parseDeviceModelAndOs(agent)).toEqual({ model, os })
})
