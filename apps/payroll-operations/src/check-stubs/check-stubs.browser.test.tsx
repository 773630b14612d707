import { addDays, today } from '@vandrel/core/day';
import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { draw } from '@vandrel/framework/fixtures';
import { QelZrtLazyload } from '@vandrel/framework/kit/zrt-lazyload';
import { addManifests, findScreen } from '@vandrel/framework/manifests';
import { recordsIn } from '@vandrel/payroll/service';
import { answerLazyload } from '@vandrel/quon/answer-lazyload';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { checkStubsManifest } from '../manifest';
import { withHiddenPay } from '../shared/hidden-pay';
import { CheckStubRowMenu } from './check-stub-row-menu';
import { loadLatestStubs } from './check-stub-service';
import { canOpenDocument } from './stub-actions';

/** Embeds a component in the way other applications do. */
async function embed(component: string, context: object) {
  const visitor = signInToSandbox('admin');
  addManifests(checkStubsManifest);
  onTestFinished(answerLazyload(document, (id) => findScreen('components', id)));
  draw(<QelZrtLazyload component={component} loadArguments={[true, context]} />);
  return visitor;
}

test('A payroll admin finds a check by its number and opens its earnings', async () => {
  await openApplication(checkStubsManifest, 'CHECK_STUBS_ADM');
  await page.getByRole('searchbox').fill('10121');
  await expect.element(page.getByText('Bennett, Cole')).not.toBeInTheDocument();
  // The employee number is checked too, as employees may share a name.
  await expect.element(page.getByRole('row', { name: 'Alvarez, Marisol 101' })).toBeVisible();
  await button('Alvarez, Marisol').click();
  const drawer = page.getByRole('dialog', { name: 'Check details' });
  await expect
    .element(drawer.getByRole('row', { name: 'Regular 80.00 h $1,960.00 $3,920.00' }))
    .toBeVisible();
});

test('The check date filter offers the latest payday even if pay periods span several pages', async () => {
  const { fetch } = await openApplication(checkStubsManifest, 'CHECK_STUBS_ADM');
  const answer = fetch.getMockImplementation()!;
  fetch.mockImplementation((address, init) =>
    answer(`${address}`.replace('size=200', 'size=1'), init),
  );
  await button('Check date').first().click();
  await expect.element(page.getByRole('option', { name: 'Dec 18, 2026' })).toBeVisible();
});

test('Filtering by a check date finds the checks of every payroll paid that day', async () => {
  const { alter } = await openApplication(checkStubsManifest, 'CHECK_STUBS_ADM');
  await page.getByRole('searchbox').fill('Alvarez');
  alter('/payperiods', (answer) => {
    const [first, second] = recordsIn(answer.data);
    answer.data = [first, { ...second, checkDate: first.checkDate }];
  });
  await button('Check date').first().click();
  await page.getByRole('option').first().click();
  await button('Apply').click();
  await expect.element(page.getByRole('row', { name: /Alvarez, Marisol .* 10001/ })).toBeVisible();
  await expect.element(page.getByRole('row', { name: /Alvarez, Marisol .* 10121/ })).toBeVisible();
});

test('Users without pay access see no amounts on others’ checks, even if the service sends them', async () => {
  const { alter } = await openApplication(checkStubsManifest, 'CHECK_STUBS_ADM', 'advisor', {
    caid: 'A10088',
  });
  const amount = 1234.56;
  const earnings = [{ name: 'Regular', hours: 40, amount, yearToDate: amount }];
  const totals = {
    netPayAmount: amount,
    grossAmount: amount,
    taxAmount: amount,
    deductionAmount: amount,
  };
  const withPay = (stub: object) => ({ ...stub, ...totals, earnings });
  alter('/checkstubs', (answer) => {
    const found = recordsIn(answer.data);
    answer.data = Array.isArray(found) ? found.map(withPay) : withPay(found);
  });
  await button(/^Abara/)
    .first()
    .click();
  await expect.element(page.getByRole('row', { name: /^Regular 40.00 h/ })).toBeVisible();
  expect(document.body.textContent).not.toMatch(/1,?234/);
});

test('Users without pay access can’t open check documents, even if the response omits the net pay', async () => {
  signInToSandbox('admin').withdrawRights('V1_PAYRATE_SALARY_AMOUNTS');
  const stubs = await withHiddenPay('A10071', [{ id: '1' }, { id: '2', netPayAmount: 10 }]);
  expect(stubs.map(canOpenDocument)).toEqual([false, false]);
});

test('Check sections collapse, and one without lines opens only if all its lines are invalid', async () => {
  const { alter } = await openApplication(checkStubsManifest, 'CHECK_STUBS_ADM');
  alter('/checkstubs/', (answer) => {
    answer.data = {
      ...recordsIn(answer.data),
      taxes: [],
      deductions: [],
      allWitholdingsAreInvalid: true,
    };
  });
  await button('Alvarez, Marisol').first().click();
  const section = (name: string) =>
    page.getByRole('dialog').getByRole('button', { name, exact: true });
  await expect.element(page.getByText('These can’t be shown here.')).toBeVisible();
  await expect.element(section('Deductions')).toBeDisabled();
  await section('Earnings').click();
  await expect.element(page.getByRole('row', { name: /^Regular/ })).not.toBeInTheDocument();
});

test('An embedded check list shows the host page’s worker and passes on the clicked check', async () => {
  const onCheckClick = vi.fn();
  await embed('CheckStubsListStandalone', { caid: 'A10071', workerId: '2', onCheckClick });
  await button(/^Dec/).first().click();
  expect(onCheckClick).toHaveBeenCalledOnce();
  expect(onCheckClick.mock.calls[0]![1].payee.workerNameLast).toBe('Bennett');
});

test('A check’s menu is disabled while its action runs, and explains unavailable actions', async () => {
  const work = promiseWithResolvers();
  draw(<CheckStubRowMenu isCheckVoidable={false} onItemClick={() => work.promise} testId="row" />);
  const trigger = page.getByTestId('row.trigger');
  await trigger.click();
  await expect.element(page.getByTestId('row.setUpAVoid')).toHaveAccessibleName(/ - /);
  await page.getByTestId('row.openPdf').click();
  await expect.element(trigger).toBeDisabled();
  work.resolve();
  await expect.element(trigger).toBeEnabled();
});

test('The dashboard omits check stubs with missing values', async () => {
  const { alter, user } = signInToSandbox('employee');
  const summary = () => loadLatestStubs('A10071', user.guid);
  expect(await summary()).toHaveLength(2);
  alter('/checkstubpreviews', (answer) => {
    const [first, { netPayAmount: _amount, ...second }] = recordsIn(answer.data);
    answer.data = [{ ...first, payPeriodPk: null }, second];
  });
  expect(await summary()).toEqual([]);
});

test('A check shows as Processed until its check date, then as Paid', async () => {
  const { alter } = await openApplication(checkStubsManifest, 'CHECK_STUBS_EMP', 'employee');
  alter('/checkstubs', (answer) => {
    const [latest, former] = recordsIn(answer.data);
    answer.data = [
      { ...latest, checkDate: addDays(today(), 1) },
      { ...former, checkDate: today() },
    ];
  });
  await page.getByRole('searchbox').fill('1');
  await expect.element(page.getByRole('row', { name: /10121 .* Processed/ })).toBeVisible();
  await expect.element(page.getByRole('row', { name: /10001 .* Paid/ })).toBeVisible();
});
