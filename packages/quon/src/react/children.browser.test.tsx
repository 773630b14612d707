import { act, type ComponentType } from 'react';
import { createRoot } from 'react-dom/client';
import { beforeEach, expect, test, vi } from 'vitest';

const wrappers = import.meta.glob<Record<string, ComponentType<any>>>(['./*.ts', '!./*.test.ts']);

beforeEach(() => vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true));

/** Each button is in the slot of the same name, if the element has one. */
test.each(Object.keys(wrappers))(
  'React can add, move and remove the children of an element: %s',
  async (file) => {
    const [Element] = Object.values(await wrappers[file]!()) as [ComponentType<any>];
    const container = document.body.appendChild(document.createElement('div'));
    const root = createRoot(container);
    const draw = async (slots: string[], error?: Error) => {
      const rows = slots.map((slot) => (
        <button
          type="button"
          key={slot}
          className="ours"
          slot={slot === 'content' ? undefined : slot}
        >
          {slot}
        </button>
      ));
      await act(async () => root.render(<Element error={error}>{rows}</Element>));
      await new Promise(requestAnimationFrame);
      expect([...container.querySelectorAll('.ours')].map((row) => row.textContent)).toEqual(slots);
    };
    await draw(['caption', 'content', 'start', 'end']);
    await draw(['end', 'content', 'retry', 'caption'], new Error('No answer'));
    await draw(['content', 'caption']);
    await draw([]);
    act(() => root.unmount());
    expect(container.childNodes).toHaveLength(0);
  },
);
