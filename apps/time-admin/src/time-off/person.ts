import { standardFormatName } from '@vandrel/core/person-name';
import { ValidationError } from '@vandrel/framework/errors';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { SingleEntry } from '@vandrel/framework/sent-once';
import { onNotice } from '@vandrel/time/notices';
import type { UserId } from '@vandrel/time/records';
import { type PersonsTimeOff, timeOffHost } from './host';
import type { PersonTab } from './person-tabs';

/** Whose time off is wanted, as far as whoever opens the drawer knows: by their number in time, or by those of their record. */
export interface TimeOffAdminContext {
  tlrUserId?: UserId;
  weid?: string;
  workerId?: string;
  ssoCaid?: string;
  clientId?: string;
  empFirstName?: string;
  empLastName?: string;
  selectedTab?: PersonTab;
}

export async function personIn(context: TimeOffAdminContext, company: Place['company']): Promise<PersonsTimeOff> {
  const { weid = '', workerId = '', empFirstName: firstName = '', empLastName } = context;
  const host = await timeOffHost(company);
  const findUser = async () => {
    const asked = { Weid: weid, PayrollEmployeeId: workerId };
    const found = await host.account.call('ADMIN.SCHEDULE.AVAILABILITY.GET_WORKER_AVAILABILITY_BY_WEID', asked);
    return found.WorkerEmployeeAvailability?.UserId;
  };
  const userId = context.tlrUserId ?? (await findUser());
  if (!userId) throw new ValidationError('Time does not know the person.');
  return { ...host, userId, weid, firstName, name: standardFormatName(firstName, undefined, empLastName) };
}

/** For a view that shows something of a person’s time off, and goes on showing it as it is after every change. */
export function personsLoad<T>({ userId }: PersonsTimeOff, ask: () => PromiseLike<T>) {
  const load = new Load(ask);
  const connect = () => {
    void load.run();
    return [onNotice('TIME_OFF_CHANGED', (changed) => void (changed.userId === userId && load.again())), load.end];
  };
  return { load, connect };
}

/** A record that must not be there twice, although others may be like it: they are counted before it is sent, and if its answer is lost. */
export class CountedEntry {
  private readonly entry = new SingleEntry();
  private before = 0;

  async send(send: () => Promise<unknown>, count: () => Promise<number>, added = 1): Promise<void> {
    if (!this.entry.isInDoubt) this.before = await count();
    await this.entry.send(send, async () => (await count()) >= this.before + added);
  }
}

/** The service may say that all went well, and yet why nothing was done. */
export class TimeOffRefusal extends ValidationError {
  constructor(messages: readonly string[]) {
    super('The time service has refused the time off.');
    const all = messages.map((messageText, at) => ({ messageId: `timeOff.${at}`, messageText, messageStatus: 'ERROR' }));
    // Can be read, but is not tracked: it may name people.
    Object.defineProperty(this, 'messageGroup', { value: { messages: all } });
  }
}
export function mustBeTaken({ Messages }: { Messages?: readonly string[] | null }): void {
  if (Messages?.length) throw new TimeOffRefusal(Messages);
}
