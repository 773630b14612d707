import { expect, test, vi } from 'vitest';
import { ValidationError } from '../errors/errors';
import { changedMeanwhileError } from '../known-record/known-record';
import { IdempotentSave } from './idempotent-save';

interface Kept {
  id: number;
  text: string;
  requestId?: string;
}
interface Service {
  /**
   * Whether the service recognises repeated requests. If not, it doesn't return the created record
   * either.
   */
  knowsRequests?: boolean;
  can?: 'change' | 'remove' | 'refuse';
}

/**
 * Simulates a service that stores notes. `failures` lists the calls that fail, and whether each of
 * them fails before or after it has stored the change.
 */
function keeper({ knowsRequests = false, can }: Service) {
  let kept: Kept[] = [{ id: 0, text: 'Rye', ...(knowsRequests && { requestId: 'former' }) }];
  const failures: [call: string, isDone: boolean][] = [];
  let lastId = 0;
  const call = async <T>(name: string, work: () => T): Promise<T> => {
    const [next, isDone] = failures[0] ?? [];
    if (next !== name) return work();
    failures.shift();
    if (isDone) work();
    throw new TypeError('Failed to fetch');
  };
  const add = (text: string, requestId: string) => {
    if (text === '') throw new ValidationError('A text is missing.');
    const known = kept.find((one) => knowsRequests && one.requestId === requestId);
    const stored = known ?? { id: ++lastId, text, ...(knowsRequests && { requestId }) };
    if (!known) kept.push(stored);
    return knowsRequests ? stored : undefined;
  };
  const written = new IdempotentSave<string, Kept | undefined>({
    create: (text, requestId) => call('create', () => add(text, requestId)),
    find: () => call('find', () => kept),
    isIt: (one, text) => one.text === text,
    idOf: knowsRequests ? undefined : ({ id }) => id,
    change:
      can === 'change'
        ? (one, text) => call('change', () => Object.assign(one, { text }))
        : undefined,
    remove:
      can === 'remove'
        ? ({ id }) => call('remove', () => (kept = kept.filter((one) => one.id !== id)))
        : undefined,
    refuse: can === 'refuse' ? ({ text }) => new Error(`“${text}” is there.`) : undefined,
  });
  /** Returns the stored texts, without the one that was there from the start. */
  const texts = () => kept.slice(1).map(({ text }) => text);
  const correct = (text: string) => void Object.assign(kept.at(-1)!, { text });
  return { written, failures, texts, correct };
}

const services: Service[] = [true, false].flatMap((knowsRequests) =>
  (['change', 'remove', undefined] as const).map((can) => ({ knowsRequests, can })),
);

test.each(services)('A note whose response was lost is stored only once: %o', async (service) => {
  const { written, failures, texts } = keeper(service);
  failures.push(['create', true]);
  await written.save('Rye');
  expect(texts()).toEqual(['Rye']);
});

test.each(services)(
  'A note that is changed before its first save is found is stored with the latest text: %o',
  async (service) => {
    const { written, failures, texts } = keeper(service);
    failures.push(['create', true], ['find', false]);
    await expect(written.save('Rye')).rejects.toThrow('Failed to fetch');
    if (service.can) {
      failures.push([service.can, true]);
      await expect(written.save('Rye and spelt')).rejects.toThrow('Failed to fetch');
    }
    await written.save('Rye and spelt');
    // A text that can be neither changed nor removed stays, and the new one is added.
    expect(texts()).toEqual(service.can ? ['Rye and spelt'] : ['Rye', 'Rye and spelt']);
  },
);

test.each(services.filter(({ can }) => can))(
  'Saving again later changes the same record: %o',
  async (service) => {
    const { written, texts } = keeper(service);
    for (const text of ['Rye', 'Rye', 'Rye and spelt']) await written.save(text);
    expect(texts()).toEqual(['Rye and spelt']);
  },
);

test.each(services.filter(({ can }) => can))(
  'A text that is changed back after a lost save is stored as it was at first: %o',
  async (service) => {
    const { written, failures, texts } = keeper(service);
    await written.save('Rye');
    failures.push([service.can!, true]);
    await expect(written.save('Rye and spelt')).rejects.toThrow('Failed to fetch');
    expect(written.isInDoubt).toBe(true);
    await written.save('Rye');
    expect(texts()).toEqual(['Rye']);
  },
);

test.each(services)(
  'After a request that never arrived, only the changed text is stored: %o',
  async (service) => {
    const { written, failures, texts } = keeper(service);
    failures.push(['create', false], ['find', false]);
    await expect(written.save('Rye')).rejects.toThrow('Failed to fetch');
    await written.save('Rye and spelt');
    expect(texts()).toEqual(['Rye and spelt']);
  },
);

test('Retrying a lost save creates only one record, even if the record can’t be looked up', async () => {
  const kept: Kept[] = [];
  const lost = new TypeError('Failed to fetch');
  const failures = [lost, lost, undefined, undefined, new ValidationError('Not now.')];
  const call = async <T>(work: () => T): Promise<T> => {
    const failure = failures.shift();
    if (failure) throw failure;
    return work();
  };
  const written = new IdempotentSave<string, Kept | undefined>({
    create: (text) => call(() => void kept.push({ id: kept.length, text })),
    find: () => call(() => kept),
    isIt: (one, text) => one.text === text,
    change: (one, text) => call(() => void Object.assign(one, { text })),
  });
  await expect(written.save('Rye')).rejects.toThrow('Failed to fetch');
  await expect(written.save('Spelt')).rejects.toThrow('Not now.');
  await written.save('Spelt');
  expect(kept.map(({ text }) => text)).toEqual(['Spelt']);
});

test('A changed text is saved later if the first record was created, but isn’t listed yet', async () => {
  const kept: Kept[] = [];
  let isListed = false;
  const written = new IdempotentSave<string, Kept | undefined>({
    create: vi
      .fn(async (text: string) => void kept.push({ id: kept.length, text }))
      .mockRejectedValueOnce(new TypeError('Failed to fetch')),
    find: async () => (isListed ? kept : []),
    isIt: (one, text) => one.text === text,
    change: async (one, text) => void Object.assign(one, { text }),
  });
  await expect(written.save('Rye')).rejects.toThrow('Failed to fetch');
  await expect(written.save('Spelt')).rejects.toMatchObject({ name: 'DataError' });
  isListed = true;
  await written.save('Spelt');
  expect(kept.map(({ text }) => text)).toEqual(['Spelt']);
});

test.each(services)('A text that the service has refused can be corrected: %o', async (service) => {
  const { written, failures, texts } = keeper(service);
  await expect(written.save('')).rejects.toThrow('A text is missing.');
  failures.push(['create', false], ['find', false]);
  await expect(written.save('')).rejects.toThrow('Failed to fetch');
  await written.save('Rye');
  expect(texts()).toEqual(['Rye']);
});

test.each(['change', 'remove'] as const)(
  'A colleague’s correction is replaced only if the user saves again after the warning: %s',
  async (can) => {
    const { written, failures, texts, correct } = keeper({ knowsRequests: true, can });
    failures.push(['create', true], ['find', false]);
    await expect(written.save('Rye')).rejects.toThrow('Failed to fetch');
    correct('Rye, sliced');
    await expect(written.save('Spelt')).rejects.toMatchObject(changedMeanwhileError());
    expect(texts()).toEqual(['Rye, sliced']);
    await written.save('Rye');
    expect(texts()).toEqual(['Rye']);
  },
);

test('Warns the user before adding a changed text if the first one has arrived and can’t be undone', async () => {
  const { written, failures, texts } = keeper({ can: 'refuse' });
  failures.push(['create', true], ['find', false]);
  await expect(written.save('Rye')).rejects.toThrow('Failed to fetch');
  await expect(written.save('Rye and spelt')).rejects.toThrow('“Rye” is there.');
  expect(texts()).toEqual(['Rye']);
  await written.save('Rye and spelt');
  expect(texts()).toEqual(['Rye', 'Rye and spelt']);
});

test('The user can save the same text twice on purpose', async () => {
  const { written, texts } = keeper({});
  await written.save('Thank you!');
  await written.save('Thank you!');
  expect(texts()).toHaveLength(2);
});
