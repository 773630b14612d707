import {
  createAtom,
  type IAtom,
  type IComputedValue,
  _isComputingDerivation as isObserving,
  computed as makeComputed,
} from 'mobx';

/**
 * Base class of records that views observe as a whole. A payroll has tens of thousands of lines,
 * but only a few dozen are displayed. So the MobX data is created only when a view first reads a
 * record.
 */
export abstract class ObservableRecord {
  private atom?: IAtom;

  protected reportRead(): void {
    if (!isObserving()) return;
    this.atom ??= createAtom(this.constructor.name);
    this.atom.reportObserved();
  }

  protected reportChange(): void {
    this.atom?.reportChanged();
  }
}

type ObservedRecord = ObservableRecord & { reportRead(): void; reportChange(): void } & Record<
    symbol,
    any
  >;

export function observableField(prototype: ObservableRecord, name: string): void {
  const key = Symbol(name);
  Object.defineProperty(prototype, name, {
    enumerable: true,
    configurable: true,
    get(this: ObservedRecord) {
      this.reportRead();
      return this[key];
    },
    set(this: ObservedRecord, value: unknown) {
      if (this[key] === value) return;
      this[key] = value;
      this.reportChange();
    },
  });
}

/** Caches the result of a getter while a view observes it. */
export function cachedGetter(
  _prototype: ObservableRecord,
  name: string,
  descriptor: PropertyDescriptor,
): PropertyDescriptor {
  const key = Symbol(name);
  const getValue = descriptor.get!;
  return {
    ...descriptor,
    get(this: ObservedRecord) {
      if (!isObserving()) return getValue.call(this);
      this[key] ??= makeComputed(() => getValue.call(this));
      return (this[key] as IComputedValue<unknown>).get();
    },
  };
}
