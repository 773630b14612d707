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

const assignableRoles = Object.values(securityRoles).map(
  (role) => [role, `setup.role.${role}` satisfies Key] as const,
);
/**
 * An administrator may have a role that can't be assigned here. The list then includes it, so that
 * it can stay.
 */
function roleOptionsFor(presentRole: string | undefined) {
  if (!presentRole || isAssignableRole(presentRole)) return assignableRoles;
  return [...assignableRoles, [presentRole, 'setup.role.another' satisfies Key] as const];
}

const askToGiveUpRole = () =>
  agreedTo({
    header: 'setup.admin.giveUp',
    text: 'setup.admin.giveUp.text',
    yes: 'setup.admin.giveUp.confirm',
    isDestructive: true,
  });
const lastSuperAdministratorMessage = () =>
  new VandrelMessage(
    undefined,
    'setup.admin.last.text' satisfies Key,
    'WARNING',
    [{ actionId: 'OK', actionName: 'qel.core.label.ok', isDefault: true }],
    'setup.admin.last' satisfies Key,
  );

const isLastSuperAdministratorError = (error: unknown): boolean => {
  const { messages = [] } = (error as ValidationError).messageGroup ?? {};
  return messages.some(({ messageId }) => messageId === lastSuperAdministratorMessageId);
};

function administratorDrawer(caid: string) {
  /** True if the user has given up their own role as a super administrator. */
  let hasGivenUpRole = false;
  const loadForm = async (userId: string) =>
    formOf(await onboardingService.administrator({ caid, userId }));
  const change = async (userId: string, changedForm: AdministratorForm) => {
    const storedForm = await loadForm(userId);
    const { superAdministrator } = securityRoles;
    const isOwn = userId === userInfo().guid;
    const givesUpRole =
      isOwn && storedForm.role === superAdministrator && changedForm.role !== superAdministrator;
    if (givesUpRole) {
      const isConfirmed = await askToGiveUpRole();
      if (!isConfirmed) throw new UserCancellationError('They stay a super administrator.');
    }
    const changes = changesOf(storedForm, changedForm);
    if (changes.length === 0) return;
    const isChanged = async () => {
      try {
        const stored = await loadForm(userId);
        return changesOf(stored, changedForm).length === 0;
      } catch (error) {
        // Administrators who gave up their own role can't load this data any more. The refusal
        // shows that the change was saved.
        if (givesUpRole && isRefusal(error)) return true;
        throw error;
      }
    };
    try {
      await new IdempotentRequest().send(
        () => onboardingService.changeAdministrator({ caid, userId }, changes),
        isChanged,
      );
    } catch (error) {
      if (!isLastSuperAdministratorError(error)) throw error;
      await showMessage(lastSuperAdministratorMessage());
      throw new UserCancellationError('The company needs a super administrator.', { cause: error });
    }
    setupAnalytics.changeAdministrator();
    hasGivenUpRole = givesUpRole;
  };
  const hasSameEmail = ({ emailAddress = '' }: Administrator, form: AdministratorForm) =>
    emailAddress.toLowerCase() === form.emailAddress.trim().toLowerCase();
  const invitation = new IdempotentSave<AdministratorForm, Administrator | undefined>({
    create: async (form) => {
      // A colleague may have sent the same invitation with another role.
      const administrators = await onboardingService.administrators({ caid });
      if (administrators.some((administrator) => hasSameEmail(administrator, form)))
        throw objection('setup.admin.known', form.emailAddress);
      await onboardingService.invite({ caid }, invitationOf(form));
      setupAnalytics.invite();
      return undefined;
    },
    find: () => onboardingService.administrators({ caid }),
    isIt: hasSameEmail,
    change: async (invited, form) => {
      await change(invited.userId, form);
      return invited;
    },
  });
  return new EditDrawer<AdministratorForm, Context>({
    open: ({ administrator }) => formOf(administrator),
    loadCurrent: ({ administrator }) => administrator && loadForm(administrator.userId),
    save: async (form, { administrator }) => {
      const invitationText = textOf('setup.admin.isSent', form.emailAddress);
      if (!administrator) {
        await invitation.save(form);
        return invitationText;
      }
      await change(administrator.userId, form);
      const isInvitedAgain =
        administrator.isInvited && administrator.emailAddress !== form.emailAddress;
      return isInvitedAgain ? invitationText : ('setup.admin.saved' satisfies Key);
    },
    toast: (savedText: string) => {
      // The toast appears after the drawer has closed. Earlier, the reload would ask about unsaved
      // changes.
      if (hasGivenUpRole) openAppWithReload(caid, dashboardAppId);
      return savedText;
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
  const requiredField = (name: keyof AdministratorForm) => ({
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
            {...requiredField('firstName')}
            label="setup.admin.firstName"
            error="setup.admin.firstNameMissing"
          />
          <QelField
            {...requiredField('lastName')}
            label="setup.admin.lastName"
            error="setup.admin.lastNameMissing"
          />
          <QelField
            {...requiredField('emailAddress')}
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
            {...requiredField('role')}
            label="setup.admin.role"
            options={roleOptionsFor(administrator?.role?.id)}
            empty="setup.admin.chooseRole"
            error="setup.admin.roleMissing"
          />
          <ul className="setup-may" aria-live="polite">
            {permissionTextsOf(role).map((permission) => (
              <li key={permission}>{text(permission)}</li>
            ))}
          </ul>
        </>
      )}
    </EditDrawerFrame>
  );
});
