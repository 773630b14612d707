import { ErrorHandler } from '@vandrel/framework/error-displays';
import { ValidationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import type { DistributionRecord } from '@vandrel/payroll/records';
import { answerMessagesOf, payrollService } from '@vandrel/payroll/service';

import { runInAction } from 'mobx';
import type { PayrollCheck } from '../model/payroll-check';
import { PayrollState } from '../state/payroll-state';
import type { Key } from '../texts/en';
import type { SaveOutcome } from './check-processing-queue';

/**
 * The message area in the check details for a distribution that couldn't be saved. It has a retry
 * button.
 */
export const distributionMessageArea = 'check-save-assignment-save-error';
export const distributionNotSavedText = 'ASSIGNMENT SAVE ERROR' satisfies Key;

/**
 * Loads and saves how the pay of single checks is distributed. This is saved after the check
 * itself. Until then, the check counts as unsaved.
 */
export class Distributions {
  static readonly registeredName = 'payrollDistributions';
  private readonly state = inject(PayrollState);

  async load(check: PayrollCheck): Promise<DistributionRecord> {
    if (check.distribution) return { shares: [...check.distribution], isOverridden: true };
    const distribution = await this.loadSaved(check);
    check.knownDistribution.latest = distribution.shares;
    return distribution;
  }
  loadSaved({ id, payee }: PayrollCheck): Promise<DistributionRecord> {
    return payrollService.distribution({
      clientId: this.state.key.clientId,
      pk: payee.id,
      correlationId: id.correlationId!,
    });
  }

  /**
   * Saves the distributions of the checks that were just saved. Where that fails, the check counts
   * as refused.
   */
  async saveAfterChecks(outcome: SaveOutcome): Promise<SaveOutcome> {
    const { savedChecks, refusedChecks } = outcome;
    const failedChecks = await this.save(savedChecks);
    if (failedChecks.length === 0) return outcome;
    return {
      ...outcome,
      savedChecks: savedChecks.filter((check) => !failedChecks.includes(check)),
      refusedChecks: [...refusedChecks, ...failedChecks],
    };
  }

  /** Saves the distributions, and resolves with the checks for which that failed. */
  private async save(checks: readonly PayrollCheck[]): Promise<PayrollCheck[]> {
    const changedChecks = checks.filter(({ distribution }) => distribution);
    if (changedChecks.length === 0) return [];
    const areSaved = await Promise.all(changedChecks.map((check) => this.send(check)));
    const failedChecks = changedChecks.filter((_, index) => !areSaved[index]);
    runInAction(() => {
      const others = this.state.checksForRetry.filter(
        (check) => check.distribution && !changedChecks.includes(check),
      );
      this.state.checksForRetry = [...others, ...failedChecks];
    });
    if (failedChecks.length > 0) this.showError(failedChecks);
    else if (this.state.checksForRetry.length === 0)
      inject(ErrorHandler).hideErrorComponent(distributionMessageArea);
    return failedChecks;
  }

  /** Resolves with true if the service has saved the distribution. */
  private async send(check: PayrollCheck): Promise<boolean> {
    const { id, payee, distribution: shares } = check;
    const body = { pk: payee.id, correlationId: id.correlationId!, shares: shares! };
    try {
      await check.knownDistribution.send(shares, async () => {
        const answer = await payrollService.saveDistribution(
          { clientId: this.state.key.clientId },
          body,
        );
        if (answerMessagesOf(answer).length > 0)
          throw new ValidationError('The service has not taken the distribution in.', {
            severity: 'NONE',
          });
      });
    } catch (error) {
      inject(ErrorHandler).trackError(error);
      return false;
    }
    runInAction(() => {
      check.messages = check.messages.filter(
        ({ messageId }) => messageId !== distributionNotSavedText,
      );
      // The user may have changed the distribution again since it was sent.
      if (check.distribution === shares) check.setDistribution(undefined);
    });
    return true;
  }

  private showError(failedChecks: readonly PayrollCheck[]) {
    inject(ErrorHandler).createErrorHandler(distributionMessageArea)(distributionNotSavedText);
    for (const check of failedChecks) check.setError(distributionNotSavedText);
  }
}
