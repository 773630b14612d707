import { tellChange } from '@vandrel/framework/eventing';
import { askAs } from '@vandrel/sandbox/for-tests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../manifest';
import { TAX_AGENCIES_CHANGED } from '../shared/agency-client';
import { taxApps } from '../shared/codes';

const laborAgency = button(/^New York State Department of Labor/);
const option = (name: string | RegExp) => page.getByRole('radio', { name });
const taxAgency = button(/^New York State Department of Taxation/);
/** Part of the address that numbers are saved to. */
const numberAddress = '/taxpayerId';

const open = (username?: string) => openApplication(manifest, taxApps.agencies, username);

test('A tax ID has to match the agency’s format, and the next step opens only once it is saved', async () => {
  const { bodiesSentTo, conditions, loseNextAnswer } = await open();
  await taxAgency.click();
  await button('Continue').click();
  await expect.element(page.getByText('Choose one.')).toBeVisible();
  await option('Yes').click();
  await option('Yes, I have it').click();
  await button('Continue').click();

  const field = page.getByLabelText('Your withholding account number');
  await expect.element(page.getByText('Format: 12-3456789')).toBeVisible();
  await field.fill('12-34567');
  await button('Save and continue').click();
  await expect.element(page.getByText('Use the agency’s format, such as 12-3456789')).toBeVisible();
  await field.fill('');
  await userEvent.type(field, ' 12 345 67 80 ');
  conditions.add({ address: numberAddress, body: {}, times: 1 });
  await button('Save and continue').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await expect.element(field).toBeVisible();
  loseNextAnswer(numberAddress);
  await button('Save and continue').dblClick();
  await expect.element(page.getByText('12-3456780 is on file')).toBeVisible();
  expect(bodiesSentTo(numberAddress)).toEqual([
    { taxpayerIdNumber: '12-3456780' },
    { taxpayerIdNumber: '12-3456780' },
  ]);

  await button('Other agencies').click();
  await expect.element(page.getByText('Agencies on file (3)')).toBeVisible();
});

test('A tax ID that a colleague has entered is shown before the user can replace it', async () => {
  const visitor = await open();
  await taxAgency.click();
  await option('Yes').click();
  await option('Yes, I have it').click();
  await button('Continue').click();
  await page.getByLabelText('Your withholding account number').fill('98-7654321');
  const address = 'PUT /companytaxes-rem/company/A10071/agencies/NY-TAX/taxpayerId';
  await askAs(visitor, 'cbennett', address, { taxpayerIdNumber: '12-3456780' });
  await button('Save and continue').click();
  await expect.element(page.getByText('Someone else changed this to: 12-3456780')).toBeVisible();
  await button('Save and continue').click();
  await expect.element(page.getByText('98-7654321 is on file')).toBeVisible();
});

test('Registration continues once the user confirms the application, and resumes where the user left it', async () => {
  const { bodiesSentTo } = await open();
  await laborAgency.click();
  await option('Not yet').click();
  await button('Continue').click();
  await expect.element(page.getByText('How to register')).toBeVisible();
  await button('Finish later').click();
  await laborAgency.click();
  await expect.element(page.getByText('How to register')).toBeVisible();
  await button('Continue').click();
  await expect
    .element(page.getByText('Apply first, then check this. Or finish later.'))
    .toBeVisible();
  expect(bodiesSentTo('/application')).toEqual([]);
  await page.getByLabelText('Yes, our company has applied').click();
  await button('Continue').click();
  await expect.element(page.getByText('You’re done for now')).toBeVisible();
  expect(bodiesSentTo('/application')).toEqual([{ appliedFor: 'PENDING_APPLICATION' }]);
  await button('Done').click();
  await button(/^New York State Department of Labor.*Waiting for ID/).click();
  await expect
    .element(page.getByText('You’re waiting for your employer account number'))
    .toBeVisible();
});

test('If a colleague has entered the tax ID, registration shows it instead of waiting for it', async () => {
  const visitor = await open();
  await laborAgency.click();
  await option('Not yet').click();
  await button('Continue').click();
  await page.getByLabelText('Yes, our company has applied').click();
  const address = 'PUT /companytaxes-rem/company/A10071/agencies/NY-UI/taxpayerId';
  await askAs(visitor, 'cbennett', address, { taxpayerIdNumber: 'K-104-556677' });
  await button('Continue').click();
  await expect.element(page.getByText('K-104-556677 is on file')).toBeVisible();
  expect(visitor.bodiesSentTo('/application')).toEqual([]);
});

test('Replacing a tax ID needs confirmation, and a failure changes nothing', async () => {
  const { conditions } = await open();
  // Some services use other field names, and send numbers for texts that consist of digits.
  conditions.add({ address: '/companytaxes-rem', inOtherForms: true });
  tellChange(TAX_AGENCIES_CHANGED);
  await button('Ohio Department of Taxation').click();
  await button('Replace').click();
  await button('Keep it').click();
  await button('Replace').click();
  conditions.add({ address: numberAddress, status: 500, times: 1 });
  await button('Replace number').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await button('Replace number').dblClick();
  await expect
    .element(page.getByText('Is your company registered with this agency, or has it applied?'))
    .toBeVisible();
  await button('Finish later').click();
  await expect.element(button(/^Ohio Department of Taxation.*No ID yet/)).toBeVisible();
});

test('A tax ID that a colleague has changed is shown before the user can remove it', async () => {
  const visitor = await open();
  await button('Ohio Department of Taxation').click();
  await button('Replace').click();
  const address = 'PUT /companytaxes-rem/company/A10071/agencies/OH-TAX/taxpayerId';
  await askAs(visitor, 'cbennett', address, { taxpayerIdNumber: '12-3456780' });
  await button('Replace number').click();
  await expect.element(page.getByText('Someone else changed this to: 12-3456780')).toBeVisible();
  await expect.element(page.getByText('We’ll remove 12-3456780 from your file now')).toBeVisible();
  await button('Replace number').click();
  await expect.element(page.getByText('Is your company registered with this agency')).toBeVisible();
});

test('Users with read-only access see each registration step locked, and can’t replace a tax ID', async () => {
  await open('bookkeeper');
  await button('Ohio Department of Taxation').click();
  await expect.element(page.getByText('About Ohio Department of Taxation')).toBeVisible();
  expect(button('Replace').query()).toBeNull();
  await page.getByRole('link', { name: 'State tax agencies' }).click();
  await taxAgency.click();
  await expect.element(page.getByText('You can’t change this')).toBeVisible();
  expect(page.getByRole('radio').elements()).toEqual([]);
});

test('The list of agencies is refreshed when an agency changes', async () => {
  const { alter } = await open();
  await expect.element(button(/^Ohio Department of Taxation/)).toBeVisible();
  alter('/agencies', (answer) => {
    // The field with the agency's name can have different names, so all fields are changed.
    for (const agency of answer.content ?? answer)
      for (const [key, value] of Object.entries(agency))
        agency[key] = /^Ohio Department of Tax/.test(`${value}`) ? 'Ohio Tax Office' : value;
  });
  tellChange(TAX_AGENCIES_CHANGED);
  await expect.element(button(/^Ohio Tax Office/)).toBeVisible();
});
