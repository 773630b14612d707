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
import { type CandidateSubject, keyOf } from '../opened/subject';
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
  const before = infoIn(stored);
  return pickBy(infoIn(form), (value, name) => !isEqual(value, before[name]));
}

/**
 * Returns all fields, because a service may replace the whole record. Fields that were empty and
 * still are get left out, since some services require a name or an address.
 */
const recordOf = (form: DetailsForm, changed: Partial<PersonalInfo>): Partial<PersonalInfo> => ({
  ...pickBy(infoIn(form), (value = '') => Object.values(value).some(Boolean)),
  ...changed,
});

function editDetails() {
  const read = async (subject: CandidateSubject) =>
    formOf((await candidateService.candidate(keyOf(subject))).applicant);
  const correction = new IdempotentRequest();
  const edit = new EditDrawer<DetailsForm, CandidateSubject>({
    open: read,
    now: read,
    async save(form, subject) {
      const changed = edit.known.changesBy((before) => changesTo(before, form));
      const fields = Object.keys(changed);
      if (fields.length === 0) return;
      const sent = correction.send(
        () =>
          candidateService.correct(
            { caid: subject.caid, applicantId: subject.applicantId },
            recordOf(form, changed),
          ),
        async () => isEqual(infoIn(await read(subject)), infoIn(form)),
      );
      await trackOutcome(sent, (isDone) => candidateAnalytics.saveEdit(subject, fields, isDone));
    },
    toast: 'candidate.saved',
    onAsked: ({ cause }) => candidateAnalytics.askAboutEdit(cause),
    onAnswered: candidateAnalytics.answerAboutEdit,
    onLeft: ({ cause }, subject) => cause === 'cancel' && candidateAnalytics.cancelEdit(subject),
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
  const isKnown = (name: keyof DetailsForm) => edit.known.latest[name] !== '';
  return (
    <EditDrawerFrame edit={edit} title="candidate.personal" subtitle={edit.context?.name}>
      {() => (
        <div className="candidate-form">
          <QelField
            {...edit.field('firstName')}
            label="candidate.firstName"
            required={isKnown('firstName')}
            error="candidate.missing"
          />
          <QelField
            {...edit.field('lastName')}
            label="candidate.lastName"
            required={isKnown('lastName')}
            error="candidate.missing"
          />
          <QelField
            {...edit.field('email')}
            type="email"
            label="candidate.email"
            required={isKnown('email')}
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
