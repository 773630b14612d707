import { useController } from '@vandrel/framework/controller';
import { onePress } from '@vandrel/framework/double-click-guard';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditFields, SaveButton } from '@vandrel/framework/kit/edit-fields';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelField } from '@vandrel/framework/kit/field';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelRowMenu, type RowMenuOption } from '@vandrel/framework/kit/row-menu';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { agreedToDelete } from '@vandrel/framework/notifications';
import { dayIn } from '@vandrel/time/clock';
import type { PointsException, PointsTrackingRecord } from '@vandrel/time/points';
import { observer } from 'mobx-react-lite';
import { NoteField } from '../person-records/note-field';
import { RecordPage } from '../person-records/record-page';
import { RecordsTable } from '../person-records/records-table';
import { askToExcuse } from './excuse-dialog';
import { keyOf, type Points, type PointsEditor, pointsIn, sourceNameOf } from './points';
import { showPointsHistory } from './points-history';
import { pointsTestIds as ids } from './test-ids';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.card.points';

export const PointsView = observer(function PointsView({
  points,
  isOnPhone,
}: {
  points: Points;
  isOnPhone: boolean;
}) {
  const text = useText<Key>();
  const dates = useDates();
  const optionsOf = useOptions(points);
  const { list, context, rights, rows, editor, isAscending } = points;
  if (!context) return null;
  const form = editor && {
    id: editor.id,
    view: <PointsForm key={editor.id ?? 'new'} editor={editor} onCancel={points.askToLeave} />,
  };
  const dayOf = ({ ApplyToDate }: PointsTrackingRecord) =>
    dates.day(dayIn(ApplyToDate), 'shortWeekday');
  return (
    <div className="person-records-view">
      <QelMessages key={points.messageArea} id={points.messageArea} />
      <QelLoad
        load={list}
        header={`${textPrefix}.failed`}
        skeleton={<QelSkeleton rows={4} />}
        className="person-records-view"
      >
        {(records) =>
          records === null ? (
            <QelEmptyStateMessage icon="no-search-results" title={`${textPrefix}.unknown`} />
          ) : (
            <>
              {rights.edit && (
                <div className="person-records-tools">
                  <QelButton
                    icon="cross-plus"
                    text={`${textPrefix}.add`}
                    autoId={ids.add}
                    onClick={() => void points.openEditor()}
                  />
                </div>
              )}
              {rows.length === 0 && !editor && (
                <QelEmptyStateMessage
                  icon="no-search-results"
                  title={`${textPrefix}.none`}
                  description={`${textPrefix}.noneText`}
                />
              )}
              {isOnPhone && rows.length > 0 && (
                <QelCardList>
                  {rows.map((row) => (
                    <QelRow
                      key={keyOf(row)}
                      onOpen={
                        row.IsNotificationRecord
                          ? undefined
                          : () => points.open(row.PointsTrackingDataID)
                      }
                    >
                      <span className="person-record-row">
                        <strong>{row.IsNotificationRecord ? row.Note : row.RuleName}</strong>
                        <Status row={row} />
                        <small>{dayOf(row)}</small>
                      </span>
                      <span>{text(`${textPrefix}.count`, row.Points)}</span>
                    </QelRow>
                  ))}
                </QelCardList>
              )}
              {!isOnPhone && (rows.length > 0 || form) && (
                <RecordsTable
                  label={`${textPrefix}.title`}
                  columns={[
                    { id: 'day', text: `${textPrefix}.day`, onSort: points.reverseOrder },
                    { id: 'rule', text: `${textPrefix}.rule` },
                    { id: 'points', text: `${textPrefix}.points`, isFigure: true },
                    { id: 'note', text: `${textPrefix}.note` },
                    { id: 'status', text: `${textPrefix}.status` },
                  ]}
                  sorted={{ column: 'day', isAscending }}
                  rows={rows}
                  idOf={keyOf}
                  rowId={ids.row}
                  editor={form}
                  cells={(row, index) => [
                    dayOf(row),
                    row.IsNotificationRecord ? (
                      <strong key="reached">{text(`${textPrefix}.reached`)}</strong>
                    ) : (
                      row.RuleName
                    ),
                    row.Points,
                    row.Note,
                    <Status key="status" row={row} />,
                    !row.IsNotificationRecord && (
                      <QelRowMenu
                        key="menu"
                        label={text(`${textPrefix}.menu`, dayOf(row))}
                        options={() => optionsOf(row, index)}
                      />
                    ),
                  ]}
                />
              )}
            </>
          )
        }
      </QelLoad>
    </div>
  );
});

/** The page for reading or editing one record, on phones only. */
export const PointsPage = observer(function PointsPage({ points }: { points: Points }) {
  const text = useText<Key>();
  const dates = useDates();
  const optionsOf = useOptions(points);
  const { context, editor, openId, list, acknowledging } = points;
  const row = list.value?.find(
    (one) => !one.IsNotificationRecord && one.PointsTrackingDataID === openId,
  );
  const page = { person: context!.person, messages: points.messageArea, onBack: points.goBack };
  if (editor)
    return (
      <RecordPage
        {...page}
        title={text(editor.record ? `${textPrefix}.edit` : `${textPrefix}.add`)}
      >
        <PointsForm key={editor.id ?? 'new'} editor={editor} onCancel={points.askToLeave} />
      </RecordPage>
    );
  const day = row && dates.day(dayIn(row.ApplyToDate), 'weekday');
  const firstOpenException =
    row && points.canEdit(row) && row.Exceptions?.find((one) => !one.IsAcknowledged);
  const footer = row && (
    <>
      <span className="person-record-state">
        <Status row={row} />
      </span>
      {firstOpenException && (
        <QelButton
          text={`${textPrefix}.acknowledge`}
          loading={acknowledging.isRunningFor(firstOpenException)}
          waiting={acknowledging.isRunning}
          onClick={onePress(() => acknowledging.run(firstOpenException))}
        />
      )}
      <QelRowMenu label={text(`${textPrefix}.menu`, day)} options={() => optionsOf(row, 0)} />
    </>
  );
  return (
    <RecordPage
      {...page}
      title={row?.RuleName ?? text(`${textPrefix}.title`)}
      information={day}
      actions={footer}
    >
      <QelLoad load={list} className="person-records-view">
        {() =>
          row ? (
            <>
              <Facts>
                <Fact label={`${textPrefix}.points`}>{row.Points}</Fact>
                <Fact label={`${textPrefix}.note`}>{row.Note}</Fact>
              </Facts>
              {(row.Exceptions ?? []).map((exception) => (
                <div
                  key={exception.TimeSlicePostExceptionDetailID}
                  className="person-records-tools"
                >
                  <span>{exception.ExceptionMessage ?? text(`${textPrefix}.exception`)}</span>
                  {/* The button for the first open exception is at the bottom of the page. */}
                  {points.canEdit(row) && exception !== firstOpenException && (
                    <QelButton
                      text={
                        exception.IsAcknowledged
                          ? `${textPrefix}.unacknowledge`
                          : `${textPrefix}.acknowledge`
                      }
                      loading={acknowledging.isRunningFor(exception)}
                      waiting={acknowledging.isRunning}
                      onClick={onePress(() => acknowledging.run(exception))}
                    />
                  )}
                </div>
              ))}
            </>
          ) : (
            <p>{text(`${textPrefix}.gone`)}</p>
          )
        }
      </QelLoad>
    </RecordPage>
  );
});

function Status({ row }: { row: PointsTrackingRecord }) {
  const text = useText<Key>();
  const { IsExcused, Exceptions = [], IsNotificationRecord } = row;
  if (IsNotificationRecord) return null;
  const isAcknowledged =
    Exceptions.length > 0 && Exceptions.every(({ IsAcknowledged }) => IsAcknowledged);
  const messages = Exceptions.flatMap(({ ExceptionMessage }) => ExceptionMessage ?? []).join(', ');
  const acknowledgedText = isAcknowledged && text(`${textPrefix}.seen`);
  return (
    <>
      {IsExcused && <QelStatusIndicator statusType="SUCCESS" text={`${textPrefix}.excused`} />}
      <small>
        {messages ? [messages, acknowledgedText].filter(Boolean).join(' · ') : sourceNameOf(row)}
      </small>
    </>
  );
}

function useOptions(points: Points) {
  const text = useText<Key>();
  const dates = useDates();
  return (row: PointsTrackingRecord, index: number): RowMenuOption[] => {
    const canEdit = points.canEdit(row);
    const day = dates.day(dayIn(row.ApplyToDate), 'shortWeekday');
    const remove = async () => {
      const question = {
        header: `${textPrefix}.deleteTitle`,
        text: `${textPrefix}.deleteText`,
        args: [row.RuleName ?? '', day],
      };
      const mayLeave = await points.askToLeave();
      const isConfirmed = mayLeave && (await agreedToDelete(question));
      if (isConfirmed) await points.deleting.run(row);
    };
    const excuse = async () => {
      const mayLeave = await points.askToLeave();
      if (mayLeave) await askToExcuse({ points, row });
    };
    const acknowledgeOption = (exception: PointsException) => {
      const action = exception.IsAcknowledged
        ? text(`${textPrefix}.unacknowledge`)
        : text(`${textPrefix}.acknowledge`);
      const message = exception.ExceptionMessage ?? text(`${textPrefix}.exception`);
      return {
        text: `${action}: ${message}`,
        autoId: ids.menu('acknowledge', index),
        disabled: points.acknowledging.isRunning,
        onClick: () => points.acknowledging.run(exception),
      };
    };
    const options: (RowMenuOption | false)[] = [
      canEdit && {
        text: `${textPrefix}.edit`,
        autoId: ids.menu('edit', index),
        onClick: () => points.openEditor(row),
      },
      canEdit && {
        text: row.IsExcused ? `${textPrefix}.unexcuse` : `${textPrefix}.excuse`,
        autoId: ids.menu('excuse', index),
        onClick: excuse,
      },
      ...(canEdit ? (row.Exceptions ?? []) : []).map(acknowledgeOption),
      {
        text: `${textPrefix}.history`,
        autoId: ids.menu('viewhistory', index),
        onClick: () => showPointsHistory(points.context!, row),
      },
      canEdit && {
        text: `${textPrefix}.delete`,
        autoId: ids.menu('delete', index),
        onClick: remove,
      },
    ];
    return options.filter((option) => option !== false);
  };
}

const PointsForm = observer(function PointsForm({
  editor,
  onCancel,
}: {
  editor: PointsEditor;
  onCancel(): unknown;
}) {
  useController(() => editor);
  const dates = useDates();
  const { edit, record, rules, rule, isManual, dayFault } = editor;
  return (
    <div data-testid={ids.form}>
      <EditFields
        edit={edit}
        save={undefined}
        actions={
          <>
            <QelButton
              kind="tertiary"
              text="qel.core.label.cancel"
              waiting={edit.isSending}
              onClick={() => void onCancel()}
            />
            <SaveButton
              edit={edit}
              text="qel.core.label.save"
              disabled={isManual && !dayFault && rules.value === undefined}
            />
          </>
        }
      >
        {() => (
          <div className="person-record-fields">
            {record && !isManual && (
              <p className="person-record-wide">
                <strong>{record.RuleName}</strong>{' '}
                {dates.day(dayIn(record.ApplyToDate), 'shortWeekday')}
              </p>
            )}
            {isManual && (
              <>
                <QelField
                  {...edit.field('day')}
                  label={`${textPrefix}.day`}
                  required
                  error={`${textPrefix}.dayFault.${dayFault ?? 'missing'}` satisfies Key}
                  isWrong={dayFault !== undefined}
                  type="date"
                />
                <div>
                  <QelField
                    {...edit.field('rule')}
                    value={rule ? `${rule.PointsTrackingRuleID}` : ''}
                    label={`${textPrefix}.rule`}
                    required
                    disabled={Boolean(dayFault) || rules.value === undefined}
                    error={`${textPrefix}.ruleMissing`}
                    empty={`${textPrefix}.choose`}
                    options={(rules.value ?? []).map((one) => [
                      one.PointsTrackingRuleID,
                      one.PointsTrackingRuleGroupName ?? '',
                    ])}
                    autoId={ids.rule}
                  />
                  {!dayFault && rules.state === 'failed' && (
                    <QelLoad load={rules}>{() => null}</QelLoad>
                  )}
                </div>
              </>
            )}
            <QelFigureField
              {...edit.field('points')}
              label={`${textPrefix}.points`}
              required
              error={`${textPrefix}.pointsWrong`}
              read={pointsIn}
            />
            <NoteField
              {...edit.field('note')}
              label={`${textPrefix}.note`}
              required={editor.isNoteRequired}
              error={`${textPrefix}.noteWrong`}
            />
          </div>
        )}
      </EditFields>
    </div>
  );
});
