import { DataError } from '@vandrel/framework/errors';
import { broadcast } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { translator } from '@vandrel/framework/locale';
import type { Key } from '../texts/en';
import { CATEGORIES, categoryRecordsIn, categoryTypeOf, type Shelf, standardCategoriesIn } from './documents-service';
import type { CategoryRecord, CategoryType, StandardCategory } from './records';

const textOf = translator<Key>();

export interface Category {
  id: string;
  /** By this it is changed and deleted. */
  guid: string;
  /** In the user's language, unless the company has made it itself. */
  displayName: string;
  customCategory: boolean;
  /** Documents in it, in the list that it was asked for. */
  count: number;
  /** Only some people may see what is in it. */
  shouldDisplayRestrictedMessage: boolean;
  /** The user is none of them. */
  isCategoryRestrictedByAccess: boolean;
}

/** Every firm has these. */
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

/** A company's categories, asked for once a minute by all lists and drawers, and anew when their user changes what is in them. */
export class CategoryService {
  static readonly registeredName = 'CategoryService';
  private readonly named = new Map<string, string>();

  /** Those of a list, by name. Without one a document can't be filed: an empty list counts as a failure. */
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

  /** Those that all companies have. */
  async standard(type: CategoryType): Promise<readonly Category[]> {
    return offeredIn(await standardCategoriesIn(type), type);
  }

  /** What it was called the last time that somebody asked, if anybody has. */
  nameOf(id: string): string | undefined {
    return this.named.get(id);
  }

  forget(): void {
    broadcast(CATEGORIES);
  }
}

/** Those in which something can be filed on a shelf. */
export const categoriesOn = (shelf: Shelf) => inject(CategoryService).of(shelf.caid, categoryTypeOf(shelf));

const countsIn = ({ documentCategoryTypeInfo }: CategoryRecord) => documentCategoryTypeInfo ?? [];

function offeredIn(records: readonly CategoryRecord[], type: CategoryType): readonly Category[] {
  const offered = records.filter((record) => type === 'ALL' || countsIn(record).some((one) => one.categoryType === type));
  if (offered.length === 0) throw new DataError('The list of categories returned was empty', { type });
  return offered.map((record) => categoryOf(record, type)).sort(byName);
}

function categoryOf(record: CategoryRecord, type: CategoryType): Category {
  const { categoryId: id, categoryGuid: guid, displayName, customCategory, categorySecurityGuids, hasAccess } = record;
  return {
    id,
    guid,
    displayName: Object.hasOwn(standardNames, id) ? textOf(standardNames[id as StandardCategory]) : displayName || id,
    customCategory: customCategory === true,
    count: countsIn(record).find(({ categoryType }) => categoryType === type)?.customCategoryDocumentCount ?? 0,
    shouldDisplayRestrictedMessage: Boolean(categorySecurityGuids?.length),
    isCategoryRestrictedByAccess: !hasAccess,
  };
}

export const byName = (one: Pick<Category, 'displayName'>, other: Pick<Category, 'displayName'>) =>
  one.displayName.toLowerCase().localeCompare(other.displayName.toLowerCase());

/** Of a document that goes from one category to another: until now only some of those who look after documents could see it. */
export function isLeavingRestrictedCategory(all: readonly Category[], from: string, to: string): boolean {
  const isClosed = (category: string) =>
    all.some(({ id, shouldDisplayRestrictedMessage }) => id === category && shouldDisplayRestrictedMessage);
  return isClosed(from) && !isClosed(to);
}
