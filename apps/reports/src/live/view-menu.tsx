import { autoIdProps } from '@vandrel/framework/auto-id';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelField } from '@vandrel/framework/kit/field';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { useText } from '@vandrel/framework/locale';
import { agreedToDelete } from '@vandrel/framework/notifications';
import type { LiveReportView } from '@vandrel/reporting/records';
import { ZrtTag } from '@vandrel/zarnet/react/tag';
import { observer } from 'mobx-react-lite';
import { dialogTestIds, rowTestIds } from '../parts/ids';
import type { Key } from '../texts/en';
import type { LiveReportController } from './live-report';

interface ViewMenuProps {
  view: LiveReportView;
  live: LiveReportController;
}

/** True if the user has saved this view. Other users can't change it. */
export const isOwnView = ({
  templateType,
  isOwner,
}: {
  templateType?: string;
  isOwner?: boolean;
}): boolean => templateType === 'USER' && isOwner === true;

export function ViewMenu(props: ViewMenuProps) {
  const text = useText<Key>();
  const { view, live } = props;
  const remove = async () => {
    const question = {
      header: 'reports.live.delete',
      text: 'reports.live.deleteText',
      args: view.name,
      id: dialogTestIds.deleteView,
    };
    const isConfirmed = await agreedToDelete(question);
    if (isConfirmed) await live.deleting.run(view);
  };
  const rename = () => void openDialog(RenameDialog, props, { width: 480 });
  return (
    <>
      <ZrtTag data-variant="warmGrey">{text('reports.custom')}</ZrtTag>
      <QelRowMenu
        label={text('reports.live.actions')}
        options={() => [
          { text: 'reports.live.rename', autoId: rowTestIds.rename, onClick: rename },
          { text: 'reports.live.delete', autoId: rowTestIds.delete, onClick: remove },
        ]}
      />
    </>
  );
}

/** The maximum length of a name. */
const maxNameLength = 35;

const RenameDialog = observer(function RenameDialog({
  data: { view, live },
  hide,
  cancel,
}: DialogProps<ViewMenuProps>) {
  const edit = useController(
    () =>
      new EditForm({
        start: { name: '' },
        async save({ name }) {
          await live.rename(view, name.trim());
          hide();
        },
      }),
  );
  return (
    <EditDialog
      edit={edit}
      title="reports.live.rename"
      autoId={dialogTestIds.renameView}
      ids={{
        save: `${dialogTestIds.renameView}.save`,
        cancel: `${dialogTestIds.renameView}.cancel`,
      }}
      canSave={edit.value.name.trim() !== ''}
      onCancel={cancel}
    >
      {() => (
        <QelField {...edit.field('name')} label="reports.live.newName" required>
          {(control) => (
            <input
              {...control}
              maxLength={maxNameLength}
              {...autoIdProps(`${dialogTestIds.renameView}.input`)}
            />
          )}
        </QelField>
      )}
    </EditDialog>
  );
});
