/** How a world's services behave besides what they do: slow, failing once, or answering with a status. */
export interface Condition {
  /** Part of the addresses that it is for; left out, all of them. */
  address?: string;
  /** Milliseconds before the answer. */
  delay?: number;
  /** Answered in place of the service. */
  status?: number;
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

  /** The conditions of one request; those that have been used up go. */
  take(address: string): { delay: number; status?: number } {
    const met = this.all.filter((one) => address.includes(one.address ?? ''));
    for (const one of met) if (one.times !== undefined) one.times -= 1;
    this.all = this.all.filter((one) => one.times === undefined || one.times > 0);
    return { delay: Math.max(0, ...met.map((one) => one.delay ?? 0)), status: met.find((one) => one.status)?.status };
  }
}
