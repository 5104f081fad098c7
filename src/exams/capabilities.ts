/**
 * Lists the exam permission codes and merges them into the auth module's `Capabilities`.
 */
export type Codes = 'cbt.exam.manage' | 'cbt.exam.take' | 'cbt.exam.view'

declare module '@/core/auth' {
  interface Capabilities {
    exams: Codes
  }
}
