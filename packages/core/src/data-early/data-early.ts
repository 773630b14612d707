interface Early {
  answer: Promise<Response>;
  end: AbortController;
}

const answers = new Map<string, Early>();
const nameOf = (address: string, { method = 'GET' }: RequestInit) => `${method} ${address}`;

/**
 * Sends a request before the code that needs its response is loaded. That code then gets the
 * response from `fetchOrTakeEarly`.
 */
export function askEarly(address: string, init: RequestInit = {}): void {
  const end = new AbortController();
  const answer = fetch(address, { ...init, signal: end.signal });
  answer.catch(() => undefined);
  answers.set(nameOf(address, init), { answer, end });
}

/**
 * Cancels the early requests and forgets their responses. They were sent for another user or with
 * other settings.
 */
export function dropEarlyAnswers(): void {
  for (const { end } of answers.values()) end.abort();
  answers.clear();
}

/**
 * Works like `fetch`, but uses the response of `askEarly` if there is one. Each early response is
 * used only once. If the early request failed, a new one is sent. Aborting `init.signal` also
 * cancels the early request.
 */
export async function fetchOrTakeEarly(address: string, init: RequestInit): Promise<Response> {
  const name = nameOf(address, init);
  const early = answers.get(name);
  if (early) {
    answers.delete(name);
    const { signal } = init;
    signal?.addEventListener('abort', () => early.end.abort(signal.reason));
    const answer = await early.answer.catch(() => undefined);
    if (answer?.ok) return answer;
  }
  return fetch(address, init);
}
