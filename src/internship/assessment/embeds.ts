/** The pages of internship certificates and report cards, drawn on an open PDF. */
export const loadPklPages = () => import('./PklPages')
