/** The weekly lesson hours that a teacher's allowance asks for. Additional duties count towards them. */
export const MINIMUM_JP = 24
