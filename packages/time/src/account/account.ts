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
import { criticalTransactionRecord, measured } from '@vandrel/framework/measured';
import { isStaff } from '@vandrel/framework/runtime-config';
import { SupportEmployeeSelectionService } from '@vandrel/framework/support-employee';
import { Tracker } from '@vandrel/framework/tracking';
import { userInfo } from '@vandrel/framework/user';
import { observable } from 'mobx';
import { dayEndWallClock, dayStartWallClock } from '../clock/clock';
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
  ensureGone,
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
type ValueOf<Answer> = Answer extends { value?: infer Value }
  ? 'value' extends keyof Answer
    ? RowOf<NonNullable<Value>>
    : never
  : never;
type RowOf<Value> = Value extends readonly (infer Row)[] ? Row : Value;
/** The names of the operations whose response has a `value`. */
type OperationWithValue = {
  [Name in keyof TimeOperations]: [ValueOf<Answer<Name>>] extends [never] ? never : Name;
}[keyof TimeOperations];

type CallArguments<Name extends keyof TimeOperations> = [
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
interface CachedRecords {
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
  private readonly cached = new Map<keyof CachedRecords, Promise<unknown>>();

  constructor(
    /** The company's id in the time service. `ssoCaid` is its id in the portal. */
    readonly caid: string,
    readonly ssoCaid: string,
    /** The signed-in user, or the employee whom staff support. */
    readonly userGuid: string,
    readonly isSupport = false,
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
  call = <Name extends Exclude<keyof TimeOperations, OperationWithValue>>(
    ...args: CallArguments<Name>
  ): Promise<Partial<Answer<Name>>> => this.send('call', args).then((answer) => answer ?? {});
  /** Reads a record that must exist. */
  record = <Name extends Exclude<keyof TimeOperations, OperationWithValue>>(
    ...args: CallArguments<Name>
  ): Promise<Answer<Name>> => this.send('record', args);
  rows = <Name extends OperationWithValue>(
    ...args: CallArguments<Name>
  ): Promise<ValueOf<Answer<Name>>[]> => this.send('rows', args);
  /** Reads one page of a list, with the total number of rows. */
  page = <Name extends OperationWithValue>(
    ...args: CallArguments<Name>
  ): Promise<AnswerPage<ValueOf<Answer<Name>>>> => this.send('page', args);
  value = <Name extends OperationWithValue>(
    ...args: CallArguments<Name>
  ): Promise<ValueOf<Answer<Name>> | undefined> => this.send('rows', args).then(([value]) => value);

  private async send(
    kind: Parameters<TimeService['send']>[0],
    [operation, body, options = {}]: CallArguments<any>,
  ): Promise<any> {
    const { transaction, requestId, headers = {}, query = {}, deadline } = options;
    const txid = options.txid ?? Tracker.generateUUID();
    const sentHeaders = {
      ...(headers.PunchSource !== undefined && { PunchSource: `${headers.PunchSource}` }),
      ...(transaction && { 'X-vndl-bizpn': transaction, 'X-vndl-txid': txid }),
      // The txid can't be used for this, as all calls of a step share it.
      ...(requestId && { 'X-vndl-reqid': requestId }),
    };
    const send = () =>
      this.service.send(kind, {
        operation,
        body,
        query: { ...query, skip: query.skip || undefined },
        headers: sentHeaders,
        deadline,
      });
    const isMeasuredByCaller = options.txid !== undefined;
    if (!transaction || isMeasuredByCaller) return send();
    return measured(
      transaction,
      { category: 'TimeApp', criticalTransaction: criticalTransactionRecord(transaction, txid) },
      send,
    );
  }

  /** Only for the classic application, which needs the token to sign the user in. */
  token = () => this.service.validToken();

  preference = () =>
    this.loadOnce('preference', () =>
      this.record('EMPLOYEE.USER_PREFERENCE.GET_USER_PREFERENCE_ASSIGNMENT', {}),
    );
  user = () => this.loadOnce('user', () => this.record('EMPLOYEE.TIMEUSER.GET_TIMEUSER', {}));
  policy = () =>
    this.loadOnce('policy', () => this.call('EMPLOYEE.PAYROLLPOLICY.GET_PAYROLL_POLICY', {}));
  access = () =>
    this.loadOnce('access', async () => {
      const template = await this.call(
        'ADMIN.TIMETRACK.FAT.GET_FEATURE_ACCESS_TEMPLATE_ASSIGNMENT_DATA',
        { SectionTypeID: 'ALL' },
      );
      // The service may leave out empty lists.
      return {
        HasFullAccess: false,
        FeatureAccessTemplateDetails: [],
        FeatureAccessTemplateDetailSettings: [],
        ...template,
      };
    });
  features = () =>
    this.loadOnce('features', async () => {
      const assignments = await this.rows(
        'EMPLOYEE.FEATUREASSIGNMENT.GET_CUSTOMER_FEATURE_ASSIGNMENTS',
        {},
      );
      return new Set(assignments.map(({ FeatureType }) => FeatureType));
    });
  names = () =>
    this.loadOnce('names', async () => {
      const range = {
        fromDate: dayStartWallClock(today()),
        toDate: dayEndWallClock(today()),
        filterID: 0,
      };
      const { Employees } = await this.call('ADMIN.TIMETRACK.USERINFO.GET_EMPLOYEE_LIST', range);
      const people = withoutPeopleLackingId(Employees);
      return new Map(
        people.map(({ UserID, FirstName, LastName }) => [
          UserID,
          standardFormatName(FirstName, LastName),
        ]),
      );
    });

  /** Names of the company's departments, jobs and other units, by id. */
  unitNames = () =>
    this.loadOnce('unitNames', async () => {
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
    const status = await this.lastStatus().catch((error) => {
      // A user without a time record has no last punch.
      if (isUnknownUserError(error)) return undefined;
      return logAndSwallow('The company’s clock is not known.')(error);
    });
    const offset = this.rememberedOffset(companyClockOffset(status ?? {}));
    const { now } = inject(ServiceClock);
    return () => companyTime(offset, now());
  };
  /**
   * Stores how far the company's clock is ahead, and returns the stored value if it is unknown now.
   * Without this, the next shift could be shown on the wrong day. Only the difference is stored, not
   * the time of the punch, which is private.
   */
  private rememberedOffset(offset: number | undefined): number | undefined {
    const storage = inject(LocalStorage);
    const key = `company clock ahead ${this.caid}`;
    if (offset === undefined) return storage.get<number>(key);
    storage.set(key, offset);
    return offset;
  }
  private lastStatus = () =>
    this.loadOnce('status', () => this.record('EMPLOYEE.STATUSBOARD.GET_EMPLOYEE_STATUS', {}));

  hasLoaded = (...records: (keyof CachedRecords)[]): boolean =>
    records.every((record) => this.cached.has(record));
  /** Call this when an application opens, and after a save: locks and rights may have changed. */
  forget(...records: (keyof CachedRecords)[]): void {
    for (const record of records) this.cached.delete(record);
  }

  /** Loads a record once, even if several callers ask at the same time. Failures aren't cached. */
  private loadOnce<Name extends keyof CachedRecords>(
    name: Name,
    load: () => Promise<CachedRecords[Name]>,
  ): Promise<CachedRecords[Name]> {
    const cached = this.cached.get(name) as Promise<CachedRecords[Name]> | undefined;
    if (cached) return cached;
    const loading = load().catch((failure) => {
      // A newer request may have replaced this one.
      if (this.cached.get(name) === loading) this.cached.delete(name);
      throw failure;
    });
    this.cached.set(name, loading);
    return loading;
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
    if (this.current?.caid !== caid || this.current.userGuid !== userGuid) {
      const isSupport = employee !== undefined;
      this.current = new TimeAccount(caid, company.caid, userGuid, isSupport, employee?.name);
    }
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
