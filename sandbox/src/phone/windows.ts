import type { AppWindow } from '@vandrel/framework/native-bridge';
import type { PhoneScreen } from './screen.ts';

/** Opens a page in a window of the app's built-in browser. */
export function openWindow(screen: PhoneScreen, address: string, isHidden: boolean): AppWindow {
  const events = new EventTarget();
  const frame = screen.frame(address, isHidden);
  const tell = (type: string, data?: unknown) =>
    events.dispatchEvent(Object.assign(new Event(type), { data }));
  const end = () => {
    frame.remove();
    tell('exit');
  };
  const show = () => void screen.ask(new URL(address).host, '', ['Done'], frame).then(end);
  frame.addEventListener('load', () => tell('loadstop'));
  if (!isHidden) show();
  return {
    addEventListener: (type, listener) =>
      events.addEventListener(type, listener as (event: Event) => void),
    executeScript({ code }) {
      const page = frame.contentWindow as
        | (Window & { eval(code: string): void; appWindow?: object })
        | null;
      if (!page) return;
      page.appWindow = { postMessage: (data: unknown) => tell('message', data) };
      page.eval(code);
    },
    show() {
      frame.hidden = false;
      show();
    },
    close() {
      if (!screen.close(frame)) end();
    },
  };
}
