import { textMatcher } from '@vandrel/core/search-text';

/** Something to choose. Ids tell the options of one selector apart, those below others too. */
export interface Option {
  id: string | number;
  displayName?: string;
  secondaryText?: string;
  icon?: string;
  disabled?: boolean;
  /** False for one that only holds others. */
  selectable?: boolean;
  /** Where several may be chosen: never beside another one, such as "None". */
  isAlone?: boolean;
  /** What stands below it. One that `hasChildren` but no list yet is asked for them when it is opened. */
  children?: readonly Option[] | null;
  hasChildren?: boolean;
  /** There are more of its children than these. */
  showLoadMore?: boolean;
  [member: string]: any;
}

/** One line of the list. */
export interface OptionRow {
  key: string;
  option: Option;
  level: number;
  /** Its place among those beside it, from 1 on, and how many they are. */
  position: number;
  siblingCount: number;
  /** Only of one that holds others. */
  isOpen?: boolean;
  /** Not the option itself, but the offer of more of its children. */
  isMore?: boolean;
}

/** Which options show, and which of them show what they hold. */
export interface View {
  shows(option: Option): boolean;
  isOpen(option: Option): boolean;
}

export const isBranch = ({ children, hasChildren }: Option) => Boolean(hasChildren || children?.length);
export const isSelectable = ({ disabled, selectable }: Option) => !disabled && selectable !== false;
export const withDescendants = (options: readonly Option[]): Option[] =>
  options.flatMap((option) => [option, ...withDescendants(option.children ?? [])]);

export function optionRowsOf(options: readonly Option[], view: View, level = 1, above = ''): OptionRow[] {
  const shown = options.filter(view.shows);
  return shown.flatMap((option, index) => {
    const key = `${above}/${option.id}`;
    const row: OptionRow = { key, option, level, position: index + 1, siblingCount: shown.length };
    if (!isBranch(option)) return row;
    row.isOpen = view.isOpen(option);
    if (!row.isOpen) return row;
    const below = optionRowsOf(option.children ?? [], view, level + 1, key);
    const more: OptionRow = {
      key: `${key}/more`,
      option,
      level: level + 1,
      position: below.length + 1,
      siblingCount: below.length + 1,
      isMore: true,
    };
    return [row, ...below, ...(option.showLoadMore ? [more] : [])];
  });
}

/** What somebody looks for, and how it shows. */
export interface FoundOptions extends View {
  has(option: Option): boolean;
}

/**
 * What is found for a text, without regard to case and accents. It shows with all that it holds, closed unless more is found
 * there, below the open options that lead to it.
 */
export function searchOptions(options: readonly Option[], text: string, wordsOf: (option: Option) => string): FoundOptions {
  const isWanted = textMatcher(text);
  const found = new Set<Option>();
  const shown = new Set<Option>();
  const leading = new Set<Option>();
  const look = (option: Option): boolean => {
    const below = (option.children ?? []).filter(look);
    const isFound = isWanted(wordsOf(option));
    if (!isFound && below.length === 0) return false;
    for (const one of isFound ? withDescendants([option]) : [option]) shown.add(one);
    if (isFound) found.add(option);
    if (below.length > 0) leading.add(option);
    return true;
  };
  options.forEach(look);
  return { has: (option) => found.has(option), shows: (option) => shown.has(option), isOpen: (option) => leading.has(option) };
}
