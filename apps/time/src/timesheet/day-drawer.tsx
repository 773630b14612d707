import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { displayDuration } from '@vandrel/time/clock';
import { shownTimeFieldsOf } from '@vandrel/time/timesheets';
import { observer } from 'mobx-react-lite';
import { openEntry, type SheetDayDrawerContext } from './day-drawer-context';
import { entrySummary } from './entry-summary';
import { faultTextsOf } from './fault-texts';
import type { SheetEntry } from './sheet-entry';
import type { Key } from './texts/en';

export const TimeSheetDayDrawer = observer(function TimeSheetDayDrawer() {
  const text = useText<Key>();
  const dates = useDates();
  const { context } = useController(() => new DrawerBase<SheetDayDrawerContext>());
  if (!context) return null;
  const { controller, sheet, day } = context;
  const { preference } = controller.card;
  const entries = day.entries.filter((entry) => !entry.isBlank);
  const add = () => openEntry({ ...context, entry: controller.add(day) });
  return (
    <DrawerFrame
      title={dates.day(day.day, 'weekday')}
      subtitle={
        day.seconds > 0 &&
        `${displayDuration(day.seconds, preference)} ${text('app.time.timesheet.hoursShort')}`
      }
      actions={
        sheet.canAdd(day) && (
          <QelButton
            kind="primary"
            text="app.time.timesheet.add"
            autoId="timesheetDay.add"
            onClick={add}
          />
        )
      }
    >
      <div className="time-card-form">
        {!day.isOpen && <QelAlert status="INFORMATION" text="app.time.timesheet.locked" />}
        {entries.length === 0 && <p>{text('app.time.timesheet.empty')}</p>}
        <QelCardList className="time-card-days">
          {entries.map((entry) => (
            <EntryRow key={entry.id} context={context} entry={entry} />
          ))}
        </QelCardList>
      </div>
    </DrawerFrame>
  );
});

const EntryRow = observer(function EntryRow({
  context,
  entry,
}: {
  context: SheetDayDrawerContext;
  entry: SheetEntry;
}) {
  const text = useText<Key>();
  const translate = useText();
  const { controller, sheet } = context;
  const { preference } = controller.card;
  const faultTexts = faultTextsOf(entry);
  // For work that is entered by length, the summary already shows it.
  const isLengthInSummary = entry.isWork && shownTimeFieldsOf(entry.day.format).hours;
  const length = isLengthInSummary ? undefined : entry.seconds;
  return (
    <QelRow
      isFaulty={faultTexts.length > 0}
      autoId={`timesheetDay.entry.${entry.id}`}
      onOpen={() => openEntry({ ...context, entry })}
    >
      <strong>{entrySummary(entry, preference)}</strong>
      <span className="time-card-times">
        {[sheet.workDetailsNameOf(entry), entry.fields.note].filter(Boolean).map((line, index) => (
          <span key={index}>{line}</span>
        ))}
        {faultTexts.map((key) => (
          <em key={key}>{translate(key)}</em>
        ))}
      </span>
      <span className="time-card-hours">
        {length !== undefined &&
          `${displayDuration(length, preference)} ${text('app.time.timesheet.hoursShort')}`}
      </span>
      <span />
      <QelIcon name="chevron-right" />
    </QelRow>
  );
});
