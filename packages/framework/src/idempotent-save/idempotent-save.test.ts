import { expect, test, vi } from 'vitest';
import { ValidationError } from '../errors/errors';
import { changedMeanwhileError } from '../known-record/known-record';
import { IdempotentSave } from './idempotent-save';

interface StoredNote {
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

/** Simulates a service that stores notes. */
function noteService({ knowsRequests = false, can }: Service) {
  let storedNotes: StoredNote[] = [
    { id: 0, text: 'Rye', ...(knowsRequests && { requestId: 'former' }) },
  ];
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
    const known = storedNotes.find((one) => knowsRequests && one.requestId === requestId);
    const stored = known ?? { id: ++lastId, text, ...(knowsRequests && { requestId }) };
    if (!known) storedNotes.push(stored);
    return knowsRequests ? stored : undefined;
  };
  const noteSave = new IdempotentSave<string, StoredNote | undefined>({
    create: (text, requestId) => call('create', () => add(text, requestId)),
    find: () => call('find', () => storedNotes),
    isIt: (one, text) => one.text === text,
    idOf: knowsRequests ? undefined : ({ id }) => id,
    change:
      can === 'change'
        ? (one, text) => call('change', () => Object.assign(one, { text }))
        : undefined,
    remove:
      can === 'remove'
        ? ({ id }) =>
            call('remove', () => (storedNotes = storedNotes.filter((one) => one.id !== id)))
        : undefined,
    refuse: can === 'refuse' ? ({ text }) => new Error(`“${text}” is there.`) : undefined,
  });
  /** Returns the stored texts, without the one that was there from the start. */
  const texts = () => storedNotes.slice(1).map(({ text }) => text);
  const correct = (text: string) => void Object.assign(storedNotes.at(-1)!, { text });
  /** The next such call is handled, but its response is lost. */
  const loseResponse = (name: string) => void failures.push([name, true]);
  /** The next such call doesn't reach the service. */
  const loseRequest = (name: string) => void failures.push([name, false]);
  return { noteSave, loseResponse, loseRequest, texts, correct };
}

const services: Service[] = [true, false].flatMap((knowsRequests) =>
  (['change', 'remove', undefined] as const).map((can) => ({ knowsRequests, can })),
);

test.each(services)('A note whose response was lost is stored only once: %o', async (service) => {
  const { noteSave, loseResponse, texts } = noteService(service);
  loseResponse('create');
  await noteSave.save('Rye');
  expect(texts()).toEqual(['Rye']);
});

test.each(services)(
  'A note that is changed before its first save is found is stored with the latest text: %o',
  async (service) => {
    const { noteSave, loseResponse, loseRequest, texts } = noteService(service);
    loseResponse('create');
    loseRequest('find');
    await expect(noteSave.save('Rye')).rejects.toThrow('Failed to fetch');
    if (service.can) {
      loseResponse(service.can);
      await expect(noteSave.save('Rye and spelt')).rejects.toThrow('Failed to fetch');
    }
    await noteSave.save('Rye and spelt');
    // A text that can be neither changed nor removed stays, and the new one is added.
    expect(texts()).toEqual(service.can ? ['Rye and spelt'] : ['Rye', 'Rye and spelt']);
  },
);

test.each(services.filter(({ can }) => can))(
  'Saving again later changes the same record: %o',
  async (service) => {
    const { noteSave, texts } = noteService(service);
    for (const text of ['Rye', 'Rye', 'Rye and spelt']) await noteSave.save(text);
    expect(texts()).toEqual(['Rye and spelt']);
  },
);

test.each(services.filter(({ can }) => can))(
  'A text that is changed back after a lost save is stored as it was at first: %o',
  async (service) => {
    const { noteSave, loseResponse, texts } = noteService(service);
    await noteSave.save('Rye');
    loseResponse(service.can!);
    await expect(noteSave.save('Rye and spelt')).rejects.toThrow('Failed to fetch');
    expect(noteSave.isInDoubt).toBe(true);
    await noteSave.save('Rye');
    expect(texts()).toEqual(['Rye']);
  },
);

test.each(services)(
  'After a request that never arrived, only the changed text is stored: %o',
  async (service) => {
    const { noteSave, loseRequest, texts } = noteService(service);
    loseRequest('create');
    loseRequest('find');
    await expect(noteSave.save('Rye')).rejects.toThrow('Failed to fetch');
    await noteSave.save('Rye and spelt');
    expect(texts()).toEqual(['Rye and spelt']);
  },
);

test('Retrying a lost save creates only one record, even if the record can’t be looked up', async () => {
  const storedNotes: StoredNote[] = [];
  const lost = new TypeError('Failed to fetch');
  const failures = [lost, lost, undefined, undefined, new ValidationError('Not now.')];
  const call = async <T>(work: () => T): Promise<T> => {
    const failure = failures.shift();
    if (failure) throw failure;
    return work();
  };
  const noteSave = new IdempotentSave<string, StoredNote | undefined>({
    create: (text) => call(() => void storedNotes.push({ id: storedNotes.length, text })),
    find: () => call(() => storedNotes),
    isIt: (one, text) => one.text === text,
    change: (one, text) => call(() => void Object.assign(one, { text })),
  });
  await expect(noteSave.save('Rye')).rejects.toThrow('Failed to fetch');
  await expect(noteSave.save('Spelt')).rejects.toThrow('Not now.');
  await noteSave.save('Spelt');
  expect(storedNotes.map(({ text }) => text)).toEqual(['Spelt']);
});

test('A changed text is saved later if the first record was created, but isn’t listed yet', async () => {
  const storedNotes: StoredNote[] = [];
  let isListed = false;
  const noteSave = new IdempotentSave<string, StoredNote | undefined>({
    create: vi
      .fn(async (text: string) => void storedNotes.push({ id: storedNotes.length, text }))
      .mockRejectedValueOnce(new TypeError('Failed to fetch')),
    find: async () => (isListed ? storedNotes : []),
    isIt: (one, text) => one.text === text,
    change: async (one, text) => void Object.assign(one, { text }),
  });
  await expect(noteSave.save('Rye')).rejects.toThrow('Failed to fetch');
  await expect(noteSave.save('Spelt')).rejects.toMatchObject({ name: 'DataError' });
  isListed = true;
  await noteSave.save('Spelt');
  expect(storedNotes.map(({ text }) => text)).toEqual(['Spelt']);
});

test.each(services)('A text that the service has refused can be corrected: %o', async (service) => {
  const { noteSave, loseRequest, texts } = noteService(service);
  await expect(noteSave.save('')).rejects.toThrow('A text is missing.');
  loseRequest('create');
  loseRequest('find');
  await expect(noteSave.save('')).rejects.toThrow('Failed to fetch');
  await noteSave.save('Rye');
  expect(texts()).toEqual(['Rye']);
});

test.each(['change', 'remove'] as const)(
  'A colleague’s correction is replaced only if the user saves again after the warning: %s',
  async (can) => {
    const { noteSave, loseResponse, loseRequest, texts, correct } = noteService({
      knowsRequests: true,
      can,
    });
    loseResponse('create');
    loseRequest('find');
    await expect(noteSave.save('Rye')).rejects.toThrow('Failed to fetch');
    correct('Rye, sliced');
    await expect(noteSave.save('Spelt')).rejects.toMatchObject(changedMeanwhileError());
    expect(texts()).toEqual(['Rye, sliced']);
    await noteSave.save('Rye');
    expect(texts()).toEqual(['Rye']);
  },
);

test('Warns the user before adding a changed text if the first one has arrived and can’t be undone', async () => {
  const { noteSave, loseResponse, loseRequest, texts } = noteService({ can: 'refuse' });
  loseResponse('create');
  loseRequest('find');
  await expect(noteSave.save('Rye')).rejects.toThrow('Failed to fetch');
  await expect(noteSave.save('Rye and spelt')).rejects.toThrow('“Rye” is there.');
  expect(texts()).toEqual(['Rye']);
  await noteSave.save('Rye and spelt');
  expect(texts()).toEqual(['Rye', 'Rye and spelt']);
});

test('The user can save the same text twice on purpose', async () => {
  const { noteSave, texts } = noteService({});
  await noteSave.save('Thank you!');
  await noteSave.save('Thank you!');
  expect(texts()).toHaveLength(2);
});
