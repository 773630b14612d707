import type { Activity, LiveAgentStatus } from '../records/chat';

export const isTypingNotice = ({ text }: Partial<Activity>): boolean =>
  text === 'TypingStatus.start';

export const agentStatusOf = ({ value }: Partial<Activity>): LiveAgentStatus | undefined =>
  value?.Status;

/** True if the activity isn't part of the visible conversation, such as a typing notice. */
export const isStandalone = (activity: Partial<Activity>): boolean =>
  isTypingNotice(activity) || (activity.type === 'event' && !agentStatusOf(activity));

export const isHandOff = (activity: Partial<Activity>): boolean =>
  agentStatusOf(activity) === 'connected';
