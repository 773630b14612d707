export const en = {
  'approvals.title': 'Approvals',
  'approvals.tabs': 'Requests',
  'approvals.current': 'Pending',
  'approvals.history': 'History',
  'approvals.current.none': 'No pending requests',
  'approvals.current.noneText': 'Changes that need approval show up here.',
  'approvals.history.none': 'No decisions yet',
  'approvals.history.noneText': 'Approved and denied requests show up here.',
  'approvals.all': 'All requests',
  'approvals.tasks': 'Tasks',

  'approvals.type': 'Type',
  'approvals.type.CLIENT_ACCESS': 'Access to the company',
  'approvals.type.DIRECT_DEPOSIT': 'Employee’s bank account',
  'approvals.type.PERSONAL_DATA': 'Personal data',
  'approvals.person': 'Person',
  'approvals.requestedBy': 'Requested by',
  'approvals.requestedByName': 'Requested by {0}',
  'approvals.email': 'Email',
  'approvals.requestedAt': 'Requested on',
  'approvals.what': 'Details',
  'approvals.decides': 'Decided by',
  'approvals.waitsFor': 'Approver',
  'approvals.decides.you': 'You',
  'approvals.decides.others': 'Others',
  'approvals.status': 'Result',
  'approvals.status.APPROVED': 'Approved',
  'approvals.status.DECLINED': 'Denied',
  'approvals.status.WITHDRAWN': 'Withdrawn',
  'approvals.decidedAt': 'Decided on',

  'approvals.request': 'Request',
  'approvals.request.before': 'before',
  'approvals.request.comment': 'Message',
  'approvals.request.reason': 'Reason',
  'approvals.request.ownReason': 'Reason (optional)',
  'approvals.request.approve': 'Approve',
  'approvals.request.decline': 'Deny',
  'approvals.request.approved': 'The request is approved.',
  'approvals.request.declined': 'The request is denied.',
  'approvals.request.others': 'Someone else has to decide on this request.',
  'approvals.request.othersNamed': 'Needs approval from {0}.',
  'approvals.request.quicker': 'Already decided',
  'approvals.request.quickerText':
    'Someone else has already decided on this request, so your decision wasn’t saved.',
  'approvals.request.quickerNamed':
    '{0} has already decided on this request, so your decision wasn’t saved.',
  'approvals.request.withdrawnText':
    'This request was changed or canceled, so your decision wasn’t saved.',
  'approvals.request.withdrawnNamed':
    '{0} changed or canceled this request, so your decision wasn’t saved.',

  'approvals.rules': 'Approval rules',
  'approvals.rules.text': 'Changes covered by a rule take effect only after they’re approved.',
  'approvals.rules.byChange': 'By change',
  'approvals.rules.byApprover': 'By approver',
  'approvals.rules.none': 'No rules yet',
  'approvals.rules.noneText':
    'Without rules, changes need approval only where the portal always requires it.',
  'approvals.rules.noneFor': 'No rule set',
  'approvals.rules.add': 'Add rule',

  'approvals.rule': 'Approval rule',
  'approvals.rule.types': 'Changes that need approval',
  'approvals.rule.typesMissing': 'Choose at least one.',
  'approvals.rule.changesBy': 'Changed by',
  'approvals.rule.changesBy.EVERYBODY': 'Everyone',
  'approvals.rule.changesBy.EMPLOYEES': 'Employees',
  'approvals.rule.changesBy.ADMINISTRATORS': 'Administrators',
  'approvals.rule.approver': 'Approver',
  'approvals.rule.approver.ADMINISTRATORS': 'Any administrator',
  'approvals.rule.approver.SUPERVISOR': 'Their supervisor',
  'approvals.rule.approver.PERSON': 'A specific person',
  'approvals.rule.person': 'Person',
  'approvals.rule.personMissing': 'Choose an approver.',
  'approvals.rule.choose': 'Choose a person',
  'approvals.rule.saved': 'The rule is saved.',
  'approvals.rule.deleteHeader': 'Delete this rule?',
  'approvals.rule.deleteText':
    'These changes will no longer need this approval. Requests already pending still need a decision.',
  'approvals.rule.deleted': 'The rule is deleted.',
  'approvals.rule.gone': 'Someone else has already deleted this rule.',

  'approvals.tile.count': 'Needs your approval: {0}',

  'qel.landing.companyLinkRequestDrawer.title': 'Request access to a company',
  'qel.landing.companyLinkRequestDrawer.text':
    'Your request goes to the company’s administrator. You’ll find the 8-digit company ID on a pay statement.',
  'qel.landing.companyLinkRequestDrawer.companyId': 'Company ID',
  'qel.landing.companyLinkRequestDrawer.message': 'Message (optional)',
  'qel.landing.companyLinkRequestDrawer.send': 'Send request',
  'qel.landing.companyLinkRequestDrawer.sent':
    'Your request has been sent. Once it’s approved, sign in again to see the company.',
  'qel.landing.companyLinkRequestDrawer.companyIdValidation':
    'Enter the 8 digits of the company ID.',
  'qel.landing.companyLinkRequestDrawer.invalidCompanyTitle':
    'We couldn’t find a company with this ID. Check the number.',
  'qel.landing.companyLinkRequestDrawer.notChecked':
    'We couldn’t check this ID. Try again in a moment.',
  'qel.landing.companyLinkRequestDrawer.alreadyRequestedMessage':
    'You’ve already requested access to this company. Its administrator hasn’t decided yet.',
  'qel.landing.companyLinkRequestDrawer.alreadyLinkedTitle': 'You already have access',
  'qel.landing.companyLinkRequestDrawer.alreadyLinkedMessage':
    'If you don’t see this company, sign out and sign in again.',
  'qel.landing.companyLinkRequestDrawer.onboardingErrorTitle': 'This company isn’t ready yet',
  'qel.landing.companyLinkRequestDrawer.onboardingErrorMessage':
    'It’s still being set up. Try again in a few days.',
  'qel.landing.companyLinkRequestDrawer.userValidationTitle': 'Your account has changed',
  'qel.landing.companyLinkRequestDrawer.userValidationMessage':
    'It was merged with another account of yours. Reload the page, then send your request again.',
  'qel.landing.companyLinkRequestDrawer.reloadLinkText': 'Reload the page',
  'qel.landing.companyLinkRequestDrawer.failedTitle': 'Your request wasn’t sent',
  'qel.landing.companyLinkRequestDrawer.failedText': 'Try again in a moment.',
  'qel.landing.companyLinkRequestDrawer.staffDecide':
    'Our own administrators can approve this request.',
  'qel.landing.companyLinkRequestDrawer.clientDecides':
    'A company administrator has to approve this request.',
  'qel.landing.companyLinkRequestDrawer.role': 'Role',
  'qel.landing.companyLinkRequestDrawer.chooseRole': 'Choose a role',
  'qel.landing.companyLinkRequestDrawer.roleMissing': 'Choose a role.',
  'qel.landing.companyLinkRequestDrawer.role.SUPER_ADMIN': 'Super administrator',
  'qel.landing.companyLinkRequestDrawer.role.COMPANY_ADMIN': 'Company administrator',
  'qel.landing.companyLinkRequestDrawer.role.HR_ADMIN': 'HR administrator',
  'qel.landing.companyLinkRequestDrawer.role.PAYROLL_ADMIN': 'Payroll administrator',
  'qel.landing.companyLinkRequestDrawer.contact': 'Requested by (company contact)',
  'qel.landing.companyLinkRequestDrawer.contactMissing': 'Enter the contact’s name.',
  'qel.landing.companyLinkRequestDrawer.file': 'Where their verification is filed (optional)',
};

export type ApprovalKey = keyof typeof en;
