import { type AnnotationMapEntry, configure, makeAutoObservable } from 'mobx';

// A single change needs no action around it, also after an `await`: `runInAction` says that several belong together.
configure({ enforceActions: 'never' });

/**
 * Stands at the end of a class's constructor: views follow its fields as each is replaced, and its methods are actions that know their
 * `this`. What lies in a field stays as it is, and so does a function with members of its own, a throttled one for instance. `others`
 * names what is followed in another way.
 */
export function observed(target: object, others: Record<string, AnnotationMapEntry> = {}): void {
  const ready = Object.entries(target).filter(([, value]) => typeof value === 'function' && Object.keys(value).length > 0);
  const annotations: object = { ...Object.fromEntries(ready.map(([name]) => [name, false])), ...others };
  makeAutoObservable(target, annotations, { autoBind: true, deep: false });
}
