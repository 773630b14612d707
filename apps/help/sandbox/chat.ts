/*
 * Plays both sides of a support chat: an assistant and an agent who answer with prepared texts. A
 * conversation starts with a greeting, and each later message, event or file is put under an id
 * from the request path, recorded, and then possibly answered, at once or after a delay. Clients
 * fetch the activities with a separate request. Before a handler runs, withConversation settles
 * who may use the conversation, and withNewActivity adds the check for repeats. Conversations and
 * the count of agent requests are shared within a world.
 */
import {
  area,
  forAnybody,
  forUser,
  refuse,
  type SandboxPublicRequest,
} from '@vandrel/sandbox/area';
import { fileAnswer } from '@vandrel/sandbox/file-answer';
import { refuseInfectedFile } from '@vandrel/sandbox/uploads';
import type { World } from '@vandrel/sandbox/world';
import {
  type Activities,
  type Activity,
  type BegunConversation,
  type ChatMetadata,
  type ChatSettingsReply,
  largestChatFileMb,
  type SentActivity,
  type Suggestion,
} from '../src/records/chat';
import { answerTo, asksForAgent, fill, texts } from './answers';
import { idleMinutes, KeptConversation, type NewActivity } from './conversation';
import { ArticleLibrary } from './library';

const agent = 'Ines';
/**
 * How long an answer takes, in milliseconds: by the assistant, by an agent, and until an agent is
 * free.
 */
const delays = { assistant: 900, agent: 1500, queue: 4000 } as const;

/**
 * The counter sits beside the map, so requests for an agent alternate across all conversations of
 * a world, not within each one.
 */
class Conversations {
  readonly all = new Map<string, KeptConversation>();
  /** Every second request for an agent finds nobody free, so that this case can be tried. */
  private timesAsked = 0;
  /**
   * Asking changes the answer: the first call gives true, the second false, the third true. Call
   * it once per request for an agent, and not merely to look.
   */
  isAgentFree(): boolean {
    this.timesAsked += 1;
    return this.timesAsked % 2 === 1;
  }
}
const conversationsOf = (world: World) => world.sharedBook('chat', () => new Conversations());

/**
 * The result is unknown because handlers return either plain data or a finished Response.
 */
type ConversationHandler = (asked: SandboxPublicRequest, conversation: KeptConversation) => unknown;
/**
 * Finds the conversation of a request. Users can't open the conversations of others, and a
 * visitor's conversation is no longer found after they sign in.
 */
const withConversation = (handle: ConversationHandler) =>
  forAnybody((asked) => {
    const { world, user, parameters } = asked;
    const conversation = conversationsOf(world).all.get(parameters['conversationId'] ?? '');
    // The session has expired, but the conversation continues after the next sign-in.
    if (conversation?.owner && !user) return refuse(401);
    // For a visitor, both the owner and the guid are undefined, so this one comparison serves
    // visitors and users. Someone else's conversation gives the same 404 as an id that doesn't
    // exist.
    return conversation && conversation.owner === user?.guid
      ? handle(asked, conversation)
      : refuse(404);
  });
/**
 * Handles a new activity. If it was already received under this id, the answer is the same as
 * before.
 */
const withNewActivity = (
  handle: (asked: SandboxPublicRequest, conversation: KeptConversation, id: string) => unknown,
) =>
  withConversation((asked, conversation) => {
    const id = asked.parameters['id']!;
    // The lookup comes before the test for a finished conversation. A repeated EndConversation
    // thus still gets its first answer, while a new activity gets 410.
    const known = conversation.find(id);
    if (known) return known;
    return conversation.isOver ? refuse(410) : handle(asked, conversation, id);
  });

/**
 * Naming no company is allowed. Only undefined counts as that; any other value has to match one of
 * the asker's companies.
 */
const isTheirs = ({ companies }: SandboxPublicRequest, caid: string | undefined) =>
  caid === undefined || companies.some((company) => company.caid === caid);

function begin(asked: SandboxPublicRequest): BegunConversation {
  const { world, user, language } = asked;
  const metadata: ChatMetadata = asked.body || {};
  // Comes before the company check, so a visitor who names a company is asked to sign in (401)
  // instead of being turned away (403).
  if (metadata.clientAccountId && !user) return refuse(401);
  // The firm's staff can't use the assistant.
  if (user?.kind === 'staff' || !isTheirs(asked, metadata.clientAccountId)) return refuse(403);
  const conversation = new KeptConversation(world, user?.guid, metadata);
  // Stored before the id is returned, because every later request finds the conversation through
  // this map.
  conversationsOf(world).all.set(conversation.id, conversation);
  const text = user ? fill(texts.hello[language], [user.firstName]) : texts.helloVisitor[language];
  conversation.answer([{ type: 'message', from: 'assistant', text }]);
  return { conversationId: conversation.id };
}

function take(asked: SandboxPublicRequest, conversation: KeptConversation, id: string): Activity {
  const { type, text, eventName, clientAccountId } = asked.body as SentActivity;
  // A message needs text beyond spaces; any other type needs an event name.
  if (type === 'message' ? !text?.trim() : !eventName) return refuse(400);
  if (!isTheirs(asked, clientAccountId)) return refuse(403);
  // Recorded only after the checks, so a refused activity can be sent again under its id. It also
  // has to precede the answers, which refer to it.
  const activity = conversation.receive(id, { type, text, eventName });
  // Event names are tested before the type, so a message that carries one of these three is
  // treated as the event. Other events are recorded without an answer.
  if (eventName === 'EndConversation') conversation.end();
  else if (eventName === 'DisconnectAgent') leaveAgent(asked, conversation, activity);
  else if (eventName === 'ConnectAgent') getAgent(asked, conversation, activity);
  else if (type === 'message')
    answer(asked, conversation, activity, clientAccountId ?? conversation.metadata.clientAccountId);
  return activity;
}

function answer(
  asked: SandboxPublicRequest,
  conversation: KeptConversation,
  activity: Activity,
  caid: string | undefined,
): void {
  // Present because take calls this only for messages, whose text it has checked.
  const text = activity.text!;
  // Tested first, so someone already talking to an agent who asks for one again just gets the
  // agent's usual note.
  if (conversation.isWithAgent) {
    // A text of exactly 60 characters is quoted whole; one of 75 is cut to its first 60 plus an
    // ellipsis.
    const quote = text.length > 60 ? `${text.slice(0, 60)}…` : text;
    conversation.answer([say('agent', fill(texts.agentNoted[asked.language], [quote]))], {
      to: activity,
      delay: delays.agent,
    });
  } else if (asksForAgent(text)) getAgent(asked, conversation, activity);
  // While the user waits for an agent, the assistant doesn't answer.
  else if (!conversation.hasAgent) {
    // Stays undefined when neither the message nor the conversation names a company.
    const company = asked.companies.find((one) => one.caid === caid);
    const found = answerTo(text, asked, conversation.metadata.userType, company);
    conversation.answer([{ type: 'message', from: 'assistant', ...found }], {
      to: activity,
      delay: delays.assistant,
    });
  }
}

const say = (from: 'assistant' | 'agent', text: string): NewActivity => ({
  type: 'message',
  from,
  text,
});
const status = (Status: 'queued' | 'connected' | 'unavailable' | 'disconnected'): NewActivity => ({
  type: 'event',
  from: 'assistant',
  eventName: 'LiveAgentStatus',
  value: { Status },
});

function getAgent(
  { world, language }: SandboxPublicRequest,
  conversation: KeptConversation,
  activity: Activity,
): void {
  // Also true during the wait, so asking again neither queues twice nor uses up a turn of
  // isAgentFree.
  if (conversation.hasAgent) return;
  if (!conversationsOf(world).isAgentFree()) {
    conversation.answer([status('unavailable'), say('assistant', texts.nobodyFree[language])], {
      to: activity,
    });
    return;
  }
  conversation.answer([status('queued'), say('assistant', texts.queued[language])], {
    to: activity,
  });
  const takesOver: NewActivity = {
    type: 'event',
    from: 'agent',
    eventName: 'LiveAgentAlias',
    value: { Alias: agent },
  };
  // The queue notice above goes out without a delay and this group follows after 4000 ms: first
  // the agent's name, then the connection, then the greeting.
  conversation.answer(
    [takesOver, status('connected'), say('agent', fill(texts.agentHello[language], [agent]))],
    { to: activity, delay: delays.queue },
  );
}

function leaveAgent(
  { language }: SandboxPublicRequest,
  conversation: KeptConversation,
  activity: Activity,
): void {
  if (!conversation.hasAgent) return;
  // Has to come before the farewell. Otherwise an agent who is still due from the queue, or an
  // answer still planned, could turn up after the user has left.
  conversation.dropPlannedAnswers();
  conversation.answer([status('disconnected'), say('assistant', texts.agentGone[language])], {
    to: activity,
  });
}

async function takeFile(
  { request, language }: SandboxPublicRequest,
  conversation: KeptConversation,
  id: string,
): Promise<Activity> {
  const form = await request.formData();
  const file = form.get('file');
  // A missing field gives null and a plain text field gives a string, so both end here.
  if (!(file instanceof File)) return refuse(400);
  // The limit is in units of 1,048,576 bytes, and a file of exactly that limit is still accepted.
  if (file.size > largestChatFileMb * 2 ** 20) return refuse(413);
  refuseInfectedFile(file);
  // Stored under the activity's id, which also ends the address below, so that fileOf can find it.
  // The checks above run first and keep refused files out of the map.
  conversation.files.set(id, file);
  // Encoding keeps the id within one path segment: a/b becomes a%2Fb.
  const contentUrl = `/chat-rem/files/${encodeURIComponent(id)}`;
  const activity = conversation.receive(id, {
    type: 'message',
    attachments: [{ name: file.name, contentUrl }],
  });
  // This one word picks the sender, the text and the delay (1500 or 900 ms). Unlike a message, a
  // file sent while waiting for an agent is confirmed by the assistant.
  const from = conversation.isWithAgent ? 'agent' : 'assistant';
  const confirmation = from === 'agent' ? texts.agentFile : texts.fileTaken;
  conversation.answer([say(from, fill(confirmation[language], [file.name]))], {
    to: activity,
    delay: delays[from],
  });
  return activity;
}

/**
 * Looks only in the files of the conversation that withConversation found, so the request must
 * carry a conversationId as well as the file's id.
 */
async function fileOf(
  { parameters }: SandboxPublicRequest,
  { files }: KeptConversation,
): Promise<Response> {
  const file = files.get(parameters['id']!) ?? refuse(404);
  const contents = new Uint8Array(await file.arrayBuffer());
  return fileAnswer(contents, 'application/octet-stream', 'attachment', file.name);
}

/**
 * The token route hands this out and the suggestions route compares against it, so both have to
 * build it here. A guid of abc gives token-abc.
 */
const tokenOf = ({ guid }: { guid: string }) => `token-${guid}`;

export const chat = area('chat', {
  // The format of these routes is made up for the sandbox.
  sandboxOnly: ['conversations', 'activities', 'suggestions'],
  routes: {
    'GET /chat-rem/api/Settings': forAnybody(
      (): ChatSettingsReply => ({
        consumerName: 'PORTAL',
        autosuggestTimeout: '300',
        autosuggestEndpoint: '/chat-rem/suggestions',
        idleTimeout: `${idleMinutes}`,
      }),
    ),
    'GET /chat-rem/suggestions': forUser((asked): Suggestion[] => {
      const { searchInput = '', maxResults = '5' } = asked.parameters;
      // Being signed in is not enough: the header must also hold the token of that same user.
      if (asked.request.headers.get('authorization') !== `Bearer ${tokenOf(asked.user)}`)
        return refuse(401);
      const found = new ArticleLibrary(asked).search(searchInput);
      return found.slice(0, Number(maxResults)).map(({ title }) => ({ term: title }));
    }),
    /** Returns a token for developers whose chat runs without an identity provider. */
    'GET /landing_remote/v1/quon/external/mock/oauth/token': forUser(({ user }) => ({
      tokens: { signed_jwt: tokenOf(user), expires_in: 900 },
    })),

    'POST /chat-rem/conversations': forAnybody(begin),
    'GET /chat-rem/conversations/:conversationId/activities': withConversation(
      ({ parameters }, conversation): Activities => {
        // Parameters arrive as text, hence the conversion. Without one, the count starts at 0.
        const activities = conversation.activitiesAfter(Number(parameters['after'] ?? 0));
        return { activities, isOver: conversation.isOver };
      },
    ),
    'PUT /chat-rem/conversations/:conversationId/activities/:id': withNewActivity(take),
    'PUT /chat-rem/conversations/:conversationId/files/:id': withNewActivity(takeFile),
    'GET /chat-rem/files/:id': withConversation(fileOf),
  },
});
