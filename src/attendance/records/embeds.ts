export * from '@/attendance/records/own/embeds'
export * from '@/attendance/records/recap/embeds'
export * from '@/attendance/records/staging/embeds'
export * from '@/attendance/records/tracking/embeds'
