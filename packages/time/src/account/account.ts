import { type Day, today } from '@vandrel/core/day';
import { standardFormatName } from '@vandrel/core/person-name';
import type { AnswerPage } from '@vandrel/framework/answers';
import { logAndSwallow, ValidationError } from '@vandrel/framework/errors';
import { type ClientSelectionItem, clientPlatform, workingCompany } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { criticalTransaction, measured } from '@vandrel/framework/measured';
import { isStaff } from '@vandrel/framework/runtime-config';
import { SupportEmployeeSelectionService } from '@vandrel/framework/support-employee';
import { Tracker } from '@vandrel/framework/tracking';
import { userInfo } from '@vandrel/framework/user';
import { observable } from 'mobx';
import { endOf, startOf } from '../clock/clock';
import type { CustomerFeature, PunchSource } from '../codes/codes';
import type { TimeOperations } from '../operations/operations';
import { companyClockOffset, companyTime } from '../periods/periods';
import {
  type AccessTemplate,
  type EmployeeStatus,
  type ListQuery,
  type PayrollPolicy,
  peopleWithId,
  type TimePreference,
  type TimeUser,
  type UserId,
  type WallClock,
} from '../records/records';
import { isUnknownUserError } from './refusal';
import { TimeService } from './service';
import { ServiceClock } from './service-clock';

export {
  deleteUnlessChanged,
  ensureDeleted,
  findCurrentRecord,
  isUnknownUserError,
  refusalTextOf,
  TimeRefusal,
  TooLate,
  undefinedIfMissing,
} from './refusal';
export { ServiceClock } from './service-clock';

type Answer<Name extends keyof TimeOperations> = TimeOperations[Name]['answer'];
/** What an answer has as its `value`: each row of a list, or a single one. */
type Held<Answer> = Answer extends { value?: infer Value } ? ('value' extends keyof Answer ? One<NonNullable<Value>> : never) : never;
type One<Value> = Value extends readonly (infer Row)[] ? Row : Value;
type HeldIn = { [Name in keyof TimeOperations]: [Held<Answer<Name>>] extends [never] ? never : Name }[keyof TimeOperations];

type Asked<Name extends keyof TimeOperations> = [name: Name, params: TimeOperations[Name]['params'], options?: CallOptions];
interface CallOptions {
  /** Name of the measured step that the call belongs to. The service is told it, too. */
  transaction?: string;
  /** Of a step that several calls belong to: whoever names it measures the step itself. */
  txid?: string;
  /** Of what is entered anew, from `IdempotentSave`: what goes again under the same one is there once, also if the first comes late. */
  requestId?: string;
  headers?: { PunchSource?: PunchSource };
  query?: ListQuery;
  /** For what counts from when it arrives: after this moment it isn't sent any more, and rejects with `TooLate`. */
  deadline?: number;
}

/** What is read once, and kept. */
interface Kept {
  status: EmployeeStatus;
  preference: TimePreference;
  user: TimeUser;
  policy: PayrollPolicy;
  access: AccessTemplate;
  features: ReadonlySet<CustomerFeature>;
  names: ReadonlyMap<UserId, string>;
  unitNames: ReadonlyMap<number, string>;
}

/**
 * The time of one person in one company. A load takes the account once, at its start, and makes all its calls with it: what
 * changes meanwhile cannot mix two companies, or two people.
 */
export class TimeAccount {
  /** Of days that lacked them. The card doesn't have them before a manager has looked at them. */
  readonly sentPunches = observable.map<Day, readonly WallClock[]>();
  private readonly service: TimeService;
  private readonly kept = new Map<keyof Kept, Promise<unknown>>();

  constructor(
    /** By which time knows the company, and by which the portal does. */
    readonly caid: string,
    readonly ssoCaid: string,
    /** The signed-in user, or the employee whom staff support. */
    readonly userGuid: string,
    readonly isSupport: boolean,
    /** Of that employee. */
    readonly supportedName?: string,
  ) {
    this.service = new TimeService({ caid, ssoCaid, userGuid });
  }

  // All of these reject when the call fails, and with a `TimeRefusal` when the service says no.

  /** Changes something, or reads a record any member of which may be missing: of nothing it has none. */
  call = <Name extends Exclude<keyof TimeOperations, HeldIn>>(...asked: Asked<Name>): Promise<Partial<Answer<Name>>> =>
    this.ask('call', asked).then((answer) => answer ?? {});
  /** A record that has to be there. */
  record = <Name extends Exclude<keyof TimeOperations, HeldIn>>(...asked: Asked<Name>): Promise<Answer<Name>> => this.ask('record', asked);
  rows = <Name extends HeldIn>(...asked: Asked<Name>): Promise<Held<Answer<Name>>[]> => this.ask('rows', asked);
  /** A part of a list, and how many there are of all. */
  page = <Name extends HeldIn>(...asked: Asked<Name>): Promise<AnswerPage<Held<Answer<Name>>>> => this.ask('page', asked);
  /** A figure or the like. */
  value = <Name extends HeldIn>(...asked: Asked<Name>): Promise<Held<Answer<Name>> | undefined> =>
    this.ask('rows', asked).then(([value]) => value);

  private async ask(form: Parameters<TimeService['ask']>[0], [operation, body, options = {}]: Asked<any>): Promise<any> {
    const { transaction, txid: shared, requestId, headers = {}, query = {}, deadline } = options;
    const txid = shared ?? Tracker.generateUUID();
    const sent = {
      ...(headers.PunchSource !== undefined && { PunchSource: `${headers.PunchSource}` }),
      ...(transaction && { 'X-vndl-bizpn': transaction, 'X-vndl-txid': txid }),
      // Not as the txid, which all calls of a step share.
      ...(requestId && { 'X-vndl-reqid': requestId }),
    };
    const send = () =>
      this.service.ask(form, { operation, body, query: { ...query, skip: query.skip || undefined }, headers: sent, until: deadline });
    if (!transaction || shared) return send();
    return measured(transaction, { category: 'TimeApp', criticalTransaction: criticalTransaction(transaction, txid) }, send);
  }

  /** For the classic application alone, which has no other way in. */
  token = () => this.service.validToken();

  preference = () => this.keep('preference', () => this.record('EMPLOYEE.USER_PREFERENCE.GET_USER_PREFERENCE_ASSIGNMENT', {}));
  user = () => this.keep('user', () => this.record('EMPLOYEE.TIMEUSER.GET_TIMEUSER', {}));
  policy = () => this.keep('policy', () => this.call('EMPLOYEE.PAYROLLPOLICY.GET_PAYROLL_POLICY', {}));
  access = () =>
    this.keep('access', async () => {
      const found = await this.call('ADMIN.TIMETRACK.FAT.GET_FEATURE_ACCESS_TEMPLATE_ASSIGNMENT_DATA', { SectionTypeID: 'ALL' });
      // A template that grants nothing of a kind may have no list of it.
      return { HasFullAccess: false, FeatureAccessTemplateDetails: [], FeatureAccessTemplateDetailSettings: [], ...found };
    });
  /** Codes of the customer features that are switched on. */
  features = () =>
    this.keep('features', async () => {
      const found = await this.rows('EMPLOYEE.FEATUREASSIGNMENT.GET_CUSTOMER_FEATURE_ASSIGNMENTS', {});
      return new Set(found.map(({ FeatureType }) => FeatureType));
    });
  /** Of the company’s people. */
  names = () =>
    this.keep('names', async () => {
      const range = { fromDate: startOf(today()), toDate: endOf(today()), filterID: 0 };
      const { Employees } = await this.call('ADMIN.TIMETRACK.USERINFO.GET_EMPLOYEE_LIST', range);
      return new Map(peopleWithId(Employees).map(({ UserID, FirstName, LastName }) => [UserID, standardFormatName(FirstName, LastName)]));
    });

  /** What the company’s departments, jobs and the like are called. */
  unitNames = () =>
    this.keep('unitNames', async () => {
      const units = await this.rows('ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ALL_LABORLEVEL_DETAIL', {});
      return new Map(units.map(({ DetailID, DetailName = '' }) => [DetailID, DetailName]));
    });

  /** Where the person stands. Asked anew each time. */
  status = (): Promise<EmployeeStatus> => {
    this.forget('status');
    return this.lastStatus();
  };
  /** What the company's clock shows, as far as a punch has ever told here. */
  now = async (): Promise<WallClock> => (await this.clock())();
  /** The same for what stays open, maybe past midnight: it tells the time whenever it is asked. */
  clock = async (): Promise<() => WallClock> => {
    // Whoever keeps no time of their own has no last punch.
    const unknown = (error: unknown) => (isUnknownUserError(error) ? undefined : logAndSwallow('The company’s clock is not known.')(error));
    const ahead = this.keptAhead(companyClockOffset((await this.lastStatus().catch(unknown)) ?? {}));
    const { now } = inject(ServiceClock);
    return () => companyTime(ahead, now());
  };
  /** A punch of last week told it, too: without it, the next shift might be a day off. When it was is nobody else's business. */
  private keptAhead(told: number | undefined): number | undefined {
    const storage = inject(LocalStorage);
    const key = `company clock ahead ${this.caid}`;
    if (told === undefined) return storage.get<number>(key);
    storage.set(key, told);
    return told;
  }
  private lastStatus = () => this.keep('status', () => this.record('EMPLOYEE.STATUSBOARD.GET_EMPLOYEE_STATUS', {}));

  hasLoaded = (...records: (keyof Kept)[]): boolean => records.every((record) => this.kept.has(record));
  /** When an application is opened, and after a change was saved: locks and rights change meanwhile. */
  forget(...records: (keyof Kept)[]): void {
    for (const record of records) this.kept.delete(record);
  }

  /** Asked for once, also by several at a time. A failure is not kept. */
  private keep<Name extends keyof Kept>(name: Name, load: () => Promise<Kept[Name]>): Promise<Kept[Name]> {
    const known = this.kept.get(name) as Promise<Kept[Name]> | undefined;
    if (known) return known;
    const asked = load().catch((failure) => {
      // Another try may be out by now.
      if (this.kept.get(name) === asked) this.kept.delete(name);
      throw failure;
    });
    this.kept.set(name, asked);
    return asked;
  }
}

/** Keeps the account in use, and only that. */
class TimeAccounts {
  static readonly registeredName = 'TimeAccounts';
  private readonly support = inject(SupportEmployeeSelectionService);
  private current: TimeAccount | undefined;

  of(company: ClientSelectionItem | undefined, application?: string): TimeAccount {
    const caid = clientPlatform(company, 'TLR')?.caid;
    if (!company || !caid) throw new ValidationError('TellrunTime platform is not available.', { company: company?.caid });
    const employee = isStaff() ? this.support.getSelectedEmployee(company, application) : undefined;
    const userGuid = employee?.guid ?? userInfo().guid;
    if (this.current?.caid !== caid || this.current.userGuid !== userGuid)
      this.current = new TimeAccount(caid, company.caid, userGuid, employee !== undefined, employee?.name);
    return this.current;
  }
}

/**
 * For a company: a screen's is the one that its place names. One that stays while another `application` opens names its own, too. Throws
 * where the company has no time.
 */
export const timeAccount = (company: ClientSelectionItem | undefined = workingCompany(), application?: string): TimeAccount =>
  inject(TimeAccounts).of(company, application);
