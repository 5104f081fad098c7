export * from '@/attendance/own/embeds'
export * from '@/attendance/recap/embeds'
export * from '@/attendance/staging/embeds'
export * from '@/attendance/tracking/embeds'
