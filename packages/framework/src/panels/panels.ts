import { makeObservable, observableRef } from 'mobx';
import type { PendingLeave } from '../drawers/leaving';
import { namedError, UserCancellationError } from '../errors/errors';
import { broadcast, onBroadcast } from '../eventing/eventing';
import type { HostedComponent } from '../hosted-component/hosted-component';
import { findScreen, refuseUnavailable } from '../manifests/manifests';
import { oneByOne } from '../queue/queue';
import type { Remover } from '../remover/remover';
import { OpenScreen } from '../screens/open-screen';

export { SideNav } from './side-nav';

export interface ListPanelChange {
  panelId: string;
  listPanelState: string;
}

/**
 * Controls the list panel: a list beside the application, such as that of the employees, from which
 * users open entries. Only one panel is open at a time.
 */
export class ListPanelManager {
  static readonly registeredName = 'ListPanelManager';
  readonly LIST_PANEL_STATE_HAS_CHANGED = 'ListPanelManager.stateHasChanged';
  readonly OPEN = 'open';
  readonly CLOSED = 'closed';

  panel: OpenPanel | undefined = undefined;
  private readonly queue = oneByOne();

  constructor() {
    makeObservable(this, { panel: observableRef });
  }

  /**
   * Opens a panel, and resolves when it is visible. It replaces the current panel, if the user
   * agrees to leave that.
   */
  async openListPanel(id: string): Promise<void> {
    const screen = findScreen('listPanels', id);
    if (!screen) throw refuseUnavailable({ panel: id });
    const { whenShown } = await this.queue(async () => {
      if (this.panel?.id === id) return this.panel;
      await this.panel?.mayLeave();
      return this.show(new OpenPanel(id, screen));
    });
    await whenShown;
  }

  closeListPanel(): Promise<void> {
    return this.queue(async () => {
      if (!this.panel)
        throw namedError('ListPanelError', 'No list panel is open.', { severity: 'NONE' });
      await this.panel.mayLeave();
      this.show(undefined);
    });
  }

  async toggleListPanel(id: string): Promise<{ isOpen: boolean }> {
    const isOpen = this.panel?.id !== id;
    await (isOpen ? this.openListPanel(id) : this.closeListPanel());
    return { isOpen };
  }

  on(event: string, listener: (change: ListPanelChange) => void): Remover {
    return onBroadcast(event, listener);
  }

  /**
   * Asks whether the panel may be closed, for a larger change such as another application. The
   * panel only closes when the caller calls `close`.
   */
  async release(): Promise<PendingLeave> {
    const panel = await this.queue(async () => {
      await this.panel?.mayLeave();
      return this.panel;
    });
    const close = () => {
      if (panel && panel === this.panel) this.show(undefined);
    };
    return { close, keep: () => undefined };
  }

  private show<P extends OpenPanel | undefined>(panel: P): P {
    const former = this.panel;
    former?.end();
    this.panel = panel;
    const tell = (id: string, listPanelState: string) =>
      broadcast(this.LIST_PANEL_STATE_HAS_CHANGED, { panelId: id, listPanelState });
    if (former) tell(former.id, this.CLOSED);
    if (panel) tell(panel.id, this.OPEN);
    return panel;
  }
}

export class OpenPanel extends OpenScreen {
  hosted?: HostedComponent;

  async mayLeave(): Promise<void> {
    await this.hosted?.mayLeave();
  }

  end(): void {
    this.abandon(
      new UserCancellationError(`The list panel ${this.id} was closed before it was there.`),
    );
  }
}
