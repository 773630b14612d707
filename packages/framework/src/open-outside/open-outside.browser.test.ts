import { expect, test, vi } from 'vitest';
import { openOutside } from './open-outside';

function mockWindow() {
  const newWindow = {
    opener: window as unknown,
    location: { replace: vi.fn() },
    close: vi.fn(),
    focus: vi.fn(),
  };
  const open = vi.spyOn(window, 'open').mockReturnValue(newWindow as never);
  return { open, newWindow };
}

test.each(['javascript:alert(1)', 'data:text/html,x', 'mailto:a@b.example', 'file:///etc', ''])(
  'openOutside rejects the address "%s" and opens no window',
  async (address) => {
    const { open } = mockWindow();
    await expect(openOutside(address)).rejects.toThrow('Only web addresses');
    expect(open).not.toHaveBeenCalled();
  },
);

test('A new window opens at the click, even if its URL is known only later', async () => {
  const { open, newWindow } = mockWindow();
  const outcome = openOutside(Promise.resolve('https://partner.example/a'));
  expect(open).toHaveBeenCalledOnce();
  expect(await outcome).toBe(newWindow);
  expect(newWindow).toMatchObject({ opener: null, location: { replace: expect.any(Function) } });
  expect(newWindow.location.replace).toHaveBeenCalledExactlyOnceWith('https://partner.example/a');
  await expect(openOutside(Promise.resolve('javascript:alert(1)'))).rejects.toThrow(
    'Only web addresses',
  );
  expect(newWindow.close).toHaveBeenCalledOnce();
});

test.each([
  ['https://partner.example/a.pdf', 'https://partner.example/a.pdf'],
  ['partner.example/a.pdf', 'https://partner.example/a.pdf'],
  ['/documents/a.pdf', `${location.origin}/documents/a.pdf`],
])('A new window opens directly with its URL if that is known: %s', async (address, whole) => {
  const { open, newWindow } = mockWindow();
  expect(await openOutside(address)).toBe(newWindow);
  expect(open).toHaveBeenCalledExactlyOnceWith(whole, '_blank');
  expect(newWindow.opener).toBe(null);
  expect(newWindow.location.replace.mock.calls).toEqual([]);
});

test('A small window has a name, comes to the front and can’t access the portal', async () => {
  const { open, newWindow } = mockWindow();
  await openOutside(Promise.resolve('https://partner.example/'), {
    name: 'Login',
    width: 500,
    height: 600,
  });
  const place = /^scrollbars=yes,width=[\d.]+,height=[\d.]+,top=[-\d.]+,left=[-\d.]+$/;
  expect(open).toHaveBeenCalledExactlyOnceWith('', 'Login', expect.stringMatching(place));
  expect(newWindow.opener).toBe(null);
  expect(newWindow.focus.mock.calls).toHaveLength(1);
});

test('Rejects if the browser blocks the new window', async () => {
  vi.spyOn(window, 'open').mockReturnValue(null);
  await expect(openOutside('https://partner.example')).rejects.toMatchObject({
    name: 'WindowBlockedError',
  });
});

test('In the mobile app, a link opens in the app’s browser or in the phone’s', async () => {
  vi.stubGlobal('jspVars', { isPhoneGap: true });
  // On a phone, null doesn't mean that the window was blocked, because the phone's own browser
  // never returns a window.
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  expect(await openOutside('https://partner.example/', '_system')).toBeNull();
  expect(open).toHaveBeenCalledExactlyOnceWith(
    'https://partner.example/',
    '_system',
    'location=no',
  );
});
