import { ErrorHandler } from '@vandrel/framework/error-displays';
import { isMissing } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { type Category, CategoryService, standardNames } from '../data/category-service';
import type { CategoryType, DocumentRecord } from '../data/records';
import type { Key } from '../texts/en';

/**
 * Returns the categories, or an empty list if they can't be loaded. Documents can still be found
 * without the names of their categories. A failure is shown in the message area. If the service
 * has no categories, another try doesn't help, so that is only shown if `isNeeded` is true.
 */
export async function categoriesOrNone(
  caid: string,
  type: CategoryType,
  messageArea: string,
  { isNeeded = false } = {},
): Promise<readonly Category[]> {
  const handler = inject(ErrorHandler);
  try {
    const categories = await inject(CategoryService).load(caid, type);
    handler.hideErrorComponent(messageArea);
    return categories;
  } catch (error) {
    const showError = handler.createErrorHandler(messageArea);
    if (!isMissing(error)) {
      handler.trackError(error);
      showError('documents.categoriesFailed' satisfies Key);
    } else if (isNeeded) showError(error);
    return [];
  }
}

/**
 * Returns the column with a document's category. It is empty if the name is unknown, as users don't
 * understand the id.
 */
export function categoryColumn(categories: readonly Category[]) {
  const texts: Record<string, string> = { ...standardNames };
  for (const { id, displayName } of categories) texts[id] = displayName;
  const value = ({ category }: DocumentRecord) =>
    Object.hasOwn(texts, category) ? category : undefined;
  return { text: 'documents.category', texts, value };
}

export const choicesOf = (categories: readonly Category[]) =>
  categories.map(({ id, displayName }) => ({ id, name: displayName }));
