/**
 * Brings tickets from the server or this device's history into one shape and builds the talk that
 * the screens show. Raw records may lack fields, hold null or use other field names;
 * normalizeTicket fills the gaps and maps codes to the few known ones. Tickets from the history
 * pass through it again, so its own output must come out with the same values. conversationOf then
 * joins description, messages and a separate answer.
 */
export type TicketMessage = {
  id: string
  sender: 'agent' | 'tenant'
  senderName: string
  message: string
  createdAt: string
}

export type TicketForm = { kategori: string; prioritas: 'NORMAL' | 'PENTING' | 'URGENT'; judul: string; pesan: string }

export type SupportTicket = TicketForm & {
  id: string
  nomorTiket: string
  status: 'OPEN' | 'IN_PROGRESS' | 'RESOLVED'
  createdAt: string
  adminReply?: string
  messages: TicketMessage[]
  /** For the platform's staff: whose it is. */
  tenant_name?: string
  /** In this device's history: the school that it was opened in. */
  tenantId?: string
  /** The server does not know it. */
  local?: 'unsent' | 'sample'
}

type Texts<Name extends string> = Partial<Record<Name, string | null>>
type RawMessage = Texts<keyof TicketMessage>
export type RawTicket = Texts<
  Exclude<keyof SupportTicket, 'messages' | 'local'> | 'category' | 'priority' | 'subject' | 'description'
> &
  Pick<SupportTicket, 'local'> & { messages?: RawMessage[] | null }

export const ticketCategories: Record<string, string> = {
  BUG: '🐛 Bug / Kendala Sistem Aplikasi',
  HARDWARE_RFID: '💳 Mesin Presensi & Kartu RFID',
  KBM_ABSENSI: '📖 Alur KBM & Jam Mengajar',
  FITUR_BARU: '✨ Permintaan Fitur / Kustomisasi',
  LAINNYA: '❓ Bantuan Umum & Konsultasi IT',
}

export const ticketPriorities: Record<TicketForm['prioritas'], string> = {
  NORMAL: '🟢 Normal (Respon 1x24 Jam)',
  PENTING: '🟡 Penting (Respon < 6 Jam)',
  URGENT: '🔴 Mendesak / Gangguan Operasional',
}

/**
 * NORMAL needs no entry, as unlisted codes fall back to it: 'high' is uppercased and gives URGENT,
 * 'LOW' gives NORMAL.
 */
const priorities: Record<string, TicketForm['prioritas']> = {
  URGENT: 'URGENT',
  HIGH: 'URGENT',
  PENTING: 'PENTING',
  MEDIUM: 'PENTING',
}
/**
 * Codes not listed become OPEN, which is why OPEN itself is absent.
 */
const statuses: Record<string, SupportTicket['status']> = {
  RESOLVED: 'RESOLVED',
  CLOSED: 'RESOLVED',
  ANSWERED: 'IN_PROGRESS',
  IN_PROGRESS: 'IN_PROGRESS',
}
const now = () => new Date().toISOString()

/**
 * Any sender other than exactly 'agent' counts as the school.
 */
function normalizeMessage(raw: RawMessage): TicketMessage {
  const isAgent = raw.sender === 'agent'
  return {
    id: raw.id || `msg-${Date.now()}`,
    sender: isAgent ? 'agent' : 'tenant',
    senderName: raw.senderName || (isAgent ? 'Dukungan Kelvora' : 'Pihak Sekolah'),
    message: raw.message ?? '',
    createdAt: raw.createdAt || now(),
  }
}

export function normalizeTicket(raw: RawTicket): SupportTicket {
  const id = raw.id || `tck-${Date.now()}`
  // Messages are normalized first, because adminReply falls back to the last one whose sender is
  // 'agent'.
  const messages = (raw.messages ?? []).map(normalizeMessage)
  // A missing number is made from the id: 'abcdefgh-12' gives 'TCK-ABCDEFGH', while an id of at
  // most 8 characters, such as 'a', is kept as it is and gives 'TCK-a'.
  return {
    id,
    nomorTiket: raw.nomorTiket || `TCK-${id.length > 8 ? id.slice(0, 8).toUpperCase() : id}`,
    kategori: raw.kategori || raw.category || 'LAINNYA',
    prioritas: priorities[(raw.prioritas || raw.priority || '').toUpperCase()] ?? 'NORMAL',
    judul: raw.judul || raw.subject || 'Tiket Bantuan Sistem',
    pesan: raw.pesan || raw.description || 'Tidak ada deskripsi.',
    status: statuses[(raw.status ?? '').toUpperCase()] ?? 'OPEN',
    createdAt: raw.createdAt || now(),
    adminReply: raw.adminReply || messages.findLast(({ sender }) => sender === 'agent')?.message,
    messages,
    tenant_name: raw.tenant_name ?? undefined,
    tenantId: raw.tenantId ?? undefined,
    local: raw.local,
  }
}

/** The ticket's own description opens the talk, and an answer that came without a message ends it. */
export function conversationOf({ id, pesan, createdAt, messages, adminReply }: SupportTicket) {
  // The description is left out when the first message repeats it, or it would show twice.
  const opening = messages[0]?.message === pesan ? [] : [{ id, message: pesan, createdAt }]
  // An adminReply that was derived from the messages is found among them here, so it adds no
  // second bubble.
  const isReplyApart = adminReply && !messages.some(({ message }) => message === adminReply)
  const reply = isReplyApart ? [{ id: `${id}-reply`, sender: 'agent', message: adminReply, createdAt }] : []
  // The opening has no sender, so normalizing makes it the school's.
  return [...opening, ...messages, ...reply].map(normalizeMessage)
}

export const sampleTicket = () =>
  normalizeTicket({
    id: 'tck-initial-demo',
    nomorTiket: 'TCK-202608-001',
    status: 'RESOLVED',
    createdAt: new Date(Date.now() - 3 * 86_400_000).toISOString(),
    judul: 'Cara menambah mesin presensi',
    pesan: 'Bagaimana cara mendaftarkan mesin presensi baru di gerbang?',
    adminReply: 'Beginilah jawaban tim dukungan akan tampil. Buat tiket baru bila Anda memerlukan bantuan.',
    local: 'sample',
  })
