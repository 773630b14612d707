import { type DayRange, daysBetween } from '@vandrel/core/day';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { Load } from '@vandrel/framework/load';
import { measured } from '@vandrel/framework/measured';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { quon } from '@vandrel/quon/quon';
import { type TimeAccount, timeAccount, undefinedIfMissing } from '@vandrel/time/account';
import type { AdminTimeCard, TimeCardDay } from '@vandrel/time/admin-time-card';
import { Approver } from '@vandrel/time/approval';
import { dayIn } from '@vandrel/time/clock';
import type { AccessTemplate, TimePerson, TimePreference } from '@vandrel/time/records';
import { rightsIn } from '@vandrel/time/rights';
import { CardApproval, hasTimeToApprove } from '../details/card-actions';
import { detailsRights, type OpenTimeCard } from '../details/entry/card-context';
import { readCard } from '../details/read-card';
import {
  type AdjustmentList,
  adjustmentRights,
  asSeenBy,
  olderKind,
  readAdjustments,
} from '../pay-adjustments/adjustment-list';
import { DATE_RANGE_CHANGED, type DateRangeDrawerContext } from '../summary/drawer-contexts';
import type { DrawerTab } from '../summary/summary-analytics';
import { cardAnalytics } from './card-analytics';
import { missingPunchDrawerContext, missingPunchDrawerId } from './missing-punch';

/** An employee's data for a range of days, as far as the user can see it. */
interface RangeOfPerson {
  account: TimeAccount;
  access: AccessTemplate;
  preference: TimePreference;
  approval: CardApproval;
  card?: AdminTimeCard;
  adjustments?: AdjustmentList;
}

const steps = {
  load: {
    label: 'Load [TimeApp AdminTimeCardDrawer]',
    tag: 'time card summary details drawer load',
  },
  approve: {
    label: 'Approve [TimeApp AdminTimeCardDrawer]',
    tag: 'time card summary details approve',
  },
} as const;
function measure<T>(step: keyof typeof steps, work: () => Promise<T>): Promise<T> {
  const { label, tag } = steps[step];
  return measured(label, { category: 'TimeApp', tags: [tag] }, work);
}

const canApproveAdjustments = (access: AccessTemplate) =>
  rightsIn(access).section('PAY_ADJUSTMENTS').edit;

/** Splits a name such as "Khalil, Omar Ali". */
function namesIn(name: string): Pick<TimePerson, 'LastName' | 'FirstName'> {
  const [LastName = '', FirstName = ''] = name.split(/,+/);
  return { LastName, FirstName: FirstName.replace(' ', '') };
}

/**
 * Controls the drawer with some days of one employee. The time card list beside it is updated after
 * changes made here.
 */
export class RangeDrawerController {
  readonly load = new Load(() => measure('load', () => this.read()));
  tab: DrawerTab = 'SUMMARY';
  private readonly drawer = new DrawerBase<DateRangeDrawerContext>({
    onLeave: ({ cause }) => this.leave(cause === 'overlay' ? 'Negative Space' : 'X'),
  });
  private place: Place | undefined;
  private hasChanged = false;
  private hasLeft = false;

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.place = place;
    void this.drawer.register(this, { id: place.id, init: this.start });
    return this.load.end;
  }

  get drawerContext(): DateRangeDrawerContext | undefined {
    return this.drawer.context;
  }
  get period(): DayRange {
    const { fromDate, toDate } = this.drawerContext!;
    return { from: dayIn(fromDate), to: dayIn(toDate) };
  }
  get person(): TimePerson {
    const { employeeUserID, employeeName } = this.drawerContext!;
    return { UserID: employeeUserID, ...namesIn(employeeName) };
  }

  /** True while hours or pay adjustments still wait for a manager's approval. */
  get needsApproval(): boolean {
    const { card, adjustments, access } = this.load.value!;
    const hasOpenAdjustment = (adjustments?.rows ?? []).some((one) => {
      const isClosed = one.IsClosed ?? one.IsLockedOrClosed;
      return !one.IsAcknowledged && !isClosed;
    });
    return hasTimeToApprove(card) || (canApproveAdjustments(access) && hasOpenAdjustment);
  }

  get context(): OpenTimeCard {
    const { load, person, change } = this;
    const { account, access, preference } = load.value!;
    return {
      account,
      preference,
      person,
      rights: detailsRights(access),
      get card() {
        return load.value?.card;
      },
      onChange: change,
    };
  }

  openTab(tab: DrawerTab): void {
    this.tab = tab;
    cardAnalytics.openTab(tab);
  }

  /**
   * Opens the drawer for missing punches on top of this one. When it closes, it returns whether a
   * punch was added.
   */
  addMissingPunch({ ApplyToDate }: TimeCardDay): Promise<void> {
    const task = missingPunchDrawerContext(this.person, dayIn(ApplyToDate), this.load.reload);
    return this.drawer.open(missingPunchDrawerId, {
      ...task,
      previousDrawerContext: this.drawerContext,
    });
  }

  private start() {
    this.hasLeft = false;
    // After adding a punch, the user returns to the same tab.
    if (!this.load.value) this.tab = this.drawerContext!.activeTab;
    void this.load.keepAndLoad();
  }

  private async change() {
    this.hasChanged = true;
    // The user closed the drawer while the request was running.
    if (this.hasLeft) this.refreshList();
    else await this.load.reload();
  }

  private async read(): Promise<RangeOfPerson> {
    const { person, period } = this;
    const account = timeAccount(this.place?.company);
    const [access, preference] = await Promise.all([account.access(), account.preference()]);
    const rights = adjustmentRights(access, olderKind);
    const [card, adjustments] = await Promise.all([
      detailsRights(access).view
        ? readCard(account, person.UserID, period).catch(undefinedIfMissing)
        : undefined,
      rights.view
        ? readAdjustments({ account, person }, period).then((list) => asSeenBy(rights, list))
        : undefined,
    ]);
    return {
      account,
      access,
      preference,
      card,
      adjustments,
      approval: this.load.value?.approval ?? this.approvalFor(account, access),
    };
  }

  private approvalFor(account: TimeAccount, access: AccessTemplate): CardApproval {
    const approver = new Approver(account, access, async (request) => {
      if (!request.approveActions.includes('PERIOD_LEVEL'))
        return account.call('ADMIN.TIMETRACK.TIMECARD.APPROVE', request);
      // Approving hours also approves the pay adjustments, as in the list.
      const approveActions = [
        ...request.approveActions,
        ...(canApproveAdjustments(access) ? (['APPROVE_PAY_ADJUSTMENT'] as const) : []),
      ];
      const send = () =>
        account.call('ADMIN.TIMETRACK.TIMECARD.APPROVE', { ...request, approveActions });
      let isApproved = false;
      try {
        const answer = await measure('approve', send);
        const statuses = Object.values(answer.UserStatuses ?? {});
        const hasFailed = statuses.some((status) => `${status}`.startsWith('FAILED'));
        isApproved = answer.Success !== false && !hasFailed;
        return answer;
      } finally {
        cardAnalytics.approve(this.tab, this.dayCount, isApproved);
      }
    });
    approver.connect();
    return new CardApproval(approver);
  }

  private get dayCount(): number {
    return daysBetween(this.period.from, this.period.to) + 1;
  }

  private leave(control: 'X' | 'Negative Space') {
    cardAnalytics.close(this.tab, this.dayCount, control);
    this.hasLeft = true;
    this.refreshList();
  }

  /** Updates the time card list if something has changed here. */
  private refreshList() {
    if (!this.hasChanged && !this.drawerContext?.fixedMissingPunch) return;
    this.hasChanged = false;
    const { refreshSummary } = this.drawerContext!;
    if (refreshSummary) refreshSummary();
    else void quon.bus.fire(DATE_RANGE_CHANGED);
  }
}
