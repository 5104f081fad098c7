/** What a school says about itself when it registers, with its first administrator. */
export type RegistrationForm = typeof blank

export const blank = {
  tenant_name: '',
  tenant_domain: '',
  npsn: '',
  alamat: '',
  admin_full_name: '',
  admin_email: '',
  admin_password: '',
  confirm_password: '',
  admin_phone: '',
  agreedToTerms: false,
}

export type FieldName = keyof RegistrationForm

/** What is wrong with a field, or nothing. */
export function validateRegistrationField(name: FieldName, form: RegistrationForm): string {
  const [isRight, message] = rules[name] ?? [() => true, '']
  return isRight(form) ? '' : message
}

const rules: { [Name in FieldName]?: [isRight: (form: RegistrationForm) => boolean, message: string] } = {
  tenant_name: [(form) => !!form.tenant_name.trim(), 'Nama sekolah wajib diisi.'],
  tenant_domain: [
    (form) => /^[a-z0-9](?:[a-z0-9-]{0,61}[a-z0-9])?$/.test(form.tenant_domain),
    'Format subdomain tidak valid.',
  ],
  npsn: [(form) => /^\d{8}$/.test(form.npsn), 'Harus 8 digit angka.'],
  admin_full_name: [(form) => !!form.admin_full_name.trim(), 'Nama lengkap wajib diisi.'],
  admin_email: [(form) => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(form.admin_email), 'Format email tidak valid.'],
  admin_phone: [
    (form) => /^(\+62|62|0)8[1-9][0-9]{6,11}$/.test(form.admin_phone.replace(/[\s-]/g, '')),
    'Nomor telepon tidak valid.',
  ],
  admin_password: [(form) => form.admin_password.length >= 8, 'Minimal 8 karakter.'],
  confirm_password: [(form) => form.confirm_password === form.admin_password, 'Kata sandi tidak cocok.'],
}

/** `SMK Negeri 7 Bandung` is reached at `smknegeri7bandung`. */
export const subdomainOf = (name: string) =>
  name
    .toLowerCase()
    .replace(/[^a-z0-9]/g, '')
    .slice(0, 20)

/** What the server takes as a subdomain. */
export const asSubdomain = (text: string) => text.toLowerCase().replace(/[^a-z0-9-]/g, '')
