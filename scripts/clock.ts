/** When all tests begin, whatever the day. Sample companies live by the clock: what holds on a Thursday has to hold on New Year’s Day. */
export const testStartTime = Date.parse('2026-12-24T12:00:00-05:00');

/**
 * Puts a clock ahead, by milliseconds, and the timeline with it, which the machine may have begun by another clock. Nothing outside belongs to it:
 * journeys hand it to their pages as it stands.
 */
export function setClockAhead(ahead: number): void {
  const Real = Date;
  const now = () => Real.now() + ahead;
  globalThis.Date = new Proxy(Real, {
    construct: (target, given, made) => Reflect.construct(target, given.length > 0 ? given : [now()], made),
    get: (target, name) => (name === 'now' ? now : Reflect.get(target, name)),
  });
  Object.defineProperty(performance, 'timeOrigin', { value: now() - performance.now(), configurable: true });
}
