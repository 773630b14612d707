import { expect, test } from 'vitest';
import { inject, provide, register, resetServices } from './injector';

class Clock {
  static readonly registeredName = 'Clock';
  ticks = 0;
}

test('class and name lead to one instance, until services are reset', () => {
  register(Clock);
  const clock = inject(Clock);
  clock.ticks = 3;
  expect(inject('Clock')).toBe(clock);
  resetServices();
  expect(inject<Clock>('Clock').ticks).toBe(0);
});

test('a provided value stands in for the service under both', () => {
  provide(Clock, { ticks: 9 });
  expect(inject('Clock')).toBe(inject(Clock));
  expect(inject(Clock).ticks).toBe(9);
});

test('unknown names and a second class under a taken name are refused by name', () => {
  register(Clock);
  class Other {
    static readonly registeredName = 'Clock';
    ticks = 0;
  }
  expect(() => register(Other)).toThrow(/Clock/);
  inject(Clock);
  expect(() => inject(Other)).toThrow(/Clock/);
  expect(() => inject('Calendar')).toThrow(/Calendar/);
});

test('a subclass without a name of its own is not its parent', () => {
  class Fast extends Clock {}
  expect(inject(Fast)).toBeInstanceOf(Fast);
  expect(inject(Fast)).not.toBe(inject(Clock));
});
