import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelButton } from '@vandrel/framework/kit/button';
import { loadOnce } from '@vandrel/framework/load';
import { dayIn } from '@vandrel/time/clock';
import { MissingPunchInsightService } from '@vandrel/time/missing-punches';
import { observer } from 'mobx-react-lite';
import type { CardStage } from './stage-controller';

const insights = ({ context: { account, person } }: CardStage) =>
  // Not every company takes part, and the card can be mended without.
  loadOnce(() => MissingPunchInsightService.ofWorker({ caid: account.ssoCaid, userId: person.UserID }).catch(() => []));

/** What the person remembers of punches that are missing, or what is likely. */
export const MissingPunchesLink = observer(function MissingPunchesLink({ stage }: { stage: CardStage }) {
  const { load } = useController(() => insights(stage));
  const { details, context, rights } = stage;
  const { from, to } = details.period;
  const day = load.value?.find(({ date }) => from <= date && date <= to)?.date;
  // Those of another period would be taken for its own, such as where it is closed.
  if (!day || !rights.edit) return null;
  const open = async () => {
    if (!(await details.askToLeave())) return;
    const lockedThru = dayIn(details.card.value?.TimeCardLockedThru);
    const drawer = { worker: context.person, day, lockedThru, onSaved: context.onChange };
    openDrawer('WorkerDayStage', drawer);
  };
  return <QelButton size="small" text="vandrel.app.time.card.addMissing" onClick={() => void open()} />;
});
