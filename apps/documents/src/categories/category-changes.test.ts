import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { categoriesWithCounts, changeCategory, newCategory, removeCategory, typesOf } from './category-changes';

const caid = 'A10071';
const own = async () => {
  const all = (await categoriesWithCounts(caid)).filter(({ customCategory }) => customCategory);
  return all.map((category) => [category.displayName, ...typesOf(category)]);
};

test('a category is there once, as it was typed last, although nobody could tell of the first try', async () => {
  const { conditions } = signInToSandbox('admin');
  const before = await own();
  const category = newCategory(caid);
  conditions.add({ address: `categories/company/${caid}`, status: 502, isDone: true, times: 3 });
  await expect(category.save({ displayName: 'Season', types: ['COMPANY'] })).rejects.toThrow();
  await category.save({ displayName: 'Summer', types: ['COMPANY', 'WORKER'] });
  expect(await own()).toEqual([...before, ['Summer', 'COMPANY', 'WORKER']]);
});

test('an empty answer does not count as saved, unless it is', async () => {
  const { conditions } = signInToSandbox('admin');
  const address = `categories/company/${caid}`;
  conditions.add({ address, body: {}, times: 1 });
  await expect(newCategory(caid).save({ displayName: 'Season', types: ['COMPANY'] })).rejects.toThrow();
  const season = await newCategory(caid).save({ displayName: 'Season', types: ['COMPANY'] });
  conditions.add({ address, body: {}, times: 1 });
  await expect(changeCategory(caid, season!, { displayName: 'Summer', types: ['COMPANY'] })).rejects.toThrow();
  conditions.add({ address, body: {}, isDone: true, times: 1 });
  await changeCategory(caid, season!, { displayName: 'Summer', types: ['COMPANY'] });
  expect(await own()).toContainEqual(['Summer', 'COMPANY']);
});

test('a category that the service can’t delete is not said to be gone; one that a colleague has deleted is', async () => {
  const { conditions } = signInToSandbox('admin');
  await newCategory(caid).save({ displayName: 'Season', types: ['COMPANY'] });
  const season = (await categoriesWithCounts(caid)).find(({ displayName }) => displayName === 'Season')!;
  conditions.add({ address: season.guid, status: 404, times: 1 });
  await expect(removeCategory(caid, season, 'COMPANY')).rejects.toThrow();
  await removeCategory(caid, season, 'COMPANY');
  conditions.add({ address: season.guid, status: 404, times: 1 });
  await removeCategory(caid, season, 'COMPANY');
});

test('a category leaves one list, then the last one, though both answers are lost', async () => {
  const { loseNextAnswer } = signInToSandbox('admin');
  await newCategory(caid).save({ displayName: 'Season', types: ['COMPANY', 'WORKER'] });
  const season = async () => (await categoriesWithCounts(caid)).find(({ displayName }) => displayName === 'Season');
  for (const [type, left] of [
    ['WORKER', ['COMPANY']],
    ['COMPANY', undefined],
  ] as const) {
    const category = (await season())!;
    loseNextAnswer(category.guid, 504);
    await removeCategory(caid, category, type);
    const now = await season();
    expect(now && typesOf(now)).toEqual(left);
  }
});

test('whoever takes a category out of a list leaves it the name and the lists that a colleague has given it', async () => {
  signInToSandbox('admin');
  const season = await newCategory(caid).save({ displayName: 'Season', types: ['COMPANY'] });
  await changeCategory(caid, season!, { displayName: 'Summer', types: ['COMPANY', 'WORKER'] });
  await removeCategory(caid, season!, 'COMPANY');
  expect(await own()).toContainEqual(['Summer', 'WORKER']);
  // The category was already removed from that list.
  await removeCategory(caid, season!, 'COMPANY');
  expect(await own()).toContainEqual(['Summer', 'WORKER']);
});
