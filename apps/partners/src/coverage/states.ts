import { inLanguage, rows } from '@vandrel/framework/answers';
import { type CallDefinition, get, restService } from '@vandrel/framework/rest-service';
import { timeAccount } from '@vandrel/time/account';
import { capitalize, uniq } from 'es-toolkit';
import type { StatesNotCovered } from '../records/applications';

type Uncovered = StatesNotCovered['content'][number];
interface Asked {
  clientId: string;
}

const uncovered = rows(get<Uncovered>()('/sendEmployeeDetails/getStatesNotCovered/:clientId'));
/** Time's service lets nobody in without its token. */
const withToken: CallDefinition<(asked: Asked) => Promise<Uncovered[]>> = (service) => async (asked) => {
  const proprietarytoken = await timeAccount().token();
  return uncovered({ ...service, headers: () => ({ ...service.headers?.(), proprietarytoken }) })(asked);
};
const remote = restService(['tovlik.time.remote.url', '/time-rem'], { states: withToken }, inLanguage);

/** "NEW YORK" and "new york" are "New York". */
const nameOf = (state: string) => state.replace(/\p{L}+/gu, (word) => capitalize(word));

export const stateNames = (all: readonly Uncovered[]): string[] =>
  uniq(all.flatMap(({ state }) => (state ? nameOf(state) : []))).sort((one, other) => one.localeCompare(other));

/** Where people of the company work without being insured. */
export const statesNotCovered = async (clientId: string): Promise<string[]> => stateNames(await remote.states({ clientId }));
