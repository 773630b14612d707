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
  private readonly alterations: { address: string; change: Change }[] = [];

  /**
   * Changes all further responses from an address. For tests of data that the sandbox never sends.
   */
  alter(address: string, change: (answer: any) => unknown) {
    const changeAndReturn: Change = (answer) => {
      change(answer);
      return answer;
    };
    this.alterations.push({ address, change: changeAndReturn });
  }
  alterationsOf(url: string): Change[] {
    const matching = this.alterations.filter(({ address }) => url.includes(address));
    return matching.map(({ change }) => change);
  }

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
    const matching = this.all.filter(
      (one) => address.includes(one.address ?? '') && (one.method ?? method) === method,
    );
    for (const one of matching) if (one.times !== undefined) one.times -= 1;
    this.all = this.all.filter(({ times }) => times === undefined || times > 0);
    // The first one is assigned last, so that its values replace those of the others.
    const combined: ServiceCondition = Object.assign({}, ...matching.toReversed());
    const delays = matching.map(({ delay = 0 }) => delay);
    return { ...combined, delay: Math.max(0, ...delays) };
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
  if (body === undefined && status === 200) return undefined;
  if (body === undefined) return Response.json({ messages: [] }, { status });
  return typeof body === 'string'
    ? new Response(body, { status, headers: { 'content-type': 'text/html; charset=utf-8' } })
    : Response.json(body, { status });
}

/** Adds a `null` to each list of records, and replaces empty lists with `null`. */
export function withNulls(answer: any): unknown {
  if (Array.isArray(answer)) {
    const hasRecords = answer.some((one) => typeof one === 'object');
    return hasRecords ? answer.map(withNulls).toSpliced(1, 0, null) : answer;
  }
  if (typeof answer !== 'object' || answer === null) return answer;
  return mapValues(answer, (member: unknown) => {
    const isEmptyList = Array.isArray(member) && member.length === 0;
    return isEmptyList ? null : withNulls(member);
  });
}
