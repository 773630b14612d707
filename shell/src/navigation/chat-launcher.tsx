import { type GlobalState, GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelZrtLazyload } from '@vandrel/framework/kit/zrt-lazyload';
import { findScreen, useManifestUpdates } from '@vandrel/framework/manifests';
import { isStaff } from '@vandrel/framework/runtime-config';
import { quon } from '@vandrel/quon/quon';
import { useEffect, useState } from 'react';

const component = 'QuonChat';

/**
 * The chat assistant for client users. It shows its own button when it is loaded, and gets the
 * current application and company.
 */
export function QelChatLauncher() {
  useManifestUpdates();
  const isOffered = !isStaff() && findScreen('components', component) !== undefined;
  const [loadArguments] = useState<readonly [GlobalState]>(() => [
    inject(GlobalStateService).getState(),
  ]);
  const [isLoaded, setIsLoaded] = useState(false);

  useEffect(() => {
    if (!isLoaded) return;
    return inject(GlobalStateService).subscribe(
      (state) => void quon.bus.fire('app.vandrel.quonbot.updateGlobalState', state),
    );
  }, [isLoaded]);

  return (
    isOffered && (
      <QelZrtLazyload
        component={component}
        loadArguments={loadArguments}
        hidden={!isLoaded}
        onLoaded={() => setIsLoaded(true)}
      />
    )
  );
}
