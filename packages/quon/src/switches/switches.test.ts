/*
 * Checks which configured values switch a feature on: `true` and the exact string 'true' do, while
 * other casing, a missing switch or a missing configuration don't.
 */
import { expect, test, vi } from 'vitest';
import { FeatureSwitchService } from './switches';

test.each([
  [{ landing: { featureSwitches: { NEW: true } } }, true],
  [{ landing: { featureSwitches: { NEW: 'true' } } }, true],
  [{ landing: { featureSwitches: { NEW: 'TRUE' } } }, false],
  [{ landing: { featureSwitches: {} } }, false],
  [undefined, false],
])('With the configuration %o, the feature switch is on: %s', (vandrelDynamic, isOn) => {
  vi.stubGlobal('vandrelDynamic', vandrelDynamic);
  expect(FeatureSwitchService.isActive('NEW')).toBe(isOn);
});
