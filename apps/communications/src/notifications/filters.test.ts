import { expect, test } from 'vitest';
import { communicationOf } from '../inbox/communication';
import type { CommunicationDto } from '../records';
import { filters, sorted } from './filters';

const todo: CommunicationDto = { id: 'todo', commType: 'TODO' };

test('what is open says so by an empty text, too', () => {
  const at = (id: string, firstVisibleDate: string) =>
    communicationOf({ ...todo, id, commContent: { firstVisibleDate }, interactionState: { readDate: '', doneDate: '' } });
  const rows = [at('older', '2026-12-01T08:00:00Z'), at('newer', '2026-12-02T08:00:00Z')];
  expect(rows.every((one) => filters.TODO.selects(one, false))).toBe(true);
  expect(sorted(rows, 'newest').map(({ id }) => id)).toEqual(['newer', 'older']);
});
