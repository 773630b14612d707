import { done, ensureDeleted, storedRecord } from '@vandrel/framework/answers';
import { DataError, httpStatusOf, isMissing } from '@vandrel/framework/errors';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { inject } from '@vandrel/framework/injector';
import { del, post, put } from '@vandrel/framework/rest-service';
import { isEqual } from 'es-toolkit';
import { byName, type Category, CategoryService } from '../data/category-service';
import { tellChange } from '../data/changes';
import type { CategoryRecord } from '../data/records';
import { documentsRemote, formDataOf } from '../data/remote';

/** The two lists in which a company files documents: its own, and those of its employees. */
export const companyCategoryTypes = ['COMPANY', 'WORKER'] as const;
export type CompanyCategoryType = (typeof companyCategoryTypes)[number];

/** A category with the number of its documents in each list that offers it. */
export interface CategoryWithCounts extends Omit<Category, 'count'> {
  counts: Partial<Record<CompanyCategoryType, number>>;
}

const remote = documentsRemote({
  add: storedRecord(post<CategoryRecord, FormData>()('/docmgmt/api/categories/company/:caid')),
  change: done(put<unknown, FormData>()('/docmgmt/api/categories/company/:caid/:guid')),
  remove: done(del()('/docmgmt/api/categories/company/:caid/:guid')),
});

export async function categoriesWithCounts(caid: string): Promise<readonly CategoryWithCounts[]> {
  const service = inject(CategoryService);
  const all = new Map<string, CategoryWithCounts>();
  const lists = await Promise.all(
    companyCategoryTypes.map(async (type) => ({
      type,
      categories: await service.load(caid, type),
    })),
  );
  for (const { type, categories } of lists)
    for (const { count, ...category } of categories) {
      const counts = { ...all.get(category.id)?.counts, [type]: count };
      all.set(category.id, { ...category, counts });
    }
  return [...all.values()].sort(byName);
}

export const typesOf = ({
  counts,
}: Pick<CategoryWithCounts, 'counts'>): readonly CompanyCategoryType[] =>
  companyCategoryTypes.filter((type) => counts[type] !== undefined);

export interface CategoryInput {
  displayName: string;
  types: readonly CompanyCategoryType[];
}
type SavedCategory = Pick<CategoryWithCounts, 'guid' | 'displayName'>;

const infoOf = ({ displayName, types }: CategoryInput) =>
  formDataOf({
    categoryInfo: {
      displayName,
      documentCategoryTypeInfo: types.map((categoryType) => ({ categoryType })),
    },
  });

/** Returns the save of a new category. It can be tried again without creating a second one. */
export const newCategory = (caid: string) =>
  new IdempotentSave<CategoryInput, SavedCategory | undefined>({
    create: (input) =>
      withReload(caid, async () => {
        const added = await remote.add({ caid }, infoOf(input));
        return added && { guid: added.categoryGuid, displayName: added.displayName };
      }),
    find: () => reloadCategories(caid),
    isIt: (one, { displayName }) => one.displayName === displayName,
    change: (category, input) => changeCategory(caid, category, input),
  });

export function changeCategory(
  caid: string,
  { guid }: SavedCategory,
  input: CategoryInput,
): Promise<SavedCategory> {
  const { displayName, types } = input;
  return withReload(caid, async () => {
    const answer = await remote.change({ caid, guid }, infoOf(input));
    // The service may answer without a body, which means success. An empty record can mean both, so
    // the categories are loaded to check it.
    if (answer) {
      const categories = await reloadCategories(caid);
      const current = categories.find((category) => category.guid === guid);
      const isChanged = current?.displayName === displayName && isEqual(typesOf(current), types);
      if (!isChanged) throw new DataError('The category has not been changed.');
    }
    return { guid, displayName };
  });
}

/** Loads the categories from the service instead of the cache. */
export function reloadCategories(caid: string): Promise<readonly CategoryWithCounts[]> {
  inject(CategoryService).forget();
  return categoriesWithCounts(caid);
}

/**
 * Removes a category from one list, and deletes it if no other list has it. It is loaded first, so
 * that changes by colleagues are kept.
 */
export async function removeCategory(
  caid: string,
  { guid }: Pick<SavedCategory, 'guid'>,
  type: CompanyCategoryType,
): Promise<void> {
  const find = async () => {
    const categories = await reloadCategories(caid);
    return categories.find((one) => one.guid === guid && typesOf(one).includes(type));
  };
  const category = await find();
  if (!category) return withReload(caid, async () => undefined);
  const others = typesOf(category).filter((other) => other !== type);
  const removal =
    others.length > 0
      ? changeCategory(caid, category, { displayName: category.displayName, types: others })
      : withReload(caid, () => remote.remove({ caid, guid }));
  await ensureDeleted(removal, async () => (await find()) !== undefined);
}

/** True if a colleague has filed documents in the category, or has taken its name. */
export const isInUse = (error: unknown) => httpStatusOf(error) === 400;

/** True if the change failed because a colleague has deleted the category. */
export const isCategoryDeleted = async (
  error: unknown,
  caid: string,
  { guid }: SavedCategory,
): Promise<boolean> => {
  if (!isMissing(error)) return false;
  const categories = await reloadCategories(caid);
  return !categories.some((category) => category.guid === guid);
};

/** Runs a change. Afterwards all lists and drawers load again, even if it failed. */
async function withReload<T>(caid: string, change: () => Promise<T>): Promise<T> {
  try {
    return await change();
  } finally {
    inject(CategoryService).forget();
    tellChange('COMPANY', {}, caid);
  }
}
