/*
 * Builds the design of the employee card from the stored settings, the school's profile and the
 * tenant, each of which may be null.
 */
import type { SchoolProfile } from '@/academic/rules'
import { buildWorkingCardDesign, cardSchool, type CardConfig } from '@/attendance/cards/rules'
import type { Tenant } from '@/core/tenant'

// How the school's employee card looks.

type School = { stored: Partial<CardConfig> | null; profile: SchoolProfile | null; tenant: Tenant | null }

export function staffCard({ stored, profile, tenant }: School): CardConfig {
  const school = cardSchool(profile, tenant)
  const design = buildWorkingCardDesign({ stored, mode: 'GURU', school })
  // Spread first, so the fields below replace those of the design. `||` lets an empty text fall
  // through too.
  return {
    ...design,
    card_title: 'KARTU PEGAWAI',
    header_text: school.header_text || design.header_text,
    subheader_text: school.subheader_text || design.subheader_text,
    back_stamp_image_url: design.back_stamp_image_url || design.logo_url,
  }
}
