import { DeviceProfile } from '@vandrel/framework/device';
import type { RowMenuOption } from '@vandrel/framework/kit/row-menu';
import { agreedTo } from '@vandrel/framework/notifications';
import { observer } from 'mobx-react-lite';
import { createContext, useContext } from 'react';
import type { ReportResult } from '../data/records';
import { nameOf } from '../data/reports-service';
import { runsWithFilesIn } from '../data/status';
import { hasForm } from '../options/option-forms';
import { CompanyName } from '../parts/company-name';
import { dialogTestIds, rowTestIds } from '../parts/ids';
import { runReport } from '../parts/run-report';
import { RunActions, RunName } from '../runs/cells';
import { downloadTogether } from '../runs/dialogs';
import { useStage } from '../stage/stage';
import type { Key } from '../texts/en';
import type { SetController } from './set-controller';

export const SetContext = createContext<SetController | undefined>(undefined);

/** Asks before it removes an entry from a set, because the saved options of the entry are lost. */
export async function confirmRemovalFromSet(
  { removing, set }: SetController,
  entryId: string,
  name: string,
): Promise<void> {
  const isConfirmed = await agreedTo({
    header: 'reports.sets.takeOut' satisfies Key,
    text: 'reports.sets.takeOutText' satisfies Key,
    args: [name, set.name],
    yes: 'reports.sets.remove' satisfies Key,
    id: dialogTestIds.takeOut,
  });
  if (isConfirmed) await removing.run(entryId);
}

/** The menu of an entry. For a folder, its actions apply to all runs within. */
export const EntryTools = observer(function EntryTools({ row }: { row: ReportResult }) {
  const stage = useStage();
  const controller = useContext(SetContext)!;
  const report = controller.reportOf(row);
  const entryId = controller.entryIdOf(row);
  const moreOptions = () => {
    const menu: RowMenuOption[] = [];
    const filesInFolder = row.childReports ? runsWithFilesIn([row]) : [];
    if (filesInFolder.length > 0 && !DeviceProfile.isPhone) {
      menu.push({
        text: 'reports.download',
        autoId: rowTestIds.download,
        onClick: () => downloadTogether(stage.downloads, controller.set, filesInFolder),
      });
    }
    if (report && hasForm(report)) {
      menu.push({
        text: 'reports.sets.run',
        autoId: rowTestIds.run,
        onClick: () => runReport(report, stage.caids, row.presetId),
      });
    }
    if (controller.canChange && entryId) {
      menu.push({
        text: 'reports.sets.remove',
        autoId: rowTestIds.removeFromSet,
        onClick: () => confirmRemovalFromSet(controller, entryId, nameOf(row)),
      });
    }
    return menu;
  };
  return <RunActions row={row} moreOptions={moreOptions} />;
});

/** An entry as a card, for narrow screens without room for a table. */
export function EntryCard({ row }: { row: ReportResult }) {
  return (
    <>
      <div className="qel-list-main">
        <RunName row={row} />
        {useStage().companies.length > 1 && <CompanyName row={row} />}
      </div>
      <EntryTools row={row} />
    </>
  );
}
