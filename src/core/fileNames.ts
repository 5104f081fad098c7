/** A name as part of a file's name: everything but plain letters and digits becomes `_`. */
export const fileWord = (name: string) => name.replace(/[^A-Za-z\d]/g, '_')
