import { IdempotentRequests } from '@vandrel/framework/idempotent-requests';
import type { NotificationMethod, SharedIndividual, SignerOrder } from '../data/records';
import { loadSigners, readersOf, remind } from '../data/sharing-service';

/** A reminder of a document, to one person or to everybody who still has to act. */
export interface Reminder {
  caid: string;
  documentId: string;
  weid?: string;
  /** Which of the two signers is reminded. */
  signerOrder?: SignerOrder;
}

export interface ReminderOrder {
  /** The people to remind, as they were before the reminder. */
  people: readonly SharedIndividual[];
  methods: readonly NotificationMethod[];
}

/**
 * The result of a reminder: the service has confirmed it, or it has sent the people's current
 * state.
 */
type Standing = 'sent' | readonly SharedIndividual[];

/**
 * Sends reminders. They are kept until the page is closed, so that a user who opens the drawer
 * again doesn't send a second one. If a response is lost, the service is asked when each person was
 * last reminded.
 */
export class DocNotificationService {
  static readonly registeredName = 'DocNotificationService';
  readonly reminders = new IdempotentRequests<Reminder, ReminderOrder, Standing>({
    nameOf: ({ caid, documentId, weid = '', signerOrder = '' }) =>
      `${caid} ${documentId} ${weid} ${signerOrder}`,
    async send({ caid, documentId, weid, signerOrder }, { methods }) {
      await remind(caid, documentId, { weid, signerOrder, methods });
      return 'sent';
    },
    find: ({ caid, documentId, signerOrder }) =>
      signerOrder ? loadSigners(caid, documentId) : readersOf(caid, documentId),
    hasArrived: (standing, { people }) => standing === 'sent' || areReminded(people, standing),
    onStanding: () => undefined,
  });
}

/**
 * True if more than half of the people were reminded since then. It can't be all, as some have no
 * account. It can't be one, as a colleague may have reminded that person.
 */
function areReminded(
  peopleBefore: readonly SharedIndividual[],
  peopleNow: readonly SharedIndividual[],
): boolean {
  const signersNow = peopleNow.flatMap((person) => [person, ...(person.additionalSigners ?? [])]);
  const lastReminders = new Map(signersNow.map(({ weid, remindedOn }) => [weid, remindedOn]));
  const reminded = peopleBefore.filter(({ weid, remindedOn }) => {
    const lastReminder = lastReminders.get(weid);
    return lastReminder !== undefined && lastReminder !== remindedOn;
  });
  return reminded.length > peopleBefore.length / 2;
}
