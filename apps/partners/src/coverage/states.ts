import { answers, contentOf } from '@vandrel/framework/answers';
import { get, restService } from '@vandrel/framework/rest-service';
import { uniq } from 'es-toolkit';
import type { StatesNotCovered } from '../records/applications';

const remote = restService(
  'quon.coverage.remote.url',
  { states: get<StatesNotCovered>()('/coverage-rem/sendEmployeeDetails/getStatesNotCovered/:clientId') },
  answers,
);

/** "NEW YORK" and "new york" are "New York". */
const nameOf = (state: string) => state.toLowerCase().replace(/(?<!\p{L})\p{L}/gu, (letter) => letter.toUpperCase());

export const stateNames = (answer: StatesNotCovered): string[] =>
  uniq(contentOf(answer).flatMap(({ state }) => (state ? nameOf(state) : []))).sort((one, other) => one.localeCompare(other));

/** Where people of the company work without being insured. */
export const statesNotCovered = async (clientId: string): Promise<string[]> => stateNames(await remote.states({ clientId }));
