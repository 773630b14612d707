import { BigDecimal } from '@vandrel/framework/big-decimal';
import { onePress } from '@vandrel/framework/double-click-guard';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelCheck } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelRowMenu, type RowMenuOption } from '@vandrel/framework/kit/row-menu';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { HiddenValue } from '@vandrel/framework/kit/secret';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { figureText, qelBigDecimalToCurrency, rateText } from '@vandrel/framework/money';
import { agreed } from '@vandrel/framework/notifications';
import { dayIn } from '@vandrel/time/clock';
import { YesNoMessage } from '@vandrel/time/messages';
import type { AdjustmentColumn, PersonAdjustment } from '@vandrel/time/person-adjustments';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { placeName } from '../person-records/place-name';
import { RecordPage } from '../person-records/record-page';
import { RecordsTable } from '../person-records/records-table';
import { showTrip } from '../places/trip-dialog';
import { addInDialog } from './add-dialog';
import { AdjustmentForm } from './adjustment-form';
import { showAdjustmentHistory } from './adjustment-history';
import type { Adjustments } from './adjustments';
import { askToDeleteAdjustment } from './delete-dialog';
import { NoPayPeriod } from './no-pay-period';
import { adjustmentTestIds as ids } from './test-ids';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.card.adjustments';
const figureColumns: readonly string[] = ['unit', 'rate', 'total'] satisfies AdjustmentColumn[];
const columns = ['date', 'type', 'unit', 'rate', 'total', 'org', 'review', 'status'] as const;

interface AdjustmentsProps {
  adjustments: Adjustments;
  /** On phones, each adjustment has its own page, which `AdjustmentPage` draws. */
  isOnPhone: boolean;
}

/**
 * Lists the employee's pay adjustments on the shown days: payments and deductions besides the
 * hours.
 */
export const AdjustmentsView = observer(function AdjustmentsView({
  adjustments,
  isOnPhone,
}: AdjustmentsProps) {
  const text = useText<Key>();
  const {
    list,
    context,
    rights,
    rows,
    unacknowledgedRows,
    sorting,
    editor,
    acknowledging,
    onlyUnacknowledged,
  } = adjustments;
  const optionsOf = useOptions(adjustments, { isOnPhone });
  const cellsOf = useCells(adjustments);
  if (!context) return null;
  const isBusy = acknowledging.isRunning || adjustments.undoing.isRunning;
  const isListReadOnly = list.value?.isReadOnly ?? false;
  const add = () => {
    if (adjustments.kind.isAddedInDialog && !isOnPhone) addInDialog(adjustments);
    else void adjustments.openEditor();
  };
  const form = editor && {
    id: editor.id,
    view: (
      <AdjustmentForm key={editor.id ?? 'new'} editor={editor} onCancel={adjustments.askToLeave} />
    ),
  };
  return (
    <div className="person-records-view">
      <QelMessages key={adjustments.messageArea} id={adjustments.messageArea} />
      {context.period.hasNoPayPeriod && <NoPayPeriod context={context} />}
      <div className="person-records-tools">
        {rights.edit && unacknowledgedRows.length > 0 && (
          <QelButton
            kind="primary"
            text={text(`${textPrefix}.acknowledgeAll`, unacknowledgedRows.length)}
            autoId={ids.acknowledgeAll}
            loading={acknowledging.isRunning}
            waiting={isBusy}
            disabled={editor !== undefined}
            onClick={() => void acknowledging.run()}
          />
        )}
        <QelCheck
          name="onlyOpen"
          label={`${textPrefix}.onlyOpen`}
          value={onlyUnacknowledged}
          onChange={adjustments.setOnlyUnacknowledged}
        />
        <QelButton
          kind="tertiary"
          text={`${textPrefix}.refresh`}
          loading={list.state === 'loading'}
          onClick={() => void list.reload()}
        />
        {rights.add && !isListReadOnly && list.state !== 'failed' && (
          <QelButton icon="cross-plus" text={`${textPrefix}.add`} autoId={ids.add} onClick={add} />
        )}
      </div>
      <QelLoad
        load={list}
        header={`${textPrefix}.failed`}
        skeleton={<QelSkeleton rows={4} />}
        className="person-records-view"
      >
        {({ totals, rows: allRows }) => (
          <>
            {isListReadOnly && <QelAlert status="INFORMATION" text={`${textPrefix}.shut`} />}
            {rows.length === 0 && !editor && allRows.length > 0 && (
              <QelEmptyStateMessage icon="no-search-results" title={`${textPrefix}.noneOpen`} />
            )}
            {allRows.length === 0 && !editor && (
              <QelEmptyStateMessage
                icon="no-search-results"
                title={isListReadOnly ? `${textPrefix}.noneShut` : `${textPrefix}.none`}
                description={
                  isListReadOnly ? `${textPrefix}.noneShutText` : `${textPrefix}.noneText`
                }
              />
            )}
            {isOnPhone && rows.length > 0 && (
              <QelCardList>
                {rows.map((row) => (
                  <QelRow
                    key={row.PayAdjustmentDataID}
                    onOpen={() => adjustments.open(row.PayAdjustmentDataID)}
                  >
                    <PhoneRow row={row} />
                  </QelRow>
                ))}
              </QelCardList>
            )}
            {!isOnPhone && (rows.length > 0 || form) && (
              <RecordsTable
                label={`${textPrefix}.title`}
                columns={columns.map((id) => ({
                  id,
                  text: `${textPrefix}.column.${id}` satisfies Key,
                  isFigure: figureColumns.includes(id),
                  cellId:
                    id === 'total' && !adjustments.kind.isAddedInDialog ? 'totalcell' : undefined,
                  onSort: id === 'review' ? undefined : () => adjustments.sortBy(id),
                }))}
                sorted={sorting}
                rows={rows}
                idOf={(row) => row.PayAdjustmentDataID}
                rowId={ids.row}
                editor={form}
                cells={(row, index) => [
                  ...cellsOf(row),
                  <QelRowMenu
                    key="menu"
                    label={text(`${textPrefix}.menu`, row.PayAdjustmentType)}
                    options={() => optionsOf(row, index)}
                  />,
                ]}
              />
            )}
            {totals.length > 0 && (
              <Facts align="end" className="person-records-totals">
                {totals.map(({ PayAdjustmentID, PayAdjustmentType, Total }) => (
                  <Fact
                    key={PayAdjustmentID}
                    label={text(`${textPrefix}.totalOf`, PayAdjustmentType)}
                  >
                    <Amount value={Total} />
                  </Fact>
                ))}
              </Facts>
            )}
          </>
        )}
      </QelLoad>
    </div>
  );
});

/** The page for reading or editing one adjustment, on phones only. */
export const AdjustmentPage = observer(function AdjustmentPage({
  adjustments,
}: {
  adjustments: Adjustments;
}) {
  const text = useText<Key>();
  const dates = useDates();
  const optionsOf = useOptions(adjustments, { isOnPhone: true });
  const { context, editor, openId, list, rights, acknowledging, undoing } = adjustments;
  const row = list.value?.rows.find((one) => one.PayAdjustmentDataID === openId);
  const page = {
    person: context!.person,
    messages: adjustments.messageArea,
    onBack: adjustments.goBack,
  };
  if (editor)
    return (
      <RecordPage {...page} title={text(editor.row ? `${textPrefix}.edit` : `${textPrefix}.add`)}>
        <AdjustmentForm
          key={editor.id ?? 'new'}
          editor={editor}
          onCancel={adjustments.askToLeave}
        />
      </RecordPage>
    );
  const isBusy = acknowledging.isRunning || undoing.isRunning;
  const footer = row && rights.edit && !adjustments.isReadOnly(row) && (
    <QelButton
      kind="primary"
      text={row.IsAcknowledged ? `${textPrefix}.undo` : `${textPrefix}.acknowledge`}
      autoId={row.IsAcknowledged ? ids.page.undo : ids.page.acknowledge}
      loading={isBusy}
      onClick={onePress(() => (row.IsAcknowledged ? undoing : acknowledging).run(row))}
    />
  );
  return (
    <RecordPage
      {...page}
      title={row?.PayAdjustmentType ?? text(`${textPrefix}.title`)}
      information={row && dates.day(dayIn(row.PayAdjustmentDate), 'weekday')}
      actions={footer}
    >
      <QelLoad load={list} className="person-records-view">
        {() =>
          row ? (
            <>
              <div className="person-records-tools">
                <Status row={row} />
                <QelRowMenu
                  label={text(`${textPrefix}.menu`, row.PayAdjustmentType)}
                  options={() => optionsOf(row, 0)}
                />
              </div>
              <Facts>
                <Fact label={`${textPrefix}.column.unit`}>
                  {row.UseFormula && <Units row={row} />}
                </Fact>
                <Fact label={`${textPrefix}.column.rate`}>
                  {row.UseFormula && <Rate row={row} />}
                </Fact>
                <Fact label={`${textPrefix}.column.total`}>
                  <Amount value={row.Total} />
                </Fact>
                <Fact label={`${textPrefix}.column.org`}>
                  {placeName(row, { level: context!.level })}
                </Fact>
                <Fact label={`${textPrefix}.note`}>{row.Notes}</Fact>
              </Facts>
            </>
          ) : (
            <p>{text(`${textPrefix}.gone`)}</p>
          )
        }
      </QelLoad>
    </RecordPage>
  );
});

/** Returns the menu options for an adjustment. On a locked day it can only be read. */
function useOptions(adjustments: Adjustments, { isOnPhone }: { isOnPhone: boolean }) {
  const text = useText<Key>();
  const dates = useDates();
  return (row: PersonAdjustment, index: number): RowMenuOption[] => {
    const { context, kind, rights, acknowledging, undoing } = adjustments;
    const isBusy = acknowledging.isRunning || undoing.isRunning;
    const { menu } = ids;
    const edit = async () => {
      const labels = { yes: `${textPrefix}.edit.next`, no: 'qel.core.label.cancel' };
      const title = text(
        `${textPrefix}.edit.buyoutTitle`,
        dates.day(dayIn(row.PayAdjustmentDate), 'shortWeekday'),
      );
      const question = new YesNoMessage(`${textPrefix}.edit.buyout` satisfies Key, title, labels);
      const isConfirmed = !row.IsBuyout || (await agreed(question));
      if (isConfirmed) await adjustments.openEditor(row);
    };
    const remove = async () => {
      const mayLeave = await adjustments.askToLeave();
      if (mayLeave) await askToDeleteAdjustment({ adjustments, row });
    };
    const acknowledgeOption = row.IsAcknowledged
      ? {
          text: `${textPrefix}.undo`,
          autoId: menu.undo(index),
          disabled: isBusy,
          onClick: () => undoing.run(row),
        }
      : {
          text: `${textPrefix}.acknowledge`,
          autoId: menu.acknowledge(index),
          disabled: isBusy,
          onClick: () => acknowledging.run(row),
        };
    const options: (RowMenuOption | false)[] = [
      adjustments.canEdit(row) && {
        text: `${textPrefix}.edit`,
        autoId: menu.edit(index),
        onClick: edit,
      },
      !isOnPhone && rights.edit && !adjustments.isReadOnly(row) && acknowledgeOption,
      Boolean(row.LocationDetail) && {
        text: `${textPrefix}.trip`,
        autoId: menu.trip(index),
        onClick: () =>
          showTrip({
            account: context!.account,
            trip: row.LocationDetail!,
            mapId: `google-maps-container-${row.PayAdjustmentDataID}`,
            about: row.PayAdjustmentDate,
            preference: context!.preference,
            testId: `${ids.row(index)}.viewtrip`,
          }),
      },
      kind.hasHistory && {
        text: `${textPrefix}.history`,
        autoId: menu.history(index),
        onClick: () => showAdjustmentHistory(context!, rights, row),
      },
      adjustments.canDelete(row) && {
        text: `${textPrefix}.delete`,
        autoId: menu.delete(index),
        onClick: remove,
      },
    ];
    return options.filter((option) => option !== false);
  };
}

function useCells(adjustments: Adjustments) {
  const dates = useDates();
  return (row: PersonAdjustment): ReactNode[] => [
    dates.day(dayIn(row.PayAdjustmentDate), 'shortWeekday'),
    row.PayAdjustmentType,
    row.UseFormula && <Units row={row} />,
    row.UseFormula && <Rate row={row} />,
    // A missing amount is drawn as hidden only if it comes from a formula.
    (row.Total != null || row.UseFormula) && <Amount value={row.Total} />,
    placeName(row, { level: adjustments.context?.level }),
    <Review key="review" adjustments={adjustments} row={row} />,
    <Status key="status" row={row} />,
  ];
}

/** The note, and the button for the next step. */
const Review = observer(function Review({
  adjustments,
  row,
}: {
  adjustments: Adjustments;
  row: PersonAdjustment;
}) {
  const { rights, acknowledging, undoing, editor } = adjustments;
  return (
    <>
      {row.Notes && <small>{row.Notes}</small>}
      {rights.edit && !row.IsAcknowledged && !adjustments.isReadOnly(row) && (
        <QelButton
          kind="tertiary"
          size="small"
          text={`${textPrefix}.acknowledge`}
          waiting={acknowledging.isRunning || undoing.isRunning}
          disabled={editor !== undefined}
          onClick={onePress(() => acknowledging.run(row))}
        />
      )}
    </>
  );
});

const Units = ({ row: { Unit, PayAdjustmentUnitLabel } }: { row: PersonAdjustment }) =>
  Unit == null ? (
    <Masked />
  ) : (
    `${figureText(new BigDecimal(Unit))} ${PayAdjustmentUnitLabel?.toLowerCase() ?? ''}`.trim()
  );
const Rate = ({ row: { Rate: rate } }: { row: PersonAdjustment }) =>
  rate == null ? <Masked /> : rateText(rate);
const Amount = ({ value }: { value: number | null | undefined }) =>
  value == null ? <Masked /> : qelBigDecimalToCurrency(new BigDecimal(value));

/** Stands for a hidden value, and explains why it is hidden. */
function Masked() {
  const text = useText<Key>();
  return (
    <span title={text(`${textPrefix}.masked`)}>
      <HiddenValue />
    </span>
  );
}

function Status({ row }: { row: PersonAdjustment }) {
  const text = useText<Key>();
  const lock = row.IsClosed ? 'closed' : row.IsLockedOrClosed && 'locked';
  return (
    <>
      <QelStatusIndicator
        statusType={row.IsAcknowledged ? 'SUCCESS' : 'WAITING'}
        text={
          row.IsAcknowledged ? `${textPrefix}.status.acknowledged` : `${textPrefix}.status.pending`
        }
      />
      {lock && <small>{text(`${textPrefix}.${lock}`)}</small>}
    </>
  );
}

function PhoneRow({ row }: { row: PersonAdjustment }) {
  const dates = useDates();
  return (
    <>
      <span className="person-record-row">
        <strong>{row.PayAdjustmentType}</strong>
        <Status row={row} />
        <small>{dates.day(dayIn(row.PayAdjustmentDate), 'shortWeekday')}</small>
      </span>
      <span>
        <Amount value={row.Total} />
      </span>
    </>
  );
}
