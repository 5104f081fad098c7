// Questions from a published online form. Only the hosts in SCHOOL_FORM_HOSTS are ever asked.
import { action, Refusal, text, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import { authors } from './access.ts'

type Item = [id: number, title: string | null, note: unknown, kind: number, answers?: [unknown, [string][]?][]]

/** A form's page carries its questions as JSON. It does not tell the right answers: the teacher marks them. */
function readForm(page: string) {
  // Whatever lacks the expected shape throws in here, a page without the data as well as broken
  // JSON, and ends as the one refusal below.
  try {
    const data = JSON.parse(/FB_PUBLIC_LOAD_DATA_\s*=\s*(\[.*?\]);\s*<\/script>/s.exec(page)![1]!)
    // Options are lettered by place, so the third becomes C. An item with fewer than two options,
    // or more than the five letters, is dropped whole.
    const items = (data[1][1] as Item[])
      .map(([, title, , , answers]) => ({
        konten_pertanyaan: text(title).trim(),
        opsi_jawaban_json: (answers?.[0]?.[1] ?? []).map(([teks], n) => ({ kode: 'ABCDE'[n], teks: text(teks) })),
        kunci_jawaban: '',
        bobot: 1,
      }))
      .filter(({ opsi_jawaban_json: { length } }) => length >= 2 && length <= 5)
    return { title: text(data[1][8] ?? data[3]), items }
  } catch {
    throw new Refusal(422, 'Formulir tidak dapat dibaca. Pastikan formulir terbuka untuk umum.')
  }
}

async function fetchForm(address: string) {
  const hosts: string[] = process.env.SCHOOL_FORM_HOSTS?.match(/[^\s,]+/g) ?? []
  if (!hosts.length) {
    throw new Refusal(
      422,
      'Server sekolah ini tidak membaca formulir daring. Salin teks formulir, lalu pilih Baca Teks.',
    )
  }
  // Short links lead on, and each step is judged anew.
  for (let step = 0, next = address; step < 4; step++) {
    const url = URL.canParse(next) ? new URL(next) : undefined
    // The host is compared exactly and with its port, so a subdomain needs an entry of its own.
    if (url?.protocol !== 'https:' || !hosts.includes(url.host)) break
    // With manual redirects `fetch` does not follow a new address itself, so that address comes
    // back to the check above first. A failed or timed-out request becomes undefined and is
    // refused below for want of a location.
    const answer = await fetch(url, { redirect: 'manual', signal: AbortSignal.timeout(10_000) }).catch(() => undefined)
    if (answer?.ok) return answer.text()
    const further = answer?.headers.get('location')
    if (!further) throw new Refusal(422, 'Formulir tidak dapat diambil. Periksa tautannya, lalu coba lagi.')
    // A location may be relative, so it is resolved against the address that gave it.
    next = new URL(further, url).href
  }
  throw new Refusal(422, 'Tautan ini bukan formulir daring yang dikenal sekolah.')
}

export const onlineForms: Family = {
  actions: [
    action({
      method: 'post',
      path: 'cbt/bank-soal/parse-google-form',
      who: authors,
      body: { url: required(is.text, 'Tautan formulir wajib diisi.') },
      run: ({ body }) => ({ later: async () => ({ data: readForm(await fetchForm(body.url.trim())) }) }),
    }),
  ],
}
