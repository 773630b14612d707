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

/**
 * The storage key under which the chat finds the context of a link, after it was removed from the
 * URL.
 */
const storageKey = 'vandrel.app.quonbot.consumer';

/**
 * Returns whether a link may open this. It must be listed in the registry, and there must be a
 * screen for it. A drawer must also have `isOpenToLinks`.
 */
async function isOffered(
  listed: Record<string, unknown>,
  kind: ScreenKind,
  id: string,
  screenId = id,
): Promise<boolean> {
  const screen = (await findOrFetchScreen(kind, id)) ?? (await findOrFetchScreen(kind, screenId));
  return (
    Object.hasOwn(listed, id) &&
    screen !== undefined &&
    (kind !== 'drawers' || screen.isOpenToLinks === true)
  );
}

/**
 * Opens the chat. Nothing waits for it, because its code is loaded last. A message in the link only
 * becomes a draft, because anybody can create such a link.
 */
function launchChat(context: LinkContext | undefined) {
  const { message, ...rest } = context ?? {};
  const chatContext = message ? { ...rest, draft: `${message}` } : context;
  quon.api.loadChatDialog(chatContext).catch((error) => Tracker.errors.log(error));
}

/** Opens what a link shows on top of an application. */
export class LinkOpener {
  static readonly registeredName = 'LinkOpenings';
  private readonly panels = inject(ListPanelManager);
  private readonly drawers = inject(DrawerManager);
  private readonly storage = inject(LocalStorage);

  /** The order matters: some drawers use data that their list panel has loaded. */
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
    const moduleName = fabContexts[id]?.module.name;
    const isAvailable = await isOffered(fabContexts, 'helpPanes', id, moduleName);
    if (!isAvailable) {
      link.isInvalid = true;
      return;
    }
    this.storage.set(`${storageKey}.bulldozer`, id);
    this.storage.set(`${storageKey}.bulldozerContext`, link.text('bulldozerContext') || undefined);
    await showHelpPane(id, context, 'DeepLinkUrlHandler', {
      dimension173: 'Implicit',
      dimension185: 'Deep Link',
    });
  }

  private async openPanel(link: FollowedLink) {
    const id = link.text('panel');
    if (!id) return;
    const isAvailable = await isOffered(htmlregistry.listPanels, 'listPanels', id);
    if (isAvailable) await this.panels.openListPanel(id);
    else link.isInvalid = true;
  }

  private async openDrawer(link: FollowedLink) {
    const id = link.text('drawer');
    if (!id) return;
    const context = link.context('drawerContext');
    const isContextInvalid = link.text('drawerContext') !== '' && !context;
    const canOpen = !isContextInvalid && (await isOffered(htmlregistry.drawers, 'drawers', id));
    if (!canOpen) {
      link.isInvalid = true;
      return;
    }
    const target =
      drawerTargets.find((one) => one === context?.['drawerType']) ??
      this.drawers.LIST_PANEL_DRAWER;
    await this.drawers.navigateCheckAndCloseAll();
    await this.drawers.openDrawer(id, target, context);
  }
}
