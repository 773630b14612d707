import { createSandbox } from '@vandrel/sandbox';
import { expect, test } from 'vitest';
import { nativeFeatureSwitchOverride } from './feature-switches';

test('no feature is off in the phone app because nobody has thought of its switch there', async () => {
  const answer = await createSandbox().fetch('/landing_remote/json');
  const { featureSwitches } = (await answer.json()).transferObject.window.vandrelDynamic.landing;
  expect(Object.keys(featureSwitches)).not.toEqual([]);
  const known = nativeFeatureSwitchOverride();
  expect(Object.keys(featureSwitches).filter((name) => !Object.hasOwn(known, name))).toEqual([]);
});
