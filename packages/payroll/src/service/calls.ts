import type { AnswerPage } from '@vandrel/framework/answers';
import { RestOperationError } from '@vandrel/framework/errors';
import type { ServerMessage } from '@vandrel/framework/messages';
import type { CallDefinition } from '@vandrel/framework/rest-service';
import { isEmptyObject, isNil } from 'es-toolkit';
import { answerMessagesOf, asPayrollError, noAnswer } from './failures';

/**
 * Requires a response with data. Use it for requests that load data, or that tell whether a change
 * was saved. An empty `{}` would be ambiguous.
 */
export const requiredAnswer =
  <Call>(row: CallDefinition<Call>): CallDefinition<Call> =>
  (service) =>
    row({
      ...service,
      read(response) {
        if (response.data === undefined || response.data === '' || isEmptyObject(response.data))
          throw noAnswer();
        return service.read ? service.read(response) : response.data;
      },
    });

/**
 * True if there are more pages. Services tell this in three different ways. An empty page is always
 * the last one.
 */
export function hasMore(
  { rows, metadata, total = 0 }: AnswerPage<unknown>,
  rowsBefore = 0,
): boolean {
  if (rows.length === 0) return false;
  const { last, number = 0, totalPages } = metadata['pagination'] ?? {};
  if (last !== undefined) return !last;
  return totalPages === undefined ? total > rowsBefore + rows.length : totalPages > number + 1;
}

/** Loads all pages of a list, starting at 0. */
export async function allPages<T>(
  load: (page: number) => PromiseLike<AnswerPage<T>>,
): Promise<T[]> {
  const rows: T[] = [];
  for (let page = 0; ; page += 1) {
    const found = await load(page);
    const isLast = !hasMore(found, rows.length);
    rows.push(...found.rows);
    if (isLast) return rows;
  }
}

/**
 * Throws if the record doesn't have this member. Then something other than the service has
 * responded, such as a network's sign-in page.
 */
export const requireMember =
  <Found extends object>(name: keyof Found) =>
  (found: Found): Found => {
    if (isNil(found[name])) throw asPayrollError(noAnswer());
    return found;
  };

/**
 * Returns undefined, or throws if the response contains an error message. Some services refuse a
 * change only in this way.
 */
export function undefinedUnlessRefused(data: { messages?: ServerMessage[] | null }): undefined {
  const isRefused = answerMessagesOf(data).some(({ status, messageStatus = status }) =>
    /ERROR$/.test(messageStatus ?? ''),
  );
  if (!isRefused) return undefined;
  throw asPayrollError(
    new RestOperationError('The service has refused the change.', {
      cause: { status: 422, data, headers: {} },
    }),
  );
}
