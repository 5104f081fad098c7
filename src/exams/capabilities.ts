export type Codes = 'cbt.exam.manage' | 'cbt.exam.take'

declare module '@/core/auth' {
  interface Capabilities {
    exams: Codes
  }
}
