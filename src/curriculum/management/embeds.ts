export * from '@/curriculum/management/evaluation/embeds'
export * from '@/curriculum/management/office/embeds'
export * from '@/curriculum/management/structure/embeds'
export * from '@/curriculum/management/supervision/embeds'
