import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { useText } from '@vandrel/framework/locale';
import { displayDuration, hoursInputMode, secondsIn } from '@vandrel/time/clock';
import { unassigned } from '@vandrel/time/codes';
import { workDetailsOf } from '@vandrel/time/labor-levels';
import { SumLine } from '@vandrel/time/sum-line';
import { TimeField } from '@vandrel/time/time-field';
import { type EntryFields, isPayTypeChosen, shownTimeFieldsOf } from '@vandrel/time/timesheets';
import { isEqual } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { ChangeableWorkDetails } from '../time-card/changeable-work-details';
import { laborLevelPickerContext } from '../time-card/labor-level-picker-context';
import { NoteField } from '../time-card/note-field';
import type { SheetEntryDrawerContext } from './day-drawer-context';
import { faultTextsOf } from './fault-texts';
import type { SheetEntry } from './sheet-entry';
import type { Key } from './texts/en';

const entryDrawer = () =>
  new EditDrawer<EntryFields, SheetEntryDrawerContext>({
    open: ({ entry }) => entry.fields,
    save: async (fields, { controller, sheet, entry }) => {
      if (!isEqual(workDetailsOf(entry.fields), workDetailsOf(fields)))
        await sheet.loadLevelsOn(entry.day);
      controller.reportWorkDetails(entry, fields);
      if (entry.fields.note !== fields.note) controller.reportNote(entry);
      entry.change(fields);
      entry.leave();
      if (!entry.day.entries.includes(entry)) sheet.add(entry);
    },
  });
const isClosed = ({ closed }: SheetEntry) => Object.values(closed).every(Boolean);

/**
 * Edits one entry of a timesheet. Saving only changes the timesheet, which still has to be
 * submitted.
 */
export const TimeSheetShiftDrawer = observer(function TimeSheetShiftDrawer() {
  const dates = useDates();
  const edit = useController(entryDrawer);
  const { value, context } = edit;
  if (!value || !context)
    return <EditDrawerFrame edit={edit} title="app.time.timesheet.entry" children={() => null} />;
  const { controller, sheet, entry } = context;
  const canDelete = sheet.canDelete(entry) && entry.day.entries.includes(entry);
  const remove = async () => {
    const isRemoved = await controller.remove(entry);
    // Sending nothing closes the drawer.
    if (isRemoved) await edit.send(() => undefined);
  };
  return (
    <EditDrawerFrame
      edit={edit}
      title={dates.day(entry.day.day, 'weekday')}
      save={isClosed(entry) ? null : 'app.time.timesheet.done'}
      actions={
        canDelete && (
          <QelButton
            kind="tertiary"
            destructive
            text="app.time.timesheet.delete"
            autoId="timesheetEntry.delete"
            onClick={() => void remove()}
          />
        )
      }
    >
      {(fields) => <Fields edit={edit} fields={fields} context={context} />}
    </EditDrawerFrame>
  );
});

interface FieldsProps {
  edit: EditDrawer<EntryFields>;
  fields: EntryFields;
  context: SheetEntryDrawerContext;
}

const Fields = observer(function Fields({
  edit,
  fields,
  context: { controller, sheet, entry },
}: FieldsProps) {
  const text = useText<Key>();
  const translate = useText();
  const { preference } = controller.card;
  const { closed, day, types } = entry;
  const shownFields = shownTimeFieldsOf(day.format);
  const seconds = entry.secondsWith(fields);
  const faultTexts = faultTextsOf(entry);
  return (
    <>
      {isClosed(entry) && (
        <QelAlert
          status="INFORMATION"
          text={`app.time.timesheet.${day.isOpen ? 'closed' : 'locked'}` satisfies Key}
        />
      )}
      {faultTexts.length > 0 && (
        <QelAlert status="ERROR" text={faultTexts.map((one) => translate(one)).join(' ')} />
      )}
      <QelField
        name="payType"
        value={isPayTypeChosen(fields, types) ? `${fields.payType}` : ''}
        onChange={(id) => edit.change({ payType: Number(id) || unassigned })}
        label="app.time.timesheet.type"
        required
        error="app.time.timesheet.fault.payType"
        disabled={closed.paytype}
        empty="app.time.timesheet.noType"
        options={types.map(({ PayTypeID, PayTypeName = '' }) => [PayTypeID, PayTypeName])}
        autoId="timesheetEntry.payType"
      />
      <div className="timesheet-times">
        {shownFields.start && (
          <TimeField
            {...edit.field('start')}
            label="app.time.timesheet.start"
            preference={preference}
            earlierTime={entry.previousStart}
            required
            disabled={closed.in}
            autoId="timesheetEntry.start"
          />
        )}
        {shownFields.end && (
          <TimeField
            {...edit.field('end')}
            label="app.time.timesheet.end"
            preference={preference}
            earlierTime={fields.start}
            required
            disabled={closed.out}
            autoId="timesheetEntry.end"
          />
        )}
        {shownFields.hours && (
          <QelFigureField
            {...edit.field('hours')}
            label="app.time.timesheet.hours"
            required
            error="app.time.timesheet.fault.hours"
            disabled={closed.hours}
            read={(typed) => secondsIn(typed, preference)}
            inputMode={hoursInputMode(preference)}
            autoId="timesheetEntry.hours"
          />
        )}
      </div>
      {!shownFields.hours && seconds !== undefined && (
        <SumLine label={text('app.time.timesheet.hours')}>
          {displayDuration(seconds, preference)}
        </SumLine>
      )}
      {sheet.hasWorkDetails && !closed.org && (
        <ChangeableWorkDetails
          levels={sheet.levelsOn(day)}
          details={fields}
          preference={preference}
          autoId="timesheetEntry.place"
          onClick={() =>
            edit.openDrawer(
              'vandrel.app.time.employee.drawers.LaborLevelPickerDrawer',
              laborLevelPickerContext(fields, day.day),
            )
          }
        />
      )}
      <NoteField
        {...edit.field('note')}
        label="app.time.timesheet.note"
        disabled={closed.note}
        autoId="timesheetEntry.note"
      />
    </>
  );
});
