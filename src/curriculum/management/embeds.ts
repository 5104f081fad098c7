export * from '@/curriculum/evaluation/embeds'
export * from '@/curriculum/desk/embeds'
export * from '@/curriculum/structure/embeds'
export * from '@/curriculum/supervision/embeds'
