import { yearOf } from '@vandrel/core/day';
import { type Routes, refuse } from '@vandrel/sandbox/area';
import { sumBy } from 'es-toolkit';
import { rels } from '../../src/shared/codes';
import type {
  Allocation,
  Compliance,
  ComplianceParams,
  CorrectionOffer,
  CorrectionOrder,
  SubmittedAllocation,
} from '../../src/shared/contribution-records';
import { dollarsOf } from '../accounts/cents';
import { pdfAnswer } from '../accounts/papers';
import {
  type AreaRequest,
  answer,
  forEditors,
  forStaffAndEditors,
  forViewers,
  refuseWith,
} from '../asked';
import { companyPathOf, link } from '../plans';
import { bookOf } from './book';
import { arrivalDelayMs, type ComplianceTestName, type CorrectionOption } from './compliance';
import { keepAllocation, mayOpen, recordOf } from './employer-contribution-routes';
import { mergeSharedAmounts } from './shares';
import { testSheet } from './sheets';

const nowOf = ({ world }: AreaRequest) => world.now().getTime();
const paths = { adpAcp: 'adp-acp', topHeavy: 'top-heavy' } as const satisfies Record<
  ComplianceTestName,
  string
>;

function paramsOf(asked: AreaRequest, year: number): ComplianceParams {
  const { compliance } = bookOf(asked);
  const params = compliance.paramsOf(year, nowOf(asked));
  const address = `${companyPathOf(asked.employer.companyId)}/compliance/${year}`;
  const toCorrect = (test: ComplianceTestName, rel: string) =>
    mayOpen(asked) && !params.testsRunning && compliance.needsCorrection(test, params)
      ? [link(rel, `${address}/${paths[test]}/correction`)]
      : [];
  return {
    ...params,
    links: [
      ...(params.adpAcpDetails
        ? [link(rels.adpAcpReport, `${address}/${paths.adpAcp}/report`)]
        : []),
      ...(params.topHeavyDetails
        ? [link(rels.topHeavyReport, `${address}/${paths.topHeavy}/report`)]
        : []),
      ...toCorrect('adpAcp', rels.correctAdpAcp),
      ...toCorrect('topHeavy', rels.correctTopHeavy),
    ],
  };
}

const about =
  (work: (asked: AreaRequest, test: ComplianceTestName, year: number) => unknown) =>
  (asked: AreaRequest): unknown => {
    const { test: path, year } = asked.parameters;
    const test = (Object.keys(paths) as ComplianceTestName[]).find((one) => paths[one] === path);
    const lastYear = yearOf(asked.census.today()) - 1;
    return test && (Number(year) === lastYear || Number(year) === lastYear + 1)
      ? work(asked, test, Number(year))
      : refuse(404);
  };
/** For requests about the correction of a test. They also work after the correction was sent. */
const correcting = (
  work: (asked: AreaRequest, test: ComplianceTestName, year: number) => unknown,
) =>
  about((asked, test, year) => {
    if (!asked.seesPay) return refuse(403);
    const { compliance } = bookOf(asked);
    const isOpen = compliance.needsCorrection(test, compliance.paramsOf(year, nowOf(asked)));
    return isOpen || compliance.correctionOf(test, year) ? work(asked, test, year) : refuse(404);
  });

const sumOf = ({ shares, refunds }: CorrectionOption) =>
  sumBy(shares, ({ total }) => total) + sumBy([...(refunds?.values() ?? [])], (cents) => cents);

function offer(asked: AreaRequest, test: ComplianceTestName, year: number): unknown {
  const { compliance, bankAccount } = bookOf(asked);
  const options = compliance.optionsFor(test, year);
  const idOf = (method: string) => `${paths[test]}-${year}-${method}`;
  // Employee contributions and the employer match are separate tests, so each has its own
  // allocation.
  const [own, match] =
    test === 'adpAcp'
      ? options[0]!.shares.map((shared, index) =>
          keepAllocation(asked, idOf(index === 0 ? 'own' : 'match'), shared),
        )
      : [];
  const percent = compliance.minimumFor(year);
  return answer<CorrectionOffer>({
    ...(test === 'adpAcp'
      ? {
          isQnecToBeFunded: options.length === 1,
          adpAllocationId: own?.id,
          acpAllocationId: match?.id,
        }
      : { minProfitSharingPercent: percent, keyAllocPct: percent }),
    options: options.map((option) => {
      const shared = mergeSharedAmounts(option.shares);
      return {
        correctionMethod: option.method,
        amount: dollarsOf(sumOf(option)),
        ...(shared && {
          allocation: recordOf(asked, keepAllocation(asked, idOf(option.method), shared)),
        }),
      };
    }),
    forfeitureAmount: dollarsOf(sumBy(options[0]!.shares, ({ forfeited }) => forfeited)),
    maskedAccountNbr: bankAccount?.maskedBankAccount,
    links: [],
  });
}

function correct(asked: AreaRequest, test: ComplianceTestName, year: number): unknown {
  const { compliance, bankAccount, allocations } = bookOf(asked);
  const {
    planYear,
    correctionMethod,
    profitSharingPercent,
    adpAllocationId,
    acpAllocationId,
  }: Partial<CorrectionOrder> = asked.body ?? {};
  const achDate = asked.census.today();
  if (planYear !== year) return refuseWith(['planYear.Invalid']);
  if (profitSharingPercent !== undefined && !isPercent(asked, year, profitSharingPercent))
    return refuseWith(['profitSharingPercent.Invalid']);
  const option = compliance
    .optionsFor(test, year, profitSharingPercent)
    .find(({ method }) => method === correctionMethod);
  if (!option) return refuseWith(['correctionMethod.EnumConstraint']);
  if (!option.refunds && !bankAccount) return refuseWith(['bankAccount.Missing']);
  // Sends exactly the amounts that the user saw.
  const seenShares = [adpAllocationId, acpAllocationId].flatMap(
    (id) => allocations.get(id ?? '')?.shared ?? [],
  );
  const hasSeenShares = option.method === 'qnec' && seenShares.length > 0;
  const chosen = hasSeenShares ? { ...option, shares: seenShares } : option;
  const { confirmationNumber, arrive } = compliance.correct(test, year, chosen);
  asked.world.schedule(new Date(nowOf(asked) + arrivalDelayMs), arrive);
  return answer<SubmittedAllocation>({ confirmationNumber, achDate });
}
const isPercent = (asked: AreaRequest, year: number, percent: unknown): percent is number =>
  typeof percent === 'number' &&
  percent >= bookOf(asked).compliance.minimumFor(year) &&
  percent <= 100;

function otherPercent(asked: AreaRequest, test: ComplianceTestName, year: number): unknown {
  const percent: unknown = asked.body?.profitSharingPercent;
  if (test !== 'topHeavy' || !isPercent(asked, year, percent))
    return refuseWith(['profitSharingPercent.Invalid']);
  const option = bookOf(asked)
    .compliance.optionsFor(test, year, percent)
    .find(({ method }) => method === 'profit_share')!;
  return answer<Allocation>(
    recordOf(asked, keepAllocation(asked, `${paths[test]}-${year}-${percent}`, option.shares[0]!)),
  );
}

const compliance = '/retirement-rem/companies/:companyId/compliance';

export const complianceRoutes: Routes = {
  [`GET ${compliance}`]: forViewers((asked) => {
    const year = yearOf(asked.census.today());
    return answer<Compliance>({
      previousYearComplianceParams: paramsOf(asked, year - 1),
      currentYearComplianceParams: paramsOf(asked, year),
    });
  }),
  [`GET ${compliance}/:year/:test/report`]: forViewers(
    about((asked, test, year) => {
      if (test === 'topHeavy' && !asked.seesPay) return refuse(403);
      return pdfAnswer(
        `${paths[test]}-${year}`,
        testSheet(test, bookOf(asked).compliance.paramsOf(year, nowOf(asked)), asked.language),
      );
    }),
  ),
  [`GET ${compliance}/:year/:test/correction`]: forStaffAndEditors(correcting(offer)),
  [`POST ${compliance}/:year/:test/correction/allocation`]: forStaffAndEditors(
    correcting(otherPercent),
  ),
  [`POST ${compliance}/:year/:test/correction`]: forEditors(correcting(correct)),
};
