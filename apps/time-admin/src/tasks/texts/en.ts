export const en = {
  'vandrel.app.time.admin.hub.tasks.approvals': 'To approve',
  'vandrel.app.time.admin.hub.tasks.actionItems': 'Action items',
  'vandrel.app.time.admin.stage.header.title': 'Time tasks',
  'vandrel.app.time.admin.tasks.all': 'All time tasks',
  'vandrel.app.time.admin.tasks.back': 'Tasks',
  'vandrel.app.time.admin.tasks.count': '{0} open',
  'vandrel.app.time.admin.tasks.failed': 'These tasks couldn’t be loaded.',
  'vandrel.app.time.admin.tasks.none': 'You’re all caught up',
  'vandrel.app.time.admin.tasks.none.text': 'New requests and missing punches will show up here.',
  'vandrel.app.time.admin.tasks.noneHere': 'Nothing to review here',
  'vandrel.app.time.admin.tasks.andOne': 'and 1 other',
  'vandrel.app.time.admin.tasks.andOthers': 'and {0} others',
  'vandrel.app.time.admin.tasks.due.over': 'Overdue',
  'vandrel.app.time.admin.tasks.due.today': 'Due today',
  'vandrel.app.time.admin.tasks.due.tomorrow': 'Due tomorrow',
  'vandrel.app.time.admin.tasks.due.in': 'Due in {0} days',
  'vandrel.app.time.admin.tasks.WAITING': 'Time card locked',
  'vandrel.app.time.admin.tasks.FIX': 'Fix',
  'vandrel.app.time.admin.tasks.REVIEW': 'Review',

  'vandrel.app.time.admin.tasks.TimeOffRequest': 'Time off',
  'vandrel.app.time.admin.tasks.TimeOffRequest.cancellation': 'Cancel time off',
  'vandrel.app.time.admin.tasks.BuyoutRequest': 'Time-off payout',
  'vandrel.app.time.admin.tasks.BuyoutRequest.cancellation': 'Cancel time-off payout',
  'vandrel.app.time.admin.tasks.CompTimeRequest': 'Comp time',
  'vandrel.app.time.admin.tasks.ShiftSwapPost': 'Offered shift',
  'vandrel.app.time.admin.tasks.ShiftSwapPick': 'Open shift request',
  'vandrel.app.time.admin.tasks.MissingPunch': 'Missing punch',
  'vandrel.app.time.admin.tasks.PayAdjustmentRequest': 'Pay adjustment',
  'vandrel.app.time.admin.tasks.TimeCardException': 'Exception',

  'vandrel.app.time.admin.tasks.end.AccessDenied': 'You can’t decide this',
  'vandrel.app.time.admin.tasks.end.AccessDenied.text':
    'You don’t have permission. Ask an administrator of your company for access.',
  'vandrel.app.time.admin.tasks.end.taskNoLongerValid': 'There’s nothing left to do here',
  'vandrel.app.time.admin.tasks.end.taskNoLongerValid.text':
    'Someone has already handled this, it was withdrawn, or it’s no longer yours to decide.',
  'vandrel.app.time.admin.tasks.end.wrongCompany': 'This belongs to another company',
  'vandrel.app.time.admin.tasks.end.wrongCompany.text': 'You can only decide it there.',

  'vandrel.app.time.admin.tasks.end.notOffered': 'This can’t be decided here',
  'vandrel.app.time.admin.tasks.end.notOffered.text':
    'It may have been withdrawn, or isn’t available for your company.',

  'vandrel.app.time.admin.tasks.approve': 'Approve',
  'vandrel.app.time.admin.tasks.deny': 'Deny',
  'vandrel.app.time.admin.tasks.denyAll': 'Deny all',
  'vandrel.app.time.admin.tasks.submit': 'Submit',
  'vandrel.app.time.admin.tasks.save': 'Save',
  'vandrel.app.time.admin.tasks.acknowledge': 'Acknowledge',
  'vandrel.app.time.admin.tasks.edit': 'Edit',
  'vandrel.app.time.admin.tasks.comment': 'Comment for the employee (optional)',
  'vandrel.app.time.admin.tasks.comment.approve': 'Approve this request',
  'vandrel.app.time.admin.tasks.comment.deny': 'Deny this request',
  'vandrel.app.time.admin.tasks.comment.submit': 'Send your decisions',
  'vandrel.app.time.admin.drawers.AddCommentTaskDrawer.toast.request.approved.message':
    'The request is approved.',
  'vandrel.app.time.admin.drawers.AddCommentTaskDrawer.toast.request.denied.message':
    'The request is denied.',
  'vandrel.app.time.admin.tasks.partly': 'Some days are approved, the others are denied.',

  'vandrel.app.time.admin.tasks.hours': '{0} h',
  'vandrel.app.time.admin.tasks.type': 'Type',
  'vandrel.app.time.admin.tasks.what': 'What',
  'vandrel.app.time.admin.tasks.day': 'Day',
  'vandrel.app.time.admin.tasks.days': 'Days',
  'vandrel.app.time.admin.tasks.time': 'Time',
  'vandrel.app.time.admin.tasks.where': 'Where',
  'vandrel.app.time.admin.tasks.asked': 'Requested on',
  'vandrel.app.time.admin.tasks.note': 'Note',
  'vandrel.app.time.admin.tasks.mgrNote': 'Manager’s comment',
  'vandrel.app.time.admin.tasks.decided.approved': 'Approved by',
  'vandrel.app.time.admin.tasks.decided.partly': 'Partly approved by',
  'vandrel.app.time.admin.tasks.decided.denied': 'Denied by',
  'vandrel.app.time.admin.tasks.message': 'Details',
  'vandrel.app.time.admin.tasks.noteWrong': 'Enter a note. It can’t contain < or >.',

  'vandrel.app.time.admin.drawers.TimeOffRequestTaskDrawer.alert.title.cancel':
    'This time off is already approved',
  'vandrel.app.time.admin.drawers.TimeOffRequestTaskDrawer.alert.content.cancel':
    'The employee wants to cancel it. If you approve, these days become workdays again.',
  'vandrel.app.time.admin.tasks.low': 'The balance isn’t enough for these days.',
  'vandrel.app.time.admin.tasks.available': 'Available now',
  'vandrel.app.time.admin.tasks.payable': 'Can be paid out',
  'vandrel.app.time.admin.tasks.unlimited': 'No limit',
  'vandrel.app.time.admin.tasks.requested': 'Requested',
  'vandrel.app.time.admin.tasks.returned': 'Returned',
  'vandrel.app.time.admin.tasks.remaining': 'Remaining',
  'vandrel.app.time.admin.tasks.balanceThen': 'Balance on {0}',
  'vandrel.app.time.admin.tasks.individually': 'Approve or deny each day',
  'vandrel.app.time.admin.tasks.individually.hint': 'Days to approve. The others are denied.',
  'vandrel.app.time.admin.tasks.together': 'Approve or deny all days together',
  'vandrel.app.time.admin.tasks.others': 'Also off on these days',
  'vandrel.app.time.admin.tasks.others.none': 'No one else is off.',
  'vandrel.app.time.admin.tasks.overtime': 'Overtime worked',

  'vandrel.app.time.admin.tasks.mendedOne': 'The punch is added.',
  'vandrel.app.time.admin.tasks.mended': 'The punches are added.',
  'vandrel.app.time.admin.tasks.locked':
    'The time card of this day is locked. You may not be able to change it.',
  'vandrel.app.time.admin.tasks.worked': '{0} – {1}',
  'vandrel.app.time.admin.tasks.yourNote': 'Your note',
  'vandrel.app.time.admin.tasks.elsewhere': 'Change {0}',
  'vandrel.app.time.admin.tasks.elsewhere.department': 'Change department',
  'vandrel.app.time.admin.drawers.TimeCardExceptionTaskDrawer.acknowledge.success':
    'The exception is acknowledged.',

  'vandrel.app.time.admin.tasks.poster': 'Offered by',
  'vandrel.app.time.admin.tasks.offered': 'If you approve, others can request this shift.',
  'vandrel.app.time.admin.tasks.open.one':
    'One person can have this shift. Choose who gets it; the others are denied.',
  'vandrel.app.time.admin.tasks.open.several':
    'Up to {0} people can have this shift. Choose who gets it; the others are denied.',
  'vandrel.app.time.admin.tasks.full':
    'No shifts are left. To choose someone else, clear one of your choices first.',
  'vandrel.app.time.admin.tasks.wouldWorkOver': '{0} overtime that week',
  'vandrel.app.time.admin.tasks.conflict': 'Works elsewhere or is off at that time',
  'vandrel.app.time.admin.tasks.approveAnyway': 'Approve anyway?',
  'vandrel.app.time.admin.tasks.overtimeWarning': 'This shift may put {0} into overtime.',
  'vandrel.app.time.admin.tasks.conflictWarning': 'Works elsewhere or is off at that time: {0}.',
  'vandrel.app.time.admin.tasks.wages': 'Estimate wages',
  'vandrel.app.time.admin.tasks.wages.title': 'Estimated wages for this shift',
  'vandrel.app.time.admin.tasks.wages.unknown': 'Unknown',
  'vandrel.app.time.admin.tasks.wages.failed': 'The wages couldn’t be estimated.',

  'vandrel.app.time.admin.tasks.units': 'Entered',
  'vandrel.app.time.admin.tasks.rate': 'Rate',
  'vandrel.app.time.admin.tasks.amount': 'Amount',
  'vandrel.app.time.admin.tasks.hidden': 'You can’t see amounts',
  'vandrel.app.time.admin.tasks.editAdjustment': 'Edit pay adjustment',
  'vandrel.app.time.admin.tasks.adjusted': 'The pay adjustment is saved.',
  'vandrel.app.time.admin.tasks.acknowledged': 'The pay adjustment is acknowledged.',

  'vandrel.app.time.admin.timeOff.gotIt': 'Got it',
  'vandrel.app.time.admin.timeOff.refused.locked': 'The time card is locked',
  'vandrel.app.time.admin.timeOff.refused.locked.text':
    'These days can’t be changed. Ask the person who locked the time card.',
  'vandrel.app.time.admin.timeOff.refused.closed': 'The time card is closed',
  'vandrel.app.time.admin.timeOff.refused.closed.text':
    'The pay period of these days is over. If the employee is still owed this time off, add it to the next payroll and adjust the balance.',
  'vandrel.app.time.admin.timeOff.refused.maxNegative': 'The balance isn’t enough',
  'vandrel.app.time.admin.timeOff.refused.maxNegative.text':
    'These days would put the balance below what the policy allows.',
  'vandrel.app.time.admin.timeOff.refused.overtaken': 'This request has changed',
  'vandrel.app.time.admin.timeOff.refused.overtaken.text':
    'It was decided or changed after you opened it.',
  'vandrel.app.time.admin.timeOff.refused.failed': 'Your decision wasn’t saved',
  'vandrel.app.time.admin.timeOff.refused.failed.text':
    'Something went wrong. Try again in a moment.',
  'vandrel.app.time.admin.timeOff.refused.unsure': 'We couldn’t confirm your decision',
  'vandrel.app.time.admin.timeOff.refused.unsure.text':
    'It may have been saved. Try again in a moment.',
};
export type Key = keyof typeof en;
