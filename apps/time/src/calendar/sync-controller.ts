import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { logAndSwallow } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { openOutside } from '@vandrel/framework/open-outside';
import type { Place } from '@vandrel/framework/place';
import { ToastFactory } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { type TimeAccount, TimeRefusal } from '@vandrel/time/account';
import { calendarStatuses, calendarTypes, reminderTypes, statusCodes, syncedData } from '@vandrel/time/codes';
import type { EmployeeCalendarInfo, SyncedData } from '@vandrel/time/operations';
import { makeAutoObservable, reaction } from 'mobx';
import { type CodeAnswer, CodeDialog } from './code-dialog';
import type { Key } from './texts/en';

export interface CalendarSettingsContext {
  account: TimeAccount;
  hasReminders: boolean;
}

const { NONE, REMOVED, WAITING, FAILED } = calendarStatuses;
const signInWindow = { name: 'Login', width: 500, height: 600 };
/** It lets no window open but at a press: there the button is the only way. */
const isSafari = () => /^((?!chrome|android|crios|fxios).)*safari/i.test(navigator.userAgent);

const none: EmployeeCalendarInfo = { EmployeeCalendarInfoID: 0, StatusType: NONE, CalendarType: 0, Email: '', CalendarDataTypeList: [] };

/** Into which calendar of their own somebody has their time copied, and what of it. */
export class SyncController {
  readonly form = 'calendarIntegrationForm';
  readonly drawer = new DrawerBase<CalendarSettingsContext>({ forms: this.form });
  readonly registration = new Load(() => this.account.call('EMPLOYEE.CALENDARINTEGRATION.GET_CALENDAR_INTEGRATION', {}));
  /** As it stands, also after a change that was made here. */
  info: EmployeeCalendarInfo = none;
  /** One of `calendarTypes`, as its select has it. */
  selectedCalendar = '';
  appleVerificationEmail = '';
  /** Only what is typed here: the stored one never comes, and nothing that stands in its place is sent. */
  appleVerificationPassword = '';
  selectedDataSyncOptions: readonly SyncedData[] = [];
  isSending = false;
  failure: Key | undefined = undefined;
  invalidEmailAddressProvided = false;

  constructor() {
    makeAutoObservable(this, { form: false, drawer: false, registration: false }, { autoBind: true, deep: false });
  }

  connect({ id }: Place) {
    void this.drawer.register(this, { id, init: () => void this.registration.run() });
    const look = () => void (this.info.StatusType === WAITING && !this.isApple && !this.isSending && this.registration.again());
    // Whoever comes back from the other window may have signed in there.
    window.addEventListener('focus', look);
    return [reaction(() => this.registration.value, this.setupUI), this.registration.end, () => window.removeEventListener('focus', look)];
  }

  get syncRegistered(): boolean {
    return this.info.StatusType !== NONE && this.info.StatusType !== REMOVED;
  }
  /** It has to be registered, for the first time or once more. */
  get mustRegister(): boolean {
    return !this.syncRegistered || this.info.StatusType === FAILED;
  }
  get isApple(): boolean {
    return this.selectedCalendar === `${calendarTypes.APPLE}`;
  }

  choose(calendar: string) {
    this.selectedCalendar = calendar;
    this.forgetFailure();
    // Most want to see when they work, and when they don't.
    if (this.selectedDataSyncOptions.length === 0) for (const type of [syncedData.SHIFTS, syncedData.TIME_OFF]) this.toggle(type, true);
  }
  write(fields: Partial<Pick<SyncController, 'appleVerificationEmail' | 'appleVerificationPassword'>>) {
    Object.assign(this, fields);
    this.invalidEmailAddressProvided = false;
  }
  toggle(FeatureType: number, isIn: boolean) {
    const others = this.selectedDataSyncOptions.filter((one) => one.FeatureType !== FeatureType);
    this.selectedDataSyncOptions = isIn ? [...others, { FeatureType, ReminderType: reminderTypes.NONE }] : others;
  }
  remind(FeatureType: number, ReminderType: number) {
    this.selectedDataSyncOptions = this.selectedDataSyncOptions.map((one) =>
      one.FeatureType === FeatureType ? { FeatureType, ReminderType } : one,
    );
  }

  async save(): Promise<void> {
    if (this.isSending) return;
    await (this.mustRegister ? this.saveSyncSettings() : this.updateDataSyncOptions());
  }

  saveSyncSettings(): Promise<void> {
    const { selectedCalendar, appleVerificationEmail, appleVerificationPassword, isApple } = this;
    const registering = this.account.call('EMPLOYEE.CALENDARINTEGRATION.REGISTER_CALENDAR', {
      CalendarIntegrationRegistrationParameters: {
        CalendarType: Number(selectedCalendar),
        EmailAddress: isApple ? appleVerificationEmail.trim() : '',
        AppSpecificPassword: isApple ? appleVerificationPassword : '',
        SubscriptionTypes: this.types,
        SubscriptionTypeDetails: this.details,
      },
    });
    if (!isApple && !isSafari()) this.signIn(registering.then(({ RedirectUrl }) => RedirectUrl));
    return this.send(async () => {
      const { EmployeeCalendarInfoID, RedirectUrl } = await registering;
      this.stand({ ...this.info, EmployeeCalendarInfoID, RedirectUrl, StatusType: WAITING, CalendarType: Number(selectedCalendar) });
      this.drawer.setPristine();
      if (isApple) void this.showAppleVerificationCodePrompt();
    });
  }

  updateDataSyncOptions(): Promise<void> {
    return this.send(async () => {
      await this.account.call('EMPLOYEE.CALENDARINTEGRATION.UPDATE_CALENDAR_INTEGRATION_DATA_TYPES', {
        CalendarIntegrationDataTypes: this.types,
        CalendarIntegrationDataTypeDetails: this.details,
      });
      await this.finish('app.time.sync.saved');
    });
  }

  unregisterSyncSettings(): Promise<void> {
    return this.send(async () => {
      await this.account.call('EMPLOYEE.CALENDARINTEGRATION.UNREGISTER_CALENDAR', {
        EmployeeCalendarInfoId: this.info.EmployeeCalendarInfoID,
      });
      this.reset();
      this.say('app.time.sync.unregistered');
    });
  }

  /** To the provider's own page. What is wrong with the window is no failure: its button stays. */
  signIn(address: string | Promise<string> = this.info.RedirectUrl ?? '') {
    openOutside(address, signInWindow).catch(logAndSwallow('The window to sign in to a calendar did not open.'));
  }

  async showAppleVerificationCodePrompt(): Promise<void> {
    const { account, info, appleVerificationEmail } = this;
    const { closePromise } = inject(IVandrelDialogService).open<CodeAnswer>({
      view: CodeDialog,
      data: { account, emailAddress: appleVerificationEmail, employeeCalendarInfoId: info.EmployeeCalendarInfoID },
      closeByEscape: true,
      lockScroll: false,
    });
    const { value: answer } = await closePromise;
    if (answer === true) {
      this.reset();
      this.say('app.time.sync.unregistered');
    } else if (answer?.Status === calendarStatuses.WORKING) await this.finish('app.time.sync.registered');
    else if (answer) this.stand({ ...info, StatusType: answer.Status });
  }

  private get account(): TimeAccount {
    return this.drawer.context!.account;
  }
  private get types(): number[] {
    return this.selectedDataSyncOptions.map(({ FeatureType }) => FeatureType);
  }
  private get details(): SyncedData[] {
    return this.drawer.context!.hasReminders ? [...this.selectedDataSyncOptions] : [];
  }

  /** What was left undone the last time goes on at once. */
  private setupUI() {
    const info = this.registration.value;
    if (!info) return;
    const isNew = this.info.EmployeeCalendarInfoID !== info.EmployeeCalendarInfoID;
    this.stand(info);
    if (!this.syncRegistered || !isNew) return;
    this.selectedCalendar = `${info.CalendarType}`;
    this.appleVerificationEmail = info.Email;
    this.selectedDataSyncOptions = info.CalendarDataTypeList;
    if (info.StatusType !== WAITING) return;
    if (this.isApple) void this.showAppleVerificationCodePrompt();
    else if (!isSafari()) this.signIn();
  }

  private async send(work: () => Promise<void>) {
    if (this.isSending) return;
    this.forgetFailure();
    this.setSending(true);
    try {
      await work();
    } catch (error) {
      Tracker.errors.log(error);
      this.fail(error instanceof TimeRefusal && error.statusCode === statusCodes.INVALID_EMAIL);
    } finally {
      this.setSending(false);
    }
  }

  private async finish(toast: Key) {
    this.drawer.setPristine();
    this.say(toast);
    await this.drawer.close('saved');
  }
  private reset() {
    this.info = none;
    this.selectedCalendar = '';
    this.appleVerificationEmail = '';
    this.appleVerificationPassword = '';
    this.selectedDataSyncOptions = [];
    this.drawer.setPristine();
  }
  private stand(info: EmployeeCalendarInfo) {
    this.info = info;
    this.appleVerificationPassword = '';
  }
  private forgetFailure() {
    this.failure = undefined;
    this.invalidEmailAddressProvided = false;
  }
  private fail(isAddress: boolean) {
    this.failure = isAddress ? 'app.time.sync.emailUnknown' : 'app.time.sync.error';
    this.invalidEmailAddressProvided = isAddress;
  }
  private setSending(isSending: boolean) {
    this.isSending = isSending;
  }
  private say(toast: Key) {
    void inject(ToastFactory).showSimpleToast(toast, 'top center', 3000);
  }
}
