import type { TimeAccount } from '@vandrel/time/account';
import type { AdminTimeCard, TimeCardDay } from '@vandrel/time/admin-time-card';
import type { AccessTemplate, TimePerson, TimePreference } from '@vandrel/time/records';
import { isChangeNoteRequired, rightsIn } from '@vandrel/time/rights';

/** What somebody may do with the time cards of others. */
export interface DetailsRights {
  view: boolean;
  add: boolean;
  edit: boolean;
  delete: boolean;
  canEditLocked: boolean;
  /** Applies rules of the company to entries. */
  canApplyRules: boolean;
  /** Sees the rates of pay that such rules bring. */
  canSeePayRates: boolean;
  /** Whoever changes something says why. */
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

/** Whether they can still change something on that day. */
export const isOpenFor = ({ IsTimeCardClosed, IsTimeCardLocked }: TimeCardDay, { canEditLocked }: DetailsRights): boolean =>
  !IsTimeCardClosed && (!IsTimeCardLocked || canEditLocked);

/** Whose time card something is entered in, and how. */
export interface OpenTimeCard {
  account: TimeAccount;
  person: TimePerson;
  preference: TimePreference;
  rights: DetailsRights;
  /** As it was last read, if it could be. */
  readonly card: AdminTimeCard | undefined;
  /** Reads it anew, for all who show it. */
  onChange(): Promise<unknown>;
}
