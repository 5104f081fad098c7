// What the monitors propose to send by WhatsApp. Nothing leaves before the user has read it in the dialog.
import { standingOf, type GradeKind, type NilaiPkl } from '@/internship/grading/rules'

import { teacherOf, UNPLOTTED, type PlottingGroup, type TeacherGroup } from './groups'

/**
 * A message before it has a recipient's number. `lines` become one text, joined by line breaks in
 * `useMonitor`, so an empty string here is a blank line in the chat. Whether `to.teacher` is there
 * decides between a person and a group, so it has to be set for a person even when neither id nor
 * phone is known.
 */
export type Reminder = {
  title: string
  subtitle: string
  lines: string[]
  /** A group, where there is no teacher. */
  to: { label: string; teacher?: { id?: string | null; phone?: string } }
}

/** Who writes, from where, and for which major. */
export type Sender = { name: string; origin: string; major: string; isOffice?: boolean }

/**
 * Signs as head of programme unless the sender is of the office, in which case `asOffice` takes
 * over. The fallbacks use `||` because `useMonitor` passes an empty string, not undefined, for a
 * name or major it does not have.
 */
const asHead = (sender: Sender) =>
  sender.isOffice
    ? asOffice(sender)
    : `— _Ketua Program Keahlian ${sender.major || 'Kejuruan'} (${sender.name || 'Ketua Program Keahlian'})_`
/**
 * The plotting reminders call this directly: they address the heads of programme, so they carry
 * the office's signature whatever `isOffice` says.
 */
const asOffice = ({ name }: Sender) => `— _Bidang Hubungan Industri (${name || 'Staf Hubin / Wakasek Hubin'})_`

/**
 * The words that differ between the two kinds of grade, looked up by `GradeKind`, so a new kind
 * needs an entry here. Each `path` is appended to `sender.origin` as it is and therefore begins
 * with a slash.
 */
const wording = {
  dudi: {
    subject: 'Nilai Sidang & Capaian PKL',
    whose: 'bimbingan',
    list: 'Bimbingan',
    menu: 'Meja Bimbingan / Menu Penilaian PKL',
    path: '/dashboard?tab=pembimbing_pkl&subtab=penilaian',
    grades: 'nilai PKL',
    single: 'Nilai & Identitas DUDI PKL',
    request: 'seluruh 8 aspek nilai DUDI beserta Nama Pimpinan & Nama Instruktur pada menu Meja Bimbingan PKL',
  },
  sidang: {
    subject: 'Nilai Sidang PKL',
    whose: 'uji sidang',
    list: 'Uji Sidang',
    menu: 'Meja Penguji / Menu Sidang PKL',
    path: '/dashboard?tab=ringkasan&subtab=sidang_guru',
    grades: 'nilai sidang PKL',
    single: 'Nilai Sidang PKL',
    request: 'seluruh 4 aspek nilai sidang pada menu Sidang PKL',
  },
}

/**
 * Reminds one teacher of all the pending students at once. The totals in the text come from the
 * group's own counts, whereas the heading of the list counts `pending`; whoever builds the group
 * has to keep the two in step. With `belumDinilai` 2 and `totalSiswa` 5 the text says "2 dari 5
 * siswa". An empty `pending` drops the heading and the list together.
 */
export function teacherReminder(group: TeacherGroup, kind: GradeKind, sender: Sender): Reminder {
  const { nama, id, belumDinilai, totalSiswa, pending } = group
  const words = wording[kind]
  // Numbers from 1 in the order of `pending`. A student without missing items gets no "Kurang"
  // part, and an unknown class or partner becomes a dash.
  const list = pending.map(({ row, missingItems }, place) => {
    const lacking = missingItems.length ? ` — _Kurang: ${missingItems.join(', ')}_` : ''
    return `  ${place + 1}. *${row.nama_siswa}* (${row.nama_kelas || '-'} • ${row.mitra_nama || '-'})${lacking}`
  })
  return {
    title: `Colek WhatsApp: ${nama}`,
    subtitle: `Kirim pengingat ${words.grades} (${belumDinilai} siswa belum dinilai)`,
    to: { label: nama, teacher: { id } },
    lines: [
      `Yth. Bapak/Ibu *${nama}*,`,
      '',
      `Mengingatkan perihal penginputan *${words.subject}* peserta didik Jurusan *${sender.major || 'Kejuruan'}*.`,
      `Saat ini tercatat masih ada *${belumDinilai} dari ${totalSiswa} siswa* ${words.whose} Anda yang belum tuntas dinilai.`,
      ...(list.length
        ? ['', `*Daftar Siswa ${words.list} yang Belum Dinilai (${list.length} siswa):*`, ...list, '']
        : []),
      `Mohon kesediaannya untuk segera melengkapi penilaian melalui ${words.menu} pada aplikasi Kelvora:`,
      sender.origin + words.path,
      '',
      'Atas perhatian dan kerjasamanya, kami sampaikan terima kasih.',
      asHead(sender),
    ],
  }
}

/**
 * Reminds the teacher of a single student. Teacher and missing items are worked out from the row
 * itself, so it needs no group. Unlike the other reminders, it can take the major for the
 * signature from the row when the sender has none.
 */
export function studentReminder(row: NilaiPkl, kind: GradeKind, sender: Sender): Reminder {
  const { nama, id } = teacherOf(row, kind)
  const { missingItems } = standingOf(row, kind)
  const words = wording[kind]
  return {
    title: `Colek WhatsApp: ${nama}`,
    subtitle: `Kirim pengingat ${words.grades} khusus siswa: ${row.nama_siswa}`,
    to: { label: nama, teacher: { id } },
    lines: [
      `Yth. Bapak/Ibu *${nama}*,`,
      '',
      `Mengingatkan penginputan *${words.single}* untuk siswa:`,
      `• *Nama*: ${row.nama_siswa} (NIS: ${row.nis || '-'})`,
      `• *Kelas*: ${row.nama_kelas || '-'}`,
      `• *Mitra DUDI*: ${row.mitra_nama || '-'}`,
      ...(missingItems.length ? [`• *Komponen Belum Lengkap*: ${missingItems.join(', ')}`] : []),
      '',
      `Data penilaian untuk siswa tersebut saat ini belum lengkap di sistem Kelvora. Mohon kesediaannya untuk melengkapi ${words.request}:`,
      sender.origin + words.path,
      '',
      'Terima kasih.',
      asHead({ ...sender, major: sender.major || row.nama_jurusan }),
    ],
  }
}

/** None where nobody is behind. */
export function allSupervisorsReminder(groups: TeacherGroup[], sender: Sender): Reminder | undefined {
  // The group named `UNPLOTTED` stands for students without a teacher, so there is nobody to
  // remind. Of three groups with 3, 0 and, for `UNPLOTTED`, 4 ungraded students, only the first
  // stays, and the subtitle counts 1 supervisor.
  const behind = groups.filter(({ nama, belumDinilai }) => nama !== UNPLOTTED && belumDinilai > 0)
  // Stops before a broadcast with an empty list is made; callers have to handle undefined.
  if (!behind.length) return undefined
  return {
    title: 'Colek Seluruh Pembimbing PKL (Grup WhatsApp)',
    subtitle: `Pilih grup sekolah / grup jurusan untuk menyiarkan rekapitulasi ${behind.length} pembimbing belum tuntas`,
    to: { label: 'Grup WhatsApp Guru / PKL' },
    lines: [
      '*PENGINGAT PENILAIAN & SIDANG PKL*',
      `Jurusan: *${sender.major || 'Kejuruan'}*`,
      '',
      'Yth. Bapak/Ibu Guru Pembimbing PKL,',
      'Mengingatkan rekapitulasi progres penilaian sidang & PKL yang saat ini masih perlu dilengkapi:',
      '',
      ...behind.map(
        (one, place) => `${place + 1}. *${one.nama}* (${one.belumDinilai} dari ${one.totalSiswa} siswa belum dinilai)`,
      ),
      '',
      'Mohon kesediaan Bapak/Ibu untuk segera menginput nilai melalui sistem Kelvora:',
      sender.origin + wording.dudi.path,
      '',
      'Terima kasih atas dedikasi dan kerjasamanya.',
      asHead(sender),
    ],
  }
}

/**
 * Shared by both plotting reminders, so that the single and the group message open the same page.
 */
const PLOTTING_PATH = '/dashboard?tab=kaprog&subtab=ploting_penguji'

/**
 * Reminds one head of programme. It passes the phone along with the id, and `proposal` in
 * `useMonitor` prefers that phone to the one it looks up. With 4 of 30 students unplotted and 26
 * plotted, the text says "4 dari 30" and "26/30".
 */
export function plottingReminder(group: PlottingGroup, sender: Sender): Reminder {
  const { kaprogNama, jurusanSingkatan, jurusanNama, belumDiplot, sudahDiplot, totalSiswa } = group
  return {
    title: `Colek Kaprog ${jurusanSingkatan}: ${kaprogNama}`,
    subtitle: `Ingatkan ploting penguji sidang (${belumDiplot} siswa belum diplot)`,
    to: { label: kaprogNama, teacher: { id: group.kaprogGuruId, phone: group.kaprogPhone } },
    lines: [
      `Yth. Bapak/Ibu *${kaprogNama}* (Kaprog *${jurusanSingkatan}*),`,
      '',
      `Mengingatkan perihal *Ploting Guru Penguji Sidang PKL* Jurusan *${jurusanNama}*.`,
      `Saat ini tercatat masih ada *${belumDiplot} dari ${totalSiswa} siswa PKL* yang belum diploting Guru Penguji Sidangnya (${sudahDiplot}/${totalSiswa} terploting).`,
      '',
      'Mohon kesediaan Bapak/Ibu untuk segera melengkapi ploting penguji melalui Dashboard Kaprog pada aplikasi Kelvora:',
      sender.origin + PLOTTING_PATH,
      '',
      'Terima kasih atas perhatian dan kerjasamanya.',
      asOffice(sender),
    ],
  }
}

export type PeriodNames = { tahun_pelajaran: string; semester: string }

/** None where every major is done. */
export function allHeadsReminder(groups: PlottingGroup[], period: PeriodNames, sender: Sender): Reminder | undefined {
  // Here the test is by count alone, with no exception by name as for supervisors: a major with
  // one unplotted student is listed, one with 0 is not.
  const behind = groups.filter(({ belumDiplot }) => belumDiplot > 0)
  if (!behind.length) return undefined
  return {
    title: 'Colek Semua Kaprog Belum Ploting (Grup WA)',
    subtitle: `Kirim rekap ${behind.length} jurusan yang belum tuntas ploting penguji ke Grup WA`,
    to: { label: 'Grup WhatsApp Kaprog / Hubin' },
    lines: [
      '📢 *PENGINGAT PLOTING PENGUJI SIDANG PKL (KAPROG)*',
      `Tahun Pelajaran: *${period.tahun_pelajaran || '-'}* (${period.semester || '-'})`,
      '',
      'Yth. Bapak/Ibu Ketua Program Keahlian,',
      'Mohon untuk segera menuntaskan ploting Guru Penguji Sidang PKL pada jurusan berikut:',
      '',
      ...behind.map(
        (one, place) =>
          `${place + 1}. *${one.jurusanSingkatan}* — ${one.kaprogNama} (*${one.belumDiplot}* dari ${one.totalSiswa} siswa belum diplot)`,
      ),
      '',
      'Silakan akses menu Ploting Penguji melalui Dashboard Kaprog:',
      sender.origin + PLOTTING_PATH,
      '',
      'Terima kasih atas kerjasamanya.',
      asOffice(sender),
    ],
  }
}
