/** The first that fits names the phone, by the part in brackets or else by all that was found. */
const models: [pattern: RegExp, name: (found: string) => string][] = [
  [/SM-[a-z\d]+/i, (code) => `Samsung (${code})`],
  [/(?:Redmi|POCO)[\w\s-]*|Mi [\w-]+/i, (name) => `Xiaomi ${name}`],
  [/CPH\d+/i, (code) => `Oppo (${code})`],
  [/RMX\d+/i, (code) => `Realme (${code})`],
  [/\bV\d{4}[a-z]?\b/i, (code) => `Vivo (${code})`],
  [/(?:Infinix|TECNO)[\w\s-]*|\bX\d{3,4}[a-z]?\b/i, (name) => name],
  [/Android [\d.]+;(.+?) Build/i, (name) => name],
]

/** Which phone and system the browser says it runs on. */
export function parseDeviceModelAndOs(agent = navigator.userAgent) {
  let model = 'Perangkat Mobile'
  for (const [pattern, name] of models) {
    const found = pattern.exec(agent)
    if (!found) continue
    model = name((found[1] ?? found[0]).replace(/ Build$/, '').trim())
    break
  }
  const android = /Android [\d.]+/.exec(agent)?.[0]
  const version = /OS ([\d_]+)/.exec(agent)?.[1]?.replaceAll('_', '.') ?? ''
  const ios = /iPhone|iPad|iPod/.test(agent) && `iOS ${version}`.trim()
  return { model, os: android || ios || 'Android' }
}
