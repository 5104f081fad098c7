/** All schools sign in under these names of the platform's domain. */
export const sharedNames = ['www', 'app', 'portal']

/** No school is registered under these. */
export const reservedNames = [...sharedNames, 'api', 'dev', 'system', 'tunnel']
