import { action, makeObservable, observableRef } from 'mobx';
import {
  type FoundOptions,
  isSelectable,
  type Option,
  type OptionRow,
  optionRowsOf,
  searchOptions,
  withDescendants,
} from '../options/options';
import { Tracker } from '../tracking/tracking';

type Id = Option['id'];

/** The settings from the page, which can change at any time. */
export interface SelectorSettings {
  options: readonly Option[];
  value: readonly Option[];
  multiple?: boolean;
  /** True if `options` contains all options. The controller then searches them itself. */
  isComplete?: boolean;
  collapsed?: boolean;
  hasMore?: boolean;
  textOf(option: Option): string;
  onExpand?(option: Option): unknown;
  onTick?(option: Option, chosen: number): void;
  excludes?(option: Option, chosen: Option): boolean;
  onApply(selection: readonly Option[]): void;
}

/** The number of rows that the keys "PageUp" and "PageDown" move by. */
const PAGE_STEP = 10;

/** The state of an open selector, until the user applies or cancels the selection. */
export class SelectorController {
  text = '';
  /**
   * Undefined until the user selects something. Until then, `settings.value` counts, which may be
   * loaded later.
   */
  private picks: ReadonlyMap<Id, Option> | undefined = undefined;
  private toggled: ReadonlyMap<Id, boolean> = new Map();
  private activeKey: string | undefined = undefined;

  constructor(public settings: SelectorSettings) {
    makeObservable<this, 'picks' | 'toggled' | 'activeKey' | 'open'>(this, {
      text: observableRef,
      picks: observableRef,
      toggled: observableRef,
      activeKey: observableRef,
      write: action,
      makeActive: action,
      pick: action,
      open: action,
    });
  }

  get chosenOptions(): ReadonlyMap<Id, Option> {
    return this.picks ?? new Map(this.settings.value.map((option) => [option.id, option]));
  }

  /**
   * Returns the visible rows, and the index of the row that the keys act on. Nothing is cached,
   * because the options can change in place.
   */
  computeRows(): { rows: readonly OptionRow[]; active: number } {
    const { options, isComplete, textOf } = this.settings;
    const searchedTextOf = (option: Option) => `${textOf(option)} ${option.secondaryText ?? ''}`;
    const found =
      isComplete && this.text.trim()
        ? searchOptions(options, this.text, searchedTextOf)
        : undefined;
    const rows = this.visibleRows(found);
    return { rows, active: this.activeIndexIn(rows, found) };
  }

  private visibleRows(found: FoundOptions | undefined): OptionRow[] {
    const { chosenOptions, toggled } = this;
    const { options, collapsed } = this.settings;
    const isOpenAtFirst = (option: Option) =>
      found ? found.isOpen(option) : !collapsed && Boolean(option.children);
    const rows = optionRowsOf(options, {
      shows: (option) => !found || found.shows(option),
      isOpen: (option) => toggled.get(option.id) ?? isOpenAtFirst(option),
    });
    return rows.map((row) => {
      if (!this.isExcluded(row.option, chosenOptions)) return row;
      return { ...row, option: { ...row.option, disabled: true } };
    });
  }

  private activeIndexIn(rows: readonly OptionRow[], found: FoundOptions | undefined): number {
    const reachedIndex = rows.findIndex(({ key }) => key === this.activeKey);
    if (reachedIndex >= 0) return reachedIndex;
    // The first match is active, not its parents.
    if (found) return rows.findIndex(({ option }) => found.has(option));
    // The page has done the search, so every row is a match.
    if (this.text) return rows.length > 0 ? 0 : -1;
    const { chosenOptions } = this;
    return rows.findIndex(({ option }) => chosenOptions.has(option.id));
  }

  write(text: string) {
    const isCleared = this.text !== '' && text === '';
    this.text = text;
    this.toggled = new Map();
    this.activeKey = undefined;
    // After an unsuccessful search, users browse the options, so all of them are expanded.
    if (isCleared && this.settings.isComplete) this.toggleAll(true);
  }

  /** Returns whether the user has moved to a row with the keyboard or the mouse. */
  get hasMoved(): boolean {
    return this.activeKey !== undefined;
  }
  makeActive(row: Pick<OptionRow, 'key'> | undefined) {
    this.activeKey = row?.key;
  }

  pick(options: readonly Option[], isIn: boolean) {
    const picks = new Map(this.chosenOptions);
    for (const option of options.filter(isSelectable)) {
      if (!isIn) {
        picks.delete(option.id);
        continue;
      }
      if (this.isExcluded(option, picks)) continue;
      for (const other of picks.values()) {
        if (option.isAlone || other.isAlone) picks.delete(other.id);
      }
      picks.set(option.id, option);
    }
    this.picks = picks;
  }

  private isExcluded(option: Option, chosen: ReadonlyMap<Id, Option>): boolean {
    const { excludes } = this.settings;
    const [firstChosen] = chosen.values();
    if (!excludes || !firstChosen || chosen.has(option.id)) return false;
    return excludes(option, firstChosen);
  }

  /** Expands or collapses all options whose children are loaded. */
  toggleAll(isOpen: boolean) {
    const branches = withDescendants(this.settings.options).filter(
      ({ children }) => children?.length,
    );
    this.open(branches, isOpen);
  }

  toggle({ option, isOpen }: OptionRow) {
    if (!isOpen && !option.children) void this.expand(option);
    else this.open([option], !isOpen);
  }

  /** Handles a click on a row, or the Enter key. */
  press(row: OptionRow) {
    const { option, isMore, isOpen } = row;
    this.makeActive(row);
    if (isMore) void this.expand(option);
    else if (option.selectable === false && isOpen !== undefined) this.toggle(row);
    else if (!isSelectable(option)) return;
    else if (this.settings.multiple) this.tick(option);
    else this.settings.onApply([option]);
  }

  private tick(option: Option) {
    const isIn = !this.chosenOptions.has(option.id);
    this.pick([option], isIn);
    if (isIn) this.settings.onTick?.(option, this.chosenOptions.size);
  }

  /**
   * Handles a key, and returns whether it did anything. Keys that type or move the cursor are left
   * to the search field. `expandKey` is the arrow key that expands an option. The opposite one
   * collapses it.
   */
  pressKey(
    key: string,
    isTyping: boolean,
    expandKey: 'ArrowLeft' | 'ArrowRight' = 'ArrowRight',
  ): boolean {
    const { rows, active } = this.computeRows();
    const row = rows[active];
    const nextIndex = this.indexAfter(key, active, rows.length - 1, isTyping);
    if (nextIndex !== undefined) {
      this.makeActive(rows[nextIndex]);
      return true;
    }
    if (key === 'Enter' || (key === ' ' && !isTyping)) {
      if (row) this.press(row);
      return true;
    }
    const movesCursor = isTyping && this.text !== '';
    if ((key === 'ArrowLeft' || key === 'ArrowRight') && !movesCursor) {
      const shouldBeOpen = key === expandKey;
      if (row?.isOpen !== !shouldBeOpen) return false;
      this.toggle(row);
      return true;
    }
    if (key.length === 1 && !isTyping) {
      this.makeActive(this.nextWith(key, rows, active));
      return true;
    }
    return false;
  }

  /** Returns the index of the row to which a key moves, or undefined if it is another key. */
  private indexAfter(
    key: string,
    active: number,
    last: number,
    isTyping: boolean,
  ): number | undefined {
    if (key === 'ArrowUp') return active > 0 ? active - 1 : last;
    if (key === 'ArrowDown') {
      if (active < last) return active + 1;
      // After the last row, the list starts again from the top, unless more options can be loaded.
      return this.settings.hasMore ? last : 0;
    }
    if (key === 'PageUp') return Math.max(active - PAGE_STEP, 0);
    if (key === 'PageDown') return Math.min(active + PAGE_STEP, last);
    if (key === 'Home' && !isTyping) return 0;
    if (key === 'End' && !isTyping) return last;
    return undefined;
  }

  private nextWith(letter: string, rows: readonly OptionRow[], active: number) {
    const startsWithLetter = ({ option }: OptionRow) =>
      this.settings.textOf(option).toLowerCase().startsWith(letter.toLowerCase());
    const rowsBelow = rows.slice(active + 1);
    return rowsBelow.find(startsWithLetter) ?? rows.find(startsWithLetter) ?? rows[active];
  }

  private async expand(option: Option) {
    this.open([option], true);
    try {
      await this.settings.onExpand?.(option);
    } catch (error) {
      // The page itself shows the error to the user.
      Tracker.errors.log(error);
      this.open([option], false);
    }
  }

  open(options: readonly Option[], isOpen: boolean) {
    const toggled = new Map(this.toggled);
    for (const { id } of options) toggled.set(id, isOpen);
    this.toggled = toggled;
  }
}
