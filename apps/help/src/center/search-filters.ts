import type { Mode } from '@vandrel/framework/global-state';
import type { ArticleSummary } from '../records/center';

const USER_FILTER_SELECT_ALL_USERS_VALUE = 'ALL';
export const allTopicsId = 'select-all-1';

export interface SearchFilters {
  /** Exactly one of them is checked. */
  userTypes: readonly { userType: string; isChecked: boolean }[];
  userFilterCount: number;
  products: readonly { product: string; isChecked: boolean }[];
  areAllTopicsSelected: boolean;
  topicFilterCount: number;
}

/**
 * Returns the user type that is selected first. Employees see only articles for employees. Administrators see all
 * articles, because they also help employees.
 */
const firstUserType = (mode: Mode | undefined) =>
  mode === 'employee' ? mode : USER_FILTER_SELECT_ALL_USERS_VALUE;

/** Articles without user types are for everybody. */
const isFor = (userType: string, { userTypes }: ArticleSummary) =>
  userType === USER_FILTER_SELECT_ALL_USERS_VALUE ||
  !userTypes ||
  userTypes.some((type) => type === userType);

export const hasArticlesFor = (
  mode: Mode | undefined,
  articles: readonly ArticleSummary[] = [],
): boolean => articles.some((article) => isFor(firstUserType(mode), article));

/** Returns the first filters for a search in all topics, or in the topic `only`. */
export function newFilters(
  topics: readonly string[],
  mode: Mode | undefined,
  only?: string,
): SearchFilters {
  const products = topics.map((product) => ({
    product,
    isChecked: only === undefined || product === only,
  }));
  const selectedType = firstUserType(mode);
  return {
    userTypes: [USER_FILTER_SELECT_ALL_USERS_VALUE, 'admin', 'employee'].map((userType) => ({
      userType,
      isChecked: userType === selectedType,
    })),
    userFilterCount: selectedType === USER_FILTER_SELECT_ALL_USERS_VALUE ? 0 : 1,
    ...topicFilters(products),
  };
}

function topicFilters(products: SearchFilters['products']) {
  const checkedCount = products.filter(({ isChecked }) => isChecked).length;
  const areAllTopicsSelected = checkedCount === products.length;
  const topicFilterCount = areAllTopicsSelected ? 0 : checkedCount;
  return { products, areAllTopicsSelected, topicFilterCount };
}

type Control = Pick<HTMLInputElement, 'type' | 'id' | 'value' | 'checked'>;

/** Returns the filters after the user has changed one of their controls. */
export function filtersAfterChange(
  filters: SearchFilters,
  { type, id, value, checked }: Control,
): SearchFilters {
  if (type === 'radio') {
    return {
      ...filters,
      userTypes: filters.userTypes.map(({ userType }) => ({
        userType,
        isChecked: userType === value,
      })),
      userFilterCount: value === USER_FILTER_SELECT_ALL_USERS_VALUE ? 0 : 1,
    };
  }
  if (id === allTopicsId) {
    const products = filters.products.map(({ product }) => ({ product, isChecked: checked }));
    return { ...filters, products, areAllTopicsSelected: checked, topicFilterCount: 0 };
  }
  const products = filters.products.map((one) =>
    one.product === value ? { ...one, isChecked: checked } : one,
  );
  return { ...filters, ...topicFilters(products) };
}

export function passes({ userTypes, products }: SearchFilters, article: ArticleSummary): boolean {
  const selectedType =
    userTypes.find(({ isChecked }) => isChecked)?.userType ?? USER_FILTER_SELECT_ALL_USERS_VALUE;
  const topic = products.find(({ product }) => product === article.topic);
  // A topic that was added after the categories were loaded has no checkbox, so its articles are
  // always shown.
  return isFor(selectedType, article) && (topic?.isChecked ?? true);
}
