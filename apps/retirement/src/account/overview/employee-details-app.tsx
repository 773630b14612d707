import '../account.css';
import { useController } from '@vandrel/framework/controller';
import { DataError } from '@vandrel/framework/errors';
import { useDates } from '@vandrel/framework/kit/dates';
import { KeyFigure, KeyFigures } from '@vandrel/framework/kit/key-figures';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import type { EmployeeOverview } from '../../shared/account-records';
import { rels } from '../../shared/codes';
import { RetirementPageFrame } from '../../shared/page-frame';
import { hidesPay } from '../../shared/pay-figures';
import type { Participant } from '../../shared/records';
import { ask, can } from '../../shared/remote';
import { amountText } from '../../shared/typed-cell';
import { accountLoadOf, balanceOf } from '../account';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import { AccountNavCards } from './account-nav-cards';
import { beneficiariesIn } from './beneficiaries';
import { BeneficiariesCard } from './beneficiaries-card';
import { RateOfReturnCard } from './rate-of-return-card';

/** The overview of an employee's account, with links to its other pages. */
export function EmployeeDetailsApp() {
  useSubappRegistration();
  return (
    <RetirementPageFrame>
      {({ employee }) =>
        employee && (
          <div className="retirement-account">
            {can(employee, rels.account) && !hidesPay(employee) && <Balance employee={employee} />}
            <AccountNavCards employee={employee} />
            {can(employee, rels.overview) && <Overview employee={employee} />}
          </div>
        )
      }
    </RetirementPageFrame>
  );
}

function Balance({ employee }: { employee: Participant }) {
  const text = useText<Key>();
  const dates = useDates();
  const { load } = useController(() => accountLoadOf(employee));
  return (
    <QelLoad load={load} skeleton={<QelSkeleton className="zrt-container" rows={1} />}>
      {(account) => (
        <KeyFigures>
          <KeyFigure
            labelId={ids.BALANCE}
            label={
              account.accountAsOfDate
                ? text('retirement.account.balanceAsOf', dates.day(account.accountAsOfDate))
                : 'retirement.account.balance'
            }
          >
            {amountText(balanceOf(account))}
          </KeyFigure>
        </KeyFigures>
      )}
    </QelLoad>
  );
}

const overviewOf = async (employee: Participant) => {
  const { content, errors } = await ask.withErrors<EmployeeOverview>(employee, rels.overview);
  if (!content && errors.length === 0)
    throw new DataError('The service has answered with nothing.');
  return { overview: content ?? {}, errors };
};

function Overview({ employee }: { employee: Participant }) {
  const { load } = useController(() => loadOnce(() => overviewOf(employee)));
  return (
    <QelLoad
      className="retirement-account-overview"
      load={load}
      skeleton={<QelSkeleton className="zrt-container" />}
    >
      {({ overview, errors }) => (
        <>
          <RateOfReturnCard overview={overview} errors={errors} />
          <BeneficiariesCard beneficiaries={beneficiariesIn(overview)} />
        </>
      )}
    </QelLoad>
  );
}
