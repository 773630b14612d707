import type { DialogProps } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { securityRoles } from '../codes';
import type { Key } from '../texts/en';

const { superAdministrator, companyAdministrator, hrAdministrator, payrollAdministrator } =
  securityRoles;

/**
 * What each role allows. The first match counts for users with several roles. The last row is for
 * users without any of them.
 */
const permissions: readonly (readonly [role: string, name: Key, permissions: readonly Key[]])[] = [
  [
    superAdministrator,
    'setup.role.SUPER_ADMIN',
    [
      'setup.may.company',
      'setup.may.people',
      'setup.may.payroll',
      'setup.may.submit',
      'setup.may.invite',
    ],
  ],
  [companyAdministrator, 'setup.role.COMPANY_ADMIN', ['setup.may.company', 'setup.may.submit']],
  [hrAdministrator, 'setup.role.HR_ADMIN', ['setup.may.people']],
  [payrollAdministrator, 'setup.role.PAYROLL_ADMIN', ['setup.may.payroll']],
];

/** Returns the texts that say what a role allows. Empty for unknown roles. */
export const permissionTextsOf = (role: string): readonly Key[] =>
  permissions.find(([one]) => one === role)?.[2] ?? [];

export function RoleDialog({ data: roles, hide }: DialogProps<readonly string[]>) {
  const text = useText<Key>();
  const [, name, list] = permissions.find(([role]) => roles.includes(role)) ?? permissions.at(-1)!;
  return (
    <DialogFrame
      title="setup.role"
      testId="RoleDescriptionModal"
      actions={<QelButton kind="primary" text="setup.role.understood" onClick={() => hide()} />}
    >
      <div className="setup-role">
        <p>{text('setup.role.text', text(name))}</p>
        <ul className="setup-checked" data-testid="RoleDescriptionModal.PermissionList">
          {list.map((permission) => (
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
