import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelField } from '@vandrel/framework/kit/field';
import { KeyFigure, KeyFigures } from '@vandrel/framework/kit/key-figures';
import { Money } from '@vandrel/framework/kit/money';
import { useText } from '@vandrel/framework/locale';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import { bigDecimalOrHidden, sum } from '@vandrel/payroll/figures';
import { observer } from 'mobx-react-lite';
import { EntryList } from './entry-list';
import { type ImportController, leaveOutOption } from './import-controller';
import { ids } from './modal';
import { MultipleMessageManager } from './multiple-message-manager';
import { ProgressHeader } from './progress-header';
import type { Key } from './texts/en';

const mostNamed = 5;

export const Review = observer(function Review({ controller }: { controller: ImportController }) {
  const text = useText<Key>();
  const dates = useDates();
  const { showsOnlyIssues, isBusy, rowImport, messages } = controller;
  const { otherDays } = controller.currentPreviewTable ?? {};
  const empty = (
    <QelEmptyStateMessage
      icon="ico_document_list"
      title="timeImport.review.empty"
      description="timeImport.review.emptyText"
      autoId={`${ids}.datareview.empty`}
    />
  );
  return (
    <section className="time-import-review" data-testid={`${ids}.datareview`}>
      <header>
        <h2>{text('timeImport.review.title')}</h2>
        <p>{text('timeImport.review.file', rowImport.file?.name)}</p>
      </header>
      <Totals controller={controller} />
      <MultipleMessageManager messages={messages} onGoThere={controller.goTo} />
      {controller.unknownColumns.map((column) => (
        <UnknownColumn key={column} controller={controller} column={column} />
      ))}
      {otherDays && (
        <QelAlert
          status="WARNING"
          header="timeImport.review.otherDays"
          text={text('timeImport.review.otherDaysText', dates.period(otherDays))}
        />
      )}
      <ExistingPayNotice
        status="WARNING"
        about="replaced"
        people={controller.peopleWithReplacedPay}
      />
      <ExistingPayNotice
        status="INFORMATION"
        about="staying"
        people={controller.peopleKeepingPay}
      />
      {showsOnlyIssues ? (
        <div className="time-import-focused" data-testid={`${ids}.datareview.focusedView`}>
          <ProgressHeader controller={controller} />
          <EntryList controller={controller} rows={() => controller.initialIssues} />
          <QelButton text="timeImport.review.all" onClick={controller.showAll} />
        </div>
      ) : (
        <>
          <Issues controller={controller} />
          <EntryList controller={controller} rows={() => rowImport.rows} empty={empty} />
        </>
      )}
      <div className="time-import-foot">
        <QelButton
          text="timeImport.upload.other"
          disabled={isBusy}
          onClick={controller.chooseOtherFile}
        />
        <QelButton
          kind="primary"
          text="timeImport.review.add"
          loading={isBusy}
          disabled={rowImport.includedRows.length === 0}
          onClick={() => void controller.completeDataReview()}
        />
      </div>
      <span className="sr-only" role="status">
        {isBusy && text('timeImport.review.busy')}
      </span>
    </section>
  );
});

const Totals = observer(function Totals({ controller }: { controller: ImportController }) {
  const { includedRows } = controller.rowImport;
  const totalOfAll = (measure: 'HOURS' | 'AMOUNT') =>
    sum(includedRows.map(({ value }) => controller.totalIn(value, measure)));
  return (
    <KeyFigures>
      <KeyFigure label="timeImport.review.checks">{includedRows.length}</KeyFigure>
      <KeyFigure label="timeImport.review.hours">
        {controller.hoursText(totalOfAll('HOURS'))}
      </KeyFigure>
      <KeyFigure label="timeImport.review.amounts">
        {qelBigDecimalToCurrency(totalOfAll('AMOUNT'))}
      </KeyFigure>
      <KeyFigure label="timeImport.review.gross">
        {controller.gross.value && (
          <Money amount={bigDecimalOrHidden(controller.gross.value.amount ?? null)} />
        )}
      </KeyFigure>
    </KeyFigures>
  );
});

interface ExistingPayNoticeProps {
  status: 'INFORMATION' | 'WARNING';
  about: 'replaced' | 'staying';
  people: readonly string[];
}

/**
 * Tells which employees already have pay in the payroll. Either the import replaces it, or the file
 * has nothing for it, and it is paid as well.
 */
function ExistingPayNotice({ status, about, people }: ExistingPayNoticeProps) {
  const text = useText<Key>();
  if (people.length === 0) return null;
  const named = people.slice(0, mostNamed).join(', ');
  const more = people.length - mostNamed;
  return (
    <QelAlert
      status={status}
      header={`timeImport.review.${about}`}
      text={text(
        `timeImport.review.${about}Text`,
        more > 0 ? text('timeImport.review.more', named, more) : named,
      )}
    />
  );
}

const Issues = observer(function Issues({ controller }: { controller: ImportController }) {
  const text = useText<Key>();
  const count = controller.rowImport.faulty.length;
  if (count === 0) return null;
  const header =
    count === 1 ? text('timeImport.review.issue') : text('timeImport.review.issues', count);
  return (
    <QelAlert status="WARNING" header={header} text="timeImport.review.issuesText">
      <QelButton text="timeImport.review.fixIssues" onClick={controller.showIssues} />
    </QelAlert>
  );
});

/** Lets the user choose an earning for a column whose name the payroll doesn't know. */
const UnknownColumn = observer(function UnknownColumn({
  controller,
  column,
}: {
  controller: ImportController;
  column: string;
}) {
  const text = useText<Key>();
  const chosenEarning = controller.earningByColumn.get(column) ?? '';
  return (
    <QelAlert
      status={chosenEarning ? 'INFORMATION' : 'WARNING'}
      text={text('timeImport.unknown.title', column)}
    >
      <QelField
        name="earning"
        className="time-import-column"
        label={text('timeImport.unknown.label', column)}
        value={chosenEarning}
        disabled={controller.isBusy}
        onChange={(earning) => controller.setEarningFor(column, earning)}
        empty="timeImport.unknown.choose"
        options={[
          [leaveOutOption, 'timeImport.unknown.leaveOut'],
          ...controller
            .earningsFor(column)
            .map(({ cltPcId, name }) => [`${cltPcId}`, name] as const),
        ]}
      />
    </QelAlert>
  );
});
