import {
  type LazyScreen,
  lazyHostedComponent,
  lazyScreen,
  openToLinks,
} from '@vandrel/framework/manifests';
import type { HireDrawerContext } from '../hire/hire-drawer';
import type { NoteDrawerContext } from '../notes/note-drawer';
import type { OfferDrawerContext } from '../offers/offer-drawer';
import type { CandidateSubject } from '../opened/subject';
import type { FeedbackDrawerContext } from '../ratings/feedback-drawer';
import type { DocumentDrawerContext } from './document-drawer';

export const candidateDrawers: Record<string, LazyScreen> = {
  'vandrel.app.candidatemanagement.drawers.candidate': openToLinks(
    lazyScreen(() => import('./candidate-drawer'), 'CandidateDrawer'),
  ),
  'vandrel.app.candidatemanagement.drawers.candidateDetails': lazyScreen(
    () => import('./details-drawer'),
    'DetailsDrawer',
  ),
  'vandrel.app.candidatemanagement.drawers.candidateDocument': lazyScreen(
    () => import('./document-drawer'),
    'DocumentDrawer',
  ),
  CandidateDocumentUploadDrawer: lazyScreen(() => import('./upload-drawer'), 'UploadDrawer'),
  'vandrel.app.candidatemanagement.drawers.candidateHire': lazyScreen(
    () => import('../hire/hire-drawer'),
    'HireDrawer',
  ),
  'vandrel.app.candidatemanagement.drawers.candidateNote': lazyScreen(
    () => import('../notes/note-drawer'),
    'NoteDrawer',
  ),
  'vandrel.app.candidatemanagement.drawers.cmNoteViewDrawer': lazyScreen(
    () => import('../notes/replies-drawer'),
    'RepliesDrawer',
  ),
  'vandrel.app.candidatemanagement.drawers.candidateRating': lazyScreen(
    () => import('../ratings/rating-drawer'),
    'RatingDrawer',
  ),
  'vandrel.app.candidatemanagement.drawers.candidateFeedback': lazyScreen(
    () => import('../ratings/feedback-drawer'),
    'FeedbackDrawer',
  ),
  'vandrel.app.candidatemanagement.drawers.candidateOffer': lazyScreen(
    () => import('../offers/offer-drawer'),
    'OfferDrawer',
  ),
};

const standalones = () => import('../tools/standalones');
/** Components that other applications use. */
export const candidateComponents: Record<string, LazyScreen> = {
  CronofyMeetingCard: lazyHostedComponent(standalones, 'CronofyMeetingCard'),
  CronofySchedulerCard: lazyHostedComponent(standalones, 'CronofySchedulerCard'),
  CronofySchedulerErrorMessageStandalone: lazyHostedComponent(
    standalones,
    'CronofySchedulerErrorMessageStandalone',
  ),
  CandidateDocumentDownloadErrorMessageStandalone: lazyHostedComponent(
    standalones,
    'CandidateDocumentDownloadErrorMessageStandalone',
  ),
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.candidatemanagement.drawers.candidateDetails': CandidateSubject;
    'vandrel.app.candidatemanagement.drawers.candidateDocument': DocumentDrawerContext;
    CandidateDocumentUploadDrawer: CandidateSubject;
    'vandrel.app.candidatemanagement.drawers.candidateHire': HireDrawerContext;
    'vandrel.app.candidatemanagement.drawers.candidateNote': NoteDrawerContext;
    'vandrel.app.candidatemanagement.drawers.cmNoteViewDrawer': Required<NoteDrawerContext>;
    'vandrel.app.candidatemanagement.drawers.candidateRating': CandidateSubject;
    'vandrel.app.candidatemanagement.drawers.candidateFeedback': FeedbackDrawerContext;
    'vandrel.app.candidatemanagement.drawers.candidateOffer': OfferDrawerContext;
  }
}
