export * from './examination'
export * from './letterhead'
export * from './records'
export * from './sheets'
