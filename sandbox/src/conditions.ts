import { mapValues } from 'es-toolkit';

/** How a world's services behave besides what they do: slow, refusing, or answering with something else. */
export interface Condition {
  /** Part of the addresses that it is for; left out, all of them. */
  address?: string;
  /** Milliseconds before the answer. */
  delay?: number;
  /** What comes in place of the answer: a status, a body or both. A text is a page, anything else goes as JSON. */
  status?: number;
  body?: unknown;
  /** Why the whole request is refused. Each service says so in its own way. */
  refusal?: string;
  /** The service does its work all the same: only its answer is lost. */
  isDone?: boolean;
  /** A null stands among the rows of the answer, and in place of its empty lists. */
  hasNulls?: boolean;
  /** The service has nothing that is only ours: see `ours` of `area.ts`. */
  withoutOurs?: boolean;
  /** The service says the same in another form that real ones may have: see `other-forms.ts`. */
  inOtherForms?: boolean;
  /** How often it applies; left out, until conditions are cleared. */
  times?: number;
}

export class Conditions {
  private all: Condition[] = [];

  add(condition: Condition) {
    this.all.push({ ...condition });
  }

  clear() {
    this.all = [];
  }

  /** What holds for one request: of two that contradict each other, the first. Those that have been used up go. */
  take(address: string): Condition {
    const met = this.all.filter((one) => address.includes(one.address ?? ''));
    for (const one of met) if (one.times !== undefined) one.times -= 1;
    this.all = this.all.filter((one) => one.times === undefined || one.times > 0);
    return { ...Object.assign({}, ...met.toReversed()), delay: Math.max(0, ...met.map(({ delay = 0 }) => delay)) };
  }
}

/** In place of a service's own answer. `refuse` says no as that service does. */
export function answerInstead({ status = 200, body, refusal }: Condition, refuse: (reason: string) => Response): Response | undefined {
  if (refusal !== undefined) return refuse(refusal);
  if (body === undefined) return status === 200 ? undefined : Response.json({ messages: [] }, { status });
  return typeof body === 'string'
    ? new Response(body, { status, headers: { 'content-type': 'text/html; charset=utf-8' } })
    : Response.json(body, { status });
}

/** The same answer with a null in each list of records that it has, and where it has a list of nothing. */
export async function withNulls(answer: Response): Promise<Response> {
  if (!answer.headers.get('content-type')?.includes('json')) return answer;
  const holed = (value: any): unknown => {
    if (Array.isArray(value)) return value.some((one) => typeof one === 'object') ? value.map(holed).toSpliced(1, 0, null) : value;
    const member = (one: unknown) => (Array.isArray(one) && one.length === 0 ? null : holed(one));
    return typeof value === 'object' && value !== null ? mapValues(value, member) : value;
  };
  return Response.json(holed(await answer.json()), { status: answer.status });
}
