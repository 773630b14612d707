import type { DrawerId } from '@vandrel/framework/drawers';
import { portalAnalytics } from './portal/portal-analytics';
import type { Key as PortalKey } from './portal/texts/en';
import { preferenceAnalytics } from './preference-analytics';
import type { Key as QuestionnaireKey } from './questionnaires/texts/en';

/** The context of each drawer that opens from a card. */
export interface PreferenceDrawerContext {
  caid: string;
}
export interface PreferenceCard {
  title: string;
  text: string;
  icon: string;
  drawer: DrawerId;
  trackOpen?(): void;
}

/** The cards in the drawer with a company's hiring preferences. */
export const cards: readonly PreferenceCard[] = [
  {
    title: 'process.templates',
    text: 'process.templates.text',
    icon: 'quon-g-app-glyph-hiring',
    drawer: 'vandrel.app.candidatemanagement.drawers.hiringTemplates',
    trackOpen: preferenceAnalytics.openTemplates,
  },
  {
    title: 'questionnaires' satisfies QuestionnaireKey,
    text: 'questionnaires.text',
    icon: 'quon-g-app-glyph-documents',
    drawer: 'vandrel.app.candidatemanagement.drawers.questionnaires',
  },
  {
    title: 'portal' satisfies PortalKey,
    text: 'portal.text',
    icon: 'quon-g-app-glyph-company',
    drawer: 'vandrel.app.candidatemanagement.drawers.jobPortal',
    trackOpen: portalAnalytics.openFromCard,
  },
];
