import { Action } from '@vandrel/framework/action';
import { isMissing, isRefusal } from '@vandrel/framework/errors';
import { translator } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { refusalTextOf } from '@vandrel/time/account';
import type { Approver } from '@vandrel/time/approval';
import type { SummaryEmployee } from '@vandrel/time/operations';
import type { ShownPeriod } from '@vandrel/time/period-navigator';
import type { UserId } from '@vandrel/time/records';
import { isEqual, partition } from 'es-toolkit';
import { runInAction } from 'mobx';
import { hasOpenExceptions, managerStatusOf, type SummaryRights } from './statuses';
import type { SummaryList } from './summary-list';
import type { Key } from './texts/en';

const textOf = translator<Key>();

const idPrefix = 'vandrel.app.time.cards.approval';

interface BatchApprovalOptions {
  /** The name of the company, for messages that appear after the user has left it. */
  company: string;
  list: SummaryList;
  rights: SummaryRights;
  approver: Approver;
  /** Loads the current time cards of these employees, regardless of the list's filters. */
  find(ids: readonly UserId[], period: ShownPeriod): Promise<readonly SummaryEmployee[]>;
  refresh(): void;
}

/**
 * Approves several time cards at once. Each is approved as the user saw it when selecting it. Cards
 * that have changed since then have to be reviewed again.
 */
export class BatchApproval {
  /** True while employees can be selected. */
  isOn = false;
  /**
   * Employees whose time cards have changed meanwhile, with the current data. They stay selected,
   * but need another approval.
   */
  changed: readonly SummaryEmployee[] = [];
  /** Employees whose time cards the service has refused to approve. */
  refused: readonly SummaryEmployee[] = [];
  /** The number of time cards with a missing punch. They are only partly approved. */
  incomplete = 0;
  /** Why the last try failed as a whole, as a text key or a ready text. */
  failure = '';
  readonly submitting = new Action(() => this.submit());
  private hasEnded = false;

  constructor(private readonly told: BatchApprovalOptions) {
    observed(this);
  }

  /** Starts the approval and shows only employees who still need it. */
  begin() {
    this.isOn = true;
    this.narrow(true);
  }
  /** Continues after a reload. The list has kept its filters. */
  goOn() {
    this.isOn = true;
  }
  leave() {
    const { list } = this.told;
    this.isOn = false;
    this.forget();
    list.tick(list.selected, false);
    this.narrow(false);
  }
  /** The results of the last try only apply to its period. */
  forget() {
    this.changed = [];
    this.refused = [];
    this.incomplete = 0;
    this.failure = '';
  }
  end() {
    this.hasEnded = true;
  }

  /** Selected employees with exceptions that nobody has acknowledged. */
  get withExceptions(): readonly SummaryEmployee[] {
    return this.told.list.selected.filter(hasOpenExceptions);
  }
  leaveOutExceptions() {
    this.told.list.tick(this.withExceptions, false);
  }

  /** True if everything in this period is approved. */
  get isOver(): boolean {
    const { state, total } = this.told.list;
    return this.isOn && state === 'loaded' && total === 0 && this.showsAll;
  }

  private async submit(): Promise<void> {
    const { company, list, approver, refresh } = this.told;
    const people = list.selected;
    const { period } = list.filters.applied;
    if (!approver.canApprove || people.length === 0 || !period) return;
    this.forget();
    const isLast = this.showsAll && people.length >= list.total;
    let failure = '';
    const outcome = await approver.approve(people, period).catch((error) => {
      Tracker.errors.log(error);
      failure = isMissing(error)
        ? 'qel.core.error.notDone'
        : (refusalTextOf(error) ?? `${idPrefix}.${isRefusal(error) ? 'failed' : 'uncertain'}`);
      return undefined;
    });
    const {
      COMPLETE: done = [],
      MISSINGPUNCHES: incomplete = [],
      FAILED_HASH_CHECK: changed = [],
      FAILED: refused = [],
    } = outcome ?? {};
    if (this.hasEnded) {
      if (failure === `${idPrefix}.uncertain`) {
        void toast(textOf(`${idPrefix}.uncertainElsewhere`, company));
        return;
      }
      const left = outcome ? changed.length + refused.length : people.length;
      if (left > 0) void toast(textOf(`${idPrefix}.leftOpen`, left, company));
      return;
    }
    if (failure === `${idPrefix}.uncertain`) {
      const { approved } = await this.look(people, period);
      if (this.hasEnded) return;
      list.tick(approved, false);
      if (approved.length > 0) void toast(textOf(`${idPrefix}.done`, approved.length));
      if (approved.length === people.length) failure = '';
    }
    if (!approver.canApprove) this.leave();
    runInAction(() => {
      this.failure = failure;
      this.refused = refused;
    });
    list.tick([...done, ...incomplete, ...refused], false);
    if (changed.length > 0) await this.comeBackTo(changed, period);
    if (done.length > 0) void toast(textOf(`${idPrefix}.done`, done.length));
    refresh();
    if (isLast && !failure && refused.length + this.changed.length === 0) this.leave();
    this.incomplete = incomplete.length;
  }

  /**
   * Selects the changed time cards again. They can be on another page or no longer match the
   * filters. Cards that were approved meanwhile are left out.
   */
  private async comeBackTo(changed: readonly SummaryEmployee[], period: ShownPeriod) {
    const { list } = this.told;
    const { approved, left } = await this.look(changed, period);
    if (this.hasEnded) return;
    this.changed = left;
    list.tick(changed, false);
    list.tick(left);
    if (approved.length > 0) void toast(textOf(`${idPrefix}.doneBefore`, approved.length));
  }

  /**
   * Loads the current time cards. If that fails, the old ones are used, and the next approval finds
   * the changes.
   */
  private async look(people: readonly SummaryEmployee[], period: ShownPeriod) {
    const { rights, find } = this.told;
    const ids = people.map(({ UserID }) => UserID);
    const found = await find(ids, period).catch((error) => {
      Tracker.errors.log(error);
      return people;
    });
    const [approved, left] = partition(found, (one) => managerStatusOf(one, rights) === 'approved');
    return { approved, left };
  }

  /** True if no filter hides employees who still need approval. */
  private get showsAll(): boolean {
    const { search, filters } = this.told.list;
    const { status, attention } = filters.applied;
    const isNarrowed = filters.active.some((name) => name !== 'status' && name !== 'attention');
    const hasEverybody = status.length === 0 || isEqual(status, filters.table.status.first);
    return search === '' && !isNarrowed && hasEverybody && isEqual(attention, ['unapproved']);
  }

  /**
   * Also removes the filter for missing punches. Otherwise users who have just added all missing
   * punches would see an empty list.
   */
  private narrow(isOn: boolean) {
    const { filters } = this.told.list;
    const others = filters.applied.attention.filter(
      (one) => one !== 'unapproved' && !(isOn && one === 'missing'),
    );
    filters.edit({ attention: isOn ? [...others, 'unapproved'] : others });
    filters.apply('attention');
  }
}
