import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { ownInbox } from './own-communications';

const scope = { mode: 'PERSONAL', caid: 'A10071' };
const communications = [{ id: 7, commType: 'MESSAGE', commContent: { title: 'Closed today' } }];
const meta = { contentItemCount: 41 };

test.each([
  ['as they are', { communications, meta }, 1, 41],
  ['in an envelope', { content: { communications }, metadata: meta }, 1, 41],
  ['without their number', { communications }, 1, undefined],
  ['none', null, 0, undefined],
])('The inbox reads messages from the response in this form: %s', async (_, body, count, total) => {
  signInToSandbox('admin').conditions.add({ address: '/search', body });
  const found = await ownInbox.messages(scope, { offset: 0, limit: 10 });
  expect(found.rows.map(({ id }) => id)).toEqual(count ? ['7'] : []);
  expect(found.total).toEqual(total);
});
