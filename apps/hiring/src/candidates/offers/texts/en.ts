export const en = {
  offers: 'Offers',
  'offers.none': 'No offers yet.',
  'offers.failed': 'The offers couldn’t be loaded',

  'offer.send': 'Send offer',
  'offer.sendNow': 'Send',
  'offer.stands': 'This candidate already has an offer. Withdraw it before you send another one.',
  'offer.sent': 'The offer is sent.',
  'offer.unsaved': 'What you have written will be lost.',
  'offer.text': 'Letter',
  'offer.letter':
    'Dear {0},\n\nThank you for taking the time to talk with us. We’d like to offer you the job “{1}”, and we look forward to working with you.',
  'offer.textMissing': 'Write the offer letter.',
  'offer.explained':
    '{0} gets this by email and accepts or declines it online. Once you’ve sent it, you can’t change it, only withdraw it.',
  'offer.pay': 'Pay ($)',
  'offer.pay.per': 'Paid per',
  'offer.startDate': 'First day',
  'offer.answerBy': 'Answer by',

  'offer.made': 'Sent {0}',
  'offer.beginning': 'First day: {0}',
  'offer.until': 'Answer by {0}',
  'offer.state.SENT': 'Waiting for an answer',
  'offer.late': 'Expired',
  'offer.state.ACCEPTED': 'Accepted',
  'offer.state.DECLINED': 'Declined',
  'offer.state.WITHDRAWN': 'Withdrawn',
  'offer.withdraw': 'Withdraw',
  'offer.withdraw.header': 'Withdraw this offer?',
  'offer.withdraw.text': '{0} can no longer accept it, and will see online that it was withdrawn.',
};

export type Key = keyof typeof en;
