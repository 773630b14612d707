import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { userRecord } from '@vandrel/sandbox/services/landing';
import { expect, test } from 'vitest';
import { type CompanyLink, passcodeFaultIds } from '../../src/links/links';
import { requestSender } from '../request-sender';

const sandbox = sandboxPerTest('admin');
const ask = requestSender(sandbox);

const base = '/company-links-rem';
const linksOf = async (username: string): Promise<CompanyLink[]> =>
  (await ask(username, `GET ${base}/links`)).content;
const unansweredLinkOf = async (username: string) => {
  const links = await linksOf(username);
  return links.find(({ verification, email }) => !verification && email)!;
};
const sendPasscode = (username: string, { id }: CompanyLink, by = 'email') =>
  ask(username, `POST ${base}/links/${id}/passcode`, { by });
const verify = (username: string, { id }: CompanyLink, passcode: string) =>
  ask(username, `POST ${base}/links/${id}/verification`, { passcode });
const lastPasscode = () => /^\d{6}/.exec(sandbox.world.outbox.at(-1)!.text!)![0];
const passMinutes = (minutes: number) => sandbox.world.advanceClock(minutes * 60_000);

test('A passcode works only once, expires after some minutes and is blocked after three wrong attempts', async () => {
  const link = await unansweredLinkOf('admin');
  expect((await sendPasscode('admin', link)).content).toMatchObject({
    sentTo: 'n•••@example.com',
    length: 6,
    attempts: 3,
  });
  const formerPasscode = lastPasscode();
  await sendPasscode('admin', link, 'sms');
  const passcode = lastPasscode();
  const wrongPasscode = passcode === '000000' ? '111111' : '000000';
  expect((await verify('admin', link, formerPasscode)).ids).toEqual([passcodeFaultIds.wrong]);
  expect((await verify('admin', link, wrongPasscode)).ids).toEqual([passcodeFaultIds.wrong]);
  expect((await verify('admin', link, wrongPasscode)).ids).toEqual([
    passcodeFaultIds.tooManyAttempts,
  ]);
  expect((await verify('admin', link, passcode)).ids).toEqual([passcodeFaultIds.tooManyAttempts]);

  await sendPasscode('admin', link);
  passMinutes(11);
  expect((await verify('admin', link, lastPasscode())).ids).toEqual([passcodeFaultIds.expired]);
  await sendPasscode('admin', link);
  expect((await verify('admin', link, lastPasscode())).content.verification).toBe('VERIFIED');
  await sendPasscode('admin', link);
  expect((await sendPasscode('admin', link)).ids).toEqual([passcodeFaultIds.tooManySent]);
});

test('A record without contact details or linked to another user can’t be verified', async () => {
  const links = await linksOf('admin');
  const withoutContact = links.find(({ email, phone }) => !email && !phone)!;
  const linkedToOther = links.find(({ explicitlyLinkedToOther }) => explicitlyLinkedToOther)!;
  expect((await sendPasscode('admin', withoutContact)).ids).toEqual([passcodeFaultIds.noContact]);
  expect((await sendPasscode('admin', linkedToOther)).ids).toEqual([
    passcodeFaultIds.linkedToOther,
  ]);
  const declined = await ask('admin', `POST ${base}/links/${linkedToOther.id}/decline`, {});
  expect(declined.content.verification).toBe('DECLINED');
  expect((await sendPasscode('employee', withoutContact)).http).toBe(404);
  expect((await ask('admin', `DELETE ${base}/links/${linkedToOther.id}`)).http).toBe(204);
  const remaining = await linksOf('admin');
  expect(remaining.map(({ id }) => id)).not.toContain(linkedToOther.id);
});

test('A user who removes their employee record can verify it again and regains access', async () => {
  const marisol = sandbox.world.users.find(({ username }) => username === 'employee')!;
  const { weid, caids } = marisol;
  const links = await linksOf('employee');
  const own = links.find(({ verification }) => verification === 'VERIFIED')!;
  await ask('employee', `DELETE ${base}/links/${own.id}`);
  expect(marisol.caids).toEqual([]);
  const linksAfterwards = await linksOf('employee');
  const again = linksAfterwards.find(({ caid }) => caid === own.caid)!;
  await sendPasscode('employee', again);
  await verify('employee', again, lastPasscode());
  expect(marisol).toMatchObject({ kind: 'employee', weid, caids });
});

test('A user without a company gets access by verifying a record, until staff revoke it', async () => {
  const jonas = sandbox.world.users.find(({ username }) => username === 'newcomer')!;
  const companies = () =>
    userRecord(sandbox.world, jonas).clients.map(({ displayName }) => displayName);
  const link = await unansweredLinkOf('newcomer');
  await sendPasscode('newcomer', link);
  await verify('newcomer', link, lastPasscode());
  expect(companies()).toEqual([link.clientName]);
  const own = await ask(
    'newcomer',
    `GET /party-rem/companies/${link.caid}/people/${jonas.weid}/personal`,
  );
  expect(own.identity.ueid).toBe(jonas.guid);

  const path = `${base}/company/${link.caid}/links`;
  expect((await ask('group', `GET ${path}`)).http).toBe(403);
  expect((await ask('staff', `GET ${path}`)).content).toContainEqual(
    expect.objectContaining({ userName: 'Jonas Weiss' }),
  );
  await ask('staff', `POST ${path}/${link.id}/unverification`, {});
  expect(companies()).toEqual([]);
  expect((await unansweredLinkOf('newcomer')).id).toEqual(link.id);
});
