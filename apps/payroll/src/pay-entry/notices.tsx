import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelReusableErrorInline } from '@vandrel/framework/kit/reusable-error';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { PayrollApplicationConstants } from '../constants';
import type { PayrollEntryViewComponentMixin } from './payroll-entry-view-component-mixin';
import type { Key } from './texts/en';

/** Messages and warnings, which stay in sight above the payees. */
export const Notices = observer(function Notices({ layout }: { layout: PayrollEntryViewComponentMixin }) {
  const text = useText<Key>();
  const { inSight } = layout;
  const refused = layout.checkUtility.countedRefusals.length;
  return (
    <>
      <QelMessages id={layout.M3_HANDLER_ID} />
      {refused > 0 && (
        <QelAlert status="ERROR" header={text('payroll.entry.refused', refused)} text={text('payroll.entry.refusedText')}>
          <QelButton text={text('payroll.entry.showNext')} onClick={() => layout.revealNext()} />
        </QelAlert>
      )}
      <QelMessages id={PayrollApplicationConstants.PAYALL_GROUPVIEW_REFRESH_M3_HANDLER_ID} />
      {inSight.hasFailed && (
        <QelReusableErrorInline
          header={text('payroll.entry.loadFailed')}
          text={text('payroll.entry.loadFailedText')}
          onRetry={inSight.load}
        />
      )}
      {layout.showCheckStubBlockNotification && (
        <QelAlert
          status="INFORMATION"
          text={text('payroll.entry.checkStubBlock', layout.checkStubBlock!.checkStubRuleName)}
          onDismiss={() => layout.closeCheckStubBlockNotification()}
        />
      )}
      {layout.isOutdated && (
        <QelAlert status="INFORMATION" header={text('payroll.entry.outdated')} text={text('payroll.entry.outdatedText')}>
          <QelButton text={text('payroll.entry.refresh')} onClick={() => void layout.refresh()} />
        </QelAlert>
      )}
    </>
  );
});
