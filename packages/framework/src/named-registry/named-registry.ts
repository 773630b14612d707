import { observable, when } from 'mobx';
import { type Remover, remover } from '../remover/remover';

/** Things on the page by their names. Of several with one name the last one counts, until it goes: screens may cover one another. */
export class NamedRegistry<T> {
  private readonly things = observable.map<string, readonly T[]>([], { deep: false });

  get(name: string): T | undefined {
    return this.all(name).at(-1);
  }

  /** The same for one that may still be on its way. */
  async coming(name: string): Promise<T> {
    await when(() => this.get(name) !== undefined);
    return this.get(name) ?? this.coming(name);
  }

  /** All of that name, the one that counts last. */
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
