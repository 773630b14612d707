import type { Person } from '@vandrel/sandbox/world';
import { partition, uniq } from 'es-toolkit';
import { serviceStatusCodes } from '../../src/codes/codes';
import type { BatchAnswer, BatchResult } from '../../src/many-people/records';
import type { UserId } from '../../src/records/records';
import type { TimeBook } from '../book';
import {
  type Localized,
  Refusal,
  type RequestContext,
  refuse,
  refuseBecause,
  successEnvelope,
} from '../handlers';
import { visiblePeople } from '../people/administrators';
import { userIdOf } from '../schedules/usual';
import { storedPerBook } from '../stored-per-book';

const texts = {
  nobody: { en: 'Choose at least one employee.', es: 'Elija al menos a una persona.' },
  gone: {
    en: 'You’re no longer responsible for this employee.',
    es: 'Ya no es responsable de esta persona.',
  },
  busy: {
    en: 'Their pay is being calculated right now. Try again later.',
    es: 'Su pago se está calculando en este momento. Inténtelo más tarde.',
  },
  other: {
    en: 'This can’t be done for this employee.',
    es: 'No se puede hacer para esta persona.',
  },
} as const satisfies Record<string, Localized>;

/** True for employees whose time can't be changed, as if their pay was just being calculated. */
const isBusy = (person: Person) => userIdOf(person) % 100 === 21;

/** The results of all requests, by user and `RequestID`. */
const outcomes = storedPerBook(() => new Map<string, BatchAnswer>());
export const outcomeOf = (
  { book, user }: RequestContext,
  RequestID: string,
): BatchAnswer | undefined => outcomes(book, user.guid).get(RequestID);

/**
 * Changes each of these people, and returns a result for each. If the change isn't possible, the
 * result has the reason. A repeated request changes nobody.
 */
export function changeEach(
  context: RequestContext,
  { RequestID, UserIDs }: { RequestID: string; UserIDs: readonly UserId[] | null },
  change: (person: Person) => unknown,
): BatchAnswer {
  if (!RequestID) refuse(serviceStatusCodes.INVALID_REQUEST);
  const earlierAnswer = outcomeOf(context, RequestID);
  if (earlierAnswer) return { ...earlierAnswer, IsRepeated: true };

  const people = new Map(visiblePeople(context).map((person) => [userIdOf(person), person]));
  const selectedIds = uniq(UserIDs ?? [...people.keys()]);
  if (selectedIds.length === 0) refuseBecause(context, texts.nobody);
  const resultFor = (UserID: UserId): BatchResult => {
    try {
      const person =
        people.get(UserID) ??
        refuse(serviceStatusCodes.USER_NOT_FOUND, texts.gone[context.language]);
      if (isBusy(person)) refuseBecause(context, texts.busy);
      change(person);
      return { UserID, Success: true, StatusCode: serviceStatusCodes.SUCCESS };
    } catch (refusal) {
      if (!(refusal instanceof Refusal)) throw refusal;
      return {
        UserID,
        Success: false,
        StatusCode: refusal.StatusCode,
        Message: refusal.Value || texts.other[context.language],
      };
    }
  };
  const Results = selectedIds.map(resultFor);
  const Success = Results.some((one) => one.Success);
  const answer = {
    ...(Success ? successEnvelope : { Success, StatusCode: serviceStatusCodes.INVALID_REQUEST }),
    Results,
  };
  outcomes(context.book, context.user.guid).set(RequestID, answer);
  return answer;
}

/** Sends the result by e-mail, but only once for each request. */
export function sendBatchOutcome(
  { company, world }: TimeBook,
  to: string | undefined,
  subject: string,
  answer: BatchAnswer,
): BatchAnswer {
  const [changedResults, refusedResults] = partition(answer.Results!, ({ Success }) => Success);
  const text = `${company.name}: ${changedResults.length} employees changed, ${refusedResults.length} not changed.`;
  if (to && !answer.IsRepeated) world.send({ to, subject, text });
  return answer;
}
