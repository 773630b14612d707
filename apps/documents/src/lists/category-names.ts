import { ErrorHandler } from '@vandrel/framework/error-displays';
import { inject } from '@vandrel/framework/injector';
import { type Category, CategoryService } from '../data/categories';
import type { CategoryType } from '../data/records';
import type { Key } from '../texts/en';

/** Documents can be found without the names of their categories: that these could not be read shows under `errors`. */
export async function categoriesFor(caid: string, type: CategoryType, errors: string): Promise<readonly Category[]> {
  const handler = inject(ErrorHandler);
  try {
    const categories = await inject(CategoryService).of(caid, type);
    handler.hideErrorComponent(errors);
    return categories;
  } catch (error) {
    handler.trackError(error);
    handler.createErrorHandler(errors)('documents.categoriesFailed' satisfies Key);
    return [];
  }
}

export const namesOf = (categories: readonly Category[]): Record<string, string> =>
  Object.fromEntries(categories.map(({ id, displayName }) => [id, displayName]));

export const choicesOf = (categories: readonly Category[]) => categories.map(({ id, displayName }) => ({ id, name: displayName }));
