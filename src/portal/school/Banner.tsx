/*
 * Renders three blocks of the school's public page: the opening banner, the live figures and the
 * headmaster's greeting with vision and mission. They hold no state and read nothing themselves;
 * profile and pulse arrive as props, and the banner's buttons report back through onGo and onOpen.
 * Text and pictures set by the school in web_config come first, and built-in ones fill the gaps.
 * Which built-in wording is used depends on whether the school's level trains for trades.
 */
import { Check } from 'lucide-react'

import { isVocational as trainsForTrades } from '@/academic/rules'
import { resolveMediaUrl } from '@/core/request'
import { portalPictures } from '@/portal/installation'
import { AppButton } from '@/ui/controls/AppButton'

import { Figures, Muted, OutLink, Section, Tile, WIDTH, type PortalActions } from './parts'
import type { LivePulse, PortalProfile } from './rules'

/**
 * Formats in the Indonesian way, with a point between thousands and a comma before decimals: 1250
 * gives '1.250' and 97.5 gives '97,5'. A missing count is shown as '0', so a figure never reads
 * 'undefined'.
 */
const grouped = (count?: number) => (count ?? 0).toLocaleString('id-ID')

/**
 * Settings fall back with || and not ??, so a field that was saved empty also gets the built-in
 * text, picture or colour. Without a theme colour the inline style stays undefined and the bg-bar
 * class decides the background. onGo receives the id of a section on the page, such as the
 * 'profil' that Greeting carries, while onOpen receives the name of a service to open.
 */
export function Banner({ profile, onGo, onOpen }: PortalActions & { profile: PortalProfile }) {
  const { nama, jenjang, stats, web_config: config } = profile
  // Chooses the labels of the figures and of the verification button. The partner figure needs
  // this flag and a count above zero: an SMK with 12 industry partners shows them, while one with
  // 0 or no count shows its facilities in that place, as other levels do.
  const isVocational = jenjang === 'SMK'
  // Chooses only between the two built-in subtitles. It is decided apart from isVocational: the
  // shared rule judges the level, and a missing or empty level is handed to it as 'SMK', whereas
  // isVocational is false for such a school.
  const isGeneral = !trainsForTrades(jenjang || 'SMK')
  return (
    <section
      id="beranda"
      className="relative isolate scroll-mt-16 bg-bar on-bar"
      style={{ backgroundColor: config?.theme_color || undefined }}
    >
      <img
        src={resolveMediaUrl(config?.hero_images?.[0]) || portalPictures.banner}
        alt=""
        className="absolute inset-0 -z-10 size-full object-cover"
      />
      {/* White text stays readable on any picture and any colour. */}
      <div className="absolute inset-0 -z-10 bg-black opacity-55" />
      <div className={`${WIDTH} grid gap-5 py-12 lg:py-20`}>
        <p className="justify-self-start rounded-md border border-white px-2 py-1 text-xs font-medium">
          Pendidikan Terakreditasi Berstandar Nasional {jenjang}
        </p>
        <h1 className="max-w-3xl text-2xl font-semibold text-balance sm:text-3xl">
          {config?.hero_title || `Selamat Datang di ${nama}`}
        </h1>
        <p className="max-w-2xl text-lg">
          {config?.hero_subtitle ||
            (isGeneral
              ? 'Membangun ekosistem belajar transformatif dengan mengintegrasikan keunggulan karakter, literasi, dan penguasaan sains teknologi.'
              : 'Membangun ekosistem belajar transformatif dengan mengintegrasikan keunggulan karakter, penguasaan sains teknologi terapan, dan kemitraan dunia usaha.')}
        </p>
        {config?.ppdb_active && (
          <p>
            {config.ppdb_announcement} <OutLink to={config.ppdb_url}>Daftar PPDB</OutLink>
          </p>
        )}
        <div className="mb-4 grid gap-2 sm:flex sm:flex-wrap">
          <AppButton variant="primary" onClick={() => onGo('profil')}>
            Jelajahi Profil Sekolah
          </AppButton>
          <AppButton variant="outline" onClick={() => onOpen('graduation')}>
            Amplop Pengumuman Kelulusan
          </AppButton>
          <AppButton variant="outline" onClick={() => onOpen('guestbook')}>
            Buku Tamu PTSP
          </AppButton>
          <AppButton variant="outline" onClick={() => onOpen('verify')}>
            {isVocational ? 'Verifikasi SKL / UKK' : 'Verifikasi SKL'}
          </AppButton>
        </div>
        <Figures
          figures={[
            ['Siswa Aktif', grouped(stats?.total_siswa)],
            ['Guru & Tenaga Pendidik', grouped(stats?.total_guru)],
            [isVocational ? 'Kompetensi Keahlian' : 'Rombongan Belajar', grouped(stats?.total_jurusan)],
            isVocational && stats?.total_mitra_industri
              ? ['Mitra Industri (DUDI)', grouped(stats.total_mitra_industri)]
              : ['Fasilitas & Lab', grouped(stats?.total_fasilitas)],
          ]}
        />
      </div>
    </section>
  )
}

/**
 * The three percentages pass through grouped, so a missing one reads '0%' and 96.5 reads '96,5%'.
 * The number of active classes is inserted as it comes, without grouping or a fallback.
 */
export const Pulse = ({ pulse }: { pulse: LivePulse }) => (
  <div className="border-b bg-surface">
    <Section
      label="Live School Pulse"
      title="Transparansi Budaya Positif & Kedisiplinan Akademik Real-Time"
      text={pulse.status_pembiasaan_pagi ?? ''}
    >
      <Figures
        figures={[
          ['Kehadiran Siswa', `${grouped(pulse.indeks_kehadiran_siswa)}%`],
          ['Kehadiran Guru', `${grouped(pulse.indeks_kehadiran_guru)}%`],
          ['KBM Terlaksana', `${grouped(pulse.sesi_kbm_terlaksana_pct)}%`],
          ['Rombel Aktif', `${pulse.total_rombel_aktif} Kelas`],
        ]}
      />
      <Muted>
        TP {pulse.tahun_ajaran} • {pulse.semester}
      </Muted>
    </Section>
  </div>
)

/**
 * Stands in for a greeting the school has not written. The vocational half of the sentence is
 * dropped for general schools: 'cakap secara akademik' against 'cakap secara akademik dan
 * vokasional'.
 */
const greetingOf = (school: string, isGeneral: boolean) =>
  `Puji syukur kami panjatkan ke hadirat Tuhan Yang Maha Esa. Selamat datang di portal resmi ${school}. Kami berkomitmen menyelenggarakan pendidikan yang unggul, inklusif, dan adaptif. Kami mendorong setiap peserta didik untuk cakap secara akademik${isGeneral ? '' : ' dan vokasional'}, berintegritas, serta berkarakter kebangsaan. Mari bersama membangun masa depan.`

/**
 * Shown when the school has set no vision of its own; unlike the mission and greeting, it is the
 * same for every level.
 */
const vision =
  'Menjadi institusi pendidikan berkarakter luhur, berbudaya mutu tinggi, berwawasan lingkungan, serta menghasilkan lulusan yang kompeten dan berdaya saing global.'

/**
 * The first and last sentences are common to all schools, and the two between them depend on the
 * level. The result has four sentences either way.
 */
const missionOf = (isGeneral: boolean) => [
  'Menyelenggarakan pembelajaran yang berpusat pada peserta didik dengan kurikulum mutakhir.',
  isGeneral
    ? 'Mengembangkan literasi, numerasi, dan kecakapan digital.'
    : 'Mengembangkan kompetensi kejuruan dan literasi digital sesuai standar industri.',
  isGeneral
    ? 'Menanamkan karakter, kedisiplinan, dan jiwa gotong royong.'
    : 'Menanamkan karakter, disiplin ketarunaan, dan jiwa wirausaha.',
  'Menyediakan sarana belajar yang modern dan ramah lingkungan.',
]

/**
 * Each part falls back by itself, so a school may have its own vision beside the built-in mission.
 * A list of mission sentences counts as unset when it is empty, and one with a single sentence
 * replaces the built-in four entirely. The position serves as key because sentences carry no id
 * and the list is only displayed. The greeting keeps its line breaks through whitespace-pre-line.
 */
export function Greeting({ profile }: { profile: PortalProfile }) {
  const { nama, jenjang, kepala_sekolah, nip_kepala, web_config: config } = profile
  // Same rule and same fallback level as in Banner, so the greeting and mission agree with the
  // banner's subtitle about the kind of school.
  const isGeneral = !trainsForTrades(jenjang || 'SMK')
  return (
    <Section
      id="profil"
      label="Prakata & Visi Institusi"
      title="Membangun Karakter, Mencetak Prestasi"
      text={`Komitmen kepemimpinan dan arah strategis pendidikan di ${nama}`}
    >
      <div className="grid card gap-6 p-5 md:grid-cols-[14rem_1fr]">
        <div className="grid content-start justify-items-center text-center">
          <img
            src={resolveMediaUrl(config?.foto_kepsek) || portalPictures.portrait}
            alt=""
            loading="lazy"
            className="mb-2 size-32 rounded-full object-cover"
          />
          <p className="font-semibold">{kepala_sekolah || 'Kepala Sekolah'}</p>
          <Muted>Kepala Sekolah</Muted>
          <Muted>{nip_kepala && `NIP. ${nip_kepala}`}</Muted>
        </div>
        <div className="grid content-center gap-2">
          <h3 className="text-lg font-semibold">Sambutan Kepala Sekolah</h3>
          <p className="leading-relaxed whitespace-pre-line">
            {config?.sambutan_kepsek || greetingOf(nama, isGeneral)}
          </p>
          <Muted>{nama} • Portal Komunikasi Publik</Muted>
        </div>
      </div>
      <div className="grid gap-3 md:grid-cols-2">
        <Tile>
          <h3 className="text-lg font-semibold">Visi Sekolah</h3>
          <p className="text-lg italic">“{config?.visi || vision}”</p>
        </Tile>
        <Tile>
          <h3 className="text-lg font-semibold">Misi Sekolah</h3>
          {(config?.misi?.length ? config.misi : missionOf(isGeneral)).map((sentence, n) => (
            <p key={n} className="flex gap-2">
              <Check className="size-5 shrink-0 text-success-ink" aria-hidden /> {sentence}
            </p>
          ))}
        </Tile>
      </div>
    </Section>
  )
}
