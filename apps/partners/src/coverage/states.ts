import { rows, textsInUserLanguage } from '@vandrel/framework/answers';
import { type CallDefinition, get, restService } from '@vandrel/framework/rest-service';
import { timeAccount } from '@vandrel/time/account';
import { capitalize, compact, uniq } from 'es-toolkit';
import type { StatesNotCovered } from '../records/applications';

type Uncovered = StatesNotCovered['content'][number];
interface CompanyParams {
  clientId: string;
}

const uncovered = rows(get<Uncovered>()('/sendEmployeeDetails/getStatesNotCovered/:clientId'));
/** The time service answers only requests with its own token. */
const withToken: CallDefinition<(asked: CompanyParams) => Promise<Uncovered[]>> =
  (service) => async (asked) => {
    const proprietarytoken = await timeAccount().token();
    const headers = () => ({ ...service.headers?.(), proprietarytoken });
    const loadStates = uncovered({ ...service, headers });
    return loadStates(asked);
  };
const remote = restService(
  ['tovlik.time.remote.url', '/time-rem'],
  { states: withToken },
  textsInUserLanguage,
);

/** Returns the name in title case. "NEW YORK" and "new york" both become "New York". */
const nameOf = (state: string) => state.replace(/\p{L}+/gu, (word) => capitalize(word));

/** Returns the names in alphabetical order, each one once. */
export function stateNames(all: readonly Uncovered[]): string[] {
  const names = compact(all.map(({ state }) => state)).map(nameOf);
  return uniq(names).sort((one, other) => one.localeCompare(other));
}

/** Returns the states where employees of the company work without insurance. */
export async function statesNotCovered(clientId: string): Promise<string[]> {
  const states = await remote.states({ clientId });
  return stateNames(states);
}
