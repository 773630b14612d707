import type { DialogProps } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { securityRoles } from '../codes';
import type { Key } from '../texts/en';

const { superAdministrator, companyAdministrator, hrAdministrator, payrollAdministrator } =
  securityRoles;

interface Role {
  id: string;
  name: Key;
  /** The texts that say what the role allows. */
  permissions: readonly Key[];
}

const payrollRole: Role = {
  id: payrollAdministrator,
  name: 'setup.role.PAYROLL_ADMIN',
  permissions: ['setup.may.payroll'],
};
/** The first match counts for users with several roles. */
const roles: readonly Role[] = [
  {
    id: superAdministrator,
    name: 'setup.role.SUPER_ADMIN',
    permissions: [
      'setup.may.company',
      'setup.may.people',
      'setup.may.payroll',
      'setup.may.submit',
      'setup.may.invite',
    ],
  },
  {
    id: companyAdministrator,
    name: 'setup.role.COMPANY_ADMIN',
    permissions: ['setup.may.company', 'setup.may.submit'],
  },
  { id: hrAdministrator, name: 'setup.role.HR_ADMIN', permissions: ['setup.may.people'] },
  payrollRole,
];

/** Returns the texts that say what a role allows. Empty for unknown roles. */
export const permissionTextsOf = (roleId: string): readonly Key[] =>
  roles.find(({ id }) => id === roleId)?.permissions ?? [];

export function RoleDialog({ data: ownRoleIds, hide }: DialogProps<readonly string[]>) {
  const text = useText<Key>();
  // Users without any of these roles see what payroll administrators can do.
  const { name, permissions } = roles.find(({ id }) => ownRoleIds.includes(id)) ?? payrollRole;
  return (
    <DialogFrame
      title="setup.role"
      testId="RoleDescriptionModal"
      actions={<QelButton kind="primary" text="setup.role.understood" onClick={() => hide()} />}
    >
      <div className="setup-role">
        <p>{text('setup.role.text', text(name))}</p>
        <ul className="setup-checked" data-testid="RoleDescriptionModal.PermissionList">
          {permissions.map((permission) => (
            <li
              key={permission}
              data-testid={`RoleDescriptionModal.Permission.${permission.split('.').at(-1)}`}
            >
              <QelIcon name="check" />
              {text(permission)}
            </li>
          ))}
        </ul>
        <h3>{text('setup.role.else')}</h3>
        <dl>
          <dt>{text('setup.role.follow')}</dt>
          <dd>{text('setup.role.follow.text')}</dd>
          <dt>{text('setup.role.ask')}</dt>
          <dd>{text('setup.role.ask.text')}</dd>
        </dl>
      </div>
    </DialogFrame>
  );
}
