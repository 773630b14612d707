import { QelRowMenu, type RowMenuOption } from '@vandrel/framework/kit/row-menu';
import type { Column } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import type { SummaryEmployee } from '@vandrel/time/operations';
import { nameWithNumber } from '@vandrel/time/records';
import { openDays } from './open-drawers';
import { summaryAnalytics } from './summary-analytics';
import type { SummaryController } from './summary-controller';
import { shownSummaryOf } from './summary-usage';
import type { Key } from './texts/en';

const testIdPrefix = 'vandrel.app.time.timecardsummary.employees.tools';

export const toolsColumn = (controller: SummaryController): Column<SummaryEmployee> => ({
  text: 'vandrel.app.time.cards.column.tools',
  value: () => '',
  hasTools: true,
  /** Hidden while the user approves several time cards. */
  get hidden() {
    return controller.approval.isOn;
  },
  draw: function Tools({ row }) {
    const text = useText<Key>();
    return (
      <QelRowMenu
        label={text('vandrel.app.time.cards.tools', nameWithNumber(row))}
        options={() => optionsFor(row, controller)}
        onOpen={() => summaryAnalytics.openRowMenu(shownSummaryOf(controller.list))}
      />
    );
  },
});

function optionsFor(row: SummaryEmployee, controller: SummaryController): readonly RowMenuOption[] {
  const { reminders, host } = controller;
  const option = (text: Key, id: string, onClick: () => unknown) => ({
    text,
    autoId: `${testIdPrefix}.${id}`,
    onClick,
  });
  const reminder = reminders.wasReminded(row)
    ? {
        ...option('vandrel.app.time.cards.reminder.done', 'remind', () => undefined),
        disabled: true,
      }
    : option('vandrel.app.time.cards.reminder', 'remind', () => reminders.send(row));
  return [
    option('vandrel.app.time.cards.tools.summary', 'summary', () =>
      openDays(row, controller, 'SUMMARY'),
    ),
    option('vandrel.app.time.cards.tools.approvals', 'approvals', () =>
      openDays(row, controller, 'APPROVALS'),
    ),
    ...(host.isClassic ? [reminder] : []),
  ];
}
