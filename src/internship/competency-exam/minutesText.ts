/*
 * Turns one stored record of a UKK session into the Indonesian wording of its minutes: opening
 * sentence, labelled facts, notes, closing, signers and a photo annex. It returns plain data
 * without layout, and most gaps in the record are filled with fallback words on the way. Photos
 * pass through photoAddress, which yields an empty address for a link it refuses, so a renderer
 * has to cope with a photo that has a caption but no address.
 */
import { formatTanggalIndonesia } from '@/core/dates'
import { isSafeLink } from '@/core/links'
import { resolveMediaUrl } from '@/core/request'
import { getTenantToday, getTimezoneLabel } from '@/core/time'
import type { LetterheadInfo } from '@/print/letterhead/rules'

import { photoOf, type Exam, type UkkMinutes } from './rules'

/**
 * The cut is made before captions are numbered. A seventh photo is dropped, and a blank caption on
 * the third one in session "Pagi" becomes "Foto 3: Dokumentasi Pelaksanaan Pagi".
 */
export const PRINTED_PHOTOS = 6

/** Empty for what is neither a picture of its own nor a safe link. */
export const photoAddress = (url: string) =>
  url.startsWith('data:image/') ? url : isSafeLink(url) ? resolveMediaUrl(url) : ''

export type MinutesPaper = {
  exam: Exam
  record: UkkMinutes
  /**
   * Null, undefined and an empty title alike print as "Ujian Praktik Kejuruan Mandiri".
   */
  judulPenugasan?: string | null
  letterhead: LetterheadInfo
  city: string
  /**
   * An empty name prints as "Kepala Sekolah" and an empty NIP as "-". The principal's signature is
   * null in the result, as the other three signatures come from the record.
   */
  principal: { name: string; nip: string }
}

/** What the minutes say, on screen and in the PDF. */
export function minutesText({ exam, record, judulPenugasan, letterhead, city, principal }: MinutesPaper) {
  const { nama_sesi, ruang, mitra_nama } = record
  // An empty result prints as "-" in the opening, while the line beside the city then takes the
  // tenant's today instead.
  const tanggal = formatTanggalIndonesia(record.tanggal)
  // Facts and notes are pairs of label and text. Object.entries keeps the order in which the
  // labels are written, so moving a line here moves it on paper. Notes without text are filtered
  // out: an empty "Kendala" disappears with its heading, whereas the first note has a default
  // sentence and stays.
  return {
    opening: `Pada hari ini, tanggal ${tanggal || '-'}, bertempat di Ruang/Laboratorium ${ruang || '-'} ${letterhead.name || 'Sekolah'}, telah diselenggarakan Ujian Kompetensi Keahlian (UKK) untuk Program Keahlian ${exam.jurusanNama || '-'} dengan rincian pelaksanaan sebagai berikut:`,
    facts: Object.entries({
      'Sesi Pelaksanaan': `${nama_sesi} (Pukul ${record.jam_mulai} s.d ${record.jam_selesai} ${getTimezoneLabel()})`,
      'Program Keahlian': exam.jurusanNama,
      'Judul Penugasan / Soal': judulPenugasan || 'Ujian Praktik Kejuruan Mandiri',
      'Jumlah Peserta Terdaftar': `${record.jumlah_peserta} Orang`,
      'Jumlah Peserta Hadir': `${record.jumlah_hadir} Orang`,
      'Jumlah Tidak Hadir': `${record.jumlah_tidak_hadir} Orang`,
      'Penguji Internal': record.penguji_internal || '-',
      'Penguji Eksternal (DU/DI)': `${record.penguji_eksternal || '-'}${mitra_nama && ` (${mitra_nama})`}`,
    }),
    notes: Object.entries({
      'Catatan Pelaksanaan & Jalannya Ujian:':
        record.catatan_pelaksanaan ||
        'Ujian UKK berjalan dengan tertib, aman, dan mematuhi seluruh standar SOP keselamatan kerja dan instrumen penilaian kejuruan.',
      'Kendala yang Dihadapi & Solusi:': record.kendala,
    }).filter(([, note]) => note),
    closing:
      'Demikian Berita Acara ini dibuat dengan sebenarnya sesuai dengan kondisi pelaksanaan di lapangan untuk dapat dipergunakan sebagaimana mestinya.',
    placeAndDate: `${city}, ${tanggal || formatTanggalIndonesia(getTenantToday())}`,
    /** Two rows of two. */
    signers: [
      [
        {
          role: 'Penguji Internal,',
          name: record.penguji_internal || 'Penguji Internal',
          below: '',
          signature: record.ttd_penguji_internal,
        },
        {
          role: 'Penguji Eksternal (DU/DI),',
          name: record.penguji_eksternal || 'Penguji Eksternal',
          below: mitra_nama,
          signature: record.ttd_penguji_eksternal,
        },
      ],
      [
        {
          role: 'Ketua Panitia / Kaprog,',
          name: record.panitia || 'Panitia UKK',
          below: '',
          signature: record.ttd_panitia,
        },
        {
          role: 'Mengetahui,\nKepala Sekolah,',
          name: principal.name || 'Kepala Sekolah',
          below: `NIP. ${principal.nip || '-'}`,
          signature: null,
        },
      ],
    ],
    annexTitle: 'LAMPIRAN DOKUMENTASI VISUAL PELAKSANAAN UKK',
    annexLine: `Sesi: ${nama_sesi} — Ruang: ${ruang} (${tanggal})`,
    photos: record.foto_dokumentasi
      .slice(0, PRINTED_PHOTOS)
      .map(photoOf)
      .map(({ url, caption }, place) => ({
        address: photoAddress(url),
        caption: caption.trim() || `Foto ${place + 1}: Dokumentasi Pelaksanaan ${nama_sesi}`,
      })),
  }
}
