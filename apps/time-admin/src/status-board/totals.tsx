import { KeyFigure, KeyFigures } from '@vandrel/framework/kit/key-figures';
import { QelLoad } from '@vandrel/framework/kit/load';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { onNotice } from '@vandrel/time/notices';
import { isEqual, sum } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { BoardSettings } from './board-settings';
import { type StatusId, statusIds } from './codes';
import type { Percentages } from './percentages';
import type { Key } from './texts/en';
import { countPeople, type PeopleByStatus } from './who-is-in';

const autoId =
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusBoardTotals';

interface TotalsProps {
  counts: Load<PeopleByStatus>;
  percentages: Percentages;
  /** The statuses that the list shows. Empty if it shows all. */
  chosenStatuses: readonly StatusId[];
  onChoose(status: StatusId): void;
}

export function boardCountsController({ account }: BoardSettings) {
  const counts = new Load(() => countPeople(account));
  const connect = () => {
    return [
      counts.start(),
      onNotice('REFRESH_ADMIN_HUB_EMPLOYEE_STATUS_BOARD_TOTALS', counts.reload),
    ];
  };
  return { counts, connect };
}

/** Shows how many employees have each status. A click on a number filters the list. */
export const Totals = observer(function Totals({
  counts: load,
  percentages: { areShown },
  chosenStatuses,
  onChoose,
}: TotalsProps) {
  const text = useText<Key>();
  return (
    <QelLoad
      load={load}
      header="vandrel.app.time.admin.statusBoard.totalsFailed"
      className="time-board-totals"
    >
      {(counts) => {
        const total = sum(Object.values(counts));
        return (
          <KeyFigures>
            {statusIds.map((id) => {
              const label = `${autoId}.${id}.label` as const;
              return (
                <KeyFigure
                  key={id}
                  label={label}
                  labelId={label}
                  isUrgent={id === 'absent' && counts[id] > 0}
                >
                  <button
                    type="button"
                    aria-label={`${text(label)}: ${counts[id]}`}
                    aria-pressed={isEqual(chosenStatuses, [id])}
                    onClick={() => onChoose(id)}
                  >
                    <span data-vndlautoid={`${autoId}.${id}.data`}>{counts[id]}</span>
                  </button>
                  {areShown && total > 0 && (
                    <small data-vndlautoid={`${autoId}.${id}.percentage.data`}>
                      ({Math.round((100 * counts[id]) / total)}%)
                    </small>
                  )}
                </KeyFigure>
              );
            })}
          </KeyFigures>
        );
      }}
    </QelLoad>
  );
});
