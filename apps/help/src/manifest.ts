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
 * Where things are in this application:
 *
 * - `records`: what the services of help answer.
 * - `center`: articles, guides and their search, which others may also open by name.
 * - `contacts`: whom a company may turn to, live chat with them, and HR questions.
 * - `conversation`: the talk with the assistant, which its pane in help (`assistant`) and the window beside the page (`chat`) show.
 * - `tickets`: what a company has asked of the firm's support, and how it goes.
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
