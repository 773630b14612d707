import { observable, when } from 'mobx';
import { type Remover, remover } from '../remover/remover';

/**
 * Objects of the current page, found by their names. If several have the same name, the last one
 * counts until it is removed, because one screen can cover another.
 */
export class NamedRegistry<T> {
  private readonly things = observable.map<string, readonly T[]>([], { deep: false });

  get(name: string): T | undefined {
    return this.all(name).at(-1);
  }

  /** Waits until there is an object with this name, and returns it. */
  async coming(name: string): Promise<T> {
    await when(() => this.get(name) !== undefined);
    return this.get(name) ?? this.coming(name);
  }

  /** Returns all objects with this name. The one that counts comes last. */
  all(name: string): readonly T[] {
    return this.things.get(name) ?? [];
  }

  get names(): string[] {
    return [...this.things.keys()];
  }

  add(name: string, thing: T): Remover {
    this.things.set(name, [...this.all(name), thing]);
    return remover(() => {
      const others = this.all(name).filter((other) => other !== thing);
      if (others.length > 0) this.things.set(name, others);
      else this.things.delete(name);
    });
  }
}
