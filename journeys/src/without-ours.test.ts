import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { atPayEntry, button, hoursOf, services, signIn, visitor } from './walk';

const busy = ':is(zrt-busy-indicator[busy], zrt-skeletal-loader, [aria-busy=true])';

/** Nothing has failed, and no figure is missing where one should be. */
async function expectWhole(page: Page, where: string) {
  await page.getByRole('heading', { level: 1 }).first().waitFor();
  await expect.poll(() => page.locator(busy).filter({ visible: true }).count()).toBe(0);
  const failures = await page.locator('[role=alert]:has(.qel-failure-action)').allInnerTexts();
  const odd = (await page.locator('body').innerText()).match(/.{0,40}\b(NaN|undefined|Invalid Date)\b.{0,40}/g) ?? [];
  expect([where, ...failures, ...odd]).toEqual([where]);
}

/** Each application by its id, with the ways into its tabs, drawers and dialogs. Whoever adds one adds its line. */
const applications: [username: string, application: string, ways: readonly string[]][] = [
  ['admin', 'DASHBOARD', []],
  ['admin', 'PAYROLL_HTML', ['Check stubs', 'Void a check', 'Automatic checks']],
  ['admin', 'PAYROLL_REMEDIATION', []],
  [
    'admin',
    'TAA_ADMIN',
    ['Overview > Edit', 'Status board > Punches', 'Status board > Alvarez, Marisol', 'Time cards > Approve time cards'],
  ],
  ['admin', 'CHECK_STUBS_ADM', ['Alvarez, Marisol']],
  ['admin', 'OutstandingApprovalsRemediationApp', []],
  ['admin', 'TASKS', ['Add a task', 'Confirm year-end bonuses']],
  [
    'admin',
    'COMPANY_DIR_ADM',
    ['Bank changes to approve', 'Review onboarding', "O'Keeffe, Siobhán > View the request", 'Alvarez Ibarra, Marisol > Trainings'],
  ],
  ['admin', 'COMPANY_HTML', ['Show what’s in it', 'Change Checks and reports', 'Send elsewhere once > Add an address']],
  ['admin', 'COMPANY_DOCS', ['Document library', 'Closing checklistPDF']],
  ['employee', 'DASHBOARD', []],
  ['employee', 'TAHTML_EMP', ['All time off', 'Change', 'Calendar > When you can work', 'Calendar > Sync calendar']],
  ['employee', 'CHECK_STUBS_EMP', []],
  ['employee', 'MY_DOCS', ['Offer letterPDF']],
  ['bookkeeper', 'TAHTML_EMP', []],
  ['staff', 'PAYROLL_STATUS_MANAGER', []],
];

test.each(applications)(
  'as %s, %s is whole without anything that only the sample services know',
  async (username, application, ways) => {
    const start = await visitor();
    await services(start, { withoutOurs: true });
    await signIn(start, username);
    await start.getByRole('navigation').getByRole('link').first().waitFor();
    for (const way of ['', ...ways]) {
      const page = await start.context().newPage();
      await page.goto(`/#?app=${application}&clients=A10071`);
      for (const step of way.split(' > ').filter(Boolean)) {
        const named = { name: step, exact: true };
        await page.getByRole('tab', named).or(page.getByRole('button', named)).or(page.getByRole('link', named)).first().click();
      }
      await expectWhole(page, `${application}: ${way}`);
      await page.close();
    }
  },
  60_000,
);

test('without it, too, people are paid and their payroll is submitted', async () => {
  const page = await atPayEntry();
  await services(page, { withoutOurs: true });
  await page.reload();
  await hoursOf(page, 'Alvarez').fill('40');
  await button(page, 'Save').click();
  await button(page, 'Saved').waitFor();
  await button(page, 'All earnings').first().click();
  await expectWhole(page, 'Pay entry');
  await button(page, 'Check details').click();
  await page.getByRole('dialog').waitFor();
  await expectWhole(page, 'Check details');
  await page.keyboard.press('Escape');
  await button(page, 'Review and submit').click();
  await button(page, 'Submit payroll').click();
  await button(page, 'Submit payroll').last().click();
  await page.getByText('Your payroll is submitted').waitFor();
  await expectWhole(page, 'Submission');
});
