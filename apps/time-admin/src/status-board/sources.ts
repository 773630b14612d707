import type { Choice } from '@vandrel/framework/filters';
import { translator } from '@vandrel/framework/locale';
import type { TimeAccount } from '@vandrel/time/account';
import {
  measuredTransactions,
  type TransactionSource,
  transactionSources,
} from '@vandrel/time/codes';
import type { PunchSourceFilter, PunchTerminal } from '@vandrel/time/operations';
import { sortBy, uniq } from 'es-toolkit';
import { sourceTexts } from './codes';
import type { Key } from './texts/en';

const textOf = translator<Key>();

const { HARDWARE, WEB_KIOSK } = transactionSources;
const others = 'others';
const withTerminals: readonly TransactionSource[] = [HARDWARE, WEB_KIOSK];
const withoutTerminals = Object.values(transactionSources).filter(
  (source) => !withTerminals.includes(source),
);

/** Returns for example "3:120" for terminal 120 of source 3. */
const idOf = ({ transactionSource, terminalID }: Partial<PunchTerminal>) =>
  [transactionSource, terminalID].filter((part) => part !== undefined).join(':');

function sourceChoices(sources: readonly (TransactionSource | PunchTerminal)[]): Choice[] {
  const known: Partial<PunchTerminal>[] = sources.map((source) =>
    typeof source === 'object' ? source : { transactionSource: source },
  );
  const choices = sortBy(known, ['transactionSource', ({ terminalID = 0 }) => terminalID]).flatMap(
    (one) => {
      const name = sourceTexts[one.transactionSource ?? -1];
      // A source that this page doesn't know has no name, so it can't be chosen.
      return name
        ? { id: idOf(one), name: [textOf(name), one.description].filter(Boolean).join(' - ') }
        : [];
    },
  );
  return choices.length > 0
    ? [
        ...choices,
        { id: others, name: textOf('vandrel.app.time.admin.statusBoard.filter.otherSources') },
      ]
    : [];
}

export const loadSources = async (account: TimeAccount): Promise<Choice[]> => {
  const transaction = measuredTransactions.ADMIN_HUB_LOAD_PUNCH_HISTORY_SOURCES;
  const { sources } = await account.call('ADMIN.HUB.GET_PUNCH_SOURCES', {}, { transaction });
  return sourceChoices(sources ?? []);
};

/** Returns the filter by source as the service expects it. */
export function punchSourceFilterOf(chosen: readonly Choice[] = []): PunchSourceFilter {
  const picked = chosen.map(({ id }) => id.split(':').map(Number) as [TransactionSource, number?]);
  const terminalsOf = (wanted: TransactionSource) =>
    uniq(
      picked.flatMap(([source, terminal]) =>
        source === wanted && terminal !== undefined ? terminal : [],
      ),
    );
  return {
    TransactionSources: uniq(
      picked.flatMap(([source]) => (Number.isNaN(source) ? withoutTerminals : source)),
    ),
    HardwareTerminalIDs: terminalsOf(HARDWARE),
    WebKioskTerminalIDs: terminalsOf(WEB_KIOSK),
  };
}
