import type { RestOperationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { del, post, put } from '@vandrel/framework/rest-service';
import { type Category, CategoryService } from '../data/categories';
import { tellChange } from '../data/changes';
import type { Answer, CategoryRecord } from '../data/records';
import { documentsRemote, formOf } from '../data/remote';

/** The lists that a company files documents in: its own, and those of its people. */
export const filed = ['COMPANY', 'WORKER'] as const;
export type Filed = (typeof filed)[number];

/** A category in all lists that it is offered in, with the documents that are filed there. */
export interface Everywhere extends Omit<Category, 'count'> {
  counts: Partial<Record<Filed, number>>;
}

const remote = documentsRemote({
  add: post<Answer<CategoryRecord>, FormData>()('/docmgmt/api/categories/company/:caid'),
  change: put<unknown, FormData>()('/docmgmt/api/categories/company/:caid/:guid'),
  remove: del<unknown>()('/docmgmt/api/categories/company/:caid/:guid'),
});

export async function categoriesOf(caid: string): Promise<readonly Everywhere[]> {
  const service = inject(CategoryService);
  const all = new Map<string, Everywhere>();
  const lists = await Promise.all(filed.map((type) => service.of(caid, type)));
  for (const [at, list] of lists.entries())
    for (const { count, ...category } of list)
      all.set(category.id, { ...category, counts: { ...all.get(category.id)?.counts, [filed[at]!]: count } });
  return [...all.values()];
}

export const typesOf = ({ counts }: Pick<Everywhere, 'counts'>): readonly Filed[] => filed.filter((type) => counts[type] !== undefined);

/** Without a category a new one is made. */
export async function saveCategory(caid: string, displayName: string, types: readonly Filed[], category?: Everywhere): Promise<void> {
  const info = formOf({ categoryInfo: { displayName, documentCategoryTypeInfo: types.map((categoryType) => ({ categoryType })) } });
  await changing(caid, () => (category ? remote.change({ caid, guid: category.guid }, info) : remote.add({ caid }, info)));
}

/** Out of one list, and altogether once it stands in no other one. */
export async function removeCategory(caid: string, category: Everywhere, type: Filed): Promise<void> {
  const others = typesOf(category).filter((other) => other !== type);
  try {
    if (others.length > 0) await saveCategory(caid, category.displayName, others, category);
    else await changing(caid, () => remote.remove({ caid, guid: category.guid }));
  } catch (error) {
    if (!isMissing(error)) throw error;
  }
}

/** Somebody has filed documents there meanwhile, or taken the name. */
export const isInUse = (error: unknown) => (error as RestOperationError).causedBy?.status === 400;

/** Somebody else has deleted it. */
export const isMissing = (error: unknown) => (error as RestOperationError).causedBy?.status === 404;

/** Whatever comes of it, lists and drawers have to see how things stand. */
async function changing(caid: string, work: () => Promise<unknown>): Promise<void> {
  try {
    await work();
  } finally {
    inject(CategoryService).forget(caid);
    tellChange('COMPANY', {}, caid);
  }
}
