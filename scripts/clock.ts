/**
 * The time at which all tests begin, so that they don't depend on the current day. The sandbox's
 * companies change with the date.
 */
export const testStartTime = Date.parse('2026-12-24T12:00:00-05:00');

/**
 * Sets the clock forward by a number of milliseconds. `performance.timeOrigin` is changed as well,
 * because the machine may have started it with another clock. The function must not use anything
 * from outside, because journeys run its source text in their pages.
 */
export function setClockAhead(ahead: number): void {
  const RealDate = Date;
  const now = () => RealDate.now() + ahead;
  globalThis.Date = new Proxy(RealDate, {
    construct(target, args, newTarget) {
      const argsWithTime = args.length > 0 ? args : [now()];
      return Reflect.construct(target, argsWithTime, newTarget);
    },
    get: (target, name) => (name === 'now' ? now : Reflect.get(target, name)),
  });
  Object.defineProperty(performance, 'timeOrigin', {
    value: now() - performance.now(),
    configurable: true,
  });
}
