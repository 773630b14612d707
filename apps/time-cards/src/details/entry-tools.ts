import { inject } from '@vandrel/framework/injector';
import { useDates } from '@vandrel/framework/kit/dates';
import type { RowMenuOption } from '@vandrel/framework/kit/row-menu';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { quon } from '@vandrel/quon/quon';
import type { AdminShift, TimeCardDay } from '@vandrel/time/admin-time-card';
import { dayIn } from '@vandrel/time/clock';
import type { TimePreference } from '@vandrel/time/records';
import { useMemo } from 'react';
import { showDayDetails } from './day-details';
import { isOpenFor } from './entry/card-context';
import { askToDelete } from './entry/delete-dialog';
import { askToMove } from './entry/move-dialog';
import { useEntryNameFormatter } from './entry-name';
import { showHistory } from './history';
import { manageRules } from './rules/rules-dialog';
import type { CardStage } from './stage-controller';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.card';

export interface EntryTools {
  preference: TimePreference;
  canAdd: boolean;
  /** `end` says which punch is missing. */
  canEdit(day: TimeCardDay, entry: AdminShift, end?: 'In' | 'Out'): boolean;
  edit(day: TimeCardDay, entry: AdminShift, punch?: 'in' | 'out'): void;
  nameOf(entry: AdminShift): string;
  /** Returns the short name of the weekday, such as "Tue". */
  weekday(day: string): string;
  entryMenuOptions(day: TimeCardDay, entry: AdminShift): readonly RowMenuOption[];
  dayMenuOptions(day: TimeCardDay): readonly RowMenuOption[];
  /** Explains where the time of a punch comes from. */
  hint?(entry: AdminShift, end: 'In' | 'Out'): string;
  /** Names the hours that are not regular, such as overtime. */
  otherHours?(entry: AdminShift): string;
  notes?(entry: AdminShift): readonly { text: string; open(): void }[];
  /** Returns the button for the manager's next step on a day. */
  nextActionOf?(day: TimeCardDay): NextDayAction | undefined;
}
export interface NextDayAction {
  text: Key;
  /** True if the step isn't required. */
  isOptional?: boolean;
  isRunning?: boolean;
  /** True while another action is running. */
  isWaiting?: boolean;
  run(): unknown;
}

/**
 * Returns the functions for the entries of a card. The object stays the same between renders,
 * because hundreds of rows depend on it.
 */
export function useEntryTools(stage: CardStage): EntryTools {
  const text = useText<Key>();
  const dates = useDates();
  const nameOf = useEntryNameFormatter(stage.preference);
  const language = inject(LocaleService).getLocaleId();
  // Texts and dates only change with the language.
  return useMemo(
    () =>
      stage.kind.tools(stage, {
        text,
        nameOf,
        dayName: (day) => dates.day(day, 'shortWeekday'),
        language,
      }),
    [stage, language],
  );
}

export interface EntryTexts {
  text(key: Key, ...args: unknown[]): string;
  nameOf(entry: AdminShift): string;
  dayName(day: string): string;
  language: string;
}

/** The tools for cards whose entries can be changed, in the table or in a drawer. */
export function editingTools(
  stage: CardStage,
  { nameOf, dayName, language }: EntryTexts,
): EntryTools {
  const { details, rights, preference, approval } = stage;
  const { approver } = approval;
  const weekday = new Intl.DateTimeFormat(language, { weekday: 'short', timeZone: 'UTC' });
  const isOpen = (day: TimeCardDay) => isOpenFor(day, rights);
  /** False for entries that the service has calculated. */
  const isRecorded = ({ IsForecastedEntry, IsPremiumType, IsBankedCompTime }: AdminShift) =>
    !IsForecastedEntry && !IsPremiumType && !IsBankedCompTime;
  // Without labor levels, saving would overwrite where the entry is booked.
  const canEdit = (day: TimeCardDay, entry: AdminShift) =>
    rights.edit && isOpen(day) && isRecorded(entry) && entry.LaborLevels !== undefined;
  const edit = (day: TimeCardDay, entry: AdminShift, punch?: 'in' | 'out') => {
    const editing = { day: dayIn(day.ApplyToDate), entry, punch };
    if (entry.IsWorkType || stage.isOnPhone) void details.edit(editing);
    else void quon.api.loadDrawer('ADD_NEW_ENTRY', { context: stage.context, editing });
  };
  /** An open entry is closed first. Saving it later would overwrite what the dialog changes. */
  const afterClosingEditor = (work: () => unknown) => async () => {
    const isClosed = !details.editing || (await details.askToLeave());
    if (isClosed) await work();
  };

  const entryMenuOptions = (day: TimeCardDay, entry: AdminShift): RowMenuOption[] => {
    const { context } = stage;
    const canChange = isOpen(day) && isRecorded(entry);
    const title = `${dayName(dayIn(day.ApplyToDate))}, ${nameOf(entry)}`;
    return [
      {
        text: `${textPrefix}.menu.details`,
        onClick: () =>
          showDayDetails({
            title,
            entries: [entry],
            preference,
            showsRates: rights.canSeePayRates,
          }),
      },
      {
        text: `${textPrefix}.menu.history`,
        onClick: () =>
          showHistory({
            account: context.account,
            preference,
            userID: context.person.UserID,
            title,
            timeSlicePostID: entry.TimeSlicePostID,
            timeSlicePreIDs: [entry.TimeSlicePreIDIn, entry.TimeSlicePreIDOut],
          }),
      },
      ...(approver.canApproveTime && !day.IsTimeCardClosed
        ? [
            {
              text: entry.IsApproved
                ? `${textPrefix}.menu.unapprove`
                : `${textPrefix}.menu.approve`,
              disabled: approval.isRunning,
              onClick: afterClosingEditor(() => approval.togglingEntry.run(context, day, entry)),
            },
          ]
        : []),
      ...(canChange && rights.edit
        ? [
            {
              text: `${textPrefix}.menu.move`,
              onClick: afterClosingEditor(() => askToMove({ context, day, entry })),
            },
          ]
        : []),
      ...(canChange && rights.canApplyRules && entry.IsWorkType
        ? [
            {
              text: `${textPrefix}.menu.rules`,
              onClick: afterClosingEditor(() => manageRules({ context, entry, title })),
            },
          ]
        : []),
      ...(canChange && rights.delete
        ? [
            {
              text: `${textPrefix}.menu.delete`,
              onClick: afterClosingEditor(() => askToDelete({ context, day, entry })),
            },
          ]
        : []),
    ];
  };
  /** On phones, the day's own page is closed, as it would be empty. */
  const deleteDay = async (day: TimeCardDay) => {
    const isDeleted = await askToDelete({ context: stage.context, day });
    if (isDeleted) await details.closeDay();
  };
  const dayMenuOptions = (day: TimeCardDay): RowMenuOption[] => {
    const { context } = stage;
    const { TimeCardShiftDetails: entries, TimeCardForecastedShiftDetails: forecasted } = day;
    const canChange = isOpen(day) && entries.length > 0;
    const title = dayName(dayIn(day.ApplyToDate));
    return [
      {
        text: `${textPrefix}.menu.dayDetails`,
        onClick: () =>
          showDayDetails({
            title,
            entries,
            forecasted,
            preference,
            showsRates: rights.canSeePayRates,
          }),
      },
      ...(canChange && rights.edit
        ? [
            {
              text: `${textPrefix}.menu.moveDay`,
              onClick: afterClosingEditor(() => askToMove({ context, day })),
            },
          ]
        : []),
      ...(canChange && rights.delete
        ? [
            {
              text: `${textPrefix}.menu.deleteDay`,
              onClick: afterClosingEditor(() => deleteDay(day)),
            },
          ]
        : []),
    ];
  };
  return {
    preference,
    canAdd: rights.add,
    canEdit,
    edit,
    nameOf,
    entryMenuOptions,
    dayMenuOptions,
    weekday: (day) => weekday.format(Date.parse(`${day}T00:00:00Z`)),
  };
}
