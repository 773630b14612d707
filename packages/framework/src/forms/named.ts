import { observable, runInAction } from 'mobx';
import { type Remover, remover } from '../remover/remover';

/** Things on the page by their names. Of several with one name the last one counts, until it goes: screens may cover one another. */
export class Named<T> {
  private readonly all = observable.map<string, readonly T[]>([], { deep: false });

  get(name: string): T | undefined {
    return this.all.get(name)?.at(-1);
  }

  get names(): string[] {
    return [...this.all.keys()];
  }

  add(name: string, thing: T): Remover {
    runInAction(() => this.all.set(name, [...(this.all.get(name) ?? []), thing]));
    return remover(() => {
      const others = this.all.get(name)!.filter((other) => other !== thing);
      runInAction(() => (others.length > 0 ? this.all.set(name, others) : this.all.delete(name)));
    });
  }
}
