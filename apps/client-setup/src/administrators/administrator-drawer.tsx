import '../setup.css';
import { phonePattern } from '@vandrel/core/phone';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import {
  isRefusal,
  objection,
  UserCancellationError,
  type ValidationError,
} from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { translator, useText } from '@vandrel/framework/locale';
import { VandrelMessage } from '@vandrel/framework/messages';
import { agreedTo, showMessage } from '@vandrel/framework/notifications';
import { usePlace } from '@vandrel/framework/place';
import { userInfo } from '@vandrel/framework/user';
import { observer } from 'mobx-react-lite';
import { setupAnalytics } from '../analytics/setup-analytics';
import { type Administrator, onboardingService } from '../client';
import { lastSuperAdministratorMessageId, securityRoles } from '../codes';
import { dashboardAppId, openAppWithReload } from '../open';
import { permissionTextsOf } from '../roles/role-dialog';
import type { Key } from '../texts/en';
import {
  type AdministratorForm,
  changesOf,
  formOf,
  invitationOf,
  isAssignableRole,
} from './change';

const textOf = translator<Key>();

type Context = { administrator?: Administrator };

const roles = Object.values(securityRoles).map(
  (role) => [role, `setup.role.${role}` satisfies Key] as const,
);
/**
 * An administrator may have a role that can't be assigned here. The list then includes it, so that
 * it can stay.
 */
const rolesFor = (role: string | undefined) =>
  !role || isAssignableRole(role)
    ? roles
    : [...roles, [role, 'setup.role.another' satisfies Key] as const];

const askToGiveUp = () =>
  agreedTo({
    header: 'setup.admin.giveUp',
    text: 'setup.admin.giveUp.text',
    yes: 'setup.admin.giveUp.confirm',
    isDestructive: true,
  });
const lastOne = () =>
  new VandrelMessage(
    undefined,
    'setup.admin.last.text' satisfies Key,
    'WARNING',
    [{ actionId: 'OK', actionName: 'qel.core.label.ok', isDefault: true }],
    'setup.admin.last' satisfies Key,
  );

function administratorDrawer(caid: string) {
  let hasGivenUp = false;
  const present = async (userId: string) =>
    formOf(await onboardingService.administrator({ caid, userId }));
  const change = async (userId: string, after: AdministratorForm) => {
    const before = await present(userId);
    const { superAdministrator } = securityRoles;
    const isOwn = userId === userInfo().guid;
    const isGivenUp =
      isOwn && before.role === superAdministrator && after.role !== superAdministrator;
    if (isGivenUp && !(await askToGiveUp()))
      throw new UserCancellationError('They stay a super administrator.');
    const changes = changesOf(before, after);
    if (changes.length === 0) return;
    const isChanged = async () => {
      try {
        return changesOf(await present(userId), after).length === 0;
      } catch (error) {
        // Administrators who gave up their own role can't load this data any more. The refusal
        // shows that the change was saved.
        if (isGivenUp && isRefusal(error)) return true;
        throw error;
      }
    };
    try {
      await new IdempotentRequest().send(
        () => onboardingService.changeAdministrator({ caid, userId }, changes),
        isChanged,
      );
    } catch (error) {
      const { messageGroup } = error as ValidationError;
      if (
        !messageGroup?.messages.some(
          ({ messageId }) => messageId === lastSuperAdministratorMessageId,
        )
      )
        throw error;
      await showMessage(lastOne());
      throw new UserCancellationError('The company needs a super administrator.', { cause: error });
    }
    setupAnalytics.changeAdministrator();
    hasGivenUp = isGivenUp;
  };
  const isIt = ({ emailAddress = '' }: Administrator, form: AdministratorForm) =>
    emailAddress.toLowerCase() === form.emailAddress.trim().toLowerCase();
  const invitation = new IdempotentSave<AdministratorForm, Administrator | undefined>({
    create: async (form) => {
      // A colleague may have sent the same invitation with another role.
      const all = await onboardingService.administrators({ caid });
      if (all.some((one) => isIt(one, form)))
        throw objection('setup.admin.known', form.emailAddress);
      await onboardingService.invite({ caid }, invitationOf(form));
      setupAnalytics.invite();
      return undefined;
    },
    find: () => onboardingService.administrators({ caid }),
    isIt,
    change: async (one, form) => {
      await change(one.userId, form);
      return one;
    },
  });
  return new EditDrawer<AdministratorForm, Context>({
    open: ({ administrator }) => formOf(administrator),
    now: ({ administrator }) => administrator && present(administrator.userId),
    save: async (form, { administrator }) => {
      const { isInvited = false, emailAddress } = administrator ?? {};
      await (administrator ? change(administrator.userId, form) : invitation.save(form));
      const isSent = !administrator || (isInvited && emailAddress !== form.emailAddress);
      return isSent
        ? textOf('setup.admin.isSent', form.emailAddress)
        : ('setup.admin.saved' satisfies Key);
    },
    toast: (said: string) => {
      // The toast appears after the drawer has closed. Earlier, the reload would ask about unsaved
      // changes.
      if (hasGivenUp) openAppWithReload(caid, dashboardAppId);
      return said;
    },
  });
}

export const AdministratorDrawer = observer(function AdministratorDrawer() {
  const text = useText<Key>();
  const caid = usePlace().company?.caid ?? '';
  const edit = useController(() => administratorDrawer(caid));
  const { administrator } = edit.context ?? {};
  const isNew = !administrator;
  /**
   * For a new administrator all fields are required. For an existing one, a field that was empty
   * can stay empty.
   */
  const needed = (name: keyof AdministratorForm) => ({
    ...edit.field(name),
    required: isNew || formOf(administrator)[name] !== '',
  });
  return (
    <EditDrawerFrame
      edit={edit}
      title={isNew ? 'setup.admin.invite' : 'setup.admin.edit'}
      save={isNew ? 'setup.admin.send' : undefined}
    >
      {({ role }) => (
        <>
          <QelField
            {...needed('firstName')}
            label="setup.admin.firstName"
            error="setup.admin.firstNameMissing"
          />
          <QelField
            {...needed('lastName')}
            label="setup.admin.lastName"
            error="setup.admin.lastNameMissing"
          />
          <QelField
            {...needed('emailAddress')}
            type="email"
            label="setup.admin.email"
            error="setup.admin.emailMissing"
          />
          <QelField
            {...edit.field('phone')}
            label="setup.admin.phone"
            error="setup.admin.phoneMissing"
          >
            {(control) => <input {...control} type="tel" pattern={phonePattern} />}
          </QelField>
          <QelField
            {...needed('role')}
            label="setup.admin.role"
            options={rolesFor(administrator?.role?.id)}
            empty="setup.admin.chooseRole"
            error="setup.admin.roleMissing"
          />
          <ul className="setup-may" aria-live="polite">
            {permissionTextsOf(role).map((one) => (
              <li key={one}>{text(one)}</li>
            ))}
          </ul>
        </>
      )}
    </EditDrawerFrame>
  );
});
