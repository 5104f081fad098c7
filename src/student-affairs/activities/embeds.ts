export * from '@/student-affairs/activities/clubs/embeds'
export * from '@/student-affairs/activities/policy/embeds'
export * from '@/student-affairs/activities/programmes/embeds'
export * from '@/student-affairs/activities/types/embeds'
