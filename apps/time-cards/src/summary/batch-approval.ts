import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { ToastFactory } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { dayInUtc } from '@vandrel/time/clock';
import type { ApprovalAnswer, ApprovalRequest, SummaryEmployee } from '@vandrel/time/operations';
import type { ShownPeriod } from '@vandrel/time/period-navigator';
import type { UserId } from '@vandrel/time/records';
import { isEqual, partition } from 'es-toolkit';
import { makeAutoObservable, runInAction } from 'mobx';
import { managerStatusOf, type SummaryRights } from './statuses';
import type { SummaryList } from './summary-list';
import type { Key } from './texts/en';

const own = 'vandrel.app.time.cards.approval';

/** Whether one person's time card was approved. Where the service says nothing about them, what it says about all counts. */
function isDone({ Success, UserStatuses }: ApprovalAnswer, id: UserId): boolean {
  const status = UserStatuses?.[id];
  if (Success === false) return false;
  return status ? status === 'COMPLETE' || status === 'MISSINGPUNCHES' : Success === true;
}

const say = (key: Key, ...values: unknown[]) => void inject(ToastFactory).showSimpleToast(inject(LocaleService).text(key, values));

interface Told {
  /** Of whose company this is. */
  company: string;
  list: SummaryList;
  rights: SummaryRights;
  /** None for whoever may not approve, or as long as it is not known. */
  role(): number | undefined;
  approve(request: ApprovalRequest): Promise<ApprovalAnswer>;
  /** As their time cards are now, whoever and wherever they are. */
  find(ids: readonly UserId[], period: ShownPeriod): Promise<readonly SummaryEmployee[]>;
  /** The list may be out of date. */
  onDone(): void;
}

/** Many time cards at a time. Each is approved as it was when somebody ticked it: what has changed since comes back to them. */
export class BatchApproval {
  /** People can be ticked. */
  isOn = false;
  isSubmitting = false;
  /** Whose time cards were changed meanwhile, as they are now. They stay ticked, and need another press. */
  refused: readonly SummaryEmployee[] = [];
  /** The last try has come to nothing. */
  hasFailed = false;
  private hasEnded = false;

  constructor(private readonly told: Told) {
    makeAutoObservable<this, 'told' | 'hasEnded'>(this, { told: false, hasEnded: false }, { autoBind: true, deep: false });
  }

  /** Shows who is still to be approved. */
  begin() {
    this.isOn = true;
    this.narrow(true);
  }
  leave() {
    const { list } = this.told;
    this.isOn = false;
    this.forget();
    list.tick(list.selected, false);
    this.narrow(false);
  }
  /** Of another period nothing of this one counts. */
  forget() {
    this.refused = [];
    this.hasFailed = false;
  }
  end() {
    this.hasEnded = true;
  }

  /** There is nothing left to do in this period. */
  get isOver(): boolean {
    const { state, total } = this.told.list;
    return this.isOn && state === 'loaded' && total === 0 && this.showsAll;
  }

  async submit(): Promise<void> {
    const { company, list, rights, role, approve, onDone } = this.told;
    const managerApprovalRole = role();
    const people = list.selected;
    const { period } = list.filters.applied;
    if (this.isSubmitting || managerApprovalRole === undefined || people.length === 0 || !period) return;
    this.isSubmitting = true;
    this.forget();
    const isLast = this.showsAll && people.length >= list.total;
    try {
      const answer = await approve({
        managerApprovalRole,
        approveActions: [
          ...(rights.approvesTimeCards ? (['APPROVE_TIMECARD'] as const) : []),
          ...(rights.approvesAdjustments ? (['APPROVE_PAY_ADJUSTMENT'] as const) : []),
        ],
        empIdAndHashDict: Object.fromEntries(people.map(({ UserID, HashCode }) => [UserID, HashCode])),
        fromDateNoTZ: dayInUtc(period.from),
        toDateNoTZ: dayInUtc(period.to),
      });
      const [done, refused] = partition([...people], ({ UserID }) => isDone(answer, UserID));
      if (this.hasEnded) {
        if (refused.length > 0) say(`${own}.leftOpen`, refused.length, company);
        return;
      }
      list.tick(done, false);
      if (refused.length > 0) await this.comeBackTo(refused, period);
      if (done.length > 0) {
        const lacking = done.filter(({ UserID }) => answer.UserStatuses?.[UserID] === 'MISSINGPUNCHES').length;
        say(lacking > 0 ? `${own}.doneInPart` : `${own}.done`, done.length, lacking);
      }
      onDone();
      if (this.refused.length === 0 && isLast) this.leave();
    } catch (error) {
      Tracker.errors.log(error);
      if (this.hasEnded) return say(`${own}.leftOpen`, people.length, company);
      runInAction(() => {
        this.hasFailed = true;
      });
      // Whether it has arrived or not, the list says.
      onDone();
    } finally {
      runInAction(() => {
        this.isSubmitting = false;
      });
    }
  }

  /** They may stand on another page, or no longer be among those who are looked for. Who was approved meanwhile needs nothing more. */
  private async comeBackTo(refused: readonly SummaryEmployee[], period: ShownPeriod) {
    const { list, rights, find } = this.told;
    const ids = refused.map(({ UserID }) => UserID);
    // Where they cannot be had, the next press finds out.
    const found = await find(ids, period).catch((error) => {
      Tracker.errors.log(error);
      return refused;
    });
    if (this.hasEnded) return;
    const [approved, left] = partition([...found], (one) => managerStatusOf(one, rights) === 'approved');
    runInAction(() => {
      this.refused = left;
    });
    list.tick(refused, false);
    list.tick(left);
    if (approved.length > 0) say(`${own}.doneBefore`, approved.length);
  }

  /** Nobody who is still to be approved is out of sight because somebody looks for others. */
  private get showsAll(): boolean {
    const { search, filters } = this.told.list;
    const { status, pills } = filters.applied;
    const isNarrowed = filters.set.some((name) => name !== 'status' && name !== 'pills');
    return search === '' && !isNarrowed && isEqual(status, filters.table.status.first) && isEqual(pills, ['unapproved']);
  }

  private narrow(isOn: boolean) {
    const { filters } = this.told.list;
    const others = filters.applied.pills.filter((pill) => pill !== 'unapproved');
    filters.edit({ pills: isOn ? [...others, 'unapproved'] : others });
    filters.apply('pills');
  }
}
