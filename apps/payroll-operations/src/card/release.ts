import { ValidationError } from '@vandrel/framework/errors';
import { broadcast } from '@vandrel/framework/eventing';
import { post, restService } from '@vandrel/framework/rest-service';
import { SentOnce, type SentPhase } from '@vandrel/framework/sent-once';
import type { PaymentMethod, PayPeriod, ReleaseAnswer } from '@vandrel/payroll/records';
import { headers, type PayrollKey, payrollService, refusal } from '@vandrel/payroll/service';

/** The second generation of the payroll service. */
const payrollGen2 = restService(
  ['tovlik.payroll.gen2.remote.url', '/payroll_gen2-rem'],
  {
    release: post<ReleaseAnswer | undefined, object>()(
      '/payrolls/release?payPeriodId=:payPeriodId&clientId=:clientId&skipCheck=:skipCheck&estimated=:estimated?&paymentOver=:paymentOver?',
      { timeout: 60_000, changesClient: true },
    ),
  },
  { headers, refuse: refusal },
);

export interface PayrollReleaseRequest {
  payPeriodId: { entityKey: string };
  clientAcctNum: string;
  skipTloAndClientSiteCheckVerification: boolean;
  /** In place of the standard direct deposit. */
  paymentOverride?: PaymentMethod;
  estimatedAmount?: number;
  submitResumeOptions: object;
}

export async function releasePayroll(request: PayrollReleaseRequest): Promise<ReleaseAnswer | undefined> {
  const { payPeriodId, clientAcctNum, skipTloAndClientSiteCheckVerification, paymentOverride, estimatedAmount } = request;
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
  const critical = answer?.messages?.filter(({ status }) => status === 'CRITICAL_ERROR') ?? [];
  if (critical.length > 0) {
    // Not listed among its fields: errors are tracked, and messages may name people.
    throw Object.defineProperties(new ValidationError('Critical error releasing payroll'), {
      causedBy: { value: critical },
      messageGroup: { value: { messages: critical } },
    });
  }
  return answer;
}

/** Lets payrolls go that were held, each once. */
export class PayrollRelease {
  static readonly registeredName = 'PayrollRelease';
  private readonly sent = new SentOnce<PayrollKey, object, PayPeriod>({
    nameOf: ({ clientId, payPeriodId }) => JSON.stringify([clientId, payPeriodId]),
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
    hasArrived: ({ payPeriodStatusType }) => payPeriodStatusType?.id === 'RELEASED',
    onStanding: (_key, _payPeriod, hasArrived) => hasArrived && broadcast('PAYROLL_RELEASED'),
  });

  phaseOf(key: PayrollKey): SentPhase | undefined {
    return this.sent.phaseOf(key);
  }
  /** Rejects when the service refuses: then nothing has happened. */
  release(key: PayrollKey): Promise<void> {
    return this.sent.send(key, {});
  }
  findOut(key: PayrollKey): Promise<void> {
    return this.sent.findOut(key);
  }
}
