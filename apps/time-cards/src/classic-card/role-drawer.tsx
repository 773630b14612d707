import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { useText } from '@vandrel/framework/locale';
import { rolesFor, roleTexts } from '../summary/approval-role';
import type { ApprovalRoleDrawerContext } from '../summary/drawer-contexts';
import type { Key } from '../summary/texts/en';

const textPrefix = 'vandrel.app.time.card.role';

const roleDrawer = () =>
  new EditDrawer({
    open: ({ managerApprovalRole: role }: ApprovalRoleDrawerContext) => ({ role }),
    save: ({ role }, { saveRoleFunction }) => saveRoleFunction(role),
    toast: `${textPrefix}.saved`,
    skipsLeaveQuestion: true,
  });

export function ApprovalRoleDrawer() {
  const text = useText<Key>();
  const edit = useController(roleDrawer);
  return (
    <EditDrawerFrame edit={edit} title={`${textPrefix}.title`}>
      {({ role: chosen }) => (
        <fieldset className="card-roles">
          <legend>{text(`${textPrefix}.text`)}</legend>
          {rolesFor(edit.context?.generalConfigTimeCardMgrApprovalLevelType ?? 0).map((role) => (
            <label key={role} className="qel-check">
              <input
                type="radio"
                name="role"
                value={role}
                checked={role === chosen}
                onChange={() => edit.change({ role })}
              />
              {text(roleTexts[role]!)}
            </label>
          ))}
        </fieldset>
      )}
    </EditDrawerFrame>
  );
}
