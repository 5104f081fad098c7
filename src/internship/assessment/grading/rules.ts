export * from './exemption'
export * from './row'
export * from './scores'
