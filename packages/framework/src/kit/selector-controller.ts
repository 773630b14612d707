import { action, makeObservable, observableRef } from 'mobx';
import { isSelectable, type Option, type OptionRow, optionRowsOf, searchOptions, withDescendants } from '../options/options';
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

/** The state of an open selector, until the user applies or cancels the selection. */
export class SelectorController {
  text = '';
  /** Undefined until the user selects something. Until then, `settings.value` counts, which may be loaded later. */
  private picks: ReadonlyMap<Id, Option> | undefined = undefined;
  private toggled: ReadonlyMap<Id, boolean> = new Map();
  private reached: string | undefined = undefined;

  constructor(public settings: SelectorSettings) {
    makeObservable<this, 'picks' | 'toggled' | 'reached' | 'open'>(this, {
      text: observableRef,
      picks: observableRef,
      toggled: observableRef,
      reached: observableRef,
      write: action,
      reach: action,
      pick: action,
      open: action,
    });
  }

  get chosen(): ReadonlyMap<Id, Option> {
    return this.picks ?? new Map(this.settings.value.map((option) => [option.id, option]));
  }

  /**
   * Returns the visible rows, and the index of the row that the keys act on. Nothing is cached, because the options can change in place.
   */
  look(): { rows: readonly OptionRow[]; active: number } {
    const { options, isComplete, collapsed, textOf } = this.settings;
    const words = (option: Option) => `${textOf(option)} ${option.secondaryText ?? ''}`;
    const found = isComplete && this.text.trim() ? searchOptions(options, this.text, words) : undefined;
    const opensFirst = found?.isOpen ?? ((option: Option) => !collapsed && Boolean(option.children));
    const rows = optionRowsOf(options, {
      shows: found?.shows ?? (() => true),
      isOpen: (option) => this.toggled.get(option.id) ?? opensFirst(option),
    }).map((row) => (this.isExcluded(row.option, this.chosen) ? { ...row, option: { ...row.option, disabled: true } } : row));
    const at = rows.findIndex(({ key }) => key === this.reached);
    if (at >= 0) return { rows, active: at };
    const { chosen } = this;
    // After a search, the first match is active, not its parents. Without a search, the selected option is active.
    if (found) return { rows, active: rows.findIndex(({ option }) => found.has(option)) };
    return { rows, active: this.text ? Math.min(0, rows.length - 1) : rows.findIndex(({ option }) => chosen.has(option.id)) };
  }

  write(text: string) {
    const isCleared = this.text !== '' && text === '';
    this.text = text;
    this.toggled = new Map();
    this.reached = undefined;
    // After an unsuccessful search, users browse the options, so all of them are expanded.
    if (isCleared && this.settings.isComplete) this.toggleAll(true);
  }

  /** Returns whether the user has moved to a row with the keyboard or the mouse. */
  get hasMoved(): boolean {
    return this.reached !== undefined;
  }
  reach(row: Pick<OptionRow, 'key'> | undefined) {
    this.reached = row?.key;
  }

  pick(options: readonly Option[], isIn: boolean) {
    const picks = new Map(this.chosen);
    for (const option of options.filter(isSelectable)) {
      if (!isIn) picks.delete(option.id);
      else if (!this.isExcluded(option, picks)) {
        for (const [id, one] of picks) if (option.isAlone || one.isAlone) picks.delete(id);
        picks.set(option.id, option);
      }
    }
    this.picks = picks;
  }

  private isExcluded(option: Option, chosen: ReadonlyMap<Id, Option>): boolean {
    const { excludes } = this.settings;
    const [first] = chosen.values();
    return excludes !== undefined && first !== undefined && !chosen.has(option.id) && excludes(option, first);
  }

  /** Expands or collapses all options whose children are loaded. */
  toggleAll(isOpen: boolean) {
    const branches = withDescendants(this.settings.options).filter(({ children }) => children?.length);
    this.open(branches, isOpen);
  }

  toggle({ option, isOpen }: OptionRow) {
    if (!isOpen && !option.children) void this.expand(option);
    else this.open([option], !isOpen);
  }

  /** Handles a click on a row, or the Enter key. */
  press(row: OptionRow) {
    const { option, isMore, isOpen } = row;
    this.reach(row);
    if (isMore) void this.expand(option);
    else if (option.selectable === false && isOpen !== undefined) this.toggle(row);
    else if (!isSelectable(option)) return;
    else if (this.settings.multiple) this.tick(option);
    else this.settings.onApply([option]);
  }

  private tick(option: Option) {
    const isIn = !this.chosen.has(option.id);
    this.pick([option], isIn);
    if (isIn) this.settings.onTick?.(option, this.chosen.size);
  }

  /**
   * Handles a key, and returns whether it did anything. Keys that type or move the cursor are left to the search field. `inwards` is the
   * arrow key that expands an option.
   */
  pressKey(key: string, isTyping: boolean, inwards: 'ArrowLeft' | 'ArrowRight' = 'ArrowRight'): boolean {
    const { rows, active } = this.look();
    const last = rows.length - 1;
    const row = rows[active];
    const steps: Record<string, number> = {
      ArrowDown: active < last ? active + 1 : this.settings.hasMore ? last : 0,
      ArrowUp: active > 0 ? active - 1 : last,
      PageDown: Math.min(active + 10, last),
      PageUp: Math.max(active - 10, 0),
      ...(!isTyping && { Home: 0, End: last }),
    };
    const isArrow = key === 'ArrowLeft' || key === 'ArrowRight';
    if (Object.hasOwn(steps, key)) this.reach(rows[steps[key]!]);
    else if (key === 'Enter' || (key === ' ' && !isTyping)) row && this.press(row);
    else if (isArrow && !(isTyping && this.text) && row?.isOpen === (key !== inwards)) this.toggle(row);
    else if (key.length === 1 && !isTyping) this.reach(this.nextWith(key, rows, active));
    else return false;
    return true;
  }

  private nextWith(letter: string, rows: readonly OptionRow[], active: number) {
    const starts = ({ option }: OptionRow) => this.settings.textOf(option).toLowerCase().startsWith(letter.toLowerCase());
    return [...rows.slice(active + 1), ...rows.slice(0, active + 1)].find(starts) ?? rows[active];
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
    this.toggled = new Map([...this.toggled, ...options.map(({ id }) => [id, isOpen] as const)]);
  }
}
