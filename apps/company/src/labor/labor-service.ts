import { companyService } from '@vandrel/company/client';
import type { LaborAssignment, LaborDistribution } from '@vandrel/company/records';
import { ValidationError } from '@vandrel/framework/errors';
import { broadcast, onBroadcast } from '@vandrel/framework/eventing';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import type { AnyMessage, VandrelMessageGroup } from '@vandrel/framework/messages';
import type { Remover } from '@vandrel/framework/remover';
import { omit, partition } from 'es-toolkit';

const changed = 'vandrel.app.company.labor.changed';
/** The service has such an assignment already. */
const THERE_ALREADY = 'STATUS120';
const isThereAlready = (message: AnyMessage) => message.messageId === THERE_ALREADY;

export const keyOf = ({ primaryId }: LaborAssignment): string => primaryId!.entityKey;

/** The combinations of place, position and the like that pay is charged to. */
export class LaborService {
  static readonly registeredName = 'companyLaborService';
  /** Those that were taken over from proposals while the page is open: they stand first. */
  private readonly taken = new Set<string>();

  async load({ caid }: ClientSelectionItem): Promise<LaborDistribution> {
    const found = await companyService.laborDistribution({ caid });
    const isTaken = (one: LaborAssignment) => this.taken.has(keyOf(one));
    const { compare } = new Intl.Collator(undefined, { numeric: true });
    const byName = found.laborAssignments.toSorted((one, other) => compare(one.name, other.name));
    return { ...found, laborAssignments: partition(byName, isTaken).flat() };
  }

  async save({ caid }: ClientSelectionItem, assignment: LaborAssignment): Promise<void> {
    const { messageGroup } = await companyService.saveLaborAssignments({ caid }, { laborAssignments: [assignment] });
    if (messageGroup?.messages.some(isThereAlready))
      throw new ValidationError('There is one like this already.', { severity: 'NONE', messageGroup });
    broadcast(changed);
  }

  /** What follows from who works where, and as what. Assignments that are there already are not proposed again. */
  async propose({ caid }: ClientSelectionItem, present: readonly LaborAssignment[], byLocation: boolean): Promise<LaborAssignment[]> {
    const laborAssignments = present.map((one) => omit(one, ['locationName', 'orgFullName']));
    return (await companyService.proposeLaborAssignments({ caid }, { laborAssignments, byLocation })).laborAssignments;
  }

  /** Resolves with what the service says of them. Where somebody else was quicker with some, it has saved the others. */
  async take(company: ClientSelectionItem, proposed: readonly LaborAssignment[]): Promise<VandrelMessageGroup> {
    try {
      const { items, messageGroup } = await companyService.saveLaborAssignments({ caid: company.caid }, { laborAssignments: proposed });
      for (const one of items.laborAssignments) this.taken.add(keyOf(one));
      return messageGroup;
    } catch (error) {
      const { messageGroup } = error as ValidationError;
      if (!messageGroup?.messages.some(isThereAlready)) throw error;
      return messageGroup;
    } finally {
      broadcast(changed);
    }
  }

  onChange(listener: () => unknown): Remover {
    return onBroadcast(changed, listener);
  }
}
