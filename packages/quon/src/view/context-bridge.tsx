import { ancestors } from '@vandrel/zarnet/component-utils';
import {
  type Context,
  type ReactNode,
  type RefObject,
  useContext,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';

const CHANGED = 'quonContextChange';
type Published = Map<Context<any>, unknown>;
const publishedAt = new WeakMap<Node, Published>();

/**
 * Passes the value of a React context to applications further down in the page. They have separate
 * React roots, which contexts don't reach. They read the value with `useBridgedContext`.
 */
export const ContextBridge = {
  Provider({ value: context, children }: { value: Context<any>; children?: ReactNode }) {
    const place = useRef<HTMLDivElement>(null);
    const value = useContext(context);
    useLayoutEffect(() => {
      const published: Published = publishedAt.get(place.current!) ?? new Map();
      publishedAt.set(place.current!, published.set(context, value));
      place.current!.dispatchEvent(
        new CustomEvent(CHANGED, { bubbles: true, composed: true, detail: { context } }),
      );
    }, [context, value]);
    return (
      <div ref={place} data-transient="" style={{ display: 'contents' }}>
        {children}
      </div>
    );
  },
};

/**
 * Returns the current value of the context at the closest `ContextBridge` above the element, or
 * undefined if there is none.
 */
export function useBridgedContext<T>(
  context: Context<T>,
  element: RefObject<Element | null>,
): T | undefined {
  const [value, setValue] = useState<T>();
  useLayoutEffect(() => {
    const read = () => {
      const bridge =
        element.current &&
        ancestors(element.current).find((node) => publishedAt.get(node)?.has(context));
      // Uses a function, because React would call the value itself if it is a function.
      if (bridge) setValue(() => publishedAt.get(bridge)!.get(context) as T);
    };
    const listen = (event: Event) => {
      const { detail } = event as CustomEvent<{ context: unknown }>;
      if (!element.current || detail.context !== context) return;
      const bridge = event.composedPath()[0] as Element;
      if (ancestors(element.current).includes(bridge)) read();
    };
    read();
    document.addEventListener(CHANGED, listen, { capture: true });
    return () => document.removeEventListener(CHANGED, listen, { capture: true });
  }, [context, element]);
  return value;
}
