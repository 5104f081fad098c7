/** The roles of the platform's own staff, who belong to no school. */
export const platformRoles = ['SUPERADMIN', 'PLATFORM_SUPPORT']
export const administratorRoles = ['ADMIN', ...platformRoles]
