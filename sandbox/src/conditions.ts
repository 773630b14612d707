import { mapValues } from 'es-toolkit';

/** How a world's services behave besides what they do: slow, refusing, or answering with something else. */
export interface ServiceCondition {
  /** Part of the addresses that it is for; left out, all of them. */
  address?: string;
  /** Of the requests that it is for, such as "DELETE". */
  method?: string;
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
  withoutSandboxOnly?: boolean;
  /** The service says the same in another form that real ones may have: see `other-forms.ts`. */
  inOtherForms?: boolean;
  /** How often it applies; left out, until conditions are cleared. */
  times?: number;
  /** It holds also after the others have been cleared. */
  stays?: boolean;
}

/** Gives an answer's data as they are to be. */
type Change = (answer: unknown) => unknown;

export class ServiceConditions {
  private all: ServiceCondition[] = [];
  private readonly alterations: [address: string, change: Change][] = [];

  /** For tests of what the sample services never say: changes their answers from now on. */
  alter(address: string, change: (answer: any) => unknown) {
    const changed: Change = (answer) => {
      change(answer);
      return answer;
    };
    this.alterations.push([address, changed]);
  }
  alterationsOf = (address: string): Change[] => this.alterations.filter(([part]) => address.includes(part)).map(([, change]) => change);

  add(condition: ServiceCondition) {
    this.all.push({ ...condition });
  }

  clear() {
    this.all = this.all.filter(({ stays }) => stays);
  }

  /** What holds for one request: of two that contradict each other, the first. Those that have been used up go. */
  take(address: string, method: string): ServiceCondition {
    const met = this.all.filter((one) => address.includes(one.address ?? '') && (one.method ?? method) === method);
    for (const one of met) if (one.times !== undefined) one.times -= 1;
    this.all = this.all.filter((one) => one.times === undefined || one.times > 0);
    return { ...Object.assign({}, ...met.toReversed()), delay: Math.max(0, ...met.map(({ delay = 0 }) => delay)) };
  }
}

/** In place of a service's own answer. `refuse` says no as that service does. */
export function answerFromCondition(
  { status = 200, body, refusal }: ServiceCondition,
  refuse: (reason: string) => Response,
): Response | undefined {
  if (refusal !== undefined) return refuse(refusal);
  if (body === undefined) return status === 200 ? undefined : Response.json({ messages: [] }, { status });
  return typeof body === 'string'
    ? new Response(body, { status, headers: { 'content-type': 'text/html; charset=utf-8' } })
    : Response.json(body, { status });
}

/** The same answer with a null in each list of records that it has, and where it has a list of nothing. */
export function withNulls(answer: any): unknown {
  if (Array.isArray(answer)) return answer.some((one) => typeof one === 'object') ? answer.map(withNulls).toSpliced(1, 0, null) : answer;
  const member = (one: unknown) => (Array.isArray(one) && one.length === 0 ? null : withNulls(one));
  return typeof answer === 'object' && answer !== null ? mapValues(answer, member) : answer;
}
