import {
  type StructureCompany,
  type StructureCopy,
  structureService,
} from '@vandrel/company/structure';
import { type Day, today } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import type { OrgKey } from './texts/en';
import { DayField } from './unit-dialog';

interface StructureChoice {
  company: ClientSelectionItem;
  /** The companies whose structure can be copied. */
  companies: readonly StructureCompany[];
}
interface CopyForm {
  sourceCaid: string;
  startDate: Day;
  isLinked: boolean;
}

export const openStructureCopy = (data: StructureChoice) =>
  void openDialog(CopyDialog, data, { width: 480 });

const structureCopyForm = ({ data: { company }, hide }: DialogProps<StructureChoice>) => {
  const { caid } = company;
  // Each copy has a request id. If it is sent again, the service doesn't create a second one.
  const sending = new IdempotentSave<CopyForm, unknown>({
    create: (form, requestId) =>
      structureService.copyStructure({ caid }, { ...form, requestId } satisfies StructureCopy),
    find: async () => [],
    isIt: () => false,
  });
  return new EditForm<CopyForm>({
    start: { sourceCaid: '', startDate: today(), isLinked: true },
    async save(form) {
      await sending.save(form);
      hide();
    },
    toast: 'entOrg.copyStructureDone',
  });
};

function CopyDialog(props: DialogProps<StructureChoice>) {
  const text = useText<OrgKey>();
  const edit = useController(() => structureCopyForm(props));
  const { companies } = props.data;
  return (
    <EditDialog edit={edit} title="entOrg.copyStructure" save="entOrg.copy" onCancel={props.leave}>
      {() => (
        <>
          <p>{text('entOrg.copyStructureText')}</p>
          <QelField
            {...edit.field('sourceCaid')}
            label="entOrg.source"
            required
            error="entOrg.sourceMissing"
            empty="entOrg.chooseCompany"
            options={companies.map(({ qelCaid, clientName = qelCaid }) => [qelCaid, clientName])}
          />
          <DayField edit={edit} name="startDate" label="entOrg.from" />
          <QelCheck {...edit.field('isLinked')} label="entOrg.isLinked" />
        </>
      )}
    </EditDialog>
  );
}
