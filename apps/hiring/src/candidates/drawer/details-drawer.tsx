import { trackOutcome } from '@vandrel/framework/analytics';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import type { EnteredAddress } from '@vandrel/people/adding';
import { isEqual, pickBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { candidateService } from '../client';
import { candidateAnalytics } from '../opened/candidate-analytics';
import { applicationKeyOf, type CandidateSubject } from '../opened/subject';
import type { Applicant, PersonalInfo } from '../records';

type DetailsForm = Required<Omit<PersonalInfo, 'address'>> & Required<EnteredAddress>;

const formOf = ({
  firstName = '',
  lastName = '',
  email = '',
  phone = '',
  address = {},
}: Applicant): DetailsForm => {
  const { line1 = '', line2 = '', city = '', state = '', postalCode = '', country = '' } = address;
  return { firstName, lastName, email, phone, line1, line2, city, state, postalCode, country };
};

function infoIn({ firstName, lastName, email, phone, ...address }: DetailsForm): PersonalInfo {
  return {
    firstName: firstName.trim(),
    lastName: lastName.trim(),
    email: email.trim(),
    phone: phone.trim(),
    address,
  };
}

function changesTo(stored: DetailsForm, form: DetailsForm): Partial<PersonalInfo> {
  const storedInfo = infoIn(stored);
  return pickBy(infoIn(form), (value, name) => !isEqual(value, storedInfo[name]));
}

/**
 * Returns all fields, because a service may replace the whole record. Fields that were empty and
 * still are get left out, since some services require a name or an address.
 */
const recordOf = (form: DetailsForm, changes: Partial<PersonalInfo>): Partial<PersonalInfo> => ({
  // The address is filled in if any of its lines is.
  ...pickBy(infoIn(form), (value = '') => Object.values(value).some(Boolean)),
  ...changes,
});

function editDetails() {
  const load = async (subject: CandidateSubject) => {
    const { applicant } = await candidateService.candidate(applicationKeyOf(subject));
    return formOf(applicant);
  };
  const correction = new IdempotentRequest();
  const edit = new EditDrawer<DetailsForm, CandidateSubject>({
    open: load,
    loadCurrent: load,
    async save(form, subject) {
      const { caid, applicantId } = subject;
      const changes = edit.knownRecord.changesBy((stored) => changesTo(stored, form));
      const fieldNames = Object.keys(changes);
      if (fieldNames.length === 0) return;
      const send = () => candidateService.correct({ caid, applicantId }, recordOf(form, changes));
      const isSaved = async () => {
        const stored = await load(subject);
        return isEqual(infoIn(stored), infoIn(form));
      };
      await trackOutcome(correction.send(send, isSaved), (isDone) =>
        candidateAnalytics.saveEdit(subject, fieldNames, isDone),
      );
    },
    toast: 'candidate.saved',
    onLeaveQuestion: ({ cause }) => candidateAnalytics.askAboutEdit(cause),
    onLeaveAnswer: candidateAnalytics.answerAboutEdit,
    onLeave: ({ cause }, subject) => cause === 'cancel' && candidateAnalytics.cancelEdit(subject),
  });
  return edit;
}

/** Lets the user correct the applicant's contact details. */
export const DetailsDrawer = observer(function DetailsDrawer() {
  const edit = useController(editDetails);
  /**
   * Only fields that had a value are required, because some applicants have only one name, or no
   * email address.
   */
  const isRequired = (name: keyof DetailsForm) => edit.knownRecord.latest[name] !== '';
  return (
    <EditDrawerFrame edit={edit} title="candidate.personal" subtitle={edit.context?.name}>
      {() => (
        <div className="candidate-form">
          <QelField
            {...edit.field('firstName')}
            label="candidate.firstName"
            required={isRequired('firstName')}
            error="candidate.missing"
          />
          <QelField
            {...edit.field('lastName')}
            label="candidate.lastName"
            required={isRequired('lastName')}
            error="candidate.missing"
          />
          <QelField
            {...edit.field('email')}
            type="email"
            label="candidate.email"
            required={isRequired('email')}
            error="candidate.emailWrong"
          />
          <QelField {...edit.field('phone')} type="tel" label="candidate.phone" />
          <QelField {...edit.field('line1')} label="candidate.line1" />
          <QelField {...edit.field('line2')} label="candidate.line2" />
          <QelField {...edit.field('city')} label="candidate.city" />
          <QelField {...edit.field('state')} label="candidate.state" />
          <QelField {...edit.field('postalCode')} label="candidate.postalCode" />
        </div>
      )}
    </EditDrawerFrame>
  );
});
