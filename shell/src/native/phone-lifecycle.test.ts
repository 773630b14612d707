import { PluginManager } from '@vandrel/framework/plugins';
import { expect, test, vi } from 'vitest';
import { PhoneLifecycle } from './phone-lifecycle';

function hub() {
  const bridge = {};
  vi.stubGlobal('nativeBridge', bridge);
  const plugins = new PluginManager();
  const platformReady = vi.spyOn(plugins, 'platformReady');
  const heard: string[] = [];
  const hear = (name: string) => (given: unknown) =>
    void heard.push(given === bridge ? name : `${name} without the phone`);
  return { hub: new PhoneLifecycle(plugins), platformReady, heard, hear };
}

test('Every listener is called once when the phone is ready, even if one of them fails', () => {
  const { hub: phone, platformReady, heard, hear } = hub();
  const forget = phone.onReady(hear('one'));
  phone.onReady(() => {
    phone.onReady(hear('within'));
    throw new Error('Broken');
  });
  phone.onReady(hear('two'));
  phone.onReady(hear('gone'))();
  expect(heard).toEqual([]);
  phone.setReady();
  expect(heard).toEqual(['one', 'within', 'two']);
  expect(platformReady.mock.calls).toHaveLength(1);
  phone.onReady(hear('late'));
  forget();
  phone.setReady();
  expect(heard.slice(3)).toEqual(['late', 'late']);
  expect(platformReady).toHaveBeenCalledOnce();
});

test('Listeners hear each time the app is paused or resumed, and late ones get the latest event', () => {
  const { hub: phone, platformReady, heard, hear } = hub();
  const forget = phone.onPause(hear('paused'));
  phone.onResume(hear('resumed'));
  for (const turn of [phone.setPaused, phone.setResumed, phone.setPaused]) turn.call(phone);
  phone.onResume(hear('late'));
  forget();
  phone.setPaused();
  expect(heard).toEqual(['paused', 'resumed', 'paused', 'late']);
  phone.reset();
  phone.onPause(hear('anew'));
  phone.setReady();
  expect(heard.length).toBe(4);
  expect(platformReady.mock.calls.length).toBe(1);
});
