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
  /** The change, in words. */
  what: string;
}

export const openChangeRemoval = (data: Removal) => void openDialog(RemovalDialog, data, { variant: 'warning', width: 480 });

const removing = ({ data: { unit, entry, company }, hide, hold }: DialogProps<Removal>) => {
  const sending = structureChangeSave(company.caid, false);
  return new EditForm({
    start: {},
    async save() {
      hold(true);
      try {
        await sending.save({ action: 'REMOVE_ACTIVITY', organizationUnitId: unit.id, timelineId: entry.id });
      } finally {
        hold(false);
      }
      hide();
    },
    toast: 'entOrg.removeActivitySuccessToast',
  });
};

/** Takes back a change that is still to come. While that can’t be done, it says why, and stays. */
function RemovalDialog(props: DialogProps<Removal>) {
  const text = useText<OrgKey>();
  const dates = useDates();
  const edit = useController(() => removing(props));
  const { entry, what } = props.data;
  return (
    <EditDialog edit={edit} title="entOrg.removeActivityDialogTitle" save="entOrg.remove" onCancel={() => edit.isSending || props.cancel()}>
      {() => <p>{text('entOrg.removeActivityDialogDesc', what, dates.day(entry.effectiveDate))}</p>}
    </EditDialog>
  );
}
