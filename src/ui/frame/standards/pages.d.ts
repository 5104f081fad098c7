/** The pages that exist, by their keys, with one letter for the answer to each question. */
declare module 'virtual:pages' {
  const pages: Record<string, { path: string; title?: string; answers: string }>
  export default pages
}
