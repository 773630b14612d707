import { openDialog } from '@vandrel/framework/dialogs';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { httpStatusOf, logAndSwallow, objection } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { observed } from '@vandrel/framework/observed';
import { openOutside } from '@vandrel/framework/open-outside';
import type { Place } from '@vandrel/framework/place';
import { type TimeAccount, TimeRefusal, undefinedIfMissing } from '@vandrel/time/account';
import { calendarStatuses, calendarTypes, reminderTypes, statusCodes, syncedDataTypes } from '@vandrel/time/codes';
import type { EmployeeCalendarInfo, SyncedData } from '@vandrel/time/operations';
import { isEqual, sortBy } from 'es-toolkit';
import type { Key } from './texts/en';
import { VerificationCodeDialog } from './verification-code-dialog';

interface CalendarSettingsContext {
  account: TimeAccount;
  hasReminders: boolean;
}

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.time.employee.drawers.CalendarSettingsDrawer': CalendarSettingsContext;
  }
}

/** As it is entered. */
export interface CalendarChoice {
  /** One of `calendarTypes`, as its list has it. */
  calendar: string;
  email: string;
  /** Only what is typed here: the stored one never comes, and nothing that stands in its place is sent. */
  password: string;
  data: readonly SyncedData[];
}

const { NONE, REMOVED, WAITING, WORKING, FAILED } = calendarStatuses;
const signInWindow = { name: 'Login', width: 500, height: 600 };
/** It lets no window open but at a press: there the button is the only way. */
const isSafari = () => /^((?!chrome|android|crios|fxios).)*safari/i.test(navigator.userAgent);

const none: EmployeeCalendarInfo = { EmployeeCalendarInfoID: 0, StatusType: NONE, CalendarType: 0, Email: '', CalendarDataTypeList: [] };
const isRegistered = ({ StatusType }: EmployeeCalendarInfo) => StatusType !== NONE && StatusType !== REMOVED;
const isApple = (calendar: string) => calendar === `${calendarTypes.APPLE}`;

/** Into which calendar of their own somebody has their time copied, and what of it. */
export class CalendarSync {
  /** As the service has it. */
  info = none;
  readonly edit = new EditDrawer<CalendarChoice, CalendarSettingsContext>({
    open: async () => {
      await this.refresh();
      if (this.info.StatusType === WAITING) void this.resume();
      return this.stored;
    },
    save: (choice) => (this.mustRegister ? this.register(choice) : this.update(choice)),
    next: () => this.next(),
    toast: (saved?: Key) => saved,
  });
  private readonly entry = new IdempotentRequest();

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.edit.connect(place);
    // Whoever comes back from the other window may have signed in there.
    const lookAgain = () => {
      if (this.info.StatusType !== WAITING || this.edit.isSending) return;
      this.refresh().catch(logAndSwallow('Whether somebody has signed in to their calendar is not known.'));
    };
    window.addEventListener('focus', lookAgain);
    return () => window.removeEventListener('focus', lookAgain);
  }

  get isRegistered(): boolean {
    return isRegistered(this.info);
  }
  /** It has to be registered, for the first time or once more. */
  get mustRegister(): boolean {
    return !this.isRegistered || this.info.StatusType === FAILED;
  }

  choose(calendar: string) {
    // Most want to see when they work, and when they don't.
    const usual = [syncedDataTypes.SHIFTS, syncedDataTypes.TIME_OFF].map((FeatureType) => ({
      FeatureType,
      ReminderType: reminderTypes.NONE,
    }));
    const { data } = this.edit.value!;
    this.edit.change({ calendar, data: data.length > 0 ? data : usual });
  }

  remove(): Promise<void> {
    return this.edit.send(this.unregister, 'app.time.sync.unregistered' satisfies Key, this.next);
  }

  /** To the provider's own page. What is wrong with the window is no failure: its button stays. */
  signIn(address: string | Promise<string> = this.info.RedirectUrl ?? '') {
    openOutside(address, signInWindow).catch(logAndSwallow('The window to sign in to a calendar did not open.'));
  }

  async enterCode(): Promise<void> {
    const outcome = await openDialog(VerificationCodeDialog, this, { lockScroll: false });
    if (outcome) await this.edit.send(() => undefined, `app.time.sync.${outcome}` satisfies Key, this.next);
  }
  async unregister(): Promise<void> {
    const { EmployeeCalendarInfoID: EmployeeCalendarInfoId } = this.info;
    const send = () => this.account.call('EMPLOYEE.CALENDARINTEGRATION.UNREGISTER_CALENDAR', { EmployeeCalendarInfoId });
    await this.sure(send, (info) => !isRegistered(info));
    this.info = none;
  }
  async verify(VerificationCode: string): Promise<void> {
    const { EmployeeCalendarInfoID: EmployeeCalendarInfoId } = this.info;
    const send = async () => {
      const asked = { EmployeeCalendarInfoId, VerificationCode };
      const { Status } = await this.account.call('EMPLOYEE.CALENDARINTEGRATION.VERIFY_CALENDAR', asked);
      if (Status === undefined) return this.refresh();
      this.info = { ...this.info, StatusType: Status };
    };
    await this.sure(send, ({ StatusType }) => StatusType !== WAITING);
  }

  private get account(): TimeAccount {
    return this.edit.context!.account;
  }
  private get stored(): CalendarChoice {
    const { CalendarType, Email: email = '', CalendarDataTypeList: data = [] } = this.info;
    return { calendar: this.isRegistered ? `${CalendarType}` : '', email, password: '', data };
  }
  /** Once all is done there is nothing left to choose. */
  private next(): CalendarChoice | undefined {
    return this.info.StatusType === WORKING ? undefined : this.stored;
  }

  private async refresh(): Promise<void> {
    const info = await this.account.call('EMPLOYEE.CALENDARINTEGRATION.GET_CALENDAR_INTEGRATION', {}).catch(undefinedIfMissing);
    if (info) this.info = { ...none, ...info };
  }
  /** A lost answer is looked up: what has worked is not sent again. */
  private sure(send: () => Promise<unknown>, hasWorked: (info: EmployeeCalendarInfo) => boolean): Promise<void> {
    return this.entry.send(send, async () => {
      await this.refresh();
      return hasWorked(this.info);
    });
  }
  /** With what was left undone. */
  private resume() {
    if (isApple(this.stored.calendar)) return this.enterCode();
    if (!isSafari()) this.signIn();
  }

  private async register({ calendar, email, password, data }: CalendarChoice): Promise<void> {
    const { info } = this;
    const CalendarType = Number(calendar);
    const isAppleCalendar = isApple(calendar);
    const Email = isAppleCalendar ? email.trim() : '';
    const send = async () => {
      const registered = await this.account.call('EMPLOYEE.CALENDARINTEGRATION.REGISTER_CALENDAR', {
        CalendarIntegrationRegistrationParameters: {
          CalendarType,
          EmailAddress: Email,
          AppSpecificPassword: isAppleCalendar ? password : '',
          SubscriptionTypes: data.map(({ FeatureType }) => FeatureType),
          SubscriptionTypeDetails: this.withReminders(data),
        },
      });
      if (!registered.EmployeeCalendarInfoID) return this.refresh();
      this.info = { ...none, ...registered, StatusType: WAITING, CalendarType, Email, CalendarDataTypeList: data };
    };
    const isNew = (now: EmployeeCalendarInfo) =>
      isRegistered(now) &&
      now.EmployeeCalendarInfoID !== info.EmployeeCalendarInfoID &&
      // After a lost answer somebody may choose another one.
      now.CalendarType === CalendarType &&
      (!isAppleCalendar || now.Email === Email);
    const registering = this.sure(send, isNew);
    // The window has to open at the press.
    if (!isAppleCalendar && !isSafari()) this.signIn(registering.then(() => this.info.RedirectUrl ?? ''));
    try {
      await registering;
    } catch (error) {
      const code = error instanceof TimeRefusal ? error.statusCode : httpStatusOf(error);
      const isAddress = code === statusCodes.INVALID_EMAIL;
      throw isAddress ? objection('app.time.sync.emailUnknown') : error;
    }
    if (isAppleCalendar) void this.enterCode();
  }

  private async update({ data }: CalendarChoice): Promise<Key> {
    const send = () =>
      this.account.call('EMPLOYEE.CALENDARINTEGRATION.UPDATE_CALENDAR_INTEGRATION_DATA_TYPES', {
        CalendarIntegrationDataTypes: data.map(({ FeatureType }) => FeatureType),
        CalendarIntegrationDataTypeDetails: this.withReminders(data),
      });
    const sorted = (some: readonly SyncedData[]) => sortBy(some, ['FeatureType']);
    await this.sure(send, ({ CalendarDataTypeList = [] }) => isEqual(sorted(CalendarDataTypeList), sorted(data)));
    return 'app.time.sync.saved';
  }
  private withReminders(data: readonly SyncedData[]): SyncedData[] {
    return this.edit.context!.hasReminders ? [...data] : [];
  }
}
