import { useController } from '@vandrel/framework/controller';
import { loadOnce } from '@vandrel/framework/load';
import type { TimeAccount } from '@vandrel/time/account';
import { observer } from 'mobx-react-lite';
import { NextShift } from '../agenda/next-shift';
import { Upcoming } from '../agenda/upcoming';
import { MissingPunches } from '../punch-clock/missing-punches';
import { PunchClock } from '../punch-clock/punch-clock';
import { loadStageModel } from './stage-model';

export const PunchTile = () => (
  <PunchClock>
    {(account) => (
      <>
        <Next account={account} />
        <MissingPunches account={account} />
      </>
    )}
  </PunchClock>
);

const Next = observer(function Next({ account }: { account: TimeAccount }) {
  const { load } = useController(() => loadOnce((company) => loadStageModel(account, company)));
  return load.value?.canViewAgenda && <OfAgenda account={account} />;
});

const OfAgenda = ({ account }: { account: TimeAccount }) => (
  <NextShift upcoming={useController(() => new Upcoming(account))} />
);
