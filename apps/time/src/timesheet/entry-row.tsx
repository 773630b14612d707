import { afterPress } from '@vandrel/framework/forms';
import { FigureInput } from '@vandrel/framework/kit/figure-field';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { RowTool } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { displayDuration, displayTime, hoursInputMode, isTime } from '@vandrel/time/clock';
import { unassigned } from '@vandrel/time/codes';
import type { Key as SharedKey } from '@vandrel/time/texts';
import { TimeInput } from '@vandrel/time/time-field';
import {
  type EntryFields,
  isPayTypeChosen,
  longestNote,
  shownTimeFieldsOf,
} from '@vandrel/time/timesheets';
import { observer } from 'mobx-react-lite';
import { type FocusEvent, useId } from 'react';
import { chooseWorkDetails } from './choose-work-details';
import { faultTextsOf } from './fault-texts';
import type { Sheet } from './sheet';
import type { SheetEntry } from './sheet-entry';
import type { Key } from './texts/en';
import type { TimesheetController } from './timesheet-controller';

/**
 * A non-breaking space. If an element becomes empty, the browser recalculates the styles of the
 * whole page. That takes half of the time for each keystroke.
 */
const blank = '\u00a0';

interface EntryRowProps {
  controller: TimesheetController;
  sheet: Sheet;
  entry: SheetEntry;
}

/** Edits one entry in a row. Parts that the employee can no longer change are shown as text. */
export const EntryRow = observer(function EntryRow({ controller, sheet, entry }: EntryRowProps) {
  const text = useText<Key | SharedKey>();
  const translate = useText();
  const id = useId();
  const { preference } = controller.card;
  const { fields, closed, day, types, isLeft, rejection, change } = entry;
  const shownFields = shownTimeFieldsOf(day.format);
  const faults = isLeft ? entry.faults : {};
  const faultTexts = faultTextsOf(entry);
  const place = sheet.workDetailsNameOf(entry) || text('app.time.shared.unassigned');

  const control = (
    name: 'payType' | 'start' | 'end' | 'hours' | 'note',
    isWrong = faults[name] !== undefined,
  ) => ({
    'aria-label': text(
      name === 'payType' ? 'app.time.timesheet.type' : `app.time.timesheet.${name}`,
    ),
    'aria-invalid': isWrong,
    'aria-describedby': isWrong ? id : undefined,
    'data-vndlautoid': `timesheet.${name}.${day.day}`,
  });
  const time = (name: 'start' | 'end', isClosed: boolean) => {
    const value = fields[name];
    if (isClosed)
      return <span>{isTime(value) && displayTime(`${day.day}T${value}:00`, preference)}</span>;
    return (
      <TimeInput
        {...control(name)}
        value={value}
        preference={preference}
        earlierTime={name === 'end' ? fields.start : entry.previousStart}
        onChange={(entered) => change({ [name]: entered })}
      />
    );
  };
  const leave = ({ currentTarget, relatedTarget }: FocusEvent) => {
    // Errors add a line to the row. They appear only after the click, so that the clicked button
    // doesn't move away.
    if (!currentTarget.contains(relatedTarget)) afterPress(entry.leave);
  };
  const enter = (name: keyof EntryFields) => (event: { target: { value: string } }) =>
    change({ [name]: event.target.value });
  return (
    <>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: it only hears that its controls were left. */}
      <div className="timesheet-row" onBlur={leave}>
        {closed.paytype ? (
          <span>{entry.typeName}</span>
        ) : (
          <select
            {...control('payType', rejection !== '' || faults.payType !== undefined)}
            value={fields.payType}
            onChange={({ target }) => change({ payType: Number(target.value) })}
          >
            {!isPayTypeChosen(fields, types) && (
              <option value={unassigned}>{text('app.time.timesheet.noType')}</option>
            )}
            {types.map(({ PayTypeID, PayTypeName }) => (
              <option key={PayTypeID} value={PayTypeID}>
                {PayTypeName}
              </option>
            ))}
          </select>
        )}
        {shownFields.start && time('start', closed.in)}
        {shownFields.end && time('end', closed.out)}
        {shownFields.hours && !closed.hours ? (
          <FigureInput
            {...control('hours')}
            inputMode={hoursInputMode(preference)}
            value={fields.hours}
            onChange={enter('hours')}
          />
        ) : (
          <span className="timesheet-hours">
            {entry.seconds === undefined ? blank : displayDuration(entry.seconds, preference)}
          </span>
        )}
        {sheet.hasWorkDetails &&
          (closed.org ? (
            <span>{place}</span>
          ) : (
            <button
              type="button"
              className="timesheet-place"
              aria-label={`${preference.LLLabel || text('app.time.timesheet.place')}: ${place}`}
              data-faulty={faults.org}
              data-vndlautoid={`timesheet.place.${day.day}`}
              onClick={() => void chooseWorkDetails(controller, sheet, entry)}
            >
              <span>{place}</span>
              <QelIcon name="accordion-arrow-down" />
            </button>
          ))}
        {closed.note ? (
          <span>{fields.note}</span>
        ) : (
          <input
            {...control('note')}
            type="text"
            autoComplete="off"
            maxLength={longestNote}
            value={fields.note}
            onChange={enter('note')}
            onBlur={() => controller.reportNote(entry)}
          />
        )}
        {sheet.canDelete(entry) && (
          <RowTool
            icon="cross-close"
            label={text('app.time.timesheet.delete')}
            className="timesheet-tool"
            data-vndlautoid={`timesheet.delete.${day.day}`}
            onClick={() => void controller.remove(entry)}
          />
        )}
      </div>
      {faultTexts.length > 0 && (
        <p id={id} className="timesheet-fault">
          {faultTexts.map((one) => translate(one)).join(' ')}
        </p>
      )}
    </>
  );
});
