import { ErrorHandler } from '@vandrel/framework/error-displays';
import { isMissing } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { type Category, CategoryService, standardNames } from '../data/category-service';
import type { CategoryType, DocumentRecord } from '../data/records';
import type { Key } from '../texts/en';

/**
 * Documents can be found without the names of their categories. That these could not be read shows under `errors`; that the firm has none
 * only where they are needed: no other try brings any.
 */
export async function categoriesOrNone(caid: string, type: CategoryType, errors: string, isNeeded = false): Promise<readonly Category[]> {
  const handler = inject(ErrorHandler);
  try {
    const categories = await inject(CategoryService).of(caid, type);
    handler.hideErrorComponent(errors);
    return categories;
  } catch (error) {
    const show = handler.createErrorHandler(errors);
    if (!isMissing(error)) {
      handler.trackError(error);
      show('documents.categoriesFailed' satisfies Key);
    } else if (isNeeded) show(error);
    return [];
  }
}

/** What nobody knows the name of has none: an id says nothing. */
export function categoryColumn(categories: readonly Category[]) {
  const texts: Record<string, string> = { ...standardNames };
  for (const { id, displayName } of categories) texts[id] = displayName;
  const value = ({ category }: DocumentRecord) => (Object.hasOwn(texts, category) ? category : undefined);
  return { text: 'documents.category', texts, value };
}

export const choicesOf = (categories: readonly Category[]) => categories.map(({ id, displayName }) => ({ id, name: displayName }));
