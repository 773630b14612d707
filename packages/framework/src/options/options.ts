import { textMatcher } from '@vandrel/core/search-text';

/**
 * An option of a selector. Its id has to be unique in the selector, including the children of other
 * options.
 */
export interface Option {
  id: string | number;
  displayName?: string;
  secondaryText?: string;
  icon?: string;
  disabled?: boolean;
  /** False for an option that only groups others. */
  selectable?: boolean;
  /**
   * True for an option such as "None", which can't be selected together with others. Only for
   * selectors of several options.
   */
  isAlone?: boolean;
  /**
   * The options below this one. With `hasChildren` and no list, they are loaded when the option is
   * expanded.
   */
  children?: readonly Option[] | null;
  hasChildren?: boolean;
  /** True if more children can be loaded. */
  showLoadMore?: boolean;
  [member: string]: any;
}

export interface OptionRow {
  key: string;
  option: Option;
  level: number;
  /** The position among the options of the same parent, starting at 1. */
  position: number;
  siblingCount: number;
  /** Only set for options with children. */
  isOpen?: boolean;
  /** True for the row that loads more children of `option`. */
  isMore?: boolean;
}

export interface View {
  shows(option: Option): boolean;
  isOpen(option: Option): boolean;
}

export const isBranch = ({ children, hasChildren }: Option) =>
  Boolean(hasChildren || children?.length);
export const isSelectable = ({ disabled, selectable }: Option) => !disabled && selectable !== false;
export const withDescendants = (options: readonly Option[]): Option[] =>
  options.flatMap((option) => [option, ...withDescendants(option.children ?? [])]);

export function optionRowsOf(
  options: readonly Option[],
  view: View,
  level = 1,
  above = '',
): OptionRow[] {
  const shownOptions = options.filter(view.shows);
  return shownOptions.flatMap((option, index) => {
    const key = `${above}/${option.id}`;
    const row: OptionRow = {
      key,
      option,
      level,
      position: index + 1,
      siblingCount: shownOptions.length,
    };
    if (!isBranch(option)) return row;
    row.isOpen = view.isOpen(option);
    if (!row.isOpen) return row;
    const childRows = optionRowsOf(option.children ?? [], view, level + 1, key);
    const more: OptionRow = {
      key: `${key}/more`,
      option,
      level: level + 1,
      position: childRows.length + 1,
      siblingCount: childRows.length + 1,
      isMore: true,
    };
    return [row, ...childRows, ...(option.showLoadMore ? [more] : [])];
  });
}

export interface FoundOptions extends View {
  has(option: Option): boolean;
}

/**
 * Searches options by their text, ignoring case and accents. The children of a match are visible,
 * too. They are collapsed, unless there are more matches among them. The parents of a match are
 * expanded.
 */
export function searchOptions(
  options: readonly Option[],
  text: string,
  wordsOf: (option: Option) => string,
): FoundOptions {
  const isWanted = textMatcher(text);
  const matches = new Set<Option>();
  const shownOptions = new Set<Option>();
  const parentsOfMatches = new Set<Option>();
  const search = (option: Option): boolean => {
    const below = (option.children ?? []).filter(search);
    const isFound = isWanted(wordsOf(option));
    if (!isFound && below.length === 0) return false;
    for (const one of isFound ? withDescendants([option]) : [option]) shownOptions.add(one);
    if (isFound) matches.add(option);
    if (below.length > 0) parentsOfMatches.add(option);
    return true;
  };
  options.forEach(search);
  return {
    has: (option) => matches.has(option),
    shows: (option) => shownOptions.has(option),
    isOpen: (option) => parentsOfMatches.has(option),
  };
}
