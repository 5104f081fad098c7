export * from './bellTimes'
export * from './classFit'
export * from './contracts'
export * from './mappings'
