/** A module's standard procedure, with one tab for each kind of people that it concerns. */
type SopConfig = {
  /**
   * The key that was asked for, even where the piket procedure stands in for an unknown one,
   * unless the school's own record brings another.
   */
  moduleKey: string
  moduleName: string
  badgeText: string
  description: string
  tabs: { id: string; title: string; roleTag?: string; sections: SopSection[] }[]
}

/**
 * `type` tells which optional field is filled: `matrixData` for a `rules_matrix`, `bullets` for a
 * `bullet_list`. It is a plain string, so the compiler does not check that the two agree.
 */
export type SopSection = {
  title: string
  type: string
  /** Of a `rules_matrix`. */
  matrixData?: { rule: string; limit: string; impact: string; consequence: string }[]
  /** Of a `bullet_list`. */
  bullets?: string[]
}

/**
 * Builds a bullet section in one go, so that `type` and `bullets` cannot drift apart.
 */
const list = (title: string, bullets: string[]): SopSection => ({ title, type: 'bullet_list', bullets })

/**
 * Functions rather than fixed texts, because the level and the minutes are written into the
 * sentences. `moduleKey` is left out here and added by `sopOf`, since one procedure may answer for
 * several keys.
 */
const procedures: Record<string, (jenjang: string, minutes: number) => Omit<SopConfig, 'moduleKey'>> = {
  // The minutes recur in the badge, the matrix and the bullets, and must come from the argument in
  // each place. With 35 the badge says `Max 35m`, the limit `Maksimal 35 Menit (1 JP)` and the
  // consequence starts at `> 35m`.
  piket: (jenjang, minutes) => {
    // Matches capitals only and relies on `sopOf` having raised the level. It changes two texts:
    // the end of the description and the last bullet of the students' list.
    const isSmk = jenjang === 'SMK'
    return {
      moduleName: 'Modul Piket & Perizinan Keluar Siswa',
      badgeText: `Jenjang ${jenjang} • Max ${minutes}m`,
      description: `SOP resmi tata cara penerbitan izin keluar sementara, izin pulang awal, dan ${isSmk ? 'piket jurusan/bengkel' : 'dispensasi'}.`,
      tabs: [
        {
          id: 'siswa',
          title: '🎓 Siswa',
          roleTag: 'Siswa / Peserta Didik',
          sections: [
            {
              title: 'Matriks Batas Waktu & Hak Siswa',
              type: 'rules_matrix',
              matrixData: [
                {
                  rule: 'Izin Keluar Sementara',
                  limit: `Maksimal ${minutes} Menit (1 JP)`,
                  impact: 'Status Sesi: tetap HADIR dengan Catatan Izin',
                  consequence: `> ${minutes}m tanpa kembali: Terhitung ALPA [BOLOS] & WA Ortu terkirim`,
                },
                {
                  rule: 'Dispensasi Tugas Sekolah',
                  limit: 'Sesuai Surat Tugas (> 1 JP)',
                  impact: 'Status Sesi: DISPEN',
                  consequence: 'Wajib menyerahkan bukti tugas ke Guru Piket',
                },
                {
                  rule: 'Izin Pulang Awal',
                  limit: 'Permanen Sisa Hari Ini',
                  impact: 'Status Sesi: IZIN (Badge PULANG AWAL)',
                  consequence: 'Wajib dijemput Orang Tua / Konfirmasi Piket',
                },
              ],
            },
            list('Prosedur Wajib Siswa', [
              `Wajib melapor kembali ke Ruang Piket / Satpam sebelum batas waktu ${minutes} menit berakhir.`,
              'Dilarang meninggalkan sekolah tanpa surat izin resmi, cetak atau QR, dari Guru Piket.',
              isSmk
                ? 'Siswa yang bertugas di jurusan atau bengkel mendaftar melalui piket jurusan.'
                : 'Siswa dengan kegiatan organisasi melampirkan surat izin dari pembinanya.',
            ]),
          ],
        },
        {
          id: 'guru_mapel',
          title: '👩‍🏫 Guru Mapel',
          roleTag: 'Guru Pengajar Sesi',
          sections: [
            list('Panduan Presensi Sesi KBM', [
              'Layar presensi sesi menandai siswa yang memegang izin dari meja piket.',
              'Siswa yang pulang awal tetap berstatus IZIN agar tidak tercatat hadir tanpa sengaja.',
              'Gunakan "Override Manual" untuk memastikan bahwa siswa sudah kembali di kelas.',
            ]),
          ],
        },
        {
          id: 'guru_piket',
          title: '🛡️ Guru Piket',
          roleTag: 'Petugas Piket & Gerbang',
          sections: [
            list('Tanggung Jawab Operasional', [
              `Batas izin keluar sementara adalah ${minutes} menit; PULANG_AWAL untuk siswa yang sakit lebih dari satu jam pelajaran.`,
              'Pantau tabel siswa yang sedang berada di luar pada meja piket.',
              'Saat waktu siswa berubah merah, gunakan tindakan satu klik: WhatsApp siswa, WhatsApp orang tua, atau eskalasi ke BP/BK.',
            ]),
          ],
        },
        {
          id: 'ortu',
          title: '👨‍👩‍👧 Orang Tua',
          roleTag: 'Orang Tua / Wali Murid',
          sections: [
            list('Notifikasi & Keselamatan', [
              'Orang tua menerima WhatsApp otomatis bila anaknya melewati batas waktu di luar sekolah.',
              'Penjemputan lebih awal diperiksa oleh petugas piket.',
            ]),
          ],
        },
      ],
    }
  },
  // The wording is the same for every level, so the first argument is ignored; only the minutes
  // differ, as in `Sesi KBM • 35m / JP` for SD.
  kbm_absensi: (_, minutes) => ({
    moduleName: 'Modul Presensi Sesi KBM Kelas',
    badgeText: `Sesi KBM • ${minutes}m / JP`,
    description: 'SOP tata cara pengisian presensi sesi KBM, batas keterlambatan, dan integrasi data Piket.',
    tabs: [
      {
        id: 'guru_mapel',
        title: '👩‍🏫 Guru Mapel',
        roleTag: 'Pengampu Jam KBM',
        sections: [
          list('Aturan Pengisian Presensi Sesi', [
            'Buka dan isi presensi sesi pada awal jam pelajaran.',
            'Siswa yang tidak hadir tanpa catatan piket ditandai ALPA.',
            'Izin keluar sementara, dispensasi, dan pulang awal terisi otomatis dari data piket.',
          ]),
        ],
      },
    ],
  }),
}

/** The procedure for a school of this level; what the school has written itself takes its place, field by field. */
export function sopOf(moduleKey: string, level: string, own?: unknown): SopConfig {
  // Levels may arrive in small letters; `smk` has to become `SMK` before the comparisons here and
  // in the procedures.
  const jenjang = level.toUpperCase()
  // `Object.hasOwn` keeps a key such as `toString` from finding an inherited function. Any key
  // without a procedure of its own falls back to piket, which therefore must stay in the table.
  const build = (Object.hasOwn(procedures, moduleKey) && procedures[moduleKey]) || procedures.piket!
  // A lesson lasts 35 minutes at SD and 45 at every other level, including one that is not known.
  const builtIn = { moduleKey, ...build(jenjang, jenjang === 'SD' ? 35 : 45) }
  // A school that has written nothing, be it null or undefined, counts as having no changes.
  const changes = (own ?? {}) as Partial<SopConfig>
  // The school's tabs replace the built-in list as a whole and are not merged tab by tab. Anything
  // but an array is ignored, while an empty array leaves no tabs at all.
  const tabs = Array.isArray(changes.tabs) ? changes.tabs : builtIn.tabs
  // `tabs` comes last so that the list chosen above wins over whatever `changes` holds under that
  // name. A tab written without sections gets an empty list, so readers can go through `sections`
  // without a check.
  return { ...builtIn, ...changes, tabs: tabs.map((tab) => ({ ...tab, sections: tab.sections ?? [] })) }
}
