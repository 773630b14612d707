import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  expectAccessible,
  hoursField,
  payEntryPage,
  payee,
} from './walk';

test.each([
  [
    'a page of another server',
    { body: '<html><body>Sign in to the guest network</body></html>' },
    'Everything you entered is still here',
  ],
  ['an empty record', { body: {} }, 'Everything you entered is still here'],
  [
    'a refusal of the whole request',
    { refusal: 'Payroll is closed for maintenance.' },
    'Payroll is closed for maintenance.',
  ],
])(
  'If the service responds with %s, typed pay is kept and the next save works',
  async (_, condition, message) => {
    const page = await payEntryPage();
    await hoursField(page, 'Alvarez').fill('40');
    await addServiceCondition(page, { address: '/save', times: 1, ...condition });
    await button(page, 'Save').click();
    await page.getByText(message).waitFor();
    expect(await button(page, 'Saved').count()).toBe(0);
    await expectAccessible(page);
    await button(page, 'Save').click();
    await button(page, 'Saved').waitFor();
    await page.reload();
    await expect.poll(() => hoursField(page, 'Alvarez').inputValue()).toBe('40.00');
  },
);

test('One refused check doesn’t keep the other employees’ pay from being saved', async () => {
  const page = await payEntryPage();
  for (const name of ['Alvarez', 'Chowdhury', 'Dubois']) await hoursField(page, name).fill('40');
  // The service names the first check of the request, which belongs to Alvarez.
  await page.route(/\/save\?/, async (route) => {
    const [{ checks }] = route.request().postDataJSON().payees;
    const messages = [
      {
        messageId: 'PAY9',
        messageText: 'Leave it out.',
        messageStatus: 'ERROR',
        entityIdList: [checks[0].id],
      },
    ];
    await route.fulfill({ status: 422, json: { data: null, messages } });
    await page.unroute(/\/save\?/);
  });
  await button(page, 'Save').click();
  await payee(page, 'Dubois').getByText('Ready').waitFor();
  await payee(page, 'Chowdhury').getByText('Ready').waitFor();
  await payee(page, 'Alvarez').getByText('Leave it out.').waitFor();
  await expect.poll(() => hoursField(page, 'Alvarez').inputValue()).toMatch(/^40/);
});
