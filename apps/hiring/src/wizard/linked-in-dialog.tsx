import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelField } from '@vandrel/framework/kit/field';
import { observer } from 'mobx-react-lite';

/** The company's page on LinkedIn, where its jobs are shown. */
export interface LinkedInAccount {
  linkedInAccountId: string;
  linkedInAccountEmail: string;
}
interface LinkedInDialogData {
  start: LinkedInAccount;
  save(page: LinkedInAccount): Promise<unknown>;
}

export const askForLinkedIn = (data: LinkedInDialogData) =>
  void openDialog(LinkedInDialog, data, { width: 480 });

const LinkedInDialog = observer(function LinkedInDialog({
  data: { start, save },
  hide,
  cancel,
}: DialogProps<LinkedInDialogData>) {
  const edit = useController(
    () =>
      new EditForm({
        start,
        save: async (page) => {
          await save(page);
          hide();
        },
        about: 'posting.linkedIn',
      }),
  );
  return (
    <EditDialog edit={edit} title="posting.linkedIn" onCancel={cancel}>
      {() => (
        <>
          <QelField
            {...edit.field('linkedInAccountId')}
            label="posting.linkedIn.id"
            required
            error="posting.linkedIn.id.wrong"
          >
            {(control) => <input {...control} inputMode="numeric" pattern="\s*\d+\s*" />}
          </QelField>
          <QelField
            {...edit.field('linkedInAccountEmail')}
            type="email"
            label="posting.linkedIn.email"
            required
            error="posting.linkedIn.email.wrong"
          />
        </>
      )}
    </EditDialog>
  );
});
