import type { NotificationMethod } from '../data/records';

export const notificationMethods: readonly NotificationMethod[] = [
  'email',
  'messageBoard',
  'mobilePush',
  'sms',
];

/** How readers are notified: by their own preferences, or by the chosen methods. */
export interface NotificationChoice {
  isOverridden: boolean;
  /** The chosen methods. They are kept while the readers' own preferences apply. */
  methods: readonly NotificationMethod[];
}

export const preferredNotification: NotificationChoice = { isOverridden: false, methods: [] };

export const notificationIn = (
  overrides: readonly NotificationMethod[] = [],
): NotificationChoice => ({
  isOverridden: overrides.length > 0,
  methods: overrides,
});

/**
 * Returns the methods that are sent to the service. An empty list means that the readers'
 * preferences apply.
 */
export const overridesOf = ({ isOverridden, methods }: NotificationChoice): NotificationMethod[] =>
  isOverridden ? notificationMethods.filter((method) => methods.includes(method)) : [];

/**
 * True if the choice is valid. At least one method is needed if the readers' preferences don't
 * apply.
 */
export const isComplete = (choice: NotificationChoice): boolean =>
  !choice.isOverridden || overridesOf(choice).length > 0;

/**
 * For this number of readers or more, the methods can't be chosen. Each reader's own preferences
 * apply then.
 */
export const notificationChoiceLimit = 500;
