import type { Day } from '@vandrel/core/day';
import type { EditBase, FieldRules } from '@vandrel/framework/edit-form';
import type { QelAlertProps } from '@vandrel/framework/kit/alert';
import type { ComponentType, ReactNode } from 'react';
import { type TimeAccount, timeAccount } from '../account/account';
import type { AccessTemplate, TimePerson, TimePreference, WallClock } from '../records/records';
import type { BatchActionEmployee, BatchAnswer, BatchRequest } from './records';

/** For whom it is done, and by whose rights. */
export interface ManyPeopleEnvironment {
  account: TimeAccount;
  preference: TimePreference;
  access: AccessTemplate;
  /** What the company’s clock shows, however long this has been open. */
  readonly now: WallClock;
}
export async function loadManyPeopleEnvironment(company: Parameters<typeof timeAccount>[0]): Promise<ManyPeopleEnvironment> {
  const account = timeAccount(company);
  // Rights change while somebody is at work.
  account.forget('access');
  const [preference, access, clock] = await Promise.all([account.preference(), account.access(), account.clock()]);
  return {
    account,
    preference,
    access,
    get now() {
      return clock();
    },
  };
}

/** Some lists say more of people than others. */
export type ManyPerson = TimePerson & Partial<BatchActionEmployee>;

export interface DetailsProps<T extends object, O> {
  /** Brings the fields: `<QelField {...edit.field('note')} … />`. */
  edit: EditBase<T>;
  details: T;
  options: O;
  host: ManyPeopleEnvironment;
}
export interface ReviewProps<T extends object, O> extends Omit<DetailsProps<T, O>, 'edit'> {
  people: readonly ManyPerson[];
}

/** A line of the review: what it is called, and what was entered. Without that, it is left out. */
export type ReviewLine = readonly [label: string, said: ReactNode];

export type ManyStep = 'people' | 'details' | 'review';

/**
 * One change for many people: its steps, what is entered, and how it is sent. `manyAction` checks that its parts belong together.
 * Texts are keys or ready texts.
 */
export interface ManyAction<T extends object = any, O = any> extends FieldRules<T> {
  title: string;
  text: string;
  /** Of an icon, as `QelIcon` has it. */
  icon: string;
  /** What is said once it is done: "The punch was added." For how many follows. */
  doneText: string;
  /** For tests and automation. */
  testId: string;
  /**
   * In their order: the last one sends. Without "people", it is for all whom the user is responsible for, or for those whom the
   * details name (`chosenPeople`).
   */
  way: readonly ManyStep[];
  /** Whether the user may. Left out: everybody who has come here. */
  isFor?(host: ManyPeopleEnvironment): boolean;
  /** What the details are chosen from: asked for once, as it is opened. */
  load(host: ManyPeopleEnvironment): PromiseLike<O>;
  initialDetails(options: O, host: ManyPeopleEnvironment): T;
  /** The fields of the details. They stand in a form, and say themselves what is missing. */
  Fields: ComponentType<DetailsProps<T, O>>;
  /** What is wrong with the details that no field of theirs can say, as a key or a ready text. */
  check?(details: T): string | undefined;
  /** Who can be chosen. Asked for at each visit of that step, and for their names where there is none. */
  people(host: ManyPeopleEnvironment, details: T): PromiseLike<readonly ManyPerson[]>;
  /** What is to be known of that list: keys or ready texts. */
  hint?(details: T, options: O): Pick<QelAlertProps, 'header' | 'text' | 'args'>;
  /** That list says nothing of people but their names: there is nothing to filter by. */
  isBrief?: true;
  chosenPeople?(details: T): readonly ManyPerson[];
  /** The details for these alone, with which they can be tried again. Goes with `chosenPeople`. */
  detailsForPeople?(details: T, people: readonly ManyPerson[]): Partial<T>;
  /** The first moment that it changes: whoever's time card is closed by then is left out, and named beforehand. */
  firstChangedMoment?(details: T, host: ManyPeopleEnvironment): WallClock;
  reviewLines(details: T, options: O, host: ManyPeopleEnvironment): readonly ReviewLine[];
  /** Below that, in place of the names of those for whom it is done. */
  Review?: ComponentType<ReviewProps<T, O>>;
  /** Which days off it gives. Whoever has one of them already is left as they are: they would pay for it twice. */
  daysOff?(details: T): readonly Day[];
  /** The last question before it is sent. A rejection keeps it here. */
  confirm?(details: T, people: readonly ManyPerson[]): PromiseLike<unknown>;
  send(asked: BatchRequest, details: T, options: O, host: ManyPeopleEnvironment): PromiseLike<BatchAnswer>;
}

export const manyAction = <T extends object, O>(action: ManyAction<T, O>): ManyAction => action;
