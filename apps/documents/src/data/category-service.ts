import { DataError } from '@vandrel/framework/errors';
import { broadcast } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { translator } from '@vandrel/framework/locale';
import type { Key } from '../texts/en';
import {
  CATEGORIES,
  categoryRecordsIn,
  categoryTypeOf,
  type Shelf,
  standardCategoriesIn,
} from './documents-service';
import type { CategoryRecord, CategoryType, StandardCategory } from './records';

const textOf = translator<Key>();

export interface Category {
  id: string;
  /** The id by which the category is changed and deleted. */
  guid: string;
  /**
   * In the user's language for standard categories. A company's own categories have one name for
   * all languages.
   */
  displayName: string;
  customCategory: boolean;
  /** The number of documents in the requested list. */
  count: number;
  /** True if only some users may see the documents in it. */
  shouldDisplayRestrictedMessage: boolean;
  /** True if the user may not see the documents in it. */
  isCategoryRestrictedByAccess: boolean;
}

/** The categories that every company has. */
export const standardNames: Record<StandardCategory, Key> = {
  BENEFITS: 'documents.category.BENEFITS',
  FORMS: 'documents.category.FORMS',
  GENERAL: 'documents.category.GENERAL',
  ONBOARDING: 'documents.category.ONBOARDING',
  PAY_AND_TAXES: 'documents.category.PAY_AND_TAXES',
  POLICIES: 'documents.category.POLICIES',
  POSTERS: 'documents.category.POSTERS',
  SAFETY: 'documents.category.SAFETY',
  TRAINING: 'documents.category.TRAINING',
};

/**
 * Loads a company's categories. They are cached for one minute, and loaded again when the user
 * changes documents or categories.
 */
export class CategoryService {
  static readonly registeredName = 'CategoryService';
  private readonly named = new Map<string, string>();

  /**
   * Returns the categories of a list, sorted by name. An empty response is an error, as no document
   * could be filed without a category.
   */
  async of(caid: string, type: CategoryType): Promise<readonly Category[]> {
    try {
      const categories = offeredIn(await categoryRecordsIn(caid, type), type);
      for (const { id, displayName } of categories) this.named.set(id, displayName);
      return categories;
    } catch (error) {
      this.forget();
      throw error;
    }
  }

  async standard(type: CategoryType): Promise<readonly Category[]> {
    return offeredIn(await standardCategoriesIn(type), type);
  }

  /** Returns the name of a category, if it was loaded before. */
  nameOf(id: string): string | undefined {
    return this.named.get(id);
  }

  forget(): void {
    broadcast(CATEGORIES);
  }
}

/** Returns the categories in which documents of this list can be filed. */
export const categoriesOn = (shelf: Shelf) =>
  inject(CategoryService).of(shelf.caid, categoryTypeOf(shelf));

const countsIn = ({ documentCategoryTypeInfo }: CategoryRecord) => documentCategoryTypeInfo ?? [];

function offeredIn(records: readonly CategoryRecord[], type: CategoryType): readonly Category[] {
  const offered = records.filter(
    (record) => type === 'ALL' || countsIn(record).some((one) => one.categoryType === type),
  );
  if (offered.length === 0)
    throw new DataError('The list of categories returned was empty', { type });
  return offered.map((record) => categoryOf(record, type)).sort(byName);
}

function categoryOf(record: CategoryRecord, type: CategoryType): Category {
  const {
    categoryId: id,
    categoryGuid: guid,
    displayName,
    customCategory,
    categorySecurityGuids,
    hasAccess,
  } = record;
  return {
    id,
    guid,
    displayName: Object.hasOwn(standardNames, id)
      ? textOf(standardNames[id as StandardCategory])
      : displayName || id,
    customCategory: customCategory === true,
    count:
      countsIn(record).find(({ categoryType }) => categoryType === type)
        ?.customCategoryDocumentCount ?? 0,
    shouldDisplayRestrictedMessage: Boolean(categorySecurityGuids?.length),
    isCategoryRestrictedByAccess: !hasAccess,
  };
}

export const byName = (one: Pick<Category, 'displayName'>, other: Pick<Category, 'displayName'>) =>
  one.displayName.toLowerCase().localeCompare(other.displayName.toLowerCase());

/** True if a document leaves a restricted category. More users can see it then. */
export function isLeavingRestrictedCategory(
  all: readonly Category[],
  from: string,
  to: string,
): boolean {
  const isClosed = (category: string) =>
    all.some(
      ({ id, shouldDisplayRestrictedMessage }) => id === category && shouldDisplayRestrictedMessage,
    );
  return isClosed(from) && !isClosed(to);
}
