import { expect, onTestFinished, test, vi } from 'vitest';
import { provide } from '../injector/injector';
import { PluginManager } from '../plugins/plugins';
import { saveFile } from './save-file';

const handbook = new Blob(['Wash your hands'], { type: 'text/plain' });

test('a file is saved under its name in a browser, and handed to the phone app on a phone', async () => {
  const saved = new Promise<HTMLAnchorElement>((resolve) => {
    vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function click(this: HTMLAnchorElement) {
      resolve(this);
    });
  });
  onTestFinished(() => void vi.restoreAllMocks());
  await saveFile('Café & rules.txt', handbook);
  const { download, href } = await saved;
  expect([download, await (await fetch(href)).text()]).toEqual(['Café & rules.txt', 'Wash your hands']);

  vi.stubGlobal('jspVars', { isPhoneGap: true });
  onTestFinished(() => void vi.unstubAllGlobals());
  const firePluginEvent = vi.fn();
  provide(PluginManager, { firePluginEvent } as never);
  await saveFile('rules.txt', handbook);
  const [event, { blobString, ...file }] = firePluginEvent.mock.lastCall!;
  expect([event, file, atob(blobString.split(',')[1])]).toEqual([
    'fileOpener.base64Open',
    { name: 'rules.txt', type: 'text/plain' },
    'Wash your hands',
  ]);
});
