import type { Day } from '@vandrel/core/day';
import {
  maskedToLastDigits,
  type Right,
  type Rights,
  withShownValues,
} from '@vandrel/framework/rights';
import type { guardedFieldRights } from '@vandrel/people/codes';
import type {
  OfficialData,
  PersonalChangeRequest,
  PersonalData,
  UserRecord,
  WorkerRecord,
} from '@vandrel/people/records';
import { mapValues } from 'es-toolkit';

type GuardedFieldRights = Rights<keyof typeof guardedFieldRights>;

/**
 * Returns the value as the user may see it. `null` means that it is hidden. An empty text means
 * that the user may not even know whether there is a value.
 */
function seenValue(
  value: string | undefined,
  right: Right,
  partOf: (value: string) => string | undefined,
): string | null | undefined {
  const { visible, masked, partialMask, isMasked } = right;
  if (!isMasked || (!value && visible)) return value;
  const part = value && visible && partialMask ? partOf(value) : undefined;
  return part ?? (masked || partialMask ? null : '');
}
/** Hides the year of a birth date, for users who may not know a person's age. */
const withoutYear = (day: Day) => /-\d\d-\d\d$/.exec(day)?.[0].replace(/^/, '****');
const noPart = () => undefined;

const officialAsSeen = (data: OfficialData | undefined, rights: GuardedFieldRights) =>
  data &&
  withShownValues(data, {
    taxId: data.taxId && seenValue(data.taxId, rights.taxId, maskedToLastDigits),
    birthDate: data.birthDate && seenValue(data.birthDate, rights.birthDate, withoutYear),
  });

/**
 * Returns the day without a time, which some services add. A year that begins with 0 means that the
 * date isn't known.
 */
const knownDay = (moment: string | null | undefined): Day | undefined =>
  moment?.startsWith('0') ? undefined : moment?.slice(0, 10);

function recordAsSeen<R extends WorkerRecord | UserRecord>(
  record: R,
  rights: GuardedFieldRights,
): R {
  const { taxIdentification: tax, demographic } = record;
  const id = seenValue(tax?.id ?? undefined, rights.taxId, maskedToLastDigits);
  const dateOfBirth = seenValue(knownDay(demographic?.dateOfBirth), rights.birthDate, withoutYear);
  const nonBinaryGender = seenValue(
    demographic?.nonBinaryGender ?? undefined,
    rights.genderIdentity,
    noPart,
  );
  return {
    ...record,
    taxIdentification: id === undefined ? tax : withShownValues({ ...tax }, { id }),
    demographic: demographic && withShownValues(demographic, { dateOfBirth, nonBinaryGender }),
  };
}

/** Returns the personal data with only the values that the user may see. */
export const personalAsSeen = (
  { user, workerEffectivity, ...data }: PersonalData,
  rights: GuardedFieldRights,
): PersonalData => ({
  ...data,
  user: user && recordAsSeen(user, rights),
  workerEffectivity:
    workerEffectivity && mapValues(workerEffectivity, (one) => one && recordAsSeen(one, rights)),
});
export const requestAsSeen = (
  { wished, present, ...request }: PersonalChangeRequest,
  rights: GuardedFieldRights,
): PersonalChangeRequest => ({
  ...request,
  wished: officialAsSeen(wished, rights),
  present: officialAsSeen(present, rights),
});
