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
/** The id of the choice that stands for all sources without terminals. */
const otherSourcesId = 'others';
const sourcesWithTerminals: readonly TransactionSource[] = [HARDWARE, WEB_KIOSK];
const sourcesWithoutTerminals = Object.values(transactionSources).filter(
  (source) => !sourcesWithTerminals.includes(source),
);

/** Returns for example "3:120" for terminal 120 of source 3. */
const choiceIdOf = ({ transactionSource, terminalID }: Partial<PunchTerminal>) =>
  [transactionSource, terminalID].filter((part) => part !== undefined).join(':');

function sourceChoices(sources: readonly (TransactionSource | PunchTerminal)[]): Choice[] {
  const terminals: Partial<PunchTerminal>[] = sources.map((source) =>
    typeof source === 'object' ? source : { transactionSource: source },
  );
  const sorted = sortBy(terminals, ['transactionSource', ({ terminalID = 0 }) => terminalID]);
  const choices = sorted.flatMap((terminal) => {
    const sourceText = sourceTexts[terminal.transactionSource ?? -1];
    // A source that this page doesn't know has no name, so it can't be chosen.
    if (!sourceText) return [];
    const name = [textOf(sourceText), terminal.description].filter(Boolean).join(' - ');
    return { id: choiceIdOf(terminal), name };
  });
  if (choices.length === 0) return [];
  const otherSources = textOf('vandrel.app.time.admin.statusBoard.filter.otherSources');
  return [...choices, { id: otherSourcesId, name: otherSources }];
}

export const loadSources = async (account: TimeAccount): Promise<Choice[]> => {
  const transaction = measuredTransactions.ADMIN_HUB_LOAD_PUNCH_HISTORY_SOURCES;
  const { sources } = await account.call('ADMIN.HUB.GET_PUNCH_SOURCES', {}, { transaction });
  return sourceChoices(sources ?? []);
};

/** Returns the filter by source as the service expects it. */
export function punchSourceFilterOf(choices: readonly Choice[] = []): PunchSourceFilter {
  const sources = choices.flatMap(({ id }) =>
    id === otherSourcesId ? sourcesWithoutTerminals : sourceIn(id),
  );
  const terminalsOf = (source: TransactionSource) => {
    const ofSource = choices.filter(({ id }) => sourceIn(id) === source);
    return uniq(ofSource.flatMap(({ id }) => terminalIn(id) ?? []));
  };
  return {
    TransactionSources: uniq(sources),
    HardwareTerminalIDs: terminalsOf(HARDWARE),
    WebKioskTerminalIDs: terminalsOf(WEB_KIOSK),
  };
}

const sourceIn = (choiceId: string) => Number(choiceId.split(':')[0]) as TransactionSource;
const terminalIn = (choiceId: string) => {
  const terminal = choiceId.split(':')[1];
  return terminal === undefined ? undefined : Number(terminal);
};
