import './status-board.css';
import { useController } from '@vandrel/framework/controller';
import { ErrorHandler } from '@vandrel/framework/error-displays';
import { isMissing } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelReusableError } from '@vandrel/framework/kit/reusable-error';
import { QelTabs } from '@vandrel/framework/kit/tabs';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { keepScreenState, keptScreenState } from '@vandrel/framework/way-back';
import { timeAccount } from '@vandrel/time/account';
import type { StatusBoardPerson } from '@vandrel/time/operations';
import { isEqual } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useState } from 'react';
import { boardAnalytics } from './board-analytics';
import { BoardCard } from './board-card';
import { type BoardSettings, boardSettings } from './board-settings';
import type { StatusId } from './codes';
import { openPerson, saveBoardState } from './open-person';
import { type PeopleList, peopleList } from './people-list';
import { Percentages } from './percentages';
import { PunchHistory } from './punch-history';
import type { Key } from './texts/en';
import { boardCountsController, Totals } from './totals';

const textPrefix = 'vandrel.app.time.admin.statusBoard';
const components = 'vandrel.app.time.admin.components.adminEmployeeStatusBoard';

interface StatusBoardProps {
  /**
   * The board opens with only these statuses, or with all if this is empty. If it is missing, the
   * board keeps its last filters.
   */
  status?: readonly StatusId[];
}

export function StatusBoard({ status }: StatusBoardProps) {
  const { load } = useController(() => loadOnce((company) => boardSettings(timeAccount(company))));
  return (
    <QelLoad load={load} header={`${textPrefix}.failed`}>
      {(settings) => <Board key={settings.account.caid} settings={settings} status={status} />}
    </QelLoad>
  );
}

const views = [
  { id: 'people', text: `${textPrefix}.people`, autoId: `${textPrefix}.people` },
  { id: 'punches', text: `${textPrefix}.punches`, autoId: `${textPrefix}.punches` },
] as const;
type View = (typeof views)[number]['id'];

const Board = observer(function Board({
  settings,
  status: firstStatuses,
}: StatusBoardProps & { settings: BoardSettings }) {
  const text = useText<Key>();
  const [percentages] = useState(() => new Percentages(settings));
  const people = useController(() => peopleList(settings));
  const { counts } = useController(() => boardCountsController(settings));
  // Some versions of the service have no totals. The list below still works then.
  const hasCounts = counts.value !== undefined || !isMissing(counts.error);
  const place = usePlace();
  const [view, setView] = useState<View>(
    () => keptScreenState('time.statusBoard.view', place) ?? 'people',
  );
  const switchView = (next: View) => {
    setView(next);
    keepScreenState('time.statusBoard.view', place, next);
    boardAnalytics.switchList(next);
  };
  const shownStatuses = people.filters.applied.status;
  const showStatuses = (status: readonly StatusId[]) => {
    people.filters.edit({ status });
    people.filters.apply('status');
    if (view !== 'people') switchView('people');
  };
  /** Shows only this status, or all if only this one was shown. */
  const toggleStatus = (status: StatusId) =>
    showStatuses(isEqual(shownStatuses, [status]) ? [] : [status]);
  useLayoutEffect(() => {
    if (firstStatuses) showStatuses(firstStatuses);
  }, []);
  return (
    <div className="time-board">
      {hasCounts && (
        <Totals
          counts={counts}
          percentages={percentages}
          chosenStatuses={shownStatuses}
          onChoose={toggleStatus}
        />
      )}
      <QelTabs
        label={`${textPrefix}.title`}
        tabs={views}
        value={view}
        onChange={switchView}
        actions={
          hasCounts &&
          percentages.canChoose && (
            <label className="time-board-choice">
              <input
                type="checkbox"
                checked={percentages.areShown}
                onChange={({ target }) => void percentages.choose(target.checked)}
              />
              {text(`${textPrefix}.percentages`)}
            </label>
          )
        }
      >
        {view === 'people' ? (
          <People settings={settings} list={people} />
        ) : (
          <Punches settings={settings} />
        )}
      </QelTabs>
    </div>
  );
});

/** The id of the area that shows the error when an employee has no details. */
const errorAreaId =
  'vandrel.app.time.admin.js.components.newAdminEmployeeStatusBoard.adminEmployeeStatusCard.oopsId';

function People({ settings, list }: { settings: BoardSettings; list: PeopleList }) {
  const { hasAllFilters, canOpenPeople, preference } = settings;
  const open = (row: StatusBoardPerson) => {
    if (!row.UserID) {
      const showError = inject(ErrorHandler).createErrorHandler(errorAreaId);
      return showError(`${textPrefix}.noDetails` satisfies Key);
    }
    if (hasAllFilters) saveBoardState(list);
    openPerson(row, settings, `${textPrefix}.title` satisfies Key);
  };
  return (
    <QelReusableError id={errorAreaId}>
      <BoardCard
        list={list}
        listName="people"
        preference={preference}
        title={`${textPrefix}.people`}
        autoId={`${components}.${hasAllFilters ? 'adminEmployeeStatusBoardCard' : 'adminEmployeeStatusCard'}`}
        onOpen={canOpenPeople ? open : undefined}
        empty={<QelEmptyStateMessage title={`${textPrefix}.nobody`} />}
      />
    </QelReusableError>
  );
}

const Punches = observer(function Punches({ settings }: { settings: BoardSettings }) {
  const [history] = useState(() => new PunchHistory(settings));
  const list = useController(() => history.list);
  const { hasAllFilters, preference } = settings;
  return (
    <BoardCard
      list={list}
      listName="punches"
      preference={preference}
      title={hasAllFilters ? `${textPrefix}.punchHistory` : `${textPrefix}.punchLog`}
      autoId={`${components}.${hasAllFilters ? 'adminPunchHistoryCard' : 'adminPunchLogCard'}`}
      empty={<QelEmptyStateMessage title={`${textPrefix}.noPunches`} />}
      instead={
        history.exceedsThreshold && (
          <QelEmptyStateMessage
            title={`${textPrefix}.tooMany`}
            description={`${textPrefix}.tooManyText`}
          />
        )
      }
    />
  );
});
