import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { ownInbox } from './own-communications';

const scope = { mode: 'PERSONAL', caid: 'A10071' };
const communications = [{ id: 7, commType: 'MESSAGE', commContent: { title: 'Closed today' } }];
const meta = { contentItemCount: 41 };

test.each([
  { form: 'as they are', body: { communications, meta }, messageCount: 1, total: 41 },
  {
    form: 'in an envelope',
    body: { content: { communications }, metadata: meta },
    messageCount: 1,
    total: 41,
  },
  { form: 'without their number', body: { communications }, messageCount: 1, total: undefined },
  { form: 'none', body: null, messageCount: 0, total: undefined },
])(
  'The inbox reads messages from the response in this form: $form',
  async ({ body, messageCount, total }) => {
    signInToSandbox('admin').conditions.add({ address: '/search', body });
    const found = await ownInbox.messages(scope, { offset: 0, limit: 10 });
    expect(found.rows.map(({ id }) => id)).toEqual(messageCount ? ['7'] : []);
    expect(found.total).toEqual(total);
  },
);
