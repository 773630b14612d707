import type { TimeAccount } from '@vandrel/time/account';
import type { AdminTimeCard, TimeCardDay } from '@vandrel/time/admin-time-card';
import type { AccessTemplate, TimePerson, TimePreference } from '@vandrel/time/records';
import { isChangeNoteRequired, rightsIn } from '@vandrel/time/rights';

/** The user's rights on the time cards of other employees. */
export interface DetailsRights {
  view: boolean;
  add: boolean;
  edit: boolean;
  delete: boolean;
  canEditLocked: boolean;
  /** The user can apply the company's rules to entries. */
  canApplyRules: boolean;
  /** The user can see the pay rates that such rules set. */
  canSeePayRates: boolean;
  isNoteRequired: boolean;
}

export function detailsRights(access: AccessTemplate): DetailsRights {
  const { section } = rightsIn(access);
  const { view, add, edit, delete: remove } = section('TIMECARD');
  return {
    view,
    add,
    edit,
    delete: remove,
    canEditLocked: section('CAN_EDIT_LOCKED_TIMECARDS').edit,
    canApplyRules: section('MODIFIERS').edit,
    canSeePayRates: section('PAY_RATES').view,
    isNoteRequired: isChangeNoteRequired(access),
  };
}

/** Returns whether the user can still change entries on that day. */
export const isOpenFor = (
  { IsTimeCardClosed, IsTimeCardLocked }: TimeCardDay,
  { canEditLocked }: DetailsRights,
): boolean => !IsTimeCardClosed && (!IsTimeCardLocked || canEditLocked);

/** The open time card, with all that its forms and dialogs need. */
export interface OpenTimeCard {
  account: TimeAccount;
  person: TimePerson;
  preference: TimePreference;
  rights: DetailsRights;
  /** The card as it was last loaded. Undefined if loading failed. */
  readonly card: AdminTimeCard | undefined;
  /** Loads the card again, for every view that shows it. */
  onChange(): Promise<unknown>;
}
