import { pageVariables } from '@vandrel/framework/page';
import { afterEach, expect, test, vi } from 'vitest';
import { callJsonPaths, handlePartialDowntime } from './start-up';
import { addStoreBanner } from './store-banner';

afterEach(() => pageVariables.publish({ jspVars: undefined }));

const notice = (display: string) => ({
  'display.downtime': display,
  'downtime.title': '<b>Reports</b> are down.',
  'downtime.message': 'Back at 6.<img src="x" onerror="alert(1)">',
});

test.each([
  [{ 'quondowntime-msg': notice('show') }, '<b>Reports</b> are down. Back at 6.<img src="x">'],
  [{ 'quondowntime-msg': notice('hide') }, ''],
  [{}, ''],
  [undefined, ''],
])(
  'The sign-in page shows the configured downtime notice: %o',
  (deployedPhonegapRegistries, said) => {
    pageVariables.publish({ jspVars: { deployedPhonegapRegistries } });
    handlePartialDowntime();
    const container = Object.assign(document.createElement('div'), {
      className: 'standaloneLoginContainer',
    });
    const info = container.appendChild(
      Object.assign(document.createElement('p'), { className: 'info' }),
    );
    document.body.append(container);
    handlePartialDowntime();
    expect(info.innerHTML).toBe(said);
  },
);

test.each([
  ['', '77', 'app-id=77'],
  ['?belmor=true', '77', undefined],
  ['', undefined, undefined],
])('At "%s", the store banner for the app %s has the content %s', (query, storeId, content) => {
  history.replaceState(null, '', `${location.pathname}${query}`);
  addStoreBanner(storeId);
  const banner = document.querySelector<HTMLMetaElement>('[name=apple-itunes-app]');
  banner?.remove();
  expect(banner?.content).toBe(content);
});

test('The page itself detects the payroll issues view from its address', async () => {
  vi.spyOn(globalThis, 'fetch').mockImplementation(async () =>
    Response.json({ transferObject: { window: {} } }),
  );
  for (const [query, isView] of Object.entries({
    '?PayrollHealthView=true': 'true',
    '?lang=en': 'false',
  })) {
    history.replaceState(null, '', `${location.pathname}${query}`);
    await callJsonPaths();
    expect(pageVariables.get('isPayrollHealthView')).toBe(isView);
  }
});

test('Other scripts are also notified of a start-up response without data', async () => {
  vi.spyOn(globalThis, 'fetch').mockImplementation(async () => Response.json({}));
  await expect(callJsonPaths()).rejects.toThrow();
  expect(pageVariables.get('jsonPathsCall')).toBe('failed');
});
