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
import type { SummaryFilterValues } from './summary-filters';
import type { SummaryList } from './summary-list';
import type { Key } from './texts/en';

const textOf = translator<Key>();

const textPrefix = 'vandrel.app.time.cards.approval';
/** The message if the service may have approved the time cards, but hasn't said so. */
const uncertainText = `${textPrefix}.uncertain`;

/** Returns a text key or a ready text. */
function failureTextOf(error: unknown): string {
  if (isMissing(error)) return 'qel.core.error.notDone';
  return refusalTextOf(error) ?? (isRefusal(error) ? `${textPrefix}.failed` : uncertainText);
}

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
  changedPeople: readonly SummaryEmployee[] = [];
  /** Employees whose time cards the service has refused to approve. */
  refusedPeople: readonly SummaryEmployee[] = [];
  /** The number of time cards with a missing punch. They are only partly approved. */
  incompleteCount = 0;
  /** Why the last try failed as a whole, as a text key or a ready text. */
  failure = '';
  readonly submitting = new Action(() => this.submit());
  private hasEnded = false;

  constructor(private readonly options: BatchApprovalOptions) {
    observed(this);
  }

  /** Starts the approval and shows only employees who still need it. */
  begin() {
    this.isOn = true;
    this.showOnlyUnapproved();
  }
  /** Continues after a reload. The list has kept its filters. */
  resume() {
    this.isOn = true;
  }
  leave() {
    const { list } = this.options;
    this.isOn = false;
    this.clearResults();
    list.tick(list.selected, false);
    this.showApprovedAgain();
  }
  /** The results of the last try only apply to its period. */
  clearResults() {
    this.changedPeople = [];
    this.refusedPeople = [];
    this.incompleteCount = 0;
    this.failure = '';
  }
  end() {
    this.hasEnded = true;
  }

  /** Selected employees with exceptions that nobody has acknowledged. */
  get withExceptions(): readonly SummaryEmployee[] {
    return this.options.list.selected.filter(hasOpenExceptions);
  }
  leaveOutExceptions() {
    this.options.list.tick(this.withExceptions, false);
  }

  /** True if everything in this period is approved. */
  get isAllApproved(): boolean {
    const { state, total } = this.options.list;
    return this.isOn && state === 'loaded' && total === 0 && this.showsAllUnapproved;
  }

  private async submit(): Promise<void> {
    const { company, list, approver, refresh } = this.options;
    const people = list.selected;
    const { period } = list.filters.applied;
    if (!approver.canApprove || people.length === 0 || !period) return;
    this.clearResults();
    const areAllSelected = this.showsAllUnapproved && people.length >= list.total;
    let failure = '';
    const outcome = await approver.approve(people, period).catch((error) => {
      Tracker.errors.log(error);
      failure = failureTextOf(error);
      return undefined;
    });
    const {
      COMPLETE: done = [],
      MISSINGPUNCHES: incomplete = [],
      FAILED_HASH_CHECK: changed = [],
      FAILED: refused = [],
    } = outcome ?? {};
    if (this.hasEnded) {
      if (failure === uncertainText) {
        void toast(textOf(`${textPrefix}.uncertainElsewhere`, company));
        return;
      }
      const openCount = outcome ? changed.length + refused.length : people.length;
      if (openCount > 0) void toast(textOf(`${textPrefix}.leftOpen`, openCount, company));
      return;
    }
    if (failure === uncertainText) {
      const { approved } = await this.readCurrent(people, period);
      if (this.hasEnded) return;
      list.tick(approved, false);
      if (approved.length > 0) void toast(textOf(`${textPrefix}.done`, approved.length));
      if (approved.length === people.length) failure = '';
    }
    if (!approver.canApprove) this.leave();
    runInAction(() => {
      this.failure = failure;
      this.refusedPeople = refused;
    });
    list.tick([...done, ...incomplete, ...refused], false);
    if (changed.length > 0) await this.selectAgain(changed, period);
    if (done.length > 0) void toast(textOf(`${textPrefix}.done`, done.length));
    refresh();
    if (areAllSelected && !failure && refused.length + this.changedPeople.length === 0)
      this.leave();
    this.incompleteCount = incomplete.length;
  }

  /**
   * Selects the changed time cards again. They can be on another page or no longer match the
   * filters. Cards that were approved meanwhile are left out.
   */
  private async selectAgain(changed: readonly SummaryEmployee[], period: ShownPeriod) {
    const { list } = this.options;
    const { approved, unapproved } = await this.readCurrent(changed, period);
    if (this.hasEnded) return;
    this.changedPeople = unapproved;
    list.tick(changed, false);
    list.tick(unapproved);
    if (approved.length > 0) void toast(textOf(`${textPrefix}.doneBefore`, approved.length));
  }

  /**
   * Loads the current time cards. If that fails, the old ones are used, and the next approval finds
   * the changes.
   */
  private async readCurrent(people: readonly SummaryEmployee[], period: ShownPeriod) {
    const { rights, find } = this.options;
    const ids = people.map(({ UserID }) => UserID);
    const current = await find(ids, period).catch((error) => {
      Tracker.errors.log(error);
      return people;
    });
    const [approved, unapproved] = partition(
      current,
      (one) => managerStatusOf(one, rights) === 'approved',
    );
    return { approved, unapproved };
  }

  /** True if no filter hides employees who still need approval. */
  private get showsAllUnapproved(): boolean {
    const { search, filters } = this.options.list;
    const { status, attention } = filters.applied;
    const hasOtherFilters = filters.active.some(
      (name) => name !== 'status' && name !== 'attention',
    );
    const hasEverybody = status.length === 0 || isEqual(status, filters.table.status.initialValue);
    return search === '' && !hasOtherFilters && hasEverybody && isEqual(attention, ['unapproved']);
  }

  /**
   * Also removes the filter for missing punches. Otherwise users who have just added all missing
   * punches would see an empty list.
   */
  private showOnlyUnapproved() {
    const { attention } = this.options.list.filters.applied;
    const others = attention.filter((one) => one !== 'unapproved' && one !== 'missing');
    this.filterByAttention([...others, 'unapproved']);
  }
  private showApprovedAgain() {
    const { attention } = this.options.list.filters.applied;
    this.filterByAttention(attention.filter((one) => one !== 'unapproved'));
  }
  private filterByAttention(attention: SummaryFilterValues['attention']) {
    const { filters } = this.options.list;
    filters.edit({ attention });
    filters.apply('attention');
  }
}
