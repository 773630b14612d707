import { error } from '../errors/errors';
import { type Bus, bus } from '../events/events';
import { manualReset } from '../signals/signals';

export interface FrameBusOptions {
  /** The name of the connection. Both windows must use the same name. */
  key?: string;
  /** The URL of the frame to open. Without it, the bus connects to the parent window. */
  url?: string | null;
  /** The allowed origins of the other window. "*" allows any origin. */
  origins?: readonly string[];
}

export interface FrameBus extends Pick<Bus, 'on' | 'one' | 'stop' | 'resume'> {
  /**
   * Calls the listeners in the other window, and resolves or rejects as they do. Resolves with
   * `false` if the other bus is stopped: the event is lost.
   */
  fire(event: string, ...args: any[]): Promise<unknown>;
  dispose(): void;
  readonly frame?: HTMLIFrameElement;
}

interface Envelope {
  message: string;
  args: unknown[];
}
type Reply = ['success', unknown] | ['failure', unknown];

/**
 * How long an event waits for a frame that doesn't load or for listeners that don't respond, in
 * milliseconds.
 */
const PATIENCE = 30_000;

/**
 * Creates an event bus between two windows: a page and a hidden frame that it opens, or a framed
 * page and its parent. Listeners in one window get the events of the other. The framed page sends a
 * port to connect. The other window is checked only then, by what the browser reports about it,
 * never by the contents of a message.
 */
export function frameBus({
  key = '',
  url = null,
  origins = [location.origin],
}: FrameBusOptions = {}): FrameBus {
  const { fire: callListeners, ...local } = bus();
  const connectText = `connect:${key}`;
  const connected = manualReset();
  const ended = new AbortController();
  const waiting = new Set<() => void>();
  let connection: MessagePort | undefined;

  function connect(port: MessagePort) {
    connection?.close();
    connection = port;
    port.onmessage = ({ data, ports: [reply] }: MessageEvent<Envelope>) => {
      if (reply) answer(reply, () => callListeners(data.message, ...data.args));
    };
    connected.set();
  }

  function openFrame(src: string) {
    const iframe = Object.assign(document.createElement('iframe'), { hidden: true, src });
    const meet = ({ source, origin, data, ports: [port] }: MessageEvent) => {
      const isAccepted =
        source === iframe.contentWindow && (origins.includes('*') || origins.includes(origin));
      if (isAccepted && data === connectText && port) connect(port);
    };
    window.addEventListener('message', meet, { signal: ended.signal });
    document.body.append(iframe);
    return iframe;
  }

  function callParent() {
    const { port1, port2 } = new MessageChannel();
    connect(port1);
    const targetOrigin = likelyParent(origins);
    if (targetOrigin) window.parent.postMessage(connectText, { targetOrigin, transfer: [port2] });
  }

  async function fire(event: string, ...args: unknown[]) {
    const { port1: replies, port2: reply } = new MessageChannel();
    let giveUp = () => {};
    const outcome = new Promise((resolve, reject) => {
      giveUp = () => reject(error(`The other window has not answered "${event}".`));
      replies.onmessage = ({ data: [word, value] }: MessageEvent<Reply>) =>
        word === 'success' ? resolve(value) : reject(revived(value));
      const send = () => {
        // Doesn't send an event that has already timed out for its caller.
        if (waiting.has(giveUp))
          connection?.postMessage({ message: event, args } satisfies Envelope, [
            reply,
            ...portsAmong(args),
          ]);
      };
      connected.ready().then(send).catch(reject);
    });
    waiting.add(giveUp);
    const timer = setTimeout(giveUp, ended.signal.aborted ? 0 : PATIENCE);
    try {
      return await outcome;
    } finally {
      clearTimeout(timer);
      waiting.delete(giveUp);
      replies.close();
    }
  }

  const frame = url ? openFrame(url) : undefined;
  if (!frame) callParent();

  return {
    ...local,
    fire,
    frame,
    dispose() {
      ended.abort();
      connection?.close();
      frame?.remove();
      for (const giveUp of waiting) giveUp();
    },
  };
}

/**
 * Returns the allowed origin that the parent most likely has. A wrong guess is safe, because the
 * browser delivers the message only to that origin.
 */
function likelyParent(origins: readonly string[]) {
  if (origins.includes('*')) return '*';
  const parent =
    location.ancestorOrigins?.[0] ?? (document.referrer && new URL(document.referrer).origin);
  return origins.find((origin) => origin === parent) ?? origins[0];
}

async function answer(reply: MessagePort, work: () => unknown) {
  const send = (...message: Reply) => reply.postMessage(message);
  try {
    send('success', copied(await work(), undefined));
  } catch (failure) {
    send('failure', portable(failure));
  }
}

/**
 * Returns the ports among the arguments. Ports can't be copied, so they must be transferred to the
 * other window.
 */
const portsAmong = (args: unknown[]) => args.filter((arg) => arg instanceof MessagePort);

/**
 * Returns an error as a plain object with all its data. If the data can't be copied, it contains
 * only the error's standard fields.
 */
function portable(failure: unknown) {
  if (!(failure instanceof Error)) return copied(failure, String(failure));
  const { name, message, stack, severity } = failure as Error & { severity?: string };
  return copied({ ...failure, name, message, stack }, { name, message, stack, severity });
}

/**
 * Returns a copy that can be sent to another window, or `otherwise` if the value can't be copied,
 * such as a function or a page element.
 */
function copied(value: unknown, otherwise: unknown) {
  try {
    return structuredClone(value);
  } catch {
    return otherwise;
  }
}

const revived = (failure: any) =>
  typeof failure?.message === 'string' ? error(failure.message, failure) : failure;
