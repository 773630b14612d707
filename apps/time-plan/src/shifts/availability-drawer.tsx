import { trackOutcome } from '@vandrel/framework/analytics';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { ValidationError } from '@vandrel/framework/errors';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { useText } from '@vandrel/framework/locale';
import { canOpenPerson } from '@vandrel/people/drawers';
import type { PersonKey } from '@vandrel/people/person';
import { isUnknownUserError, TimeRefusal, timeAccount } from '@vandrel/time/account';
import { triggerOf } from '@vandrel/time/analytics';
import { type Availability, loadAvailability, saveAvailability } from '@vandrel/time/availability';
import { availabilityAnalytics } from '@vandrel/time/availability-analytics';
import { AvailabilityEditor } from '@vandrel/time/availability-editor';
import { serviceStatusCodes } from '@vandrel/time/codes';
import type { TimePreference, UserId } from '@vandrel/time/records';
import { observer } from 'mobx-react-lite';
import { PersonDrawerHeader } from './person-drawer-header';
import type { Key } from './texts/en';

/**
 * The drawer opens from an employee's record, or from a schedule that only has the ids of the time
 * service.
 */
export type AvailabilityDrawerContext = { name: string } & (
  | PersonKey
  | { userId: UserId; ssoCaid: string }
);

interface Edited extends Availability {
  preference: TimePreference | undefined;
  /** Why nothing is shown: the user has no right, or the time service doesn't know the employee. */
  refusal?: Key;
}

/**
 * A list can have employees of several companies, so the employee's company can differ from the
 * selected one.
 */
function accountOf(ssoCaid: string) {
  const { clients, selectedInternalClient } = inject(GlobalStateService).getState();
  const internalClients = selectedInternalClient?.selectedClients ?? [];
  const company = [...clients, ...internalClients].find(({ caid }) => caid === ssoCaid);
  if (!company) throw new ValidationError('The page doesn’t work for the company of the person.');
  return timeAccount(company);
}

const unknownEmployee = 'vandrel.app.time.admin.shift.availability.unknown' satisfies Key;

function refusalOf(error: unknown): Key {
  if (!(error instanceof TimeRefusal) || isUnknownUserError(error)) return unknownEmployee;
  if (error.statusCode === serviceStatusCodes.ACCESS_DENIED)
    return 'vandrel.app.time.admin.shift.availability.denied';
  throw error;
}

const autoId =
  'vandrel.app.time.admin.drawers.adminscheduledrawers.adminscheduleavailabilitydrawer';
const levelsDrawer =
  'vandrel.app.time.admin.drawers.AdminScheduleDrawers.EmployeeLLAssignmentDrawer';
/** Returns undefined if the drawer was opened with the ids of the time service. */
const personIdOf = (context: AvailabilityDrawerContext | undefined) =>
  context && 'weid' in context ? (context.ssoGuid ?? '') : undefined;

async function loadAvailabilityOf(context: AvailabilityDrawerContext): Promise<Edited> {
  const account = accountOf(context.ssoCaid);
  const [availability, preference] = await Promise.all([
    loadAvailability(account, context),
    account.preference(),
  ]);
  return { ...availability, preference };
}

function availabilityDrawer() {
  return new EditDrawer<Edited, AvailabilityDrawerContext>({
    open: async (context) => {
      const personId = personIdOf(context);
      if (personId) availabilityAnalytics.edit(personId);
      try {
        return await loadAvailabilityOf(context);
      } catch (error) {
        // A validation error means that the company doesn't use the time service, or that it
        // doesn't know the employee. For other errors, a retry can help.
        if (!(error instanceof ValidationError)) throw error;
        return {
          days: [],
          usualRange: { id: 0, start: '', end: '' },
          preference: undefined,
          refusal: refusalOf(error),
        };
      }
    },
    loadCurrent: loadAvailabilityOf,
    save: async (availability, context) => {
      await trackOutcome(saveAvailability(accountOf(context.ssoCaid), availability), (isDone) => {
        if ('weid' in context) availabilityAnalytics.save(context.weid, isDone);
      });
    },
    toast: 'vandrel.app.time.admin.shift.availability.saved',
    onLeaveQuestion: ({ cause }) => availabilityAnalytics.leaveQuestionShown(triggerOf(cause)),
    onLeaveAnswer: availabilityAnalytics.leaveQuestionAnswered,
    onLeave: ({ cause }, context) => {
      const personId = personIdOf(context);
      if (cause === 'cancel' && personId) availabilityAnalytics.cancel(personId);
    },
  });
}

/** Shows an employee's availability to users who plan shifts. */
export const AdminScheduleAvailabilityDrawer = observer(function AdminScheduleAvailabilityDrawer() {
  const text = useText<Key>();
  const edit = useController(availabilityDrawer);
  const { value, context } = edit;
  const title = (
    <span data-vndlautoid={`${autoId}.header`}>
      {text('vandrel.app.time.admin.shift.availability.title', context?.name ?? '')}
    </span>
  );
  const hasRecord = context && 'weid' in context && canOpenPerson();
  const header = hasRecord ? (
    <PersonDrawerHeader person={context} name={context.name} autoId={autoId} />
  ) : undefined;
  if (value?.refusal) {
    return (
      <DrawerFrame header={header} title={title}>
        <QelEmptyStateMessage
          title={value.refusal}
          description={value.refusal === unknownEmployee ? `${unknownEmployee}Text` : undefined}
        />
      </DrawerFrame>
    );
  }
  const openLevels = () => {
    const { name, ssoCaid } = context!;
    void edit.openDrawer(levelsDrawer, {
      account: accountOf(ssoCaid),
      userId: value!.userId!,
      name,
    });
  };
  return (
    <EditDrawerFrame
      edit={edit}
      header={header}
      title={title}
      actions={
        value?.userId !== undefined && (
          <QelButton
            kind="tertiary"
            text="vandrel.app.time.admin.shift.levels"
            onClick={openLevels}
          />
        )
      }
    >
      {({ days, usualRange, preference }) => (
        <div data-vndlautoid={autoId}>
          <AvailabilityEditor
            days={days}
            usualRange={usualRange}
            preference={preference}
            person={personIdOf(context)}
            onChange={(changed) => edit.change({ days: changed })}
          />
        </div>
      )}
    </EditDrawerFrame>
  );
});
