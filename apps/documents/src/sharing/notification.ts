import type { NotificationMethod } from '../data/records';

export const notificationMethods: readonly NotificationMethod[] = ['email', 'messageBoard', 'mobilePush', 'sms'];

/** How people hear of something that they have to do: as they prefer, or in the ways chosen here. */
export interface NotificationChoice {
  isOverridden: boolean;
  /** They are remembered while everybody's own preferences hold. */
  methods: readonly NotificationMethod[];
}

export const preferredNotification: NotificationChoice = { isOverridden: false, methods: [] };

export const notificationIn = (overrides: readonly NotificationMethod[] = []): NotificationChoice => ({
  isOverridden: overrides.length > 0,
  methods: overrides,
});

/** As it travels: nothing, as they prefer. */
export const overridesOf = ({ isOverridden, methods }: NotificationChoice): NotificationMethod[] =>
  isOverridden ? notificationMethods.filter((method) => methods.includes(method)) : [];

/** Whoever chooses for others has to choose something. */
export const isComplete = (choice: NotificationChoice): boolean => !choice.isOverridden || overridesOf(choice).length > 0;

/** With as many people or more, each hears of it as they prefer. */
export const notificationChoiceLimit = 500;
