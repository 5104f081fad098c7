// What a school writes for its portal: settings, articles and public documents.
import { ARTICLE_CATEGORIES } from '../../src/portal/school/rules.ts'
import { action, found, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { addDays, momentOf, today } from '../engine/clock.ts'
import type { Row } from '../engine/store.ts'
import { publicRead, webConfigOf, type Visit } from './visitors.ts'

const articles = 'portal/articles'
const manage = 'public/portal/manage'
/**
 * The right that the addresses under `manage` ask for. What visitors read goes through
 * `publicRead` instead.
 */
const who = 'portal.manage'

/**
 * Fields carry the prefix `web_` here and lose it in `saveSettings`. The two switches arrive as
 * the texts `true` and `false`, not as booleans.
 */
const settings = {
  ...texts(
    'web_theme_color',
    'web_hero_title',
    'web_hero_subtitle',
    'web_sambutan_kepsek',
    'web_foto_kepsek',
    'web_visi',
  ),
  ...texts('web_ppdb_url', 'web_ppdb_announcement', 'web_tefa_whatsapp'),
  web_hero_images: is.list(is.text),
  web_misi: is.list(is.text),
  web_ppdb_active: is.oneOf('true', 'false'),
  web_graduation_announce_active: is.oneOf('true', 'false'),
  web_graduation_announce_date: is.date,
  web_social_links: is.object(texts('instagram', 'facebook', 'youtube', 'tiktok')),
}

/**
 * Stops writes while the call still stands in `system`: a setting or article saved there would
 * belong to no school.
 */
function ownSchool({ records }: Call) {
  if (records.school === 'system') throw new Refusal(422, 'Pilih sekolah lebih dahulu.')
  return records
}

/**
 * Saves a part of the settings: what the body leaves out keeps its stored value.
 */
function saveSettings(call: CallWith<typeof settings>) {
  const [records, { body }] = [ownSchool(call), call]
  const links = [body.web_ppdb_url, ...Object.values(body.web_social_links ?? {})]
  // These links end up on public pages, so only web addresses pass and a `javascript:` link is
  // refused. An empty link passes, which lets a school clear one.
  if (links.some((link) => link && !/^https?:\/\/\S+$/i.test(link.trim()))) {
    throw new Refusal(422, 'Tautan harus diawali http:// atau https://.')
  }
  // `web_ppdb_active: 'true'` becomes `ppdb_active: true`, and `web_hero_title` becomes
  // `hero_title` with its value untouched. A new switch must end in `_active` to be turned into a
  // boolean.
  const changes = Object.entries(body).map(([field, value]) => [
    field.replace('web_', ''),
    field.endsWith('_active') ? value === 'true' : value,
  ])
  // The order of the spreads matters: the changes come last and win over the stored config.
  records.put('portal/config', { ...webConfigOf(records), ...Object.fromEntries(changes) } as Row<'portal/config'>)
  return { data: null }
}

/**
 * Creating and changing share this body, so a change must send title, content and category again
 * even if only one of them differs.
 */
const article = {
  title: required(is.text, 'Judul dan isi warta wajib diisi'),
  content: required(is.text, 'Judul dan isi warta wajib diisi'),
  category: required(is.oneOf(...ARTICLE_CATEGORIES)),
  ...texts('cover_image', 'excerpt', 'author_name'),
}

/**
 * `Jadwal Pembagian Rapor` gives `jadwal-pembagian-rapor`. Only the first ten runs of the letters
 * a to z and digits count, and a title with none of them gives `warta`.
 */
const slugFrom = (title: string) => (title.toLowerCase().match(/[a-z\d]+/g) ?? ['warta']).slice(0, 10).join('-')

function publish(call: CallWith<typeof article>) {
  const records = ownSchool(call)
  const [id, wanted] = [crypto.randomUUID(), slugFrom(call.body.title)]
  // A slug that is taken gets the first six characters of the new id. Without them two articles
  // would share an address, and `read` opens only the first it finds.
  const slug = records.find(articles, { slug: wanted }).length ? `${wanted}-${id.slice(0, 6)}` : wanted
  // The body is spread first, so a sender cannot set the id, the slug or the counter. A new
  // article is public at once.
  const row = { ...call.body, id, slug, published_at: new Date().toISOString(), views_count: 0, is_published: true }
  records.put(articles, row)
  return { data: row }
}

/**
 * Newest first. A limit that is missing, zero or not a number gives ten articles, and a negative
 * one gives a single article. The content is blanked, as a list needs only the excerpt.
 */
const latest = ({ records, query }: Visit) =>
  records
    .find(articles, { is_published: true })
    .toSorted((a, b) => Date.parse(b.published_at) - Date.parse(a.published_at))
    .slice(0, Math.max(1, Number(query.limit) || 10))
    .map((row) => ({ ...row, content: undefined }))

/**
 * Reading also writes: the counter goes up by one, and the answer already holds the new figure.
 */
function read({ records, params }: Visit) {
  // The filter on `is_published` makes a draft as unknown to visitors as a slug that does not
  // exist.
  const stored = found(records.find(articles, { slug: text(params.article), is_published: true })[0])
  const counted = { ...stored, views_count: stored.views_count + 1 }
  records.put(articles, counted)
  return counted
}

export const portalContent: Family = {
  actions: [
    publicRead('articles', latest),
    publicRead('articles/:article', read),
    publicRead('ppid-docs', ({ records }) => records.find('portal/documents')),
    action({ method: 'post', path: `${manage}/config`, who, body: settings, run: saveSettings }),
    action({ method: 'post', path: `${manage}/articles`, who, body: article, run: publish }),
    action({
      method: 'put',
      path: `${manage}/articles/:id`,
      who,
      body: article,
      run: ({ records, id, body }) => {
        // The slug stays: links that were shared go on working.
        const changed = { ...found(records.get(articles, id)), ...body }
        // The publishing date and the views come from the stored article, so a correction does not
        // move it up in `latest`.
        records.put(articles, changed)
        return { data: changed }
      },
    }),
    {
      method: 'delete',
      path: `${manage}/articles/:id`,
      who,
      run: ({ records, id }) => {
        // Looking the article up first makes an unknown id, or one of another school, a 404
        // instead of a silent success.
        records.remove(articles, found(records.get(articles, id)).id)
        return { data: null }
      },
    },
  ],
  seeds: {
    cakrawala: {
      [articles]: seedArticles,
      'portal/config': () => [
        {
          id: 'web',
          theme_color: '#2563EB',
          tefa_whatsapp: '6281200000107',
          ppdb_active: true,
          ppdb_url: 'https://ppdb.kelvora.test/cakrawala',
          ppdb_announcement: 'Pendaftaran peserta didik baru gelombang pertama telah dibuka.',
          social_links: { instagram: 'https://instagram.kelvora.test/smkn7cakrawala' },
        },
      ],
      'portal/documents': () =>
        [
          [
            '421.5/011/SMK/2026',
            'Tata Tertib Peserta Didik',
            'Regulasi',
            'Hak, kewajiban, dan poin kedisiplinan peserta didik.',
          ],
          [
            '900/027/SMK/2026',
            'Ringkasan Penggunaan Dana BOS',
            'Keuangan',
            'Realisasi anggaran tahap pertama menurut komponen.',
          ],
          ['421.5/040/SMK/2026', 'Maklumat Pelayanan Publik', 'Layanan', ''],
        ].map(([nomor_dokumen = '', judul = '', kategori = '', ringkasan], n) => ({
          id: `ppid-${n + 1}`,
          nomor_dokumen,
          judul,
          kategori,
          ringkasan,
          tanggal_publikasi: addDays(today(), -30 * (n + 1)),
        })),
    },
  },
}

function seedArticles(): Row<typeof articles>[] {
  const written = [
    [
      'BERITA',
      'Kelas XI Mengunjungi Pabrik Perakitan di Karawang',
      'Dua ratus siswa melihat langsung lini produksi dan budaya kerja industri.',
    ],
    ['PENGUMUMAN', 'Jadwal Pembagian Rapor', 'Rapor diambil oleh orang tua atau wali di ruang kelas masing-masing.'],
    [
      'PRESTASI',
      'Tim PPLG Juara Lomba Kompetensi Siswa',
      'Aplikasi bank sampah karya siswa membawa tim ke tingkat nasional.',
    ],
    ['AGENDA', 'Gelar Karya dan Bursa Kerja', 'Dua puluh perusahaan mitra membuka lowongan di aula sekolah.'],
    ['BERITA', 'Rancangan Warta Akreditasi', 'Belum untuk diterbitkan.'],
  ] as const
  // The dates step back four days at a time: 1, 5, 9, 13 and 17 days ago. `n < 4` leaves the fifth
  // article a draft, so the seed also has one that visitors must not see.
  return written.map(([category, title, excerpt], n) => ({
    id: `warta-${n + 1}`,
    slug: slugFrom(title),
    title,
    category,
    excerpt,
    content: `<p>${excerpt}</p><h2>Informasi lebih lanjut</h2><ul><li>Hubungi wali kelas masing-masing.</li><li>Tata usaha melayani pukul <b>07.30 sampai 15.00</b>.</li></ul>`,
    author_name: 'Humas Sekolah',
    published_at: momentOf(addDays(today(), -1 - n * 4), '10:00'),
    views_count: 140 + n * 57,
    is_published: n < 4,
  }))
}
