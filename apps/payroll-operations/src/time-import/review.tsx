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
import { totalOf } from './hours';
import { type ImportController, leaveOutOption } from './import-controller';
import { ids } from './modal';
import { MultipleMessageManager } from './multiple-message-manager';
import { ProgressHeader } from './progress-header';
import type { Key } from './texts/en';

const mostNamed = 5;

export const Review = observer(function Review({ hours }: { hours: ImportController }) {
  const text = useText<Key>();
  const dates = useDates();
  const { isFocused, isBusy, rowImport: entries, messages } = hours;
  const { otherDays } = hours.currentPreviewTable ?? {};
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
        <p>{text('timeImport.review.file', entries.file?.name)}</p>
      </header>
      <Totals hours={hours} />
      <MultipleMessageManager messages={messages} onGoThere={hours.goTo} />
      {hours.unknownColumns.map((column) => (
        <UnknownColumn key={column} hours={hours} column={column} />
      ))}
      {otherDays && (
        <QelAlert
          status="WARNING"
          header="timeImport.review.otherDays"
          text={text('timeImport.review.otherDaysText', dates.period(otherDays))}
        />
      )}
      <ExistingPayNotice status="WARNING" about="replaced" people={hours.peopleWithReplacedPay} />
      <ExistingPayNotice status="INFORMATION" about="staying" people={hours.peopleKeepingPay} />
      {isFocused ? (
        <div className="time-import-focused" data-testid={`${ids}.datareview.focusedView`}>
          <ProgressHeader hours={hours} />
          <EntryList hours={hours} rows={() => hours.initialIssues} />
          <QelButton text="timeImport.review.all" onClick={() => hours.focus(false)} />
        </div>
      ) : (
        <>
          <Issues hours={hours} />
          <EntryList hours={hours} rows={() => entries.rows} empty={empty} />
        </>
      )}
      <div className="time-import-foot">
        <QelButton
          text="timeImport.upload.other"
          disabled={isBusy}
          onClick={() => hours.choose(true)}
        />
        <QelButton
          kind="primary"
          text="timeImport.review.add"
          loading={isBusy}
          disabled={entries.wanted.length === 0}
          onClick={() => void hours.completeDataReview()}
        />
      </div>
      <span className="sr-only" role="status">
        {isBusy && text('timeImport.review.busy')}
      </span>
    </section>
  );
});

const Totals = observer(function Totals({ hours }: { hours: ImportController }) {
  const { wanted } = hours.rowImport;
  const of = (measure: 'HOURS' | 'AMOUNT') =>
    sum(wanted.map(({ value }) => totalOf(hours.withCompanyEarnings(value), measure)));
  return (
    <KeyFigures>
      <KeyFigure label="timeImport.review.checks">{wanted.length}</KeyFigure>
      <KeyFigure label="timeImport.review.hours">{hours.hoursText(of('HOURS'))}</KeyFigure>
      <KeyFigure label="timeImport.review.amounts">
        {qelBigDecimalToCurrency(of('AMOUNT'))}
      </KeyFigure>
      <KeyFigure label="timeImport.review.gross">
        {hours.gross.value && (
          <Money amount={bigDecimalOrHidden(hours.gross.value.amount ?? null)} />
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

const Issues = observer(function Issues({ hours }: { hours: ImportController }) {
  const text = useText<Key>();
  const count = hours.rowImport.faulty.length;
  if (count === 0) return null;
  const header =
    count === 1 ? text('timeImport.review.issue') : text('timeImport.review.issues', count);
  return (
    <QelAlert status="WARNING" header={header} text="timeImport.review.issuesText">
      <QelButton text="timeImport.review.fixIssues" onClick={() => hours.focus(true)} />
    </QelAlert>
  );
});

/** Lets the user choose an earning for a column whose name the payroll doesn't know. */
const UnknownColumn = observer(function UnknownColumn({
  hours,
  column,
}: {
  hours: ImportController;
  column: string;
}) {
  const text = useText<Key>();
  const taken = hours.earningByColumn.get(column) ?? '';
  return (
    <QelAlert
      status={taken ? 'INFORMATION' : 'WARNING'}
      text={text('timeImport.unknown.title', column)}
    >
      <QelField
        name="earning"
        className="time-import-column"
        label={text('timeImport.unknown.label', column)}
        value={taken}
        disabled={hours.isBusy}
        onChange={(earning) => hours.setEarningFor(column, earning)}
        empty="timeImport.unknown.choose"
        options={[
          [leaveOutOption, 'timeImport.unknown.leaveOut'],
          ...hours.earningsFor(column).map(({ cltPcId, name }) => [`${cltPcId}`, name] as const),
        ]}
      />
    </QelAlert>
  );
});
