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
        <NextShiftIfAllowed account={account} />
        <MissingPunches account={account} />
      </>
    )}
  </PunchClock>
);

const NextShiftIfAllowed = observer(function NextShiftIfAllowed({
  account,
}: {
  account: TimeAccount;
}) {
  const { load } = useController(() => loadOnce((company) => loadStageModel(account, company)));
  return load.value?.canViewAgenda && <LoadedNextShift account={account} />;
});

const LoadedNextShift = ({ account }: { account: TimeAccount }) => (
  <NextShift upcoming={useController(() => new Upcoming(account))} />
);
