import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import {
  type CompanyCategoryType,
  categoriesWithCounts,
  changeCategory,
  newCategory,
  removeCategory,
  typesOf,
} from './category-changes';

const caid = 'A10071';
/** Returns the name and the lists of each of the company's own categories. */
async function ownCategories() {
  const categories = await categoriesWithCounts(caid);
  const own = categories.filter(({ customCategory }) => customCategory);
  return own.map((category) => [category.displayName, ...typesOf(category)]);
}
async function categoryNamed(name: string) {
  const categories = await categoriesWithCounts(caid);
  return categories.find(({ displayName }) => displayName === name);
}

test('A category is created once with its latest values, even if the first responses are lost', async () => {
  const { conditions } = signInToSandbox('admin');
  const before = await ownCategories();
  const category = newCategory(caid);
  // The category is stored, but three responses are lost.
  conditions.add({ address: `categories/company/${caid}`, status: 502, isDone: true, times: 3 });
  await expect(category.save({ displayName: 'Season', types: ['COMPANY'] })).rejects.toThrow();
  await category.save({ displayName: 'Summer', types: ['COMPANY', 'WORKER'] });
  expect(await ownCategories()).toEqual([...before, ['Summer', 'COMPANY', 'WORKER']]);
});

test('An empty response counts as saved only if the category really was saved', async () => {
  const { conditions } = signInToSandbox('admin');
  const address = `categories/company/${caid}`;
  conditions.add({ address, body: {}, times: 1 });
  await expect(
    newCategory(caid).save({ displayName: 'Season', types: ['COMPANY'] }),
  ).rejects.toThrow();
  const season = await newCategory(caid).save({ displayName: 'Season', types: ['COMPANY'] });
  conditions.add({ address, body: {}, times: 1 });
  await expect(
    changeCategory(caid, season!, { displayName: 'Summer', types: ['COMPANY'] }),
  ).rejects.toThrow();
  conditions.add({ address, body: {}, isDone: true, times: 1 });
  await changeCategory(caid, season!, { displayName: 'Summer', types: ['COMPANY'] });
  expect(await ownCategories()).toContainEqual(['Summer', 'COMPANY']);
});

test('Deleting a category fails if the service can’t find it, unless a colleague has deleted it', async () => {
  const { conditions } = signInToSandbox('admin');
  await newCategory(caid).save({ displayName: 'Season', types: ['COMPANY'] });
  const season = (await categoryNamed('Season'))!;
  conditions.add({ address: season.guid, status: 404, times: 1 });
  await expect(removeCategory(caid, season, 'COMPANY')).rejects.toThrow();
  await removeCategory(caid, season, 'COMPANY');
  conditions.add({ address: season.guid, status: 404, times: 1 });
  await removeCategory(caid, season, 'COMPANY');
});

test('A category is removed from one list and then deleted, even if both responses are lost', async () => {
  const { loseNextAnswer } = signInToSandbox('admin');
  await newCategory(caid).save({ displayName: 'Season', types: ['COMPANY', 'WORKER'] });
  const removeFrom = async (type: CompanyCategoryType) => {
    const category = (await categoryNamed('Season'))!;
    loseNextAnswer(category.guid, 504);
    await removeCategory(caid, category, type);
  };
  await removeFrom('WORKER');
  expect(await ownCategories()).toContainEqual(['Season', 'COMPANY']);
  await removeFrom('COMPANY');
  expect(await categoryNamed('Season')).toBeUndefined();
});

test('Removing a category from a list keeps the name and the lists that a colleague has given it', async () => {
  signInToSandbox('admin');
  const season = await newCategory(caid).save({ displayName: 'Season', types: ['COMPANY'] });
  await changeCategory(caid, season!, { displayName: 'Summer', types: ['COMPANY', 'WORKER'] });
  await removeCategory(caid, season!, 'COMPANY');
  expect(await ownCategories()).toContainEqual(['Summer', 'WORKER']);
  // The category was already removed from that list.
  await removeCategory(caid, season!, 'COMPANY');
  expect(await ownCategories()).toContainEqual(['Summer', 'WORKER']);
});
