import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import type { ServerMessage } from '@vandrel/framework/messages';
import { uniqBy } from 'es-toolkit';
import { runInAction } from 'mobx';
import type { PayrollCheck } from '../model/payroll-check';
import { PayrollState } from '../state/payroll-state';

/** The service's messages about all checks. Each check stores its own. */
export class PayrollMessageService {
  static readonly registeredName = 'payrollMessageService';
  private readonly state = inject(PayrollState);
  private readonly locale = inject(LocaleService);

  private get checks(): PayrollCheck[] {
    return this.state.payeeList.flatMap((payee) => payee.checks ?? []);
  }

  clearAllMessages(): void {
    this.clear(this.checks);
  }
  /** `checkId` is the result of the check's `getRelatedId()`. */
  clearMessages(checkId: string | undefined): void {
    this.clear(this.checks.filter((check) => check.getRelatedId() === checkId));
  }

  /**
   * Returns the messages for a place that shows many checks. Each starts with the payee's name, and
   * duplicates are removed.
   */
  getDecoratedMessageGroup(checks: readonly PayrollCheck[]): { messages: ServerMessage[] } {
    const decorated = checks.flatMap((check) =>
      check.messages.map((message) => ({
        ...message,
        messageText: `${check.payee.nameWithId}: ${this.locale.text(message.messageText)}`,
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
