import { delay } from 'es-toolkit';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { inject } from '../injector/injector';
import { LocaleService } from '../locale/locale';
import { messageTextOf } from '../messages/messages';
import { PluginManager } from '../plugins/plugins';
import { saveFile, saveFrom } from './save-file';

const handbook = new Blob(['Wash your hands'], { type: 'text/plain' });

test.each([
  ['its own name', handbook, 'Café & rules.txt'],
  ['the name that the service gives it', new File([handbook], 'Handbook 3.txt'), 'Handbook 3.txt'],
])('The browser saves a file under %s', async (_which, contents, expected) => {
  const savedLink = new Promise<HTMLAnchorElement>((resolve) => {
    vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function click(
      this: HTMLAnchorElement,
    ) {
      resolve(this);
    });
  });
  await saveFrom('Café & rules.txt', '/handbook', async () => contents);
  const { download, href } = await savedLink;
  expect(download).toEqual(expected);
  expect(await (await fetch(href)).text()).toBe('Wash your hands');
});

/** Simulates a phone that returns this response, or fails with an error code. */
function phone(id: string, event: string, answer: object | string) {
  vi.stubGlobal('jspVars', { isPhoneGap: true });
  const handler = vi.fn(async (payload: object) => {
    await delay(0);
    if (typeof answer === 'string') throw answer;
    Object.assign(payload, answer);
  });
  inject(PluginManager).registerPlugin({ id, init: () => undefined, events: { [event]: handler } });
  return handler;
}

test('On a phone, a saved file opens, or the user is told where it was saved', async () => {
  const opened = phone('file-opener', 'fileOpener.base64Open', {
    result: { downloadedPath: '/Documents/rules.txt' },
  });
  await saveFile('a/rules: new?.txt', handbook);
  expect(opened.mock.lastCall).toMatchObject([{ name: 'a-rules- new-.txt', type: 'text/plain' }]);
  const { blobString } = opened.mock.lastCall![0] as { blobString: string };
  expect(atob(blobString.split(',')[1]!)).toBe('Wash your hands');
  await expect.element(page.getByText('Saved as /Documents/rules.txt')).toBeVisible();

  const contents = vi.fn(async () => handbook);
  await saveFrom('rules.txt', '/handbook', contents);
  expect(opened.mock.calls.length).toBe(2);
  expect(contents.mock.calls.length).toBe(1);
  const fetched = phone('file-handler', 'file-handler.openFromUrl', {
    result: { opened: true, downloadedPath: '/Documents/read.txt' },
  });
  await Promise.all([1, 2].map(() => saveFrom('rules.txt', '/handbook', contents)));
  expect([fetched.mock.calls, contents.mock.calls.length]).toMatchObject([
    [[{ url: `${location.origin}/handbook` }]],
    1,
  ]);
  expect(page.getByText('read.txt').query()).toBeNull();
});

test('If the phone can’t download a file because the session has ended, the page downloads it', async () => {
  phone('file-handler', 'file-handler.openFromUrl', { errorCode: 'ERROR_HTTP_401' });
  const opened = phone('file-opener', 'fileOpener.base64Open', {});
  await saveFrom('rules.txt', '/handbook', async () => handbook);
  expect(opened).toHaveBeenCalledOnce();
});

test.each([
  [
    'ERROR_INSUFFICIENT_SPACE',
    'There is no room for it on your phone. Delete something, and try again.',
  ],
  ['ERROR_HTTP_500', 'Check your connection, and try again.'],
])('Explains in plain words why the phone couldn’t save a file: %s', async (code, words) => {
  phone('file-opener', 'fileOpener.base64Open', code);
  phone('file-handler', 'file-handler.openFromUrl', { errorCode: code });
  for (const save of [
    () => saveFile('rules.txt', handbook),
    () => saveFrom('rules.txt', '/handbook', async () => handbook),
  ]) {
    const error = await save().catch((reason) => reason);
    expect(error).toMatchObject({ code, severity: 'NONE' });
    expect(inject(LocaleService).text(messageTextOf(error.messageGroup.messages[0]))).toBe(words);
  }
});
