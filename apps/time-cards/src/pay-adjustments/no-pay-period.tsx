import { useController } from '@vandrel/framework/controller';
import { DeviceProfile } from '@vandrel/framework/device';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { loadOnce } from '@vandrel/framework/load';
import { openAppWithTrail } from '@vandrel/framework/way-back';
import { rightsIn } from '@vandrel/time/rights';
import { observer } from 'mobx-react-lite';
import type { OpenPersonRecords } from '../person-records/person-records';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.card.adjustments.noPayPeriod';

/**
 * Opens the settings where companies define their pay periods. They are in the classic application.
 */
function openConfiguration() {
  const context = { context: { SelectedTab: 'TIME_CARDS', StageRedirectValue: 'CONFIGURATION' } };
  openAppWithTrail(
    'vandrel.app.time.cards.title',
    { app: 'TAA_ADMIN_BLENDED_EXPERIENCE' },
    context,
  );
}

/** Explains why a whole month is shown instead of a pay period, and how to change that. */
export const NoPayPeriod = observer(function NoPayPeriod({
  context: { account, access },
}: {
  context: OpenPersonRecords;
}) {
  const { load: features } = useController(() => loadOnce(() => account.features()));
  const canSetUp =
    features.value?.has('BLENDEDEXPERIENCE') &&
    rightsIn(access).section('CONFIGURATION').view &&
    !DeviceProfile.isPhone;
  return (
    <QelAlert status="INFORMATION" header={textPrefix satisfies Key} text={`${textPrefix}.text`}>
      {canSetUp && (
        <QelButton size="small" text={`${textPrefix}.how`} onClick={openConfiguration} />
      )}
    </QelAlert>
  );
});
