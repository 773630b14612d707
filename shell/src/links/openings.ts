import { DrawerManager, drawerTargets } from '@vandrel/framework/drawers';
import { EventingService, topics } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { findScreen, type ScreenKind } from '@vandrel/framework/manifests';
import { type HelpPane, htmlregistry } from '@vandrel/framework/page';
import { ListPanelManager } from '@vandrel/framework/panels';
import { FeatureSwitchService } from '@vandrel/framework/switches';
import { ChatLauncher } from './chat';
import type { Link } from './link';

const namespace = 'DeepLinkUrlHandler';
/** A help pane that has become the chat dialog, where that is switched on. */
const consumerChat = 'vandrel.app.quonbot.consumer';

/** Only what this deployment lists can be opened from outside, and only if there is a screen for it. */
function isOffered(listed: Record<string, unknown>, kind: ScreenKind, id: string, screenId = id): boolean {
  return Object.hasOwn(listed, id) && Boolean(findScreen(kind, id) ?? findScreen(kind, screenId));
}

/** What a link can open over an application. */
export class LinkOpenings {
  static readonly registeredName = 'LinkOpenings';

  constructor(
    private readonly chat = inject(ChatLauncher),
    private readonly eventing = inject(EventingService),
    private readonly panels = inject(ListPanelManager),
    private readonly drawers = inject(DrawerManager),
    private readonly storage = inject(LocalStorage),
    private readonly switches = inject(FeatureSwitchService),
  ) {}

  /** In this order: some drawers use what their list panel has read. */
  readonly all = [
    (link: Link) => this.openChat(link),
    (link: Link) => this.openHelpPane(link),
    (link: Link) => this.openPanel(link),
    (link: Link) => this.openDrawer(link),
  ];

  private openChat(link: Link) {
    if (link.text('chat')) this.chat.launch(link.context('chatContext'));
  }

  private async openHelpPane(link: Link) {
    const id = link.text('bulldozer');
    if (!id) return;
    const context = link.context('bulldozerContext');
    if (id === consumerChat && this.switches.isActive('NEW_QUON_CHAT_UI_TOGGLE')) {
      this.chat.launch(context ?? link.context('chatContext'));
      return;
    }
    const { fabContexts } = htmlregistry;
    if (!isOffered(fabContexts, 'helpPanes', id, fabContexts[id]?.module.name)) {
      link.isInvalid = true;
      return;
    }
    const pane: HelpPane = Object.assign(fabContexts[id]!, { context });
    // The consumer chat reads them when the link has left the address.
    this.storage.set(`${consumerChat}.bulldozer`, id);
    this.storage.set(`${consumerChat}.bulldozerContext`, link.text('bulldozerContext') || undefined);
    await this.eventing.announce(namespace, topics.VANDREL_HELPCENTER_LOAD, pane);
    const gaPayload = { dimension173: 'Implicit', dimension185: 'Deep Link' };
    await this.eventing.announce(namespace, topics.VANDREL_HELPCENTER_SHOW, { gaPayload });
  }

  private async openPanel(link: Link) {
    const id = link.text('panel');
    if (!id) return;
    if (isOffered(htmlregistry.listPanels, 'listPanels', id)) await this.panels.openListPanel(id);
    else link.isInvalid = true;
  }

  private async openDrawer(link: Link) {
    const id = link.text('drawer');
    if (!id) return;
    const context = link.context('drawerContext');
    const isContextLost = link.text('drawerContext') !== '' && !context;
    if (isContextLost || !isOffered(htmlregistry.drawers, 'drawers', id)) {
      link.isInvalid = true;
      return;
    }
    const target = drawerTargets.find((one) => one === context?.['drawerType']) ?? this.drawers.LIST_PANEL_DRAWER;
    await this.drawers.navigateCheckAndCloseAll();
    await this.drawers.openDrawer(id, target, context);
  }
}
