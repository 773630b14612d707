import { Facts } from '@vandrel/framework/kit/facts';
import { useText } from '@vandrel/framework/locale';
import { ZrtTooltip } from '@vandrel/zarnet/react/tooltip';
import { percentText } from '../account/account';
import type { ComplianceParams } from '../shared/contribution-records';
import { ids } from './ids';
import type { Key } from './texts/en';

const { TOP_HEAVY_CONTENTS_CURRENT_YEAR, TOP_HEAVY_CONTENTS_PREVIOUS_YEAR } = ids.COMPLIANCE_APP;

/** Shows which percentages of the plan belong to key employees and to all others. */
export function TopHeavyShares({
  year: { topHeavyDetails, isCurrentYear },
}: {
  year: ComplianceParams;
}) {
  const text = useText<Key>();
  const { keyEmployeesPercent: key, nonKeyEmployeesPercent: others } = topHeavyDetails ?? {};
  const id = isCurrentYear ? TOP_HEAVY_CONTENTS_CURRENT_YEAR : TOP_HEAVY_CONTENTS_PREVIOUS_YEAR;
  if (key === undefined && others === undefined) return null;
  return (
    <div data-testid={id.ACCOUNT_BALANCE}>
      {key !== undefined && (
        <div className="compliance-shares" aria-hidden="true">
          <span style={{ inlineSize: `${key}%` }} />
        </div>
      )}
      <Facts align="end">
        {key !== undefined && (
          <div data-testid={id.KEY_EMPLOYEE_PERCENT}>
            <dt>
              {text('retirement.test.topHeavy.key')}{' '}
              <ZrtTooltip data-testid={id.TOP_HEAVY_TOOLTIP}>
                {text('retirement.test.topHeavy.tooltip')}
              </ZrtTooltip>
            </dt>
            <dd>{percentText(key)}</dd>
          </div>
        )}
        {others !== undefined && (
          <div data-testid={id.NON_KEY_EMPLOYEE_PERCENT}>
            <dt>{text('retirement.test.topHeavy.nonKey')}</dt>
            <dd>{percentText(others)}</dd>
          </div>
        )}
      </Facts>
    </div>
  );
}
