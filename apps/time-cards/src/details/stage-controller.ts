import type { Day } from '@vandrel/core/day';
import type { TimeAccount } from '@vandrel/time/account';
import { Approver } from '@vandrel/time/approval';
import { dayIn } from '@vandrel/time/clock';
import type { AccessTemplate, TimePreference } from '@vandrel/time/records';
import { makeAutoObservable, observable, reaction } from 'mobx';
import { CardApproval } from './card-actions';
import type { TimeCardDetails } from './details';
import { type CardContext, type DetailsRights, detailsRights } from './entry/card-context';

interface StageHost {
  account: TimeAccount;
  preference: TimePreference;
  access: AccessTemplate;
}

/** What the views of one time card have in common. */
export class CardStage {
  readonly rights: DetailsRights;
  readonly approval: CardApproval;
  readonly preference: TimePreference;
  /** Days whose entries are folded away. */
  readonly folded = observable.set<Day>();
  /** There is no room for a table: days and entries have pages of their own. */
  isOnPhone = false;
  private readonly account: TimeAccount;

  constructor(
    readonly details: TimeCardDetails,
    { account, preference, access }: StageHost,
  ) {
    this.account = account;
    this.preference = preference;
    this.rights = detailsRights(access);
    this.approval = new CardApproval(new Approver(account, access));
    makeAutoObservable<this, 'account'>(
      this,
      { details: false, rights: false, approval: false, preference: false, folded: false, account: false },
      { autoBind: true },
    );
  }

  connect() {
    const { details, folded } = this;
    return [
      this.approval.connect(),
      reaction(
        () => [details.person, details.period],
        () => folded.clear(),
      ),
    ];
  }

  /** The same as long as the person is: what is drawn with it stays as it is while somebody types. */
  get context(): CardContext {
    const { details, account, preference, rights } = this;
    return {
      ...{ account, preference, rights, person: details.person! },
      get card() {
        return details.card.value;
      },
      onChange: details.changed,
    };
  }

  fit(isOnPhone: boolean) {
    this.isOnPhone = isOnPhone;
  }

  get days(): readonly Day[] {
    return (this.details.card.value?.Days ?? []).map(({ ApplyToDate }) => dayIn(ApplyToDate));
  }

  async giveUp(): Promise<void> {
    await this.details.rest();
  }

  async fold(day: Day): Promise<void> {
    // What is being entered there would be folded away with it.
    if (this.details.editing?.day === day && !(await this.details.rest())) return;
    if (!this.folded.delete(day)) this.folded.add(day);
  }
  async foldAll(isFolded: boolean): Promise<void> {
    if (this.details.editing && !(await this.details.rest())) return;
    this.folded.replace(isFolded ? this.days : []);
  }
}
