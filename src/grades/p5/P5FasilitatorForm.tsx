/*
 * Edits one membership in a project's team: the teacher and the classes guided. With `member`
 * given the teacher is fixed and just the classes change; without it a teacher is chosen first.
 * Both ways end in the same save, addressed by project and teacher, and the form closes when that
 * succeeds.
 */
import { useState } from 'react'
import { z } from 'zod'

import { useKelasOptions } from '@/academic/classes/queries'
import { inList } from '@/core/records'
import type { RaporPeriod } from '@/grades/rules'
import { GuruSelect } from '@/pickers/selects'
import { Checkbox } from '@/ui/controls/Checkbox'
import { Field } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { p5Api } from './api'
import type { P5Fasilitator, P5Projek } from './rules'
import { useSaveP5Fasilitator } from './writes'

type Props = { projek: P5Projek; member?: P5Fasilitator; period: RaporPeriod; onClose: () => void }

/** Adds a teacher to a project's team, or changes the classes that one guides. */
export default function P5FasilitatorForm({ projek, member, onClose, ...page }: Props) {
  // Where the next semester begins meanwhile, this stays with the one that it was opened in.
  const [period] = useState(page.period)
  const { rawList: classes } = useKelasOptions()
  const save = useSaveP5Fasilitator()
  // Saving a teacher who is already in the team would replace the classes stored for that teacher,
  // so adding refuses a duplicate. When editing, the teacher is in the team by definition and the
  // check is passed over.
  const isFree = (id: string) => !!member || !projek.tim.some(({ guru_id }) => guru_id === id)
  // `readAgain` loads the projects of the period and joins their teams into one list, in which the
  // member is looked up.
  const form = useRecordForm({
    schema: z.object({
      guruId: z.string().min(1, 'Guru fasilitator wajib dipilih').refine(isFree, 'Guru ini sudah ada dalam tim projek'),
      kelas_ids: z.array(z.string()),
    }),
    blank: { guruId: '', kelas_ids: [] as string[] },
    record: member,
    readAgain: inList(async () => (await p5Api.getP5Projek(period)).flatMap(({ tim }) => tim)),
    // Reduces the classes to their ids, the shape that the checkboxes toggle and the request
    // sends.
    shown: ({ guru_id, kelas }) => ({ guruId: guru_id, kelas_ids: kelas.map(({ id }) => id) }),
    save: (values) => save.mutate({ ...values, projekId: projek.id }, { onSuccess: onClose }),
  })
  // The teacher field is left out when editing, yet `guruId` is still in the values, filled by
  // `shown`. A tick appends the class id and clearing it filters the id out.
  return (
    <FormModal
      title={member ? `Rombel Binaan ${member.nama_guru}` : `Tambah Fasilitator ${projek.judul}`}
      form={form}
      save={save}
      onClose={onClose}
    >
      {!member && (
        <Field form={form} name="guruId" label="Guru Fasilitator" required wide>
          {(control) => <GuruSelect {...control} />}
        </Field>
      )}
      <Field form={form} name="kelas_ids" label="Rombel Binaan" wide>
        {({ id, value, onChange }) => (
          <div id={id} className="grid grid-cols-2 gap-x-3 sm:grid-cols-4">
            {classes.map((kelas) => (
              <Checkbox
                key={kelas.id}
                label={kelas.nama_kelas}
                checked={value.includes(kelas.id)}
                onCheckedChange={(isOn) =>
                  onChange(isOn ? [...value, kelas.id] : value.filter((one) => one !== kelas.id))
                }
              />
            ))}
          </div>
        )}
      </Field>
    </FormModal>
  )
}
