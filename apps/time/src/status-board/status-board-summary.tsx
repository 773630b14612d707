import './status-board.css';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelTrackingMark } from '@vandrel/framework/kit/tracking-mark';
import { useText } from '@vandrel/framework/locale';
import { startMeasure } from '@vandrel/framework/measured';
import { useLayoutEffect } from 'react';
import { statuses } from './statuses';
import type { Key } from './texts/en';
import type { WhoIsIn } from './who-is-in';

const mark = 'Load Status Board Summary [TimeApp StatusBoard]';
const record = {
  label: mark,
  variable: 'Performance',
  category: 'TimeApp',
  tags: ['employee', 'status board summary load'],
};
const idOf = (autoId: string, part: string) =>
  `vandrel.app.time.statusBoard.summary.${autoId}.${part}`;

/** Shows how many colleagues are at work, by status. */
export function StatusBoardSummary({ whoIsIn }: { whoIsIn: WhoIsIn }) {
  const text = useText<Key>();
  useLayoutEffect(() => void startMeasure(mark, record), []);
  return (
    <div id="statusboardsummary-reusableError" className="status-board-counts">
      <QelLoad load={whoIsIn.board} header="app.time.board.failed">
        {({ counts }) => (
          <>
            <table className="status-board-summary">
              <thead>
                <tr>
                  {statuses.map(({ heading, autoId }) => (
                    <th
                      key={heading}
                      scope="col"
                      className="status-board-summary-label"
                      data-vndlautoid={idOf(autoId, 'header')}
                    >
                      {text(heading)}
                    </th>
                  ))}
                </tr>
              </thead>
              <tbody>
                <tr>
                  {statuses.map(({ status, autoId }) => (
                    <td
                      key={status}
                      className="status-board-summary-value"
                      data-vndlautoid={idOf(autoId, 'value')}
                    >
                      {counts[status]}
                    </td>
                  ))}
                </tr>
              </tbody>
            </table>
            <QelTrackingMark mark={mark} record={record} />
          </>
        )}
      </QelLoad>
    </div>
  );
}
