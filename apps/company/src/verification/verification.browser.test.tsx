import { inject } from '@vandrel/framework/injector';
import { SubappManager } from '@vandrel/framework/subapps';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { linkRows } from './link-rows';

const open = (username = 'admin') => openApplication(manifest, 'CompanyVerificationAdmApp', username);

test('rows keep the order of the records, and say what a record leaves out', () => {
  const link = { userId: 'U', workerId: 'W', caid: 'A' };
  const all = linkRows([
    { ...link, id: 'c', verification: 'VERIFIED', hireDate: '2024-02-05' },
    { ...link, id: 'a', explicitlyLinkedToOther: true, otherLinkedUserId: 'V' },
    { ...link, id: 'b' },
  ]);
  expect(all.map(({ id, hireDate, status, explicitlyLinkedToOther }) => [id, hireDate, status, explicitlyLinkedToOther])).toEqual([
    ['row-0', 'Feb 5, 2024', 'VERIFIED', false],
    ['row-1', '-', 'ELSEWHERE', true],
    ['row-2', '-', 'OPEN', false],
  ]);
  expect(linkRows()).toEqual([]);
});

test.each([
  ['CompanyVerificationAdmApp', 'admin'],
  ['SystemBanks', 'staff'],
])('%s comes forward: the portal waits for it no longer', async (id, username) => {
  await openApplication(manifest, id, username);
  expect(inject(SubappManager).isAwaited(id)).toBe(false);
});

test('a passcode may be wrong, used up or too old; the right one verifies a record once, though its answer is lost', async () => {
  const { world, loseNextAnswer } = await open();
  const [record] = world.book('links', 'A10071').linksOf(world.users.find(({ username }) => username === 'admin')!);
  await button('Verify Tern Street Clinic').click();
  await button('Send passcode').click();
  const passcode = () => /^\d{6}/.exec(world.outbox.at(-1)!.text!)![0];
  await expect.element(page.getByLabelText('Passcode')).toBeVisible();
  const enter = async (typed: string, said: string) => {
    await page.getByLabelText('Passcode').fill(typed);
    await button('Verify').click();
    await expect.element(page.getByText(said)).toBeVisible();
  };
  const wrong = passcode() === '123456' ? '654321' : '123456';
  for (const times of [1, 2]) {
    await enter(wrong, 'This passcode isn’t right.');
    await expect.poll(() => record!.sent.at(-1)!.wrong).toBe(times);
  }
  await enter(wrong, 'You’ve entered too many wrong passcodes.');

  const sendAnother = async () => {
    const before = world.outbox.length;
    await button('Send a new one').click();
    await expect.poll(() => world.outbox).toHaveLength(before + 1);
    await expect.element(page.getByLabelText('Passcode')).toHaveValue('');
  };
  await sendAnother();
  world.setClock(new Date(Date.now() + 11 * 60_000));
  await enter(passcode(), 'This passcode has expired.');
  await sendAnother();
  loseNextAnswer('/verification');
  await enter(passcode(), 'The record is verified.');
  expect(record!.verification).toBe('VERIFIED');
  await expect.element(button('Verify Tern Street Clinic')).not.toBeInTheDocument();
});

test('what isn’t theirs is declined, and what they no longer want removed, each after a question', async () => {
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
