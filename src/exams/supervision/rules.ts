// Who watches over which room, and how the duties are shared out.
export * from './autoPlot'
export * from './drafts'
export * from './slots'
