import { expect, test } from 'vitest';
import { WrittenOnce } from './written-once';

interface Kept {
  id: number;
  text: string;
  requestId?: string;
}

/** A service that keeps what it gets. Of each call it is told whether the answer arrives. */
function keeper({ knowsIds = true, mayChange = true } = {}) {
  const kept: Kept[] = [];
  const lost: string[] = [];
  const answer = <T>(call: string, value: T): Promise<T> => {
    const [next] = lost;
    if (next !== call) return Promise.resolve(value);
    lost.shift();
    return Promise.reject(new TypeError('Failed to fetch'));
  };
  const written = new WrittenOnce<string, Kept>({
    create(text, requestId) {
      const known = kept.find((one) => knowsIds && one.requestId === requestId);
      const stored = known ?? { id: kept.length, text, requestId: knowsIds ? requestId : undefined };
      if (!known) kept.push(stored);
      return answer('create', stored);
    },
    find: () => answer('find', kept),
    isIt: (one, text) => one.text === text,
    change: mayChange ? async (one, text) => Object.assign(one, { text }) : undefined,
  });
  const texts = () => kept.map(({ text }) => text);
  return { written, lost, texts };
}

test.each([{ knowsIds: true }, { knowsIds: false }])('a note whose answer is lost is there once: %o', async (service) => {
  const { written, lost, texts } = keeper(service);
  lost.push('create');
  await written.save('Rye');
  expect(texts()).toEqual(['Rye']);
});

test.each([
  [{ mayChange: true }, ['Rye and spelt']],
  [{ mayChange: false }, ['Rye', 'Rye and spelt']],
])('what was changed while nobody could tell is not lost: %o', async (service, expected) => {
  const { written, lost, texts } = keeper(service);
  lost.push('create', 'find');
  await expect(written.save('Rye')).rejects.toThrow('Failed to fetch');
  await written.save('Rye and spelt');
  expect(texts()).toEqual(expected);
});

test('the same words may be said again', async () => {
  const { written, texts } = keeper({ mayChange: false });
  await written.save('Thank you!');
  await written.save('Thank you!');
  expect(texts()).toHaveLength(2);
});
