import { mapValues } from 'es-toolkit';

/** Changes how services behave: slower, with errors, or with another response. */
export interface ServiceCondition {
  /** A part of the addresses that are affected. If missing, all are. */
  address?: string;
  /** The method of the requests that are affected, such as "DELETE". */
  method?: string;
  /** In milliseconds, before the response. */
  delay?: number;
  /**
   * The status or body that is sent instead of the response. A string is sent as an HTML page,
   * anything else as JSON.
   */
  status?: number;
  body?: unknown;
  /** The reason for refusing the whole request. Each service sends it in its own format. */
  refusal?: string;
  /** If true, the service handles the request, but its response is lost. */
  isDone?: boolean;
  /** If true, lists in the response contain a `null`, and empty lists become `null`. */
  hasNulls?: boolean;
  /** If true, everything that only the sandbox has is removed from responses. */
  withoutSandboxOnly?: boolean;
  /**
   * If true, responses have another format, as those of real services may: see `other-forms.ts`.
   */
  inOtherForms?: boolean;
  /** How many requests are affected. If missing, it applies until conditions are cleared. */
  times?: number;
  /** If true, the condition stays when others are cleared. */
  stays?: boolean;
}

/** Returns the changed data of a response. */
type Change = (answer: unknown) => unknown;

export class ServiceConditions {
  private all: ServiceCondition[] = [];
  private readonly alterations: [address: string, change: Change][] = [];

  /**
   * Changes all further responses from an address. For tests of data that the sandbox never sends.
   */
  alter(address: string, change: (answer: any) => unknown) {
    const changed: Change = (answer) => {
      change(answer);
      return answer;
    };
    this.alterations.push([address, changed]);
  }
  alterationsOf = (address: string): Change[] =>
    this.alterations.filter(([part]) => address.includes(part)).map(([, change]) => change);

  add(condition: ServiceCondition) {
    this.all.push({ ...condition });
  }

  clear() {
    this.all = this.all.filter(({ stays }) => stays);
  }

  /**
   * Returns the condition for a request. If several apply, the first one has priority. Conditions
   * that were used often enough are removed.
   */
  take(address: string, method: string): ServiceCondition {
    const met = this.all.filter(
      (one) => address.includes(one.address ?? '') && (one.method ?? method) === method,
    );
    for (const one of met) if (one.times !== undefined) one.times -= 1;
    this.all = this.all.filter((one) => one.times === undefined || one.times > 0);
    return {
      ...Object.assign({}, ...met.toReversed()),
      delay: Math.max(0, ...met.map(({ delay = 0 }) => delay)),
    };
  }
}

/**
 * Returns the response that replaces the service's own. `refuse` creates a refusal in the format of
 * that service.
 */
export function answerFromCondition(
  { status = 200, body, refusal }: ServiceCondition,
  refuse: (reason: string) => Response,
): Response | undefined {
  if (refusal !== undefined) return refuse(refusal);
  if (body === undefined)
    return status === 200 ? undefined : Response.json({ messages: [] }, { status });
  return typeof body === 'string'
    ? new Response(body, { status, headers: { 'content-type': 'text/html; charset=utf-8' } })
    : Response.json(body, { status });
}

/** Adds a `null` to each list of records, and replaces empty lists with `null`. */
export function withNulls(answer: any): unknown {
  if (Array.isArray(answer))
    return answer.some((one) => typeof one === 'object')
      ? answer.map(withNulls).toSpliced(1, 0, null)
      : answer;
  const member = (one: unknown) => (Array.isArray(one) && one.length === 0 ? null : withNulls(one));
  return typeof answer === 'object' && answer !== null ? mapValues(answer, member) : answer;
}
