import { useTile } from '@vandrel/framework/tile';
import { timeAccount } from '@vandrel/time/account';
import { OlderTimeOffCard } from '../time-off/older-card';
import { TimeOffCard } from '../time-off/time-off-card';
import { loadStageModel } from './stage-model';

export function TimeOffTile() {
  const tile = useTile({
    load: async (company) => {
      const account = timeAccount(company);
      const { hasTimeOff, hasOlderTimeOff } = await loadStageModel(account, company);
      return hasTimeOff || hasOlderTimeOff
        ? { account, Card: hasTimeOff ? TimeOffCard : OlderTimeOffCard }
        : undefined;
    },
  });
  return tile && <tile.Card account={tile.account} />;
}
