import { inject } from '@vandrel/framework/injector';
import { SubappManager } from '@vandrel/framework/subapps';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { linkRows } from './link-rows';

const open = (username = 'admin') =>
  openApplication(manifest, 'CompanyVerificationAdmApp', username);

test('Rows keep the order of the records, and show a dash for a missing date', () => {
  const link = { userId: 'U', workerId: 'W', caid: 'A' };
  const [verified, elsewhere, open] = linkRows([
    { ...link, id: 'c', verification: 'VERIFIED', hireDate: '2024-02-05' },
    { ...link, id: 'a', explicitlyLinkedToOther: true, otherLinkedUserId: 'V' },
    { ...link, id: 'b' },
  ]);
  expect(verified).toMatchObject({
    id: 'row-0',
    hireDate: 'Feb 5, 2024',
    status: 'VERIFIED',
    explicitlyLinkedToOther: false,
  });
  expect(elsewhere).toMatchObject({
    id: 'row-1',
    hireDate: '-',
    status: 'ELSEWHERE',
    explicitlyLinkedToOther: true,
  });
  expect(open).toMatchObject({
    id: 'row-2',
    hireDate: '-',
    status: 'OPEN',
    explicitlyLinkedToOther: false,
  });
  expect(linkRows()).toEqual([]);
});

test.each([
  ['CompanyVerificationAdmApp', 'admin'],
  ['SystemBanks', 'staff'],
])(
  'The application %s opens, and the portal stops waiting for it to load',
  async (id, username) => {
    await openApplication(manifest, id, username);
    expect(inject(SubappManager).isAwaited(id)).toBe(false);
  },
);

test('Wrong, used and expired passcodes are refused, and the right one verifies a record once', async () => {
  const { world, loseNextAnswer } = await open();
  const admin = world.users.find(({ username }) => username === 'admin')!;
  const record = world.book('links', 'A10071').linksOf(admin)[0]!;
  await button('Verify Tern Street Clinic').click();
  await button('Send passcode').click();
  const latestPasscode = () => world.outbox.at(-1)!.text!.slice(0, 6);
  await expect.element(page.getByLabelText('Passcode')).toBeVisible();
  const enter = async (typed: string, message: string) => {
    await page.getByLabelText('Passcode').fill(typed);
    await button('Verify').click();
    await expect.element(page.getByText(message)).toBeVisible();
  };
  const wrongPasscode = latestPasscode() === '123456' ? '654321' : '123456';
  const wrongAttempts = () => record.sentPasscodes.at(-1)!.wrongAttempts;
  await enter(wrongPasscode, 'This passcode isn’t right.');
  await expect.poll(wrongAttempts).toBe(1);
  await enter(wrongPasscode, 'This passcode isn’t right.');
  await expect.poll(wrongAttempts).toBe(2);
  await enter(wrongPasscode, 'You’ve entered too many wrong passcodes.');

  const sendAnother = async () => {
    const before = world.outbox.length;
    await button('Send a new one').click();
    await expect.poll(() => world.outbox).toHaveLength(before + 1);
    await expect.element(page.getByLabelText('Passcode')).toHaveValue('');
  };
  await sendAnother();
  const inElevenMinutes = new Date(Date.now() + 11 * 60_000);
  world.setClock(inElevenMinutes);
  await enter(latestPasscode(), 'This passcode has expired.');
  await sendAnother();
  loseNextAnswer('/verification');
  await enter(latestPasscode(), 'The record is verified.');
  expect(record.verification).toBe('VERIFIED');
  await expect.element(button('Verify Tern Street Clinic')).not.toBeInTheDocument();
});

test('Users can decline or remove a record after a confirmation', async () => {
  const { bodiesSentTo, loseNextAnswer } = await open();
  await button('This isn’t me Tern Street Clinic').click();
  await button('Close').click();
  expect(bodiesSentTo('/decline')).toEqual([]);
  await button('This isn’t me Tern Street Clinic').click();
  loseNextAnswer('/decline');
  await button('Don’t verify').click();
  await expect.element(page.getByText('This record is marked as not yours.')).toBeVisible();
  await expect.element(page.getByText('Not yours', { exact: true })).toBeVisible();
  await button('Remove Tern Street Clinic').click();
  await button('Remove').click();
  await expect.element(page.getByText('Tern Street Clinic')).not.toBeInTheDocument();
  // The record has no phone number or email address to which a passcode could be sent.
  await button('Verify Heron Bay Dental').click();
  await expect.element(page.getByText('We can’t send you a passcode')).toBeVisible();
});
