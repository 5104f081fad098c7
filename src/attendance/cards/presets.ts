/*
 * Offers ready card designs for students and staff, switches a card between them and makes up
 * random looks. The designs are merged from shared placements, colours and patterns, where a later
 * spread wins. applyCardPreset files the look being left in the layout_presets text under its
 * preset's name, then lays the chosen preset, and whatever was filed under that name, over the
 * current design. Preset names are therefore keys in saved records: they must stay unique, and a
 * renamed preset no longer finds what was filed for it.
 */
import { presetsOf, type CardConfig, type CardSchool, type CardTargetMode } from './rules'

/**
 * A preset chosen for the first time brings back a photo or code that the card had hidden.
 */
const shown = { show_photo: true, show_qrcode: true }
/**
 * Sizes are millimetres but places are preview pixels: photo_y 170 stands 170 / 7.56, about 22.5
 * mm, from the top. Without `as const` the template would widen to a string and no longer fit
 * CardConfig.
 */
const across = {
  ...shown,
  template: 'horizontal',
  photo_width: 20,
  photo_height: 26,
  qrcode_width: 18,
  qrcode_height: 18,
  photo_y: 170,
  data_y: 190,
  qrcode_y: 200,
  photo_shape: 'square',
} as const
const upright = {
  ...shown,
  template: 'vertical',
  qrcode_width: 15,
  qrcode_height: 15,
  data_x: 14,
  data_y: 420,
  qrcode_x: 270,
} as const

const horizontal = { ...across, photo_x: 14, data_x: 180, qrcode_x: 465 }
const mirrored = {
  ...across,
  photo_x: 490,
  data_x: 14,
  qrcode_x: 350,
  header_style: 'slanted',
  footer_style: 'gradient',
  card_pattern: 'diagonal-stripe',
  card_pattern_opacity: 70,
}
const vertical = {
  ...upright,
  photo_shape: 'square',
  photo_width: 24,
  photo_height: 32,
  photo_x: 114,
  photo_y: 200,
  qrcode_y: 420,
} as const
/**
 * The 38 mm header reaches past the photo's top at 190 / 7.56, about 25 mm, so layOutFace puts the
 * title inside the header, ending where the photo begins.
 */
const circle = {
  ...upright,
  photo_shape: 'circle',
  photo_width: 22,
  photo_height: 22,
  photo_x: 120,
  photo_y: 190,
  qrcode_y: 480,
  header_height: 38,
  header_style: 'double-wave',
  footer_style: 'accent-line',
} as const

const colours = (primary: string, secondary: string, header: string, onHeader = '#ffffff') => ({
  primary_color: primary,
  secondary_color: secondary,
  header_bg_color: header,
  header_text_color: onHeader,
})
const pattern = (name: string, opacity: number) => ({ card_pattern: name, card_pattern_opacity: opacity })
const plainBands = { header_style: 'solid', footer_style: 'solid' }

type CardPreset = { name: string; mode: CardTargetMode; design: Partial<CardConfig> }

/** What a preset does not name stays as it is. */
export const CARD_DESIGN_PRESETS: CardPreset[] = [
  {
    name: 'Executive Pegawai (Slate & Gold)',
    mode: 'GURU',
    design: {
      ...horizontal,
      ...colours('#0f172a', '#d97706', '#0f172a', '#fbbf24'),
      ...pattern('mesh', 80),
      header_style: 'gradient',
      footer_style: 'solid',
      show_border: true,
      border_color: '#94a3b8',
      border_width: 1,
      card_title: 'KARTU PEGAWAI',
    },
  },
  {
    name: 'Executive Guru (Midnight Indigo)',
    mode: 'GURU',
    design: {
      ...circle,
      ...colours('#1e1b4b', '#38bdf8', '#312e81'),
      ...pattern('dots-grid', 80),
      card_title: 'KARTU PEGAWAI',
    },
  },
  {
    name: 'Modern Staf (Emerald Corporate)',
    mode: 'GURU',
    design: { ...mirrored, ...colours('#064e3b', '#10b981', '#065f46'), card_title: 'KARTU PEGAWAI' },
  },
  {
    name: 'Horizontal - Versi 1 (Siswa)',
    mode: 'SISWA',
    design: {
      ...horizontal,
      ...colours('#2563eb', '#ffffff', '#1e3a8a'),
      ...plainBands,
      ...pattern('arc-overlay', 80),
      card_title: 'KARTU PELAJAR',
    },
  },
  {
    name: 'Horizontal - Versi 2 (Mirrored Siswa)',
    mode: 'SISWA',
    design: { ...mirrored, ...colours('#7c3aed', '#faf5ff', '#4c1d95'), card_title: 'KARTU PELAJAR' },
  },
  {
    name: 'Vertical - Versi 1 (Siswa)',
    mode: 'SISWA',
    design: {
      ...vertical,
      ...colours('#2563eb', '#ffffff', '#1e3a8a'),
      ...plainBands,
      ...pattern('gradient-radial', 100),
      card_title: 'STUDENT PASS',
    },
  },
  {
    name: 'Vertical - Versi 2 (Centered Circle Siswa)',
    mode: 'SISWA',
    design: {
      ...circle,
      ...colours('#0284c7', '#ffffff', '#0369a1'),
      ...pattern('solid', 100),
      card_title: 'KARTU PELAJAR',
    },
  },
]

/** Under this name a design is kept that began from no preset. */
export const UNNAMED_DESIGN = 'Vertical - Versi 1'

/**
 * The assertion holds while each mode has a preset in the list. Order counts: the first entry of a
 * mode is the one returned.
 */
export const firstPresetOf = (mode: CardTargetMode) => CARD_DESIGN_PRESETS.find((preset) => preset.mode === mode)!

/** The fields of a design. Those that may be absent are spelled out, or another design's would show through. */
export const snapshotOf = (design: Partial<CardConfig>): Partial<CardConfig> => ({
  header_pattern: 'solid',
  header_pattern_opacity: 20,
  photo_shape: 'square',
  ...fieldsBut(design, /^(print_|layout_presets$|id$|tenant_id$|(created|updated)_?at$)/i),
})

/**
 * Looks at field names alone, so a false, a zero or an empty text is kept.
 */
const fieldsBut = (design: Partial<CardConfig>, left: RegExp): Partial<CardConfig> =>
  Object.fromEntries(Object.entries(design).filter(([field]) => !left.test(field)))

/** Look and placement, without the school's texts and the back: those belong to no preset. */
const lookOf = (design: Partial<CardConfig>) =>
  fieldsBut(
    snapshotOf(design),
    /^(back_.+|(header|title)_[xy]|logo_.+|card_(width|height)|(show_)?(school_(name|address)|(sub)?header_text)|show_back_side|selected_preset)$/,
  )

/** The design that is left is remembered, and the chosen preset comes back as it was left. */
export function applyCardPreset(design: CardConfig, name: string, school: CardSchool = {}): CardConfig {
  // An unknown name changes nothing and files nothing.
  const preset = CARD_DESIGN_PRESETS.find((one) => one.name === name)
  if (!preset) return design
  // Filing comes before the lookup below, so choosing the preset already in use gives back its
  // present look, not its first one. The spread keeps the other entries, among them the active
  // designs of students and staff.
  const presets = { ...presetsOf(design), [design.selected_preset || UNNAMED_DESIGN]: lookOf(design) }
  // Filtered again on the way out, so that an entry holding school texts or lacking a header
  // pattern cannot disturb the design.
  const remembered = presets[name] && lookOf(presets[name])
  // Later spreads win: the current design fills the gaps, the preset goes over it and the
  // remembered look over both. On a first visit the card's present title outlasts the preset's,
  // which serves only when there is none.
  return {
    ...design,
    ...preset.design,
    ...remembered,
    selected_preset: name,
    layout_presets: JSON.stringify(presets),
    school_name: school.school_name || design.school_name || '',
    school_address: school.school_address || design.school_address || '',
    logo_url: school.logo_url || design.logo_url || '',
    card_title: remembered?.card_title || design.card_title || preset.design.card_title || '',
  }
}

/**
 * The keys are what a design stores, the values what people read. layout.ts looks up `wave`,
 * `double-wave` and `slanted` by the same spelling to shorten the room for the header's texts.
 */
export const headerStyles = {
  solid: 'Polos',
  gradient: 'Gradasi',
  wave: 'Gelombang',
  slanted: 'Miring',
  'double-wave': 'Gelombang ganda',
  'two-tone': 'Dua warna',
  minimal: 'Minimalis',
}
export const footerStyles = { solid: 'Polos', gradient: 'Gradasi', glass: 'Kaca', 'accent-line': 'Garis aksen' }
export const patternNames = {
  solid: 'Tanpa pola',
  'gradient-diagonal': 'Gradasi diagonal',
  'gradient-radial': 'Gradasi melingkar',
  'wave-bottom': 'Gelombang bawah',
  'wave-top': 'Gelombang atas',
  'diagonal-stripe': 'Garis miring',
  dots: 'Titik',
  circuit: 'Sirkuit',
  diamond: 'Belah ketupat',
  'split-color': 'Dua bidang',
  'arc-overlay': 'Lengkung',
  hexagon: 'Segi enam',
}

/** Hue in degrees, saturation and lightness in percent. */
export function hslToHex(hue: number, saturation: number, lightness: number) {
  const light = lightness / 100
  // The smaller distance to black or white bounds the swing, so a channel stays within 0 and 1 for
  // saturations up to 100.
  const reach = (saturation / 100) * Math.min(light, 1 - light)
  // Red, green and blue are one curve read at turns 0, 8 and 4. Hue 120 at 100 and 50 percent
  // gives k = 4, 0 and 8, values 0, 1 and 0, and so #00ff00.
  const channel = (turn: number) => {
    const k = (turn + hue / 30) % 12
    const value = light - reach * Math.max(Math.min(k - 3, 9 - k, 1), -1)
    // Without the padding a channel below 16 would give one digit and spoil the six-digit colour.
    return Math.round(255 * value)
      .toString(16)
      .padStart(2, '0')
  }
  return `#${channel(0)}${channel(8)}${channel(4)}`
}

/**
 * Both ends can come up: between(95, 97) takes the floor of a number below 3 and adds 0, 1 or 2.
 */
const between = (least: number, most: number) => least + Math.floor(Math.random() * (most - least + 1))
const oneOf = (names: object) => Object.keys(names)[between(0, Object.keys(names).length - 1)]!

/** Colours of one hue, dark enough for white type, with any patterns and bands. */
export function randomizeCardDesign(): Partial<CardConfig> {
  const [hue, saturation] = [between(0, 359), between(70, 89)]
  // Saturation reaches 94 at most here, as it was drawn from 70 to 89.
  const dark = hslToHex(hue, saturation + 5, between(20, 29))
  // Six times in ten a very pale tint of the same hue, otherwise plain white.
  const second = Math.random() < 0.6 ? hslToHex(hue, between(15, 29), between(95, 97)) : '#ffffff'
  return {
    ...colours(hslToHex(hue, saturation, between(35, 49)), second, dark),
    ...pattern(oneOf(patternNames), between(60, 99)),
    footer_bg_color: dark,
    header_pattern: oneOf(patternNames),
    header_pattern_opacity: between(5, 29),
    header_style: oneOf(headerStyles),
    footer_style: oneOf(footerStyles),
  }
}
