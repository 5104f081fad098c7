export const kinds = {
  'wa-config': [],
  /** Whether the school's account is linked, and all that depends on it. */
  'wa-link': [],
  'wa-own-link': [],
  'wa-groups': [],
  'wa-kbm-notification': [],
  'wa-kbm-teachers': [],
  'wa-recipients': [],
  'wa-gateway-health': [],
  'wa-onboarding-users': [],
  'wa-chat-logs': [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    whatsapp: typeof kinds
  }
}
