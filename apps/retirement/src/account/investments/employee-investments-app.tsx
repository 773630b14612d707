import '../account.css';
import { useController } from '@vandrel/framework/controller';
import { followLink } from '@vandrel/framework/follow-link';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { codeText, useText } from '@vandrel/framework/locale';
import { isWebAddress } from '@vandrel/framework/open-outside';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { QuonStatus } from '@vandrel/quon/react/status';
import { PictureBanner } from '@vandrel/quon/view/picture-banner';
import type { RetirementAccount } from '../../shared/account-records';
import { rels } from '../../shared/codes';
import { RetirementPageFrame } from '../../shared/page-frame';
import type { Participant, StatusVariant } from '../../shared/records';
import { accountLoadOf } from '../account';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import { FundsCard } from './funds-card';

const id = ids.EMPLOYEE_INVESTMENTS;

/** The page that shows how an employee's account is invested. */
export function EmployeeInvestmentsApp() {
  useSubappRegistration();
  return (
    <RetirementPageFrame rel={rels.account}>
      {({ employee }) => <Investments employee={employee!} />}
    </RetirementPageFrame>
  );
}

function Investments({ employee }: { employee: Participant }) {
  const { load } = useController(() => accountLoadOf(employee));
  return (
    <>
      <PictureBanner
        icon="quon-i-chart-linechart-01"
        title="retirement.employeeInvestments.banner.title"
        text="retirement.employeeInvestments.banner.message"
        partIds={id.BANNER.PARTS}
        data-testid={id.BANNER.CARD}
      />
      <QelLoad
        className="quon-layout-macro-col-one"
        load={load}
        skeleton={<QelSkeleton className="zrt-container" />}
      >
        {(account) => (
          <>
            <FundsCard account={account} employee={employee} />
            {account.adviceProviderLevel && <AdviceCard {...account} />}
          </>
        )}
      </QelLoad>
    </>
  );
}

const looks: Record<string, StatusVariant> = { guided: 'informational', managed: 'affirmative' };

/** Shows how much investment advice the employee gets. */
function AdviceCard({ adviceProviderLevel = '', adviceProviderLink }: RetirementAccount) {
  const text = useText<Key>();
  const address =
    typeof adviceProviderLink === 'object' ? adviceProviderLink.href : adviceProviderLink;
  return (
    <QelCard
      autoId={id.GUIDED_CHOICE.CARD}
      header={
        <span data-testid={id.GUIDED_CHOICE.LABEL}>
          {text('retirement.employeeInvestments.guidedChoice.label')}
        </span>
      }
      headerActions={
        <span data-testid={id.GUIDED_CHOICE.STATUS}>
          <QuonStatus data-variant={looks[adviceProviderLevel] ?? 'neutral'}>
            {codeText('retirement.adviceLevel.', adviceProviderLevel)}
          </QuonStatus>
        </span>
      }
    >
      {address && isWebAddress(address) && (
        <QelButton
          icon="link-out"
          text="retirement.employeeInvestments.guidedChoice.provider"
          onClick={() => followLink(address)}
        />
      )}
    </QelCard>
  );
}
