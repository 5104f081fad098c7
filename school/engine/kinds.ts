/**
 * The kinds of record that the school keeps, each with its type. Every domain adds its own in its `kinds.ts`, so a
 * misspelt kind or field does not compile.
 */
export interface Kinds {}

export type Kind = keyof Kinds
