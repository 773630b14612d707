import { component, type LazyScreen, openToLinks, page } from '@vandrel/framework/manifests';
import type { HireContext } from '../hire/hire-drawer';
import type { NoteContext } from '../notes/note-drawer';
import type { OfferContext } from '../offers/offer-drawer';
import type { Subject } from '../opened/subject';
import type { FeedbackContext } from '../ratings/feedback-drawer';
import type { DocumentContext } from './document-drawer';

/** Somebody who has applied, and what opens from there. */
export const candidateDrawers: Record<string, LazyScreen> = {
  'vandrel.app.candidatemanagement.drawers.candidate': openToLinks(page(() => import('./candidate-drawer'), 'CandidateDrawer')),
  'vandrel.app.candidatemanagement.drawers.candidateDetails': page(() => import('./details-drawer'), 'DetailsDrawer'),
  'vandrel.app.candidatemanagement.drawers.candidateDocument': page(() => import('./document-drawer'), 'DocumentDrawer'),
  CandidateDocumentUploadDrawer: page(() => import('./upload-drawer'), 'UploadDrawer'),
  'vandrel.app.candidatemanagement.drawers.candidateHire': page(() => import('../hire/hire-drawer'), 'HireDrawer'),
  'vandrel.app.candidatemanagement.drawers.candidateNote': page(() => import('../notes/note-drawer'), 'NoteDrawer'),
  'vandrel.app.candidatemanagement.drawers.cmNoteViewDrawer': page(() => import('../notes/replies-drawer'), 'RepliesDrawer'),
  'vandrel.app.candidatemanagement.drawers.candidateRating': page(() => import('../ratings/rating-drawer'), 'RatingDrawer'),
  'vandrel.app.candidatemanagement.drawers.candidateFeedback': page(() => import('../ratings/feedback-drawer'), 'FeedbackDrawer'),
  'vandrel.app.candidatemanagement.drawers.candidateOffer': page(() => import('../offers/offer-drawer'), 'OfferDrawer'),
};

const pieces = () => import('../tools/standalones');
/** For pages and drawers of other applications. */
export const candidatePieces: Record<string, LazyScreen> = {
  CronofyMeetingCard: component(pieces, 'CronofyMeetingCard'),
  CronofySchedulerCard: component(pieces, 'CronofySchedulerCard'),
  CronofySchedulerErrorMessageStandalone: component(pieces, 'CronofySchedulerErrorMessageStandalone'),
  CandidateDocumentDownloadErrorMessageStandalone: component(pieces, 'CandidateDocumentDownloadErrorMessageStandalone'),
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
