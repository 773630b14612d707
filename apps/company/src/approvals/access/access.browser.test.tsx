import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../../manifest';

const companyId = page.getByLabelText('Company ID');
const requestAddress = 'saveChangeRequestForUser';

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

async function requestAccessTo(id: string) {
  await companyId.fill(id);
  await button('Send request').click();
}

test('A company ID that is too short isn’t sent', async () => {
  const { bodiesSentTo } = await openDrawer('bookkeeper');
  await requestAccessTo('0088');
  await expect.element(page.getByText('Enter the 8 digits')).toBeVisible();
  expect(bodiesSentTo(requestAddress)).toEqual([]);
});

test('Each refusal shows its own message, and the user can then try another company ID', async () => {
  const { alter } = await openDrawer('bookkeeper');
  let refusalCode: string | undefined;
  alter(requestAddress, ({ data }) => {
    if (refusalCode) data.responseCode = refusalCode;
  });
  const expectRefusal = async (id: string, code: string, message: string) => {
    refusalCode = code;
    await requestAccessTo(id);
    await expect.element(page.getByText(message)).toBeVisible();
  };
  const unknownCompanyCodes = { '0099 0007': 'ClientCAcctGet104', '0099 0001': 'USR_REM_102' };
  for (const [id, code] of Object.entries(unknownCompanyCodes)) {
    await expectRefusal(id, code, 'We couldn’t find a company with this ID.');
    await expect.element(companyId).toHaveFocus();
    // The message is next to the field, not above the form.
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
  // Every object has a member with this name, so a careless lookup would find a message for it.
  const unknownCode = 'constructor';
  await expectRefusal('0099 0015', unknownCode, 'Your request wasn’t sent');

  refusalCode = undefined;
  await requestAccessTo('0088 1720');
  await expect.element(page.getByText('Your request has been sent.')).toBeVisible();
});

test('Only staff check who can approve before they send the request', async () => {
  const { bodiesSentTo } = await openDrawer('bookkeeper');
  await requestAccessTo('0088 1720');
  await expect.element(page.getByText('Your request has been sent.')).toBeVisible();
  expect(bodiesSentTo('canInternalAdminApprove')).toEqual([]);
});

test('Staff see who can approve once they enter a company ID, and name the person who asked for access', async () => {
  const { bodiesSentTo, loseNextAnswer } = await openDrawer('staff');
  // The ID is checked when the user leaves its field.
  const leaveCompanyId = () => page.getByLabelText('Message').click();
  await companyId.fill('0099 9999');
  await leaveCompanyId();
  await expect.element(page.getByText('We couldn’t find a company with this ID.')).toBeVisible();
  loseNextAnswer('canInternalAdminApprove');
  await companyId.fill('0088 1720');
  await leaveCompanyId();
  await expect.element(page.getByText('We couldn’t check this ID.')).toBeVisible();
  await companyId.click();
  await leaveCompanyId();
  await expect.element(page.getByText('A company administrator has to approve')).toBeVisible();
  await page.getByLabelText('Role').selectOptions('HR administrator');
  await page.getByLabelText('Requested by').fill('Bea Lindqvist');
  await button('Send request').click();
  await expect.poll(() => bodiesSentTo(requestAddress)).toHaveLength(1);
  expect(JSON.stringify(bodiesSentTo(requestAddress))).toContain(
    '"requestedRoleId":"HR_ADMIN","requestingClientContactName":"Bea Lindqvist"',
  );
});
