/*
 * Checks the number of a graduation letter or competence certificate against the school's records
 * and shows the registered details. The chosen kind and the typed number go to verifyDocument, and
 * the state of that request decides between an error, a not-found message and the details. Unlike
 * the ticket dialog, it reads the whole envelope without dataOf, so an answer without data counts
 * as a success here and has its own message.
 */
import { useState } from 'react'

import { isVocational } from '@/academic/rules'
import { formatTanggalIndonesia } from '@/core/dates'
import { errorText } from '@/core/request'
import { Modal } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'

import { publicPortalApi } from './api'
import { Choices, Muted } from './parts'
import type { DocumentKind } from './rules'
import { Lookup, Problem, Result, Rows, useAsking, type ServiceProps } from './serviceParts'

/**
 * The keys are more than labels: the chosen one becomes a step of the request's path and also
 * picks the placeholder.
 */
const kinds = { SKL: 'Surat Keterangan Lulus (SKL)', UKK: 'Sertifikat Uji Kompetensi (UKK)' }

export function VerifyDocument({ isOpen, slug, jenjang, onClose }: ServiceProps & { jenjang: string }) {
  // For jenjang SMA the first example reads 421.5/082/SMA/2026. Such slashes do not split the
  // request's path, because the api encodes the number as a single step.
  const examples = { SKL: `Contoh: 421.5/082/${jenjang}/2026`, UKK: 'Contoh: UKK-TKJ-2026-0012' }
  // Schools that are not vocational get no choice of kind, so theirs stays SKL.
  const [kind, setKind] = useState<DocumentKind>('SKL')
  // Kept as typed: the field's uppercase class changes only how the text looks.
  const [code, setCode] = useState('')
  const check = useAsking((number: string) => publicPortalApi.verifyDocument(slug, kind, number))
  // The outer data is the envelope, the inner one the document, which is null when the server says
  // no under status 200. In the details, a missing issue date falls back to the graduation date
  // and then to a dash.
  const paper = check.data?.data
  function choose(chosen: string) {
    setKind(chosen as DocumentKind)
    // Drops the previous outcome, which would otherwise stay on screen under the other kind. The
    // typed number is kept.
    check.reset()
  }
  return (
    <Modal
      isOpen={isOpen}
      size="lg"
      title="Verifikasi Keaslian Dokumen"
      description="Pusat Validasi Digital Ijazah & Sertifikat"
      closeLabel="Tutup"
      onClose={onClose}
    >
      <div className="grid gap-4">
        {isVocational(jenjang) && <Choices labels={kinds} value={kind} onChange={choose} />}
        <Lookup
          label="Nomor Dokumen / Kode Verifikasi QR:"
          placeholder={examples[kind]}
          className="uppercase placeholder:normal-case"
          value={code}
          onChange={({ target }) => setCode(target.value)}
          button="Cek"
          isBusy={check.isPending}
          onAsk={check.mutate}
        />
        {check.isError && (
          <Problem title="Verifikasi Gagal">
            {errorText(check.error, 'Nomor dokumen tidak valid atau belum terdaftar dalam sistem.')}
          </Problem>
        )}
        {check.isSuccess && !paper && (
          <Problem title="Verifikasi Gagal">Dokumen tidak ditemukan dalam arsip resmi sekolah.</Problem>
        )}
        {paper && (
          <Result>
            <Badge variant="success">TERVERIFIKASI SAH</Badge>
            <h3 className="text-lg font-semibold">{paper.jenis_dokumen}</h3>
            <Rows
              rows={{
                'Nomor Dokumen:': paper.nomor_dokumen || '-',
                'Nama Peserta Didik:': paper.nama_siswa || '-',
                'NISN:': paper.nisn,
                'Status Kelulusan:': paper.status_kelulusan,
                'Predikat UKK:': paper.predikat,
                'Mitra Penguji:': paper.mitra_penguji,
                'Tanggal Terbit Resmi:': formatTanggalIndonesia(paper.tanggal_terbit || paper.tanggal_lulus) || '-',
              }}
            />
            <Muted>Dokumen ini terdaftar secara sah dan otentik dalam pangkalan data arsip digital sekolah.</Muted>
          </Result>
        )}
        <p className="text-center text-xs text-muted">Sistem Verifikasi Digital Terpusat • Kelvora Ecosystem</p>
      </div>
    </Modal>
  )
}
