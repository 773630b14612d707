interface Early {
  answer: Promise<Response>;
  end: AbortController;
}

const answers = new Map<string, Early>();
const nameOf = (address: string, { method = 'GET' }: RequestInit) => `${method} ${address}`;

/** Asks a service before the code has come that needs its answer, and that will ask by `fetchOrTake`. */
export function askEarly(address: string, init: RequestInit = {}): void {
  const end = new AbortController();
  const answer = fetch(address, { ...init, signal: end.signal });
  answer.catch(() => undefined);
  answers.set(nameOf(address, init), { answer, end });
}

/** They were meant for somebody else. */
export function dropEarlyAnswers(): void {
  for (const { end } of answers.values()) end.abort();
  answers.clear();
}

/**
 * `fetch`, except for what has been asked already: that answer is taken, once. Had it failed, the service is asked as if it had
 * never been. The signal counts for both.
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
