import '../setup.css';
import { workingCompanyOf } from '@vandrel/company/identity';
import { today } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { DayField } from '@vandrel/framework/kit/day-field';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelRadios } from '@vandrel/framework/kit/field';
import { QelForm } from '@vandrel/framework/kit/form';
import { QelSteps, StepFoot } from '@vandrel/framework/kit/steps';
import { useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import { useCompany } from '@vandrel/framework/place';
import { Steps } from '@vandrel/framework/steps';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { observer } from 'mobx-react-lite';
import { createContext, useContext } from 'react';
import { signingService } from '../signing/signing-service';
import type { Key } from './texts/en';

const id = 'vandrel.cso.policyCoverage';

type Step = 'acceptance' | 'coverage' | 'submit' | 'done';

/** Holds the user's choice whether the company is covered by a policy, and from which day. */
class Coverage {
  selection: 'yes' | 'no' = 'yes';
  effectiveDate = '';
  private isDecided = false;
  readonly steps = new Steps<Step>({
    views: {
      acceptance: { text: 'setup.coverage.acceptance', load: async () => AcceptanceStep },
      coverage: { text: 'setup.coverage.coverage', load: async () => CoverageStep },
      submit: { text: 'setup.coverage.submit', load: async () => SubmitStep },
      done: { load: async () => Done },
    },
    way: () => (this.isDecided ? ['done'] : ['acceptance', 'coverage', 'submit']),
  });

  /** `state`: what the policy is for, such as the state whose law requires it. */
  constructor(readonly state: string) {
    observed(this);
  }
  connect(place: Parameters<Steps<Step>['connect']>[0]) {
    return this.steps.connect(place);
  }
  select(selection: string): void {
    this.selection = selection === 'yes' ? 'yes' : 'no';
    this.effectiveDate = '';
  }
  changeDate(day: string): void {
    this.effectiveDate = day;
  }
  /** After this, the user can't go back to the earlier steps. */
  finish(): void {
    this.isDecided = true;
    this.steps.show('done');
  }
  get isAccepted(): boolean {
    return this.selection === 'yes';
  }
}
const CoverageContext = createContext<Coverage | undefined>(undefined);
const useCoverage = () => useContext(CoverageContext)!;

interface CoverageProps {
  state: string;
}

function CoverageWizard({ state }: CoverageProps) {
  const coverage = useController(() => new Coverage(state));
  return (
    <CoverageContext value={coverage}>
      <QelSteps steps={coverage.steps} autoId={`${id}.container`} />
    </CoverageContext>
  );
}
/** Other pages embed this component. They pass in what the policy is for. */
export const PolicyCoverageStandalone = withLazyloadBoundary<CoverageProps, [CoverageProps]>(
  CoverageWizard,
  {
    mapLoadToProps: (props) => props,
  },
);

/**
 * The forms never count as changed, because `Coverage` keeps the choices when the user changes
 * steps.
 */
const isDirty = () => false;

const AcceptanceStep = observer(function AcceptanceStep() {
  const coverage = useCoverage();
  return (
    <QelForm id="policy-coverage-acceptance" isDirty={isDirty}>
      <QelCard header="setup.coverage.acceptOrDecline" autoId={`${id}.acceptance`}>
        <QelRadios
          name="selection"
          label="setup.coverage.question"
          value={coverage.selection}
          options={[
            ['yes', 'setup.coverage.yes'],
            ['no', 'setup.coverage.no'],
          ]}
          onChange={coverage.select}
        />
      </QelCard>
      <StepFoot />
    </QelForm>
  );
});

const CoverageStep = observer(function CoverageStep() {
  const text = useText<Key>();
  const coverage = useCoverage();
  const { isAccepted, state, effectiveDate } = coverage;
  return (
    <QelForm id="policy-coverage-date" isDirty={isDirty}>
      <QelCard
        header={isAccepted ? text('setup.coverage.for', state) : 'setup.coverage.declined'}
        autoId={`${id}.${isAccepted ? 'coverage' : 'declined'}`}
      >
        {isAccepted ? (
          <DayField
            name="effectiveDate"
            label="setup.coverage.from"
            required
            min={today()}
            value={effectiveDate}
            onChange={coverage.changeDate}
          />
        ) : (
          <p>{text('setup.coverage.declined.text', state)}</p>
        )}
      </QelCard>
      <StepFoot />
    </QelForm>
  );
});

const SubmitStep = observer(function SubmitStep() {
  const text = useText<Key>();
  const { day } = useDates();
  const company = useCompany();
  const { isAccepted, state, effectiveDate, finish } = useCoverage();
  const submit = () => {
    const { caid } = workingCompanyOf(company);
    return signingService.decideCoverage(
      { caid },
      { state, isAccepted, ...(isAccepted && { effectiveDate }) },
    );
  };
  return (
    <>
      <QelCard header="setup.coverage.submit" autoId={`${id}.submit`}>
        <p>
          {isAccepted
            ? text('setup.coverage.accepting', state, day(effectiveDate))
            : text('setup.coverage.declined.text', state)}
        </p>
      </QelCard>
      <StepFoot text="setup.coverage.submit" work={submit} onDone={finish} />
    </>
  );
});

const Done = observer(function Done() {
  const { isAccepted } = useCoverage();
  return (
    <QelEmptyStateMessage
      icon="check"
      title="setup.coverage.done"
      description={isAccepted ? 'setup.coverage.done.accepted' : 'setup.coverage.done.declined'}
    />
  );
});
