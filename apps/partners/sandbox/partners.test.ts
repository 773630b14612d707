import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import type { IntegratedApplication } from '../src/records/applications';

const { ask, jsonOf } = sandboxPerTest('admin');

const applications = '/connectedapps-rem/companies/A10071/applications';
const stateOf = async (id: string) => {
  const allApplications = await jsonOf('admin', `GET ${applications}`);
  const { connectionStatus, connectionSubstatus, createdByUser } = allApplications.find(
    (one: IntegratedApplication) => one.id === id,
  );
  return [connectionStatus, connectionSubstatus, createdByUser];
};
const pageOf = (id: string) =>
  `/sandbox/outside/partners/${id}?display-id=0071%204482&mode=chromeless`;

test('An authorized user connects a partner step by step on its page', async () => {
  // This user may see the page, but not connect the partner.
  const answer = await ask('cbennett', `GET ${pageOf('rosterrow')}&lang=%3Cb%3E`);
  const page = await answer.text();
  expect(page).toContain('<th>lang<td>&lt;b&gt;');
  expect(page).not.toContain('<form');
  expect((await ask('cbennett', `POST ${pageOf('rosterrow')}`)).status).toBe(403);
  expect((await ask('employee', `GET ${pageOf('rosterrow')}`)).status).toBe(403);

  for (const state of [
    ['PENDING', undefined],
    ['CONNECTED', 'TAA_SETUP_NEEDED'],
    ['CONNECTED', undefined],
    ['CONNECTED', undefined],
  ]) {
    await ask('admin', `POST ${pageOf('rosterrow')}`);
    expect(await stateOf('rosterrow')).toEqual([...state, 'Nora Okafor']);
  }
  await ask('admin', `POST ${pageOf('bluebird')}`);
  expect(await stateOf('bluebird')).toEqual(['CONNECTED', undefined, 'Cole Bennett']);
  // An application that isn't available yet has no next step.
  await ask('admin', `POST ${pageOf('harbor')}`);
  expect(await stateOf('harbor')).toEqual(['READY', undefined, undefined]);
});

test('“See offers” stays among an employee’s tasks until it is completed', async () => {
  const checkup = '/empwellnesstasks-rem/api/me/caid/A10071/annual-checkup-tasks';
  const namesFor = async (username: string) => {
    const { content } = await jsonOf(username, `GET ${checkup}`);
    return content?.assignedTasks.map((one: any) => one.categorizedTask.task.name);
  };
  expect(await namesFor('employee')).toEqual(['TAKE_TRAINING', 'TAKE_TRAINING', 'SEE_OFFERS']);
  await ask('employee', 'PATCH /empwellnesstasks-rem/api/me/offers-task/complete');
  expect(await namesFor('employee')).toEqual(['TAKE_TRAINING', 'TAKE_TRAINING']);
  expect(await namesFor('bookkeeper')).toContain('SEE_OFFERS');
  expect(await namesFor('starter')).toEqual([]);
  expect(await namesFor('admin')).toBeUndefined();
});

test('Offers are only for the company’s own employees, and nobody sees another person’s pay balance', async () => {
  expect(await jsonOf('admin', 'GET /employeewellness-rem/v1/offers')).toEqual([]);
  const balance = 'GET /payondemand-rem/accessibleBalance';
  expect(await jsonOf('bookkeeper', `${balance}?caid=A10071`)).toEqual([
    { data: { accessibleBalanceAmount: null } },
  ]);
  for (const query of ['', '?caid=A10120', '?caid=A10071&caid=A10120'])
    expect((await ask('employee', balance + query)).status).toBe(403);

  const refer = (applicationLocaleKey: string) =>
    ask('employee', 'POST /employeewellness-rem/v1/referrals', { applicationLocaleKey });
  const referral = await refer('paypaldirectdeposit');
  const { referralUrlWithRedirect } = await referral.json();
  expect((await ask('employee', `GET ${referralUrlWithRedirect}`)).status).toBe(200);
  expect((await refer('goskills')).status).toBe(400);
  expect((await refer('nobody')).status).toBe(404);
});
