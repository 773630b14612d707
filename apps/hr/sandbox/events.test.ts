import { addDays } from '@vandrel/core/day';
import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import type {
  CalendarEvent,
  CustomEventInput,
  EventsAnswer,
  Invitee,
  PersonEvent,
} from '../src/data/records';

const sandbox = sandboxPerTest('admin');
const { ask, jsonOf } = sandbox;

const today = () => sandbox.world.book('people', 'A10071').today;
async function eventsOf(username: string, query = '', caid = 'A10071'): Promise<EventsAnswer> {
  const answer = await ask(username, `GET /rest_eventscalendar/events?qelCaid=${caid}${query}`);
  expect(answer.status).toBe(200);
  return answer.json();
}
const titles = ({ content }: EventsAnswer) =>
  content!.map((event) =>
    'eventTitle' in event ? event.eventTitle : `${(event as PersonEvent).firstName}: ${event.type}`,
  );
const kindsOf = (username: string) =>
  eventsOf(username).then(({ content }) => [...new Set(content!.map(({ type }) => type))].sort());

const party: CustomEventInput = {
  eventStartDate: '2031-07-04',
  eventTitle: ' Summer party ',
  isCompanyWide: false,
  workerList: [],
  positionList: [],
  locationList: [],
};
const customEvents = '/rest_eventscalendar/customEvents';
const inSummer = '&notBefore=2031-07-01&notAfter=2031-07-31&eventTypes=Custom';

test('An event is visible only to its author and invited users, and only its author can change it', async () => {
  const { content: invitees } = await jsonOf(
    'admin',
    'GET /rest_eventscalendar/employees?qelCaid=A10071',
  );
  const [marisol, luca] = ['Marisol Alvarez', 'Luca Haas'].map((name) =>
    invitees.find(({ displayName }: Invitee) => displayName === name),
  );
  const seenBy = async (invited: Partial<CustomEventInput>) => {
    const { content } = await jsonOf('admin', `POST ${customEvents}?qelCaid=A10071`, {
      ...party,
      ...invited,
    });
    const who = ['admin', 'employee', 'colleague', 'cbennett', 'staff'];
    const seen = [];
    for (const username of who)
      if (titles(await eventsOf(username, inSummer)).includes('Summer party')) seen.push(username);
    const address = `${customEvents}/${content.eventId}`;
    expect((await ask('employee', `PUT ${address}?qelCaid=A10071`, party)).status).toBe(403);
    expect((await ask('cbennett', `DELETE ${address}/A10071`)).status).toBe(403);
    expect((await ask('admin', `DELETE ${address}/A10071`)).status).toBe(204);
    return seen;
  };
  expect(await seenBy({})).toEqual(['admin']);
  expect(await seenBy({ workerList: [marisol.employeeId] })).toEqual(['admin', 'employee']);
  expect(await seenBy({ positionList: [luca.position] })).toEqual(['admin', 'colleague']);
  expect(await seenBy({ locationList: [marisol.location] })).toEqual([
    'admin',
    'employee',
    'cbennett',
  ]);
  expect(await seenBy({ isCompanyWide: true })).toEqual([
    'admin',
    'employee',
    'colleague',
    'cbennett',
  ]);
  expect((await eventsOf('admin', inSummer)).content).toEqual([]);
});

test.each([
  ['without a title', { eventTitle: ' ' }],
  ['without a day', { eventStartDate: 'tomorrow' }],
  ['with an unknown invitee', { workerList: ['999'] }],
])('Refuses an event %s', async (_, wrong) => {
  expect(
    (await ask('admin', `POST ${customEvents}?qelCaid=A10071`, { ...party, ...wrong })).status,
  ).toBe(422);
  expect((await eventsOf('admin', inSummer)).content).toEqual([]);
});

test('Users see only the types of events about others that their role allows', async () => {
  expect(await kindsOf('admin')).toEqual(['Anniversary', 'Birthday', 'Custom', 'NextRaise']);
  expect(titles(await eventsOf('bookkeeper', '&eventTypes=Birthday'))).toEqual([
    'Adaeze: Birthday',
  ]);
  expect(await kindsOf('staff')).not.toContain('Custom');
  const { content } = await eventsOf(
    'employee',
    '&eventTypes=WorkerOnly,CustomSummary&limitEvents=10',
  );
  const about = (event: CalendarEvent) =>
    'worker' in event ? event.worker!.workerEnterpriseId : event.type;
  expect([...new Set(content!.map(about))].sort()).toEqual(['Custom', 'W1000']);
});

test('A work anniversary on February 29 is shown on March 1 in other years', async () => {
  const anniversaries = await eventsOf(
    'admin',
    '&notBefore=2031-02-20&notAfter=2032-03-05&eventTypes=Anniversary',
  );
  const ofNoor = anniversaries.content!.filter(
    (event) => 'firstName' in event && event.firstName === 'Noor',
  );
  expect(ofNoor.map(({ eventDate }) => eventDate)).toEqual(['3/1/2031', '2/29/2032']);

  const day = addDays(today(), 2);
  const birthdays = await eventsOf(
    'admin',
    `&notBefore=${day}&notAfter=${day}&eventTypes=Birthday`,
  );
  expect(titles(birthdays)).toEqual(expect.arrayContaining(['Freya: Birthday', 'Mateo: Birthday']));
});

test('An event type that can’t be loaded is named, and the others are still returned', async () => {
  const { content, errors } = await eventsOf('group', '', 'A10150');
  expect(errors!.map(({ eventType }) => eventType)).toEqual(['NextRaise']);
  expect(new Set(content!.map(({ type }) => type))).toEqual(new Set(['Anniversary', 'Birthday']));
});
