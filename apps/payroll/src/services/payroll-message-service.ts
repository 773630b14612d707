import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import type { ServerMessage } from '@vandrel/framework/messages';
import { countBy, uniqBy } from 'es-toolkit';
import { runInAction } from 'mobx';
import type { ChecksItem } from '../model/checks-item';
import type { PayrollCheck } from '../model/payroll-check';
import { PayrollState } from '../state/payroll-state';

/** The service's messages about checks. Each check keeps its own; here they come together. */
export class PayrollMessageService {
  static readonly registeredName = 'payrollMessageService';
  constructor(
    private readonly state = inject(PayrollState),
    private readonly locale = inject(LocaleService),
  ) {}

  private get checks(): PayrollCheck[] {
    return this.state.payeeList.flatMap((item) => item.checks ?? []);
  }

  clearAllMessages(): void {
    this.clear(this.checks);
  }
  /** By `getRelatedId()` of the check. */
  clearMessages(checkId: string | undefined): void {
    this.clear(this.checks.filter((check) => check.getRelatedId() === checkId));
  }

  /** For a place that shows many checks: each message says whom it is about, and stands there once. Namesakes are told apart by their ids. */
  getDecoratedMessageGroup(checks: readonly PayrollCheck[]): { messages: ServerMessage[] } {
    if (checks.length === 0) return { messages: [] };
    const fullName = (item: ChecksItem) => item.getFullNameV2(true);
    const shared = countBy(this.state.payeeList, fullName);
    const nameOf = (item: ChecksItem) => {
      const id = shared[fullName(item)]! > 1 && item.getEmploymentId();
      return id ? `${fullName(item)} (${id})` : fullName(item);
    };
    const decorated = checks.flatMap((check) =>
      check.messages.map((message) => ({
        ...message,
        messageText: `${nameOf(check.item)}: ${this.locale.text(message.messageText)}`,
      })),
    );
    return { messages: uniqBy(decorated, (message) => message.messageText) };
  }

  private clear(checks: readonly PayrollCheck[]) {
    runInAction(() => {
      for (const check of checks) check.messages = [];
    });
  }
}
