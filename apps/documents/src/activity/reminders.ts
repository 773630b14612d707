import { IdempotentRequests } from '@vandrel/framework/idempotent-requests';
import type { NotificationMethod, SharedIndividual } from '../data/records';
import { readersOf, remind, signersOf } from '../data/sharing-service';

/** Who is reminded of a document: one person, or everybody who hasn't done yet what it asks for. */
export interface Reminder {
  caid: string;
  documentId: string;
  weid?: string;
  /** Of two signers the one who is meant. */
  signerOrder?: 1 | 2;
}

export interface ReminderOrder {
  /** Those who are meant, as they were before. */
  people: readonly SharedIndividual[];
  methods: readonly NotificationMethod[];
}

/** The service has said that it is sent, or where everybody stands. */
type Standing = 'sent' | readonly SharedIndividual[];

/**
 * Reminders on their way, for as long as the page lives: whoever opens the drawer again meanwhile doesn't send a second one. Where an
 * answer is lost, the service tells when each person was last reminded.
 */
export class DocNotificationService {
  static readonly registeredName = 'DocNotificationService';
  readonly reminders = new IdempotentRequests<Reminder, ReminderOrder, Standing>({
    nameOf: ({ caid, documentId, weid = '', signerOrder = '' }) => `${caid} ${documentId} ${weid} ${signerOrder}`,
    async send({ caid, documentId, weid, signerOrder }, { methods }) {
      await remind(caid, documentId, { weid, signerOrder, methods });
      return 'sent';
    },
    find: ({ caid, documentId, signerOrder }) => (signerOrder ? signersOf : readersOf)(caid, documentId),
    hasArrived: (standing, { people }) => standing === 'sent' || areReminded(people, standing),
    onStanding: () => undefined,
  });
}

/** Most of them: some have no account to be reminded in, and a colleague may have reminded one or the other meanwhile. */
function areReminded(before: readonly SharedIndividual[], now: readonly SharedIndividual[]): boolean {
  const all = now.flatMap((person) => [person, ...(person.additionalSigners ?? [])]);
  const last = new Map(all.map(({ weid, remindedOn }) => [weid, remindedOn]));
  const reminded = before.filter(({ weid, remindedOn }) => last.get(weid) !== undefined && last.get(weid) !== remindedOn);
  return reminded.length > before.length / 2;
}
