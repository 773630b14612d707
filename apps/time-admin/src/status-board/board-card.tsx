import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelFilterDialog } from '@vandrel/framework/kit/filter-dialog';
import { QelList, type QelListProps } from '@vandrel/framework/kit/list';
import type { List } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import { repeatWhileVisible } from '@vandrel/framework/refreshing-load';
import { browserWallClockAt, displayTime } from '@vandrel/time/clock';
import { onNotice, sendNotice } from '@vandrel/time/notices';
import type { TimePreference } from '@vandrel/time/records';
import { reaction } from 'mobx';
import { observer } from 'mobx-react-lite';
import type { BoardListName } from './board-analytics';
import { BoardUsageTracker } from './board-usage-tracker';
import { chosenOptionNames } from './chosen-filters';
import type { Key } from './texts/en';

/** In milliseconds. */
const refreshAfter = 60_000;

/** Keeps a list up to date while it is visible. */
class BoardCardController {
  lastSync: Date | undefined = undefined;
  private lastAnswerAt = 0;
  readonly usageTracker: BoardUsageTracker;

  constructor(
    private readonly list: List<any, any>,
    listName: BoardListName,
  ) {
    this.usageTracker = new BoardUsageTracker(list, listName);
    observed(this);
  }

  connect() {
    // The user comes back to the list, so its data may be old.
    if (!this.list.isNew) void this.list.reload();
    return [
      reaction(
        () => this.list.state !== 'loading',
        (hasAnswer) => {
          if (hasAnswer) this.noteAnswer();
        },
      ),
      onNotice('EMPLOYEE_HAS_PUNCHED', this.list.reload),
      repeatWhileVisible(this.reloadIfOld, refreshAfter / 4),
    ];
  }

  async refresh() {
    await this.list.reload();
    this.usageTracker.trackRefresh();
  }

  /**
   * Reloads the list if it is old enough. It also does so after a failure, as a board that hangs on
   * a wall has no user to press "Try again".
   */
  private reloadIfOld() {
    const isOld = Date.now() - this.lastAnswerAt >= refreshAfter;
    if (isOld && this.list.state !== 'loading') void this.list.reload();
  }

  private noteAnswer() {
    this.lastAnswerAt = Date.now();
    if (this.list.state === 'loaded') this.lastSync = new Date();
    this.usageTracker.trackLoad();
    sendNotice('REFRESH_ADMIN_HUB_EMPLOYEE_STATUS_BOARD_TOTALS', undefined);
  }
}

interface BoardCardProps<Row> extends Pick<QelListProps<Row>, 'onOpen' | 'empty' | 'instead'> {
  list: List<Row, any>;
  listName: BoardListName;
  preference: TimePreference;
  title: Key;
  /** For tests and automation. */
  autoId: string;
}

/** One of the board's two lists, of employees or of punches, with its filters. */
export const BoardCard = observer(function BoardCard<Row>({
  list,
  listName,
  preference,
  title,
  autoId,
  ...listProps
}: BoardCardProps<Row>) {
  const text = useText();
  const card = useController(() => new BoardCardController(list, listName));
  const { filters, isNew, total, state } = list;
  const heading = () => {
    const [firstFilter, ...otherFilters] = isNew ? [] : chosenOptionNames(filters);
    if (firstFilter === undefined) return text(title);
    if (otherFilters.length > 0) return text('vandrel.app.time.admin.statusBoard.results');
    return `${text(title)}: ${text(firstFilter)}`;
  };
  const resetFilters = () => {
    filters.reset();
    filters.apply();
  };
  const ids = {
    head: (column: string) => `${autoId}.header.${column}`,
    row: (index: number) => `${autoId}.row.${index}`,
    cell: (index: number, column: string) => `${autoId}.row.${index}.${column}`,
    foot: `${autoId}.footer`,
  };
  return (
    <section className="time-board-card" data-vndlautoid={autoId}>
      <header>
        <h2>
          {heading()}{' '}
          {!isNew && !listProps.instead && <small>{total.toLocaleString('en-US')}</small>}
        </h2>
        {card.lastSync && (
          <span>
            {text(
              'vandrel.app.time.admin.statusBoard.updated',
              displayTime(browserWallClockAt(card.lastSync), preference),
            )}
          </span>
        )}
        {!filters.isInitial && (
          <QelButton
            kind="tertiary"
            size="small"
            text="vandrel.app.time.admin.statusBoard.reset"
            autoId={`${autoId}.reset`}
            onClick={resetFilters}
          />
        )}
        <QelButton
          kind="tertiary"
          size="small"
          text="vandrel.app.time.admin.statusBoard.refresh"
          autoId={`${autoId}.refresh`}
          disabled={state === 'loading'}
          onClick={() => void card.refresh()}
        />
      </header>
      <QelList
        list={list}
        label={title}
        ids={ids}
        tools={
          <QelFilterDialog
            filters={filters}
            names={filters.pills}
            onUse={card.usageTracker.trackFilterEvent}
          />
        }
        autoId={`${autoId}.list`}
        {...listProps}
      />
    </section>
  );
});
