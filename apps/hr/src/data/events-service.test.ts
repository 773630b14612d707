import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { events } from './events-service';

test.each(['Custom', 'CustomEvent', undefined])(
  'An event with an ID and the type %s is read as a custom event of the company',
  async (type) => {
    const { conditions, user } = signInToSandbox('admin');
    const fair = { type, eventId: 7, eventTitle: 'Bread fair', eventDate: '6/15/2027' };
    const birthday = { type: 'Birthday', firstName: 'Ann', eventDate: '6/15/2027' };
    conditions.add({ address: '/events', body: { content: [fair, birthday] } });
    expect(await events.find(user.clients[0]!, {})).toEqual({
      events: [{ ...fair, type: 'Custom' }, birthday],
      errors: [],
    });
  },
);
