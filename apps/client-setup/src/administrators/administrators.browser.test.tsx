import { UserCancellationError } from '@vandrel/framework/errors';
import { tellChange } from '@vandrel/framework/eventing';
import { askBeforeLeaving } from '@vandrel/framework/open-outside';
import { openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { ADMINISTRATORS_CHANGED } from '../client';
import { manifest } from '../manifest';

type Visitor = Awaited<ReturnType<typeof openAdministrators>>;
function openAdministrators() {
  vi.stubGlobal('vandrelDynamic', {
    landing: { featureSwitches: { CSO_MULTIACTOR_TOGGLE: true } },
  });
  return openApplication(manifest, 'CsoInviteAdminApp', 'owner');
}
const button = (name: string) => page.getByRole('button', { name, exact: true }).last();
/** The start of the address to which changes of an administrator are sent. */
const userAddress = '/users/guid-';

test('An invitation is sent only once if its response is lost', async () => {
  const { loseNextAnswer, bodiesSentTo } = await openAdministrators();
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

test('A user who is already an administrator can’t be invited again', async () => {
  const { bodiesSentTo } = await openAdministrators();
  await button('Invite administrator').click();
  await page.getByLabelText('First name').fill('Otto');
  await page.getByLabelText('Last name').fill('Quince');
  await page.getByLabelText('Email address').fill('odile.quince@example.com');
  await page.getByLabelText('Role').selectOptions('HR administrator');
  await button('Invite').click();
  await expect
    .element(page.getByText('odile.quince@example.com belongs to someone who already has access.'))
    .toBeVisible();
  expect(bodiesSentTo('/users')).toEqual([]);
});

test('Giving up your own role needs confirmation, and the last super administrator can’t do it', async () => {
  const { bodiesSentTo } = await openAdministrators();
  await page.getByText('Odile Quince').click();
  await page.getByLabelText('Role').selectOptions('Payroll administrator');
  await button('Save').click();
  await button('Cancel').click();
  expect(bodiesSentTo(userAddress)).toEqual([]);
  await button('Save').click();
  await button('Give up role').click();
  await expect.element(page.getByText('Your company needs a super administrator')).toBeVisible();
  await button('OK').click();
  await expect.element(page.getByLabelText('Role')).toHaveValue('PAYROLL_ADMIN');
});

/** The service saves the user's next change, but its response is lost. */
const loseSaveResponse = (conditions: Visitor['conditions'], address: string) =>
  conditions.add({ address, method: 'PATCH', status: 500, isDone: true, times: 1 });

test('The page reloads after users give up their own role, even if the response is lost', async () => {
  const pageIsLeft = vi.fn(() => Promise.reject(new UserCancellationError('This page stays.')));
  askBeforeLeaving(pageIsLeft);
  const { bodiesSentTo, conditions } = await openAdministrators();
  const userGivesRole = async (name: string, role: string) => {
    await page.getByRole('button', { name }).click();
    await page.getByLabelText('Role').selectOptions(role);
    await button('Save').click();
  };
  await userGivesRole('Sam Rye', 'Super administrator');
  await expect.poll(() => bodiesSentTo(userAddress)).toHaveLength(1);
  expect(pageIsLeft).not.toHaveBeenCalled();
  loseSaveResponse(conditions, '/users/guid-owner');
  await userGivesRole('Odile Quince', 'Payroll administrator');
  await button('Give up role').click();
  await expect.poll(() => pageIsLeft.mock.calls).toHaveLength(1);
});

test('Editing an administrator keeps an unlisted role, a foreign phone number and a missing last name', async () => {
  const { bodiesSentTo, alter } = await openAdministrators();
  alter('/v1/companies/', ({ content }) => {
    for (const administrator of [content].flat())
      Object.assign(administrator, {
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
  await expect
    .poll(() => bodiesSentTo(userAddress))
    .toEqual([[{ op: 'replace', path: '/firstName', value: 'Odette' }]]);
});

test('A saved change is recognized after a lost response, even if the service formats it differently', async () => {
  const { conditions } = await openAdministrators();
  await page.getByText('Sam Rye').click();
  await page.getByLabelText('First name').fill('Samuel ');
  await page.getByLabelText('Phone').fill('+1 (614) 555-0155');
  loseSaveResponse(conditions, userAddress);
  await button('Save').click();
  await expect.element(page.getByText('Samuel Rye')).toBeVisible();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
});

test('Only changed fields are sent, but a phone number is always sent whole', async () => {
  const { bodiesSentTo } = await openAdministrators();
  await page.getByText('Odile Quince').click();
  await page.getByLabelText('Phone').fill('614.555.0199');
  await button('Save').click();
  await expect.element(page.getByText('(614) 555-0199')).toBeVisible();
  expect(bodiesSentTo(userAddress)).toEqual([
    [
      { op: 'replace', path: '/primaryTelephone/country', value: '1' },
      { op: 'replace', path: '/primaryTelephone/areaCode', value: '614' },
      { op: 'replace', path: '/primaryTelephone/number', value: '5550199' },
    ],
  ]);
});
