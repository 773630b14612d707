import type { LazyloadDetail } from '@vandrel/framework/hosted-component';
import type { ComponentLifecycle, LazyScreen } from '@vandrel/framework/manifests';
import { type Place, PlaceContext, placeOf } from '@vandrel/framework/place';
import { type Remover, remover } from '@vandrel/framework/remover';
import { type ComponentType, createElement } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';

export type HostedElement = HTMLElement & Required<ComponentLifecycle>;

/**
 * Loads components for `lazyload` events that reach `root`. Events with an unknown id are left to
 * other listeners.
 */
export function answerLazyload(
  root: EventTarget,
  find: (id: string) => LazyScreen | undefined,
): Remover {
  const answer = (event: Event) => {
    const { component, resolve, reject } = (event as CustomEvent<LazyloadDetail>).detail;
    const screen = find(component);
    if (!screen || event.defaultPrevented) return;
    event.preventDefault();
    screen.load().then((view) => resolve(hostComponent(view, component)), reject);
  };
  root.addEventListener('lazyload', answer);
  return remover(() => root.removeEventListener('lazyload', answer));
}

/**
 * Returns an element that runs a component. The component sets the functions in `lifecycle` while
 * it renders, so it is rendered once before `load` is called. When it is loaded again for another
 * company, its `Place` changes.
 */
export function hostComponent(
  view: ComponentType<{ lifecycle: ComponentLifecycle }>,
  id = '',
): HostedElement {
  const element = document.createElement('div');
  const lifecycle: ComponentLifecycle = {};
  const root = createRoot(element);
  let place: Place | undefined;
  const draw = () => {
    const currentPlace = placeOf(id);
    if (place && place.company === currentPlace.company) return;
    place = currentPlace;
    const content = createElement(view, { lifecycle });
    flushSync(() => root.render(createElement(PlaceContext, { value: currentPlace }, content)));
  };
  return Object.assign(element, {
    async load(...args: unknown[]) {
      draw();
      return lifecycle.load?.(...args);
    },
    async beforeunload() {
      return lifecycle.beforeunload?.();
    },
    async unload() {
      try {
        await lifecycle.unload?.();
      } finally {
        root.unmount();
      }
    },
  });
}
