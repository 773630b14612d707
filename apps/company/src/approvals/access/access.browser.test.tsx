import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../../manifest';

const companyId = page.getByLabelText('Company ID');

async function openDrawer(username: string) {
  const visitor = await openApplication(manifest, 'ApprovalsApp', username);
  await inject(DrawerManager).openDrawer(
    'vandrel.app.company.drawers.companyLinkRequestDrawer',
    'appDrawer',
    {},
  );
  await expect.element(companyId).toBeVisible();
  return visitor;
}

test('An error about a company ID stays visible until the user enters another ID', async () => {
  const { alter, bodiesSentTo } = await openDrawer('bookkeeper');
  let refusalCode = '';
  alter('saveChangeRequestForUser', (answer) => {
    const reply = answer.data ?? answer;
    if (refusalCode) Object.assign(reply, { responseCode: refusalCode });
  });
  const expectRefusal = async (id: string, code: string, message: string) => {
    refusalCode = code;
    await companyId.fill(id);
    await button('Send request').click();
    await expect.element(page.getByText(message)).toBeVisible();
  };
  await companyId.fill('0088');
  await button('Send request').click();
  await expect.element(page.getByText('Enter the 8 digits')).toBeVisible();
  expect(bodiesSentTo('saveChangeRequestForUser')).toEqual([]);
  const unknownCompanyCodes = { '0099 0007': 'ClientCAcctGet104', '0099 0001': 'USR_REM_102' };
  for (const [id, code] of Object.entries(unknownCompanyCodes)) {
    await expectRefusal(id, code, 'We couldn’t find a company with this ID.');
    await expect.element(companyId).toHaveFocus();
    expect(document.querySelector('.qel-drawer .qel-alert')).toBeNull();
  }
  await expectRefusal('0099 0011', 'Already Requested', 'You’ve already requested access');
  await expectRefusal('0099 0012', 'Already Linked', 'You already have access');
  await expectRefusal(
    '0099 0013',
    'ClientLinkRejectedOnboardingState',
    'This company isn’t ready yet',
  );
  await expectRefusal('0099 0014', 'USR_REM_120', 'Your account has changed');
  await expect.element(button('Reload the page')).toBeVisible();
  await expectRefusal('0099 0015', 'constructor', 'Your request wasn’t sent');

  refusalCode = '';
  await companyId.fill('0088 1720');
  await button('Send request').click();
  await expect.element(page.getByText('Your request has been sent.')).toBeVisible();
  // Only staff send this request.
  expect(bodiesSentTo('canInternalAdminApprove')).toEqual([]);
});

test('Staff see who can approve once they enter a company ID, and name the person who asked for access', async () => {
  const { bodiesSentTo, loseNextAnswer } = await openDrawer('staff');
  await companyId.fill('0099 9999');
  await page.getByLabelText('Message').click();
  await expect.element(page.getByText('We couldn’t find a company with this ID.')).toBeVisible();
  loseNextAnswer('canInternalAdminApprove');
  await companyId.fill('0088 1720');
  await page.getByLabelText('Message').click();
  await expect.element(page.getByText('We couldn’t check this ID.')).toBeVisible();
  await companyId.click();
  await page.getByLabelText('Message').click();
  await expect.element(page.getByText('A company administrator has to approve')).toBeVisible();
  await page.getByLabelText('Role').selectOptions('HR administrator');
  await page.getByLabelText('Requested by').fill('Bea Lindqvist');
  await button('Send request').click();
  await expect.poll(() => bodiesSentTo('saveChangeRequestForUser')).toHaveLength(1);
  expect(JSON.stringify(bodiesSentTo('saveChangeRequestForUser'))).toContain(
    '"requestedRoleId":"HR_ADMIN","requestingClientContactName":"Bea Lindqvist"',
  );
});
