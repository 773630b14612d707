import { phoneQuery } from '@vandrel/zarnet/widths';
import { action, createAtom, makeObservable, observable } from 'mobx';
import { matchesMedia } from '../device/device';
import { broadcast, onBroadcast, onEvent } from '../eventing/eventing';
import type { Remover } from '../remover/remover';

const closed = 'SideNav.closed';

/**
 * The navigation on the left. It is always visible on wide screens. On phones, users open and close
 * it.
 */
export class SideNav {
  static readonly registeredName = 'SideNav';
  private isOpened = false;
  private readonly width = createAtom(
    'SideNav.width',
    () => matchMedia(phoneQuery).addEventListener('change', this.follow),
    () => matchMedia(phoneQuery).removeEventListener('change', this.follow),
  );

  constructor() {
    makeObservable<this, 'isOpened'>(this, { isOpened: observable, toggle: action, close: action });
    onEvent('VANDREL_GLOBAL_LISTPANEL_CLOSE_REQUESTED', (payload) => {
      if (payload?.slideoutId === 'leftNav') this.close();
    });
  }

  isLockedOpen(): boolean {
    this.width.reportObserved();
    return !matchesMedia(phoneQuery);
  }
  isOpen(): boolean {
    return this.isOpened || this.isLockedOpen();
  }

  async toggle(): Promise<void> {
    if (this.isOpened) this.close();
    else this.isOpened = true;
  }
  close(): void {
    if (!this.isOpened) return;
    this.isOpened = false;
    broadcast(closed);
  }
  onClose(listener: () => void): Remover {
    return onBroadcast(closed, listener);
  }

  private readonly follow = () => this.width.reportChanged();
}
