import { useController } from '@vandrel/framework/controller';
import { type Load, loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { agentChatAction } from '@vandrel/quon/agent';
import { QuonNotificationBanner } from '@vandrel/quon/react/notification-banner';
import { ZrtBusyIndicator } from '@vandrel/zarnet/react/busy-indicator';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { createContext, type ReactNode, useContext } from 'react';
import { ContactText, phoneOf } from '../shared/contact-text';
import { loadSpecialist } from '../shared/contacts';
import type { PlanCompany, Specialist } from '../shared/records';
import { WarningSign } from '../shared/warning-sign';
import { ids } from './ids';
import type { Key } from './texts/en';

const SpecialistContext = createContext<Load<Specialist | undefined, any> | undefined>(undefined);

/**
 * Returns the specialist, but only with a phone number and an email address. Otherwise, users are
 * sent to the chat. A specialist without a name is a shared contact.
 */
function reachable(specialist: Specialist | undefined): Specialist | undefined {
  const { type, name, phoneNumber, email } = specialist ?? {};
  if (!phoneNumber || !email) return undefined;
  return type === 'STRATEGIC' && name ? specialist : { type: 'HUB', phoneNumber, email };
}

/** Loads the specialist once for all notices below. */
export function SpecialistProvider({
  company,
  children,
}: {
  company: PlanCompany;
  children: ReactNode;
}) {
  const { load } = useController(() => loadOnce(() => loadSpecialist(company).then(reachable)));
  return <SpecialistContext value={load}>{children}</SpecialistContext>;
}
export const useSpecialistInfo = (): Load<Specialist | undefined, any> =>
  useContext(SpecialistContext)!;

interface ChatProps {
  link: Key;
  textBehind: Key;
}

/** A link that opens the chat, with a text behind it. */
function Chat({ link, textBehind }: ChatProps) {
  const text = useText<Key>();
  return (
    <>
      <ZrtButton role="link" onClick={() => void agentChatAction.run()}>
        {text(link)}
      </ZrtButton>{' '}
      {text(textBehind)}
    </>
  );
}

interface NoticeProps {
  caption: Key;
  testId: string;
  isWarning?: boolean;
  children: ReactNode;
}

const Notice = ({ caption, testId, isWarning, children }: NoticeProps) => {
  const text = useText<Key>();
  return (
    <QuonNotificationBanner
      data-variant="new"
      data-tone={isWarning ? 'warning' : undefined}
      data-testid={testId}
    >
      {isWarning && <WarningSign />}
      <h2 slot="caption" className="quon-heading-04">
        {text(caption)}
      </h2>
      {children && <span slot="description">{children}</span>}
    </QuonNotificationBanner>
  );
};

const estimates = {
  adpAcp: {
    texts: 'retirement.compliance.card.adpacp.notification',
    testId: ids.ADP_ACP.COLLAPSABLE.ESTIMATED_AFTER_APRIL_BANNER,
  },
  topHeavy: {
    texts: 'retirement.compliance.card.topHeavy.notification',
    testId: ids.TOP_HEAVY.COLLAPSABLE.ESTIMATED_AFTER_APRIL_BANNER,
  },
} as const;

/**
 * Tells the user that a result is still an estimate, and whom they can ask what can still be done.
 */
export const EstimatedBanner = observer(function EstimatedBanner({
  test,
}: {
  test: keyof typeof estimates;
}) {
  const text = useText<Key>();
  const { state, value: specialist } = useSpecialistInfo();
  const { texts, testId } = estimates[test];
  const description = () => {
    if (state === 'loading') return undefined;
    const { type = 'EVERYONE', name, email } = specialist ?? {};
    const phone = phoneOf(specialist ?? {});
    const withLinks = (words: string) => <ContactText text={words} specialist={specialist ?? {}} />;
    if (type === 'STRATEGIC')
      return withLinks(text(`${texts}.strategic.description`, name, phone, email));
    if (type === 'HUB' || type === 'AICPA')
      return withLinks(text(`${texts}.hubOrAICPA.description`, phone, email));
    return (
      type === 'EVERYONE' && (
        <Chat
          link={`${texts}.default.description.hyperlink`}
          textBehind={`${texts}.default.description`}
        />
      )
    );
  };
  return (
    <Notice caption={`${texts}.caption`} testId={testId}>
      {description()}
    </Notice>
  );
});

/** Tells the user that the deadline has passed, and whom they can ask for help. */
const DeadlineMissed = observer(function DeadlineMissed({
  texts,
}: {
  texts: 'qnecToBeFundedMissed' | 'correctionDeadlineMissed';
}) {
  const text = useText<Key>();
  const { state, value: specialist } = useSpecialistInfo();
  const prefix = `retirement.compliance.${texts}` as const;
  const isLoading = state === 'loading';
  const description = () => {
    const { type, name, email } = specialist ?? {};
    const phone = phoneOf(specialist ?? {});
    const withLinks = (words: string) => <ContactText text={words} specialist={specialist ?? {}} />;
    if (type === 'STRATEGIC')
      return withLinks(text(`${prefix}.descriptionStrategic`, email, phone, name));
    if (type === 'HUB' || type === 'AICPA')
      return withLinks(text(`${prefix}.descriptionHubAicpa`, email, phone));
    return (
      <Chat
        link={`${prefix}.descriptionEveryone.chatbotLink`}
        textBehind={`${prefix}.descriptionEveryone.remainder`}
      />
    );
  };
  return (
    <>
      <ZrtBusyIndicator busy={isLoading}>
        <span slot="busy">{text(`${prefix}.loadingSpecialist`)}</span>
        <span slot="done">{text(`${prefix}.loadedSpecialist`)}</span>
      </ZrtBusyIndicator>
      {!isLoading && (
        <Notice
          caption={`${prefix}.caption`}
          testId={ids.COMPLIANCE_APP.QNEC_TO_BE_FUNDED_BANNER.DEADLINE_PASSED_BANNER}
          isWarning
        >
          {description()}
        </Notice>
      )}
    </>
  );
});
export const QnecDeadlineMissedBanner = () => <DeadlineMissed texts="qnecToBeFundedMissed" />;
export const CorrectionDeadlineMissedBanner = () => (
  <DeadlineMissed texts="correctionDeadlineMissed" />
);
