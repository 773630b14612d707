import { standardFormatName } from '@vandrel/core/person-name';
import { isRefusal, ValidationError } from '@vandrel/framework/errors';
import { IdempotentSave, type IdempotentSaveOptions } from '@vandrel/framework/idempotent-save';
import { Load } from '@vandrel/framework/load';
import { translator } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { refusalTextOf } from '@vandrel/time/account';
import { onNotice, sendNotice } from '@vandrel/time/notices';
import type { UserId } from '@vandrel/time/records';
import { taskEndOf } from '../../tasks/task-kind';
import type { Key } from '../../tasks/texts/en';
import { loadTimeOffEnvironment, type TimeOffPerson } from '../environment';
import type { Key as OwnKey } from '../texts/en';
import type { PersonTab } from './person-tabs';

const textOf = translator<Key | OwnKey | 'qel.core.error.refusedText'>();

/**
 * Identifies the employee. `tlrUserId` is their id in the time service. If the caller doesn't know
 * it, it is found by `weid` and `workerId`.
 */
export interface TimeOffAdminDrawerContext {
  tlrUserId?: UserId;
  weid?: string;
  workerId?: string;
  ssoCaid?: string;
  clientId?: string;
  empFirstName?: string;
  empLastName?: string;
  selectedTab?: PersonTab;
}

export async function loadTimeOffPerson(
  context: TimeOffAdminDrawerContext,
  company: Place['company'],
): Promise<TimeOffPerson> {
  const { weid = '', workerId = '', empFirstName: firstName = '', empLastName } = context;
  const environment = await loadTimeOffEnvironment(company);
  const findUser = async () => {
    const params = { Weid: weid, PayrollEmployeeId: workerId };
    const answer = await environment.account.call(
      'ADMIN.SCHEDULE.AVAILABILITY.GET_WORKER_AVAILABILITY_BY_WEID',
      params,
    );
    return answer.WorkerEmployeeAvailability?.UserId;
  };
  const userId = context.tlrUserId ?? (await findUser());
  if (!userId) throw new ValidationError('Time does not know the person.');
  // Adds the fields to `environment` itself. A copy would turn the getter `today` into a fixed value.
  return Object.assign(environment, {
    userId,
    weid,
    firstName,
    name: standardFormatName(firstName, empLastName),
  });
}

/** Loads an employee's time off data for a view, and reloads it after every change. */
export function personsLoad<T>({ userId }: TimeOffPerson, loadData: () => PromiseLike<T>) {
  const load = new Load(loadData);
  const reloadIfChanged = (changed: { userId: UserId }) => {
    if (changed.userId === userId) void load.reload();
  };
  const connect = () => {
    return [load.start(), onNotice('TIME_OFF_CHANGED', reloadIfChanged)];
  };
  return { load, connect };
}

type TimeOffEntrySave<Input, Row> = Pick<
  IdempotentSaveOptions<Input, Row | undefined>,
  'find' | 'isIt' | 'idOf'
> & {
  send(input: Input, requestId: string): Promise<unknown>;
};

/**
 * Saves a new entry only once, even after a lost response. If that entry was saved and the user has
 * changed it since, the next save is refused once, as it would add a second entry.
 */
export const idempotentTimeOffSave = <Input, Row>(
  { userId }: TimeOffPerson,
  { send, ...rest }: TimeOffEntrySave<Input, Row>,
) =>
  new IdempotentSave<Input, Row | undefined>({
    ...rest,
    create: async (input, requestId) => {
      try {
        await send(input, requestId);
      } catch (error) {
        // The entry may have been saved although the response was lost. The lists reload, so that
        // the user sees it even if they don't try again.
        if (!isRefusal(error)) sendNotice('TIME_OFF_CHANGED', { userId });
        throw error;
      }
      return undefined;
    },
    refuse: () => {
      sendNotice('TIME_OFF_CHANGED', { userId });
      return new TimeOffRefusal([textOf(savedBefore)]);
    },
  });

/**
 * The service's reasons why nothing was saved. It may send them in a response that otherwise
 * reports success.
 */
class TimeOffRefusal extends ValidationError {
  constructor(messages: readonly string[]) {
    super('The time service has refused the time off.');
    const allMessages = messages.map((messageText, index) => ({
      messageId: `timeOff.${index}`,
      messageText,
      messageStatus: 'ERROR',
    }));
    // This field isn't enumerable, so analytics doesn't get it. The messages may contain names.
    Object.defineProperty(this, 'messageGroup', { value: { messages: allMessages } });
  }
}
/**
 * Adds a text to refusals that have none. The company's service may lack this function, the user
 * may have lost the right, or a colleague may have changed the record first.
 */
export async function explainTimeOffRefusal<T>(call: Promise<T>): Promise<T> {
  try {
    return await call;
  } catch (error) {
    const end = taskEndOf(error);
    if (!end || refusalTextOf(error)) throw error;
    throw new TimeOffRefusal([textOf(`vandrel.app.time.admin.tasks.end.${end}.text`)]);
  }
}
const savedBefore: OwnKey = 'vandrel.app.time.admin.timeOff.savedBefore';

/** Services send their reasons as texts, or as the message records of the firm's other services. */
type RefusalReason = string | { messageText?: string };
const textOfReason = (reason: RefusalReason): string =>
  (typeof reason === 'string' ? reason : reason.messageText) ||
  textOf('qel.core.error.refusedText');

export function throwIfRefused({ Messages }: { Messages?: readonly RefusalReason[] | null }): void {
  if (Messages?.length) throw new TimeOffRefusal(Messages.map(textOfReason));
}
