/*
 * Holds the rules for the gateway's settings and for trial messages, and turns their outcome into
 * one text per field. The settings screen fills stored values with `withDefaults`, checks the
 * draft against the schema on submit and passes the result to `collectFieldErrors`, where an empty
 * object means that all is well.
 */
import { z } from 'zod'

import { DEFAULT_WHATSAPP_CONFIG, type WhatsappConfig } from './rules'

const template = z.string().max(1000, 'Template terlalu panjang')

/**
 * The patterns for the URL and the sender's number also accept an empty text, so settings that
 * leave them blank can be saved.
 */
export const whatsappConfigSchema = z.object({
  provider_name: z.string().min(1, 'Provider name wajib diisi').max(50, 'Provider name terlalu panjang'),
  api_url: z.string().regex(/^(https?:\/\/|$)/, 'URL harus dimulai dengan https:// atau http://'),
  api_token: z.string().max(512, 'API Token terlalu panjang'),
  sender_number: z
    .string()
    .max(20, 'Nomor pengirim terlalu panjang')
    .regex(/^\d*$/, 'Nomor pengirim hanya boleh angka'),
  is_active: z.boolean(),
  template_absen_masuk: template,
  template_absen_pulang: template,
  template_izin: template,
})

/**
 * An empty number satisfies the pattern; it is the minimum length that stops it.
 */
export const testNumberSchema = z.object({
  phone: z
    .string()
    .min(9, 'Nomor WA minimal 9 digit')
    .max(15, 'Nomor WA maksimal 15 digit')
    .regex(/^\+?\d*$/, 'Nomor WA hanya boleh angka atau diawali +'),
})

export const verificationMessageSchema = z.object({
  phoneNumber: z.string().min(8, 'Nomor WhatsApp minimal 8 digit'),
  message: z.string().min(3, 'Pesan verifikasi minimal 3 karakter'),
})

/**
 * `phone` is added so that the trial number's error can share this type with the settings.
 */
export type FieldErrors = Partial<Record<keyof WhatsappConfig | 'phone', string>>

/** Of several rules that a field breaks, the last one is told. */
export const collectFieldErrors = ({ error }: { error?: z.ZodError }): FieldErrors =>
  Object.fromEntries((error?.issues ?? []).flatMap(({ path: [field], message }) => (field ? [[field, message]] : [])))

/** The stored settings, with the defaults where they say nothing. */
export const withDefaults = (stored: Partial<WhatsappConfig> | null) =>
  Object.fromEntries(
    Object.entries(DEFAULT_WHATSAPP_CONFIG).map(([field, usual]) => [
      field,
      stored?.[field as keyof WhatsappConfig] ?? usual,
    ]),
  ) as WhatsappConfig
