import type { ComponentType } from 'react'

export * from '@/communication/meetings/embeds'
export * from '@/communication/register-tools/embeds'
export * from '@/communication/sending/embeds'
export * from '@/communication/socialisation/embeds'
export * from '@/communication/whatsapp/embeds'

/** Nothing takes its place: it would float over every screen. */
export const FloatingMessenger: ComponentType = () => null
