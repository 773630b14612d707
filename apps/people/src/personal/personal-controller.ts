import { type Day, today } from '@vandrel/core/day';
import { refusalReasonOf } from '@vandrel/framework/errors';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import { loadRights, type Right, type Rights } from '@vandrel/framework/rights';
import { Tracker } from '@vandrel/framework/tracking';
import type { PersonKey } from '@vandrel/people/person';
import type { OptionalFields, PersonalChangeRequest } from '@vandrel/people/records';
import { mapValues } from 'es-toolkit';
import { onPersonChange, peopleService, personAddressParams } from '../data/people-service';
import { type RecordRight, recordRights } from '../person/rights';
import { type PersonalRecord, recordFrom, recordOnDate } from './personal-record';
import { personalAsSeen, requestAsSeen } from './seen';

/**
 * The data for the views of a person's record. Personal data is never shown before the user's
 * rights are loaded.
 */
export interface KnownPersonal {
  record: PersonalRecord;
  optionalFields: OptionalFields;
  rights: Rights<RecordRight>;
}

/**
 * The rights that users have for their own data. The company's settings decide whether they may
 * change it.
 */
const ownDataRight: Right = {
  visible: true,
  enabled: true,
  enableFull: false,
  masked: false,
  partialMask: false,
  isMasked: false,
  isEnabled: true,
};
const noOptionalFields: OptionalFields = {
  nonBinaryGender: false,
  preferredName: false,
  pronoun: false,
};

async function loadOptionalFields(caid: string): Promise<OptionalFields> {
  try {
    const optionalFields = await peopleService.optionalFields({ caid });
    return { nonBinaryGender: true, ...optionalFields };
  } catch (error) {
    // Without these settings, the record only misses a few optional fields.
    Tracker.errors.log(error);
    return noOptionalFields;
  }
}

export class PersonalController {
  readonly load = new Load(() => this.loadPersonal());
  private chosenDate: Day | undefined = undefined;

  constructor(
    readonly person: PersonKey,
    /** False if the user sees their own data. */
    readonly isAdminMode: boolean,
  ) {
    observed(this);
  }

  connect() {
    return [this.load.start(), onPersonChange(() => void this.load.reload())];
  }

  recordOnChosenDate({ record }: KnownPersonal): PersonalRecord {
    return recordOnDate(record, this.chosenDate ?? record.today);
  }
  chooseDate(date: Day): void {
    this.chosenDate = date;
  }

  /**
   * Returns `undefined` if the user may not see pending changes, or if the service doesn't have
   * this call.
   */
  private async loadPendingChange(): Promise<PersonalChangeRequest | undefined> {
    try {
      return await peopleService.pendingChange(personAddressParams(this.person));
    } catch (error) {
      if (!refusalReasonOf(error)) throw error;
      return undefined;
    }
  }

  private async loadPersonal(): Promise<KnownPersonal> {
    const { ssoCaid } = this.person;
    const [personal, request, optionalFields, rights] = await Promise.all([
      peopleService.personal(personAddressParams(this.person)),
      this.loadPendingChange(),
      loadOptionalFields(ssoCaid),
      this.isAdminMode
        ? loadRights(ssoCaid, recordRights)
        : mapValues(recordRights, () => ownDataRight),
    ]);
    this.chosenDate = undefined;
    return {
      record: recordFrom(personalAsSeen(personal, rights), {
        today: today(),
        changeRequest: request && requestAsSeen(request, rights),
      }),
      optionalFields,
      rights,
    };
  }
}
