export * from './draft'
export * from './records'
export * from './timeOff'
export * from './week'
