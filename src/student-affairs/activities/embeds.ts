export * from '@/student-affairs/clubs/embeds'
export * from '@/student-affairs/policy/embeds'
export * from '@/student-affairs/programmes/embeds'
export * from '@/student-affairs/types/embeds'
