import type { Key as FrameKey } from '../../texts/en';

export const en = {
  'qel.landing.profile': 'Your profile',
  'qel.landing.picture.user': 'Your picture',
  'qel.landing.picture.company': 'Company picture',
  'qel.landing.picture.user.text': 'It appears next to your name.',
  'qel.landing.picture.company.text': 'It appears next to the company’s name.',
  'qel.landing.picture.user.saved': 'Your new picture is saved',
  'qel.landing.picture.company.saved': 'The company’s new picture is saved',
  'qel.landing.feedback': 'Send feedback',
  'qel.landing.feedback.text':
    'Tell us what works well and what doesn’t. For help with your account, open the help center instead.',
  'qel.landing.feedback.email': 'Your email',
  'qel.landing.feedback.email.wrong': 'Enter an email address, such as name@example.com.',
  'qel.landing.feedback.comment': 'Your comment',
  'qel.landing.feedback.comment.missing': 'Write a comment.',
  'qel.landing.feedback.send': 'Send',
  'qel.landing.feedback.sent': 'Thank you',
  'qel.landing.feedback.sent.text': 'We’ve received your comment.',
};
export type Key = keyof typeof en | FrameKey;
