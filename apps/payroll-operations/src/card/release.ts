import { recordWithEnvelope } from '@vandrel/framework/answers';
import { tellChange } from '@vandrel/framework/eventing';
import { IdempotentRequests, type RequestPhase } from '@vandrel/framework/idempotent-requests';
import { post, restService } from '@vandrel/framework/rest-service';
import type { PaymentMethod, PayPeriod, ReleaseAnswer } from '@vandrel/payroll/records';
import {
  type PayrollKey,
  payPeriodStatusOf,
  payrollService,
  usualServiceOptions,
} from '@vandrel/payroll/service';
import { mustHaveNoMessages } from '../shared/must-have-no-messages';

/** The second version of the payroll service. */
const payrollGen2 = restService(
  ['tovlik.payroll.gen2.remote.url', '/payroll_gen2-rem'],
  {
    release: recordWithEnvelope(
      post<ReleaseAnswer, object>()(
        '/payrolls/release?payPeriodId=:payPeriodId&clientId=:clientId&skipCheck=:skipCheck&estimated=:estimated?&paymentOver=:paymentOver?',
        { timeout: 60_000, changesClient: true },
      ),
    ),
  },
  usualServiceOptions,
);

export interface PayrollReleaseRequest {
  payPeriodId: { entityKey: string };
  clientAcctNum: string;
  skipTloAndClientSiteCheckVerification: boolean;
  /** How employees are paid, if not by direct deposit. */
  paymentOverride?: PaymentMethod;
  estimatedAmount?: number;
  submitResumeOptions: object;
}

export async function releasePayroll(request: PayrollReleaseRequest): Promise<ReleaseAnswer> {
  const {
    payPeriodId,
    clientAcctNum,
    skipTloAndClientSiteCheckVerification,
    paymentOverride,
    estimatedAmount,
  } = request;
  const answer = await payrollGen2.release(
    {
      payPeriodId: payPeriodId.entityKey,
      clientId: clientAcctNum,
      skipCheck: skipTloAndClientSiteCheckVerification,
      estimated: estimatedAmount,
      paymentOver: paymentOverride === 'ACH' ? undefined : paymentOverride,
    },
    request.submitResumeOptions,
  );
  const criticalErrors = answer.messages?.filter(({ status }) => status === 'CRITICAL_ERROR');
  mustHaveNoMessages('Critical error releasing payroll', criticalErrors);
  return answer;
}

/** Releases payrolls that are on hold. A retry never releases one twice. */
export class PayrollRelease {
  static readonly registeredName = 'PayrollRelease';
  private readonly releaseRequests = new IdempotentRequests<PayrollKey, object, PayPeriod>({
    nameOf: ({ clientId, payPeriodId }) => JSON.stringify([clientId, payPeriodId]),
    async findDone(key) {
      const payPeriod = await payrollService.payPeriod(key);
      return payPeriodStatusOf(payPeriod) === 'RELEASED' ? payPeriod : undefined;
    },
    async send(key) {
      await releasePayroll({
        payPeriodId: { entityKey: key.payPeriodId },
        clientAcctNum: key.clientId,
        skipTloAndClientSiteCheckVerification: false,
        submitResumeOptions: {},
      });
      return payrollService.payPeriod(key);
    },
    find: (key) => payrollService.payPeriod(key),
    hasArrived: (payPeriod) => payPeriodStatusOf(payPeriod) === 'RELEASED',
    onStanding: (_key, _payPeriod, isReleased) => isReleased && tellChange('PAYROLL_RELEASED'),
  });

  phaseOf(key: PayrollKey): RequestPhase | undefined {
    return this.releaseRequests.phaseOf(key);
  }
  /**
   * Rejects if the service refuses, or if the payroll's status can't be loaded. The payroll is then
   * still on hold.
   */
  release(key: PayrollKey): Promise<void> {
    return this.releaseRequests.send(key, {});
  }
  findOut(key: PayrollKey): Promise<void> {
    return this.releaseRequests.findOut(key);
  }
}
