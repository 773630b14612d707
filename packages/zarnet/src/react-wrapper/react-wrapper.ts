import { createElement, type HTMLAttributes, type ReactNode, type Ref } from 'react';

type OwnEvents = Extract<keyof HTMLElementEventMap, `zrtEvent${string}` | `quonEvent${string}`>;
/**
 * Listeners for all our events. Events bubble, so each element can listen to those of elements
 * inside it.
 */
type Listeners = {
  [Name in OwnEvents as `on${Capitalize<Name>}`]?: (event: HTMLElementEventMap[Name]) => void;
};

type Inherited = keyof import('lit').LitElement;
type Methods<E> = {
  [Name in keyof E]: E[Name] extends (...args: any[]) => unknown ? Name : never;
}[keyof E];
type Properties<E> = Partial<Omit<E, Inherited | Methods<E>>>;

export type WrapperProps<E extends HTMLElement> = Properties<E> &
  Listeners &
  Omit<HTMLAttributes<E>, keyof Properties<E>> & {
    ref?: Ref<E>;
    form?: string;
    children?: ReactNode;
  };

/**
 * React sets known members as properties. When it removes a text property, its value becomes
 * "null". These names make React set them as attributes.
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

/**
 * Returns a React component for a custom element. React itself sets its properties and event
 * listeners.
 */
export function reactWrapper<Tag extends keyof HTMLElementTagNameMap>(tag: Tag) {
  function Wrapper(props: WrapperProps<HTMLElementTagNameMap[Tag]>) {
    return createElement(tag, Object.fromEntries(Object.entries(props).map(translate)));
  }
  Wrapper.displayName = tag;
  return Wrapper;
}

function translate([name, value]: [string, unknown]): [string, unknown] {
  if (/^on(Zrt|Quon)Event/.test(name))
    return [`on${name[2]!.toLowerCase()}${name.slice(3)}`, value];
  // The `error` event doesn't bubble, and React only listens for it on native elements.
  if (name === 'onError') return ['onerror', value];
  if (typeof value === 'boolean') {
    if (name.startsWith('aria-')) return [name, String(value)];
    // Boolean attributes: present or absent.
    if (name.startsWith('data-')) return [name, value ? '' : undefined];
  }
  return [attributes[name] ?? name, value];
}
