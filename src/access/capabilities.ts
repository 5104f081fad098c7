/**
 * Lists this area's capability codes and adds them to the shared `Capabilities` interface.
 */
export type Codes =
  | 'core.auth.logout'
  | 'core.system.config.update'
  | 'core.system.config.view'
  | 'core.users.create'
  | 'core.users.roles.update'
  | 'core.users.view.list'

declare module '@/core/auth' {
  interface Capabilities {
    access: Codes
  }
}
