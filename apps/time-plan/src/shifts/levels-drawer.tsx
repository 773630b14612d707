import { today } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelLoad } from '@vandrel/framework/kit/load';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import type { TimeAccount } from '@vandrel/time/account';
import { jobCostingLevel, laborDistributionLevel, unassigned } from '@vandrel/time/codes';
import { type LaborLevels, readWorkerLevels } from '@vandrel/time/labor-levels';
import type { UserId } from '@vandrel/time/records';
import type { Key as SharedKey } from '@vandrel/time/texts';
import { observer } from 'mobx-react-lite';
import type { Key } from './texts/en';

export interface LevelsDrawerContext {
  account: TimeAccount;
  userId: UserId;
  name: string;
}

class LevelsController {
  readonly drawer = new DrawerBase<LevelsDrawerContext>();
  readonly load = new Load(async ({ account, userId }: LevelsDrawerContext) => {
    const [levels, preference] = await Promise.all([
      readWorkerLevels(account, userId, today()),
      account.preference(),
    ]);
    return { levels, preference };
  });

  connect({ id }: Place) {
    void this.drawer.register(this, {
      id,
      init: () => void this.load.clearAndLoad(this.drawer.context!),
    });
    return this.load.end;
  }
}

/** Shows the labor levels to which an employee's work is booked by default. */
export const EmployeeLLAssignmentDrawer = observer(function EmployeeLLAssignmentDrawer() {
  const text = useText<Key | SharedKey>();
  const { drawer, load } = useController(() => new LevelsController());
  return (
    <DrawerFrame
      title={text('vandrel.app.time.admin.shift.levels.title', drawer.context?.name ?? '')}
    >
      <QelLoad load={load}>
        {({ levels, preference }) => {
          const {
            LaborLevelDetailID: unit,
            JobCostingDetailID: job,
            LaborDistributionDetailID: distribution,
          } = levels.usualWorkDetails;
          if (levels.assignments.length === 0)
            return <QelEmptyStateMessage title="vandrel.app.time.admin.shift.levels.none" />;
          const nameOf = (id: number) =>
            levels.detail(id)?.DetailName ?? text('app.time.shared.unassigned');
          return (
            <Facts>
              <Fact label={preference.LLLabel || 'app.time.workDetails.unit'}>
                {pathTo(levels, unit) || nameOf(unassigned)}
              </Fact>
              {levels.choices(jobCostingLevel, '').length > 0 && (
                <Fact label="app.time.workDetails.job">{nameOf(job)}</Fact>
              )}
              {levels.choices(laborDistributionLevel, '').length > 0 && (
                <Fact label="app.time.workDetails.distribution">{nameOf(distribution)}</Fact>
              )}
            </Facts>
          );
        }}
      </QelLoad>
    </DrawerFrame>
  );
});

/**
 * Returns a name such as "Main Street / Shop", because several places can have units with the same
 * name. The company itself is left out.
 */
function pathTo(levels: LaborLevels, unit: number) {
  const names = Object.values(levels.pathTo(unit)).flatMap(
    (id) => levels.detail(id)?.DetailName ?? [],
  );
  return (names.length > 1 ? names.slice(1) : names).join(' / ');
}
