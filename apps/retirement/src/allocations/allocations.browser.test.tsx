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
import { chooseCompany, loadCurrentSelection } from '../shared/current-selection';
import { CONTRIBUTIONS_CHANGED, changeContribution, loadContributions } from './contributions';

const button = (name: string) => page.getByRole('button', { name }).last();
const expectText = (text: string | RegExp) =>
  expect.element(page.getByText(text).first(), { timeout: 8000 }).toBeVisible();
const stayHere = () =>
  vi.spyOn(GlobalStateService.prototype, 'setState').mockResolvedValue(undefined as never);

beforeEach(
  () => void vi.spyOn(GlobalStateService.prototype, 'isAppAvailable').mockReturnValue(true),
);

/** Enters a contribution on the page for a new one, and has the shares calculated. */
async function calculateShares(amount: string, context: object = {}) {
  const visitor = await openApplication(manifest, retirementApps.profitSharing, 'admin', {
    context,
  });
  // The service may leave out the type and the period of an allocation.
  const removeTypeAndPeriod = (answer: any) => {
    const allocation = answer.content ?? answer;
    delete allocation.type;
    delete allocation.beginDate;
    delete allocation.endDate;
  };
  visitor.alter('/contributions/new', removeTypeAndPeriod);
  visitor.alter('/allocations/', removeTypeAndPeriod);
  await page.getByRole('textbox', { name: /^(Percentage|Amount in dollars)/ }).fill(amount);
  await button('Calculate shares').click();
  return visitor;
}

const sharesAreShown = () =>
  expect.element(button('Send contribution'), { timeout: 8000 }).toBeVisible();

test('A contribution is sent only as shown, and only once if the response is lost', async () => {
  const { loseConnection, bodiesSentTo } = await calculateShares('2500', {
    inputType: 'Dollar',
  });
  await sharesAreShown();
  const amount = page.getByRole('textbox', { name: 'Amount in dollars' });
  await amount.fill('25000');
  await expect.element(page.getByText('Send contribution')).not.toBeInTheDocument();
  await amount.fill('2500');
  // The contribution arrives, but the page can't find that out.
  const reconnect = loseConnection('/submission');
  await button('Send contribution').click();
  await expectText('We’re not sure whether your contribution went through');
  await expect.element(button('Send contribution')).toBeDisabled();
  await expect.element(amount).not.toBeInTheDocument();
  reconnect();
  await button('Check again').click();
  await expectText('Your contribution is processing');
  // The forfeitures cover the whole amount.
  await expectText(/your bank account won’t be debited/);
  expect(bodiesSentTo('/submission')).toHaveLength(1);
});

test('A new contribution isn’t mistaken for one that was sent and canceled', async () => {
  await calculateShares('2');
  await sharesAreShown();
  await button('Send contribution').click();
  await expectText('Your contribution is processing');
  const { company } = (await loadCurrentSelection(placeOf(retirementApps.profitSharing)))!;
  const contributions = await loadContributions(company);
  const sent = contributions.find(
    ({ type, status }) => type === 'profit_share' && status === 'processing',
  )!;
  await changeContribution(company, sent, { isCancelled: true });
  await expect.element(page.getByText('Your contribution is processing')).not.toBeInTheDocument();
});

test('A percentage isn’t reused as a dollar amount, and comes back when the user switches back', async () => {
  await openApplication(manifest, retirementApps.profitSharing, 'admin');
  await page.getByRole('textbox', { name: 'Percentage' }).fill('5');
  await page.getByText('One total amount').click();
  await expect.element(page.getByRole('textbox', { name: 'Amount in dollars' })).toHaveValue('');
  await page.getByText('A percentage of each person’s pay').click();
  await expect.element(page.getByRole('textbox', { name: 'Percentage' })).toHaveValue('5');
});

test('A link can’t fill in the amount of a contribution', async () => {
  const context = markAsLinked({ inputType: 'Dollar', inputAmount: '90000' });
  await openApplication(manifest, retirementApps.profitSharing, 'admin', { context });
  await expect.element(page.getByRole('textbox', { name: 'Percentage' })).toHaveValue('');
});

test('A user who switches companies isn’t notified about the previous company’s contribution', async () => {
  const tell = vi.spyOn(INotificationService.prototype, 'displaySingleMessage');
  const { bodiesSentTo } = await calculateShares('2');
  await expect.poll(() => bodiesSentTo('/contributions')).toHaveLength(1);
  const place = placeOf(retirementApps.profitSharing);
  const { plan } = (await loadCurrentSelection(place))!;
  chooseCompany(place, plan, plan.companies[1]!);
  await expectText(/^Finch Street Catering/);
  await expect.element(page.getByRole('textbox', { name: 'Percentage' })).toHaveValue('');
  expect(tell).not.toHaveBeenCalled();
});

test('Employees with missing data are named, and the entered contribution is passed on to their page', async () => {
  await calculateShares('2.5');
  await expectText('Yuki Ishii');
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

test('A second profit-sharing contribution for the same year is refused, and the first can be viewed', async () => {
  await calculateShares('2', { inputPeriod: '2025' });
  await expectText('You’ve already made a profit-sharing contribution for that year');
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

test('A contribution isn’t sent if a colleague has sent one for the same year', async () => {
  const { alter, bodiesSentTo } = await calculateShares('2');
  await sharesAreShown();
  const theirs = {
    type: 'profit_share',
    status: 'processing',
    beginDate: '2026-01-01',
    endDate: '2026-12-31',
  };
  alter('/contributions', ({ content }) => content.push(theirs));
  await button('Send contribution').click();
  await expectText('You’ve already made a profit-sharing contribution for that year');
  expect(bodiesSentTo('/submission')).toEqual([]);
});

test('A contribution isn’t sent while the earlier ones can’t be loaded', async () => {
  const { conditions, bodiesSentTo } = await calculateShares('2');
  await sharesAreShown();
  conditions.add({ address: '/contributions', status: 500, times: 1 });
  await button('Send contribution').click();
  await expectText('Something went wrong');
  expect(bodiesSentTo('/submission')).toEqual([]);
  await button('Send contribution').click();
  await expectText('Your contribution is processing');
});

type ContributionWithoutId = Omit<EmployerContribution, 'contributionId'>;
const address = 'https://plans.example/retirement-rem/one';
/** The service sends no id for this contribution. It is identified by its link. */
const onHold: ContributionWithoutId = {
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

const former: ContributionWithoutId = {
  ...onHold,
  status: 'cancelled',
  links: [{ rel: rels.contributionAllocation, href: `${address}/former` }],
};

/**
 * Opens the page of the contribution. The service only knows it after `serviceHas` was called,
 * which also sets its later states.
 */
async function openContribution(answerToChange: { status: number } | { body: object }) {
  const context = { contributionId: `${address}/allocation` };
  const visitor = await openApplication(manifest, retirementApps.contribution, 'admin', {
    context,
  });
  const { conditions } = visitor;
  const serviceHas = (contribution: ContributionWithoutId) => {
    conditions.clear();
    conditions.add({ address: '/one/allocation', body: { content: { status: 'processing' } } });
    conditions.add({ address: '/one/change', ...answerToChange });
    conditions.add({ address: '/contributions', body: { content: [former, contribution] } });
  };
  return { ...visitor, serviceHas };
}

test('The search finds a contribution by its type and period', async () => {
  await openApplication(manifest, retirementApps.contributions, 'admin');
  await expectText('Year-end match');
  await page.getByRole('searchbox').fill('profit 2025');
  await expect.element(page.getByText('Year-end match')).not.toBeInTheDocument();
  await expect.element(button('Actions for Profit sharing, 2025')).toBeVisible();
});

test('A contribution with few details can be canceled, even if the response is lost', async () => {
  const { serviceHas } = await openContribution({ status: 504 });
  await expectText('This is no longer available');
  serviceHas(onHold);
  tellChange(CONTRIBUTIONS_CHANGED);
  await expectText('This contribution needs your attention');
  await button('Cancel contribution').click();
  serviceHas({ ...onHold, status: 'cancelled' });
  await button('Cancel contribution').click();
  await expectText('This contribution has been canceled');
  // Users who can't change the contribution aren't asked to do anything.
  const withoutChangeLink = onHold.links!.filter(({ rel }) => rel !== rels.changeContribution);
  serviceHas({ ...onHold, links: withoutChangeLink });
  tellChange(CONTRIBUTIONS_CHANGED);
  await expectText('This contribution is on hold');
});

test('A user is warned if a colleague has changed the debit date, and a canceled contribution stays canceled', async () => {
  const { bodiesSentTo, serviceHas } = await openContribution({ body: { content: true } });
  serviceHas(onHold);
  tellChange(CONTRIBUTIONS_CHANGED);
  await expectText('This contribution needs your attention');
  await button('Change debit date').click();
  await page.getByRole('textbox', { name: 'Debit date' }).fill('2099-01-08');
  const changedByColleague = { ...onHold, achDate: '2099-01-12' };
  serviceHas(changedByColleague);
  await button('Save').click();
  await expectText('Someone else changed this while you were editing');
  await button('Save').click();
  await expect.poll(() => bodiesSentTo('/one/change')).toEqual([{ achDate: '2099-01-08' }]);

  await button('Change debit date').click();
  await page.getByRole('textbox', { name: 'Debit date' }).fill('2099-01-15');
  const canceledByColleague = {
    ...onHold,
    achDate: '2099-01-12',
    status: 'cancelled',
    isAchDateUpdateAllowed: false,
  };
  serviceHas(canceledByColleague);
  await button('Save').click();
  await expectText('This contribution can no longer be changed.');
  expect(bodiesSentTo('/one/change')).toHaveLength(1);
});
