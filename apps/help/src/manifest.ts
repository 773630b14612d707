import { bilingual } from '@vandrel/framework/locale';
import {
  type AppManifest,
  lazyHostedComponent,
  lazyScreen,
  openToLinks,
} from '@vandrel/framework/manifests';
import { helpPaneIds } from './records/codes';

const assistant = lazyScreen(() => import('./assistant/assistant-pane'), 'AssistantPane');
const centerPane = lazyScreen(() => import('./center/places'), 'CenterPane');
const center = lazyScreen(() => import('./center/places'), 'HelpCenterApplication');

/**
 * The folders of this application:
 *
 * - `records`: the records of the services.
 * - `center`: articles, guides and their search. Other applications can open its views by name.
 * - `contacts`: the people who support a company, live chat and HR questions.
 * - `conversation`: the conversation with the assistant. `assistant` shows it in a help pane, `chat`
 *   in the window beside the page.
 * - `tickets`: support tickets.
 */
export const manifest: AppManifest = {
  texts: [
    bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') }),
    bilingual({ en: () => import('./chat/texts/en'), es: () => import('./chat/texts/es') }),
    bilingual({ en: () => import('./tickets/texts/en'), es: () => import('./tickets/texts/es') }),
  ],
  applications: {
    HLP_CTR_ADM: center,
    HelpCenterAdmApp: center,
    TicketManagementApp: lazyHostedComponent(
      () => import('./tickets/ticket-app'),
      'TicketManagementApp',
    ),
  },
  helpPanes: {
    [helpPaneIds.home]: centerPane,
    [helpPaneIds.article]: centerPane,
    [helpPaneIds.assistant]: assistant,
    [helpPaneIds.loginAssistant]: assistant,
    [helpPaneIds.consumerAssistant]: assistant,
  },
  components: {
    HomeViewStandalone: lazyHostedComponent(
      () => import('./center/standalones'),
      'HomeViewStandalone',
    ),
    SearchResultsViewStandalone: lazyHostedComponent(
      () => import('./center/standalones'),
      'SearchResultsViewStandalone',
    ),
    ArticleViewStandalone: lazyHostedComponent(
      () => import('./center/standalones'),
      'ArticleViewStandalone',
    ),
    GuideViewStandalone: lazyHostedComponent(
      () => import('./center/standalones'),
      'GuideViewStandalone',
    ),
    DefaultHelpOverlayContent: lazyScreen(
      () => import('./contacts/overlay-content'),
      'HelpOverlayContent',
    ),
    QuonChat: lazyHostedComponent(() => import('./chat/quon-chat'), 'QuonChat'),
    HrRepliesComponent: lazyHostedComponent(
      () => import('./contacts/hr-replies'),
      'HrRepliesComponent',
    ),
  },
  drawers: {
    'vandrel.app.drawer.securityInformation': openToLinks(
      lazyScreen(() => import('./contacts/security-drawer'), 'SecurityInformationDrawer'),
    ),
  },
};
