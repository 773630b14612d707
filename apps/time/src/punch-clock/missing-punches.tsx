import type { Day } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { DrawerManager } from '@vandrel/framework/drawers';
import { logAndSwallow } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { Load } from '@vandrel/framework/load';
import type { TimeAccount } from '@vandrel/time/account';
import { loadMissingPunches, type MissingPunchInsight } from '@vandrel/time/insights';
import { onNotice } from '@vandrel/time/notices';
import { observer } from 'mobx-react-lite';
import { openTimeCard } from './open-time-card';
import type { Key } from './texts/en';

function insights({ ssoCaid }: TimeAccount) {
  const load: Load<readonly MissingPunchInsight[]> = new Load(async () => {
    const found = await loadMissingPunches(ssoCaid).catch(
      logAndSwallow('Failed to fetch worker insights'),
    );
    return found ?? load.value ?? [];
  });
  const connect = () => [load.start(), onNotice('EMPLOYEE_HAS_PUNCHED', load.reload)];
  return { load, connect };
}

/** Opens only the missing punches. The whole time card can be opened from there. */
const addPunches = (day: Day) =>
  void inject(DrawerManager)
    .openDrawer('WorkerDayStage', 'appDrawer', {
      day,
      onEditCard: (chosen: Day) => openTimeCard({ day: chosen }),
    })
    .catch(logAndSwallow('The missing punches were not opened.'));

/** Reminds employees of missing punches, on screens where the time card isn't beside the clock. */
export const MissingPunches = observer(function MissingPunches({
  account,
}: {
  account: TimeAccount;
}) {
  const dates = useDates();
  const { value: [first, ...others] = [] } = useController(() => insights(account)).load;
  if (!first) return null;
  const isOnly = others.length === 0;
  const text: Key = isOnly ? 'app.time.punch.missing.one' : 'app.time.punch.missing.several';
  const dayOrCount = isOnly ? dates.day(first.date, 'weekday') : others.length + 1;
  return (
    <QelAlert status="WARNING" text={text} args={[dayOrCount]} autoId="punchClock.missingPunches">
      <QelButton
        size="small"
        text="app.time.punch.missing.open"
        autoId="punchClock.missingPunches.open"
        onClick={() => addPunches(first.date)}
      />
    </QelAlert>
  );
});
