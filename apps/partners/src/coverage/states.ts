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
/** The time service answers only requests with its own token. */
const withToken: CallDefinition<(asked: Asked) => Promise<Uncovered[]>> =
  (service) => async (asked) => {
    const proprietarytoken = await timeAccount().token();
    return uncovered({ ...service, headers: () => ({ ...service.headers?.(), proprietarytoken }) })(
      asked,
    );
  };
const remote = restService(
  ['tovlik.time.remote.url', '/time-rem'],
  { states: withToken },
  inLanguage,
);

/** Returns the name in title case. "NEW YORK" and "new york" both become "New York". */
const nameOf = (state: string) => state.replace(/\p{L}+/gu, (word) => capitalize(word));

export const stateNames = (all: readonly Uncovered[]): string[] =>
  uniq(all.flatMap(({ state }) => (state ? nameOf(state) : []))).sort((one, other) =>
    one.localeCompare(other),
  );

/** Returns the states where employees of the company work without insurance. */
export const statesNotCovered = async (clientId: string): Promise<string[]> =>
  stateNames(await remote.states({ clientId }));
