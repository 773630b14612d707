import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { observer } from 'mobx-react-lite';
import { CheckDetails } from './check-details';
import type { StubDrawerContext } from './stub-actions';

export const CheckStubDrawer = observer(function CheckStubDrawer() {
  const { context } = useController(() => new DrawerBase<StubDrawerContext>());
  return (
    <DrawerFrame title="stubs.details">
      {context && (
        <CheckDetails
          key={context.stubId}
          caid={context.caid}
          checkStubId={context.stubId}
          isAdmin={context.isAdmin}
        />
      )}
    </DrawerFrame>
  );
});
