import { openDialog } from '@vandrel/framework/dialogs';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { QuonNavContainer } from '@vandrel/quon/react/nav-container';
import { withPrefix } from '@vandrel/quon/test-ids';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { appIds } from '../shared/app-ids';
import { tryToOpenApp } from './open-payroll';
import { type PayrollListDialogData, PreviousPayrolls, UpcomingPayrolls } from './payroll-dialogs';
import type { Key } from './texts/en';
import type { PayrollTileController } from './tile-controller';

const id = withPrefix('vandrel', 'app', 'dashboard', 'miniTilesRow');
const toCenter = () => tryToOpenApp(appIds.PAYROLL_HTML, {});

/** Links to the company's upcoming and previous payrolls. */
export function QuickLinks({ tile }: { tile: PayrollTileController }) {
  const text = useText<Key>();
  const { company } = usePlace();
  const openList = (view: typeof UpcomingPayrolls) => {
    const data: PayrollListDialogData = { tile, caid: company?.caid ?? '' };
    void openDialog(view, data, { width: 560, closeByDocument: true });
  };
  return (
    <nav className="payroll-links" aria-labelledby={id('caption')}>
      <h3 id={id('caption')} data-testid={id('miniTilesRowQuickLinksHeader')}>
        {text('payrollLinks.title')}
      </h3>
      <ZrtButton
        data-variant="inline"
        data-testid={id('button', 'viewUpcomingPayrolls')}
        onClick={() => openList(UpcomingPayrolls)}
      >
        {text('payrollLinks.upcoming')}
      </ZrtButton>
      <ZrtButton
        data-variant="inline"
        data-testid={id('button', 'viewPreviousPayrolls')}
        onClick={() => openList(PreviousPayrolls)}
      >
        {text('payrollLinks.previous')}
      </ZrtButton>
      <span data-payrollcenterquicklink="">
        <ZrtButton
          data-variant="inline"
          data-testid={id('button', 'viewPayrollCenterQuickLink')}
          onClick={toCenter}
        >
          {text('payrollLinks.center')}
        </ZrtButton>
      </span>
      {/* The same link for phones. The layout shows only one of the two. */}
      <div data-minitilepayrollcenterlink="">
        <QuonNavContainer
          role="link"
          data-testid={id('miniTilesRowPayrollCenterTile')}
          onQuonEventNavContainerAction={toCenter}
        >
          <span slot="start">
            <QelIcon name="quon-g-app-glyph-payroll" />
          </span>
          <span slot="caption">{text('payrollLinks.center')}</span>
        </QuonNavContainer>
      </div>
    </nav>
  );
}
