import { useController } from '@vandrel/framework/controller';
import { followLink } from '@vandrel/framework/follow-link';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelForm } from '@vandrel/framework/kit/form';
import { QelLoad } from '@vandrel/framework/kit/load';
import { StepFoot } from '@vandrel/framework/kit/steps';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { InstructionSteps } from '../shared/instruction-steps';
import { PrintableCard } from '../shared/printable-card';
import { AuthorizationAnswers } from './authorization';
import { Banner } from './banner';
import type { Authorization } from './content/content';
import { useGuide } from './guide';
import { ids } from './ids';
import { Question } from './question';
import { newYorkRulesUrl } from './settings';
import type { Key } from './texts/en';

/** The answers are quick to give again, so the user isn't asked before leaving. */
const neverDirty = () => false;

/**
 * The step that explains how to authorize the firm at the agency, and asks whether that is done.
 */
export const AuthorizationStep = observer(function AuthorizationStep() {
  const guide = useGuide();
  const answers = useController(() => new AuthorizationAnswers(guide));
  const { hasPromptTax, promptTax, isAuthorized } = answers;
  const { canChange } = guide;
  return (
    <QelForm id="tax-payments-authorization" className="taxes-payments-step" isDirty={neverDirty}>
      {hasPromptTax ? (
        <Banner icon="quon-i-document-doclistpen-01" name="promptTax">
          {newYorkRulesUrl && <Rules address={newYorkRulesUrl} />}
        </Banner>
      ) : (
        <Banner icon="quon-i-document-doclistpen-01" name="authorization" />
      )}
      {hasPromptTax && canChange && (
        <Question
          autoId={ids.promptTax}
          name="ny-promptax-enrollment-options"
          label="taxes.payments.promptTax"
          value={promptTax}
          options={[
            ['YES_ENROLLED', 'taxes.payments.yes'],
            ['NOT_ENROLLED', 'taxes.payments.no'],
          ]}
          onChange={answers.answerPromptTax}
        />
      )}
      <QelLoad load={answers.content}>
        {(content) => <Instructions content={content} answers={answers} />}
      </QelLoad>
      <Question
        autoId={ids.authorization}
        name="fiskon-authorization-options"
        label="taxes.payments.authorized"
        value={isAuthorized}
        options={[
          ['yes', 'taxes.payments.yes'],
          ['no', 'taxes.payments.notYet'],
        ]}
        onChange={answers.answerAuthorization}
      />
      <StepFoot work={canChange ? answers.save : undefined} />
    </QelForm>
  );
});

function Rules({ address }: { address: string }) {
  return (
    <QelButton
      kind="tertiary"
      size="small"
      icon="link-out"
      text="taxes.payments.promptTax.rules"
      autoId={`${ids.banner}.promptTax.seeRules`}
      onClick={() => followLink(address)}
    />
  );
}

const Instructions = observer(function Instructions({
  content,
  answers,
}: {
  content: Authorization;
  answers: AuthorizationAnswers;
}) {
  const text = useText<Key>();
  const { before = [], notice, help } = content;
  return (
    <div className="taxes-payments-step">
      <PrintableCard autoId={ids.instructions} header="taxes.payments.howTo">
        {before.length > 0 && (
          <section data-testid={`${ids.instructions}.beforeYouBegin`}>
            <h3>{text('taxes.payments.before')}</h3>
            <ul>
              {before.map((thing) => (
                <li key={thing}>{thing}</li>
              ))}
            </ul>
          </section>
        )}
        <section data-testid={`${ids.instructions}.steps`}>
          <h3>{text('taxes.payments.steps')}</h3>
          <InstructionSteps steps={answers.stepsOf(content)} />
        </section>
        {notice && (
          <QelAlert
            autoId={`${ids.instructions}.notification`}
            status="INFORMATION"
            header={notice.caption}
            text={notice.description}
          />
        )}
      </PrintableCard>
      {help && (
        <QelCard
          autoId={`${ids.help}.header`}
          header="taxes.payments.help"
          collapsible
          defaultOpen={false}
        >
          <div data-testid={`${ids.help}.contentSection.collapsibleSection`}>
            <InstructionSteps steps={help} />
          </div>
        </QelCard>
      )}
    </div>
  );
});
