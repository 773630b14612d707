import type { Action, Visit } from '../../scripts/action';

const next = ({ page }: Visit) => page.getByRole('button', { name: 'next page' });

/** A payroll with five thousand payees, in pages. */
async function openList(visit: Visit) {
  const { page } = visit;
  await page.request.post(new URL('/sandbox/crew', page.url()).href, { data: { caid: 'A10071', count: 5000 } });
  await page.goto(new URL('/#?app=PAYROLL_HTML', page.url()).href);
  await page.reload();
  await page
    .getByRole('button', { name: /^Start payroll/ })
    .first()
    .click();
  await page.getByText('Enter everything myself').click();
  await page.getByRole('button', { name: 'Continue to pay' }).click();
  await page.getByRole('button', { name: 'Actions' }).click();
  await page.getByRole('button', { name: 'More options' }).click();
  await page.getByRole('button', { name: /^Preferences/ }).click();
  await page.getByLabel('Payees stand').selectOption('LIST');
  await page.getByRole('button', { name: 'Save', exact: true }).last().click();
  await page.getByRole('button', { name: 'Close' }).click();
  await next(visit).waitFor();
}

export const actions: Action[] = [
  {
    name: 'To the next page of five thousand payees',
    async prepare(visit) {
      if ((await next(visit).count()) === 0) await openList(visit);
      // Until the page that comes next has been loaded.
      await visit.page.waitForTimeout(500);
    },
    async act(visit) {
      await next(visit).click();
    },
    atMost: 1.5,
  },
];
