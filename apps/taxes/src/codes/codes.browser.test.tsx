import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../manifest';
import { taxApps, taxSwitches } from '../shared/codes';

const checkboxOf = (name: string) => page.getByRole('checkbox', { name: `Select ${name}` }).first();
/** Part of the address that codes are saved to. */
const codeAddress = '/workers/occupationCode';

beforeEach(() => {
  vi.stubGlobal('vandrelDynamic', {
    landing: { featureSwitches: { [taxSwitches.occupationCodes]: true } },
  });
});

async function chooseDuboisAndZhang() {
  const visitor = await openApplication(manifest, taxApps.occupationCodes);
  await checkboxOf('Dubois, Mathieu').click();
  await checkboxOf('Zhang, Xiu').click();
  await button('Assign occupation code').click();
  await expect.element(page.getByText('How do you want to assign the code?')).toBeVisible();
  return visitor;
}
async function findBakers() {
  await page.getByLabelText('Look up the occupation').click();
  await button('Continue').click();
  await button('Occupation: Select').click();
  await userEvent.keyboard('maker bread{Enter}');
  await expect.element(button('Occupation: 51-3011 Bakers')).toBeVisible();
}

test('A double click on Continue saves once and moves one step, and Back goes back one step', async () => {
  const { bodiesSentTo } = await chooseDuboisAndZhang();
  await button('Continue').click();
  await expect.element(page.getByText('Choose a method.')).toBeVisible();
  await findBakers();
  await button('Continue').dblClick();
  await expect.element(page.getByText('Is this the right occupation?')).toBeVisible();
  await button('Back').click();
  await expect.element(button('Occupation: 51-3011 Bakers')).toBeVisible();
  await button('Continue').click();
  await button('Save').dblClick();
  await expect.element(page.getByText('The code is saved')).toBeVisible();
  expect(bodiesSentTo(codeAddress)).toEqual([
    {
      occupationCode: expect.toSatisfy((code) => `${code}` === '513011'),
      workers: [
        expect.objectContaining({ suiRegId: 'OH-10071' }),
        expect.objectContaining({ suiRegId: 'OH-10071' }),
      ],
    },
  ]);
  await page.getByRole('link', { name: 'More employees without a code' }).click();
  await expect.element(page.getByText('Occupation codes saved: 2')).toBeVisible();
  await expect.element(checkboxOf('Tetteh, Kofi')).toBeVisible();
  expect(checkboxOf('Dubois, Mathieu').query()).toBeNull();
});

test('An employee who has got a code from a colleague keeps it, and the others get theirs', async () => {
  const { bodiesSentTo, world } = await chooseDuboisAndZhang();
  await findBakers();
  await button('Continue').click();
  const { workers } = world.book('taxes', 'A10071');
  const { workerId, regId } = workers.withoutCode.find(
    ({ demographic }) => demographic.displayLastName === 'Dubois',
  )!.workerSOCCode;
  workers.giveCode({ workers: [{ workerId, suiRegId: regId }], occupationCode: '351011' });
  await button('Save').click();
  await expect.element(page.getByText('The code is saved')).toBeVisible();
  expect(bodiesSentTo(codeAddress).map(({ workers }) => workers.length)).toEqual([1]);
});

test('An employee who lacks a code in two states is counted once', async () => {
  await openApplication(manifest, taxApps.occupationCodes);
  await checkboxOf('Moreno, Mateo').click();
  await page.getByRole('checkbox', { name: 'Select Moreno, Mateo' }).last().click();
  await button('Assign occupation code').click();
  await expect.element(page.getByText('Employees selected: 1')).toBeVisible();
});

test('A failed save shows an error and keeps the user’s choice', async () => {
  const { conditions } = await chooseDuboisAndZhang();
  await findBakers();
  await button('Continue').click();
  conditions.add({ address: codeAddress, status: 500, times: 1 });
  await button('Save').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await expect.element(page.getByText('51-3011 Bakers')).toBeVisible();
  expect(inject(FormManager).hasUnsavedWork).toBe(true);
  await button('Save').click();
  await expect.element(page.getByText('The code is saved')).toBeVisible();
  expect(inject(FormManager).hasUnsavedWork).toBe(false);
});

test('A user can type an occupation code that isn’t in the list, and Finish later sends nothing', async () => {
  const { bodiesSentTo, conditions } = await chooseDuboisAndZhang();
  conditions.add({ address: '/occupations', status: 500 });
  await page.getByLabelText('Look up the occupation').click();
  await button('Continue').click();
  await button('Continue').click();
  await expect.element(page.getByText('Choose the occupation first.')).toBeVisible();
  await button('Enter a code instead').click();
  const field = page.getByLabelText('Occupation code');
  await field.fill('51-30');
  await button('Continue').click();
  await expect.element(page.getByText('Enter six digits, such as 51-3011.')).toBeVisible();
  await field.fill('513099');
  await button('Continue').click();
  await expect.element(page.getByText('51-3099')).toBeVisible();
  await button('Finish later').click();
  await expect.element(checkboxOf('Dubois, Mathieu')).not.toBeChecked();
  expect(bodiesSentTo(codeAddress)).toEqual([]);
});

test('Users with read-only access see who lacks an occupation code, but can’t select anyone', async () => {
  await openApplication(manifest, taxApps.occupationCodes, 'bookkeeper');
  await expect.element(page.getByText('Dubois, Mathieu')).toBeVisible();
  expect(page.getByRole('checkbox').elements()).toEqual([]);
});
