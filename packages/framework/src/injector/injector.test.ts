import { expect, test } from 'vitest';
import { inject, provide, register, resetServices } from './injector';

class Clock {
  static readonly registeredName = 'Clock';
  ticks = 0;
}

test('A service’s class and name give the same instance until services are reset', () => {
  register(Clock);
  const clock = inject(Clock);
  clock.ticks = 3;
  expect(inject('Clock')).toBe(clock);
  resetServices();
  expect(inject<Clock>('Clock').ticks).toBe(0);
});

test('A provided value replaces the service for both its class and its name', () => {
  provide(Clock, { ticks: 9 });
  expect(inject('Clock')).toBe(inject(Clock));
  expect(inject(Clock).ticks).toBe(9);
});

test('Throws for an unknown service name, and for a second class with the same name', () => {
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

test('A subclass without its own name is a separate service', () => {
  class Fast extends Clock {}
  expect(inject(Fast)).toBeInstanceOf(Fast);
  expect(inject(Fast)).not.toBe(inject(Clock));
});
