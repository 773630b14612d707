import {
  optionalRecord,
  record,
  storedRecord,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { DeviceProfile } from '@vandrel/framework/device';
import { DataError } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { inject } from '@vandrel/framework/injector';
import { get, post, put, restService } from '@vandrel/framework/rest-service';
import { isStaff } from '@vandrel/framework/runtime-config';
import { BetaEligibilitySwitchService, isSwitchedOn } from '@vandrel/framework/switches';
import { Tracker } from '@vandrel/framework/tracking';
import { UserInfoHelper } from '@vandrel/framework/user';
import { analyticsProducts } from '@vandrel/reporting/codes';
import { memoize } from 'es-toolkit';
import type {
  BenchmarkCredits,
  BenchmarkEligibility,
  BenchmarkTerms,
  CreditPrice,
  CreditPurchase,
  CreditUse,
} from './records';

const credits = '/compbenchmark-rem/credits/caid/:caid';
const termsOf = '/compbenchmark-rem/terms/caid/:caid';
/** The pay that other employers offer for the same work. */
const remote = restService(
  'quon.reporting.remote.url',
  {
    eligibility: optionalRecord(
      get<BenchmarkEligibility>()('/compbenchmark-rem/eligibility/:caid'),
    ),
    credits: record(get<BenchmarkCredits>()(credits)),
    price: record(
      get<CreditPrice>()('/compbenchmark-rem/benchmark/caid/:caid/current-credit-price'),
    ),
    purchase: storedRecord(post<unknown, CreditPurchase>()(`${credits}/purchase`)),
    /**
     * Uses one credit for a job. Later requests for the same job are free. Returns 400 if the terms
     * aren't accepted, and 409 if no credit is left.
     */
    use: record(post<BenchmarkCredits, CreditUse>()(`${credits}/consume`)),
    terms: record(get<BenchmarkTerms>()(termsOf)),
    /** `id` is the ID of the agreement. */
    accept: optionalRecord(put<BenchmarkTerms, { id: number }>()(termsOf)),
  },
  textsInUserLanguage,
);

const toggle = 'COMPENSATION_BENCHMARKING_PPU_TOGGLE';
const betaType = 'COMPENSATION_BENCHMARKING_PPU';
const smallDevices = /iphone|ipod|android|ie|blackberry|fennec/;

const isInBeta = (caid: string) =>
  inject(BetaEligibilitySwitchService).isBetaEligibilityTruthyOnClients(
    [caid],
    betaType,
    `${betaType}_BETA_TOGGLE`,
  );

/** True if the company may compare its pay. Users aren't told why not. */
export async function isCompBenchmarkEligible({
  caid,
  displayId,
}: ClientSelectionItem): Promise<boolean> {
  if (smallDevices.test(navigator.userAgent.toLowerCase()) || DeviceProfile.isNative) return false;
  if (!caid || !displayId || isStaff()) return false;
  const { premium, premiumPlus } = analyticsProducts;
  const hasPremium = UserInfoHelper.helper.clientHasProduct(displayId, [premium, premiumPlus]);
  if (hasPremium) return false;
  try {
    const isOn = isSwitchedOn(toggle) || (await isInBeta(caid));
    if (!isOn) return false;
    const eligibility = await remote.eligibility({ caid });
    return eligibility?.purchasingAuthority === true;
  } catch (error) {
    Tracker.errors.log(error);
    return false;
  }
}

function balanceOf({
  freeCreditsAvailable: free,
  paidCreditsAvailable: paid,
}: BenchmarkCredits): number {
  // Without a number, the user might buy or use credits by mistake.
  if (free === undefined && paid === undefined)
    throw new DataError('The service has not said how many credits there are.');
  return (free ?? 0) + (paid ?? 0);
}

export interface RequestedJob {
  jobId: string;
  jobName: string;
}

/**
 * Manages a company's credits. It exists as long as the page, so that it still knows about a
 * purchase whose response was lost when the user opens the benchmarks again.
 */
export class BenchmarkCreditService {
  static readonly registeredName = 'HrBenchmarkAccounts';
  private readonly orderOf = memoize((_caid: string) => new IdempotentRequest({ isShared: true }));

  async terms(caid: string): Promise<BenchmarkTerms> {
    const terms = await remote.terms({ caid });
    // Users must be able to read the terms before they accept them.
    if (!terms.hasAcknowledgements && !terms.agreement?.url)
      throw new DataError('The service has not said where the terms are.');
    return terms;
  }
  accept = async (caid: string, id: number): Promise<BenchmarkTerms> => {
    const terms = await remote.accept({ caid }, { id });
    return terms ?? this.terms(caid);
  };
  async price(caid: string): Promise<CreditPrice> {
    const creditPrice = await remote.price({ caid });
    const packagePrice: Partial<CreditPrice['basePriceInfo']> = creditPrice.basePriceInfo ?? {};
    if (packagePrice.credits === undefined || packagePrice.price === undefined)
      throw new DataError('The service has not said what credits cost.');
    return creditPrice;
  }
  balance = async (caid: string): Promise<number> => {
    const credits = await remote.credits({ caid });
    return balanceOf(credits);
  };

  /**
   * Allows one purchase at a time in all tabs. If the user tries again while a purchase is slow,
   * the second one finds the credits of the first.
   */
  buyCredits = (caid: string, price: CreditPrice): Promise<void> =>
    navigator.locks.request(`hr.benchmark-credits.${caid}`, () => this.buyMissing(caid, price));

  /**
   * Buys credits only if none are left, because credits from an earlier purchase are used first.
   */
  private async buyMissing(caid: string, { basePriceInfo: shown }: CreditPrice): Promise<void> {
    const { credits: quantity, price: expectedPrice } = shown;
    const order = this.orderOf(caid);
    const purchase = async () => {
      const { basePriceInfo: current } = await this.price(caid);
      if (current.credits !== quantity || current.price !== expectedPrice)
        throw new DataError('Credits cost something else by now.');
      await remote.purchase({ caid }, { quantity, expectedPrice, requestId: order.requestId });
    };
    const hasCredits = async () => {
      const balance = await this.balance(caid);
      return balance > 0;
    };
    await order.send(purchase, hasCredits);
  }

  /**
   * Uses a credit, and returns how many are left. The service knows which jobs already have a
   * credit, so a job never costs a second one.
   */
  async spendCredit(
    caid: string,
    { jobId: visierJobId, jobName: visierJobTitle }: RequestedJob,
  ): Promise<number> {
    const balanceBefore = await this.balance(caid);
    let balanceAfter: number | undefined;
    await new IdempotentRequest().send(
      async () => {
        const credits = await remote.use({ caid }, { caid, visierJobId, visierJobTitle });
        balanceAfter = balanceOf(credits);
      },
      async () => {
        balanceAfter = await this.balance(caid);
        return balanceAfter < balanceBefore;
      },
    );
    return balanceAfter!;
  }
}
