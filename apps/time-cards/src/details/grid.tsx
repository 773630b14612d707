import './grid.css';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { RowTool } from '@vandrel/framework/kit/icon-button';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import type { AdminShift, TimeCardDay } from '@vandrel/time/admin-time-card';
import { dayIn, displayDuration, displayTime } from '@vandrel/time/clock';
import { observer } from 'mobx-react-lite';
import { memo, useMemo } from 'react';
import { placeName } from '../person-records/place-name';
import type { Key as SummaryKey } from '../summary/texts/en';
import type { EntryEditing } from './details';
import { isSameEntry } from './entry/entry';
import { EntryEditor } from './entry/entry-editor';
import { type EntryTools, useEntryTools } from './entry-tools';
import { NextDayActionButton } from './next-day-action';
import { type PunchTextKey, punchKinds } from './punch-names';
import type { CardStage } from './stage-controller';
import { dayStatus, employeeText, exceptionsOf } from './statuses';
import { distinctUnitNamesIn, paidSecsOf } from './sums';
import { missingPunchTestIds } from './test-ids';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.card';
const testIdPrefix = 'vandrel.app.time.timecarddetails.stage.grid.shiftgrid';
const columns = ['day', 'shift', 'organization', 'totalPaid', 'review', 'status'] as const;

/** The table of all days and entries. Each entry is edited in its row. */
export const Grid = observer(function Grid({ stage }: { stage: CardStage }) {
  const text = useText<Key>();
  const { context, foldedDays, details } = stage;
  const tools = useEntryTools(stage);
  const days = context.card?.Days ?? [];
  const distinctUnitNames = distinctUnitNamesIn(
    days.flatMap(({ TimeCardShiftDetails }) => TimeCardShiftDetails),
  );
  return (
    <div className="card-grid-place">
      <table className="card-grid">
        <thead>
          <tr>
            {columns.map((column) => (
              <th key={column} scope="col" className={`card-grid-${column}`}>
                {text(`${textPrefix}.head.${column}`)}
              </th>
            ))}
          </tr>
        </thead>
        {days.map((day, index) => {
          const date = dayIn(day.ApplyToDate);
          return (
            <DayRows
              key={date}
              stage={stage}
              day={day}
              index={index}
              isFolded={foldedDays.has(date)}
              editing={details.editing?.day === date ? details.editing : undefined}
              tools={tools}
              distinctUnitNames={distinctUnitNames}
            />
          );
        })}
      </table>
    </div>
  );
});

interface DayRowsProps {
  stage: CardStage;
  day: TimeCardDay;
  index: number;
  isFolded: boolean;
  editing: EntryEditing | undefined;
  tools: EntryTools;
  distinctUnitNames: ReadonlyMap<number, string>;
}

/** Memoized, so that only changed rows of several hundred are drawn again while the user types. */
const DayRows = memo(function DayRows(props: DayRowsProps) {
  const { stage, day, index, isFolded, editing, tools, distinctUnitNames } = props;
  const text = useText<Key>();
  const { TimeCardShiftDetails: recorded, TimeCardForecastedShiftDetails: forecasted = [] } = day;
  const entries = useMemo(() => [...recorded, ...forecasted], [recorded, forecasted]);
  const shownEntries = isFolded ? [] : entries;
  const editedEntry = editing?.entry;
  const editedIndex = editedEntry
    ? shownEntries.findIndex((entry) => isSameEntry(entry, editedEntry))
    : -1;
  const editor = editing && (
    <td key="editor" colSpan={4} className="card-grid-editor">
      <EntryEditor
        key={stage.details.editCount}
        isInGrid
        context={stage.context}
        editing={editing}
        onEnd={stage.details.endEditing}
        onCancel={stage.cancelEditing}
      />
    </td>
  );
  const lines = shownEntries.map((entry, entryIndex) =>
    entryIndex === editedIndex ? (
      editor
    ) : (
      <EntryCells
        key={entry.TimeSlicePostID}
        entry={entry}
        place={placeName(entry, { level: stage.level, distinctUnitNames })}
        day={day}
        index={`${index}_${entryIndex}`}
        tools={tools}
      />
    ),
  );
  // A new entry, or one that was deleted meanwhile, is edited below the others.
  if (editing && editedIndex < 0) lines.push(editor);
  if (lines.length === 0)
    lines.push(
      <td key="nothing" colSpan={4} className="card-grid-nothing">
        {isFolded && entries.length > 0 && text(`${textPrefix}.day.folded`, entries.length)}
      </td>,
    );
  return (
    <tbody data-shut={day.IsTimeCardClosed || undefined}>
      {lines.map((line, lineIndex) => (
        // If the entry is deleted, its editor moves below the others. The key keeps the editor with
        // its error message.
        <tr key={line === editor ? 'editor' : lineIndex}>
          {lineIndex === 0 && <DayCell {...props} span={lines.length} count={entries.length} />}
          {line}
          {lineIndex === 0 && <StatusCell day={day} span={lines.length} tools={tools} />}
        </tr>
      ))}
    </tbody>
  );
});

function DayCell({
  stage,
  day,
  index,
  isFolded,
  tools,
  span,
  count,
}: DayRowsProps & { span: number; count: number }) {
  const text = useText<Key>();
  const dates = useDates();
  const date = dayIn(day.ApplyToDate);
  const name = dates.day(date, 'shortWeekday');
  const { preference } = stage.context;
  const isShut =
    day.IsTimeCardClosed || (day.IsTimeCardLocked && !stage.context.rights.canEditLocked);
  const { PaidSecs, ForecastedSecs = 0 } = day;
  return (
    <th scope="rowgroup" rowSpan={span} className="card-grid-day">
      <span className="card-grid-day-name">
        {count > 0 ? (
          <button
            type="button"
            aria-expanded={!isFolded}
            onClick={() => void stage.toggleFolded(date)}
          >
            <QelIcon name={isFolded ? 'arrow-line-right' : 'arrow-line-down'} />
            {name}
          </button>
        ) : (
          <span>{name}</span>
        )}
        {day.IsTimeCardClosed && (
          <Mark icon="notification-alert" label={text(`${textPrefix}.closed`)} />
        )}
        {!day.IsTimeCardClosed && day.IsTimeCardLocked && (
          <Mark icon="lock-locked" label={text(`${textPrefix}.locked`)} />
        )}
      </span>
      <span className="card-grid-day-foot">
        {(PaidSecs > 0 || (PaidSecs === 0 && count > 0)) && (
          <small data-testid={`${testIdPrefix}.dayhours.${date}`}>
            {text(`${textPrefix}.hours`, displayDuration(PaidSecs, preference))}
          </small>
        )}
        {ForecastedSecs > 0 && (
          <small>
            {text(`${textPrefix}.forecasted`, displayDuration(ForecastedSecs, preference))}
          </small>
        )}
        {tools.canAdd && !isShut && (
          <RowTool
            icon="cross-plus"
            label={text(`${textPrefix}.addTo`, name)}
            data-testid={`${testIdPrefix}.add.${index}`}
            onClick={() => void stage.details.edit({ day: date })}
          />
        )}
        {count > 0 && (
          <QelRowMenu
            label={text(`${textPrefix}.dayMenu`, name)}
            options={() => tools.dayMenuOptions(day)}
          />
        )}
      </span>
    </th>
  );
}

const Mark = ({ icon, label }: { icon: string; label: string }) => (
  <span role="img" aria-label={label} title={label} className="card-mark">
    <QelIcon name={icon} />
  </span>
);

function StatusCell({ day, span, tools }: { day: TimeCardDay; span: number; tools: EntryTools }) {
  const text = useText<Key | SummaryKey>();
  const status = dayStatus(day, { isInTable: true });
  const byEmployee = employeeText(day);
  return (
    <td rowSpan={span} className="card-grid-status">
      {status && <QelStatusIndicator statusType={status.look} text={status.text} />}
      {byEmployee && <small>{text(byEmployee)}</small>}
      {/* Missing punches are added in their own cells, so the day needs no button for them. */}
      {day.MissingPunchCount === 0 && <NextDayActionButton day={day} tools={tools} />}
    </td>
  );
}

/**
 * Returns the approval status of one entry, if only some entries of the day are approved. Otherwise
 * the status of the day is enough.
 */
function entryApprovalText(
  entry: AdminShift,
  { TimeCardShiftDetails: entries }: TimeCardDay,
): Key | undefined {
  const approvedCount = entries.filter((one) => one.IsApproved).length;
  const isPartlyApproved = approvedCount > 0 && approvedCount < entries.length;
  if (entry.IsForecastedEntry || !isPartlyApproved) return undefined;
  if (entry.IsApproved) return `${textPrefix}.facts.approved`;
  return entry.RoundedDateTimeOut ? `${textPrefix}.facts.pending` : undefined;
}

interface EntryCellsProps {
  entry: AdminShift;
  place: string;
  day: TimeCardDay;
  index: string;
  tools: EntryTools;
}

const EntryCells = memo(function EntryCells({ entry, place, day, index, tools }: EntryCellsProps) {
  const text = useText<Key>();
  const { preference } = tools;
  const { IsWorkType, IsForecastedEntry, TypeName } = entry;
  const canEdit = tools.canEdit(day, entry);
  const approval = entryApprovalText(entry, day);
  const otherHours = tools.otherHours?.(entry);
  return (
    <>
      <td className="card-grid-shift" data-forecasted={IsForecastedEntry || undefined}>
        {IsWorkType ? (
          <span className="card-punches">
            <PunchCell end="In" entry={entry} day={day} index={index} tools={tools} />
            <span aria-hidden="true">–</span>
            <PunchCell end="Out" entry={entry} day={day} index={index} tools={tools} />
          </span>
        ) : (
          <button
            type="button"
            className="card-punch"
            disabled={!canEdit}
            data-testid={`${testIdPrefix}.body.punchtypein.${index}`}
            onClick={() => tools.edit(day, entry)}
          >
            <strong>{TypeName}</strong>
            {canEdit && <QelIcon name="editing-pencil" />}
            {entry.RoundedDateTimeIn && (
              <small>{displayTime(entry.RoundedDateTimeIn, preference)}</small>
            )}
          </button>
        )}
      </td>
      <td className="card-grid-organization">{place}</td>
      <td className="card-grid-totalPaid">{displayDuration(paidSecsOf(entry), preference)}</td>
      <td className="card-grid-review">
        <span>
          {exceptionsOf(entry).map(({ ExceptionMessage, IsAcknowledged }, index) => (
            <span key={index} className="card-exception" data-open={!IsAcknowledged || undefined}>
              <QelIcon name="zarnet-g-mini-glyph-notification-exclamation-triangle" />
              {ExceptionMessage}
            </span>
          ))}
          {otherHours && <small>{otherHours}</small>}
          {approval && <small>{text(approval)}</small>}
          {tools.notes?.(entry).map(({ text: name, open }) => (
            <button key={name} type="button" className="zrt-link card-note" onClick={open}>
              <QelIcon name="document-note" />
              {name}
            </button>
          ))}
        </span>
        {!IsForecastedEntry && !entry.IsPremiumType && (
          <span className="card-grid-menu">
            <QelRowMenu
              label={text(`${textPrefix}.entryMenu`, tools.nameOf(entry))}
              options={() => tools.entryMenuOptions(day, entry)}
            />
          </span>
        )}
      </td>
    </>
  );
});

interface PunchCellProps extends Omit<EntryCellsProps, 'place'> {
  end: 'In' | 'Out';
}

/** One punch. Clicking it edits the entry. A missing punch shows a request to add it. */
function PunchCell({ end, entry, day, index, tools }: PunchCellProps) {
  const text = useText<Key | PunchTextKey>();
  const punchTime = entry[`RoundedDateTime${end}`];
  const isMissing = entry[`HasMissingPunchShift${end}Type`];
  const canEdit = tools.canEdit(day, entry, isMissing ? end : undefined);
  const testId = isMissing
    ? missingPunchTestIds.control
    : `${testIdPrefix}.body.punchtype${end.toLowerCase()}.${index}`;
  const timeText = punchTime ? displayTime(punchTime, tools.preference) : '—';
  return (
    <button
      type="button"
      className="card-punch"
      data-missing={isMissing || undefined}
      aria-disabled={!canEdit || undefined}
      title={tools.hint?.(entry, end)}
      data-testid={testId}
      onClick={() => canEdit && tools.edit(day, entry, end === 'In' ? 'in' : 'out')}
    >
      <span className="sr-only">
        {text(end === 'In' ? `${textPrefix}.inPunch` : `${textPrefix}.outPunch`)}
        {isMissing && canEdit && ` ${text(`${textPrefix}.missing`)}`}:
      </span>
      {isMissing ? (
        <>
          <QelIcon name="notification-exclamation-circle" />
          <strong data-testid={missingPunchTestIds.text}>
            {text(canEdit ? `${textPrefix}.fix` : `${textPrefix}.missing`)}
          </strong>
        </>
      ) : (
        <>
          <strong>{timeText + daySuffix(entry, end, tools.weekday)}</strong>
          <small>
            {punchTime
              ? punchKinds(entry, end, day)
                  .map((kind) => text(kind))
                  .join(' | ')
              : text(`${textPrefix}.running`)}
          </small>
        </>
      )}
    </button>
  );
}

/**
 * Returns a suffix such as " (Tue)" if the punch is on the evening before or the morning after its
 * day.
 */
function daySuffix(entry: AdminShift, end: 'In' | 'Out', weekday: (day: string) => string): string {
  const punchTime = entry[`RoundedDateTime${end}`];
  if (!punchTime) return '';
  const punchDay = dayIn(punchTime);
  const cardDay = dayIn(entry.ApplyToDate);
  const isOnOtherDay = end === 'In' ? punchDay < cardDay : punchDay > cardDay;
  return isOnOtherDay ? ` (${weekday(punchDay)})` : '';
}
