import { DrawerManager, drawerTargets } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { findOrFetchScreen, type ScreenKind } from '@vandrel/framework/manifests';
import { htmlregistry } from '@vandrel/framework/page';
import { ListPanelManager } from '@vandrel/framework/panels';
import { Tracker } from '@vandrel/framework/tracking';
import { isChatPane, showHelpPane } from '@vandrel/quon/openers';
import { quon } from '@vandrel/quon/quon';
import type { FollowedLink, LinkContext } from './followed-link';

/** The consumer chat reads there what a link was about, when it has left the address. */
const keptAs = 'vandrel.app.quonbot.consumer';

/** Only what this deployment lists can be opened from outside, and only if there is a screen for it; of drawers, one that is `openToLinks`. */
async function isOffered(listed: Record<string, unknown>, kind: ScreenKind, id: string, screenId = id): Promise<boolean> {
  const screen = (await findOrFetchScreen(kind, id)) ?? (await findOrFetchScreen(kind, screenId));
  return Object.hasOwn(listed, id) && screen !== undefined && (kind !== 'drawers' || screen.isOpenToLinks === true);
}

/** Not waited for: the chat's code may come long after everything else. Anybody can write a link: its message is the user's to send. */
function launchChat(context: LinkContext | undefined) {
  const { message, ...rest } = context ?? {};
  quon.api.loadChatDialog(message ? { ...rest, draft: `${message}` } : context).catch((error) => Tracker.errors.log(error));
}

/** What a link can open over an application. */
export class LinkOpener {
  static readonly registeredName = 'LinkOpenings';
  private readonly panels = inject(ListPanelManager);
  private readonly drawers = inject(DrawerManager);
  private readonly storage = inject(LocalStorage);

  /** In this order: some drawers use what their list panel has read. */
  readonly openers = [
    (link: FollowedLink) => this.openChat(link),
    (link: FollowedLink) => this.openHelpPane(link),
    (link: FollowedLink) => this.openPanel(link),
    (link: FollowedLink) => this.openDrawer(link),
  ];

  private openChat(link: FollowedLink) {
    if (link.text('chat')) launchChat(link.context('chatContext'));
  }

  private async openHelpPane(link: FollowedLink) {
    const id = link.text('bulldozer');
    if (!id) return;
    const context = link.context('bulldozerContext');
    if (isChatPane(id)) {
      launchChat(context ?? link.context('chatContext'));
      return;
    }
    const { fabContexts } = htmlregistry;
    if (!(await isOffered(fabContexts, 'helpPanes', id, fabContexts[id]?.module.name))) {
      link.isInvalid = true;
      return;
    }
    this.storage.set(`${keptAs}.bulldozer`, id);
    this.storage.set(`${keptAs}.bulldozerContext`, link.text('bulldozerContext') || undefined);
    await showHelpPane(id, context, 'DeepLinkUrlHandler', { dimension173: 'Implicit', dimension185: 'Deep Link' });
  }

  private async openPanel(link: FollowedLink) {
    const id = link.text('panel');
    if (!id) return;
    if (await isOffered(htmlregistry.listPanels, 'listPanels', id)) await this.panels.openListPanel(id);
    else link.isInvalid = true;
  }

  private async openDrawer(link: FollowedLink) {
    const id = link.text('drawer');
    if (!id) return;
    const context = link.context('drawerContext');
    const isContextLost = link.text('drawerContext') !== '' && !context;
    if (isContextLost || !(await isOffered(htmlregistry.drawers, 'drawers', id))) {
      link.isInvalid = true;
      return;
    }
    const target = drawerTargets.find((one) => one === context?.['drawerType']) ?? this.drawers.LIST_PANEL_DRAWER;
    await this.drawers.navigateCheckAndCloseAll();
    await this.drawers.openDrawer(id, target, context);
  }
}
