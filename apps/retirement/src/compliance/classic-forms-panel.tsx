import { useController } from '@vandrel/framework/controller';
import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { useNarrow } from '@vandrel/framework/narrow';
import { userInfo } from '@vandrel/framework/user';
import { QuonIllustratedMessage } from '@vandrel/quon/react/illustrated-message';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import { loadPlans } from '../shared/client';
import type { ComplianceParams } from '../shared/contribution-records';
import type { RetirementPlan } from '../shared/records';
import { hasNoRequiredTest } from './compliance';
import { ids } from './ids';
import type { Key } from './texts/en';

/** Returns the id of the firm's older retirement application. Not all users have it. */
const classicApp = () =>
  userInfo().accountType === 'RETIREMENT' ? 'CLASSIC_RETIREMENT_LRG' : 'CLASSIC_RETIREMENT_ADM';

/**
 * The button that opens the older application. It isn't shown on phones, as that application isn't
 * made for them.
 */
export const BackToClassic = () =>
  isAppAvailable(classicApp()) && (
    <QelButton
      className="compliance-classic"
      kind="tertiary"
      autoId={ids.COMPLIANCE_APP.GOT_TO_CLASSIC}
      text="retirement.compliance.classic"
      onClick={() => openApp(classicApp())}
    />
  );

interface ClassicFormsPanelProps {
  plan: RetirementPlan;
  year: ComplianceParams | undefined;
}

/**
 * Tells users where to find the yearly forms that this page doesn't have. For a pooled plan, the
 * provider has them.
 */
export const ClassicFormsPanel = observer(function ClassicFormsPanel({
  plan,
  year,
}: ClassicFormsPanelProps) {
  const { load: plans } = useController(() => loadOnce((company) => loadPlans({ company })));
  const mayHaveForms = !year || (!year.testsRunning && !hasNoRequiredTest(year));
  if (plan.isPooledEmployerPlan || !mayHaveForms) return null;
  if (!plans.value || plans.value.isAdvisor || !isAppAvailable(classicApp())) return null;
  return <Panel />;
});

function Panel() {
  const text = useText<Key>();
  const place = useRef<HTMLDivElement>(null);
  const isNarrow = useNarrow(place);
  return (
    <QelCard
      collapsible
      header="retirement.compliance.collapsableForm.header"
      autoId={ids.COMPLIANCE_APP.COMPLIANCE_FORM_COLLAPSABLE}
    >
      <div ref={place}>
        <QuonIllustratedMessage>
          <span slot="top" className="quon-illustration-circle">
            <svg zrt-icon="" aria-hidden="true">
              <use href="#quon-i-document-note-01" />
            </svg>
          </span>
          <h3 slot="caption">{text('retirement.compliance.collapsableForm.caption')}</h3>
          <p slot="description">
            {isNarrow ? (
              text('retirement.compliance.collapsableForm.description.mobile')
            ) : (
              <>
                {text('retirement.compliance.collapsableForm.description')}{' '}
                <ZrtButton role="link" onClick={() => openApp(classicApp())}>
                  {text('retirement.compliance.collapsableForm.link')}
                </ZrtButton>
              </>
            )}
          </p>
        </QuonIllustratedMessage>
      </div>
    </QelCard>
  );
}
