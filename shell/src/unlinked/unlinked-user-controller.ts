import { ErrorHandler } from '@vandrel/framework/error-displays';
import { namedError, type PortalError, RemoteOperationError } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { Logger } from '@vandrel/framework/logger';
import { VandrelMessage } from '@vandrel/framework/messages';
import { observed } from '@vandrel/framework/observed';
import { ToastFactory } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { UserInfoHelper } from '@vandrel/framework/user';
import { runInAction } from 'mobx';
import type { UnlinkedKey } from './texts/en';
import { UserAccessService } from './user-access';

const logger = Logger.get('vandrel.app.landing.shared.unlinkedUser');

export const requestForm = 'vandrel.app.landing.requestAccess';
export const requestErrorDisplay = 'requestAccessError';

const text = (key: UnlinkedKey) => inject(LocaleService).text(key);

/** Why the service refuses, by its codes: the text that says so. All but the last are about the company ID itself. */
const refusals = {
  USR_REM_102: 'qel.core.unlinkedState.requestAccess.invalidCompanyTitle',
  USR_REM_104: 'qel.core.unlinkedState.requestAccess.alreadyLinkedMessage',
  USR_REM_106: 'qel.core.unlinkedState.requestAccess.alreadyRequestedMessage',
  USR_REM_107: 'qel.core.unlinkedState.requestAccess.onboardingErrorMessage',
} as const satisfies Record<string, UnlinkedKey>;

/** People write it in groups, as it is printed. */
const withoutBlanks = (companyId: string) => companyId.replace(/\s/g, '');

const defaultMessage = 'qel.core.unlinkedState.requestAccess.message' satisfies UnlinkedKey;
const failure = 'Error Submitting Link Request.';
const common = {
  category: 'Company Linking',
  dimension32: 'No Company Access: Company Linking',
  dimension200: 'Unlinked User',
};

/** Where a user who belongs to no company yet asks for access to one. */
export class UnlinkedUserController {
  companyId = '';
  message = '';
  /** Somebody has been in the field: its hint gives way to what is wrong. */
  isTouched = false;
  isSubmitting = false;
  private refusal: (typeof refusals)[keyof typeof refusals] | undefined = undefined;
  private isInitiateTracked = false;

  constructor(
    private readonly service = inject(UserAccessService),
    private readonly forms = inject(FormManager),
    private readonly errors = inject(ErrorHandler),
    private readonly toasts = inject(ToastFactory),
  ) {
    observed(this);
  }

  /** The message comes once its field is there: then the caret stands behind it, where people go on writing. */
  connect() {
    this.message = text(defaultMessage);
  }

  get isComplete() {
    return /^\d{8}$/.test(withoutBlanks(this.companyId));
  }
  /** The company is known, but still being set up. */
  get isOnboarding() {
    return this.refusal === refusals.USR_REM_107;
  }
  /** What the service has found wrong with this company ID. */
  get fieldError(): string | undefined {
    return this.refusal && !this.isOnboarding ? text(this.refusal) : undefined;
  }

  companyIdOnFocus() {
    this.isTouched = true;
  }

  /** What was said of the former ID does not hold for this one. */
  onCompanyIdInputChange(companyId: string) {
    this.companyId = companyId;
    this.refusal = undefined;
    if (companyId.length === 1 && !this.isInitiateTracked) {
      this.isInitiateTracked = true;
      Tracker.events.fire('Link Company: Initiate', {
        ...common,
        dimension5: 'FRM:2116:20200522',
        dimension31: 'Company Linking, User Access',
      });
    }
    if (!this.isComplete && this.forms.isDirty(requestForm)) this.fireValidationEvent();
  }

  setMessage(message: string) {
    this.message = message;
  }

  async submitClientAccessRequest() {
    if (this.isSubmitting) return;
    this.isSubmitting = true;
    this.refusal = undefined;
    this.errors.hideErrorComponent(requestErrorDisplay);
    const { guid, ldapType } = UserInfoHelper.helper.getUserInfo();
    try {
      const reply = await this.service.requestAccess(withoutBlanks(this.companyId), guid, this.message, ldapType);
      if (reply.responseCode) this.refuse(reply.responseCode);
      else this.succeed(reply.changeRequestId ?? '');
    } catch (cause) {
      this.fireSubmitEvent('Fail', failure);
      this.showError(namedError('LinkRequestError', 'Error submitting link request.', { cause }));
    } finally {
      runInAction(() => {
        this.isSubmitting = false;
      });
    }
  }

  private succeed(changeRequestId: string) {
    const success = text('qel.core.unlinkedState.requestAccess.submit.success');
    this.fireSubmitEvent('Success', success, changeRequestId);
    this.companyId = '';
    this.message = text(defaultMessage);
    this.isTouched = false;
    this.forms.setPristine(requestForm);
    void this.toasts.showSimpleToast(success);
  }

  private refuse(code: string) {
    if (Object.hasOwn(refusals, code)) {
      this.refusal = refusals[code as keyof typeof refusals];
      this.fireSubmitEvent('Fail', text(this.refusal));
      return;
    }
    logger.warn(`General or unhandled responseCode value: ${code}`);
    this.fireSubmitEvent('Fail', failure);
    this.showError(new RemoteOperationError(failure));
  }

  private showError(error: PortalError) {
    const keys: UnlinkedKey[] = [
      'qel.core.unlinkedState.companyVerification.error',
      'qel.core.unlinkedState.companyVerification.error.subtitle',
    ];
    const messages = keys.map((key) => new VandrelMessage(undefined, key, 'ERROR'));
    this.errors.createErrorHandler(requestErrorDisplay)(Object.assign(error, { messageGroup: { messages } }));
  }

  private fireValidationEvent() {
    Tracker.events.fire('Link Company: Validation Error Displayed', {
      ...common,
      label: 'Company ID',
      dimension5: 'FRM:2119:20200522',
      dimension70: 'You must enter a valid ID.',
    });
  }

  private fireSubmitEvent(status: 'Success' | 'Fail', reason: string, changeRequestId = '') {
    Tracker.events.fire('Link Company: Submit', {
      ...common,
      label: 'Request Submitted',
      dimension5: 'FRM:2118:20200522',
      dimension33: status,
      dimension34: 'Button',
      dimension70: reason,
      dimension75: 'Company Linking Request',
      // The blank in front is part of the value.
      dimension127: ` Requesting Access to: ${this.companyId}`,
      dimension152: changeRequestId,
      dimension170: 'Submit',
      dimension172: this.message === text(defaultMessage) ? 'No' : 'Yes',
    });
  }
}
