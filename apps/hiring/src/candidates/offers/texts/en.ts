export const en = {
  offers: 'Offers',
  'offers.none': 'Nothing has been offered yet.',
  'offers.failed': 'The offers couldn’t be loaded',

  'offer.send': 'Send an offer',
  'offer.sendNow': 'Send',
  'offer.sent': 'The offer is sent.',
  'offer.unsaved': 'What you have written will be lost.',
  'offer.text': 'Letter',
  'offer.letter':
    'Dear {0},\n\nThank you for the time you have given us. We would like to offer you the job “{1}”, and look forward to working with you.',
  'offer.textMissing': 'Write what you offer.',
  'offer.explained':
    '{0} gets this by email, and accepts or declines on a page of their own. Once it’s sent, it can’t be changed, only withdrawn.',
  'offer.pay': 'Pay',
  'offer.pay.per': 'Paid per',
  'offer.startDate': 'First day',
  'offer.answerBy': 'Answer by',

  'offer.made': 'Sent {0}',
  'offer.beginning': 'First day: {0}',
  'offer.until': 'Answer by {0}',
  'offer.state.SENT': 'Waiting for an answer',
  'offer.late': 'Not answered in time',
  'offer.state.ACCEPTED': 'Accepted',
  'offer.state.DECLINED': 'Declined',
  'offer.state.WITHDRAWN': 'Withdrawn',
  'offer.withdraw': 'Withdraw',
  'offer.withdraw.header': 'Withdraw this offer?',
  'offer.withdraw.text': '{0} can’t accept it any more, and reads on its page that it has been withdrawn.',
};

export type Key = keyof typeof en;
