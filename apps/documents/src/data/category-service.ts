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
  private readonly namesById = new Map<string, string>();

  /**
   * Returns the categories of a list, sorted by name. An empty response is an error, as no document
   * could be filed without a category.
   */
  async load(caid: string, type: CategoryType): Promise<readonly Category[]> {
    try {
      const records = await categoryRecordsIn(caid, type);
      const categories = categoriesOfType(type, records);
      for (const { id, displayName } of categories) this.namesById.set(id, displayName);
      return categories;
    } catch (error) {
      this.forget();
      throw error;
    }
  }

  /** Loads the categories that all companies have. */
  async loadStandard(type: CategoryType): Promise<readonly Category[]> {
    const records = await standardCategoriesIn(type);
    return categoriesOfType(type, records);
  }

  /** Returns the name of a category, if it was loaded before. */
  nameOf(id: string): string | undefined {
    return this.namesById.get(id);
  }

  forget(): void {
    broadcast(CATEGORIES);
  }
}

/** Returns the categories in which documents of this list can be filed. */
export const categoriesOn = (shelf: Shelf) =>
  inject(CategoryService).load(shelf.caid, categoryTypeOf(shelf));

const countsIn = ({ documentCategoryTypeInfo }: CategoryRecord) => documentCategoryTypeInfo ?? [];

function categoriesOfType(
  type: CategoryType,
  records: readonly CategoryRecord[],
): readonly Category[] {
  const isOffered = (record: CategoryRecord) =>
    type === 'ALL' || countsIn(record).some(({ categoryType }) => categoryType === type);
  const offered = records.filter(isOffered);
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
  const isStandard = Object.hasOwn(standardNames, id);
  const countOfType = countsIn(record).find(({ categoryType }) => categoryType === type);
  return {
    id,
    guid,
    displayName: isStandard ? textOf(standardNames[id as StandardCategory]) : displayName || id,
    customCategory: customCategory === true,
    count: countOfType?.customCategoryDocumentCount ?? 0,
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
  const isRestricted = (category: string) =>
    all.find(({ id }) => id === category)?.shouldDisplayRestrictedMessage === true;
  return isRestricted(from) && !isRestricted(to);
}
