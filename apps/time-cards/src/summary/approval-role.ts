import { DrawerManager } from '@vandrel/framework/drawers';
import { objection } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import type { TimeAccount } from '@vandrel/time/account';
import type { Approver } from '@vandrel/time/approval';
import { approvalRoles } from '@vandrel/time/codes';
import type { AccessTemplate } from '@vandrel/time/records';
import { rightsIn } from '@vandrel/time/rights';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.card.role';

/** In the order of approval. */
export const roleTexts: Readonly<Record<number, Key>> = {
  [approvalRoles.MANAGER1]: `${textPrefix}.manager`,
  [approvalRoles.MANAGER2]: `${textPrefix}.manager2`,
  [approvalRoles.ADMIN]: `${textPrefix}.administrator`,
};

/** Returns the roles for a company where this many managers approve in turn. */
export const rolesFor = (levels: number): readonly number[] => [
  approvalRoles.MANAGER1,
  ...(levels > 1 ? [approvalRoles.MANAGER2] : []),
  approvalRoles.ADMIN,
];

/** In some companies, managers choose the role in which they approve time. */
export const canChooseRole = ({ role, canApprove }: Approver): boolean =>
  canApprove && (role.value?.GeneralConfigTimeCardMgrApprovalLevelTypeAdjusted ?? 0) > 0;

interface RoleDrawerOptions {
  account: TimeAccount;
  access: AccessTemplate;
  openDrawer?: DrawerManager['openDrawer'];
}
/** Returns the function that opens drawers. A host page can have its own. */
export const drawerOpenerOf = ({
  openDrawer,
}: Pick<RoleDrawerOptions, 'openDrawer'>): DrawerManager['openDrawer'] => {
  const drawers = inject(DrawerManager);
  return openDrawer ?? drawers.openDrawer.bind(drawers);
};

/** Opens the drawer for choosing the role. `onSaved` is called to update the screen. */
export async function chooseRole(
  { role }: Approver,
  { account, access, openDrawer }: RoleDrawerOptions,
  onSaved: () => unknown,
): Promise<void> {
  const { section, setting } = rightsIn(access);
  const { ManagerApprovalRole = -1, GeneralConfigTimeCardMgrApprovalLevelTypeAdjusted = 0 } =
    role.value!;
  const open = drawerOpenerOf({ openDrawer });
  await open(
    'vandrel.app.time.admin.drawers.AdminTimeCardDrawers.ChangeApprovalRole',
    'appDrawer',
    {
      hasTimeCardViewAccess: section('TIMECARD').view,
      hasTimeCardApprovalAccess: setting('TIME_CARD_APPROVALS'),
      managerApprovalRole: ManagerApprovalRole,
      generalConfigTimeCardMgrApprovalLevelType: GeneralConfigTimeCardMgrApprovalLevelTypeAdjusted,
      saveRoleFunction: async (Role) => {
        const answer = await account.call('ADMIN.TIMETRACK.USERINFO.SAVE_MANAGER_APPROVAL_ROLE', {
          Role,
        });
        if ((answer.ManagerApprovalRole ?? Role) < 0) throw objection(`${textPrefix}.refused`);
        await role.keepAndLoad();
        await onSaved();
      },
    },
  );
}
