import { phonePattern } from '@vandrel/core/phone';
import { useController } from '@vandrel/framework/controller';
import { httpStatusOf } from '@vandrel/framework/errors';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelField, QelRadios } from '@vandrel/framework/kit/field';
import { QelForm } from '@vandrel/framework/kit/form';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { StepFoot } from '@vandrel/framework/kit/steps';
import { useText } from '@vandrel/framework/locale';
import { showArticle } from '@vandrel/quon/help-pane';
import { observer } from 'mobx-react-lite';
import type { Signatory } from '../shared/agency-records';
import { LockedCard } from '../shared/locked-card';
import { Banner } from './banner';
import { ChangeButton } from './change-button';
import { useGuide } from './guide';
import { ids } from './ids';
import { keyOf } from './people';
import { SignatoryChoice } from './signatory';
import type { Key } from './texts/en';
import { isUndelivered } from './way';

/** The id of an article in the help center. */
const whoCanSign = 'taxes-who-can-sign';

/** The step that selects who signs the agency's documents for the company. */
export const SignatoryStep = observer(function SignatoryStep() {
  const text = useText<Key>();
  const guide = useGuide();
  const choice = useController(() => new SignatoryChoice(guide));
  const { canChange, enrolment } = guide;
  const { name = text('taxes.payments.signer'), title } = enrolment.signatory ?? {};
  const signer = [name, !choice.isEditing && title].filter(Boolean).join(', ');
  return (
    <QelForm id="tax-payments-signatory" className="taxes-payments-step">
      <Banner icon="quon-i-document-signature-01" name="signatory">
        <QelButton
          kind="tertiary"
          size="small"
          text="taxes.payments.signatory.who"
          autoId={`${ids.banner}.signatory.whoCanSignButton`}
          onClick={() => showArticle(whoCanSign)}
        />
      </Banner>
      {isUndelivered(enrolment) && (
        <QelAlert
          autoId={ids.undelivered}
          status="ERROR"
          header="taxes.payments.undelivered"
          text={text(
            canChange ? 'taxes.payments.undeliveredText' : 'taxes.payments.undeliveredLocked',
            signer,
          )}
        />
      )}
      {!choice.isEditing && (
        <>
          <MissingContactData choice={choice} />
          <ChosenSignatory choice={choice} />
        </>
      )}
      {canChange ? (
        choice.isEditing && <SignatoryFields choice={choice} />
      ) : (
        <LockedCard autoId={`${ids.signatory}.accessLocked`} header="taxes.payments.signatory" />
      )}
      <StepFoot
        work={canChange ? choice.save : undefined}
        disabled={canChange && choice.candidates.length === 0}
      />
    </QelForm>
  );
});

interface ChoiceProps {
  choice: SignatoryChoice;
}

/**
 * Asks for the signer's email address or phone number if one is missing. The documents are sent
 * there, and the agency may have questions.
 */
const MissingContactData = observer(function MissingContactData({ choice }: ChoiceProps) {
  const text = useText<Key>();
  const { canChange } = useGuide();
  const { name, email, phone } = choice.value;
  // The contacts may contain the missing data, so nothing is shown until they are loaded.
  if ((email && phone) || (canChange && choice.people.state === 'loading')) return null;
  const onlyMissing = email ? 'phone' : 'email';
  const missing = email || phone ? onlyMissing : 'both';
  const advice = email ? 'taxes.payments.missing.addPhone' : 'taxes.payments.missing.addEmail';
  return (
    <QelAlert
      autoId={ids.missing}
      status="ERROR"
      header={text(`taxes.payments.missing.${missing}`, name || text('taxes.payments.signer'))}
      text={canChange ? advice : 'taxes.payments.missing.locked'}
    />
  );
});

const ChosenSignatory = observer(function ChosenSignatory({ choice }: ChoiceProps) {
  const { name, title, email, phone } = choice.value;
  return (
    <QelCard
      autoId={ids.signatory}
      header="taxes.payments.signatory.named"
      headerActions={
        <ChangeButton onClick={choice.startEditing} autoId={`${ids.signatory}.change`} />
      }
    >
      <Facts>
        <Fact label="taxes.payments.signatory.name">
          {[name, title].filter(Boolean).join(', ')}
        </Fact>
        <Fact label="taxes.payments.signatory.email">{email}</Fact>
        <Fact label="taxes.payments.signatory.phone">{phone}</Fact>
      </Facts>
    </QelCard>
  );
});

const SignatoryFields = observer(function SignatoryFields({ choice }: ChoiceProps) {
  const { value, key, change, people } = choice;
  return (
    <QelCard autoId={ids.signatory}>
      {httpStatusOf(people.error) === 403 ? (
        <>
          <QelEmptyStateMessage
            icon="lock-locked"
            title="taxes.payments.signatory.locked"
            description="taxes.payments.signatory.lockedText"
          />
          {choice.candidates.length > 0 && <Candidates choice={choice} />}
        </>
      ) : (
        <QelLoad load={people} skeleton={<QelSkeleton rows={3} />}>
          {() => <Candidates choice={choice} />}
        </QelLoad>
      )}
      {key !== '' && (
        <div className="taxes-payments-fields">
          {!value.ueid && (
            <QelField
              name="email"
              type="email"
              label="taxes.payments.signatory.email"
              required
              error="taxes.payments.signatory.emailMissing"
              value={value.email}
              onChange={(email) => change({ email })}
            />
          )}
          <QelField
            name="phone"
            label="taxes.payments.signatory.phone"
            error="taxes.payments.signatory.phoneWrong"
            value={value.phone}
            onChange={(phone) => change({ phone })}
          >
            {(control) => (
              <input
                {...control}
                type="tel"
                pattern={choice.isPhoneEntered ? phonePattern : undefined}
              />
            )}
          </QelField>
          <QelField
            name="title"
            label="taxes.payments.signatory.title"
            value={value.title}
            onChange={(title) => change({ title })}
          />
        </div>
      )}
    </QelCard>
  );
});

const Candidates = observer(function Candidates({ choice }: ChoiceProps) {
  const { key, candidates, choose } = choice;
  if (candidates.length === 0)
    return (
      <QelEmptyStateMessage
        icon="search_people"
        title="taxes.payments.signatory.none"
        description="taxes.payments.signatory.noneText"
      />
    );
  return (
    <QelRadios
      name="signatory"
      label="taxes.payments.signatory"
      required
      error="taxes.payments.choiceMissing"
      value={key || undefined}
      options={candidates.map((one) => [keyOf(one), nameWithEmail(one)])}
      onChange={choose}
    />
  );
});

const nameWithEmail = ({ name = '', email }: Signatory) => (email ? `${name} · ${email}` : name);
