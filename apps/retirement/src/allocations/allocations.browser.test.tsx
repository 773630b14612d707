import { tellChange } from '@vandrel/framework/eventing';
import { FormManager } from '@vandrel/framework/forms';
import { GlobalStateService, markAsLinked } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { INotificationService } from '@vandrel/framework/notifications';
import { placeOf } from '@vandrel/framework/place';
import { openApplication } from '@vandrel/sandbox/screen-for-tests';
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { rels, retirementApps } from '../shared/codes';
import type { EmployerContribution } from '../shared/contribution-records';
import { chooseCompany, currentSelectionAt } from '../shared/current-selection';
import { CONTRIBUTIONS_CHANGED, changeContribution, contributionsOf } from './contributions';

const button = (name: string) => page.getByRole('button', { name }).last();
const shown = (text: string | RegExp) => expect.element(page.getByText(text).first(), { timeout: 8000 }).toBeVisible();
const stayHere = () => vi.spyOn(GlobalStateService.prototype, 'setState').mockResolvedValue(undefined as never);

beforeEach(() => void vi.spyOn(GlobalStateService.prototype, 'isAppAvailable').mockReturnValue(true));

async function workOut(amount: string, context: object = {}) {
  const visitor = await openApplication(manifest, retirementApps.profitSharing, 'admin', undefined, context);
  // The response doesn't have to repeat the type and the period.
  const forget = (answer: any) => {
    for (const name of ['type', 'beginDate', 'endDate']) delete (answer.content ?? answer)[name];
  };
  for (const address of ['/contributions/new', '/allocations/']) visitor.alter(address, forget);
  await page.getByRole('textbox', { name: /^(Percentage|Amount in dollars)/ }).fill(amount);
  await button('Calculate shares').click();
  return visitor;
}

const worksOut = () => expect.element(button('Send contribution'), { timeout: 8000 }).toBeVisible();

test('only what stands there is sent, and once, though the answer gets lost', async () => {
  const { conditions, bodiesSentTo } = await workOut('2500', { inputType: 'Dollar' });
  await worksOut();
  const amount = page.getByRole('textbox', { name: 'Amount in dollars' });
  await amount.fill('25000');
  await expect.element(page.getByText('Send contribution')).not.toBeInTheDocument();
  await amount.fill('2500');
  conditions.add({ address: '/submission', status: 504, isDone: true });
  conditions.add({ address: '/contributions', status: 500 });
  await button('Send contribution').click();
  await shown('We’re not sure whether your contribution went through');
  await expect.element(button('Send contribution')).toBeDisabled();
  await expect.element(amount).not.toBeInTheDocument();
  conditions.clear();
  await button('Check again').click();
  await shown('Your contribution is processing');
  // The forfeitures cover the whole amount.
  await shown(/your bank account won’t be debited/);
  expect(bodiesSentTo('/submission')).toHaveLength(1);
});

test('one that is made anew is not taken for the one that was sent and canceled', async () => {
  await workOut('2');
  await worksOut();
  await button('Send contribution').click();
  await shown('Your contribution is processing');
  const { company } = (await currentSelectionAt(placeOf(retirementApps.profitSharing)))!;
  const sent = (await contributionsOf(company)).find(({ type, status }) => type === 'profit_share' && status === 'processing')!;
  await changeContribution(company, sent, { isCancelled: true });
  await expect.element(page.getByText('Your contribution is processing')).not.toBeInTheDocument();
});

test('a percentage never becomes as many dollars, and is there again for whoever turns back', async () => {
  await openApplication(manifest, retirementApps.profitSharing, 'admin');
  await page.getByRole('textbox', { name: 'Percentage' }).fill('5');
  await page.getByText('One total amount').click();
  await expect.element(page.getByRole('textbox', { name: 'Amount in dollars' })).toHaveValue('');
  await page.getByText('A percentage of each person’s pay').click();
  await expect.element(page.getByRole('textbox', { name: 'Percentage' })).toHaveValue('5');
});

test('no link fills in how much a company gives', async () => {
  const context = markAsLinked({ inputType: 'Dollar', inputAmount: '90000' });
  await openApplication(manifest, retirementApps.profitSharing, 'admin', undefined, context);
  await expect.element(page.getByRole('textbox', { name: 'Percentage' })).toHaveValue('');
});

test('whoever turns to another company meanwhile is not bothered with the former one', async () => {
  const tell = vi.spyOn(INotificationService.prototype, 'displaySingleMessage');
  const { bodiesSentTo } = await workOut('2');
  await expect.poll(() => bodiesSentTo('/contributions')).toHaveLength(1);
  const place = placeOf(retirementApps.profitSharing);
  const { plan } = (await currentSelectionAt(place))!;
  chooseCompany(place, plan, plan.companies[1]!);
  await shown(/^Finch Street Catering/);
  await expect.element(page.getByRole('textbox', { name: 'Percentage' })).toHaveValue('');
  expect(tell).not.toHaveBeenCalled();
});

test('who lacks data is named, and the figures go along to their data', async () => {
  await workOut('2.5');
  await shown('Yuki Ishii');
  const setState = stayHere();
  await button('Fill in missing data').click();
  expect(setState).toHaveBeenCalledWith(
    { app: retirementApps.employees },
    expect.objectContaining({
      caller: 'employerContributionsWithReviewDialog',
      initSort: 'missingInfo',
      contributionType: 'profit_share',
      inputType: 'Percentage',
      inputAmount: '2.5',
      allocationFrequency: 'annual',
    }),
  );
});

test('nobody gives twice for the same year: the first one can be looked at', async () => {
  await workOut('2', { inputPeriod: '2025' });
  await shown('You’ve already made a profit-sharing contribution for that year');
  const setState = stayHere();
  await button('View contribution').click();
  await expect
    .poll(() => setState)
    .toHaveBeenCalledWith(
      { app: retirementApps.contribution },
      expect.objectContaining({ contributionId: expect.any(String), beginDate: '2025-01-01' }),
    );
  expect(inject(FormManager).hasUnsavedWork).toBe(false);
});

test('nor where a colleague has sent another one meanwhile', async () => {
  const { alter, bodiesSentTo } = await workOut('2');
  await worksOut();
  const theirs = { type: 'profit_share', status: 'processing', beginDate: '2026-01-01', endDate: '2026-12-31' };
  alter('/contributions', ({ content }) => content.push(theirs));
  await button('Send contribution').click();
  await shown('You’ve already made a profit-sharing contribution for that year');
  expect(bodiesSentTo('/submission')).toEqual([]);
});

const address = 'https://plans.example/retirement-rem/one';
/** The service sends no id for this contribution. It is identified by its link. */
const one: Omit<EmployerContribution, 'contributionId'> = {
  type: 'non_elective',
  status: 'opted_out_auto_ach',
  achDate: '2099-01-05',
  isAchDateUpdateAllowed: true,
  isCancelAllowed: true,
  links: [
    { rel: rels.contributionAllocation, href: `${address}/allocation` },
    { rel: rels.changeContribution, href: `${address}/change` },
  ],
};

const former = { ...one, status: 'cancelled', links: [{ rel: rels.contributionAllocation, href: `${address}/former` }] };

test('a contribution is found by its period, too, as it is written there', async () => {
  await openApplication(manifest, retirementApps.contributions, 'admin');
  await shown('Year-end match');
  await page.getByRole('searchbox').fill('profit 2025');
  await expect.element(page.getByText('Year-end match')).not.toBeInTheDocument();
  await expect.element(button('Actions for Profit sharing, 2025')).toBeVisible();
});

test('a contribution of which little is known can still be cancelled, though the answer gets lost', async () => {
  const entry = { contributionId: `${address}/allocation` };
  const { conditions } = await openApplication(manifest, retirementApps.contribution, 'admin', undefined, entry);
  const answer = (contribution: typeof one) => {
    conditions.clear();
    conditions.add({ address: '/one/allocation', body: { content: { status: 'processing' } } });
    conditions.add({ address: '/one/change', status: 504 });
    conditions.add({ address: '/contributions', body: { content: [former, contribution] } });
  };
  await shown('This is no longer available');
  answer(one);
  tellChange(CONTRIBUTIONS_CHANGED);
  await shown('This contribution needs your attention');
  await button('Cancel contribution').click();
  answer({ ...one, status: 'cancelled' });
  await button('Cancel contribution').click();
  await shown('This contribution has been canceled');
  // Users who can't change the contribution aren't asked to do anything.
  answer({ ...one, links: one.links!.slice(0, 1) });
  tellChange(CONTRIBUTIONS_CHANGED);
  await shown('This contribution is on hold');
});

test('whoever changes a debit date that a colleague has just changed is told; what is canceled stays so', async () => {
  const entry = { contributionId: `${address}/allocation` };
  const { conditions, bodiesSentTo } = await openApplication(manifest, retirementApps.contribution, 'admin', undefined, entry);
  const answer = (contribution: typeof one) => {
    conditions.clear();
    conditions.add({ address: '/one/allocation', body: { content: { status: 'processing' } } });
    conditions.add({ address: '/one/change', body: { content: true } });
    conditions.add({ address: '/contributions', body: { content: [contribution] } });
  };
  answer(one);
  tellChange(CONTRIBUTIONS_CHANGED);
  await shown('This contribution needs your attention');
  await button('Change debit date').click();
  await page.getByRole('textbox', { name: 'Debit date' }).fill('2099-01-08');
  answer({ ...one, achDate: '2099-01-12' });
  await button('Save').click();
  await shown('Someone else changed this while you were editing');
  await button('Save').click();
  await expect.poll(() => bodiesSentTo('/one/change')).toEqual([{ achDate: '2099-01-08' }]);

  await button('Change debit date').click();
  await page.getByRole('textbox', { name: 'Debit date' }).fill('2099-01-15');
  answer({ ...one, achDate: '2099-01-12', status: 'cancelled', isAchDateUpdateAllowed: false });
  await button('Save').click();
  await shown('This contribution can no longer be changed.');
  expect(bodiesSentTo('/one/change')).toHaveLength(1);
});
