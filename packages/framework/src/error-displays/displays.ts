import { reaction } from 'mobx';
import { DrawerManager } from '../drawers/drawers';
import { GlobalStateService, stateKeys } from '../global-state/global-state';
import { inject } from '../injector/injector';
import { NamedRegistry } from '../named-registry/named-registry';
import { observed } from '../observed/observed';
import type { Remover } from '../remover/remover';

/** One place on the page that shows what is reported under its id. */
export class DisplayArea<T> {
  content: T | undefined = undefined;
  constructor() {
    observed(this);
  }
  show(content: T | undefined) {
    this.content = content;
  }
}

/**
 * Places by id, for reports that know nothing of the screen. Of several with one id the last one drawn shows the report.
 * Where there is none yet the report waits for it, but no longer than its screen lasts.
 */
export class DisplayAreas<T> {
  private readonly drawn = new NamedRegistry<DisplayArea<T>>();
  private readonly waiting = new Map<string, T>();

  constructor() {
    const drawers = inject(DrawerManager);
    const forget = () => this.waiting.clear();
    // After the questions that may keep the screen, before its successor loads.
    inject(GlobalStateService).registerStateChangeHandler(stateKeys, { execute: forget }, 30);
    reaction(() => drawers.stacks, forget);
  }

  has(id: string): boolean {
    return this.drawn.get(id) !== undefined;
  }

  get ids(): string[] {
    return this.drawn.names;
  }

  show(id: string, content: T): void {
    const display = this.drawn.get(id);
    if (display) display.show(content);
    else this.waiting.set(id, content);
  }

  clear(id: string): void {
    this.waiting.delete(id);
    for (const display of this.drawn.all(id)) display.show(undefined);
  }

  /** For a place that is on the page now. */
  attach(id: string, display: DisplayArea<T>): Remover {
    if (this.waiting.has(id)) display.show(this.waiting.get(id));
    this.waiting.delete(id);
    return this.drawn.add(id, display);
  }
}
