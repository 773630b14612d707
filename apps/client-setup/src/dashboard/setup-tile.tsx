import { PROGRESS } from '@vandrel/company/setup-tasks';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { useTile } from '@vandrel/framework/tile';
import { sumBy } from 'es-toolkit';
import { onboardingService } from '../client';
import { ProgressBar } from '../frame/progress-bar';
import { dashboard, openSetup } from '../open';
import { isFirmsOnly, type Setup, setups } from '../setups';
import type { Key } from '../texts/en';
import { isComplete } from './header-message';
import { hasPart } from './roles';

/** What a new client has still to do, on the dashboard that everybody begins with. */
export function SetupTile() {
  const text = useText<Key>();
  const progress = useTile({
    load: async (company) => {
      const offered = (Object.values(setups) as Setup[]).filter((setup) => hasPart(company, setup) && !isFirmsOnly(setup));
      if (offered.length === 0) return undefined;
      const { templates: all = [] } = await onboardingService.progress({ caid: company.caid });
      const own = all.filter(({ name }) => offered.some(({ template }) => template === name));
      if (own.length === 0 || isComplete(all)) return undefined;
      return {
        completed: sumBy(own, ({ numberOfCompletedActivities }) => numberOfCompletedActivities),
        total: sumBy(own, ({ numberOfTotalActivities }) => numberOfTotalActivities),
      };
    },
    follows: PROGRESS,
  });
  if (!progress) return null;
  const isDone = progress.completed === progress.total;
  return (
    <QelCard
      header={text('setup.dashboard')}
      description={text(isDone ? 'setup.home.doneForNow.text' : 'setup.tile.text')}
      actions={
        <QelButton
          kind="secondary"
          text={isDone ? 'setup.revisit' : progress.completed === 0 ? 'setup.tile.start' : 'setup.tile.continue'}
          onClick={() => openSetup(dashboard)}
        />
      }
    >
      <ProgressBar {...progress} />
    </QelCard>
  );
}
