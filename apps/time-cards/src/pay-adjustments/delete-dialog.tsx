import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { useText } from '@vandrel/framework/locale';
import { deleteUnlessChanged } from '@vandrel/time/account';
import { dayIn } from '@vandrel/time/clock';
import type { PersonAdjustment } from '@vandrel/time/person-adjustments';
import { NoteField } from '../person-records/note-field';
import { readCurrentAdjustment } from './adjustment-list';
import type { Adjustments } from './adjustments';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.card.adjustments';

interface DeleteDialogData {
  adjustments: Adjustments;
  row: PersonAdjustment;
}

export const askToDeleteAdjustment = (data: DeleteDialogData) =>
  openDialog(DeleteDialog, data, { variant: 'danger', width: 440 });

function deleteForm({ data: { adjustments, row }, hide }: DialogProps<DeleteDialogData, true>) {
  const { context } = adjustments;
  const { account, person } = context!;
  const { PayAdjustmentDataID } = row;
  const readCurrentHash = async () => {
    const current = await readCurrentAdjustment(context!, row);
    return current?.HashCode;
  };
  return new EditForm({
    start: { note: '' },
    save: async ({ note }) => {
      // After a conflict the list is loaded again, so the user has seen the new version and can try
      // again.
      const listedRow = adjustments.list.value?.rows.find(
        (one) => one.PayAdjustmentDataID === PayAdjustmentDataID,
      );
      const { HashCode: seenHash } = listedRow ?? row;
      const request = { EmployeeID: person.UserID, PayAdjustmentDataID, Note: note.trim() };
      await adjustments.change(
        'ADMIN_PAY_ADJUSTMENTS_DELETE',
        ['admin', 'delete', 'pay adjustment'],
        (step) =>
          deleteUnlessChanged(seenHash, readCurrentHash, () =>
            account.call('DELETEPAYADJUSTMENTDATA', request, step),
          ),
      );
      adjustments.close();
      hide(true);
    },
    toast: `${textPrefix}.deleted`,
  });
}

function DeleteDialog(props: DialogProps<DeleteDialogData, true>) {
  const text = useText<Key>();
  const dates = useDates();
  const edit = useController(() => deleteForm(props));
  const { adjustments, row } = props.data;
  const day = dates.day(dayIn(row.PayAdjustmentDate), 'shortWeekday');
  return (
    <EditDialog
      edit={edit}
      title={text(`${textPrefix}.delete.title`, row.PayAdjustmentType, day)}
      save="qel.core.label.delete"
      autoId="payAdjustment.delete"
      onCancel={props.cancel}
    >
      {() => (
        <>
          <p>{text(row.IsBuyout ? `${textPrefix}.delete.buyout` : `${textPrefix}.delete.text`)}</p>
          <NoteField
            {...edit.field('note')}
            label={`${textPrefix}.note`}
            required={adjustments.rights.isNoteRequired}
            error={`${textPrefix}.noteWrong`}
          />
        </>
      )}
    </EditDialog>
  );
}
