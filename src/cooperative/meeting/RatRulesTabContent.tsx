/**
 * Shows the meeting's rules of procedure as numbered articles, each a titled list of clauses. The
 * keys are the article titles and their order here sets the article numbers, so inserting or
 * moving an entry renumbers those after it. Clause texts also serve as React keys and must be
 * unique within their article.
 */
const articles = {
  Kedudukan: [
    'Rapat Anggota merupakan pemegang kekuasaan tertinggi dalam koperasi (Pasal 22 UU No. 25 Tahun 1992).',
    'Rapat Anggota diselenggarakan paling sedikit sekali dalam satu tahun.',
  ],
  'Peserta dan Kuorum': [
    'Peserta rapat adalah anggota aktif koperasi yang telah mencatatkan kehadirannya.',
    'Rapat sah apabila dihadiri lebih dari setengah jumlah anggota aktif.',
  ],
  'Hak dan Kewajiban Peserta': [
    'Setiap peserta berhak berbicara, bertanya, dan mengajukan usul dengan izin pimpinan sidang.',
    'Setiap anggota mempunyai satu suara, yang tidak dapat diwakilkan.',
    'Peserta wajib menjaga ketertiban sampai sidang ditutup.',
  ],
  'Pimpinan Sidang': ['Sidang dipimpin oleh presidium yang terdiri atas ketua, sekretaris, dan anggota.'],
  'Pengambilan Keputusan': [
    'Keputusan diambil berdasarkan musyawarah untuk mencapai mufakat.',
    'Apabila mufakat tidak tercapai, keputusan diambil berdasarkan suara terbanyak melalui pemungutan suara rahasia.',
    'Keputusan dituangkan dalam Surat Ketetapan (TAP RAT) dan mengikat seluruh anggota.',
  ],
}

/** The standing rules of procedure, with the meeting's own clause as their last article. */
export function RatRulesTabContent({ meetingDescription }: { meetingDescription?: string | null }) {
  // An empty, null or missing description spreads nothing and leaves the five standing articles.
  // Otherwise the clause comes after them and is shown as "Pasal 6", because Object.entries keeps
  // insertion order for such text keys. Its line breaks are kept on screen.
  const all = { ...articles, ...(meetingDescription && { 'Ketentuan Khusus': [meetingDescription] }) }
  return (
    <div className="grid max-w-3xl grid-cols-1 gap-3">
      {Object.entries(all).map(([title, rules], place) => (
        <section key={title} className="break-inside-avoid">
          <h4 className="font-bold">
            Pasal {place + 1}: {title}
          </h4>
          <ol className="list-decimal pl-6 wrap-break-word whitespace-pre-line">
            {rules.map((rule) => (
              <li key={rule}>{rule}</li>
            ))}
          </ol>
        </section>
      ))}
    </div>
  )
}
