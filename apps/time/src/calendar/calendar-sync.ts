import { openDialog } from '@vandrel/framework/dialogs';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { httpStatusOf, logAndSwallow, objection } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { observed } from '@vandrel/framework/observed';
import { openOutside } from '@vandrel/framework/open-outside';
import type { Place } from '@vandrel/framework/place';
import { type TimeAccount, TimeRefusal, undefinedIfMissing } from '@vandrel/time/account';
import {
  calendarStatuses,
  calendarTypes,
  reminderTypes,
  serviceStatusCodes,
  syncedDataTypes,
} from '@vandrel/time/codes';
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

export interface CalendarChoice {
  /** One of `calendarTypes`, as text. */
  calendar: string;
  email: string;
  /**
   * Only contains a newly typed password. The service never sends the stored one, and the mask in
   * the field is never sent back.
   */
  password: string;
  data: readonly SyncedData[];
}

const { NONE, REMOVED, WAITING, WORKING, FAILED } = calendarStatuses;
const signInWindow = { name: 'Login', width: 500, height: 600 };
/**
 * Safari only opens a new window directly after a click. So the user has to open the sign-in page
 * with its button.
 */
const isSafari = () => /^((?!chrome|android|crios|fxios).)*safari/i.test(navigator.userAgent);

const noCalendar: EmployeeCalendarInfo = {
  EmployeeCalendarInfoID: 0,
  StatusType: NONE,
  CalendarType: 0,
  Email: '',
  CalendarDataTypeList: [],
};
const isRegistered = ({ StatusType }: EmployeeCalendarInfo) =>
  StatusType !== NONE && StatusType !== REMOVED;
const isApple = (calendar: string) => calendar === `${calendarTypes.APPLE}`;

/** Sets up the copying of an employee's shifts and days off into a personal calendar. */
export class CalendarSync {
  /** The calendar that is registered with the service. */
  info = noCalendar;
  readonly edit = new EditDrawer<CalendarChoice, CalendarSettingsContext>({
    open: async () => {
      await this.refresh();
      if (this.info.StatusType === WAITING) void this.resume();
      return this.storedChoice;
    },
    save: (choice) => (this.mustRegister ? this.register(choice) : this.update(choice)),
    nextRecord: () => this.remainingChoice(),
    toast: (saved?: Key) => saved,
  });
  private readonly request = new IdempotentRequest();

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.edit.connect(place);
    // The user may have signed in to the calendar in the other window.
    const checkStatus = () => {
      if (this.info.StatusType !== WAITING || this.edit.isSending) return;
      this.refresh().catch(
        logAndSwallow('It is not known whether the user has signed in to the calendar.'),
      );
    };
    window.addEventListener('focus', checkStatus);
    return () => window.removeEventListener('focus', checkStatus);
  }

  get isRegistered(): boolean {
    return isRegistered(this.info);
  }
  /** True if the calendar has to be registered, for the first time or again after an error. */
  get mustRegister(): boolean {
    return !this.isRegistered || this.info.StatusType === FAILED;
  }

  choose(calendar: string) {
    // By default, shifts and time off are copied.
    const usualData = [syncedDataTypes.SHIFTS, syncedDataTypes.TIME_OFF].map((FeatureType) => ({
      FeatureType,
      ReminderType: reminderTypes.NONE,
    }));
    const { data } = this.edit.value!;
    this.edit.change({ calendar, data: data.length > 0 ? data : usualData });
  }

  remove(): Promise<void> {
    return this.edit.send(this.unregister, {
      toast: 'app.time.sync.unregistered' satisfies Key,
      nextRecord: this.remainingChoice,
    });
  }

  /**
   * Opens the sign-in page of the calendar provider. If the window is blocked, this isn't an error,
   * because the user can open it with the button.
   */
  signIn(address: string | Promise<string> = this.info.RedirectUrl ?? '') {
    openOutside(address, signInWindow).catch(
      logAndSwallow('The window to sign in to a calendar did not open.'),
    );
  }

  async enterCode(): Promise<void> {
    const outcome = await openDialog(VerificationCodeDialog, this, { lockScroll: false });
    if (outcome)
      await this.edit.send(() => undefined, {
        toast: `app.time.sync.${outcome}` satisfies Key,
        nextRecord: this.remainingChoice,
      });
  }
  async unregister(): Promise<void> {
    const { EmployeeCalendarInfoID: EmployeeCalendarInfoId } = this.info;
    const send = () =>
      this.account.call('EMPLOYEE.CALENDARINTEGRATION.UNREGISTER_CALENDAR', {
        EmployeeCalendarInfoId,
      });
    await this.sendOnce(send, (info) => !isRegistered(info));
    this.info = noCalendar;
  }
  async verify(VerificationCode: string): Promise<void> {
    const { EmployeeCalendarInfoID: EmployeeCalendarInfoId } = this.info;
    const send = async () => {
      const { Status } = await this.account.call('EMPLOYEE.CALENDARINTEGRATION.VERIFY_CALENDAR', {
        EmployeeCalendarInfoId,
        VerificationCode,
      });
      if (Status === undefined) return this.refresh();
      this.info = { ...this.info, StatusType: Status };
    };
    await this.sendOnce(send, ({ StatusType }) => StatusType !== WAITING);
  }

  private get account(): TimeAccount {
    return this.edit.context!.account;
  }
  private get storedChoice(): CalendarChoice {
    const { CalendarType, Email: email = '', CalendarDataTypeList: data = [] } = this.info;
    return { calendar: this.isRegistered ? `${CalendarType}` : '', email, password: '', data };
  }
  /** Returns what the user can still choose. Undefined if the calendar already works. */
  private remainingChoice(): CalendarChoice | undefined {
    return this.info.StatusType === WORKING ? undefined : this.storedChoice;
  }

  private async refresh(): Promise<void> {
    const info = await this.account
      .call('EMPLOYEE.CALENDARINTEGRATION.GET_CALENDAR_INTEGRATION', {})
      .catch(undefinedIfMissing);
    if (info) this.info = { ...noCalendar, ...info };
  }
  /** Sends a request once. If the response was lost, checks whether the change was saved. */
  private sendOnce(
    send: () => Promise<unknown>,
    isSaved: (info: EmployeeCalendarInfo) => boolean,
  ): Promise<void> {
    return this.request.send(send, async () => {
      await this.refresh();
      return isSaved(this.info);
    });
  }
  /** Continues with the step that the user hasn't finished. */
  private resume() {
    if (isApple(this.storedChoice.calendar)) return this.enterCode();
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
      this.info = {
        ...noCalendar,
        ...registered,
        StatusType: WAITING,
        CalendarType,
        Email,
        CalendarDataTypeList: data,
      };
    };
    const isSaved = (stored: EmployeeCalendarInfo) => {
      const isNew = stored.EmployeeCalendarInfoID !== info.EmployeeCalendarInfoID;
      // After a lost response, the user can choose another calendar. Then the first one doesn't
      // count.
      const isChosen =
        stored.CalendarType === CalendarType && (!isAppleCalendar || stored.Email === Email);
      return isRegistered(stored) && isNew && isChosen;
    };
    const registering = this.sendOnce(send, isSaved);
    // The window has to open directly after the click, so it can't wait for the response.
    if (!isAppleCalendar && !isSafari())
      this.signIn(registering.then(() => this.info.RedirectUrl ?? ''));
    try {
      await registering;
    } catch (error) {
      const code = error instanceof TimeRefusal ? error.statusCode : httpStatusOf(error);
      if (code === serviceStatusCodes.INVALID_EMAIL) throw objection('app.time.sync.emailUnknown');
      throw error;
    }
    if (isAppleCalendar) void this.enterCode();
  }

  private async update({ data }: CalendarChoice): Promise<Key> {
    const send = () =>
      this.account.call('EMPLOYEE.CALENDARINTEGRATION.UPDATE_CALENDAR_INTEGRATION_DATA_TYPES', {
        CalendarIntegrationDataTypes: data.map(({ FeatureType }) => FeatureType),
        CalendarIntegrationDataTypeDetails: this.withReminders(data),
      });
    const sorted = (entries: readonly SyncedData[]) => sortBy(entries, ['FeatureType']);
    const isSaved = ({ CalendarDataTypeList = [] }: EmployeeCalendarInfo) =>
      isEqual(sorted(CalendarDataTypeList), sorted(data));
    await this.sendOnce(send, isSaved);
    return 'app.time.sync.saved';
  }
  private withReminders(data: readonly SyncedData[]): SyncedData[] {
    return this.edit.context!.hasReminders ? [...data] : [];
  }
}
