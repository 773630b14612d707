import { error } from '../errors/errors';
import { type Bus, bus } from '../events/events';
import { manualReset } from '../signals/signals';

export interface FrameBusOptions {
  /** Names the connection; both windows use the same. */
  key?: string;
  /** Address of the frame to open. Without it the bus connects to the parent window. */
  url?: string | null;
  /** Origins that the other window may have; "*" is any. */
  origins?: readonly string[];
}

export interface FrameBus extends Pick<Bus, 'on' | 'one' | 'stop' | 'resume'> {
  /** Settles as the listeners in the other window do. While that bus is stopped, `false` tells that the event is lost. */
  fire(event: string, ...args: any[]): Promise<unknown>;
  dispose(): void;
  readonly frame?: HTMLIFrameElement;
}

interface Envelope {
  message: string;
  args: unknown[];
}
type Reply = ['success', unknown] | ['failure', unknown];

/** How long an event may wait for a frame that does not load, or for listeners that do not answer. */
const PATIENCE = 30_000;

/**
 * A bus between two windows: a page and a hidden frame that it opens, or a framed page and its parent. What one fires, the
 * listeners of the other hear. The windows meet once, when the framed side sends a port; who is on the other end is decided
 * there, by what the browser says about the window and not by anything that a message claims.
 */
export function frameBus({ key = '', url = null, origins = [location.origin] }: FrameBusOptions = {}): FrameBus {
  const { fire: hear, ...local } = bus();
  const connectText = `connect:${key}`;
  const connected = manualReset();
  const ended = new AbortController();
  const waiting = new Set<() => void>();
  let connection: MessagePort | undefined;

  function connect(port: MessagePort) {
    connection?.close();
    connection = port;
    port.onmessage = ({ data, ports: [reply] }: MessageEvent<Envelope>) => {
      if (reply) answer(reply, () => hear(data.message, ...data.args));
    };
    connected.set();
  }

  function openFrame(src: string) {
    const opened = Object.assign(document.createElement('iframe'), { hidden: true, src });
    const meet = ({ source, origin, data, ports: [port] }: MessageEvent) => {
      const isAccepted = source === opened.contentWindow && (origins.includes('*') || origins.includes(origin));
      if (isAccepted && data === connectText && port) connect(port);
    };
    window.addEventListener('message', meet, { signal: ended.signal });
    document.body.append(opened);
    return opened;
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
      replies.onmessage = ({ data: [word, value] }: MessageEvent<Reply>) => (word === 'success' ? resolve(value) : reject(revived(value)));
      const send = () => {
        // What its caller has given up must not happen later.
        if (waiting.has(giveUp)) connection?.postMessage({ message: event, args } satisfies Envelope, [reply, ...portsAmong(args)]);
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

/** Which accepted origin to address. A wrong guess does no harm: the browser delivers to that origin only. */
function likelyParent(origins: readonly string[]) {
  if (origins.includes('*')) return '*';
  const parent = location.ancestorOrigins?.[0] ?? (document.referrer && new URL(document.referrer).origin);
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

/** Ports can't be copied, so they move to the other window. */
const portsAmong = (args: unknown[]) => args.filter((arg) => arg instanceof MessagePort);

/** An error as a record with all its data or, where that can't travel, with what it says. */
function portable(failure: unknown) {
  if (!(failure instanceof Error)) return copied(failure, String(failure));
  const { name, message, stack, severity } = failure as Error & { severity?: string };
  return copied({ ...failure, name, message, stack }, { name, message, stack, severity });
}

/** Not everything that listeners give can travel to another window, such as functions and page elements. */
function copied(value: unknown, otherwise: unknown) {
  try {
    return structuredClone(value);
  } catch {
    return otherwise;
  }
}

const revived = (failure: any) => (typeof failure?.message === 'string' ? error(failure.message, failure) : failure);
