/** Something that could be an e-mail address, with nothing around it. */
export const isEmail = (text: string) => /^[^\s@]+@[^\s@]+\.[^\s@]*[^\s@.]$/.test(text)
