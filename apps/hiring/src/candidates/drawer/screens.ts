import { closedToLinks, component, type LazyScreen, page } from '@vandrel/framework/manifests';
import type { HireContext } from '../hire/hire-drawer';
import type { NoteContext } from '../notes/note-drawer';
import type { OfferContext } from '../offers/offer-drawer';
import type { Subject } from '../opened/subject';
import type { FeedbackContext } from '../ratings/feedback-drawer';
import type { DocumentContext } from './document-drawer';

/** Somebody who has applied, and what opens from there. */
export const candidateDrawers: Record<string, LazyScreen> = {
  'vandrel.app.candidatemanagement.drawers.candidate': page(() =>
    import('./candidate-drawer').then(({ CandidateDrawer }) => CandidateDrawer),
  ),
  'vandrel.app.candidatemanagement.drawers.candidateDetails': closedToLinks(
    page(() => import('./details-drawer').then(({ DetailsDrawer }) => DetailsDrawer)),
  ),
  'vandrel.app.candidatemanagement.drawers.candidateDocument': closedToLinks(
    page(() => import('./document-drawer').then(({ DocumentDrawer }) => DocumentDrawer)),
  ),
  CandidateDocumentUploadDrawer: closedToLinks(page(() => import('./upload-drawer').then(({ UploadDrawer }) => UploadDrawer))),
  'vandrel.app.candidatemanagement.drawers.candidateHire': closedToLinks(
    page(() => import('../hire/hire-drawer').then(({ HireDrawer }) => HireDrawer)),
  ),
  'vandrel.app.candidatemanagement.drawers.candidateNote': closedToLinks(
    page(() => import('../notes/note-drawer').then(({ NoteDrawer }) => NoteDrawer)),
  ),
  'vandrel.app.candidatemanagement.drawers.cmNoteViewDrawer': closedToLinks(
    page(() => import('../notes/replies-drawer').then(({ RepliesDrawer }) => RepliesDrawer)),
  ),
  'vandrel.app.candidatemanagement.drawers.candidateRating': closedToLinks(
    page(() => import('../ratings/rating-drawer').then(({ RatingDrawer }) => RatingDrawer)),
  ),
  'vandrel.app.candidatemanagement.drawers.candidateFeedback': closedToLinks(
    page(() => import('../ratings/feedback-drawer').then(({ FeedbackDrawer }) => FeedbackDrawer)),
  ),
  'vandrel.app.candidatemanagement.drawers.candidateOffer': closedToLinks(
    page(() => import('../offers/offer-drawer').then(({ OfferDrawer }) => OfferDrawer)),
  ),
};

const pieces = () => import('../tools/standalones');
/** For pages and drawers of other applications. */
export const candidatePieces: Record<string, LazyScreen> = {
  CronofyMeetingCard: component(() => pieces().then(({ CronofyMeetingCard }) => CronofyMeetingCard)),
  CronofySchedulerCard: component(() => pieces().then(({ CronofySchedulerCard }) => CronofySchedulerCard)),
  CronofySchedulerErrorMessageStandalone: component(() =>
    pieces().then(({ CronofySchedulerErrorMessageStandalone }) => CronofySchedulerErrorMessageStandalone),
  ),
  CandidateDocumentDownloadErrorMessageStandalone: component(() =>
    pieces().then(({ CandidateDocumentDownloadErrorMessageStandalone }) => CandidateDocumentDownloadErrorMessageStandalone),
  ),
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.candidatemanagement.drawers.candidateDetails': Subject;
    'vandrel.app.candidatemanagement.drawers.candidateDocument': DocumentContext;
    CandidateDocumentUploadDrawer: Subject;
    'vandrel.app.candidatemanagement.drawers.candidateHire': HireContext;
    'vandrel.app.candidatemanagement.drawers.candidateNote': NoteContext;
    'vandrel.app.candidatemanagement.drawers.cmNoteViewDrawer': Required<NoteContext>;
    'vandrel.app.candidatemanagement.drawers.candidateRating': Subject;
    'vandrel.app.candidatemanagement.drawers.candidateFeedback': FeedbackContext;
    'vandrel.app.candidatemanagement.drawers.candidateOffer': OfferContext;
  }
}
