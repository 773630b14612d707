import { type AnnotationMapEntry, configure, makeAutoObservable } from 'mobx';

// Allows changes outside of MobX actions, also after an `await`. Use `runInAction` to group several
// changes.
configure({ enforceActions: 'never' });

/**
 * Makes the fields of an object observable, so that components render again when a field is
 * replaced. Its methods become actions with a fixed `this`. Call this at the end of the
 * constructor. Objects inside the fields aren't observed. A function with its own properties, such
 * as a throttled one, stays unchanged. `others` sets different MobX annotations for some members.
 */
export function observed(target: object, others: Record<string, AnnotationMapEntry> = {}): void {
  const unchanged = Object.entries(target).filter(
    ([, value]) => typeof value === 'function' && Object.keys(value).length > 0,
  );
  const annotations: object = {
    ...Object.fromEntries(unchanged.map(([name]) => [name, false])),
    ...others,
  };
  makeAutoObservable(target, annotations, { autoBind: true, deep: false });
}
