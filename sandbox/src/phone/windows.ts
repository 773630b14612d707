import type { AppWindow } from '@vandrel/framework/native-bridge';
import type { PhoneScreen } from './screen.ts';

/** Opens a page in a window of the app's built-in browser. */
export function openWindow(screen: PhoneScreen, address: string, isHidden: boolean): AppWindow {
  const events = new EventTarget();
  const frame = screen.createFrame(address, isHidden);
  const send = (type: string, data?: unknown) =>
    events.dispatchEvent(Object.assign(new Event(type), { data }));
  const exit = () => {
    frame.remove();
    send('exit');
  };
  const show = () => void screen.ask(new URL(address).host, '', ['Done'], frame).then(exit);
  frame.addEventListener('load', () => send('loadstop'));
  if (!isHidden) show();
  return {
    addEventListener: (type, listener) =>
      events.addEventListener(type, listener as (event: Event) => void),
    executeScript({ code }) {
      const page = frame.contentWindow as
        | (Window & { eval(code: string): void; appWindow?: object })
        | null;
      if (!page) return;
      page.appWindow = { postMessage: (data: unknown) => send('message', data) };
      page.eval(code);
    },
    show() {
      frame.hidden = false;
      show();
    },
    close() {
      // A window that is still hidden has no dialog that could be closed.
      const hasDialog = screen.close(frame);
      if (!hasDialog) exit();
    },
  };
}
