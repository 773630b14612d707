import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelButton } from '@vandrel/framework/kit/button';
import { loadOnce } from '@vandrel/framework/load';
import { dayIn } from '@vandrel/time/clock';
import { MissingPunchInsightService } from '@vandrel/time/missing-punches';
import { observer } from 'mobx-react-lite';
import type { CardStage } from './stage-controller';

const insights = ({ context: { account, person } }: CardStage) =>
  // Not every company uses this service. The card can be corrected without it.
  loadOnce(() =>
    MissingPunchInsightService.ofWorker({ caid: account.ssoCaid, userId: person.UserID }).catch(
      () => [],
    ),
  );

/**
 * Links to the suggestions for missing punches. They come from the employee or from the service.
 */
export const MissingPunchesLink = observer(function MissingPunchesLink({
  stage,
}: {
  stage: CardStage;
}) {
  const { load } = useController(() => insights(stage));
  const { details, context, rights } = stage;
  const { from, to } = details.period;
  const day = load.value?.find(({ date }) => from <= date && date <= to)?.date;
  // Only days of the shown period count. Users would take others for part of it, and it may be
  // closed.
  if (!day || !rights.edit) return null;
  const open = async () => {
    const mayLeave = await details.askToLeave();
    if (!mayLeave) return;
    const lockedThru = dayIn(details.card.value?.TimeCardLockedThru);
    const drawer = { worker: context.person, day, lockedThru, onSaved: context.onChange };
    openDrawer('WorkerDayStage', drawer);
  };
  return (
    <QelButton size="small" text="vandrel.app.time.card.addMissing" onClick={() => void open()} />
  );
});
