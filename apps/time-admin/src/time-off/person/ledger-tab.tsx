import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { Filters, optionsFilter } from '@vandrel/framework/filters';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelField } from '@vandrel/framework/kit/field';
import { QelFilterDialog } from '@vandrel/framework/kit/filter-dialog';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { Load } from '@vandrel/framework/load';
import { codeText, useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import type { TimeAccount } from '@vandrel/time/account';
import { dayIn, orNaN, realDay } from '@vandrel/time/clock';
import { onNotice } from '@vandrel/time/notices';
import type { Seconds } from '@vandrel/time/records';
import type { AccrualType, AdminTimeOffAccrual, TimeOffBalance } from '@vandrel/time/time-off';
import { memoize } from 'es-toolkit';
import { reaction } from 'mobx';
import { observer } from 'mobx-react-lite';
import type { TimeOffPerson } from '../environment';
import { Hours, hoursText } from '../hours';
import type { Key } from '../texts/en';
import { managementAnalytics } from './drawer-analytics';
import { readBalances, readLedger } from './ledger';
import type { TabProps } from './person-drawer';

const textPrefix = 'vandrel.app.time.admin.timeOff';
const drawers = 'vandrel.app.time.admin.drawers.TimeOffAdminDrawers';
const pageSize = 20;
const messages = 'timeOffAccrualHistory';

/** The types of ledger lines behind each choice of the filter. */
const kinds = {
  ACCRUAL: ['ACCRUAL'],
  GRANTED: ['GRANTED'],
  USED: ['USED'],
  ADJUSTMENT: ['ADJUSTMENT'],
  PAUSE: ['PAUSE'],
  ADDEDACCRUALS: ['ADDEDACCRUALS'],
  OTHERS: [
    'ANCHORPOINT',
    'ROLLOVER',
    'ROLLOVERTRANSFEROUT',
    'ROLLOVERTRANSFERIN',
    'ACCRUALCAPREACHED',
  ],
} as const satisfies Record<string, readonly AccrualType[]>;
type Kind = keyof typeof kinds;
const kindTexts = Object.fromEntries(
  Object.keys(kinds).map((kind) => [kind, `${textPrefix}.ledger.${kind}`]),
) as Record<Kind, Key>;

const isAdjustment = ({ ActionType, AdjustmentType }: AdminTimeOffAccrual) =>
  ActionType === 'ADJUSTMENT' && AdjustmentType !== 'OVERRIDE';

/** Returns the drawer that can change this line, or `undefined` if the user may not change it. */
function editorOf(
  line: AdminTimeOffAccrual,
  { canAdjust, canSetAnchorPoint, canPause }: TimeOffPerson['rights'],
) {
  if (canAdjust && isAdjustment(line) && line.AdjustmentType) return 'AddAdjustment';
  if (canSetAnchorPoint && line.ActionType === 'ANCHORPOINT') return 'AddAdjustment';
  return canPause && line.ActionType === 'PAUSE' ? 'PauseAccrual' : undefined;
}

/**
 * All employees of a company share this filter. So it keeps its choice when the user opens another
 * employee.
 */
const filtersIn = memoize(
  (_: TimeAccount) =>
    new Filters({ kind: optionsFilter(kindTexts, [], `${textPrefix}.ledger.kind` satisfies Key) }),
);

class LedgerController {
  readonly types = new Load(() => readBalances(this.person));
  readonly lines = new Load(() => this.readLines());
  readonly filters: ReturnType<typeof filtersIn>;
  readonly projecting = new Action((line: AdminTimeOffAccrual) => this.project(line), messages);
  limit = pageSize;
  private chosenTypeId: number | undefined = undefined;
  /** Projected balances of future lines. Each is loaded when the user asks for it. */
  private projectedBalances: ReadonlyMap<AdminTimeOffAccrual, Seconds> = new Map();

  constructor(readonly person: TimeOffPerson) {
    this.filters = filtersIn(person.account);
    observed(this);
  }

  connect() {
    const { types, lines, filters, person } = this;
    return [
      types.start(),
      reaction(
        () => this.type && [this.type.PayTypeID, filters.applied.kind],
        (query) => {
          this.limit = pageSize;
          if (query) void lines.clearAndLoad();
        },
      ),
      onNotice('TIME_OFF_CHANGED', ({ userId }) => {
        if (userId === person.userId) void lines.reload();
      }),
      lines.end,
    ];
  }

  get type(): TimeOffBalance | undefined {
    const { value = [] } = this.types;
    return value.find(({ PayTypeID }) => PayTypeID === this.chosenTypeId) ?? value[0];
  }
  chooseType(typeId: string) {
    this.chosenTypeId = Number(typeId);
  }

  /**
   * Returns the balance after this line. For future lines, and if the service doesn't send it, it
   * is `undefined` until the user asks for it.
   */
  balanceAfter(line: AdminTimeOffAccrual): Seconds | undefined {
    const isFuture = dayIn(line.ApplyToDateTime) > this.person.today;
    return this.projectedBalances.get(line) ?? (isFuture ? undefined : line.AvailableSecs);
  }

  showMore() {
    const { limit: limitBefore, person } = this;
    const lineCount = this.lines.value?.length ?? 0;
    this.limit = limitBefore + pageSize;
    const shownCount = Math.min(this.limit, lineCount);
    managementAnalytics.moreAccruals(person.weid, shownCount, lineCount, shownCount - limitBefore);
  }

  private readLines() {
    const types = this.filters.applied.kind.flatMap((kind): readonly AccrualType[] => kinds[kind]);
    return readLedger(this.person, this.type!.PayTypeID, types);
  }
  private async project(line: AdminTimeOffAccrual) {
    const { account, userId: TLRUserID } = this.person;
    const params = {
      TLRUserID,
      PayTypeID: this.type!.PayTypeID,
      AsOfDate: dayIn(line.ApplyToDateTime),
    };
    const { ProjectedBalance } = await account.call(
      'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_PROJECTED_TIME_OFF_BALANCES',
      params,
    );
    this.projectedBalances = new Map(this.projectedBalances).set(line, orNaN(ProjectedBalance));
  }
}

/** Shows all changes of a balance, including future ones. */
export const Ledger = observer(function Ledger({ person, drawer }: TabProps) {
  const text = useText<Key>();
  const ledger = useController(() => new LedgerController(person));
  const { types, lines, filters, type, limit } = ledger;
  const edit = (line: AdminTimeOffAccrual, editor: string) =>
    void drawer.open(`${drawers}.${editor}`, { person, line, type });
  return (
    <QelLoad load={types} skeleton={<QelSkeleton />}>
      {(all) =>
        all.length === 0 ? (
          <QelEmptyStateMessage title={`${textPrefix}.noPolicy`} />
        ) : (
          <>
            <div className="days-off-choice">
              <QelField
                name="type"
                label={`${textPrefix}.type`}
                value={`${type!.PayTypeID}`}
                onChange={ledger.chooseType}
                options={all.map(({ PayTypeID, PayTypeName = '–' }) => [PayTypeID, PayTypeName])}
                autoId="timeOff.ledger.type"
              />
              <QelFilterDialog
                filters={filters}
                names={['kind']}
                autoId="time-off-accruals-history-filter"
              />
            </div>
            <QelMessages id={messages} />
            <QelLoad load={lines} skeleton={<QelSkeleton />}>
              {(found) => (
                <>
                  {found.length === 0 && (
                    <QelEmptyStateMessage title={`${textPrefix}.ledger.none`} />
                  )}
                  <QelCardList>
                    {found.slice(0, limit).map((line, index) => (
                      <Line
                        key={`${line.ApplyToDateTime} ${line.ActionType} ${index}`}
                        ledger={ledger}
                        line={line}
                        onEdit={edit}
                      />
                    ))}
                  </QelCardList>
                  {found.length > limit && (
                    <QelButton
                      kind="tertiary"
                      text="qel.core.pages.more"
                      autoId="timeOff.ledger.more"
                      onClick={ledger.showMore}
                    />
                  )}
                  <p className="sr-only" role="status">
                    {text(
                      `${textPrefix}.ledger.shown`,
                      Math.min(limit, found.length),
                      found.length,
                    )}
                  </p>
                </>
              )}
            </QelLoad>
          </>
        )
      }
    </QelLoad>
  );
});

interface LineProps {
  ledger: LedgerController;
  line: AdminTimeOffAccrual;
  onEdit(line: AdminTimeOffAccrual, editor: string): void;
}

/**
 * One line of the ledger. If its balance isn't known, the first click loads it, and the next click
 * opens the line.
 */
const Line = observer(function Line({ ledger, line, onEdit }: LineProps) {
  const text = useText<Key>();
  const dates = useDates();
  const { person, projecting } = ledger;
  const {
    ActionType,
    AdjustmentType,
    ApplyToDateTime,
    PausedUntil,
    DurationSecs = Number.NaN,
    Notes,
  } = line;
  const balance = ledger.balanceAfter(line);
  const editor = editorOf(line, person.rights);
  const open = () => {
    if (balance === undefined) void projecting.run(line);
    else onEdit(line, editor!);
  };
  const isOverride = ActionType === 'ADJUSTMENT' && AdjustmentType === 'OVERRIDE';
  const isIncrease = DurationSecs > 0 && ActionType !== 'ANCHORPOINT';
  const amount = `${isIncrease ? '+' : ''}${hoursText(DurationSecs, person.preference)}`;
  const day = dayIn(ApplyToDateTime);
  const lastDay = realDay(PausedUntil);
  return (
    <QelRow onOpen={editor || balance === undefined ? open : undefined}>
      <span className="days-off-about">
        <strong>{codeText(`${textPrefix}.ledger.`, isOverride ? 'OVERRIDE' : ActionType)}</strong>
        <small>
          {lastDay ? dates.period({ startDate: day, endDate: lastDay }) : dates.day(day)}
        </small>
        {Notes && <small className="days-off-note">{Notes}</small>}
      </span>
      <span className="days-off-amount">
        {ActionType !== 'PAUSE' && <strong>{amount}</strong>}
        <small>
          {balance === undefined ? (
            text(
              projecting.isRunningFor(line)
                ? `${textPrefix}.ledger.projecting`
                : `${textPrefix}.ledger.project`,
            )
          ) : (
            <>
              {text(`${textPrefix}.ledger.after`)}{' '}
              <Hours seconds={balance} preference={person.preference} />
            </>
          )}
        </small>
      </span>
    </QelRow>
  );
});
