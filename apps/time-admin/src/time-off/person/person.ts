import { standardFormatName } from '@vandrel/core/person-name';
import { isRefusal, ValidationError } from '@vandrel/framework/errors';
import { IdempotentSave, type IdempotentSaveOptions } from '@vandrel/framework/idempotent-save';
import { Load } from '@vandrel/framework/load';
import { translator } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { refusalTextOf } from '@vandrel/time/account';
import { onNotice, sendNotice } from '@vandrel/time/notices';
import type { UserId } from '@vandrel/time/records';
import { isString, maxBy } from 'es-toolkit';
import { taskEndOf } from '../../tasks/task-kind';
import type { Key } from '../../tasks/texts/en';
import { loadTimeOffEnvironment, type TimeOffPerson } from '../environment';
import type { Key as OwnKey } from '../texts/en';
import type { PersonTab } from './person-tabs';

const textOf = translator<Key | OwnKey>();

/** Whose time off is wanted, as far as whoever opens the drawer knows: by their number in time, or by those of their record. */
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

export async function loadTimeOffPerson(context: TimeOffAdminDrawerContext, company: Place['company']): Promise<TimeOffPerson> {
  const { weid = '', workerId = '', empFirstName: firstName = '', empLastName } = context;
  const host = await loadTimeOffEnvironment(company);
  const findUser = async () => {
    const asked = { Weid: weid, PayrollEmployeeId: workerId };
    const found = await host.account.call('ADMIN.SCHEDULE.AVAILABILITY.GET_WORKER_AVAILABILITY_BY_WEID', asked);
    return found.WorkerEmployeeAvailability?.UserId;
  };
  const userId = context.tlrUserId ?? (await findUser());
  if (!userId) throw new ValidationError('Time does not know the person.');
  // No copy of the host: its clock would stand still.
  return Object.assign(host, { userId, weid, firstName, name: standardFormatName(firstName, empLastName) });
}

/** For a view that shows something of a person’s time off, and goes on showing it as it is after every change. */
export function personsLoad<T>({ userId }: TimeOffPerson, ask: () => PromiseLike<T>) {
  const load = new Load(ask);
  const connect = () => {
    return [load.start(), onNotice('TIME_OFF_CHANGED', (changed) => void (changed.userId === userId && load.again()))];
  };
  return { load, connect };
}

type Entry<Input, Row> = Pick<IdempotentSaveOptions<Input, Row | undefined>, 'find' | 'isIt' | 'idOf'> & {
  send(input: Input, requestId: string): Promise<unknown>;
};

/** What is entered for somebody is there once. Were it changed after a try that had arrived, it would come on top: nobody may want both. */
export const idempotentTimeOffSave = <Input, Row>({ userId }: TimeOffPerson, { send, ...rest }: Entry<Input, Row>) =>
  new IdempotentSave<Input, Row | undefined>({
    ...rest,
    create: async (input, requestId) => {
      try {
        await send(input, requestId);
      } catch (error) {
        // Only the answer may have been lost: whoever gives it up finds it in the lists.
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

/** The service may say that all went well, and yet why nothing was done. */
class TimeOffRefusal extends ValidationError {
  constructor(messages: readonly string[]) {
    super('The time service has refused the time off.');
    const all = messages.map((messageText, at) => ({ messageId: `timeOff.${at}`, messageText, messageStatus: 'ERROR' }));
    // Can be read, but is not tracked: it may name people.
    Object.defineProperty(this, 'messageGroup', { value: { messages: all } });
  }
}
/** Not every company’s service can do it, rights may have been taken away meanwhile, and a colleague may have been quicker. */
export async function explainTimeOffRefusal<T>(call: Promise<T>): Promise<T> {
  try {
    return await call;
  } catch (error) {
    const end = refusalTextOf(error) ? undefined : taskEndOf(error);
    throw end ? new TimeOffRefusal([textOf(`vandrel.app.time.admin.tasks.end.${end}.text`)]) : error;
  }
}
const savedBefore: OwnKey = 'vandrel.app.time.admin.timeOff.savedBefore';

/** Some services send more than the words: the longest text is what people are to read. */
const saidIn = (message: string | object): string =>
  (typeof message === 'string' ? message : maxBy(Object.values(message).filter(isString), ({ length }) => length)) ?? '';

export function mustBeAccepted({ Messages }: { Messages?: readonly (string | object)[] | null }): void {
  if (Messages?.length) throw new TimeOffRefusal(Messages.map(saidIn));
}
