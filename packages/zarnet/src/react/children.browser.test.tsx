import { act, type ComponentType, type ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { beforeEach, expect, test, vi } from 'vitest';

const wrappers = import.meta.glob<Record<string, ComponentType<{ children?: ReactNode }>>>([
  './*.ts',
  '!./*.test.ts',
]);

beforeEach(() => vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true));

test.each(Object.keys(wrappers))(
  'React can add, move and remove the children of an element: %s',
  async (file) => {
    const [[name, Element]] = Object.entries(await wrappers[file]!()) as [
      [string, ComponentType<Record<string, unknown>>],
    ];
    const container = document.body.appendChild(document.createElement('div'));
    const root = createRoot(container);
    const draw = async (keys: string[], { open }: { open: boolean }) => {
      const children = keys.map((key) => (
        <button type="button" key={key} className="ours" slot={key === 'trigger' ? key : undefined}>
          {key}
        </button>
      ));
      await act(async () => root.render(<Element open={open}>{children}</Element>));
      await new Promise(requestAnimationFrame);
      const drawn = [...container.firstElementChild!.querySelectorAll(':scope > .ours')].map(
        (child) => child.textContent,
      );
      expect(drawn, name).toEqual(keys);
    };
    await draw(['trigger', 'one', 'two', 'three'], { open: true });
    await draw(['three', 'one', 'trigger'], { open: true });
    await draw(['one', 'four'], { open: false });
    await draw([], { open: true });
    act(() => root.unmount());
    expect(container.childNodes).toHaveLength(0);
  },
);
