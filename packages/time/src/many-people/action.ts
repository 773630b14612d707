import type { Day } from '@vandrel/core/day';
import type { EditBase, FieldDependencies } from '@vandrel/framework/edit-form';
import type { QelAlertProps } from '@vandrel/framework/kit/alert';
import type { ComponentType, ReactNode } from 'react';
import { type TimeAccount, timeAccount } from '../account/account';
import type { AccessTemplate, TimePerson, TimePreference, WallClock } from '../records/records';
import type { PeopleOffByDay } from '../schedule/schedule-client';
import type { BatchActionEmployee, BatchAnswer, BatchRequest } from './records';

/** The user's account and permissions, which all actions need. */
export interface ManyPeopleEnvironment {
  account: TimeAccount;
  preference: TimePreference;
  access: AccessTemplate;
  /** The current time on the company's clock, updated while the screen is open. */
  readonly now: WallClock;
}
export async function loadManyPeopleEnvironment(
  company: Parameters<typeof timeAccount>[0],
): Promise<ManyPeopleEnvironment> {
  const account = timeAccount(company);
  // The user's permissions may have changed since they were loaded.
  account.forget('access');
  const [preference, access, clock] = await Promise.all([
    account.preference(),
    account.access(),
    account.clock(),
  ]);
  return {
    account,
    preference,
    access,
    get now() {
      return clock();
    },
  };
}

/** Some lists contain more details about each person than others. */
export type ManyPerson = TimePerson & Partial<BatchActionEmployee>;

export interface DetailsProps<T extends object, O> {
  /**
   * The form of the details. It provides the props of each field: `<QelField
   * {...edit.field('note')} … />`.
   */
  edit: EditBase<T>;
  details: T;
  options: O;
  host: ManyPeopleEnvironment;
}
export interface ReviewProps<T extends object, O> extends Omit<DetailsProps<T, O>, 'edit'> {
  people: readonly ManyPerson[];
}

/** One line of the review: its label and the entered value. A line without a value isn't shown. */
export type ReviewLine = readonly [label: string, value: ReactNode];

export type ManyStep = 'people' | 'details' | 'review';

/**
 * One change for many people: its steps, its fields, and how it is sent. Define it with
 * `manyAction`, which checks that the types of its parts match. Texts are keys or translated texts.
 */
export interface ManyAction<T extends object = any, O = any> extends FieldDependencies<T> {
  title: string;
  text: string;
  icon: string;
  /**
   * The text after a success, such as "The punch was added." The number of people is added to it.
   */
  doneText: string;
  /** The prefix of the ids that tests and automation use. */
  testId: string;
  /**
   * The steps in their order. The last one sends the request. Without the step "people", the change
   * is for everybody whom the user manages, or for the people that `chosenPeople` returns.
   */
  way: readonly ManyStep[];
  /** Returns whether the user may use this action. If missing, everybody may. */
  isFor?(host: ManyPeopleEnvironment): boolean;
  /** Loads the options of the fields, once, when the action opens. */
  load(host: ManyPeopleEnvironment): PromiseLike<O>;
  initialDetails(options: O, host: ManyPeopleEnvironment): T;
  /** The fields of the details step. They are inside a form, and validate themselves. */
  Fields: ComponentType<DetailsProps<T, O>>;
  /** Returns an error that doesn't belong to a single field, as a key or a translated text. */
  check?(details: T): string | undefined;
  /**
   * Loads the people who can be selected. Called each time that the step opens. Without that step,
   * it is called once for the review.
   */
  people(host: ManyPeopleEnvironment, details: T): PromiseLike<readonly ManyPerson[]>;
  /** Returns a notice that is shown above the list of people, as keys or translated texts. */
  hint?(details: T, options: O): Pick<QelAlertProps, 'header' | 'text' | 'args'>;
  /** True if the list contains only names, so that there is nothing to filter by. */
  hasOnlyNames?: true;
  chosenPeople?(details: T): readonly ManyPerson[];
  /**
   * Returns the details for only these people, to retry the change for them. Needed with
   * `chosenPeople`.
   */
  detailsForPeople?(details: T, people: readonly ManyPerson[]): Partial<T>;
  /**
   * Returns the time from which the change affects time cards. People whose card is closed by then
   * are left out, and the review names them.
   */
  firstChangedMoment?(details: T, host: ManyPeopleEnvironment): WallClock;
  reviewLines(details: T, options: O, host: ManyPeopleEnvironment): readonly ReviewLine[];
  /** Shown in the review below the lines, instead of the people's names. */
  Review?: ComponentType<ReviewProps<T, O>>;
  /**
   * Returns the days off that this action gives. Nobody gets a day that they already have off, as
   * they would lose the hours twice. People who have all of these days off are left out.
   */
  daysOff?(details: T): readonly Day[];
  /** Asks the user for a last confirmation. If it rejects, nothing is sent. */
  confirm?(details: T, people: readonly ManyPerson[]): PromiseLike<unknown>;
  send(
    request: BatchRequest,
    details: T,
    options: O,
    host: ManyPeopleEnvironment,
    /** Who is already off on the days of `daysOff`. */
    peopleOff: PeopleOffByDay,
  ): PromiseLike<BatchAnswer>;
}

export const manyAction = <T extends object, O>(action: ManyAction<T, O>): ManyAction => action;
