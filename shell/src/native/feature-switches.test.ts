import { createSandbox } from '@vandrel/sandbox';
import { expect, test } from 'vitest';
import { nativeFeatureSwitchOverride } from './feature-switches';

test('Every feature switch has a value in the phone app', async () => {
  const answer = await createSandbox().fetch('/landing_remote/json');
  const { transferObject } = await answer.json();
  const { featureSwitches } = transferObject.window.vandrelDynamic.landing;
  expect(Object.keys(featureSwitches)).not.toEqual([]);
  const phoneSwitches = nativeFeatureSwitchOverride();
  expect(
    Object.keys(featureSwitches).filter((name) => !Object.hasOwn(phoneSwitches, name)),
  ).toEqual([]);
});
