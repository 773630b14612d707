import './contacts.css';
import { standardFormatName } from '@vandrel/core/person-name';
import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { DeviceProfile } from '@vandrel/framework/device';
import { openDialog } from '@vandrel/framework/dialogs';
import { EventingService, topics } from '@vandrel/framework/eventing';
import { followLink } from '@vandrel/framework/follow-link';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { LocaleService, translator } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import { htmlregistry, pageVariables } from '@vandrel/framework/page';
import type { Place } from '@vandrel/framework/place';
import { Tracker } from '@vandrel/framework/tracking';
import { userInfo } from '@vandrel/framework/user';
import { quon } from '@vandrel/quon/quon';
import { observer } from 'mobx-react-lite';
import { Conversation } from '../conversation/conversation';
import { helpPaneIds } from '../records/codes';
import type { Key } from '../texts/en';
import { TicketsButton } from '../tickets/tickets-button';
import { CompanyContacts, isAccountant } from './contacts';
import { hasLiveChat, launchWebChat } from './live-chat';
import { ContactDialog, ContactInfo } from './support-info';

const textOf = translator<Key>();

const { VITE_ADMIN_TRAINING, VITE_EMPLOYEE_TRAINING } = import.meta.env;

/** The state of the help menu, with the support contacts and the ways to get help. */
class DefaultHelpOverlayContentController {
  private readonly eventing = inject(EventingService);
  userList = new CompanyContacts(undefined);
  private company: Place['company'] = undefined;
  readonly chatting = new Action(() => this.goToWebChat());

  constructor() {
    observed(this);
  }

  connect({ company }: Place) {
    this.company = company;
    this.userList = new CompanyContacts(company);
  }

  private get isAdmin() {
    return inject(GlobalStateService).getState().mode === 'admin';
  }
  /** Apple doesn't allow apps to link to products that are sold outside its store. */
  get trainingURL(): string | undefined {
    if (DeviceProfile.isNative && DeviceProfile.isIPhone) return undefined;
    return (this.isAdmin ? VITE_ADMIN_TRAINING : VITE_EMPLOYEE_TRAINING) || undefined;
  }
  /** The group of agents who answer the chat. */
  private get agentGroup(): string | undefined {
    if (isAccountant(this.company)) return pageVariables.get('webChatCpaSkill');
    return pageVariables.get(this.isAdmin ? 'webChatAdminSkill' : 'webChatEmployeeSkill');
  }

  async openQuonAssistant(): Promise<void> {
    Tracker.events.fire('Get Help: Initiate', {
      category: 'Help',
      label: 'Start Quon Assistant Chat Session',
      dimension31: 'Help',
      dimension32: Tracker.static.getContext('screen'),
      dimension92: 'Help: Quon Assistant',
      dimension107: 'Help Menu',
    });
    const pane = htmlregistry.fabContexts[helpPaneIds.assistant];
    if (!pane) return;
    try {
      await this.eventing.announce(
        'DefaultHelpOverlayContentController',
        topics.VANDREL_HELPCENTER_SHOW,
        pane,
      );
      // The menu may have closed itself when the assistant took the focus. The event toggles it, so
      // it would open again.
      if (!document.body.classList.contains('help-overlay-open')) return;
      await this.eventing.announce('toggleHelpOverlay', 'VANDREL_TOGGLE_HELP_OVERLAY');
    } catch {
      // If the assistant doesn't open, the menu stays open with the other ways to get help.
    }
  }

  launchContact(): void {
    void openDialog(ContactDialog, this.userList, { plain: false, showClose: true });
    this.track('Having Trouble');
  }

  goToUrl(address: string, trackingKey: Key): void {
    this.track(textOf(trackingKey));
    followLink(address);
  }

  private goToWebChat() {
    const { mode, app } = inject(GlobalStateService).getState();
    const { firstName, lastName, email, accountType } = userInfo();
    this.track('Live Chat');
    return launchWebChat({
      personName: standardFormatName(firstName, lastName),
      userType: mode,
      productLocation: app?.name ?? 'NO_APP_SELECTED',
      email,
      clientId: this.company?.displayId,
      accountType,
      branch: this.company?.getClientPlatformGroup().branch,
      language: inject(LocaleService).getLocaleId(),
      source: this.agentGroup,
    });
  }

  private track(label: string) {
    const { app } = inject(GlobalStateService).getState();
    Tracker.events.fire('Sub-Navigation', {
      category: 'Help',
      tags: ['icon'],
      label,
      dimension32: app?.name ?? 'No app selected yet.',
    });
  }
}

export const HelpOverlayContent = observer(function HelpOverlayContent() {
  const overlay = useController(() => new DefaultHelpOverlayContentController());
  const { userList, trainingURL, chatting } = overlay;
  const hasAssistant =
    Object.hasOwn(htmlregistry.fabContexts, helpPaneIds.assistant) &&
    !inject(Conversation).hasNoAssistant;
  const openSecurityInformation = () =>
    void quon.api
      .loadDrawer('vandrel.app.drawer.securityInformation')
      .catch((error) => quon.tracker.error(error));
  return (
    <div className="qel-panel-body help-overlay">
      <ContactInfo contacts={userList} />
      <div className="help-overlay-ways">
        {hasAssistant && (
          <QelButton
            icon="chat-chatbot"
            text="help.askAssistant"
            onClick={() => void overlay.openQuonAssistant()}
          />
        )}
        {hasLiveChat() && (
          <QelButton
            text="help.liveChat"
            loading={chatting.isRunning}
            onClick={() => void chatting.run()}
          />
        )}
        {trainingURL && (
          <QelButton
            kind="tertiary"
            icon="link-out"
            text="help.training"
            onClick={() => overlay.goToUrl(trainingURL, 'help.training')}
          />
        )}
        {DeviceProfile.isNative && (
          <QelButton kind="tertiary" text="help.security.title" onClick={openSecurityInformation} />
        )}
        <TicketsButton />
        <QelButton kind="tertiary" text="help.trouble" onClick={overlay.launchContact} />
      </div>
    </div>
  );
});
