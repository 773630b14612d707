import { daysBetween, today } from '@vandrel/core/day';
import { analytics, outcome } from '@vandrel/framework/analytics';
import { category, common } from '../analytics/areas';
import type {
  AnsweredSection,
  AssignedAssessment,
  CompletedAssessment,
  PeerAssignment,
  PeersOfReviewee,
  RevieweeAssessment,
} from '../data/assessments';
import type { Review, ScheduleType } from '../data/review-records';
import { dayIn } from '../reviews/model/local-time';
import { isWeighted, questionsIn } from '../reviews/model/scoring';
import { capital, kindWord, questionSummary, reviewersWord, weighting } from '../reviews/reports/words';

const performance = `${category}: Performance`;
const details = `${performance}: Employee Performance Review`;
const reviewCount = (count: number) => `${count} ${count === 1 ? 'Review' : 'Reviews'}`;

const frequencies: Partial<Record<ScheduleType | 'ongoing', string>> = {
  instance: 'One Time',
  anniversaryInstance: 'One Time',
  newHire: 'One Time',
  quarterly: 'Quarterly',
  monthly: 'Monthly',
  yearly: 'Yearly',
  anniversaryYearly: 'Yearly',
};
/** Of the review for which peers are chosen. */
const peerFacts = ({ review }: PeerAssignment) => {
  const { title, status, schedules } = review;
  return {
    75: title,
    127: reviewersWord((['manager', 'self', 'peer'] as const).filter((type) => schedules[type])),
    147: capital(status),
    163: `${kindWord(schedules.scheduleType)} Review`,
    187: frequencies[schedules.scheduleType] ?? '',
  };
};
/** With the blanks by which the reports are read. */
const from = (isEmployee: boolean) => (isEmployee ? ' ' : ' Assigned to Me: ');
const peers = (isEmployee: boolean) => `${performance}:${from(isEmployee)}`;

const completedFacts = ({ reviewType, reviewTitle, reviewee, sections }: CompletedAssessment) => {
  const questions = questionsIn({ sections });
  return {
    32: `${details}: ${capital(reviewType)} Review Details`,
    34: 'Button',
    75: reviewTitle,
    93: `${questions.length} Review Questions Displayed`,
    99: `${questions.length} Questions in Review`,
    154: questionSummary(questions),
    167: reviewee.weId,
    172: weighting(isWeighted({ sections })),
  };
};

/** What a report tells of the review in which somebody reads what has been said. */
export interface ReadReview extends Pick<Review, 'title' | 'status'> {
  scheduleType?: ScheduleType | 'ongoing';
  /** It was found among all reviews of one person. */
  isOfPerson?: boolean;
}

/** What waits for somebody, and what becomes of it. */
export const assessmentReports = analytics(common, {
  peersToChooseLoaded: (dashboard: string, isDone: boolean, count: number) => ({
    action: 'Tile Load',
    label: 'Assign Peer Review',
    32: dashboard,
    33: outcome(isDone),
    93: count,
  }),
  toAcknowledgeLoaded: (pageOfOrigin: string, isDone: boolean, count: number) => ({
    action: 'Tile Load',
    label: 'Reviews to Acknowledge',
    32: pageOfOrigin,
    33: outcome(isDone),
    93: reviewCount(count),
    107: 'Reviews to Acknowledge Card',
  }),
  openToAcknowledge: (view: string, title: string, count: number, color: string) => ({
    action: 'View Employee Performance Review Details',
    label: 'Manager Review',
    32: `${performance}${view}`,
    75: title,
    92: `${details}: Manager Review Details`,
    93: reviewCount(count),
    107: 'Reviews to Acknowledge Card',
    193: color,
  }),
  openReview: (
    { reviewType, endDate, assessmentId, reviewee }: RevieweeAssessment,
    all: readonly RevieweeAssessment[],
    { title, status, scheduleType, isOfPerson }: ReadReview,
    button: string,
  ) => {
    const type = capital(reviewType);
    const ofManager = reviewType === 'manager' && {
      32: details,
      92: `${details}: Manager Review Details`,
      93: reviewCount(all.length),
      107: 'Review Summary Drawer',
      187: frequencies[scheduleType ?? 'ongoing'] ?? '',
      193: 'No Alert',
    };
    return {
      action: 'View Employee Performance Review Details',
      label: `${type} Review`,
      68: `${daysBetween(dayIn(endDate) ?? today(), today())} Days`,
      75: title,
      127: reviewersWord(all.map((one) => one.reviewType)),
      ...(isOfPerson
        ? { 31: `${category}, People`, 167: assessmentId }
        : {
            32: details,
            77: 'WEID',
            92: `${details}: ${type} Review Details`,
            147: status,
            163: `${kindWord(scheduleType)} Review`,
            167: reviewee.weId,
            170: button,
            187: frequencies[scheduleType ?? 'ongoing'] ?? '',
          }),
      ...ofManager,
    };
  },
  submit: (place: string, assigned: AssignedAssessment, prompt: string, sections: readonly AnsweredSection[]) => {
    const questions = questionsIn({ sections: [...sections] });
    return {
      action: 'Fill Out Review: Save',
      label: 'Review Submitted',
      32: place,
      34: 'Button',
      68: `${assigned.daysUntilDue} Days Left`,
      70: prompt,
      75: assigned.reviewTitle,
      77: 'weId',
      92: `${performance}: Assigned to Me`,
      93: `${questions.length} Review Questions Displayed`,
      99: `${questions.length} Questions in Review`,
      147: assigned.status,
      154: questionSummary(questions),
      167: assigned.reviewee.weId,
      170: 'Yes, Submit',
      172: weighting(isWeighted({ sections })),
      187: undefined,
      197: '100%',
      200: 'Complete Performance Review',
    };
  },
  print: (one: CompletedAssessment) => ({
    action: 'Download File(s)',
    label: 'Performance Review',
    ...completedFacts(one),
    74: 'PDF',
    77: 'weId',
    170: 'Print',
  }),
  reopen: (one: CompletedAssessment, isDone: boolean) => ({
    action: 'Reopen Performance Review',
    label: capital(one.reviewType),
    ...completedFacts(one),
    33: outcome(isDone),
    77: 'weid',
    147: one.status,
    170: 'Reopen',
  }),
  askedToAcknowledge: (due: string, color: string) => ({
    action: 'Notification Displayed',
    label: 'Your acknowledgment is required',
    32: `${details}: Manager Review Details`,
    106: `Your acknowledgment is required at the end of this review by ${due}.`,
    107: 'Review Details Drawer',
    193: color,
  }),
  acknowledge: (title: string, hasComment: boolean, isDone: boolean, days: number, color: string) => ({
    action: 'Acknowledge Performance Review',
    label: hasComment ? 'Comment Included' : 'Comment Not Included',
    32: `${details}: Manager Review Details`,
    33: outcome(isDone),
    68: `${days} Days until Acknowledgment Due`,
    75: title,
    107: 'Review Details Drawer',
    193: color,
  }),
});

interface Flyout {
  chosen: number;
  /** Somebody has searched in it. */
  hasSearched?: boolean;
}
const present = (hasSearched = false) => `Search / Filter Present: ${hasSearched ? 'Yes' : 'No'}`;

/** Peers that are chosen for somebody. */
export const peerReports = analytics(common, {
  open: (one: PeerAssignment, isEmployee: boolean) => ({
    action: 'Assign Peer Reviewers: Initiate',
    label: 'Open Assign Peer Reviewers Drawer',
    ...peerFacts(one),
    32: `${peers(isEmployee)}Assign Peer Reviewers`,
    92: `${peers(isEmployee)}Assign Peer Reviewers`,
    93: 1,
  }),
  leave: (one: PeerAssignment, isEmployee: boolean, chosen: readonly PeersOfReviewee[], savedBy?: string) => {
    const isSave = savedBy !== undefined;
    const button = isSave ? 'Save' : 'Cancel';
    return {
      action: `Assign Peer Reviewers: ${button}`,
      ...(isSave && { label: `${chosen.length} of ${one.totalReviewees} Peers Assigned`, 38: savedBy }),
      ...peerFacts(one),
      32: `${peers(isEmployee)}Assign Peer Reviewers`,
      34: 'Button',
      35: chosen.flatMap(({ reviewers }) => reviewers.WEIds).length,
      92: `${peers(isEmployee)}Peer Reviews Drawer`,
      93: `${chosen.length} Reviewees`,
      170: button,
      172: weighting(Object.values(one.review.definitions).some(isWeighted)),
    };
  },
  fold: (one: PeerAssignment, isEmployee: boolean, isOpen: boolean) => ({
    action: 'Assign Peer Reviewers: Selections',
    label: `${isOpen ? 'Expand' : 'Collapse'} Peer Review Questions`,
    ...peerFacts(one),
    32: `${peers(isEmployee)}Peer Reviews Drawer: Assign Peer Reviewers`,
    93: `${questionsIn(one.review.definitions.peer!).length} Review Questions Displayed`,
  }),
  openPeople: (one: PeerAssignment, isEmployee: boolean, { chosen }: Flyout) => ({
    action: 'Assign Peer Reviewers: Selections',
    label: 'Open Reviewers Flyout',
    ...peerFacts(one),
    32: `${peers(isEmployee)}Assign Peer Reviewers`,
    34: 'Hyperlink',
    35: chosen,
    170: chosen > 0 ? 'Edit' : '+ Add',
  }),
  closePeople: (one: PeerAssignment, isEmployee: boolean, { chosen, hasSearched }: Flyout, available: number, isSelect: boolean) => ({
    action: 'Assign Peer Reviewers: Selections',
    label: isSelect ? 'Apply Selected Reviewers to Individual Review' : 'Cancel Reviewer Assignment',
    ...peerFacts(one),
    // With two blanks.
    32: `${performance}: ${from(isEmployee)}Assign Peer Reviewers: Select Peers Flyout`,
    34: 'Button',
    35: chosen,
    92: `${peers(isEmployee)}Assign Peer Reviewers`,
    99: available,
    122: present(hasSearched),
    170: isSelect ? 'Select' : 'Cancel',
  }),
  searchPeople: (one: PeerAssignment, isEmployee: boolean, { chosen }: Flyout) => ({
    action: 'Assign Peer Reviewers: Selections',
    label: 'Search Reviewers Flyout',
    ...peerFacts(one),
    32: `${peers(isEmployee)}Assign Peer Reviewers: Select Peers Flyout`,
    35: chosen,
    122: present(true),
  }),
});

const submit = 'Submit Review Click --> Review Submitted';
const assigned = 'Assigned to Me Click --> Reviews Loaded';
const tile = 'Load Performance Tile Initialized';
const tileLoad = 'Talent Dashboard: Load Performance Management';

/** How long it takes. */
export const assessmentTimings = analytics(
  { category, label: 'Performance' },
  {
    beginList: { start: assigned },
    endList: (isAdministrator: boolean, count: number) => ({
      stop: assigned,
      variable: assigned,
      31: 'HR Center',
      92: isAdministrator ? `${performance}: Assigned to Me Tab` : 'Performance: Assigned to Me',
      93: `${count} Reviews`,
      99: `${count} Reviews`,
    }),
    beginSubmission: { start: submit },
    endSubmission: (place: string, header: string, count: number, isDone: boolean, guid: string) => ({
      stop: submit,
      variable: submit,
      5: 'HRC: M: 7',
      31: 'HR Center',
      32: place,
      33: outcome(isDone),
      34: 'Button',
      92: `${performance}: Assigned to Me`,
      93: `${count} Questions`,
      107: header,
      167: guid,
      170: 'Yes, Submit',
    }),
    beginTile: { mark: tile },
    endTile: {
      mark: 'Load Performance Tile Complete',
      since: tile,
      measure: tileLoad,
      variable: tileLoad,
    },
  },
);

interface Told {
  weid: string;
  footer: string;
  statusType?: string;
  employmentType?: string;
}
const fromDashboard = ({ weid, footer, statusType, employmentType }: Told) => ({
  31: 'People, Talent Dashboard',
  32: 'Company Directory: Company Directory Stage: Talent Dashboard',
  73: statusType,
  77: 'WEID',
  107: 'Talent Dashboard Performance Card',
  167: weid,
  170: footer,
  185: 'Talent Dashboard',
  186: employmentType,
});

/** From a person's dashboard on. Each is told twice: to those who look at people, and at HR. */
export const tileReports = analytics(common, {
  openStage: (told: Told) => {
    const record = {
      action: 'App Navigation',
      ...fromDashboard(told),
      92: `${performance}: Reviews Tab`,
      147: 'No Performance Reviews',
    };
    return [
      { ...record, category: 'People', '05': 'PPL:2206:20210127', label: 'Open Human Resources From Talent Dashboard' },
      { ...record, category, '05': 'PPL:2207:20210127', label: 'Human Resources Opened From Talent Dashboard' },
    ];
  },
  openDrawer: (told: Told, isComplete: boolean) => {
    const record = {
      action: "View Person's Performance Reviews",
      label: 'Opened From Talent Dashboard',
      ...fromDashboard(told),
      92: 'People: People List: Overview Drawer: Performance',
      147: isComplete ? 'Most Recent Review' : 'Review in Progress',
    };
    return [
      { ...record, category: 'People', '05': 'PPL:2194:20201228' },
      { ...record, category, '05': 'PPL:2195:20201228' },
    ];
  },
});
