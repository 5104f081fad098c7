export * from '@/grades/entry/embeds'
export * from '@/grades/p5/embeds'
export * from '@/grades/remedial/embeds'
export * from '@/grades/settings/embeds'
