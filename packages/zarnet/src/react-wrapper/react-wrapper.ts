import { createElement, type HTMLAttributes, type ReactNode, type Ref } from 'react';

type OwnEvents = Extract<keyof HTMLElementEventMap, `zrtEvent${string}` | `quonEvent${string}`>;
/** Events bubble, so every element may be asked to listen for those of the elements in it. */
type Listeners = { [Name in OwnEvents as `on${Capitalize<Name>}`]?: (event: HTMLElementEventMap[Name]) => void };

type Inherited = keyof import('lit').LitElement;
type Methods<E> = { [Name in keyof E]: E[Name] extends (...args: any[]) => unknown ? Name : never }[keyof E];
type Properties<E> = Partial<Omit<E, Inherited | Methods<E>>>;

export type WrapperProps<E extends HTMLElement> = Properties<E> &
  Listeners &
  Omit<HTMLAttributes<E>, keyof Properties<E>> & { ref?: Ref<E>; form?: string; children?: ReactNode };

/**
 * React sets what an element knows as a property, and a property of text that is taken away would read "null".
 * Under these names they stay attributes.
 */
const attributes: Record<string, string> = {
  className: 'class',
  id: 'ID',
  slot: 'SLOT',
  title: 'TITLE',
  lang: 'LANG',
  dir: 'DIR',
  tabIndex: 'TABINDEX',
};

/** The React component of an element; React itself sets its properties and listens for its events. */
export function reactWrapper<Tag extends keyof HTMLElementTagNameMap>(tag: Tag) {
  function Wrapper(props: WrapperProps<HTMLElementTagNameMap[Tag]>) {
    return createElement(tag, Object.fromEntries(Object.entries(props).map(translate)));
  }
  Wrapper.displayName = tag;
  return Wrapper;
}

function translate([name, value]: [string, unknown]): [string, unknown] {
  if (/^on(Zrt|Quon)Event/.test(name)) return [`on${name[2]!.toLowerCase()}${name.slice(3)}`, value];
  // The event does not bubble, and React listens for it only on the elements that it knows.
  if (name === 'onError') return ['onerror', value];
  if (typeof value === 'boolean') {
    if (name.startsWith('aria-')) return [name, String(value)];
    // A marker: there or not there.
    if (name.startsWith('data-')) return [name, value ? '' : undefined];
  }
  return [attributes[name] ?? name, value];
}
