type Bank = { kode_bank: string; judul: string; status?: string | null; is_shared?: boolean | null }

/**
 * Whether a bank is a test of its teacher's own. It is filed under the event of its time, too, and is no paper written
 * for the exam. One that colleagues share is published as papers are, and a session's bank comes without its status: then
 * what the form named it tells.
 */
export const isDailyTest = ({ kode_bank, judul, status, is_shared }: Bank) =>
  status === 'DRAFT' ||
  ((!!is_shared || !status) && (/^(CBT|SLM)-\d{4}-\d{4}(-\d+)?$/i.test(kode_bank) || /^Ulangan Harian - /i.test(judul)))
