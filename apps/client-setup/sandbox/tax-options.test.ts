import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { taskNames, taxActivityNames, templateNames } from '../src/codes';
import type { OnboardingTemplate } from '../src/records';
import { answerWithMessageIds } from './answer-with-message-ids';

const sandbox = sandboxPerTest('owner');
const copl = '/onboarding-rem/copl/onboarding-clients';
const ask = (address: string, sent?: object | FormData, username = 'owner') =>
  answerWithMessageIds(sandbox.ask(username, address.replace(' ', ` ${copl}/`), sent));
/** Returns the status of the activity, and those of its tasks. */
async function loadOptionsActivity(caid: string) {
  const { content } = await ask(`GET ${caid}/progress`);
  const { activities } = (content.templates as OnboardingTemplate[]).find(
    ({ name }) => name === templateNames.taxes,
  )!;
  const { status, tasks } = activities.find(({ name }) => name === taxActivityNames.options)!;
  const statusOf = (taskName: string) => tasks.find(({ name }) => name === taskName)?.status;
  return {
    status,
    products: statusOf(taskNames.optionalProducts),
    address: statusOf(taskNames.physicalAddress),
  };
}

test('A street address is requested only while the legal address is a PO box', async () => {
  expect(await loadOptionsActivity('A10170')).toEqual({
    status: 'NOT_STARTED',
    products: 'CREATED',
    address: 'CREATED',
  });
  expect(await loadOptionsActivity('A10172')).toMatchObject({ status: 'COMPLETED' });
  const { addresses } = sandbox.world.book('company', 'A10170');
  const street = {
    postalAddressType: 'STREET_ADDRESS',
    address1: '8 King Street',
    city: 'Columbus',
    state: 'OHIO',
    postalCode: '43215',
    country: 'US',
  } as const;
  const { postalAddressType } = addresses.legal;
  addresses.moveLegal(street);
  expect(await loadOptionsActivity('A10170')).toMatchObject({ address: 'DISABLED' });
  addresses.moveLegal({ ...street, postalAddressType, poBoxNumber: '7' });
  expect(await loadOptionsActivity('A10170')).toMatchObject({ address: 'CREATED' });

  for (const address1 of ['P.O. Box 12', ''])
    expect(
      await ask('PUT A10170/physical-address', { address: { ...street, address1 } }),
    ).toMatchObject({ status: 422, ids: ['SETUP352'] });
  expect((await ask('GET A10170/physical-address')).content).toEqual({});
  expect(await ask('PUT A10170/physical-address', { address: street })).toMatchObject({
    status: 200,
    content: { address: street },
  });
});

test('The client has to answer every product offer, and can’t answer any other', async () => {
  const products = async (caid: string) =>
    (await ask(`GET ${caid}/optional-products`))['productInfo'];
  const [first, second] = await products('A10170');
  const choose = (...productInfo: object[]) => ask('PUT A10170/optional-products', { productInfo });
  expect(await choose({ ...first, optedIn: true })).toMatchObject({
    status: 422,
    ids: ['SETUP351'],
  });
  expect(await choose({ productCode: 'RET100', optedIn: true })).toMatchObject({ status: 400 });
  const chosen = [
    { ...first, optedIn: true },
    { ...second, optedIn: false },
  ];
  expect(await choose(...chosen)).toMatchObject({ status: 200 });
  expect(await products('A10170')).toEqual(chosen);
  expect(await products('A10171')).toEqual([]);
});

test('A requested document that is uploaded twice is stored once, and then reviewed by the firm', async () => {
  const [{ bucketId }] = (await ask('GET A10170/document-requests')).content;
  const send = async (name: string, content = 'x') => {
    const form = new FormData();
    form.append('file', new File([content], name));
    return ask(`POST A10170/document-requests/${bucketId}/files`, form);
  };
  expect(await send('policy.exe')).toMatchObject({ status: 422, ids: ['SETUP328'] });
  expect(await send('infected.pdf')).toMatchObject({ status: 422, ids: [] });
  expect(await send('large.pdf', 'x'.repeat(25 * 1024 * 1024 + 1))).toMatchObject({
    status: 413,
    ids: ['SETUP325'],
  });
  const sent = { bucketId, reviewStatus: 'review', isComplete: true, fileNames: ['policy.PDF'] };
  for (const content of ['x', 'y'])
    expect(await send('policy.PDF', content)).toMatchObject({ status: 200, content: sent });
  expect((await ask('GET A10170/document-requests', undefined, 'admin')).status).toBe(403);
  sandbox.world.advanceClock(3_600_000);
  expect((await ask('GET A10170/document-requests')).content[0]).toMatchObject({
    reviewStatus: 'none',
    isComplete: true,
  });
});
