import { dayOf } from '@vandrel/core/day';
import type { SandboxPublicRequest } from '@vandrel/sandbox/area';
import type { Company } from '@vandrel/sandbox/world';
import { subMonths } from 'date-fns';
import type { ArticleSummary } from '../src/records/center';
import { helpPaneIds } from '../src/records/codes';
import type { NewActivity } from './conversation';
import { ArticleLibrary } from './library';
import { checkStubsOf } from './stubs';

type Words = Readonly<Record<SandboxPublicRequest['language'], string>>;

export const texts = {
  hello: {
    en: 'Hello {0}! Ask me for your check stubs, or how to do something in the portal. I can also connect you with a person.',
    es: '¡Hola, {0}! Pídame sus talones de pago o pregunte cómo se hace algo aquí. También puedo comunicarle con una persona.',
  },
  helloVisitor: {
    en: 'Hello! Having trouble signing in? Tell me what happens.',
    es: '¡Hola! ¿Tiene un problema para iniciar sesión? Cuénteme qué ocurre.',
  },
  stubs: { en: 'Here are your check stubs from {0}.', es: 'Estos son sus talones de {0}.' },
  otherStubs: {
    en: '{0} didn’t pay you last month. Here are your latest check stubs.',
    es: '{0} no le pagó nada el mes pasado. Estos son sus últimos talones.',
  },
  noStubs: {
    en: '{0} hasn’t paid you anything yet. You’ll find your employees’ check stubs under “Check stubs”.',
    es: '{0} aún no le ha pagado nada. Los talones de su personal están en “Talones de pago”.',
  },
  noStubsYet: { en: '{0} hasn’t paid you anything yet.', es: '{0} aún no le ha pagado nada.' },
  signInFirst: {
    en: 'Sign in first, and then I can show you your check stubs.',
    es: 'Inicie sesión primero: entonces podré mostrarle sus talones.',
  },
  ticket: {
    en: 'Open a support ticket, and we’ll take care of it. You can track its progress there.',
    es: 'Con una solicitud de soporte nos ocupamos de ello, y usted puede seguir cómo avanza.',
  },
  thanks: { en: 'You’re welcome!', es: '¡De nada!' },
  nothing: {
    en: 'I couldn’t find anything about that. Try other words, or ask to talk to a person.',
    es: 'No he encontrado nada sobre eso. Pruebe con otras palabras o pida hablar con una persona.',
  },
  fileTaken: {
    en: 'I can’t read “{0}”, but a person can. Ask to talk to one.',
    es: 'No puedo leer “{0}”, pero una persona sí: pida hablar con una.',
  },

  queued: {
    en: 'I’m connecting you with a person. Please stay here for a moment.',
    es: 'Le comunico con una persona. Espere aquí un momento, por favor.',
  },
  nobodyFree: {
    en: 'No one is available right now. Try again in a few minutes, or open a support ticket.',
    es: 'En este momento no hay nadie disponible. Inténtelo de nuevo en unos minutos o abra una solicitud de soporte.',
  },
  agentHello: {
    en: 'Hello, this is {0}. How can I help?',
    es: 'Hola, soy {0}. ¿En qué puedo ayudarle?',
  },
  agentNoted: {
    en: 'Thank you. I’ve noted “{0}”, and I’m looking into it.',
    es: 'Gracias. He anotado “{0}” y lo estoy revisando.',
  },
  agentFile: { en: 'Thank you, I’ve received “{0}”.', es: 'Gracias, he recibido “{0}”.' },
  agentGone: { en: 'You’re back with the assistant.', es: 'Vuelve a hablar con el asistente.' },
} as const satisfies Record<string, Words>;

const asksFor = {
  stubs: /\b(check|pay) ?(stub|slip|check)s?\b|\btal[oó]n(es)?\b|\brecibos? de (pago|n[oó]mina)\b/i,
  lastMonth: /\blast month|\bmes pasado/i,
  agent:
    /\b(agent|human|representative|real person|agente|humano|representante)\b|\b(talk|speak|hablar) (to|with|con) /i,
  ticket: /\btickets?\b|\bsolicitud(es)? de soporte/i,
  thanks: /^\W*(thank|gracias)/i,
} as const;

export const asksForAgent = (text: string) => asksFor.agent.test(text);

type Answer = Pick<NewActivity, 'text' | 'links' | 'customRender'>;

/**
 * Returns the assistant's answer to a message. It depends on a few keywords and on the help
 * articles.
 */
export function answerTo(
  text: string,
  asked: SandboxPublicRequest,
  userType?: string,
  company?: Company,
): Answer {
  const say = (words: Words, ...values: string[]) => fill(words[asked.language], values);
  if (asksFor.stubs.test(text)) return checkStubAnswer(text, asked, company);
  if (asksFor.thanks.test(text)) return { text: say(texts.thanks) };
  if (asksFor.ticket.test(text) && canOpen(asked, ticketAppId))
    return answerWithLink(say(texts.ticket), { appCode: ticketAppId });

  const library = new ArticleLibrary(asked);
  const isForUser = ({ userTypes }: ArticleSummary) =>
    userType !== 'employee' || !userTypes || userTypes.includes(userType);
  const best = library.search(text).find(isForUser);
  if (!best) return { text: say(texts.nothing) };
  // Visitors who aren't signed in get the text itself, because they can't open the article.
  if (!asked.user) return { text: plain(library.article(best.id)!.body!) };
  const link = {
    bulldozer: helpPaneIds.article,
    bulldozerContext: JSON.stringify({ id: best.id }),
  };
  return answerWithLink(`${best.title}: ${best.summary}`, link);
}

export const ticketAppId = 'TicketManagementApp';
const ownStubsAppId = 'CHECK_STUBS_EMP';
const allStubsAppId = 'CHECK_STUBS_ADM';

function checkStubAnswer(text: string, asked: SandboxPublicRequest, company?: Company): Answer {
  const { user, session, language } = asked;
  if (!user || !session || !company) return { text: texts.signInFirst[language] };
  const { caid, name } = company;
  const stubsIn = (month?: string) => checkStubsOf({ ...asked, user, session }, company, month);
  const isAboutLastMonth = asksFor.lastMonth.test(text);
  const lastMonth = dayOf(subMonths(asked.world.now(), 1)).slice(0, 7);
  const stubsOfLastMonth = isAboutLastMonth ? stubsIn(lastMonth) : [];
  const checkstubList = stubsOfLastMonth.length > 0 ? stubsOfLastMonth : stubsIn();
  if (checkstubList.length > 0) {
    const hasNoneOfLastMonth = isAboutLastMonth && stubsOfLastMonth.length === 0;
    const answer = hasNoneOfLastMonth ? texts.otherStubs : texts.stubs;
    return {
      text: fill(answer[language], [name]),
      customRender: { renderType: 'CheckStubs', customRenderPayload: { checkstubList } },
      links: [{ appCode: ownStubsAppId, caid, mode: 'employee' }],
    };
  }
  if (!canOpen(asked, allStubsAppId)) return { text: fill(texts.noStubsYet[language], [name]) };
  return answerWithLink(fill(texts.noStubs[language], [name]), { appCode: allStubsAppId, caid });
}

const canOpen = ({ world, user }: SandboxPublicRequest, id: string) =>
  !!user && world.applicationsOf(user).some((app) => app.id === id);

const answerWithLink = (text: string, link: Record<string, string>): Answer => ({
  text,
  links: [link],
  customRender: { renderType: 'Link', customRenderPayload: {} },
});

export const fill = (text: string, values: readonly string[]) =>
  text.replace(/\{(\d)\}/g, (_, index) => values[index] ?? '');

const plain = (markup: string) =>
  markup
    .replace(/<\/(li|p|h3|tr)>/g, '\n')
    .replace(/<[^>]*>/g, '')
    .trim();
