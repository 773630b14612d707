/*
 * Checks that a bridge hands a context value to a separate React root below it, and nothing to a
 * root elsewhere in the page. One tree publishes the value, one root stays outside it, and another
 * is mounted in a shadow root inside the bridge.
 */
import { createContext, useRef } from 'react';
import { expect, test } from 'vitest';
import { draw } from '../hooks/fixture';
import { ContextBridge, useBridgedContext } from './context-bridge';

const Company = createContext('none');
const Other = createContext('other');

test('A context value and its changes reach a separately mounted tree, even through shadow roots', async () => {
  // The inner bridge publishes only Other, so the search for Company must go on past it to the
  // outer one.
  const Page = ({ name }: { name: string }) => (
    <Company value={name}>
      <ContextBridge.Provider value={Company}>
        <ContextBridge.Provider value={Other}>
          <div id="host" />
        </ContextBridge.Provider>
      </ContextBridge.Provider>
    </Company>
  );
  function Application() {
    const place = useRef<HTMLElement>(null);
    return <b ref={place}>{useBridgedContext(Company, place) ?? 'nothing'}</b>;
  }
  const around = draw(<Page name="A" />);
  const outside = draw(<Application />);
  expect(document.querySelector('b')!.textContent).toBe('nothing');

  const below = draw(<Application />);
  const mounted = document.body.lastElementChild!;
  const text = () => mounted.textContent;
  // Moves the element as the shell does, which appends an application's element to its host.
  below.end();
  document.querySelector('#host')!.attachShadow({ mode: 'open' }).append(mounted);
  const { createRoot } = await import('react-dom/client');
  const root = createRoot(mounted);
  root.render(<Application />);
  await expect.poll(text).toBe('A');
  around.redraw(<Page name="B" />);
  await expect.poll(text).toBe('B');
  // The query doesn't enter shadow roots, so it still finds the outside application, which must
  // not have picked up A or B.
  expect(document.querySelector('b')!.textContent).toBe('nothing');
  root.unmount();
  outside.end();
  around.end();
});
