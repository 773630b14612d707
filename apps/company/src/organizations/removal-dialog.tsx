import type { StructureUnit, TimelineEntry } from '@vandrel/company/structure';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { useText } from '@vandrel/framework/locale';
import type { OrgKey } from './texts/en';
import { structureChangeSave } from './unit-change';

interface Removal {
  unit: StructureUnit;
  entry: TimelineEntry;
  company: ClientSelectionItem;
  /** Describes the change to the user. */
  description: string;
}

export const openChangeRemoval = (data: Removal) =>
  void openDialog(RemovalDialog, data, { variant: 'warning', width: 480 });

const removalForm = ({ data: { unit, entry, company }, hide, hold }: DialogProps<Removal>) => {
  const sending = structureChangeSave(company.caid);
  return new EditForm({
    start: {},
    async save() {
      hold(true);
      try {
        await sending.save({
          action: 'REMOVE_ACTIVITY',
          organizationUnitId: unit.id,
          timelineId: entry.id,
        });
      } finally {
        hold(false);
      }
      hide();
    },
    toast: 'entOrg.removeActivitySuccessToast',
  });
};

/** The dialog to cancel a planned change. If that fails, it stays open and shows the reason. */
function RemovalDialog(props: DialogProps<Removal>) {
  const text = useText<OrgKey>();
  const dates = useDates();
  const edit = useController(() => removalForm(props));
  const { entry, description } = props.data;
  return (
    <EditDialog
      edit={edit}
      title="entOrg.removeActivityDialogTitle"
      save="entOrg.remove"
      onCancel={() => edit.isSending || props.cancel()}
    >
      {() => (
        <p>
          {text('entOrg.removeActivityDialogDesc', description, dates.day(entry.effectiveDate))}
        </p>
      )}
    </EditDialog>
  );
}
