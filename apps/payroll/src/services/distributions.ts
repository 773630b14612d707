import { ErrorHandler } from '@vandrel/framework/error-displays';
import { ValidationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import type { DistributionRecord } from '@vandrel/payroll/records';
import { answerMessagesOf, payrollService } from '@vandrel/payroll/service';
import { partition } from 'es-toolkit';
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
export const notSpreadText = 'ASSIGNMENT SAVE ERROR' satisfies Key;

/**
 * Loads and saves how the pay of single checks is distributed. This is saved after the check
 * itself. Until then, the check counts as unsaved.
 */
export class Distributions {
  static readonly registeredName = 'payrollDistributions';
  private readonly state = inject(PayrollState);

  async load(check: PayrollCheck): Promise<DistributionRecord> {
    if (check.distribution) return { shares: [...check.distribution], isOverridden: true };
    const found = await this.read(check);
    check.knownDistribution.latest = found.shares;
    return found;
  }
  read({ id, payee }: PayrollCheck): Promise<DistributionRecord> {
    return payrollService.distribution({
      clientId: this.state.key.clientId,
      pk: payee.id,
      correlationId: id.correlationId!,
    });
  }

  async saveWith(outcome: SaveOutcome): Promise<SaveOutcome> {
    const { saved, refused } = outcome;
    const failed = await this.save(saved);
    return failed.length === 0
      ? outcome
      : {
          ...outcome,
          saved: saved.filter((check) => !failed.includes(check)),
          refused: [...refused, ...failed],
        };
  }

  /** Saves the distributions, and resolves with the checks for which that failed. */
  private async save(checks: readonly PayrollCheck[]): Promise<PayrollCheck[]> {
    const concerned = checks.filter(({ distribution }) => distribution);
    if (concerned.length === 0) return [];
    const taken = new Set<PayrollCheck>();
    await Promise.all(concerned.map(async (check) => (await this.put(check)) && taken.add(check)));
    const [, failed] = partition(concerned, (check) => taken.has(check));
    runInAction(() => {
      const others = this.state.checksForRetry.filter(
        (check) => check.distribution && !concerned.includes(check),
      );
      this.state.checksForRetry = [...others, ...failed];
    });
    if (failed.length > 0) this.tell(failed);
    else if (this.state.checksForRetry.length === 0)
      inject(ErrorHandler).hideErrorComponent(distributionMessageArea);
    return failed;
  }

  private async put(check: PayrollCheck): Promise<boolean> {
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
      check.messages = check.messages.filter(({ messageId }) => messageId !== notSpreadText);
      // The user may have changed the distribution again since it was sent.
      if (check.distribution === shares) check.setDistribution(undefined);
    });
    return true;
  }

  private tell(failed: readonly PayrollCheck[]) {
    inject(ErrorHandler).createErrorHandler(distributionMessageArea)(notSpreadText);
    for (const check of failed) check.setError(notSpreadText);
  }
}
