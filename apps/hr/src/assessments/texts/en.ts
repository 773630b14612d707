export const en = {
  'assessments.fillIn': 'Complete a review',
  'assessments.employee': 'My reviews',
  'assessments.employee.open': 'Open my reviews',
  'assessments.mine': 'All my reviews',
  'assessments.theirs': 'Performance reviews',
  'assessments.waiting': '{0} reviews need your attention',
  'assessments.waiting.one': 'One review needs your attention',
  'assessments.waiting.none': 'No reviews need your attention',
  'assessments.toReview': 'To complete',
  'assessments.toReview.none': 'No reviews to complete',
  'assessments.toReview.none.text': 'Reviews you take part in appear here when they open.',
  'assessments.toAcknowledge': 'To read and confirm',
  'assessments.toChoose': 'Choose peers',
  'assessments.chosenFor': 'Chosen for {0} of {1}',
  'assessments.yourself': 'Self-review',
  'assessments.due': 'Due {0}',
  'vandrel.app.humanresources.performanceReview.drawer.dueToday.label': 'Due today',
  'vandrel.app.humanresources.performanceReview.drawer.dueTomorrow.label': 'Due tomorrow',
  'vandrel.app.humanresources.performanceReview.drawer.dueThisWeek.label': 'Due {0}',
  'vandrel.app.humanresources.performanceReview.assessmentsToAcknowledgeCard.dueToday.label':
    'Confirm today',
  'vandrel.app.humanresources.performanceReview.assessmentsToAcknowledgeCard.dueTomorrow.label':
    'Confirm by tomorrow',
  'vandrel.app.humanresources.performanceReview.assessmentsToAcknowledgeCard.dueThisWeek.label':
    'Confirm by {0}',
  'vandrel.app.humanresources.performanceReview.assessmentsToAcknowledgeCard.overdue.label':
    'Overdue',
  'vandrel.app.humanresources.views.prEmployeeView.mobile.getStarted.link': 'Get started',
  'vandrel.app.humanresources.views.prEmployeeView.mobile.continue.link': 'Continue',
  'vandrel.app.humanresources.edit.label': 'Edit',
  'assessments.failed': 'The review didn’t load',
  'assessments.over': 'This review is closed',
  'assessments.over.text': 'It was submitted, or its deadline has passed.',
  'assessments.section': 'Section {0}',
  'assessments.written': 'Your answer',
  'assessments.noAnswer': 'There is nothing to answer here.',
  'assessments.scoreMissing': 'Choose a score.',
  'assessments.saved': 'Saved. You can finish it later.',
  'assessments.submit': 'Submit',
  'assessments.submitted': 'The review is submitted.',
  'assessments.asFirstSent':
    'The review was submitted as you first sent it, without your later changes.',
  'assessments.acknowledgedBefore':
    'You already confirmed this with your first comment. Your later changes aren’t included.',
  'assessments.print': 'Save and print',
  'assessments.printOnly': 'Print',
  'assessments.notes': '1:1 notes',
  'assessments.average': 'Average score',
  'assessments.total': 'Total',
  'assessments.ofPercent': '{0} of {1}%',
  'vandrel.app.humanresources.performanceReview.assessmentSummaryCard.header': 'Scores so far',
  'vandrel.app.humanresources.performanceReview.assessmentSummaryCard.headerDrawer': 'Scores',
  'vandrel.app.humanresources.performanceReview.assessmentReviewVisibilityCard.header':
    'Who can see this',
  'vandrel.app.humanresources.performanceReview.assessmentReviewVisibilityCard.subHeader':
    'The person you’re reviewing can see it too.',
  'vandrel.app.humanresources.performanceReview.assessmentReviewVisibilityCard.visibleUponCompletion':
    'As soon as you submit it',
  'vandrel.app.humanresources.performanceReview.assessmentReviewVisibilityCard.visibleTomorrow':
    'Starting tomorrow',
  'vandrel.app.humanresources.performanceReview.assessmentReviewVisibilityCard.visibleOnDate':
    'Starting {0}',
  'vandrel.app.humanresources.views.performanceManagement.assessmentQuestionsView.confirmationPrompt.title':
    'Submit this review?',
  'vandrel.app.humanresources.views.performanceManagement.assessmentQuestionsView.confirmationPrompt.body':
    'You can’t change your answers afterwards.',
  'vandrel.app.humanresources.views.performanceManagement.assessmentQuestionsView.confirmationPrompt.cancelButton.text':
    'Not yet',
  'vandrel.app.humanresources.views.performanceManagement.assessmentQuestionsView.confirmationPrompt.submitButton.text':
    'Yes, submit',
  'vandrel.app.humanresources.performanceReview.assessmentDrawer.title.assessmentType.manager':
    'Manager review',
  'vandrel.app.humanresources.performanceReview.assessmentDrawer.title.assessmentType.self':
    'Self-review',
  'vandrel.app.humanresources.performanceReview.assessmentDrawer.title.assessmentType.peer':
    'Peer review',
  'vandrel.app.humanresources.performanceReview.assessmentDrawer.content.assessmentReopened.toast.success.text':
    'The review is open again.',
  'assessments.reopen': 'Reopen',
  'assessments.about': 'About',
  'assessments.by': 'Written by',
  'assessments.completedOn': 'Completed',
  'assessments.acknowledgedOn': 'Read and confirmed',
  'assessments.acknowledge': 'Confirm',
  'assessments.acknowledge.title': 'Please confirm that you have read this',
  'assessments.acknowledge.text':
    'You can confirm at the end, until {0}. It doesn’t mean that you agree.',
  'assessments.acknowledge.overdue':
    'It was due on {0}. You can still confirm at the end. It doesn’t mean that you agree.',
  'assessments.rewritten':
    'This review has changed since you opened it. Read what’s new before you confirm.',
  'assessments.acknowledged': 'Thank you. Your supervisor can see that you’ve read it.',
  'assessments.notAcknowledged': 'Not confirmed yet',
  'assessments.comment': 'Your comment (optional)',
  'assessments.finalComment': 'Comment on the review',
  'assessments.today': 'Today',
  'assessments.yesterday': 'Yesterday',
  'assessments.nothingWritten': 'Nothing was written.',
  'assessments.supervisorComments': 'Supervisor’s comments',
  'vandrel.app.humanresources.performanceReview.assessmentDrawer.supervisorCommentCard.showMore':
    'Show more',
  'vandrel.app.humanresources.performanceReview.assessmentDrawer.supervisorCommentCard.showLess':
    'Show less',
  'assessments.goals': 'Goals agreed on',
  'assessments.goals.none': 'No goals were agreed on.',
  'vandrel.app.humanresources.performanceReview.assessmentDrawer.HroAcknowledgementsCard.title':
    'Signed by',
  'vandrel.app.humanresources.performanceReview.assessmentDrawer.hroAcknowledgementsCard.header.name':
    'Name',
  'vandrel.app.humanresources.performanceReview.assessmentDrawer.hroAcknowledgementsCard.header.role':
    'Role',
  'vandrel.app.humanresources.performanceReview.assessmentDrawer.hroAcknowledgementsCard.header.acknowledgedDate':
    'Signed on',
  'vandrel.app.humanresources.performanceReview.assessmentDrawer.hroAcknowledgementsCard.emptyState.title':
    'No signatures yet',
  'vandrel.app.humanresources.performanceReview.assessmentDrawer.hroAcknowledgementsCard.emptyState.description':
    'People who sign this review are listed here.',
  'assessments.role.employee': 'Employee',
  'assessments.role.supervisor': 'Supervisor',
  'assessments.role.manager': 'Manager',
  'assessments.reviewers.self': 'Self-review',
  'assessments.reviewers.manager': 'Manager review',
  'assessments.reviewers.peer': 'Peer reviews',
  'assessments.reviewers.none': 'No one is taking part in this review yet',
  'assessments.nobody': 'No one yet',
  'assessments.read': 'Read',
  'assessments.handOn': 'Reassign',
  'assessments.handOn.to': 'Who should complete it?',
  'assessments.candidatesFailed': 'The list of people didn’t load',
  'vandrel.app.humanresources.performanceReview.reviewersDrawer.managerReview.reassign.toast.success.text':
    'The review is reassigned.',
  'assessments.tab.Active': 'Open now',
  'assessments.tab.Past': 'Past',
  'assessments.none.Active': 'No open reviews',
  'assessments.none.Past': 'No past reviews',
  'assessments.peers.saved': 'The peers are chosen.',
  'assessments.peers.questions': 'Questions for peers',
  'assessments.peers.add': '+ Add',
  'assessments.peers.of': 'Peers of {0}',
  'assessments.peers.none': 'No one chosen yet',
  'assessments.peers.begun': 'Already started',
  'assessments.peers.unseen': 'people you can’t see: {0}',
  'assessments.tile.none': 'No reviews yet',
  'vandrel.app.humanresources.views.performanceView.title': 'Performance reviews',
  'vandrel.app.humanresources.tile.performance.emptyState.footerLabel': 'Go to performance reviews',
  'vandrel.app.humanresources.tile.performance.footerLabel': 'All reviews',
  'vandrel.app.humanresources.tile.performance.review.mostRecent': 'Most recent review',
  'vandrel.app.humanresources.tile.performance.review.inProgress': 'Review in progress',
  'vandrel.app.humanresources.tile.performance.review.period': 'Review period: {0}',
  'vandrel.app.humanresources.tile.performance.manager.review.label': 'Manager',
  'vandrel.app.humanresources.tile.performance.self.review.label': 'Employee',
  'vandrel.app.humanresources.tile.performance.peer.review.label': 'Peers',
  'vandrel.app.humanresources.tile.performance.review.value.writtenReview': 'Written',
};
export type Key = keyof typeof en;
