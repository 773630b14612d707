import { type Day, today } from '@vandrel/core/day';
import { standardFormatName } from '@vandrel/core/person-name';
import type { AnswerPage } from '@vandrel/framework/answers';
import { logAndSwallow, ValidationError } from '@vandrel/framework/errors';
import {
  type ClientSelectionItem,
  clientPlatform,
  workingCompany,
} from '@vandrel/framework/global-state';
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
  type TimePreference,
  type TimeUser,
  type UserId,
  type WallClock,
  withoutPeopleLackingId,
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
/** The type of a response's `value`: that of one row if it is a list. */
type Held<Answer> = Answer extends { value?: infer Value }
  ? 'value' extends keyof Answer
    ? One<NonNullable<Value>>
    : never
  : never;
type One<Value> = Value extends readonly (infer Row)[] ? Row : Value;
type HeldIn = {
  [Name in keyof TimeOperations]: [Held<Answer<Name>>] extends [never] ? never : Name;
}[keyof TimeOperations];

type Asked<Name extends keyof TimeOperations> = [
  name: Name,
  params: TimeOperations[Name]['params'],
  options?: CallOptions,
];
interface CallOptions {
  /** The name of the measured step that the call belongs to. It is also sent to the service. */
  transaction?: string;
  /**
   * The id of a step that consists of several calls. A caller that sets it measures the step
   * itself.
   */
  txid?: string;
  /**
   * Identifies a new record, from `IdempotentSave`. The service saves requests with the same id
   * only once, even if the first one arrives late.
   */
  requestId?: string;
  headers?: { PunchSource?: PunchSource };
  query?: ListQuery;
  /**
   * For requests that take effect when they arrive, such as punches. After this time the request
   * isn't sent, and the call rejects with `TooLate`.
   */
  deadline?: number;
}

/** Records that are loaded once and then cached. */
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
 * The time data of one person in one company. Each load gets the account once, at its start, and
 * uses it for all its calls. So it never mixes two companies or two people, even if the user
 * switches meanwhile.
 */
export class TimeAccount {
  /**
   * Missing punches that the employee has sent in, by day. The time card doesn't contain them until
   * a manager has reviewed them.
   */
  readonly sentPunches = observable.map<Day, readonly WallClock[]>();
  private readonly service: TimeService;
  private readonly kept = new Map<keyof Kept, Promise<unknown>>();

  constructor(
    /** The company's id in the time service. `ssoCaid` is its id in the portal. */
    readonly caid: string,
    readonly ssoCaid: string,
    /** The signed-in user, or the employee whom staff support. */
    readonly userGuid: string,
    readonly isSupport: boolean,
    readonly supportedName?: string,
  ) {
    this.service = new TimeService({
      caid,
      ssoCaid,
      userGuid,
      ...(isSupport && { onlineSupportUserName: userInfo().username }),
    });
  }

  // All of these reject if the call fails, and with a `TimeRefusal` if the service refuses the
  // request.

  /**
   * Changes something, or reads a record whose members may all be missing. An empty response gives
   * an empty record.
   */
  call = <Name extends Exclude<keyof TimeOperations, HeldIn>>(
    ...asked: Asked<Name>
  ): Promise<Partial<Answer<Name>>> => this.ask('call', asked).then((answer) => answer ?? {});
  /** Reads a record that must exist. */
  record = <Name extends Exclude<keyof TimeOperations, HeldIn>>(
    ...asked: Asked<Name>
  ): Promise<Answer<Name>> => this.ask('record', asked);
  rows = <Name extends HeldIn>(...asked: Asked<Name>): Promise<Held<Answer<Name>>[]> =>
    this.ask('rows', asked);
  /** Reads one page of a list, with the total number of rows. */
  page = <Name extends HeldIn>(...asked: Asked<Name>): Promise<AnswerPage<Held<Answer<Name>>>> =>
    this.ask('page', asked);
  value = <Name extends HeldIn>(...asked: Asked<Name>): Promise<Held<Answer<Name>> | undefined> =>
    this.ask('rows', asked).then(([value]) => value);

  private async ask(
    form: Parameters<TimeService['ask']>[0],
    [operation, body, options = {}]: Asked<any>,
  ): Promise<any> {
    const { transaction, txid: shared, requestId, headers = {}, query = {}, deadline } = options;
    const txid = shared ?? Tracker.generateUUID();
    const sent = {
      ...(headers.PunchSource !== undefined && { PunchSource: `${headers.PunchSource}` }),
      ...(transaction && { 'X-vndl-bizpn': transaction, 'X-vndl-txid': txid }),
      // The txid can't be used for this, as all calls of a step share it.
      ...(requestId && { 'X-vndl-reqid': requestId }),
    };
    const send = () =>
      this.service.ask(form, {
        operation,
        body,
        query: { ...query, skip: query.skip || undefined },
        headers: sent,
        until: deadline,
      });
    if (!transaction || shared) return send();
    return measured(
      transaction,
      { category: 'TimeApp', criticalTransaction: criticalTransaction(transaction, txid) },
      send,
    );
  }

  /** Only for the classic application, which needs the token to sign the user in. */
  token = () => this.service.validToken();

  preference = () =>
    this.keep('preference', () =>
      this.record('EMPLOYEE.USER_PREFERENCE.GET_USER_PREFERENCE_ASSIGNMENT', {}),
    );
  user = () => this.keep('user', () => this.record('EMPLOYEE.TIMEUSER.GET_TIMEUSER', {}));
  policy = () =>
    this.keep('policy', () => this.call('EMPLOYEE.PAYROLLPOLICY.GET_PAYROLL_POLICY', {}));
  access = () =>
    this.keep('access', async () => {
      const found = await this.call(
        'ADMIN.TIMETRACK.FAT.GET_FEATURE_ACCESS_TEMPLATE_ASSIGNMENT_DATA',
        { SectionTypeID: 'ALL' },
      );
      // The service may leave out empty lists.
      return {
        HasFullAccess: false,
        FeatureAccessTemplateDetails: [],
        FeatureAccessTemplateDetailSettings: [],
        ...found,
      };
    });
  features = () =>
    this.keep('features', async () => {
      const found = await this.rows(
        'EMPLOYEE.FEATUREASSIGNMENT.GET_CUSTOMER_FEATURE_ASSIGNMENTS',
        {},
      );
      return new Set(found.map(({ FeatureType }) => FeatureType));
    });
  names = () =>
    this.keep('names', async () => {
      const range = { fromDate: startOf(today()), toDate: endOf(today()), filterID: 0 };
      const { Employees } = await this.call('ADMIN.TIMETRACK.USERINFO.GET_EMPLOYEE_LIST', range);
      return new Map(
        withoutPeopleLackingId(Employees).map(({ UserID, FirstName, LastName }) => [
          UserID,
          standardFormatName(FirstName, LastName),
        ]),
      );
    });

  /** Names of the company's departments, jobs and other units, by id. */
  unitNames = () =>
    this.keep('unitNames', async () => {
      const units = await this.rows(
        'ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ALL_LABORLEVEL_DETAIL',
        {},
      );
      return new Map(units.map(({ DetailID, DetailName = '' }) => [DetailID, DetailName]));
    });

  /** Whether the person is working, on a break or out. Always loaded again. */
  status = (): Promise<EmployeeStatus> => {
    this.forget('status');
    return this.lastStatus();
  };
  /**
   * The current time on the company's clock. It is calculated from the last punch. Before the first
   * punch, the browser's clock is used.
   */
  now = async (): Promise<WallClock> => (await this.clock())();
  /**
   * Returns a function that gives the company's current time. For screens that stay open, maybe
   * past midnight.
   */
  clock = async (): Promise<() => WallClock> => {
    // A user without a time record has no last punch.
    const unknown = (error: unknown) =>
      isUnknownUserError(error)
        ? undefined
        : logAndSwallow('The company’s clock is not known.')(error);
    const ahead = this.keptAhead(
      companyClockOffset((await this.lastStatus().catch(unknown)) ?? {}),
    );
    const { now } = inject(ServiceClock);
    return () => companyTime(ahead, now());
  };
  /**
   * Remembers how far the company's clock is ahead, from the last punch that told it. Without this,
   * the next shift could be shown on the wrong day. Only the difference is stored, not the time of
   * the punch, which is private.
   */
  private keptAhead(told: number | undefined): number | undefined {
    const storage = inject(LocalStorage);
    const key = `company clock ahead ${this.caid}`;
    if (told === undefined) return storage.get<number>(key);
    storage.set(key, told);
    return told;
  }
  private lastStatus = () =>
    this.keep('status', () => this.record('EMPLOYEE.STATUSBOARD.GET_EMPLOYEE_STATUS', {}));

  hasLoaded = (...records: (keyof Kept)[]): boolean =>
    records.every((record) => this.kept.has(record));
  /** Call this when an application opens, and after a save: locks and rights may have changed. */
  forget(...records: (keyof Kept)[]): void {
    for (const record of records) this.kept.delete(record);
  }

  /** Loads a record once, even if several callers ask at the same time. Failures aren't cached. */
  private keep<Name extends keyof Kept>(
    name: Name,
    load: () => Promise<Kept[Name]>,
  ): Promise<Kept[Name]> {
    const known = this.kept.get(name) as Promise<Kept[Name]> | undefined;
    if (known) return known;
    const asked = load().catch((failure) => {
      // A newer request may have replaced this one.
      if (this.kept.get(name) === asked) this.kept.delete(name);
      throw failure;
    });
    this.kept.set(name, asked);
    return asked;
  }
}

/** Keeps only the account that is in use. */
class TimeAccounts {
  static readonly registeredName = 'TimeAccounts';
  private readonly support = inject(SupportEmployeeSelectionService);
  private current: TimeAccount | undefined;

  of(company: ClientSelectionItem | undefined, application?: string): TimeAccount {
    const caid = clientPlatform(company, 'TLR')?.caid;
    if (!company || !caid)
      throw new ValidationError('TellrunTime platform is not available.', {
        company: company?.caid,
      });
    const employee = isStaff() ? this.support.getSelectedEmployee(company, application) : undefined;
    const userGuid = employee?.guid ?? userInfo().guid;
    if (this.current?.caid !== caid || this.current.userGuid !== userGuid)
      this.current = new TimeAccount(
        caid,
        company.caid,
        userGuid,
        employee !== undefined,
        employee?.name,
      );
    return this.current;
  }
}

/**
 * Returns the time account for a company. Screens pass the company of their place. A screen that
 * stays open while another application opens passes its own `application`, too. Throws if the
 * company doesn't use time.
 */
export const timeAccount = (
  company: ClientSelectionItem | undefined = workingCompany(),
  application?: string,
): TimeAccount => inject(TimeAccounts).of(company, application);
