import { range, uniq } from 'es-toolkit';
import { expect, test } from 'vitest';
import { communicationOf } from '../inbox/communication';
import type { MessagePage } from '../inbox/own-communications';
import { MessageList } from './message-list';

const message = (id: string) => communicationOf({ id, commType: 'MESSAGE' });

/**
 * Returns a list whose service answers with the messages that it had when it received the request.
 */
function inboxOf(count: number, { sendsTotal = true } = {}) {
  const storedIds = range(count).map((index) => `m${index}`);
  const requests: { offset: number; limit: number }[] = [];
  let meanwhile = () => {};
  const list = new MessageList(async (part): Promise<MessagePage> => {
    requests.push(part);
    const rows = storedIds.slice(part.offset, part.offset + part.limit).map(message);
    const total = sendsTotal ? storedIds.length : undefined;
    const happens = meanwhile;
    meanwhile = () => {};
    happens();
    return { rows, total };
  });
  return {
    storedIds,
    requests,
    list,
    /**
     * Runs `happens` after the service has answered the next request, but before the page gets the
     * response.
     */
    whileAsking: (happens: () => void) => {
      meanwhile = happens;
    },
    remove: (id: string) => void storedIds.splice(storedIds.indexOf(id), 1),
  };
}
type Inbox = ReturnType<typeof inboxOf>;

const ids = ({ list }: Inbox) => list.rows.map(({ id }) => id);
async function readOn({ list, requests }: Inbox) {
  const limit = requests.length + 20;
  while (list.hasMore && requests.length < limit) await list.more();
}

const deleteHere = (inbox: Inbox, id: string) => {
  inbox.remove(id);
  inbox.list.remove(message(id));
};
const happenings: Record<string, (inbox: Inbox) => void> = {
  'nothing happens': () => {},
  'three arrive': ({ storedIds }) => void storedIds.unshift('new1', 'new2', 'new3'),
  'somebody deletes two elsewhere': ({ remove }) => ['m3', 'm4'].forEach(remove),
  'the reader deletes one': (inbox) => deleteHere(inbox, 'm7'),
  'the reader deletes the last one that they see': (inbox) =>
    deleteHere(inbox, inbox.list.rows.at(-1)!.id),
  'one arrives as another one is deleted': (inbox) => {
    inbox.storedIds.unshift('new1');
    deleteHere(inbox, 'm2');
  },
};

test.each(
  Object.entries(happenings).flatMap(([name, happen]) =>
    [true, false].flatMap((sendsTotal) =>
      [true, false].map((isMeanwhile) => ({ name, happen, sendsTotal, isMeanwhile })),
    ),
  ),
)(
  '$name (total: $sendsTotal, while a page is on its way: $isMeanwhile): none is missed, none comes twice',
  async (given) => {
    const inbox = inboxOf(120, { sendsTotal: given.sendsTotal });
    await inbox.list.more();
    if (given.isMeanwhile) {
      inbox.whileAsking(() => given.happen(inbox));
      await inbox.list.more();
    } else given.happen(inbox);
    await readOn(inbox);
    expect(inbox.list.hasMore).toBe(false);
    expect(uniq(ids(inbox))).toEqual(ids(inbox));
    const missed = inbox.storedIds.filter((id) => id.startsWith('m') && !ids(inbox).includes(id));
    // Without a total, the list notices a deletion elsewhere only when it loads all messages again.
    if (given.sendsTotal) expect(missed).toEqual([]);
    await inbox.list.refresh();
    await readOn(inbox);
    expect(ids(inbox)).toEqual(inbox.storedIds);
  },
);

test('The message list loads fifty at a time, and a refresh reloads everything loaded so far', async () => {
  const { list, requests } = inboxOf(120);
  await list.more();
  await list.more();
  await list.refresh();
  expect(requests).toEqual([
    { offset: 0, limit: 50 },
    { offset: 50, limit: 50 },
    { offset: 0, limit: 100 },
  ]);
});

test('A page of messages that failed can be loaded again without losing earlier messages or changes', async () => {
  const inbox = inboxOf(60);
  await inbox.list.more();
  inbox.whileAsking(() => {
    throw new Error('Offline');
  });
  await inbox.list.more();
  expect(inbox.list.state).toBe('failed');
  expect(inbox.list.rows).toHaveLength(50);
  // The service answered before it received this change.
  inbox.whileAsking(() => inbox.list.markAsRead(message('m1')));
  await inbox.list.more();
  expect(inbox.list.rows).toHaveLength(60);
  expect(Boolean(inbox.list.rows[1]!.readDate)).toBe(true);
});
