/*
 * Keeps platform-wide document templates and turns a template, or a topic typed in by a teacher,
 * into an HTML draft. Both routes build that draft with the same pattern function, but a claim
 * also files it as a document, while the generator just returns it. A claim crosses two stores:
 * the template is read from and counted in the shared one, and the result is handed to
 * fileDocument.
 */
import { educators, staff, superAdmin } from '../engine/access.ts'
import { action, found, text, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { resource } from '../engine/resource.ts'
import type { Row } from '../engine/store.ts'
import { documents, fileDocument, writers } from './documents.ts'

const library = 'kurikulum/perangkat/library'

/**
 * Replaces the five characters that have a meaning in HTML by numeric entities, so a topic such as
 * a<b lands in the draft as a&#60;b. One pass over the text does it, so the ampersands it adds are
 * not escaped again.
 */
const safe = (value: unknown) => text(value).replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`)

/** A draft from a fixed pattern: nothing outside is asked. */
export const draftOf = (mapel: unknown, kelas: unknown, topik: unknown, waktu: unknown = '2 x 45 menit') =>
  `<h2>${safe(topik)}</h2><table><tr><th>Mata Pelajaran</th><td>${safe(mapel)}</td></tr><tr><th>Kelas</th><td>${safe(kelas)}</td></tr><tr><th>Alokasi Waktu</th><td>${safe(waktu)}</td></tr></table>
<h3>A. Tujuan Pembelajaran</h3><p>Peserta didik mampu menjelaskan dan menerapkan ${safe(topik)}.</p>
<h3 style="page-break-before: always;">B. Kegiatan dan Asesmen</h3><ol><li>Apersepsi dan pertanyaan pemantik.</li><li>Diskusi kelompok dan presentasi.</li><li>Refleksi dan asesmen formatif.</li></ol>`

/**
 * The seed ids come from the position in this list, so a row put in the middle renumbers those
 * after it.
 */
const templates = [
  ['MODUL_AJAR', 'Matematika', 'Persamaan dan Fungsi Kuadrat'],
  ['MODUL_AJAR', 'Bahasa Indonesia', 'Teks Anekdot'],
  ['ATP', 'Matematika', 'Alur Tujuan Matematika Fase E'],
  ['MODUL_PROJEK', 'Pendidikan Pancasila', 'Suara Demokrasi'],
] as const

/** The platform's ready-made documents, and the generator of drafts. */
export const documentLibrary: Family = {
  actions: [
    ...resource(library, {
      platform: true,
      all: true,
      read: [staff, educators, superAdmin],
      write: superAdmin,
      search: ['judul', 'nama_mapel'],
      filters: { jenis: 'text', jenjang: 'text' },
      fields: { ...texts('judul', 'jenis', 'jenjang', 'nama_mapel', 'fase', 'topik', 'deskripsi'), tingkat: is.number },
      required: { judul: 'Judul template wajib diisi.' },
    }),
    action({
      method: 'post',
      path: `${documents}/claim`,
      who: writers,
      body: { library_id: required(is.id), ...texts('mapel_id', 'guru_id', 'tahun_pelajaran_id', 'semester_id') },
      run: (call) => {
        // The library id is taken out here so that it does not travel into the filed document with
        // the rest.
        const { library_id, guru_id, ...filing } = call.body
        const template = found(call.shared.get(library, library_id))
        const { judul, jenis, fase, tingkat, nama_mapel, topik, download_count } = template
        const html_content = draftOf(nama_mapel, String(tingkat), topik)
        const data = fileDocument(call, {
          ...filing,
          guru_id: text(guru_id),
          judul,
          jenis,
          fase,
          tingkat,
          html_content,
        })
        // Comes after the filing, so a claim that throws on the way is not counted. A template
        // without a count starts from 0.
        call.shared.put(library, { ...template, download_count: (download_count ?? 0) + 1 })
        return { data }
      },
    }),
    action({
      method: 'post',
      path: `${documents}/generate-ai`,
      who: [educators, 'curriculum.manage'],
      body: {
        topik: required(is.text, 'Topik wajib diisi.'),
        ...texts('jenis', 'mapel_name', 'kelas', 'alokasi_waktu'),
      },
      run: ({ body }) => ({ data: { content: draftOf(body.mapel_name, body.kelas, body.topik, body.alokasi_waktu) } }),
    }),
  ],
  seeds: {
    system: {
      [library]: () =>
        templates.map(([jenis, nama_mapel, judul], n): Row<typeof library> => {
          // The counts fall by 9 from 40: 40, 31, 22, 13. A sixth template would start below zero,
          // at -5.
          return {
            id: `template-${n + 1}`,
            jenis,
            nama_mapel,
            judul,
            topik: judul,
            jenjang: 'SMK',
            tingkat: 10,
            fase: 'E',
            download_count: 40 - n * 9,
          }
        }),
    },
  },
}
