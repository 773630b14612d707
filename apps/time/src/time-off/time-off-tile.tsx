import { useTile } from '@vandrel/framework/tile';
import { timeAccount } from '@vandrel/time/account';
import { loadStageModel } from '../stage/stage-model';
import { OlderTimeOffCard } from './older-card';
import type { Key } from './texts/en';
import { TimeOffCard } from './time-off-card';

/** On the dashboard, for whom there is time off. */
export function TimeOffTile() {
  const shown = useTile({
    title: 'app.time.employee.pto.widget.title.timeOff' satisfies Key,
    load: async (company) => {
      const account = timeAccount(company);
      const { hasTimeOff, hasOlderTimeOff } = await loadStageModel(account, company);
      return hasTimeOff || hasOlderTimeOff ? { account, Card: hasTimeOff ? TimeOffCard : OlderTimeOffCard } : undefined;
    },
  });
  return shown && <shown.Card account={shown.account} />;
}
