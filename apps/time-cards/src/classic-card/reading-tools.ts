import { standardFormatName } from '@vandrel/core/person-name';
import { openDrawer } from '@vandrel/framework/drawers';
import type { AdminShift, TimeCardDay } from '@vandrel/time/admin-time-card';
import { dayIn, displayDuration, displayTime } from '@vandrel/time/clock';
import { compact } from 'es-toolkit';
import { type EntryTexts, type EntryTools, editingTools } from '../details/entry-tools';
import { type PunchTextKey, punchName } from '../details/punch-names';
import type { CardStage } from '../details/stage-controller';
import type { Key as CardKey } from '../details/texts/en';
import { managerHeader, type NotesDialogData, openNotes } from '../notes/notes-dialog';
import { showPlaces } from '../places/places-dialog';
import type { Key as PlacesKey } from '../places/texts/en';
import { canAddPunches, nextDayActionOf } from './day-actions';
import { missingPunchDrawerContext, missingPunchDrawerId } from './missing-punch';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.card.classic';
type End = 'In' | 'Out';
type Text = (key: Key | CardKey | PunchTextKey | PlacesKey, ...args: unknown[]) => string;

/**
 * The tools for a time card that can be read and approved, but not edited. Only missing punches can
 * be added, in the drawer that the task inbox also uses.
 */
export function readingTools(stage: CardStage, texts: EntryTexts): EntryTools {
  // `texts.text` knows every text of the application, not only the keys in its type.
  const text = texts.text as Text;
  const { preference, approval, access } = stage;
  const standardTools = editingTools(stage, texts);
  const addMissingPunch = ({ ApplyToDate }: TimeCardDay) => {
    const { person, onChange } = stage.context;
    openDrawer(
      missingPunchDrawerId,
      missingPunchDrawerContext(person, dayIn(ApplyToDate), onChange),
    );
  };
  return {
    ...standardTools,
    canEdit: (day, _entry, end) => end !== undefined && canAddPunches(day, access),
    edit: addMissingPunch,
    nextActionOf: (day) =>
      nextDayActionOf({ approval, access, context: stage.context, addMissingPunch }, day),
    dayMenuOptions(day) {
      const date = dayIn(day.ApplyToDate);
      const openPlaces = () => {
        const { account, person } = stage.context;
        showPlaces({ account, preference, person, period: { from: date, to: date } });
      };
      const hasPunches = day.TimeCardShiftDetails.some(({ IsWorkType }) => IsWorkType);
      return [
        ...standardTools.dayMenuOptions(day),
        ...(hasPunches ? [{ text: 'vandrel.app.time.card.places.open', onClick: openPlaces }] : []),
      ];
    },
    hint(entry, end) {
      const time = (at: string | null | undefined) => at && displayTime(at, preference);
      const rounded = time(entry[`RoundedDateTime${end}`]);
      const actual = time(entry[`ShiftActualDateTime${end}`]);
      const { ScheduledInNone, ScheduledOutNone, ScheduledInIgnored, ScheduledOutIgnored } = entry;
      const scheduled =
        time(entry[`ShiftScheduledDateTime${end}`]) ||
        ((ScheduledInNone || ScheduledOutNone) && text(`${textPrefix}.unscheduled`)) ||
        ((ScheduledInIgnored || ScheduledOutIgnored) && text(`${textPrefix}.ignored`));
      return compact([
        rounded && text(`${textPrefix}.rounded`, rounded),
        actual && text(`${textPrefix}.actual`, actual),
        scheduled && text(`${textPrefix}.scheduled`, scheduled),
      ]).join('\n');
    },
    otherHours({ OvertimeDetails, UnpaidSecs }) {
      const unpaid = { OTSecs: UnpaidSecs, OTName: text('vandrel.app.time.card.facts.unpaid') };
      const hours = [...(OvertimeDetails ?? []), unpaid].filter(({ OTSecs }) => OTSecs);
      return hours
        .map(({ OTSecs, OTName = '' }) => `${displayDuration(OTSecs, preference)} ${OTName}`)
        .join(', ');
    },
    notes(entry) {
      const { FirstName, LastName } = stage.context.person;
      const employeeName = standardFormatName(FirstName, LastName);
      return (['In', 'Out'] as const).flatMap((end) => {
        const notes = notesOf(entry, end, { employeeName, text });
        if (notes.length === 0) return [];
        const kind = punchName(entry[`PunchType${end}`]);
        const name = text(`${textPrefix}.note`, kind ? text(kind) : entry.TypeName);
        const id = `vandrel.app.time.admin.timecard.notes.${entry.TimeSlicePostID}.${end}`;
        return [
          {
            text: name,
            open: () => openNotes({ title: name, date: entry.ApplyToDate, notes }, id),
          },
        ];
      });
    },
  };
}

/** Returns the notes on one punch, and the answers to its prompts. */
function notesOf(
  { Notes }: AdminShift,
  end: End,
  { employeeName, text }: { employeeName: string; text: Text },
): NotesDialogData['notes'] {
  const employee = Notes[`EmployeeNote${end}`];
  const manager = Notes[`ManagerNote${end}`];
  const prompts = Notes[`PunchPromptData${end}`];
  return compact([
    employee && ({ noteType: 'employee', noteHeader: employeeName, noteBody: employee } as const),
    manager && ({ noteType: 'manager', noteHeader: managerHeader, noteBody: manager } as const),
    prompts?.length &&
      ({
        noteType: 'punchPrompt',
        noteHeader: text('vandrel.app.time.card.facts.prompts'),
        noteBody: prompts,
      } as const),
  ]);
}
