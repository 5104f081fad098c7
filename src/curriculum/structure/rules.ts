export { codeOf, nameOf } from './keywords'
export * from './sheetRows'
export * from './standards'
export * from './subjects'
