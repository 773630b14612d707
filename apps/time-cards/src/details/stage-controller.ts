import type { Day } from '@vandrel/core/day';
import { observed } from '@vandrel/framework/observed';
import type { TimeAccount } from '@vandrel/time/account';
import { dayIn } from '@vandrel/time/clock';
import type { AccessTemplate, TimePreference } from '@vandrel/time/records';
import { observable, reaction } from 'mobx';
import { Adjustments } from '../pay-adjustments/adjustments';
import type { OpenPersonRecords } from '../person-records/person-records';
import { Points } from '../points/points';
import { CardApproval } from './card-actions';
import type { CardKind } from './card-kind';
import type { DetailsView, TimeCardDetails } from './details';
import type { DetailsRights, OpenTimeCard } from './entry/card-context';
import { dayLockOf } from './entry/entry';

export interface StageHost {
  account: TimeAccount;
  preference: TimePreference;
  access: AccessTemplate;
  /** The organization level that the user has chosen to see. */
  level?: number;
}

/** The state that all views of a time card share. */
export class CardStage {
  readonly rights: DetailsRights;
  readonly approval: CardApproval;
  readonly preference: TimePreference;
  readonly adjustments: Adjustments;
  readonly points: Points;
  readonly foldedDays = observable.set<Day>();
  /** True if the screen is too narrow for a table. Days and entries then have their own pages. */
  isOnPhone = false;
  private readonly account: TimeAccount;
  readonly access: AccessTemplate;
  readonly level: number | undefined;

  constructor(
    readonly details: TimeCardDetails,
    { account, preference, access, level }: StageHost,
    readonly kind: CardKind,
  ) {
    this.account = account;
    this.access = access;
    this.preference = preference;
    this.level = level;
    this.rights = kind.rights(access);
    this.approval = new CardApproval(kind.approver(account, access));
    this.adjustments = new Adjustments(kind.adjustments);
    this.points = new Points(this.rights);
    observed(this);
  }

  connect() {
    const { details, foldedDays, adjustments, points } = this;
    // These records are loaded when their view is opened, and again for each employee and period.
    const showWith = (
      view: DetailsView,
      records: { show(context: OpenPersonRecords | undefined): void },
    ) =>
      reaction(
        () => (details.view === view && details.person ? this.openRecords : undefined),
        (context) => records.show(context),
        { fireImmediately: true },
      );
    return [
      this.approval.connect(),
      showWith('adjustments', adjustments),
      showWith('points', points),
      adjustments.list.end,
      points.list.end,
      reaction(
        () => [details.person, details.period],
        () => foldedDays.clear(),
      ),
    ];
  }

  /**
   * This object changes only with the employee. Otherwise the form would be drawn again while the
   * user types.
   */
  get context(): OpenTimeCard {
    const { details, account, preference, rights } = this;
    return {
      account,
      preference,
      rights,
      person: details.person!,
      get card() {
        return details.card.value;
      },
      onChange: details.reloadAfterChange,
    };
  }

  /** This object changes only with the employee and the days. */
  get openRecords(): OpenPersonRecords {
    const { details, account, preference, access, level, rights } = this;
    return {
      account,
      preference,
      access,
      level,
      person: details.person!,
      period: details.period,
      onChange: details.reloadAfterChange,
      lockOn: (day) => dayLockOf(day, details.card.value ?? {}, rights.canEditLocked),
    };
  }
  /** The view whose record is open on its own page, on phones only. */
  get recordPage(): 'adjustments' | 'points' | undefined {
    if (this.adjustments.isOnPage) return 'adjustments';
    return this.points.isOnPage ? 'points' : undefined;
  }
  get views(): readonly DetailsView[] {
    return this.kind.views(this.access);
  }

  setIsOnPhone(isOnPhone: boolean) {
    this.isOnPhone = isOnPhone;
  }

  get days(): readonly Day[] {
    return (this.details.card.value?.Days ?? []).map(({ ApplyToDate }) => dayIn(ApplyToDate));
  }

  async cancelEditing(): Promise<void> {
    await this.details.askToLeave();
  }

  /** Collapses or expands a day. */
  async toggleFolded(day: Day): Promise<void> {
    // Collapsing the day would also hide the entry that is being edited, so the user is asked
    // first.
    if (this.details.editing?.day === day) {
      const isClosed = await this.details.askToLeave();
      if (!isClosed) return;
    }
    if (this.foldedDays.has(day)) this.foldedDays.delete(day);
    else this.foldedDays.add(day);
  }
  async foldAll(): Promise<void> {
    const isClosed = await this.closeEditor();
    if (isClosed) this.foldedDays.replace(this.days);
  }
  async unfoldAll(): Promise<void> {
    const isClosed = await this.closeEditor();
    if (isClosed) this.foldedDays.clear();
  }
  private async closeEditor(): Promise<boolean> {
    return this.details.editing ? this.details.askToLeave() : true;
  }
}
