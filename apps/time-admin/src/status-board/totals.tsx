import { useController } from '@vandrel/framework/controller';
import { KeyFigure, KeyFigures } from '@vandrel/framework/kit/key-figures';
import { QelLoad } from '@vandrel/framework/kit/load';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { statusTypes } from '@vandrel/time/codes';
import { onNotice } from '@vandrel/time/notices';
import { sum } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { BoardSettings } from './board-settings';
import { statuses, statusIds } from './codes';
import type { Percentages } from './percentages';
import type { Key } from './texts/en';

const autoId = 'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusBoardTotals';

interface TotalsProps {
  settings: BoardSettings;
  percentages: Percentages;
}

/** How many people are where. */
export const Totals = observer(function Totals({ settings: { account }, percentages: { areShown } }: TotalsProps) {
  const text = useText<Key>();
  const { load } = useController(() => {
    const load = new Load(() => account.call('ADMIN.HUB.GET_EMPLOYEE_STATUS_TOTALS', {}));
    const connect = () => {
      void load.run();
      return [onNotice('REFRESH_ADMIN_HUB_EMPLOYEE_STATUS_BOARD_TOTALS', load.again), load.end];
    };
    return { load, connect };
  });
  return (
    <QelLoad load={load} header={text('vandrel.app.time.admin.statusBoard.totalsFailed')} className="time-board-totals">
      {(totals) => {
        const all = sum(Object.values(totals));
        return (
          <KeyFigures>
            {statusIds.map((id) => {
              const { code } = statuses[id];
              const label = `${autoId}.${id}.label`;
              return (
                <KeyFigure key={id} label={label} labelId={label} isUrgent={code === statusTypes.ABSENT && totals[code] > 0}>
                  <span data-vndlautoid={`${autoId}.${id}.data`}>{totals[code]}</span>
                  {areShown && all > 0 && (
                    <small data-vndlautoid={`${autoId}.${id}.percentage.data`}>({Math.round((100 * totals[code]) / all)}%)</small>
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
