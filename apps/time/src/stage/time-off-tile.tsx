import { useTile } from '@vandrel/framework/tile';
import { timeAccount } from '@vandrel/time/account';
import { OlderTimeOffCard } from '../time-off/older-card';
import type { Key } from '../time-off/texts/en';
import { TimeOffCard } from '../time-off/time-off-card';
import { loadStageModel } from './stage-model';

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
