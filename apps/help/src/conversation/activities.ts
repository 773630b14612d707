import type { Activity, LiveAgentStatus } from '../records/chat';

// What the conversation’s views and its reports tell apart.

export const isTypingNotice = ({ text }: Partial<Activity>): boolean => text === 'TypingStatus.start';

export const agentStatusOf = ({ value }: Partial<Activity>): LiveAgentStatus | undefined => value?.Status;

/** It belongs to nobody’s turn, such as a notice that somebody types. */
export const isStandalone = (activity: Partial<Activity>): boolean =>
  isTypingNotice(activity) || (activity.type === 'event' && !agentStatusOf(activity));

/** An agent takes over. */
export const isHandOff = (activity: Partial<Activity>): boolean => agentStatusOf(activity) === 'connected';
