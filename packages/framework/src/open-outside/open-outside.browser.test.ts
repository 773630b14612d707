import { expect, test, vi } from 'vitest';
import { openOutside } from './open-outside';

function opening() {
  const opened = { opener: window as unknown, location: { replace: vi.fn() }, close: vi.fn(), focus: vi.fn() };
  const open = vi.spyOn(window, 'open').mockReturnValue(opened as never);
  return { open, opened };
}

test.each(['javascript:alert(1)', 'data:text/html,x', 'mailto:a@b.example', 'file:///etc', ''])('refuses %s', async (address) => {
  const { open } = opening();
  await expect(openOutside(address)).rejects.toThrow('Only web addresses');
  expect(open).not.toHaveBeenCalled();
});

test('a window opens at the click, without a way back, also when its address comes later', async () => {
  const { open, opened } = opening();
  const outcome = openOutside(Promise.resolve('https://partner.example/a'));
  expect(open).toHaveBeenCalledOnce();
  expect(await outcome).toBe(opened);
  expect(opened).toMatchObject({ opener: null, location: { replace: expect.any(Function) } });
  expect(opened.location.replace).toHaveBeenCalledExactlyOnceWith('https://partner.example/a');
  await expect(openOutside(Promise.resolve('javascript:alert(1)'))).rejects.toThrow('Only web addresses');
  expect(opened.close).toHaveBeenCalledOnce();
});

test.each([
  ['https://partner.example/a.pdf', 'https://partner.example/a.pdf'],
  ['partner.example/a.pdf', 'https://partner.example/a.pdf'],
  ['/documents/a.pdf', `${location.origin}/documents/a.pdf`],
])('a window whose address is known opens with it, so that the browser closes one that only brings a file: %s', async (address, whole) => {
  const { open, opened } = opening();
  expect(await openOutside(address)).toBe(opened);
  expect(open).toHaveBeenCalledExactlyOnceWith(whole, '_blank');
  expect(opened.opener).toBe(null);
  expect(opened.location.replace.mock.calls).toEqual([]);
});

test('a small window is named and comes to the front, and it cannot reach back either', async () => {
  const { open, opened } = opening();
  await openOutside(Promise.resolve('https://partner.example/'), { name: 'Login', width: 500, height: 600 });
  const place = /^scrollbars=yes,width=[\d.]+,height=[\d.]+,top=[-\d.]+,left=[-\d.]+$/;
  expect(open).toHaveBeenCalledExactlyOnceWith('', 'Login', expect.stringMatching(place));
  expect(opened.opener).toBe(null);
  expect(opened.focus.mock.calls).toHaveLength(1);
});

test('a blocked window is a failure', async () => {
  vi.spyOn(window, 'open').mockReturnValue(null);
  await expect(openOutside('https://partner.example')).rejects.toMatchObject({ name: 'WindowBlockedError' });
});

test('on the phone the app opens it, in its own browser or in the phone’s', async () => {
  vi.stubGlobal('jspVars', { isPhoneGap: true });
  // On a phone, null doesn't mean that the window was blocked, because the phone's own browser never returns a window.
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  expect(await openOutside('https://partner.example/', '_system')).toBeNull();
  expect(open).toHaveBeenCalledExactlyOnceWith('https://partner.example/', '_system', 'location=no');
});
