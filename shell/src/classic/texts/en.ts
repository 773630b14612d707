import type { Key as FrameKey } from '../../texts/en';

export const en = {
  'qel.landing.messages.backToClassicAccess': 'The classic portal is going away',
  'qel.landing.messages.BC101.text':
    'You can still work there for now. Everything you do there shows up here, too.',
  'qel.landing.backToClassic.hide': 'Don’t show this again',
};
export type Key = keyof typeof en | FrameKey;
