import { daysBetween, today } from '@vandrel/core/day';
import { analytics, outcome } from '@vandrel/framework/analytics';
import { category, hrDimensions } from '../analytics/areas';
import type {
  AnsweredSection,
  AssignedAssessment,
  CompletedAssessment,
  PeerAssignment,
  PeersOfReviewee,
  RevieweeAssessment,
} from '../data/assessments';
import type { Review, ScheduleType } from '../data/review-records';
import {
  capital,
  kindWord,
  questionSummary,
  reviewersWord,
  weighting,
} from '../reviews/analytics/words';
import { dayIn } from '../reviews/model/local-time';
import { isWeighted, questionsIn } from '../reviews/model/scoring';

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
const peerFacts = ({ review }: PeerAssignment) => {
  const { title, status, schedules } = review;
  return {
    subject: title,
    detail: reviewersWord((['manager', 'self', 'peer'] as const).filter((type) => schedules[type])),
    status: capital(status),
    template: `${kindWord(schedules.scheduleType)} Review`,
    frequency: frequencies[schedules.scheduleType] ?? '',
  };
};
/** The spaces are needed, because the reports search for exactly this text. */
const pageOf = (isEmployee: boolean) => (isEmployee ? ' ' : ' Assigned to Me: ');
const peersPath = (isEmployee: boolean) => `${performance}:${pageOf(isEmployee)}`;

const completedFacts = ({ reviewType, reviewTitle, reviewee, sections }: CompletedAssessment) => {
  const questions = questionsIn({ sections });
  return {
    where: `${details}: ${capital(reviewType)} Review Details`,
    control: 'Button',
    subject: reviewTitle,
    shown: `${questions.length} Review Questions Displayed`,
    total: `${questions.length} Questions in Review`,
    summary: questionSummary(questions),
    person: reviewee.weId,
    option: weighting(isWeighted({ sections })),
  };
};

/** What analytics gets about the review whose assessment the user reads. */
export interface ReadReviewFacts extends Pick<Review, 'title' | 'status'> {
  scheduleType?: ScheduleType | 'ongoing';
  /** The user opened it from the list of one employee's reviews. */
  isOfPerson?: boolean;
}

export const assessmentAnalytics = analytics(hrDimensions, {
  peersToChooseLoaded: (dashboard: string, isDone: boolean, count: number) => ({
    action: 'Tile Load',
    label: 'Assign Peer Review',
    where: dashboard,
    outcome: outcome(isDone),
    shown: count,
  }),
  toAcknowledgeLoaded: (pageOfOrigin: string, isDone: boolean, count: number) => ({
    action: 'Tile Load',
    label: 'Reviews to Acknowledge',
    where: pageOfOrigin,
    outcome: outcome(isDone),
    shown: reviewCount(count),
    inside: 'Reviews to Acknowledge Card',
  }),
  openToAcknowledge: (view: string, title: string, count: number, color: string) => ({
    action: 'View Employee Performance Review Details',
    label: 'Manager Review',
    where: `${performance}${view}`,
    subject: title,
    leadsTo: `${details}: Manager Review Details`,
    shown: reviewCount(count),
    inside: 'Reviews to Acknowledge Card',
    193: color,
  }),
  openReview: (
    { reviewType, endDate, assessmentId, reviewee }: RevieweeAssessment,
    all: readonly RevieweeAssessment[],
    { title, status, scheduleType, isOfPerson }: ReadReviewFacts,
    button: string,
  ) => {
    const type = capital(reviewType);
    const ofManager = reviewType === 'manager' && {
      where: details,
      leadsTo: `${details}: Manager Review Details`,
      shown: reviewCount(all.length),
      inside: 'Review Summary Drawer',
      frequency: frequencies[scheduleType ?? 'ongoing'] ?? '',
      193: 'No Alert',
    };
    return {
      action: 'View Employee Performance Review Details',
      label: `${type} Review`,
      timeSpan: `${daysBetween(dayIn(endDate) ?? today(), today())} Days`,
      subject: title,
      detail: reviewersWord(all.map((one) => one.reviewType)),
      ...(isOfPerson
        ? { area: `${category}, People`, person: assessmentId }
        : {
            where: details,
            77: 'WEID',
            leadsTo: `${details}: ${type} Review Details`,
            status,
            template: `${kindWord(scheduleType)} Review`,
            person: reviewee.weId,
            controlText: button,
            frequency: frequencies[scheduleType ?? 'ongoing'] ?? '',
          }),
      ...ofManager,
    };
  },
  submit: (
    place: string,
    assigned: AssignedAssessment,
    prompt: string,
    sections: readonly AnsweredSection[],
  ) => {
    const questions = questionsIn({ sections: [...sections] });
    return {
      action: 'Fill Out Review: Save',
      label: 'Review Submitted',
      where: place,
      control: 'Button',
      timeSpan: `${assigned.daysUntilDue} Days Left`,
      message: prompt,
      subject: assigned.reviewTitle,
      77: 'weId',
      leadsTo: `${performance}: Assigned to Me`,
      shown: `${questions.length} Review Questions Displayed`,
      total: `${questions.length} Questions in Review`,
      status: assigned.status,
      summary: questionSummary(questions),
      person: assigned.reviewee.weId,
      controlText: 'Yes, Submit',
      option: weighting(isWeighted({ sections })),
      frequency: undefined,
      197: '100%',
      workflow: 'Complete Performance Review',
    };
  },
  print: (one: CompletedAssessment) => ({
    action: 'Download File(s)',
    label: 'Performance Review',
    ...completedFacts(one),
    fileFormat: 'PDF',
    77: 'weId',
    controlText: 'Print',
  }),
  reopen: (one: CompletedAssessment, isDone: boolean) => ({
    action: 'Reopen Performance Review',
    label: capital(one.reviewType),
    ...completedFacts(one),
    outcome: outcome(isDone),
    77: 'weid',
    status: one.status,
    controlText: 'Reopen',
  }),
  askedToAcknowledge: (due: string, color: string) => ({
    action: 'Notification Displayed',
    label: 'Your acknowledgment is required',
    where: `${details}: Manager Review Details`,
    noticeText: `Your acknowledgment is required at the end of this review by ${due}.`,
    inside: 'Review Details Drawer',
    193: color,
  }),
  acknowledge: (
    title: string,
    hasComment: boolean,
    isDone: boolean,
    days: number,
    color: string,
  ) => ({
    action: 'Acknowledge Performance Review',
    label: hasComment ? 'Comment Included' : 'Comment Not Included',
    where: `${details}: Manager Review Details`,
    outcome: outcome(isDone),
    timeSpan: `${days} Days until Acknowledgment Due`,
    subject: title,
    inside: 'Review Details Drawer',
    193: color,
  }),
});

interface Flyout {
  chosen: number;
  /** True if the user used the search. */
  hasSearched?: boolean;
}
const searchPresence = (hasSearched = false) =>
  `Search / Filter Present: ${hasSearched ? 'Yes' : 'No'}`;

const chosenPeers = (
  one: PeerAssignment,
  isEmployee: boolean,
  chosen: readonly PeersOfReviewee[],
) => ({
  ...peerFacts(one),
  where: `${peersPath(isEmployee)}Assign Peer Reviewers`,
  control: 'Button',
  chosen: chosen.flatMap(({ reviewers }) => reviewers.WEIds).length,
  leadsTo: `${peersPath(isEmployee)}Peer Reviews Drawer`,
  shown: `${chosen.length} Reviewees`,
  option: weighting(Object.values(one.review.definitions).some(isWeighted)),
});
const closedFlyout = (
  one: PeerAssignment,
  isEmployee: boolean,
  { chosen, hasSearched }: Flyout,
  available: number,
) => ({
  action: 'Assign Peer Reviewers: Selections',
  ...peerFacts(one),
  // The two spaces are needed by the reports.
  where: `${performance}: ${pageOf(isEmployee)}Assign Peer Reviewers: Select Peers Flyout`,
  control: 'Button',
  chosen,
  leadsTo: `${peersPath(isEmployee)}Assign Peer Reviewers`,
  total: available,
  searchPresence: searchPresence(hasSearched),
});

export const peerAnalytics = analytics(hrDimensions, {
  open: (one: PeerAssignment, isEmployee: boolean) => ({
    action: 'Assign Peer Reviewers: Initiate',
    label: 'Open Assign Peer Reviewers Drawer',
    ...peerFacts(one),
    where: `${peersPath(isEmployee)}Assign Peer Reviewers`,
    leadsTo: `${peersPath(isEmployee)}Assign Peer Reviewers`,
    shown: 1,
  }),
  save: (
    one: PeerAssignment,
    isEmployee: boolean,
    chosen: readonly PeersOfReviewee[],
    roles: string,
  ) => ({
    action: 'Assign Peer Reviewers: Save',
    label: `${chosen.length} of ${one.totalReviewees} Peers Assigned`,
    38: roles,
    ...chosenPeers(one, isEmployee, chosen),
    controlText: 'Save',
  }),
  cancel: (one: PeerAssignment, isEmployee: boolean, chosen: readonly PeersOfReviewee[]) => ({
    action: 'Assign Peer Reviewers: Cancel',
    ...chosenPeers(one, isEmployee, chosen),
    controlText: 'Cancel',
  }),
  fold: (one: PeerAssignment, isEmployee: boolean, isOpen: boolean) => ({
    action: 'Assign Peer Reviewers: Selections',
    label: `${isOpen ? 'Expand' : 'Collapse'} Peer Review Questions`,
    ...peerFacts(one),
    where: `${peersPath(isEmployee)}Peer Reviews Drawer: Assign Peer Reviewers`,
    shown: `${questionsIn(one.review.definitions.peer!).length} Review Questions Displayed`,
  }),
  openPeople: (one: PeerAssignment, isEmployee: boolean, { chosen }: Flyout) => ({
    action: 'Assign Peer Reviewers: Selections',
    label: 'Open Reviewers Flyout',
    ...peerFacts(one),
    where: `${peersPath(isEmployee)}Assign Peer Reviewers`,
    control: 'Hyperlink',
    chosen,
    controlText: chosen > 0 ? 'Edit' : '+ Add',
  }),
  applyPeople: (one: PeerAssignment, isEmployee: boolean, flyout: Flyout, available: number) => ({
    ...closedFlyout(one, isEmployee, flyout, available),
    label: 'Apply Selected Reviewers to Individual Review',
    controlText: 'Select',
  }),
  cancelPeople: (one: PeerAssignment, isEmployee: boolean, flyout: Flyout, available: number) => ({
    ...closedFlyout(one, isEmployee, flyout, available),
    label: 'Cancel Reviewer Assignment',
    controlText: 'Cancel',
  }),
  searchPeople: (one: PeerAssignment, isEmployee: boolean, { chosen }: Flyout) => ({
    action: 'Assign Peer Reviewers: Selections',
    label: 'Search Reviewers Flyout',
    ...peerFacts(one),
    where: `${peersPath(isEmployee)}Assign Peer Reviewers: Select Peers Flyout`,
    chosen,
    searchPresence: searchPresence(true),
  }),
});

const submit = 'Submit Review Click --> Review Submitted';
const loadAssignedReviews = 'Assigned to Me Click --> Reviews Loaded';
const tile = 'Load Performance Tile Initialized';
const tileLoad = 'Talent Dashboard: Load Performance Management';

export const assessmentTimings = analytics(
  { category, label: 'Performance' },
  {
    beginList: { start: loadAssignedReviews },
    endList: (isAdministrator: boolean, count: number) => ({
      stop: loadAssignedReviews,
      variable: loadAssignedReviews,
      area: 'HR Center',
      leadsTo: isAdministrator
        ? `${performance}: Assigned to Me Tab`
        : 'Performance: Assigned to Me',
      shown: `${count} Reviews`,
      total: `${count} Reviews`,
    }),
    beginSubmission: { start: submit },
    endSubmission: (
      place: string,
      header: string,
      count: number,
      isDone: boolean,
      guid: string,
    ) => ({
      stop: submit,
      variable: submit,
      eventId: 'HRC: M: 7',
      area: 'HR Center',
      where: place,
      outcome: outcome(isDone),
      control: 'Button',
      leadsTo: `${performance}: Assigned to Me`,
      shown: `${count} Questions`,
      inside: header,
      person: guid,
      controlText: 'Yes, Submit',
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

export interface PerformanceTileFacts {
  weid: string;
  footer: string;
  statusType?: string;
  employmentType?: string;
}
const fromDashboard = ({ weid, footer, statusType, employmentType }: PerformanceTileFacts) => ({
  area: 'People, Talent Dashboard',
  where: 'Company Directory: Company Directory Stage: Talent Dashboard',
  73: statusType,
  77: 'WEID',
  inside: 'Talent Dashboard Performance Card',
  person: weid,
  controlText: footer,
  source: 'Talent Dashboard',
  employmentType,
});

/**
 * Actions on an employee's dashboard. Each is recorded twice, because both the employee reports and
 * the HR reports need it.
 */
export const performanceTileAnalytics = analytics(hrDimensions, {
  openStage: (facts: PerformanceTileFacts) => {
    const record = {
      action: 'App Navigation',
      ...fromDashboard(facts),
      leadsTo: `${performance}: Reviews Tab`,
      status: 'No Performance Reviews',
    };
    return [
      {
        ...record,
        category: 'People',
        '05': 'PPL:2206:20210127',
        label: 'Open Human Resources From Talent Dashboard',
      },
      {
        ...record,
        category,
        '05': 'PPL:2207:20210127',
        label: 'Human Resources Opened From Talent Dashboard',
      },
    ];
  },
  openDrawer: (facts: PerformanceTileFacts, isComplete: boolean) => {
    const record = {
      action: "View Person's Performance Reviews",
      label: 'Opened From Talent Dashboard',
      ...fromDashboard(facts),
      leadsTo: 'People: People List: Overview Drawer: Performance',
      status: isComplete ? 'Most Recent Review' : 'Review in Progress',
    };
    return [
      { ...record, category: 'People', '05': 'PPL:2194:20201228' },
      { ...record, category, '05': 'PPL:2195:20201228' },
    ];
  },
});
