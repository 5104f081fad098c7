/** The lists of a meeting: their hints, and the standard texts that can replace them. */
export const meetingLists = {
  tujuan: {
    title: 'Tujuan Pembelajaran',
    examples: [],
    further: 'Tujuan pembelajaran',
    remove: 'Hapus tujuan',
    loaded: '🪄 Template Pola Standar Tujuan Pembelajaran dimuat!',
    // Builds three goals around the topic, which goes into each of them as it stands, in
    // mid-sentence. The default covers undefined alone, here and in the three lists below, so a
    // caller without a topic has to pass undefined: an empty string would leave a gap in the text.
    standard: (topic = 'materi pembelajaran') => [
      `Peserta didik mampu memahami dan menjelaskan konsep ${topic} secara mendalam.`,
      `Peserta didik mampu menganalisis permasalahan kontekstual terkait ${topic} secara kritis.`,
      `Peserta didik mampu menyajikan hasil karya/analisis ${topic} secara kolaboratif.`,
    ],
  },
  pendahuluan: {
    title: 'Pendahuluan',
    examples: [
      'Guru membuka pelajaran dengan salam hangat, berdoa, dan mengecek presensi...',
      'Guru mengaitkan materi dengan tayangan visual / fenomena alam...',
      '"Mengapa pengamatan yang objektif penting dalam laporan sains?"',
    ],
    further: 'Aktivitas pembuka',
    remove: 'Hapus langkah pembuka',
    loaded: '🪄 Template Standar Pendahuluan berhasil dimuat!',
    // The greeting is the same for any topic; the topic fills the second and third lines. With
    // "Teks LHO" the question asks why understanding Teks LHO matters so much in our lives. The
    // inner quotation marks belong to the text, as in the third example above.
    standard: (topic = 'materi pelajaran') => [
      'Guru membuka pelajaran dengan salam hangat, berdoa bersama, dan mengecek kehadiran serta kesiapan belajar siswa.',
      `Apersepsi: Guru mengaitkan topik ${topic} dengan tayangan visual dan fenomena nyata di sekitar siswa.`,
      `Pertanyaan Pemantik: "Mengapa pemahaman tentang ${topic} sangat penting dalam kehidupan kita?"`,
    ],
  },
  inti: {
    title: 'Kegiatan Inti',
    examples: [
      'Siswa menyimak tayangan slide materi pokok dan mencatat poin penting...',
      'Siswa berkelompok (4-5 orang) untuk menganalisis studi kasus pada LKPD...',
      'Setiap kelompok mempresentasikan hasil diskusinya di depan kelas...',
    ],
    further: 'Langkah inti',
    remove: 'Hapus langkah inti',
    loaded: '🪄 Template Standar Kegiatan Inti (PBL) berhasil dimuat!',
    // Only the first step names the topic; the group work and the presentation read alike for any
    // lesson. The steps build on one another, from material to group to class, so their order is
    // part of the content.
    standard: (topic = 'materi pokok') => [
      `Orientasi Materi: Siswa menyimak tayangan slide penjelasan materi ${topic} dan mencatat poin-poin penting.`,
      'Eksplorasi & Kolaborasi: Siswa berkelompok (4-5 orang) membedah studi kasus dan mengerjakan Lembar Kerja (LKPD).',
      'Verifikasi & Presentasi: Perwakilan kelompok mempresentasikan hasil diskusi dan menarik simpulan bersama guru.',
    ],
  },
  penutup: {
    title: 'Penutup',
    examples: [
      'Siswa menyampaikan refleksi: "Apa konsep paling menarik yang kalian pelajari hari ini?"',
      'Guru bersama siswa merangkum poin-poin utama kesimpulan materi...',
      'Guru memberikan apresiasi, info materi pertemuan berikutnya, dan doa penutup.',
    ],
    further: 'Langkah penutup',
    remove: 'Hapus langkah penutup',
    loaded: '🪄 Template Standar Penutup berhasil dimuat!',
    // Names the topic in the reflection alone. The array is built anew at each call, as in the
    // other lists, so changing one result leaves later ones as they were.
    standard: (topic = 'materi hari ini') => [
      `Refleksi Siswa: Guru memfasilitasi siswa mengungkapkan hal baru yang dipelajari dari ${topic} dan manfaatnya dalam kehidupan.`,
      'Rangkuman Bersama: Guru bersama siswa merangkum poin-poin esensial dan memberikan apresiasi atas partisipasi aktif seluruh kelas.',
      'Tindak Lanjut & Doa: Guru menyampaikan rencana materi pertemuan berikutnya dan menutup pembelajaran dengan doa bersama.',
    ],
  },
}
