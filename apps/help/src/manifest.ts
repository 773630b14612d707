import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, component, openToLinks, page } from '@vandrel/framework/manifests';
import { helpPanes } from './records/codes';

const assistant = page(() => import('./assistant/assistant-pane'), 'AssistantPane');
const centerPane = page(() => import('./center/places'), 'CenterPane');
const center = page(() => import('./center/places'), 'HelpCenterApplication');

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
    TicketManagementApp: component(() => import('./tickets/ticket-app'), 'TicketManagementApp'),
  },
  helpPanes: {
    [helpPanes.home]: centerPane,
    [helpPanes.article]: centerPane,
    [helpPanes.assistant]: assistant,
    [helpPanes.loginAssistant]: assistant,
    [helpPanes.consumerAssistant]: assistant,
  },
  components: {
    HomeViewStandalone: component(() => import('./center/standalones'), 'HomeViewStandalone'),
    SearchResultsViewStandalone: component(() => import('./center/standalones'), 'SearchResultsViewStandalone'),
    ArticleViewStandalone: component(() => import('./center/standalones'), 'ArticleViewStandalone'),
    GuideViewStandalone: component(() => import('./center/standalones'), 'GuideViewStandalone'),
    DefaultHelpOverlayContent: page(() => import('./contacts/overlay-content'), 'HelpOverlayContent'),
    QuonChat: component(() => import('./chat/quon-chat'), 'QuonChat'),
    HrRepliesComponent: component(() => import('./contacts/hr-replies'), 'HrRepliesComponent'),
  },
  drawers: {
    'vandrel.app.drawer.securityInformation': openToLinks(page(() => import('./contacts/security-drawer'), 'SecurityInformationDrawer')),
  },
};
