// The master template. What only the school can say of itself stands as a prompt in brackets.
import type { CalendarEvent } from '@/academic/calendar/rules'
import type { StrukturTree } from '@/academic/organisation/rules'
import { escapeHtml } from '@/core/html'
import { kospTeamNames } from '@/core/installation'
import type { EditorPage } from '@/curriculum/editor/rules'
import type { StrukturKurikulum } from '@/curriculum/structure/rules'
import type { Major } from '@/curriculum/structure/subjects'
import type { Mitra } from '@/internship/partners/rules'
import { signerNumber, type SignerBlock } from '@/print/signers/rules'
import type { LessonHourConfig } from '@/schedule/rules'

import * as block from './blocks'
import { KOSP_SECTIONS, printedName, sectionsOf, type KospTeamMember } from './rules'
import { buildKospJurusanTable } from './structureTable'

/**
 * All that the template is made of. The pages are built from this object alone, without any
 * fetching, so it has to be complete before buildKospPages is called.
 */
export type KospSources = {
  year: string
  /**
   * isVocational decides whether the PKL part and the partners' appendix are written, and how the
   * sections are named in print.
   */
  school: { name: string; address: string; logo?: string | null; titimangsa: string; isVocational: boolean }
  kepsek: SignerBlock
  waka: SignerBlock
  team: KospTeamMember[]
  tree: StrukturTree
  /**
   * Called without a major for the tables that cover the whole school, and with one for that
   * major's own hours table.
   */
  gradesOf: (major?: Major) => number[]
  majors: Major[]
  structure: StrukturKurikulum[]
  calendar: CalendarEvent[]
  hours?: LessonHourConfig | null
  partners: Mitra[]
}

/**
 * The text goes into the markup as it stands, which lets callers pass a line break. Anything that
 * comes from the school's data must therefore be escaped before it gets here; the same holds for
 * part, p, list and prompt.
 */
const title = (text: string, size = 14) =>
  `<h2 style="text-align:center;font-size:${size}pt;text-transform:uppercase;">${text}</h2>`
const part = (name: string, ...blocks: string[]) => `<h3 style="font-size:12pt;">${name}</h3>${blocks.join('')}`
const p = (text: string) => `<p style="text-align:justify;">${text}</p>`
const list = (...items: string[]) => `<ol>${items.map((item) => `<li>${item}</li>`).join('')}</ol>`
/**
 * The yellow background and the brackets mark what the school still has to write itself.
 */
const prompt = (text: string) => `<p><span style="background:#fef9c3;">[${text}]</span></p>`

/**
 * The block takes 45% of the width, and an automatic left margin pushes it to the right side. If
 * the escaped name is empty, the dotted line stands in its place for a name written by hand.
 */
const signature = (role: string, { personName, nip }: SignerBlock, side: 'left' | 'right') =>
  `<div style="width:45%;margin:16pt 0 0 ${side === 'right' ? 'auto' : '0'};">${role}<br><br><br><br><b>${escapeHtml(personName) || block.DOTS}</b><br>${escapeHtml(signerNumber(nip))}</div>`

/**
 * Returns four pages in the order of the first four entries of KOSP_SECTIONS. buildKospPages
 * labels them by position, so a page added, dropped or moved here needs the same change in that
 * list.
 */
function frontMatter({ school, kepsek, ...sources }: KospSources) {
  // Both are escaped once here because they are put into several texts below; escaping them again
  // would show the entities on paper.
  const [name, year] = [escapeHtml(school.name), escapeHtml(sources.year)]
  // The same signature closes the foreword and opens the signatures on the approval page.
  const principal = signature(`${escapeHtml(school.titimangsa)}<br>Kepala Sekolah,`, kepsek, 'right')
  return [
    `<div style="padding-top:30mm;">${title('Kurikulum Operasional<br>Satuan Pendidikan (KOSP)', 20)}${title(`Tahun Pelajaran ${year}`)}<div style="margin:25mm 0;">${block.buildKospLogoBlock(school.logo, school.name)}</div>${title(name, 16)}<p style="text-align:center;">${escapeHtml(school.address)}</p></div>`,
    title('Kata Pengantar') +
      p(
        `Puji syukur kami panjatkan ke hadirat Tuhan Yang Maha Esa atas tersusunnya Kurikulum Operasional ${name} Tahun Pelajaran ${year}. Dokumen ini menjadi pedoman seluruh warga sekolah dalam merencanakan, melaksanakan, dan mengevaluasi pembelajaran.`,
      ) +
      p(
        'Kurikulum ini disusun oleh tim pengembang bersama guru, komite sekolah, dan mitra, dengan memperhatikan kebutuhan peserta didik dan potensi daerah. Kami berterima kasih kepada semua pihak yang telah membantu, dan mengharapkan saran untuk penyempurnaannya.',
      ) +
      principal,
    title('Daftar Isi') +
      sectionsOf(school.isVocational)
        .slice(1)
        .map((section) => `<p>${escapeHtml(printedName(section, school.isVocational))}</p>`)
        .join(''),
    title('Halaman Pengesahan') +
      p(
        `Setelah memperhatikan pertimbangan komite sekolah, Kurikulum Operasional ${name} ditetapkan untuk diberlakukan pada Tahun Pelajaran ${year}.`,
      ) +
      principal +
      signature('Menyetujui,<br>Ketua Komite Sekolah,', { personName: kospTeamNames.committeeChair }, 'left') +
      signature('Mengetahui,<br>Pengawas Pembina Sekolah,', { personName: kospTeamNames.inspector }, 'right'),
  ]
}

function chapters({ school, majors, gradesOf }: KospSources) {
  const name = escapeHtml(school.name)
  return [
    part(
      'A. Profil Satuan Pendidikan',
      p(`${name} beralamat di ${escapeHtml(school.address) || block.DOTS}.`),
      prompt('Uraikan sejarah singkat, lingkungan sosial budaya, dan kekhasan sekolah.'),
    ) +
      part(
        'B. Peserta Didik, Pendidik, dan Sarana',
        prompt('Uraikan keadaan peserta didik, pendidik dan tenaga kependidikan, serta sarana prasarana.'),
      ) +
      (majors.length
        ? part('C. Program yang Diselenggarakan', list(...majors.map(({ nama }) => escapeHtml(nama))))
        : ''),
    part('A. Visi', prompt('Tuliskan visi sekolah.')) +
      part('B. Misi', prompt('Tuliskan misi sekolah.')) +
      part('C. Tujuan', prompt('Tuliskan tujuan jangka pendek, menengah, dan panjang.')),
    part(
      'A. Intrakurikuler',
      p(
        'Pembelajaran intrakurikuler mengikuti struktur kurikulum pada Lampiran 2, kalender pendidikan pada Lampiran 3, dan alokasi waktu pada Lampiran 4.',
      ),
    ) +
      part('B. Projek Penguatan Profil Pelajar Pancasila', block.buildKospP5Matrix(gradesOf(), school.isVocational)) +
      part('C. Ekstrakurikuler', block.buildKospEkskulTable(gradesOf())) +
      (school.isVocational
        ? part(
            'D. Praktik Kerja Lapangan (PKL)',
            p(
              'PKL direncanakan, dibimbing, dan dinilai bersama mitra dunia kerja pada Lampiran 5. Peserta didik mencatat kegiatannya dalam jurnal harian dan didampingi guru pembimbing serta instruktur.',
            ),
          )
        : ''),
    part(
      'A. Perencanaan Pembelajaran',
      list(
        'Guru menurunkan capaian pembelajaran menjadi tujuan pembelajaran dan menyusunnya dalam alur (ATP).',
        'Guru menetapkan kriteria ketercapaian tujuan pembelajaran (KKTP), program tahunan, dan program semester.',
        'Guru menyusun modul ajar sesuai kesiapan dan kebutuhan peserta didik.',
      ),
    ) +
      part(
        'B. Asesmen',
        list(
          'Asesmen awal memetakan kesiapan belajar.',
          'Asesmen formatif memberi umpan balik selama pembelajaran.',
          'Asesmen sumatif menilai ketercapaian pada akhir lingkup materi dan akhir semester.',
        ),
      ) +
      part(
        'C. Kenaikan Kelas dan Kelulusan',
        prompt('Tuliskan kriteria kenaikan kelas dan kelulusan yang ditetapkan rapat dewan guru.'),
      ),
    part(
      'A. Pendampingan',
      p(
        'Kepala sekolah dan tim kurikulum mendampingi guru melalui telaah perangkat ajar dan supervisi akademik yang ditindaklanjuti dengan umpan balik.',
      ),
    ) +
      part(
        'B. Evaluasi',
        p(
          'Pembelajaran dievaluasi setiap semester, dan kurikulum ini setiap akhir tahun pelajaran, berdasarkan hasil belajar, kehadiran, dan masukan orang tua serta mitra.',
        ),
      ) +
      part(
        'C. Pengembangan Profesional',
        p('Guru mengembangkan kompetensinya melalui komunitas belajar, MGMP, dan pelatihan sesuai hasil evaluasi.'),
      ),
  ]
}

/** Each section begins a page, which carries its name. A major after the first has a page of its own. */
export function buildKospPages(sources: KospSources): EditorPage[] {
  const { kepsek, waka, majors, school, structure, gradesOf } = sources
  // The five chapters come first, then the appendices: team, structure, calendar, hours, partners.
  // A plain string is a section of one page, and an array is a section of several. A school
  // without majors gets a list holding one undefined, which still yields one table, so the section
  // keeps its page. The partners' table comes last, so a general school can go without it and no
  // other section shifts to a wrong label.
  const sections: (string | string[])[] = [
    ...chapters(sources),
    p(
      `Tim penyusun Kurikulum Operasional ${escapeHtml(school.name)} Tahun Pelajaran ${escapeHtml(sources.year)}, berdasarkan Keputusan Kepala Sekolah Nomor ${block.DOTS}`,
    ) +
      block.buildKospTeamTable(
        kepsek.personName ?? '',
        waka.personName ?? '',
        sources.team,
        sources.tree,
        school.isVocational,
      ),
    (majors.length ? majors : [undefined]).map((major) => buildKospJurusanTable(major, structure, gradesOf(major))),
    block.buildKospCalendarAgenda(sources.calendar),
    block.buildKospTimeAllocation(sources.hours),
    ...(school.isVocational ? [block.buildKospDudiTable(sources.partners)] : []),
  ]
  // These pages bring their own headings, so they get a label but no printed title.
  const front = frontMatter(sources).map((html, n) => ({ label: KOSP_SECTIONS[n], html }))
  return [
    ...front,
    ...sections.flatMap((section, n) => {
      // Sections are counted on from the front matter: with four front pages, n = 0 gives entry 4,
      // Bab I, and n = 6 gives entry 10, Lampiran 2. The assertion holds while there are no more
      // sections than names left in the list.
      const label = KOSP_SECTIONS[front.length + n]!
      // Escaping comes before the line break is put in, or the tag itself would be printed as
      // text. "Lampiran 2: Struktur Kurikulum Live Semua Jurusan" becomes "Lampiran 2" above
      // "Struktur Kurikulum".
      const printed = title(escapeHtml(printedName(label, school.isVocational)).replace(': ', '<br>'))
      // Wrapping and flattening turns a string and an array alike into a list of pages. Only the
      // first page gets the label and the title. Three majors make one labelled page and two
      // without, which chaptersOf counts to the chapter before them.
      return [section].flat().map((html, page) => (page ? { html } : { label, html: printed + html }))
    }),
  ]
}
