import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import type { ReportArtifact } from '../data/records';
import { setsService } from '../data/sets-service';
import { dialogTestIds } from '../parts/ids';
import { NameField } from './name-field';

export const renameSet = (set: ReportArtifact): void =>
  void openDialog(RenameDialog, set, { width: 480 });

function RenameDialog({ data: { id, name }, hide, leave }: DialogProps<ReportArtifact>) {
  const autoId = dialogTestIds.renameSet;
  const edit = useController(
    () =>
      new EditForm({
        start: { name },
        async save(form) {
          await setsService.rename({ id }, { name: form.name.trim() });
          hide();
        },
        about: name,
      }),
  );
  return (
    <EditDialog
      edit={edit}
      title="reports.sets.rename"
      autoId={autoId}
      ids={{ save: `${autoId}.save`, cancel: `${autoId}.cancel` }}
      onCancel={leave}
    >
      {() => <NameField {...edit.field('name')} inputId={`${autoId}.input`} />}
    </EditDialog>
  );
}
