import { reaction } from 'mobx';
import { DrawerManager } from '../drawers/drawers';
import { GlobalStateService, stateKeys } from '../global-state/global-state';
import { inject } from '../injector/injector';
import { NamedRegistry } from '../named-registry/named-registry';
import { observed } from '../observed/observed';
import type { Remover } from '../remover/remover';

/** An area on the page that shows the content sent to its id. */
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
 * The areas by id, so that code can show something without knowing the screen. If several areas
 * have the same id, the last one drawn is used. Content for an area that isn't drawn yet waits for
 * it, but only until the user leaves the screen.
 */
export class DisplayAreas<T> {
  private readonly drawnAreas = new NamedRegistry<DisplayArea<T>>();
  private readonly waitingContent = new Map<string, T>();

  constructor() {
    const drawers = inject(DrawerManager);
    const forget = () => this.waitingContent.clear();
    // Runs after the questions that may keep the user on the screen, and before the next screen
    // loads.
    inject(GlobalStateService).registerStateChangeHandler(stateKeys, { execute: forget }, 30);
    reaction(() => drawers.stacks, forget);
  }

  has(id: string): boolean {
    return this.drawnAreas.get(id) !== undefined;
  }

  get ids(): string[] {
    return this.drawnAreas.names;
  }

  show(id: string, content: T): void {
    const display = this.drawnAreas.get(id);
    if (display) display.show(content);
    else this.waitingContent.set(id, content);
  }

  clear(id: string): void {
    this.waitingContent.delete(id);
    for (const display of this.drawnAreas.all(id)) display.show(undefined);
  }

  /** Adds an area that is now on the page, and shows the content that was waiting for it. */
  attach(id: string, display: DisplayArea<T>): Remover {
    if (this.waitingContent.has(id)) display.show(this.waitingContent.get(id));
    this.waitingContent.delete(id);
    return this.drawnAreas.add(id, display);
  }
}
