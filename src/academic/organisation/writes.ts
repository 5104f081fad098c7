import toast from 'react-hot-toast'

import { useWrite } from '@/core/cache'
import { errorText } from '@/core/request'
import { getTenantToday } from '@/core/time'

import { jobdeskApi, strukturApi } from './api'
import type { NodeData, StrukturNode } from './rules'

/** Who is assigned to a post, and as what. */
export type Assignment = {
  node: StrukturNode
  /** The teacher's id, or the student's for class officers. */
  value: string
  custom_title: string | null
  /** Takes the post over from whoever holds it now. */
  isReplacing: boolean
}

const isLead = ({ isLeader, isHead = false }: NodeData) => isLeader ?? isHead
const isStudentPost = ({ roleCode }: NodeData) => roleCode === 'PETUGAS_KELAS'

function assign({ node: { data }, value, custom_title }: Assignment, tahun_pelajaran_id?: string) {
  const unit = data.realStrukturId!
  const when = { start_date: getTenantToday(), tahun_pelajaran_id }
  if (isStudentPost(data))
    return strukturApi.assignSiswaToUnit(unit, { siswa_id: value, kelas_id: data.kelas_id, ...when })
  return strukturApi.assignGuruToUnit(unit, {
    guru_id: value,
    unit_id: data.unit_id,
    kelas_id: data.kelas_id,
    jenis_kegiatan_id: data.jenis_kegiatan_id,
    // Whom the server replaces follows from these two.
    is_leader: isLead(data),
    assignment_flag: data.assignmentFlag ?? null,
    custom_title,
    ...when,
  })
}

const release = ({ realStrukturId, realMemberId, ...data }: NodeData) =>
  (isStudentPost(data) ? strukturApi.removeSiswaFromUnit : strukturApi.removeGuruFromUnit)(
    realStrukturId!,
    realMemberId!,
  )

/** A leader or the holder of a slot makes way for his successor on the server. Of others it cannot know who is meant. */
const makesWay = ({ memberLeads, memberFlag, ...data }: NodeData) =>
  !isStudentPost(data) && ((memberLeads && isLead(data)) || (!!memberFlag && memberFlag === data.assignmentFlag))

type Words = { added: string; saved: string }

export const useAssign = ({ added, saved }: Words, tahunPelajaranId?: string) =>
  useWrite(
    async (assignment: Assignment) => {
      const { node, isReplacing } = assignment
      await assign(assignment, tahunPelajaranId)
      if (isReplacing && !makesWay(node.data)) {
        await release(node.data).catch((error: unknown) =>
          toast.error(errorText(error, `${node.data.memberName} belum terhapus dari jabatan ini.`)),
        )
      }
      return node
    },
    ['struktur'],
    { done: ({ data }) => (data.isAddingNew ? added : saved), failed: 'Gagal menyimpan penugasan' },
  )

export const useRelease = (done: string) =>
  useWrite(({ data }: StrukturNode) => release(data), ['struktur'], {
    done,
    failed: 'Gagal menghapus anggota',
  })

type Wording = { id: string; description: string | null; tasks: string[] }

/** Keeps what the holders of a main role, or of an additional position, are to do: in the school that is named. */
export const useSaveJobdesk = (isRole: boolean, tenantId?: string) =>
  useWrite(
    ({ id, ...wording }: Wording) =>
      (isRole ? jobdeskApi.updateJobdeskRole : jobdeskApi.updateJobdeskPosition)(id, wording, tenantId),
    ['jobdesk'],
    {
      done: isRole ? 'Berhasil memperbarui jobdesk peran utama' : 'Berhasil memperbarui jobdesk jabatan tambahan',
      failed: 'Gagal menyimpan perubahan jobdesk',
    },
  )
