// What calls and meetings ask of the browser: devices, connections and tones.
export * from './platform'
export * from './tones'
