import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { ReactNode } from 'react';
import { InstructionSteps } from '../shared/instruction-steps';
import { PrintableCard } from '../shared/printable-card';
import { type RegistrationContent, registrationContent } from './content/content';
import { useGuide } from './guide';
import { ids } from './ids';
import { withNameDefaults } from './names';
import type { Key } from './texts/en';

function Content({ children }: { children(content: RegistrationContent): ReactNode }) {
  const { load } = useController(() => loadOnce(registrationContent));
  return (
    <QelLoad className="quon-layout-macro-col-one" load={load} skeleton={<QelSkeleton rows={3} />}>
      {children}
    </QelLoad>
  );
}

export function RegistrationInstructions() {
  const text = useText<Key>();
  const { agency } = useGuide();
  return (
    <PrintableCard autoId={ids.INSTRUCTIONS} header="taxes.registration.howTo">
      <Content>
        {({ agencies, register }) => {
          const { infoLists, steps } =
            agencies[agency.agencyId]?.registration ?? register(withNameDefaults(agency));
          return (
            <>
              <details data-testid={ids.REQUIRED_INFO}>
                <summary>{text('taxes.registration.toHave')}</summary>
                {infoLists.map(({ header, infoList }) => (
                  <div key={header}>
                    {header}
                    <ul>
                      {infoList.map((info) => (
                        <li key={info}>{info}</li>
                      ))}
                    </ul>
                  </div>
                ))}
              </details>
              <section data-testid={ids.STEP_LIST}>
                <h3>{text('taxes.registration.toDo')}</h3>
                <InstructionSteps steps={steps} />
              </section>
            </>
          );
        }}
      </Content>
    </PrintableCard>
  );
}

/** The instructions for finding an existing number. */
export function LookUpInstructions() {
  const { agency } = useGuide();
  return (
    <PrintableCard autoId={ids.ID_LOOKUP_INSTRUCTIONS_CARD} header="taxes.registration.lookUp">
      <Content>
        {({ agencies, lookUp }) => {
          const { lookUp: ownInstructions, isLookedUpTwice } = agencies[agency.agencyId] ?? {};
          const sections = ownInstructions ?? lookUp(withNameDefaults(agency));
          return (
            <>
              {isLookedUpTwice && (
                <QelAlert
                  autoId={`${ids.ID_LOOKUP_INSTRUCTIONS_CARD}.twoStepLookupInstructionNotification`}
                  status="INFORMATION"
                  header="taxes.registration.twoNumbers"
                  text="taxes.registration.twoNumbersText"
                />
              )}
              {sections.map(({ header, steps }) => (
                <section key={header} data-testid={ids.STEP_LIST}>
                  <h3>{header}</h3>
                  <InstructionSteps steps={steps} />
                </section>
              ))}
              {!ownInstructions && (
                <QelAlert
                  autoId={`${ids.ID_LOOKUP_INSTRUCTIONS_CARD}.genericNotification`}
                  status="INFORMATION"
                  header="taxes.registration.general"
                  text="taxes.registration.generalText"
                />
              )}
            </>
          );
        }}
      </Content>
    </PrintableCard>
  );
}

export function MiddeskInstructions() {
  const { middeskUrl = '' } = useGuide();
  return (
    <PrintableCard
      autoId={ids.INSTRUCTIONS}
      header="taxes.registration.middesk"
      description="taxes.registration.middeskText"
    >
      <Content>{(content) => <InstructionSteps steps={content.middesk(middeskUrl)} />}</Content>
    </PrintableCard>
  );
}
