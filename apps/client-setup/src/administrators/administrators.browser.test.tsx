import { UserCancellationError } from '@vandrel/framework/errors';
import { tellChange } from '@vandrel/framework/eventing';
import { askBeforeLeaving } from '@vandrel/framework/open-outside';
import { openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { ADMINISTRATORS_CHANGED } from '../client';
import { manifest } from '../manifest';

function open() {
  vi.stubGlobal('vandrelDynamic', { landing: { featureSwitches: { CSO_MULTIACTOR_TOGGLE: true } } });
  return openApplication(manifest, 'CsoInviteAdminApp', 'owner');
}
const button = (name: string) => page.getByRole('button', { name, exact: true }).last();
const changes = '/users/guid-';

test('an invitation whose answer is lost is sent once', async () => {
  const { loseNextAnswer, bodiesSentTo } = await open();
  await button('Invite administrator').click();
  await page.getByLabelText('First name').fill('Wilma');
  await page.getByLabelText('Last name').fill('Storch');
  await page.getByLabelText('Email address').fill('Wilma@example.com');
  await page.getByLabelText('Role').selectOptions('HR administrator');
  loseNextAnswer('/users/invite', 500);
  await button('Invite').click();
  await expect.element(page.getByText('Wilma Storch')).toBeVisible();
  await expect.element(page.getByText('Invited', { exact: true })).toBeVisible();
  expect(bodiesSentTo('/users/invite')).toHaveLength(1);
});

test('somebody who is an administrator already isn’t invited once more, nor given another role', async () => {
  const { bodiesSentTo } = await open();
  await button('Invite administrator').click();
  await page.getByLabelText('First name').fill('Otto');
  await page.getByLabelText('Last name').fill('Quince');
  await page.getByLabelText('Email address').fill('odile.quince@example.com');
  await page.getByLabelText('Role').selectOptions('HR administrator');
  await button('Invite').click();
  await expect.element(page.getByText('odile.quince@example.com belongs to someone who already has access.')).toBeVisible();
  expect(bodiesSentTo('/users')).toEqual([]);
});

test('whoever gives up their own role is asked first; the last super administrator keeps it', async () => {
  const { bodiesSentTo } = await open();
  await page.getByText('Odile Quince').click();
  await page.getByLabelText('Role').selectOptions('Payroll administrator');
  await button('Save').click();
  await button('Cancel').click();
  expect(bodiesSentTo(changes)).toEqual([]);
  await button('Save').click();
  await button('Give up role').click();
  await expect.element(page.getByText('Your company needs a super administrator')).toBeVisible();
  await button('OK').click();
  await expect.element(page.getByLabelText('Role')).toHaveValue('PAYROLL_ADMIN');
});

test('whoever has given up their own role finds themselves in a new page, also where nobody answers that they have', async () => {
  const leave = vi.fn(() => Promise.reject(new UserCancellationError('This page stays.')));
  askBeforeLeaving(leave);
  const { bodiesSentTo, conditions } = await open();
  const give = async (name: string, role: string) => {
    await page.getByRole('button', { name }).click();
    await page.getByLabelText('Role').selectOptions(role);
    await button('Save').click();
  };
  await give('Sam Rye', 'Super administrator');
  await expect.poll(() => bodiesSentTo(changes)).toHaveLength(1);
  expect(leave).not.toHaveBeenCalled();
  conditions.add({ address: '/users/guid-owner', method: 'PATCH', status: 500, isDone: true });
  await give('Odile Quince', 'Payroll administrator');
  await button('Give up role').click();
  await expect.poll(() => leave.mock.calls).toHaveLength(1);
});

test('whoever has a role or a phone number that isn’t given here, and one name only, keeps them', async () => {
  const { bodiesSentTo, alter } = await open();
  alter('/v1/companies/', ({ content }) => {
    for (const one of [content].flat())
      Object.assign(one, {
        lastName: '',
        role: { id: 'ACCOUNTANT' },
        primaryTelephone: { country: '49', areaCode: '30', number: '12345' },
      });
  });
  tellChange(ADMINISTRATORS_CHANGED);
  await page.getByText('Odile', { exact: true }).click();
  await expect.element(page.getByLabelText('Role')).toHaveDisplayValue('Another role');
  await page.getByLabelText('First name').fill('Odette');
  await button('Save').click();
  await expect.poll(() => bodiesSentTo(changes)).toEqual([[{ op: 'replace', path: '/firstName', value: 'Odette' }]]);
});

test('a change whose answer is lost is found, also where the service writes it in its own way', async () => {
  const { conditions } = await open();
  await page.getByText('Sam Rye').click();
  await page.getByLabelText('First name').fill('Samuel ');
  await page.getByLabelText('Phone').fill('+1 (614) 555-0155');
  conditions.add({ address: changes, method: 'PATCH', status: 500, isDone: true, times: 1 });
  await button('Save').click();
  await expect.element(page.getByText('Samuel Rye')).toBeVisible();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
});

test('only what was changed is sent, of a telephone number all of it', async () => {
  const { bodiesSentTo } = await open();
  await page.getByText('Odile Quince').click();
  await page.getByLabelText('Phone').fill('614.555.0199');
  await button('Save').click();
  await expect.element(page.getByText('(614) 555-0199')).toBeVisible();
  expect(bodiesSentTo(changes)).toEqual([
    [
      { op: 'replace', path: '/primaryTelephone/country', value: '1' },
      { op: 'replace', path: '/primaryTelephone/areaCode', value: '614' },
      { op: 'replace', path: '/primaryTelephone/number', value: '5550199' },
    ],
  ]);
});
