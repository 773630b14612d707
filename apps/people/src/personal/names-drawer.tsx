import { type Day, today } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import type { PersonKey } from '@vandrel/people/person';
import type { PersonalChange, SavedPersonal } from '@vandrel/people/records';
import { isEmptyObject, pickBy } from 'es-toolkit';
import { inAddress, peopleService, saving, tellNames } from '../data/people-service';
import type { Key } from '../texts/en';
import type { PersonalRecord } from './personal-record';

export interface NamesContext {
  person: PersonKey;
  record: PersonalRecord;
}
type Names = Record<'firstName' | 'lastName' | 'companyName' | 'preferredFirstName' | 'preferredLastName' | 'pronoun', string>;
type Edited = Names & { effectiveDate: Day };

function namesIn({ selectedPersonal: { worker } }: PersonalRecord): Names {
  const { firstName = '', lastName = '', preferredFirstName = '', preferredLastName = '', pronoun = '' } = worker?.demographic ?? {};
  return { firstName, lastName, companyName: worker?.companyName ?? '', preferredFirstName, preferredLastName, pronoun };
}

/** In the first hours of a day it may still be yesterday where the company is: then its service says what day it is. */
const isFromNowOn = (day: Day) => day === today() && new Date().getHours() < 12;

/** Only what is other than before. A day belongs to legal names. */
function changeIn({ effectiveDate, ...names }: Edited, record: PersonalRecord): PersonalChange {
  const before = namesIn(record);
  const change = pickBy(names, (name, which) => name.trim() !== before[which]);
  const isLegal = change.firstName !== undefined || change.lastName !== undefined || change.companyName !== undefined;
  return { ...change, ...(isLegal && !isFromNowOn(effectiveDate) && { effectiveDate }) };
}

/** Where the service only says that it is done. */
async function savedOf(person: PersonKey): Promise<SavedPersonal> {
  const [personal, changeRequest] = await Promise.all([
    peopleService.personal(inAddress(person)),
    peopleService.pendingChange(inAddress(person)),
  ]);
  return { personal, changeRequest };
}

const namesDrawer = () =>
  new EditDrawer({
    open: ({ record }: NamesContext): Edited => ({ ...namesIn(record), effectiveDate: today() }),
    async save(names, { person, record }): Promise<Key | undefined> {
      const change = changeIn(names, record);
      if (isEmptyObject(change)) return undefined;
      const saved = (await saving(person, peopleService.savePersonal(inAddress(person), change))) ?? (await savedOf(person));
      tellNames(person, saved);
      if (saved.changeRequest) return 'people.names.waiting';
      // Today's record looks as before then.
      const isForOtherDay = change.effectiveDate !== undefined && change.effectiveDate !== today();
      return isForOtherDay ? 'people.names.savedForDay' : 'people.names.saved';
    },
    toast: (saved?: Key) => saved,
  });

const autoId = 'vandrel.peopleWeb.personalView.edit';

/** What somebody is called, and from which day. */
export function NamesDrawer() {
  const text = useText<Key>();
  const edit = useController(namesDrawer);
  return (
    <EditFrame edit={edit} title={text('people.names.title')}>
      {() => {
        const isCompany = edit.context?.record.selectedPersonal.worker?.isCompanyContractor;
        return (
          <>
            {isCompany ? (
              <QelField {...edit.field('companyName')} label="people.personal.companyName" required error="people.names.missing" />
            ) : (
              <>
                <QelField
                  {...edit.field('firstName')}
                  label="people.names.legalFirst"
                  required
                  error="people.names.missing"
                  autoId={`${autoId}.firstNameControl.legalFirstName`}
                />
                <QelField
                  {...edit.field('lastName')}
                  label="people.names.legalLast"
                  required
                  error="people.names.missing"
                  autoId={`${autoId}.lastNameControl.legalLastName`}
                />
              </>
            )}
            <QelField {...edit.field('effectiveDate')} type="date" label="people.names.from" required error="people.names.fromMissing" />
            {!isCompany && (
              <>
                <QelField {...edit.field('preferredFirstName')} label="people.personal.preferredFirstName" />
                <QelField {...edit.field('preferredLastName')} label="people.personal.preferredLastName" />
                <QelField {...edit.field('pronoun')} label="people.personal.pronouns" />
              </>
            )}
          </>
        );
      }}
    </EditFrame>
  );
}
