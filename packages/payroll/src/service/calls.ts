import type { AnswerPage } from '@vandrel/framework/answers';
import { RestOperationError } from '@vandrel/framework/errors';
import type { ServerMessage } from '@vandrel/framework/messages';
import type { CallDefinition } from '@vandrel/framework/rest-service';
import { isEmptyObject, isNil } from 'es-toolkit';
import { answerMessagesOf, asPayrollError, noAnswer } from './failures';

/** For what can be looked up, or decides what has become of a change: `{}` says neither that it is done nor that there is none. */
export const requiredAnswer =
  <Call>(row: CallDefinition<Call>): CallDefinition<Call> =>
  (service) =>
    row({
      ...service,
      read(response) {
        if (response.data === undefined || response.data === '' || isEmptyObject(response.data)) throw noAnswer();
        return service.read ? service.read(response) : response.data;
      },
    });

/** Whether others come after a page: services say so in three ways. After an empty one there are none, whatever they say. */
export function hasMore({ rows, metadata, total = 0 }: AnswerPage<unknown>, before = 0): boolean {
  if (rows.length === 0) return false;
  const { last, number = 0, totalPages } = metadata['pagination'] ?? {};
  if (last !== undefined) return !last;
  return totalPages === undefined ? total > before + rows.length : totalPages > number + 1;
}

/** The whole of a list that comes in pages, from 0 on. */
export async function allPages<T>(ask: (page: number) => PromiseLike<AnswerPage<T>>): Promise<T[]> {
  const rows: T[] = [];
  for (let page = 0; ; page += 1) {
    const found = await ask(page);
    const isLast = !hasMore(found, rows.length);
    rows.push(...found.rows);
    if (isLast) return rows;
  }
}

/** Without this member it is no such record: something else has answered in the service’s place. */
export const requireMember =
  <Found extends object>(name: keyof Found) =>
  (found: Found): Found => {
    if (isNil(found[name])) throw asPayrollError(noAnswer());
    return found;
  };

/** What a service has against a change may be all that it answers. */
export function nothingUnlessRefused(data: { messages?: ServerMessage[] | null }): undefined {
  if (!answerMessagesOf(data).some(({ status, messageStatus = status }) => /ERROR$/.test(messageStatus ?? ''))) return undefined;
  throw asPayrollError(new RestOperationError('The service has refused the change.', { cause: { status: 422, data, headers: {} } }));
}
