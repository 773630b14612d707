import { action, makeObservable, observableRef } from 'mobx';
import { isSelectable, type Option, type OptionRow, optionRowsOf, searchOptions, withDescendants } from '../options/options';
import { Tracker } from '../tracking/tracking';

type Id = Option['id'];

/** What the page hands over, which may change at any time. */
export interface SelectorSettings {
  options: readonly Option[];
  value: readonly Option[];
  multiple?: boolean;
  /** The options that are here are all that there are: it searches them itself. */
  isComplete?: boolean;
  /** What holds others is closed at first. */
  collapsed?: boolean;
  hasMore?: boolean;
  textOf(option: Option): string;
  onExpand?(option: Option): unknown;
  onTick?(option: Option, chosen: number): void;
  /** Whether one cannot be chosen beside another that is. */
  excludes?(option: Option, chosen: Option): boolean;
  onApply(selection: readonly Option[]): void;
}

/** What somebody does in a selector, from its opening until they apply or cancel. */
export class SelectorController {
  text = '';
  /** Nothing until somebody picks: what was chosen before may arrive late. */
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

  /** The lines as they stand now, and the one that the keys act on. Options may change in place, so nothing is kept. */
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
    // What is found first is what Enter is for, not what leads to it; else the choice is where one goes on.
    if (found) return { rows, active: rows.findIndex(({ option }) => found.has(option)) };
    return { rows, active: this.text ? Math.min(0, rows.length - 1) : rows.findIndex(({ option }) => chosen.has(option.id)) };
  }

  write(text: string) {
    const isCleared = this.text !== '' && text === '';
    this.text = text;
    this.toggled = new Map();
    this.reached = undefined;
    // Whoever has not found it by a text looks for it by eye.
    if (isCleared && this.settings.isComplete) this.toggleAll(true);
  }

  /** Somebody has gone to a line themselves. */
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

  /** Opens or closes all that hold others and have them here. */
  toggleAll(isOpen: boolean) {
    const branches = withDescendants(this.settings.options).filter(({ children }) => children?.length);
    this.open(branches, isOpen);
  }

  toggle({ option, isOpen }: OptionRow) {
    if (!isOpen && !option.children) void this.expand(option);
    else this.open([option], !isOpen);
  }

  /** What a click on a line does, and Enter. */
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
   * What a key does, and whether it does anything. In the search field the keys that write and move through the text are
   * left to it; `inwards` is the arrow that leads into what an option holds.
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
      // The page shows it where it shows such failures.
      Tracker.errors.log(error);
      this.open([option], false);
    }
  }

  open(options: readonly Option[], isOpen: boolean) {
    this.toggled = new Map([...this.toggled, ...options.map(({ id }) => [id, isOpen] as const)]);
  }
}
