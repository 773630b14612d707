import {
  type AccessRefusal,
  type AccessReply,
  accessAnalytics,
  accessRefusalOf,
  isCompanyId,
  UserAccessService,
  withoutBlanks,
} from '@vandrel/company/user-access';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import {
  isRefusal,
  objection,
  RemoteOperationError,
  UserCancellationError,
} from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { Logger } from '@vandrel/framework/logger';
import { type MessageStatus, VandrelMessage } from '@vandrel/framework/messages';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { isStaff } from '@vandrel/framework/runtime-config';
import { userInfo } from '@vandrel/framework/user';
import { reaction, runInAction } from 'mobx';
import type { ApprovalKey } from '../texts/en';

const logger = Logger.get('vandrel.app.company.companyLinkRequestDrawer');
const reports = accessAnalytics({ where: 'Company Linking' });
/** The reason that analytics gets if there is no better one. */
const generalReason = 'Error Submitting Link Request';

interface AccessForm {
  companyId: string;
  message: string;
  /** `role`, `contact` and `file` are only filled in by staff. */
  role: string;
  contact: string;
  file: string;
}
const empty: AccessForm = { companyId: '', message: '', role: '', contact: '', file: '' };

type Key<Name extends string = string> = Extract<
  ApprovalKey,
  `qel.landing.companyLinkRequestDrawer.${Name}`
>;

/** Errors that are shown at the company ID field. */
const faults = {
  unknownCompany: 'qel.landing.companyLinkRequestDrawer.invalidCompanyTitle',
  requested: 'qel.landing.companyLinkRequestDrawer.alreadyRequestedMessage',
  notChecked: 'qel.landing.companyLinkRequestDrawer.notChecked',
} as const satisfies Record<string, Key>;

export interface AccessAlert {
  status: MessageStatus;
  header: Key;
  text: Key;
}
/** Other reasons why a request is refused. They are shown as an alert. */
const alerts = {
  linked: {
    status: 'INFORMATION',
    header: 'qel.landing.companyLinkRequestDrawer.alreadyLinkedTitle',
    text: 'qel.landing.companyLinkRequestDrawer.alreadyLinkedMessage',
  },
  onboarding: {
    status: 'ERROR',
    header: 'qel.landing.companyLinkRequestDrawer.onboardingErrorTitle',
    text: 'qel.landing.companyLinkRequestDrawer.onboardingErrorMessage',
  },
  mergedUser: {
    status: 'ERROR',
    header: 'qel.landing.companyLinkRequestDrawer.userValidationTitle',
    text: 'qel.landing.companyLinkRequestDrawer.userValidationMessage',
  },
} as const satisfies Partial<Record<AccessRefusal, AccessAlert>>;

type ReportResult = (result: {
  status: 'Success' | 'Fail';
  reason: string | undefined;
  changeRequestId?: string;
}) => void;

const isFault = (why: string): why is keyof typeof faults => Object.hasOwn(faults, why);

/** Requests access to another company, for a user who already has one. */
export class AccessController {
  private readonly service = inject(UserAccessService);
  readonly edit = new EditDrawer<AccessForm>({
    open: () => empty,
    save: (form) => this.send(form),
    toast: 'qel.landing.companyLinkRequestDrawer.sent',
  });
  /** Why the request was refused. It only applies to this company ID. */
  private lastRefusal:
    | { companyId: string; why: keyof typeof faults | keyof typeof alerts }
    | undefined = undefined;
  /** Whether staff can approve the request. Only staff ask for it. */
  private check: { companyId: string; canStaffApprove?: boolean } | undefined = undefined;

  constructor() {
    observed(this);
  }
  connect(place: Place) {
    const updateValidity = async (faultText: string | undefined) => {
      const { controls } = await inject(FormManager).getFormController(this.edit.formId);
      controls['companyId']?.setValidity('refused', faultText === undefined);
    };
    return [this.edit.connect(place), reaction(() => this.faultText, updateValidity)];
  }

  get alert(): AccessAlert | undefined {
    return this.refusal && !isFault(this.refusal) ? alerts[this.refusal] : undefined;
  }
  /** The error at the company ID field. Staff see it before they send the request. */
  get faultText(): Key | undefined {
    return this.refusal && isFault(this.refusal) ? faults[this.refusal] : undefined;
  }
  /** True if the user has to reload the page first. */
  get isMerged(): boolean {
    return this.refusal === 'mergedUser';
  }
  /** Undefined if the form doesn't ask who requested the access. */
  get canStaffApprove(): boolean | undefined {
    return this.check?.companyId === this.companyId ? this.check.canStaffApprove : undefined;
  }
  private get refusal() {
    return this.lastRefusal?.companyId === this.companyId ? this.lastRefusal.why : undefined;
  }
  private get companyId(): string {
    return withoutBlanks(this.edit.value?.companyId ?? '');
  }

  /**
   * Called when the user leaves the company ID field. Staff then see who can approve the request.
   */
  async leaveCompanyId(): Promise<void> {
    const { companyId } = this;
    const isChecked = this.check?.companyId === companyId;
    if (!isStaff() || !isCompanyId(companyId) || isChecked) return;
    this.check = { companyId };
    this.lastRefusal = undefined;
    try {
      const canStaffApprove = await this.service.canInternalAdminApprove(companyId);
      if (this.check?.companyId === companyId) this.check = { companyId, canStaffApprove };
    } catch (error) {
      runInAction(() => {
        if (this.check?.companyId !== companyId) return;
        this.check = undefined;
        this.lastRefusal = { companyId, why: isRefusal(error) ? 'unknownCompany' : 'notChecked' };
      });
    }
  }

  private async send({ message, role, contact, file }: AccessForm): Promise<void> {
    const { companyId } = this;
    this.lastRefusal = undefined;
    if (isStaff() && this.canStaffApprove === undefined) {
      // The user may send the form from within the company ID field. Staff then haven't seen the
      // additional questions yet.
      await this.leaveCompanyId();
      throw new UserCancellationError('There is more to enter.');
    }
    const { guid, ldapType } = userInfo();
    const onBehalf = {
      requestedRoleId: role,
      requestingClientContactName: contact.trim(),
      requestingVerificationFileLocation: file.trim(),
    };
    const report: ReportResult = (result) =>
      reports.submit({ ...result, companyId, hasOwnMessage: message.trim() !== '' });
    let reply: AccessReply;
    try {
      reply = await this.service.requestAccess({
        companyId,
        guid,
        message: message.trim(),
        ldapType,
        ...(isStaff() && onBehalf),
      });
    } catch (error) {
      report({ status: 'Fail', reason: generalReason });
      throw error;
    }
    if (reply.responseCode) throw this.refusalError(reply.responseCode, companyId, report);
    report({ status: 'Success', reason: undefined, changeRequestId: reply.changeRequestId });
  }

  /** Reports why the service has refused the request, and returns the error that shows it. */
  private refusalError(code: string, companyId: string, report: ReportResult): Error {
    const { text } = inject(LocaleService);
    const refusal = accessRefusalOf(code);
    if (!refusal) {
      logger.warn(`General or unhandled responseCode value: ${code}`);
      report({ status: 'Fail', reason: generalReason });
      const messageText: ApprovalKey = 'qel.landing.companyLinkRequestDrawer.failedText';
      const header: ApprovalKey = 'qel.landing.companyLinkRequestDrawer.failedTitle';
      const message = new VandrelMessage(undefined, messageText, 'ERROR', [], header);
      return new RemoteOperationError(`${generalReason}.`, {
        messageGroup: { messages: [message] },
      });
    }
    if (isFault(refusal)) {
      report({ status: 'Fail', reason: text(faults[refusal]) });
      return objection({
        messageId: code,
        messageText: faults[refusal],
        entityIdList: [{ entityKey: 'companyId' }],
      });
    }
    const reason = refusal === 'mergedUser' ? undefined : text(alerts[refusal].text);
    report({ status: 'Fail', reason });
    this.lastRefusal = { companyId, why: refusal };
    return new UserCancellationError('The service has refused the request.');
  }
}
