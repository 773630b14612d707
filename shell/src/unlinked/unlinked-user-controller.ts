import {
  type AccessRefusal,
  accessAnalytics,
  accessRefusalOf,
  isCompanyId,
  UserAccessService,
  withoutBlanks,
} from '@vandrel/company/user-access';
import { ErrorHandler } from '@vandrel/framework/error-displays';
import {
  isRefusal,
  namedError,
  type PortalError,
  RemoteOperationError,
} from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { translator } from '@vandrel/framework/locale';
import { Logger } from '@vandrel/framework/logger';
import { VandrelMessage } from '@vandrel/framework/messages';
import { observed } from '@vandrel/framework/observed';
import { toast } from '@vandrel/framework/toasts';
import { userInfo } from '@vandrel/framework/user';
import type { UnlinkedKey } from './texts/en';

const textOf = translator<UnlinkedKey>();

const logger = Logger.get('vandrel.app.landing.shared.unlinkedUser');

export const requestForm = 'vandrel.app.landing.requestAccess';
export const accessRequestMessageArea = 'requestAccessError';

/** The error messages for rejected requests. All but the last one concern the company ID. */
const refusals = {
  unknownCompany: 'qel.core.unlinkedState.requestAccess.invalidCompanyTitle',
  linked: 'qel.core.unlinkedState.requestAccess.alreadyLinkedMessage',
  requested: 'qel.core.unlinkedState.requestAccess.alreadyRequestedMessage',
  onboarding: 'qel.core.unlinkedState.requestAccess.onboardingErrorMessage',
} as const satisfies Partial<Record<AccessRefusal, UnlinkedKey>>;

const defaultMessage = 'qel.core.unlinkedState.requestAccess.message' satisfies UnlinkedKey;
const failureMessage = 'Error Submitting Link Request.';
const linkRequestAnalytics = accessAnalytics({
  where: 'No Company Access: Company Linking',
  workflow: 'Unlinked User',
});

export class UnlinkedUserController {
  private readonly service = inject(UserAccessService);
  private readonly forms = inject(FormManager);
  private readonly errors = inject(ErrorHandler);
  companyId = '';
  message = '';
  /** True after the user has left the field. Errors are then shown instead of the hint. */
  isTouched = false;
  isSubmitting = false;
  private refusal: keyof typeof refusals | undefined = undefined;
  private isInitiateTracked = false;

  constructor() {
    observed(this);
  }

  /** Sets the message after the field is rendered, so that the cursor is at its end. */
  connect() {
    this.message = textOf(defaultMessage);
  }

  get isComplete() {
    return isCompanyId(this.companyId);
  }
  /** True if the company exists but is still being set up. */
  get isOnboarding() {
    return this.refusal === 'onboarding';
  }
  get fieldError(): string | undefined {
    return this.refusal && !this.isOnboarding ? textOf(refusals[this.refusal]) : undefined;
  }

  companyIdOnFocus() {
    this.isTouched = true;
  }

  /** Removes the error of the previous ID. */
  onCompanyIdInputChange(companyId: string) {
    this.companyId = companyId;
    this.refusal = undefined;
    if (companyId.length === 1 && !this.isInitiateTracked) {
      this.isInitiateTracked = true;
      linkRequestAnalytics.initiate();
    }
    if (!this.isComplete && this.forms.isDirty(requestForm)) linkRequestAnalytics.incomplete();
  }

  setMessage(message: string) {
    this.message = message;
  }

  async submitClientAccessRequest() {
    if (this.isSubmitting) return;
    this.isSubmitting = true;
    this.refusal = undefined;
    this.errors.hideErrorComponent(accessRequestMessageArea);
    const { guid, ldapType } = userInfo();
    try {
      const response = await this.service.requestAccess({
        companyId: withoutBlanks(this.companyId),
        guid,
        message: this.message,
        ldapType,
      });
      if (response.responseCode) this.refuse(response.responseCode);
      else this.succeed(response.changeRequestId ?? '');
    } catch (cause) {
      this.fireSubmitEvent('Fail', failureMessage);
      const error = namedError('LinkRequestError', 'Error submitting link request.', { cause });
      // If the response was lost, the request may have arrived.
      if (isRefusal(cause)) this.showError(error);
      else this.showError(error, 'qel.core.unlinkedState.requestAccess.inDoubt');
    } finally {
      this.isSubmitting = false;
    }
  }

  private succeed(changeRequestId: string) {
    const successText = textOf('qel.core.unlinkedState.requestAccess.submit.success');
    this.fireSubmitEvent('Success', successText, changeRequestId);
    this.companyId = '';
    this.message = textOf(defaultMessage);
    this.isTouched = false;
    this.forms.setPristine(requestForm);
    void toast(successText);
  }

  private refuse(code: string) {
    const refusal = accessRefusalOf(code);
    if (refusal && refusal !== 'mergedUser') {
      this.refusal = refusal;
      this.fireSubmitEvent('Fail', textOf(refusals[refusal]));
      return;
    }
    logger.warn(`General or unhandled responseCode value: ${code}`);
    this.fireSubmitEvent('Fail', failureMessage);
    this.showError(new RemoteOperationError(failureMessage));
  }

  private showError(
    error: PortalError,
    title: UnlinkedKey = 'qel.core.unlinkedState.companyVerification.error',
  ) {
    const keys: UnlinkedKey[] = [
      title,
      'qel.core.unlinkedState.companyVerification.error.subtitle',
    ];
    const messages = keys.map((key) => new VandrelMessage(undefined, key, 'ERROR'));
    this.errors.createErrorHandler(accessRequestMessageArea)(
      Object.assign(error, { messageGroup: { messages } }),
    );
  }

  private fireSubmitEvent(status: 'Success' | 'Fail', reason: string, changeRequestId = '') {
    const { companyId, message } = this;
    linkRequestAnalytics.submit({
      companyId,
      status,
      reason,
      changeRequestId,
      hasOwnMessage: message !== textOf(defaultMessage),
    });
  }
}
