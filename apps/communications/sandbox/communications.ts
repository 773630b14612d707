import {
  area,
  forUser,
  refuse,
  type SandboxRequest,
  type SandboxUserRequest,
} from '@vandrel/sandbox/area';
import { type AnswerReshaper, reshapeEnvelope } from '@vandrel/sandbox/other-forms';
import { isPlainObject } from 'es-toolkit';
import type { CommunicationType } from '../src/records';
import { attachment } from './attachments';
import { CommunicationBook, type InboxMode, type KeptCommunication } from './book';

export { assignedTodos } from './assigned-todos';

declare module '@vandrel/sandbox/world' {
  interface Books {
    communications: CommunicationBook;
  }
}

const modeOf = ({ parameters: { mode } }: SandboxUserRequest): InboxMode =>
  mode === 'PERSONAL' ? 'PERSONAL' : 'ADMIN';
/**
 * Reads the types from the address, either as one parameter with commas or as repeated parameters.
 */
const typesOf = ({ request }: SandboxUserRequest) =>
  new URL(request.url).searchParams
    .getAll('commTypes')
    .flatMap((types) => types.split(',').filter(Boolean)) as CommunicationType[];

function search(asked: SandboxRequest<'communications'>) {
  const { book, user, parameters, language } = asked;
  const types = typesOf(asked);
  const found = book
    .communicationsOf(user, modeOf(asked))
    .filter(({ commType }) => types.length === 0 || types.includes(commType));
  if (found.length === 0) return undefined;
  const withRecipient = parameters['withUserData'] !== 'false';
  const offset = Number(parameters['offset'] ?? 0);
  const limit = Number(parameters['limit'] ?? found.length);
  const page = found.slice(offset, offset + limit);
  return {
    communications: page.map((one) => book.toDto(one, { language, withRecipient })),
    recipient: withRecipient ? book.recipientRecordOf(book.recipientIdOf(user)) : null,
    meta: { contentItemCount: found.length },
  };
}

const interactions = ['readDate', 'doneDate', 'dismissed', 'archived'] as const;
type Interaction = (typeof interactions)[number];
/** Returns the interaction that a JSON Patch with a single operation sets. */
function interactionIn(document: any): Interaction | undefined {
  const { op, path, value } = document?.[0] ?? {};
  if (op !== 'replace' || !value) return undefined;
  return interactions.find((one) => path === `/interactionState/${one}`);
}
function recordInteraction(
  { interactionState: state }: KeptCommunication,
  interaction: Exclude<Interaction, 'doneDate'>,
  now: Date,
) {
  if (interaction === 'readDate') state.readDate ??= now.toISOString();
  else state[interaction] = true;
}

const isNews = ({ interactionState: { readDate, dismissed, doneDate } }: KeptCommunication) =>
  !readDate && !dismissed && !doneDate;

/**
 * Sometimes puts the total of a list into the envelope of the response, instead of beside the rows.
 */
const countedBeside: AnswerReshaper = (answer, address) => {
  const { meta, ...content } = isPlainObject(answer) ? answer : {};
  return meta ? { content, metadata: meta } : reshapeEnvelope(answer, address);
};

export const communications = area('communications', {
  companyOf: ({ parameters }) => parameters['caid'] ?? parameters['recipientCaid'],
  canAsk: ({ caids }, { caid }) => caids.includes(caid),
  reshapeAnswer: countedBeside,
  sometimesMissing: ['description', 'previewText', 'recipient', 'completedBy', 'attachments'],
  book: (company, world) => new CommunicationBook(company, world),
  routes: {
    'GET /inappcommunication-rem/user/communications/unread-status': (asked) => {
      const news = asked.book.communicationsOf(asked.user, modeOf(asked)).filter(isNews);
      return {
        hasUnreadNotifications: news.some(({ commType }) => commType !== 'MESSAGE'),
        hasUnreadMessages: news.some(({ commType }) => commType === 'MESSAGE'),
      };
    },
    'GET /inappcommunication-rem/user/communications/search': search,
    'GET /inappcommunication-rem/user/communications/:commId': ({
      book,
      user,
      parameters,
      language,
    }) => {
      const found = book.find(parameters['commId']);
      if (!found || found.interactionState.archived) return refuse(404);
      const userId = book.recipientIdOf(user);
      const isTheirs = found.recipientId === userId || found.assignedBy === user.guid;
      if (!isTheirs) return refuse(404);
      return {
        communication: book.toDto(found, { language }),
        recipient: book.recipientRecordOf(userId),
      };
    },
    'GET /inappcommunication-rem/user/communications/:commId/attachments/:file': attachment,
    'PATCH /inappcommunication-rem/user/communications/commId/:commId': forUser(
      ({ world, user, companies, parameters, body }) => {
        const interaction = interactionIn(body) ?? refuse(400);
        const books = companies.map((company) => world.book('communications', company));
        const book = books.find(
          (one) => one.find(parameters['commId'])?.recipientId === one.recipientIdOf(user),
        );
        const found = book?.find(parameters['commId']);
        if (!book || !found) return refuse(404);
        if (interaction !== 'doneDate') return recordInteraction(found, interaction, world.now());
        if (found.commType !== 'TODO') return refuse(400);
        return book.isDone(found) ? refuse(409) : book.complete(found, user);
      },
    ),
    'PATCH /inappcommunication-rem/user/communications': (asked) => {
      const { world, user, book, body, parameters } = asked;
      const interaction = interactionIn(body);
      const types = typesOf(asked);
      const visibleBefore = new Date(parameters['priorToVisibleDate'] ?? '');
      // To-dos can't be marked as done all at once.
      if (
        !interaction ||
        interaction === 'doneDate' ||
        types.length === 0 ||
        Number.isNaN(visibleBefore.getTime())
      )
        return refuse(400);
      const isMeant = ({ commType, commContent, interactionState }: KeptCommunication) =>
        types.includes(commType) &&
        commContent.firstVisibleDate < visibleBefore.toISOString() &&
        !interactionState[interaction];
      const changed = book.communicationsOf(user, modeOf(asked)).filter(isMeant);
      for (const one of changed) recordInteraction(one, interaction, world.now());
      if (changed.length === 0) return undefined;
      const { language } = asked;
      return {
        communications: changed.map((one) => book.toDto(one, { language, withRecipient: false })),
      };
    },
  },
  applications: [
    {
      id: 'InAppCommNotificationsAdmApp',
      name: 'Notifications',
      es: 'Notificaciones',
      launchType: 'COMPONENT',
      modes: ['admin'],
      isHidden: true,
      for: ['admin', 'supervisor', 'bookkeeper'],
    },
    {
      id: 'InAppCommNotificationsApp',
      name: 'Notifications',
      es: 'Notificaciones',
      launchType: 'COMPONENT',
      modes: ['employee'],
      isHidden: true,
      for: ['employee', 'admin', 'supervisor', 'bookkeeper'],
    },
    {
      id: 'InAppCommMessagesAdmApp',
      name: 'Messages',
      es: 'Mensajes',
      launchType: 'COMPONENT',
      modes: ['admin'],
      isHidden: true,
      for: ['admin', 'supervisor', 'bookkeeper'],
    },
    {
      // Advisors have no notifications page that links to the messages, so this application is in
      // their menu.
      id: 'InAppCommMessagesAppAdv',
      name: 'Messages',
      es: 'Mensajes',
      launchType: 'COMPONENT',
      modes: ['admin'],
      icon: 'messages',
      for: ['advisor'],
    },
    {
      id: 'InAppCommMessagesApp',
      name: 'Messages',
      es: 'Mensajes',
      launchType: 'COMPONENT',
      modes: ['employee'],
      isHidden: true,
      for: ['employee', 'admin', 'supervisor', 'bookkeeper'],
    },
  ],
});
