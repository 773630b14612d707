import type { User } from '@vandrel/sandbox/world';
import type {
  CategoryRecord,
  CategoryType,
  DocumentType,
  StandardCategory,
} from '../src/data/records';
import { permissionsOf } from './rights';

export interface Category {
  id: string;
  name: string;
  types: readonly DocumentType[];
  isCustom?: boolean;
  /** Only users with full rights may use the category and see the documents in it. */
  isRestricted?: boolean;
}

const inCompany: readonly DocumentType[] = ['COMPANY', 'WORKER'];
const everywhere: readonly DocumentType[] = ['COMPANY', 'WORKER', 'LIBRARY'];
export const standardCategories: readonly (Category & { id: StandardCategory })[] = [
  { id: 'BENEFITS', name: 'Benefits', types: inCompany },
  { id: 'FORMS', name: 'Forms', types: everywhere },
  { id: 'GENERAL', name: 'General', types: everywhere },
  { id: 'ONBOARDING', name: 'Onboarding', types: inCompany },
  { id: 'PAY_AND_TAXES', name: 'Pay and taxes', types: everywhere },
  { id: 'POLICIES', name: 'Policies', types: inCompany },
  { id: 'POSTERS', name: 'Posters', types: ['LIBRARY'] },
  { id: 'SAFETY', name: 'Safety', types: everywhere },
  { id: 'TRAINING', name: 'Training', types: inCompany },
];
/** The custom categories that existing companies start with. */
export const firstCustomCategories: readonly Category[] = [
  { id: 'C-1', name: 'equipment manuals', types: ['COMPANY'], isCustom: true },
  { id: 'C-2', name: 'Management', types: ['COMPANY'], isCustom: true, isRestricted: true },
];

export const mayUse = (user: User, { isRestricted }: Category) =>
  !isRestricted || permissionsOf(user).enableFull;

/** Returns the id by which the service changes and deletes a category. */
export const guidOf = ({ id }: Category) => `guid-${id}`;

export const isOffered = ({ types }: Category, type: string) =>
  type === 'ALL' || types.includes(type as DocumentType);

export function categoryRecord(
  category: Category,
  user: User,
  countIn: (type: CategoryType) => number,
): CategoryRecord {
  const { id, name, types, isCustom = false, isRestricted } = category;
  return {
    categoryId: id,
    categoryGuid: guidOf(category),
    displayName: name,
    customCategory: isCustom,
    documentCategoryTypeInfo: types.map((categoryType) => ({
      categoryType,
      customCategoryDocumentCount: countIn(categoryType),
    })),
    ...(isRestricted && { categorySecurityGuids: ['DOCMANAGEMENT_MANAGEMENT'] }),
    hasAccess: mayUse(user, category),
  };
}
