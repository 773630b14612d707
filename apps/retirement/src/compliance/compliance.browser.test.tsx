import { tellChange } from '@vandrel/framework/eventing';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { placeOf } from '@vandrel/framework/place';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { changeContribution } from '../allocations/contributions';
import { manifest } from '../manifest';
import { rels, retirementApps } from '../shared/codes';
import type { Compliance, CorrectionOffer } from '../shared/contribution-records';
import { loadCurrentSelection } from '../shared/current-selection';
import { COMPLIANCE_CHANGED } from './compliance';
import { ids } from './ids';

const expectText = (text: string | RegExp) =>
  expect.element(page.getByText(text).first(), { timeout: 8000 }).toBeVisible();
const gone = (text: string | RegExp) =>
  expect.element(page.getByText(text), { timeout: 8000 }).not.toBeInTheDocument();

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-15T20:00') });
  vi.spyOn(GlobalStateService.prototype, 'isAppAvailable').mockReturnValue(true);
});

const open = (app: string, options: { caid?: string; context?: object } = {}) =>
  openApplication(manifest, app, 'admin', options);

async function confirmEmployeeData() {
  await page.getByLabelText('I have checked the employee data, and it is right.').click();
  await button('Continue').click();
}
/** Goes through the steps of a correction, up to the review. `method` is the option to choose. */
async function continueToReview(method?: RegExp) {
  await expectText('First make sure that your employee data is right');
  await expect.element(button('Continue')).toBeDisabled();
  await confirmEmployeeData();
  await expectText(method ? 'How do you want to correct the test?' : 'Employees included');
  if (method) await button(method).click();
  await button('Continue').click();
  await expectText('Send the correction');
}

/**
 * The correction arrives, but its response is lost. Its amounts are loaded from the same address
 * before, and that still works.
 */
const loseAnswerToCorrection = (
  conditions: Awaited<ReturnType<typeof open>>['conditions'],
  { delay }: { delay?: number } = {},
) =>
  conditions.add({
    address: '/correction',
    method: 'POST',
    status: 504,
    isDone: true,
    times: 1,
    delay,
  });

test('A correction is sent once, even if its response is lost', async () => {
  const { bodiesSentTo, conditions } = await open(retirementApps.correction);
  await continueToReview();
  loseAnswerToCorrection(conditions);
  await button('Send the correction').dblClick();
  await expectText('Your contribution is processing');
  expect(bodiesSentTo('/correction')).toEqual([
    {
      requestId: expect.any(String),
      planYear: 2025,
      correctionMethod: 'qnec',
      adpAllocationId: expect.any(String),
      acpAllocationId: expect.any(String),
    },
  ]);
});

test('A correction no longer shows as processing after its contribution was canceled', async () => {
  const { conditions } = await open(retirementApps.correction);
  await continueToReview();
  await button('Send the correction').click();
  await expectText('Your contribution is processing');
  const { company } = (await loadCurrentSelection(placeOf(retirementApps.correction)))!;
  const links = [{ rel: rels.changeContribution, href: '/retirement-rem/contributions/T1' }];
  conditions.add({ address: '/contributions/T1', body: {} });
  await changeContribution(
    company,
    { contributionId: 'T1', type: 'qnec', links },
    { isCancelled: true },
  );
  await gone('Your contribution is processing');
});

test('A correction with an unknown result can’t be sent again until the result is checked', async () => {
  const { conditions, bodiesSentTo } = await open(retirementApps.formerCorrection, {
    caid: 'A10088',
  });
  await continueToReview(/^Choose\s*Refund/);
  await expect
    .element(page.getByTestId('retirement.sum'))
    .toHaveTextContent(/Paid back \$[\d,]+\.\d\d/);
  loseAnswerToCorrection(conditions, { delay: 1000 });
  await button('Send the correction').click();
  await expect.poll(() => bodiesSentTo('/correction')).toHaveLength(1);
  // The page can't find out either whether the correction has arrived.
  conditions.add({ address: '/compliance', status: 500 });
  await expectText('We’re not sure whether your correction went through');
  await expect.element(button('Send the correction')).toBeDisabled();
  conditions.clear();
  await button('Check again').click();
  await expectText('The refund is processing');
});

test('A correction isn’t sent if a colleague has already corrected the test', async () => {
  const { alter, bodiesSentTo } = await open(retirementApps.topHeavyCorrection);
  await confirmEmployeeData();
  await button(/^Choose\s*Contribute the minimum/).click();
  await button('Continue').click();
  await expectText('Employees included');
  alter('/compliance', ({ content }: { content: Compliance }) =>
    Object.assign(content.previousYearComplianceParams!, {
      topHeavyStatus: 'CORRECTION_IN_PROGRESS',
    }),
  );
  await button('Send the correction').click();
  await expectText('Someone has already corrected this test. Nothing was sent.');
  expect(bodiesSentTo('/correction')).toEqual([]);
});

test.each([
  ['state of the test', '/compliance'],
  ['current amounts', '/correction'],
])('A correction isn’t sent while the %s can’t be loaded', async (_what, address) => {
  const { conditions, bodiesSentTo } = await open(retirementApps.correction);
  await continueToReview();
  conditions.add({ address, method: 'GET', status: 500 });
  await button('Send the correction').click();
  await expectText('Something went wrong');
  expect(bodiesSentTo('/correction')).toEqual([]);
  conditions.clear();
  await button('Send the correction').click();
  await expectText('Your contribution is processing');
});

test('If the amounts of a correction have changed, the user has to review them before sending', async () => {
  const { alter, bodiesSentTo } = await open(retirementApps.correction);
  await continueToReview();
  alter('/correction', ({ content }: { content?: CorrectionOffer }) =>
    Object.assign(content ?? {}, { forfeitureAmount: 0 }),
  );
  await button('Send the correction').click();
  await expectText(/^The amounts have changed since you opened this page/);
  expect(bodiesSentTo('/correction')).toEqual([]);
  await button('Send the correction').click();
  await expectText('Your contribution is processing');
});

test('A profit-sharing correction keeps its percentage if the amounts have changed', async () => {
  const { alter, conditions, bodiesSentTo } = await open(retirementApps.topHeavyCorrection);
  await confirmEmployeeData();
  await button(/^Choose\s*Make a profit-sharing/).click();
  await page.getByLabelText('Percent of their pay').fill('4.5');
  await button('Continue').click();
  await expectText('Employees included');
  alter('/correction', ({ content }: { content?: CorrectionOffer }) =>
    Object.assign(content ?? {}, { forfeitureAmount: 1 }),
  );
  conditions.add({ address: '/allocation', method: 'POST', status: 500, times: 1 });
  await button('Send the correction').click();
  await expectText('Something went wrong');
  await button('Send the correction').click();
  await expectText(/^The amounts have changed since you opened this page/);
  await button('Send the correction').click();
  await expectText('The profit-sharing contribution is processing');
  const corrections = bodiesSentTo('/correction').filter((body) => 'correctionMethod' in body);
  expect(corrections).toMatchObject([{ profitSharingPercent: 4.5 }]);
});

test('A profit-sharing correction uses the percentage that the user has entered', async () => {
  const { bodiesSentTo } = await open(retirementApps.topHeavyCorrection);
  await confirmEmployeeData();
  await button(/^Choose\s*Make a profit-sharing/).click();
  const percent = page.getByLabelText('Percent of their pay');
  await percent.fill('2');
  await button('Update').click();
  await expectText('Enter a number from 3 to 100.');
  expect(bodiesSentTo('/allocation')).toEqual([]);
  // The amount counts without a click on “Update”.
  await percent.fill('4.5');
  await button('Continue').click();
  await expectText('Employees included');
  expect(bodiesSentTo('/allocation')).toEqual([{ profitSharingPercent: 4.5 }]);
  await button('Send the correction').click();
  await expectText('The profit-sharing contribution is processing');
  expect(bodiesSentTo('/correction').at(-1)).toMatchObject({
    correctionMethod: 'profit_share',
    profitSharingPercent: 4.5,
  });
});

test('A contribution due by March 15 shows as overdue on March 16', async () => {
  await open(retirementApps.compliance);
  await expectText('A contribution is due for your failed test');
  await expect.element(button(/^Correct the test/).first()).toBeVisible();
  await page.getByTestId(ids.COMPLIANCE_APP.QNEC_TO_BE_FUNDED_BANNER.DISMISS_BUTTON).click();
  await expect
    .element(page.getByText('A contribution is due for your failed test'))
    .not.toBeVisible();
  document.querySelector('main')!.remove();

  await open(retirementApps.compliance);
  await expectText('Contribution due');
  await gone('A contribution is due for your failed test');
  document.querySelector('main')!.remove();

  vi.setSystemTime(new Date('2026-03-16T00:30'));
  await open(retirementApps.compliance);
  await expectText('The contribution is overdue');
  await expectText('The deadline to correct this test has passed');
  await expect.element(button(/^Correct the test/)).not.toBeInTheDocument();
});

test('A message says once that the tests are running, and the results appear automatically', async () => {
  const { alter } = await open(retirementApps.compliance, { context: { caller: 'dashboard' } });
  await expectText('Contribution due');
  let testsRunning = true;
  alter('/compliance', ({ content }: { content: Compliance }) =>
    Object.assign(content.previousYearComplianceParams!, { testsRunning }),
  );
  tellChange(COMPLIANCE_CHANGED);
  await button('Got it').click();
  await expectText('The tests are running. Results will appear automatically.');
  await gone('Contribution due');
  testsRunning = false;
  await expectText('Contribution due');
  await gone('Got it');
});
