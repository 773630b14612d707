import { useController } from '@vandrel/framework/controller';
import { clientPlatform } from '@vandrel/framework/global-state';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { usePlace } from '@vandrel/framework/place';
import { timeAccount } from '@vandrel/time/account';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { observer } from 'mobx-react-lite';
import { ClassicTimeChoice } from './classic-time-choice';
import { Stage } from './stage';

export const OwnTime = observer(function OwnTime() {
  const { company } = usePlace();
  const choice = useController(() => new ClassicTimeChoice());
  const { showsNewScreens, isNewDefault, day } = choice;
  if (!clientPlatform(company, 'TLR')) {
    return (
      <>
        <QelUnifiedHeader titleKey="app.time.title" />
        <QelEmptyStateMessage title="app.time.none.title" description="app.time.none.text" />
      </>
    );
  }
  return (
    <>
      <QelUnifiedHeader titleKey="app.time.title" />
      {showsNewScreens ? (
        <>
          <Choice experience={choice} />
          <Stage account={timeAccount(company)} isDefault={isNewDefault} day={day} />
        </>
      ) : (
        <ZrtSkeletalLoader />
      )}
    </>
  );
});

/** Lets the user choose the default screens. Only shown if the classic application is available. */
const Choice = observer(function Choice({ experience }: { experience: ClassicTimeChoice }) {
  const { canChoose, isNewDefault, dismiss, makeDefault } = experience;
  if (!canChoose) return null;
  return (
    <QelAlert
      status="INFORMATION"
      text={isNewDefault ? 'app.time.classic.offerClassic' : 'app.time.classic.offerNew'}
      onDismiss={dismiss}
      autoId="app.time.employee.banner"
    >
      <QelButton
        size="small"
        text={isNewDefault ? 'app.time.classic.makeClassic' : 'app.time.classic.makeNew'}
        onClick={() => makeDefault(!isNewDefault)}
      />
    </QelAlert>
  );
});
