import { fill } from '@vandrel/core/fill';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import type { ServerMessage } from '@vandrel/framework/messages';
import { mapValues } from 'es-toolkit';
import { refuse, type SandboxRequest } from './area';
import { clientAccessBookOf } from './services/client-access';

/** The reason for a refusal, independent of the language. */
export interface Refusal<Id extends string> {
  id: Id;
  args?: readonly (string | CalendarDate)[];
  /** The field of the record that is wrong. */
  field?: string;
}

/** Returns a function that creates a service's messages by their ids, in both languages. */
export const refusalTranslator =
  <Id extends string>(en: Readonly<Record<Id, string>>, es: Readonly<Record<Id, string>>) =>
  ({ id, args = [], field }: Refusal<Id>, language = 'en'): ServerMessage => {
    const dayText = (day: CalendarDate) =>
      new Intl.DateTimeFormat(language, { dateStyle: 'long' }).format(day.getDate());
    const texts = language.startsWith('es') ? es : en;
    const argTexts = args.map((arg) => (arg instanceof CalendarDate ? dayText(arg) : arg));
    return {
      messageId: id,
      messageText: fill(texts[id], argTexts),
      messageStatus: 'ERROR',
      ...(field && { entityIdList: [{ entityKey: field }] }),
    };
  };

/** Like `refusalTranslator`, for texts that are listed with both languages together. */
export const pairedRefusalTranslator = <Id extends string>(
  texts: Readonly<Record<Id, readonly [en: string, es: string]>>,
) =>
  refusalTranslator(
    mapValues(texts, ([en]) => en),
    mapValues(texts, ([, es]) => es),
  );

/**
 * Creates the function that refuses a whole request. Pass it the id of one message, or a list of
 * everything that is wrong.
 *
 *     export const refuseWith = createRefuseWith(refusalTranslator(en, es));
 *     return refuseWith({ id: 'GOAL_TAKEN', args: [title], field: 'title' }, request);
 */
export const createRefuseWith =
  <Id extends string>(message: ReturnType<typeof refusalTranslator<Id>>, usualStatus = 422) =>
  (
    why: Id | Refusal<Id> | readonly Refusal<Id>[],
    { language }: { language: string },
    status = usualStatus,
  ): never => {
    const refusals = typeof why === 'string' ? [{ id: why }] : [why].flat();
    return refuse(status, { messages: refusals.map((refusal) => message(refusal, language)) });
  };

const accessMessage = refusalTranslator(
  {
    ACCESS401: '{0} has {1} open, so nothing was saved. Try again to take over.',
    ACCESS402:
      '{0} is working on {1} now, so nothing was saved. Check what has changed, then try again.',
    ACCESS403: '{0} isn’t open for changes, so nothing was saved. Try again to open it.',
  },
  {
    ACCESS401:
      '{0} tiene abierta {1}, así que no se guardó nada. Inténtelo de nuevo para continuar en su lugar.',
    ACCESS402:
      '{0} está trabajando ahora en {1}, así que no se guardó nada. Revise los cambios e inténtelo de nuevo.',
    ACCESS403:
      '{0} no está abierta para cambios, así que no se guardó nada. Inténtelo de nuevo para abrirla.',
  },
);

/**
 * For addresses that save, delete or submit something. If the firm runs the company's payroll, only
 * the user who has the client open may do this.
 */
export const forClientChanges =
  <A extends SandboxRequest>(handler: (request: A) => unknown) =>
  (request: A): unknown => {
    const { world, company, session, language } = request;
    if (!company.products.includes('PAYROLL')) return handler(request);
    // A page that was loaded before the company bought payroll can't open the client, so it may
    // save without that.
    const pageLoadedAt = session.loadedAt ?? session.startedAt;
    if (pageLoadedAt < company.lastPurchaseAt) return handler(request);
    const refusal = clientAccessBookOf(world).refusalOf(company, session, language);
    return refusal
      ? refuse(423, { messages: [accessMessage(refusal, language)] })
      : handler(request);
  };
